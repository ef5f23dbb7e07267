#pragma once

#include <functional>

#include "dialogs/growth/RewardsPop.h"

struct HeroesMazeMetaData;

// What clearing a level of the maze pays, so many times over. It is paid when the dialog opens.
class MazeResultPop : public RewardListPop {
 public:
  static MazeResultPop* ShowPop(const HeroesMazeMetaData* row, int clearCount,
                                std::function<void(bool)> onFinish);
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteShow() override;
  void OnCompleteHide() override;

  Ref<GameObject> closeBtnObj;

 private:
  Routine Reveal();
  std::vector<std::shared_ptr<RewardData>> rewards;
  std::function<void(bool)> onFinish;
  bool isFollowed = false;  // by the maze
};
