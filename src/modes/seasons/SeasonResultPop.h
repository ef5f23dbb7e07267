#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"
#include "rules/RewardManager.h"

namespace engine {
class Image;
class Slider;
}  // namespace engine
struct SeasonMode;

// How a run of a season ended. It pays at once; then it may start the next run by itself.
class SeasonResultPop : public UEPopup {
 public:
  static SeasonResultPop* Instance() { return instance.get(); }
  // `part` of the last wave, in hundredths of a percent; rank 0: the ranking didn't answer.
  static SeasonResultPop* ShowPop(const SeasonMode& season, int wave, int part, int reward,
                                  bool isNewRecord, int ranking, std::function<void()> onFinish);

  // What the player's level and pass add to a run's reward.
  struct Bonus {
    int ofLevel, ofPass;
  };
  static Bonus BonusOf(int reward, float levelRate, float passMultiple);

  void OnClickCancelAuto();
  void OnClickClose() override;
  void Tick() override;

  Ref<Text> recordText, timeRecordText, rankText, rewardText, bonusRewardText, bonusRewardPercent,
      bonusNameText, upgradeLvText, vipBonusText, vipPassRate;
  Ref<GameObject> newRecordObj, bonusObj, vipBonusObj, autoPlayObj;
  Ref<Image> spiritImage, medal;
  Ref<Slider> autoPlayGageImage;

 private:
  static RewardList Pay(const SeasonMode& season, int reward);
  bool ArmAutoPlay();  // false: the count has just run out
  void StartAutoPlay();

  const SeasonMode* mode = nullptr;
  RewardList list;
  float autoPlayTime = 0;
  static inline Ref<SeasonResultPop> instance;
};
