#pragma once

#include "dialogs/growth/RewardsPop.h"

// After the last stage of a difficulty: a chest, and the first time the boss's own item. Paid
// before it opens.
class StageClearResultPop : public RewardListPop {
 public:
  static StageClearResultPop* ShowPop();

  void OnClickClose() override;
  void OnCompleteShow() override;

  Ref<Text> descText;

 private:
  void Open();
  void Appear();
  Routine Reveal();
  std::vector<std::shared_ptr<RewardData>> rewards;
};
