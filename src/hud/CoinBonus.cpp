/*
 * Runs a bubble that offers coins for a video and pays them out. Tick decides when it appears and
 * how long it stays, using accTime within the session and the saved nextCoinRTime and coinRCount
 * across sessions. Showing the bubble fixes the amount, so a tap pays what was displayed. During
 * the matching guide mission the bubble comes without the usual tests and pays without a video.
 * Both ways of paying end in Paid, which reports, saves and cleans up.
 */
#include "hud/CoinBonus.h"

#include <cmath>

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/ShopRows.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "integrations/MaxMediationManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PromotionManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kTestSeconds = 10;
constexpr int kIgnoredSeconds = 600;  // until the next bubble when this one isn't touched
constexpr int kMostBubbles = 10, kQuickBubbles = 5;
constexpr int kServerTermLevel = 60;
constexpr int kFlyingCoins = 5;

int64_t Now() { return int64_t(ServerTime::NowSeconds()); }

// Null unless the current guide mission is the one about this bubble, so callers can use the
// result as a yes or no too.
const GuideMissionData* Guide() {
  const auto* mission = Data().user->guideMission.get();
  const bool here =
      mission && mission->metaData && mission->metaData->type == GuideMissionType::GET_COIN_BONUS;
  return here ? mission : nullptr;
}

}  // namespace

void CoinBonus::ShowGuideObj() { SetShown(guideObj, true); }

void CoinBonus::Tick() {
  const auto* data = DataManager::Instance();
  const auto* game = InGameManager::Instance();
  if (!data || !data->IsDataLoaded() || !game) return;
  if (!game->mode.isHome || !MissionManager::CanUseContents(GuideMissionType::GET_COIN_BONUS))
    return SetShown(body, false);
  const auto* mission = Guide();
  const bool guided = mission && !mission->IsDone();
  if (guided && !IsShown(body)) {
    // The lesson's bubble skips CheckShowBody, so the next regular one is pushed five terms away
    // here.
    data->time->nextCoinRTime = Now() + 5 * NumberConst::COIN_BONUS_TERM;
    Data().SaveData(DataType::Time);
    ShowButton();
  }
  SetShown(progress ? progress->object : nullptr, !guided);
  if (IsShown(body)) {
    accTime += Clock::delta;
    if (guided) accTime = 0;  // it waits for its lesson
    // accTime is left at about 120 here. With the body hidden, the last branch counts it back
    // down, so roughly two minutes pass before the next test.
    if (accTime >= WAIT_TIME) return SetShown(body, false);
    if (progress) progress->fillAmount = 1 - accTime / WAIT_TIME;
  } else if (accTime <= 0) {
    CheckShowBody();
    // Still hidden means the test failed, so it is repeated in 10 seconds. On success ShowButton
    // has set accTime to 0 and the bubble starts its own count.
    if (!IsShown(body)) accTime = kTestSeconds;
  } else {
    accTime -= Clock::delta;
  }
}

void CoinBonus::CheckShowBody() {
  auto& time = *Data().time;
  if (time.coinRCount > kMostBubbles || Now() <= time.nextCoinRTime ||
      !MaxMediationManager::CheckRewardBasedVideo())
    return;
  // Booked and saved before the bubble is seen, so ignoring it or restarting the game doesn't
  // bring another one at once. A payment replaces this time with its own.
  time.nextCoinRTime = Now() + kIgnoredSeconds;
  Data().SaveData(DataType::Time);
  ShowButton();
}

void CoinBonus::ShowButton() {
  // Asked before the body is shown, so only a bubble that newly appears vibrates.
  if (!IsShown(body) && Preference::LoadPreference(Pref::VIBRATE_COIN_BOUNS, true))
    GameManager::Vibrate();
  // The order matters: the bonus is a share of rewardCoin, which is drawn first.
  UpdateCoinReward();
  UpdateCoinBonus();
  coinText->text = StringUtil::BigIntToShortString(rewardCoin);
  accTime = 0;
  SetShown(body, true);
  SetShown(adUIRoot, !Guide());
}

void CoinBonus::UpdateCoinReward() {
  const float base = float(Data().GetLongGameConfig(ConfigType::default_ad_coin, 100000) +
                           Data().GetLongGameConfig(ConfigType::inc_ad_coin_stage, 10000) *
                               Data().user->GetCheckBestStage());
  // The amount varies by a fifth either way. With settings of 100000 and 10000 and a best stage of
  // 20, base is 300000 and the draw lies between 240000 and 360000.
  const float drawn = std::nearbyint(Random::Range(0.8f * base, 1.2f * base));
  float coin = Gains::CoinRate() * drawn + drawn;
  if (Data().IsDoubleCoin()) coin *= 2;
  const auto* promotion = PromotionManager::Instance();
  // The promotion applies on top of everything before it. A draw of 300000 with a coin rate of 0.5
  // gives 450000, doubled 900000, and a promotion of 0.1 makes it 990000.
  rewardCoin = std::llrint(coin + coin * (promotion ? promotion->coinPromotion : 0));
}

void CoinBonus::UpdateCoinBonus() {
  const float rate = Data().GetRoyaleBonusCoin();
  const bool isMember = Data().GetRoyalGrade() != 0;
  SetShown(adFreeImage, isMember);
  SetShown(adOnImage, !isMember);
  SetShown(bonusObj, rate != 0);
  // The rate is a fraction: 0.2 on 990000 coins gives 198000, while the text is made from 20. It
  // is multiplied as double to keep large amounts accurate.
  bonusReward = std::llrint(double(rate) * double(rewardCoin));
  if (bonusText) bonusText->text = "+" + StringUtil::Percent(rate * 100);
  if (bonusCoinText) bonusCoinText->text = StringUtil::BigIntToShortString(bonusReward);
}

void CoinBonus::OnClickShowAdd() {
  PlayClick();
  // The lesson pays at once: no video, no capacity test, no membership bonus, and coinRCount
  // doesn't move.
  if (Guide()) {
    Data().AddCoin(rewardCoin, CurrencyLocation::COIN_AD_REWARD, false);
    Data().time->nextCoinRTime = Now() + NumberConst::COIN_BONUS_TERM;
    QuestManager::ReportQuest(QuestID::WATCH_AD, 1, false, true);
    Paid();
    return;
  }
  if (Data().GetCoinCapacity() < Data().Coin()) {
    ToastPop::ShowPop(LanguageID::MSG_GOLD_IS_FULL);
    return;
  }
  if (!MaxMediationManager::CheckRewardBasedVideo()) {
    MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_TRY_AGAIN_LATER),
                        LanguageManager::GetText(LanguageID::COMMON_CONFIRM), {});
    return;
  }
  SetShown(body, false);
  // What was promised is paid whether or not the bubble is still there.
  WatchRewardVideo(RewardVideoType::COIN_BONUS,
                   [coin = rewardCoin, bonus = bonusReward] { PayVideo(coin, bonus); });
}

void CoinBonus::PayVideo(int64_t coin, int64_t bonus) {
  Data().AddCoin(coin + bonus, CurrencyLocation::COIN_AD_REWARD, true);
  std::vector<std::shared_ptr<RewardData>> rewards{
      std::make_shared<RewardData>(RewardType::COIN, 0, coin)};
  // The balance already got both parts in one sum; the bonus is listed apart only for the dialog.
  if (bonus > 0) rewards.push_back(std::make_shared<RewardData>(RewardType::COIN, 0, bonus));
  RewardsPop::ShowPop(rewards, nullptr);
  auto& time = *Data().time;
  const int64_t term = Data().user->level >= kServerTermLevel
                           ? Data().GetIntConfig(ConfigType::bonus_coin_term)
                           : NumberConst::COIN_BONUS_TERM;
  // Uses the count before this payment. The first five each wait one term; after that the wait
  // grows, from 2 terms at a count of 5 to 7 terms at a count of 10.
  time.nextCoinRTime =
      Now() + (time.coinRCount < kQuickBubbles ? term : term * (time.coinRCount - 3));
  ++time.coinRCount;
  Paid();
}

void CoinBonus::Paid() {
  MissionManager::ReportMission(GuideMissionType::GET_COIN_BONUS, 1);
  Data().SaveData(DataType::User | DataType::Time | DataType::Quest);
  // Static, because a video can end after the bubble is gone. The coins are booked by then, and
  // only the effect and the hiding need the bubble.
  auto* bubble = Instance();
  auto* screen = GameUI::Instance();
  if (bubble && screen)
    screen->ShowUICoinAddFx(bubble->object->Position(), screen->CoinPosition(), kFlyingCoins);
  if (bubble) {
    SetShown(bubble->guideObj, false);
    SetShown(bubble->body, false);
  }
  GameManager::RefreshUI();
}

UI_CLASS(CoinBonus, Component) {
  BIND_FIELDS(body, guideObj, bonusObj, adUIRoot, adOnImage, adFreeImage, progress, coinText,
              bonusText, bonusCoinText)
  BIND_HANDLERS(OnClickShowAdd)
}
