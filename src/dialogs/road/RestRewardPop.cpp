/*
 * Shows what was earned while resting and pays it when the popup closes, not when it opens.
 * ShowPop fills the labels and stores the amounts; Hide pays them, takes the minutes off the
 * banked rest time, saves and lists the result in RewardsPop. A watched video triples the coins,
 * either inside Hide or, if the popup has already closed, as a separate payment of the missing two
 * parts.
 */
#include "dialogs/road/RestRewardPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

RestRewardPop* RestRewardPop::ShowPop(const BigInteger& coin, int64_t exp, Rewards rewards,
                                      int bestStage, int mins) {
  auto* pop = GetInstantiateComponent<RestRewardPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  const std::string minute = LanguageManager::GetText(LanguageID::COMMON_MINUTE);
  pop->amountText->text = StringUtil::BigIntToShortString(coin);
  pop->expText->text = StringUtil::BigIntToShortString(exp);
  LanguageManager::SetText(pop->beforeText.get(),
                           Data().GetStageText(bestStage, true, false, false, true));
  LanguageManager::SetText(pop->minsText.get(),
                           std::to_string(mins) + " " + minute + " / " +
                               StringUtil::Number(DataManager::GetMaxRestMin()) + " " + minute);
  const bool isFree = Data().GetRoyalGrade() != 0;
  pop->adFreeImage->SetActive(isFree);
  pop->adOnImage->SetActive(!isFree);
  // Slots beyond the list get null: with 3 rewards, the slots from index 3 on. Rewards beyond the
  // slots are not displayed here but are still paid.
  for (size_t i = 0; i < pop->rewardUI.size(); ++i)
    pop->rewardUI[i]->SetData(i < rewards.size() ? rewards[i] : nullptr);
  // Five rewards or fewer need less room, so the body shrinks by 112.
  if (rewards.size() <= 5) pop->popBody->sizeDelta.y -= 112;
  pop->coinReward = coin;
  pop->expReward = exp;
  pop->minutes = mins;
  // Moved last, because the slots and the size check above still read the list.
  pop->rewards = std::move(rewards);
  if (auto* events = AppEventManager::Instance()) events->LogIdleReward(mins);
  return pop;
}

void RestRewardPop::OnClickAd() {
  // The coin amount is copied, as the popup may be gone when the video ends. For 100 coins, an
  // open popup pays 300 in Hide; a closed one has paid 100, and 200 follow here.
  WatchRewardVideo(RewardVideoType::REST_COIN,
                   [open = Ref<RestRewardPop>(this), coin = coinReward] {
                     if (open && open->showing) {
                       open->isTriple = true;
                       return open->Hide();
                     }
                     // Closed meanwhile, it has paid one part of three.
                     PayRewards({std::make_shared<RewardData>(RewardType::COIN, 0, coin * 2)},
                                CurrencyLocation::REST_REWARD, DataType::User | DataType::Quest);
                   });
}

void RestRewardPop::Hide(float, bool) {
  // Paying happens below, so this check is what keeps a second Hide from paying twice.
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  // Only the coins are tripled; experience and the other rewards stay as they were.
  const BigInteger coin = coinReward * (isTriple ? 3 : 1);
  Data().AddCoin(coin, CurrencyLocation::REST_REWARD, true);
  Data().AddExp(expReward);
  int& banked = Data().UserTimeData()->restTotalMin;
  // Never falls below zero: 30 banked minutes less 45 leave 0.
  banked = std::max(0, banked - minutes);
  DataType changed = DataType::User | DataType::Quest | DataType::Time;
  if (!rewards.empty())
    changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::REST_REWARD);
  Data().SaveData(changed);
  GameManager::RefreshUI();
  // This list is for display only, since everything in it has been paid above. The coins come
  // first, with the tripling already included.
  Rewards shown{std::make_shared<RewardData>(RewardType::COIN, 0, coin)};
  shown.insert(shown.end(), rewards.begin(), rewards.end());
  RewardsPop::ShowPop(std::move(shown), nullptr);
}

UI_CLASS(RestRewardPop, UEPopup) {
  BIND_FIELDS(amountText, beforeText, minsText, expText, adOnImage, adFreeImage, rewardUI)
  BIND_HANDLERS(OnClickAd)
}
