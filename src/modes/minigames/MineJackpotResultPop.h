#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
class RewardUI;
struct JackPotMetaData;
struct JackpotInfoData;
struct JackpotResultData;
struct RewardData;

// The pot that all fights with the mine's boss fill.
namespace MineJackpot {
constexpr int kSigns = 5;
using Signs = std::array<int, kSigns>;

std::vector<const JackPotMetaData*> Prizes();  // the first one first
int64_t Pot(const JackpotInfoData& info);      // never less than it promises
Signs Split(int number);
std::string SignSprite(int sign);
// What a draw shows that wins this rank; any other rank: at most two are right.
Signs Shape(const Signs& winning, int rank, int kinds);
}  // namespace MineJackpot

// The pot on the boss's tab.
class MineJackPotItem : public Component {
 public:
  void SetData(const JackpotInfoData& info);
  void OnClickDetail();

  Ref<Text> grindStonecount;

 private:
  std::shared_ptr<JackpotInfoData> jackpotData;
};

// Its prizes, and the signs that win.
class MineJackpotInfoPop : public UEPopup {
 public:
  static MineJackpotInfoPop* ShowPop(const JackpotInfoData& info);

  std::vector<Ref<Image>> winningNums;
  std::vector<Ref<RewardUI>> rewardUIs;
  Ref<Text> jackpotAmount;
};

// Draws for the jackpot after a run or a sweep. The boss's result follows, however this one closes.
class MineJackpotResultPop : public UEPopup {
 public:
  static void ShowPop(int ranking, int rewardCount, std::function<void(bool)> onFinish);
  static int ShareOf(int rewardCount);  // that a run pays in

  void OnClickCheckNow() { checkNow = true; }
  void OnClickConfirm() { Hide(); }
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  std::vector<Ref<Image>> winningNums, myNums;
  std::vector<Ref<GameObject>> correctNumCheck;
  Ref<EffectView> correctLightFx, winnerFx;
  Ref<RewardUI> rewardUI;
  Ref<GameObject> successRoot, failRoot, boxRoot, confirmBtn, checkNowBtn;
  Ref<Text> successText;

 private:
  static int GetRank(bool isSuccess);
  void Init(const JackpotResultData& result);
  Routine RollingNumber(MineJackpot::Signs winning, MineJackpot::Signs mine, int rank);

  int mineRank = 0, mineGrindStoneRewardAmount = 0;
  std::function<void(bool)> finishCallback;
  std::vector<std::shared_ptr<RewardData>> chests;  // of the run, paid already
  std::shared_ptr<RewardData> jackpotReward;
  std::int64_t receipt = 0;  // of the pot's share
  bool checkNow = false;
};
