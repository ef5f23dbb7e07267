#include "dialogs/SaveAndThen.h"

#include <memory>

#include "foundation/scheduling/Run.h"
#include "notices/LoadingPop.h"
#include "rules/store/DataManager.h"

void SaveAndThen(DataType mask, std::function<void()> next) {
  constexpr float kPatience = 3;
  auto once = std::make_shared<std::function<void()>>(std::move(next));
  auto go = [once] {
    auto action = std::exchange(*once, {});
    if (!action) return;
    LoadingPop::HidePop();
    action();
  };
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) {
    go();
    return;
  }
  LoadingPop::ShowPop(false);
  Run::AfterRealtime(kPatience, go);
  data->SaveData(mask, [go](bool) { go(); });
}
