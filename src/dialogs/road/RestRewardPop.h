#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
class RewardUI;
struct RewardData;

// What the hero earned while the player was away. Paid once, when the dialog closes, whichever way.
class RestRewardPop : public UEPopup {
 public:
  using Rewards = std::vector<std::shared_ptr<RewardData>>;
  static RestRewardPop* ShowPop(const BigInteger& coin, int64_t exp, Rewards rewards, int bestStage,
                                int mins);

  void OnClickAd();  // three times the coins
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<Text> amountText, beforeText, minsText, expText;
  Ref<GameObject> adOnImage, adFreeImage;
  std::vector<Ref<RewardUI>> rewardUI;

 private:
  BigInteger coinReward = 0;
  int64_t expReward = 0;
  Rewards rewards;
  int minutes = 0;  // stay banked until they are paid
  bool isTriple = false;
};
