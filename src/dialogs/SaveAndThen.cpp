#include "dialogs/SaveAndThen.h"

#include <memory>
#include <optional>

#include "foundation/scheduling/Run.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

void SaveAndThen(std::function<void()> next) {
  constexpr double kPatience = 5, kLongestSave = 16;
  constexpr int kServerAway = 9610, kCantSave = 9611;  // texts
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return next();
  LoadingPop::ShowPop(false);
  auto saved = std::make_shared<std::optional<bool>>();
  data->SaveData(DataType::ALL, [saved](bool done) { *saved = done; });
  const auto isOver = [saved, begun = Clock::unscaledTime] {
    return *saved ||
           Clock::unscaledTime - begun > (Data().IsServerAway() ? kPatience : kLongestSave);
  };
  Run::Wait(isOver, [saved, next = std::move(next)] {
    LoadingPop::HidePop();
    if (saved->value_or(false)) return next();
    const bool isAway = Data().IsServerAway();
    if (!*saved || isAway) ToastPop::ShowPop(isAway ? kServerAway : kCantSave, Duration::LONG);
  });
}
