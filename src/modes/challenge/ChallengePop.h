#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"
#include "modes/RankingRow.h"
#include "network/NetworkState.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class MineJackPotItem;
class RewardUI;
class UETabButton;
struct ChallengeData;
struct DailyRankingInfo;
struct UserRankingData;

// What a packed score stands for: the floor, the chests, the monsters.
std::string ReachedText(ChallengeType type, int64_t score);
// The chests of the player's runs at the boss today.
std::string ReachedToday();

// A player on the day's board of a challenge.
class ChallengeRankingPopItem : public RankingRow {
 public:
  void SetData(const std::shared_ptr<UserRankingData>& entry) override;

  ChallengeType type{};
  Ref<RewardUI> rewardUI;
  Ref<Text> reachedText;
};

// The lobby of the three challenges: the day's tries, records and ranking.
class ChallengePop : public UEPopup {
 public:
  static inline Ref<ChallengePop> Instance;
  static ChallengePop* ShowPop(ChallengeType type);
  void Init();
  void UpdateData();

  void OnClickTab(int tab);
  void OnClickChallengeQuest();
  void OnClickStartChallenge();
  void OnClickBuyTicket();
  void OnClickADChallenge();
  void OnClickQuickChallenge();  // pays the best result again, for a sweep ticket
  void OnClickRankingReward();   // of the day that ended
  void Awake() override;
  void Tick() override;

  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<GameObject>> tabObjs, redDots, tabGuideObjs;
  Ref<RewardUI> chestItem, priorRankingRewardUI;
  Ref<GameObject> challengePlayButton, challengeSweepButton, challengeADButton,
      challengeJewelButton, questRedDot, priorRankingObj, startGuideObj, introObj;
  Ref<Text> ticketText, sweepText, bestRunText, bestRecordText, bestRewardText, jewelCountText,
      jewelPriceText, priorRankText, remainTimeText, introText, rankingTitle;
  Ref<Image> introImage;
  Ref<ChallengeRankingPopItem> myRankingItem;
  Ref<MineJackPotItem> jackpotInfo;
  Ref<ScrollRect> waveRankingRect;
  Ref<UEListContainer> wavelistContainer;
  Prefab itemPrefab;

 private:
  using Ranking = std::shared_ptr<DailyRankingInfo>;
  void Post(int64_t score, int day, bool withList,
            std::function<void(NetworkState, const Ranking&)> onAnswer);
  bool IsOfToday() const;
  bool IsOver() const;  // a day that ended and wasn't paid yet
  void CheckPriorData();
  void StartNewDay(const std::shared_ptr<ChallengeData>& record);
  void LoadRankingInfo();
  void ShowRanking(const Ranking& info);
  void Sweep();
  void PaySwept(int64_t score, int rank);

  int curTab = 0;
  std::shared_ptr<ChallengeData> data;
  Ranking ranking;
};
