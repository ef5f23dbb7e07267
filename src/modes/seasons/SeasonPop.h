#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
}
class RewardUI;
class SeasonRankingItem;
class SeasonRecharge;
class UEListContainer;
struct PassEventMetaData;
struct SeasonMode;
struct UserRankingData;
struct WeeklyRankingInfo;

// The door to the forest, the frozen valley or the spring garden: this week's ranking, last week's
// reward, the season's pass, and the way in.
class SeasonPop : public UEPopup {
 public:
  static SeasonPop* Instance() { return instance.get(); }
  static SeasonPop* ShowPop(GameType type);

  void OnClickEnter();
  void OnClickRankingReward();
  void OnClickPass();
  void OnClickPassEnd();
  void OnClickRecharge();
  void OnClickStory();
  void ShowEnterGuide();
  void UpdateAutoCount();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void Tick() override;

  Ref<SeasonRecharge> recharge;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<SeasonRankingItem> myRankingItem;
  Ref<Text> leftTimeText, priorRankingText, nextTimeText, autoCountText;
  Ref<RewardUI> priorRankingRewardUI;
  Ref<GameObject> redDot, nextTimeObj, rewardObj, rewardEventBtnObj, enterGuide, rankingObj,
      leftTimeObj, passObj, enterObj;

 private:
  void Init();
  bool CheckWeek();  // false: it is closed, and so is the dialog
  void LoadLastWeek();
  void ShowLastWeek(const std::shared_ptr<WeeklyRankingInfo>& info);
  void SettingSeason();
  void Register();
  void UpdateRanking();
  void UpdatePass();
  void Join();
  void Play();

  const SeasonMode* mode = nullptr;
  bool needReward = true;  // of last week; until it is claimed nothing else begins
  int lastWeekRank = 0;
  std::vector<std::shared_ptr<UserRankingData>> rankings;
  std::shared_ptr<UserRankingData> myRankingData;
  const PassEventMetaData* nextSeason = nullptr;
  float accTime = 1;
  static inline Ref<SeasonPop> instance;
};
