/*
 * Starts a save, polls until it is answered or has taken too long, and then either goes on or
 * shows a toast.
 */
#include "dialogs/SaveAndThen.h"

#include <memory>
#include <optional>

#include "data/spec/LanguageManager.h"
#include "foundation/scheduling/Run.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

std::string WhyNotSaved() {
  constexpr int kCantSave = 9400, kServerAway = 9610;  // texts
  return LanguageManager::GetText(Data().IsServerAway() ? kServerAway : kCantSave);
}

void SaveAndThen(std::function<void()> next) {
  constexpr double kPatience = 5, kLongestSave = 16;
  auto* data = DataManager::Instance();
  // With no data loaded there is nothing to save, so the next step runs at once.
  if (!data || !data->IsDataLoaded()) return next();
  LoadingPop::ShowPop(false);
  // Empty until the save answers. It is shared because the answer may come after the wait has
  // given up.
  auto saved = std::make_shared<std::optional<bool>>();
  data->SaveData(DataType::ALL, [saved](bool done) { *saved = done; });
  // The limit is read at each check, so it drops from 16 to 5 seconds once the server counts as
  // away.
  const auto isOver = [saved, begun = Clock::unscaledTime] {
    return *saved ||
           Clock::unscaledTime - begun > (Data().IsServerAway() ? kPatience : kLongestSave);
  };
  Run::Wait(isOver, [saved, next = std::move(next)] {
    LoadingPop::HidePop();
    // No answer in time counts as not saved.
    if (saved->value_or(false)) return next();
    // Who was refused for good is told by the store.
    if (!*saved || Data().IsServerAway()) ToastPop::ShowPop(WhyNotSaved(), Duration::LONG);
  });
}
