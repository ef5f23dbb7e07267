/*
 * Sells extra time for a rewarded video or 100 jewels and reports the outcome through one
 * callback. Both ways of paying end in Add, which answers true and hides the popup. If it is
 * destroyed unanswered, OnDestroy answers false, so the caller is not left waiting.
 */
#include "dialogs/road/AdditionalTimePop.h"

#include "data/spec/LanguageManager.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "integrations/MaxMediationManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kPrice = 100, kMoreTime = 3283;

}  // namespace

AdditionalTimePop* AdditionalTimePop::ShowPop(std::function<void(bool)> onAddTime, float time) {
  auto* pop = GetInstantiateComponent<AdditionalTimePop>();
  if (!pop) return nullptr;
  pop->onFinish = std::move(onAddTime);
  LanguageManager::SetText(pop->descText.get(),
                           StringUtil::Format(LanguageManager::GetText(kMoreTime), time));
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void AdditionalTimePop::Add() {
  // The exchange empties onFinish before calling it, so neither a second Add nor the later
  // OnDestroy can answer again.
  if (auto answer = std::exchange(onFinish, {})) answer(true);
  Hide();
}

void AdditionalTimePop::OnClickUnlock3rd() {
  WatchRewardVideo(RewardVideoType::UNKNWON, Guard(this, [this] {
                     Data().SaveData(DataType::Quest);
                     Add();
                   }));
}

void AdditionalTimePop::OnClickUnlockJewel() {
  PlayClick();
  if (Data().Jewel() < kPrice) return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_JEWEL);
  MessagePop::AskToSpend(kPrice, Guard(this, [this] {
                           // Checked again when the player confirms: an empty onFinish means the
                           // time was already given, and the balance may have dropped since the
                           // click. In either case no jewels are taken.
                           if (!onFinish || Data().Jewel() < kPrice) return;
                           Data().UseJewel(kPrice, CurrencyLocation::ABILITY_SELECT);
                           Data().SaveData(DataType::User | DataType::Quest);
                           Add();
                         }));
}

void AdditionalTimePop::OnDestroy() {
  UEPopup::OnDestroy();
  if (auto answer = std::exchange(onFinish, {})) answer(false);
}

UI_CLASS(AdditionalTimePop, UEPopup) {
  BIND_FIELDS(descText)
  BIND_HANDLERS(OnClickUnlock3rd, OnClickUnlockJewel)
}
