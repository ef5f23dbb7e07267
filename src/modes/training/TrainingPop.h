#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
}
class TrainingRankingPopItem;
class UEListContainer;
struct UserRankingData;

// The week's hardest hitters on the training ground, and the way there.
class TrainingPop : public UEPopup {
 public:
  static inline Ref<TrainingPop> Instance;  // the open one
  // Fetches the training ground first. `onClosePop` is told when a run has started.
  static void Open(std::function<void(bool)> onClosePop = {});
  static TrainingPop* ShowPop(std::function<void(bool)> onClosePop);
  void OnClickTraining();

  Ref<TrainingRankingPopItem> myRankingItem;
  Ref<UEListContainer> listContainer;
  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;

 private:
  void UpdateRankingData();
  void StartRun();

  std::function<void(bool)> onClosePop;
  std::vector<std::shared_ptr<UserRankingData>> rankings;
};
