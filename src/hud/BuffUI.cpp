/*
 * Shows an icon and the remaining time for five boosts, read from the loaded game data. Tick
 * counts down in unscaled time and calls UpdateBuff about once a second, which hands each boost to
 * one local helper.
 */
#include "hud/BuffUI.h"

#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/social/MyInfoPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

void BuffUI::Tick() {
  // Starts at 0, so the first Tick refreshes at once.
  checkTime -= Clock::unscaledDelta;
  if (checkTime > 0) return;
  checkTime = 1;
  UpdateBuff();
}

void BuffUI::UpdateBuff() {
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  const int64_t now = int64_t(ServerTime::NowSeconds());
  const auto show = [](const Ref<GameObject>& icon, const Ref<Text>& label, bool runs,
                       int64_t left) {
    SetShown(icon, runs);
    if (!label) return;
    // Hours or minutes are enough, and can be read.
    const std::string time = runs ? LanguageManager::GetLeftTimeString(left) : "";
    // Keeps what stands before the first space: "2h 15m" would become "2h". Without a space the
    // whole text stays, and a boost that doesn't run clears its label.
    label->text = time.substr(0, time.find(' '));
  };
  show(adBuffObj, adBuffTimeText, data->GetRoyalGrade() != 0, data->GetRoyalClubTime());
  show(coinBuffObj, coinBuffTimeText, data->IsDoubleCoin(), data->GetRapidGrowingTime());
  show(expBuffObj, expBuffTimeText, data->IsDoubleExp(), data->GetRapidGrowingTime());
  // These two hold end times in seconds, so the current time is taken off here.
  show(atkBuffObj, atkBuffTimeText, data->IsAtkBuffed(), data->time->nABT - now);
  show(defBuffObj, defBuffTimeText, data->IsDefBuffed(), data->time->nDBT - now);
}

void BuffUI::OnClickBuff() {
  PlayClick();
  MyInfoPop::ShowPop();
}

UI_CLASS(BuffUI, Component) {
  BIND_FIELDS(coinBuffObj, expBuffObj, atkBuffObj, defBuffObj, adBuffObj, coinBuffTimeText,
              expBuffTimeText, atkBuffTimeText, defBuffTimeText, adBuffTimeText)
  BIND_HANDLERS(OnClickBuff)
}
