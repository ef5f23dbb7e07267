#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/math/DateTime.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"
#include "network/NetworkState.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class PvpRankingPopItem;
class RewardUI;
class UEListContainer;
struct UserRankingData;
struct WeeklyRankingInfo;

// The arena's lobby: the week's ranking, the reward of the last one, the tickets.
class PvpRankingPop : public UEPopup {
 public:
  static PvpRankingPop* ShowPop();
  void OnClickBattle();
  void OnClickBuyTicket();
  void OnClickRankingReward();
  void OnClickDeckSelect();
  void OnClickTraining();
  void Tick() override;

  Ref<PvpRankingPopItem> myRankingItem, ranking1Item, ranking2Item, ranking3Item;
  Ref<UEListContainer> listContainer;
  Ref<ScrollRect> rankingRect;
  Prefab itemPrefab;
  Ref<GameObject> searchBtn, buyBtn, rewardBtn;  // one of them is there
  Ref<Text> countText, buyPriceText, leftTimeText, remainTimeText;
  Ref<GameObject> priorRankingObj;  // in a new week, until its reward is claimed
  Ref<Text> priorRankingText;
  Ref<RewardUI> priorRankingRewardUI, chestItem;

 private:
  void Init(bool isNewSeason);
  void UpdateBtnState();
  void ShowRanking(const WeeklyRankingInfo& info);
  void ShowLastWeek(const WeeklyRankingInfo& info);
  // A failed answer closes the dialog.
  std::function<void(NetworkState, std::shared_ptr<WeeklyRankingInfo>)> Answered(
      void (PvpRankingPop::*show)(const WeeklyRankingInfo&));

  bool needReward = false;
  DateTime weekEndDay;
  std::vector<std::shared_ptr<UserRankingData>> rankings;  // below the first three
};
