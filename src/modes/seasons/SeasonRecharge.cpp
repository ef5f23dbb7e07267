/*
 * Sells further auto runs for a season, by a video or for jewels. Both ways change the stored
 * count in a callback, save it, and then refresh the panel, which passes the new count on to
 * SeasonPop. SetMode must have been called before the panel is shown.
 */
#include "modes/seasons/SeasonRecharge.h"

#include "data/spec/LanguageManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "integrations/MaxMediationManager.h"
#include "modes/seasons/SeasonPop.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kForVideo = 5;

}  // namespace

void SeasonRecharge::Show() {
  UpdateData();
  object->SetActive(true);
}

void SeasonRecharge::UpdateData() {
  const TimeData& time = *Data().time;
  countText->text = std::to_string(time.*mode->autoLeft);
  // Once the video has been used its button is gone.
  adBtnObj->SetActive(!(time.*mode->autoVideo));
  if (auto* pop = SeasonPop::Instance()) pop->UpdateAutoCount();
}

void SeasonRecharge::OnClickAd() {
  // The callback carries the mode itself, so the reward is booked even when the panel no longer
  // exists.
  WatchRewardVideo(mode->video, [self = Ref<SeasonRecharge>(this), mode = mode] {
    TimeData& time = *Data().time;
    time.*mode->autoLeft += kForVideo;
    time.*mode->autoVideo = true;
    Data().SaveData(DataType::Time | DataType::Quest);
    if (self) self->UpdateData();
  });
}

void SeasonRecharge::OnClickBuy(int count, int jewels) {
  PlayClick();
  if (Data().Jewel() < jewels) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::AskToSpend(jewels, [self = Ref<SeasonRecharge>(this), mode = mode, count, jewels] {
    // Checked again, since the balance may have dropped while the question stood open. Nothing is
    // added in that case.
    if (Data().Jewel() < jewels) return;
    (*Data().time).*mode->autoLeft += count;
    Data().UseJewel(jewels, mode->location);
    Data().SaveData(DataType::User | DataType::Time);
    GameManager::RefreshUI();
    if (self) self->UpdateData();
  });
}

void SeasonRecharge::OnClickClose() {
  PlayClick();
  object->SetActive(false);
}

UI_CLASS(SeasonRecharge, Component) {
  BIND_FIELDS(countText, adBtnObj)
  BIND_HANDLERS(OnClickAd, OnClickBuy, OnClickClose)
}
