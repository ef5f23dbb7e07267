#pragma once

#include <functional>
#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
}
struct RaidResult;
struct RaidResultData;

// One title of a raid, who holds it, and what it pays.
class RaidRewardItem : public Component {
 public:
  void SetData(const RaidResult* holder, int raidIndex, RaidRewardType title, float hpLeft);

  Ref<Image> iconImage;
  Ref<Text> titleText, nickname, rewardCount;
  Ref<GameObject> ownItemObj;
};

// How a raid ended, and the rewards of the player's titles.
class RaidRewardPop : public UEPopup {
 public:
  // `onRefresh` is told once the rewards are paid.
  static RaidRewardPop* ShowPop(std::shared_ptr<RaidResultData> data,
                                std::function<void(bool)> onRefresh);
  void OnClickReward();
  // Once the server has marked the rewards as taken.
  static void Pay(const RaidResultData& raid);

  Ref<GameObject> clearObj, failObj;
  Ref<RaidRewardItem> rewardFirst, rewardDamage, rewardLastAttack, rewardAll;

 private:
  std::shared_ptr<RaidResultData> data;
  std::function<void(bool)> onRefresh;
  bool isClaiming = false;
};
