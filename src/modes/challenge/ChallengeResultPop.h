#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class RewardUI;
struct RewardData;

// How a challenge ended and the chests that it won. They are paid by then; what was in them is
// shown when it closes.
class ChallengeResultPop : public UEPopup {
 public:
  using OnFinish = std::function<void(bool)>;
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<GameObject> newRecordObj;
  Ref<Text> recordText, rankText, rewardText;
  Ref<Image> medal;
  Ref<RewardUI> chestItem;

 protected:
  // Today's best needn't be the best ever.
  void TellRecord(ChallengeType type, int64_t score, bool isBestToday);
  static void Pay(const std::vector<std::shared_ptr<RewardData>>& won);
  void Open(ChallengeType type, int chest, int count, int ranking,
            std::vector<std::shared_ptr<RewardData>> won, const OnFinish& onFinish);

 private:
  ChallengeType type{};
  std::vector<std::shared_ptr<RewardData>> list;
};

class ChallengeTreasureResultPop : public ChallengeResultPop {
 public:
  static void ShowPop(int64_t killCount, int reward, bool isNewRecord, int ranking,
                      const OnFinish& onFinish);
};

class ChallengeTowerResultPop : public ChallengeResultPop {
 public:
  static void ShowPop(int64_t score, int reward, bool isNewRecord, int ranking,
                      const OnFinish& onFinish);
};

class ChallengeBossResultPop : public ChallengeResultPop {
 public:
  // Opens and pays what a run has won, before the draw for the jackpot: whoever leaves it has them.
  static std::vector<std::shared_ptr<RewardData>> PayChests(int rewardCount);
  // With those, and the prize of the jackpot, if there is one.
  static void ShowPop(int ranking, int rewardCount, std::vector<std::shared_ptr<RewardData>> won,
                      const std::shared_ptr<RewardData>& mineJackpotReward,
                      const OnFinish& onFinish);

  std::vector<Ref<Text>> tryTextList;
  Ref<RewardUI> bonusChestItem, goblinBonusItem;
  Ref<Text> bonusRewardText, goblinBonusName;
  Ref<GameObject> bonusRoot, goblinBonusRoot;
};
