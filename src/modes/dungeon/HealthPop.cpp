/*
 * Asks whether the hero is revived and passes the answer to one callback. Both ways to pay end in
 * Revive, which answers true; any other close goes through Hide, which answers false. Whoever
 * answers first empties onHealth, so it also tells the rest of the code whether the question is
 * still open.
 */
#include "modes/dungeon/HealthPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/company/NpcManager.h"
#include "integrations/MaxMediationManager.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

HealthPop* HealthPop::ShowPop(std::function<void(bool)> onAnswer) {
  auto* pop = GetInstantiateComponent<HealthPop>();
  if (!pop) {
    // No popup means no revival; the callback has already run when null is returned.
    onAnswer(false);
    return nullptr;
  }
  PlaySound(SoundFX::sfx_popup);
  pop->onHealth = std::move(onAnswer);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void HealthPop::Revive() {
  // Emptied before the call, so the Hide below finds nothing to answer and can't add a false.
  if (auto answer = std::exchange(onHealth, {})) answer(true);
  Hide();
}

void HealthPop::Hide(float tweenDuration, bool usingScaleAnim) {
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  if (auto answer = std::exchange(onHealth, {})) answer(false);
}

void HealthPop::Tick() {
  UEPopup::Tick();
  // The three seconds run only with the helper on and after a button was pressed, and they stand
  // still while LoadingPop is up.
  if (!onHealth || !isAD || !NpcManager::IsDungeonAuto() || LoadingPop::IsShown()) return;
  elapsedTime -= Clock::delta;
  if (elapsedTime < 0) Hide();
}

void HealthPop::OnClickAD() {
  isAD = true;
  WatchRewardVideo(RewardVideoType::DUNGEON, Guard(this, [this] {
                     Data().SaveData(DataType::Quest);
                     Revive();
                   }));
}

void HealthPop::OnClickJewel() {
  constexpr int price = NumberConst::CHALLENGE_OPEN_ABILITY_JEWEL;
  isAD = true;
  PlayClick();
  if (Data().Jewel() < price) return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_JEWEL);
  const auto heal = Guard(this, [this] {
    if (!onHealth || Data().Jewel() < price) return;  // too late
    Data().UseJewel(price, CurrencyLocation::ABILITY_SELECT);
    Data().SaveData(DataType::User | DataType::Quest);
    Revive();
  });
  MessagePop::AskToSpend(price, heal, LanguageID::MSG_REFRESH_HP_JEWEL);
}

UI_CLASS(HealthPop, UEPopup) { BIND_HANDLERS(OnClickAD, OnClickJewel) }
