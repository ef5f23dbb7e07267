/*
 * Runs the show of an opened chest in ChestPop: the mimic plays, other sounds give way, and then a
 * dialog with the results opens. ShowResult sets the stage, waits out the animation and starts
 * ShowRewards; a skip ends the waiting and goes to ShowRewards at once. ShowRewards picks the
 * result dialog by side and currency and hangs AfterResults on its closing. They share isOpening,
 * which SetShowing turns on and off and which Hide, OnClickSkip and AfterResults go by.
 */
#include <algorithm>

#include "battle/PlaceUI.h"
#include "data/records/EquipmentData.h"
#include "data/records/HeroesData.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/DialoguePop.h"
#include "dialogs/account/RatingPop.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/draw/DrawResultPop.h"
#include "dialogs/draw/GetHeroPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/anim/Animator.h"
#include "engine/math/Rotation.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/SafeUI.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "rules/store/ItemOffers.h"

namespace {

constexpr int kWholeHero = 20;  // pieces

// Also when the show or its results are left early.
void LoudAgain() {
  auto* sounds = SoundManager::Instance();
  if (!sounds) return;
  sounds->UnPauseSFX();
  if (!SafeUI::IsDark()) sounds->UnPauseBGM();
}

// Whole legendary companions and the two best grades of equipment.
bool IsLegend(const RewardData& reward, bool isHeroes) {
  // The key is cut by whole division: 40012 / 10000 is 4 and passes, 39999 / 10000 is 3 and
  // doesn't. The amount must also reach kWholeHero, so 19 pieces don't count.
  return isHeroes ? reward.reward_key / 10000 > 3 && reward.reward_amount >= kWholeHero
                  : reward.reward_type == RewardType::EQUIP_4 ||
                        reward.reward_type == RewardType::EQUIP_5;
}

}  // namespace

// It looks richer as it grows.
void ChestPop::InitMimic() {
  const int type = std::clamp(Data().GetCurMimicData()->type, 1, 3);
  // The exchange stores the new type and hands back the old one, so the scene is built again only
  // when the type has changed. A mimicType of 0 means nothing is built yet; the clamp to 1..3
  // never gives it, and ShowResult tests for it.
  if (std::exchange(mimicType, type) == type) return Play("IDLE");
  mimicView->Clear();
  mimicView->SetPlace(2, 7);
  auto* mimic = mimicView->AddFigure("Mimic_" + std::to_string(type), {0, 0, 0});
  mimicAnimator = mimic ? mimic->Get<Animator>() : nullptr;
  mimicView->AddEffect("effects/Motes", {0, 0, 4});
  mimicView->AddLight({0, 4, -5}, {1.4f, 1.1f, 0.7f}, 14);
}

void ChestPop::Play(const char* trigger) {
  if (mimicAnimator) mimicAnimator->SetTrigger(trigger);
}

void ChestPop::Hide(float tweenDuration, bool usingScaleAnim) {
  if (dialoguePop) dialoguePop->Hide();
  // Closing in the midst of the show must undo the pause that ShowResult made, or the music stays
  // silent.
  if (isOpening) LoudAgain();
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

void ChestPop::SetShowing(bool isOn) {
  isOpening = denyEscapeKey = isOn;
  canBackgroundClose = !isOn;
  bodyObj->SetActive(!isOn);
  closeBtnObj->SetActive(!isOn);
  skipObj->SetActive(isOn);
  mimicRoot->SetHeight(isOn ? 630 : 384);
  mimicView->Rect()->SetHeight(isOn ? 620 : 246);
  mimicView->LookFrom({0, 2.2f, -6}, {0, 0.9f, 0});
  if (isOn) mimicView->LookFrom({0, 2.8f, -9}, {0, 2.2f, 0}, 3);
  legendText->object->SetActive(false);
}

// What it gives is paid already; this is the show, as long as its sound.
Routine ChestPop::ShowResult() {
  const bool isHeroes = isHeroesSide;
  const bool isLegend = std::ranges::any_of(
      rewards, [isHeroes](const auto& reward) { return IsLegend(*reward, isHeroes); });
  if (!mimicType) InitMimic();  // pressed while the dialog still grew
  SetShowing(true);
  Play(isHeroes ? isLegend ? "HEROES_S" : "HEROES" : isLegend ? "GACHA_S" : "GACHA");
  if (auto* sounds = SoundManager::Instance()) {
    sounds->PauseBGM();
    sounds->PlaySFX(isHeroes   ? isLegend ? SoundFX::sfx_get_pieceofhero_legend
                                          : SoundFX::sfx_get_pieceofhero
                    : isLegend ? SoundFX::sfx_box_open_legend
                               : SoundFX::sfx_box_open);
    sounds->PauseSFX();
  }
  // The time is split at the burst: an ordinary equipment show of 7.4 s bursts after 7.4 * 0.52 =
  // 3.85 s and goes on for 3.55 s, and a legendary companion's 6.2 s bursts after 1.86 s. Each
  // length belongs to one of the sounds picked above, so change them together.
  const float length = isHeroes ? isLegend ? 6.2f : 3.8f : isLegend ? 9.3f : 7.4f;
  const float burst = length * (isHeroes ? 0.3f : 0.52f);
  co_await WaitRealSeconds{burst};
  openFx->Play();
  if (isLegend && !isHeroes) StartRoutine(ShowLegend());
  co_await WaitRealSeconds{length - burst};
  StartRoutine(ShowRewards());
}

// The best of them rises out of the mimic's mouth, in a light of its own.
Routine ChestPop::ShowLegend() {
  const EquipmentNewMetaData* best = nullptr;
  for (const auto& reward : rewards)
    if (IsLegend(*reward, false) && reward->equipment &&
        (!best || reward->equipment->metaData->id > best->id))
      best = reward->equipment->metaData;
  if (!best) co_return;
  constexpr float kRise = 0.9f;  // seconds
  const glm::vec3 end{0, 3.5f, 0};
  mimicView->AddEffect("effects/Rays", end + glm::vec3(0, 0, 6));
  const Ref<GameObject> piece = mimicView->AddPiece(best->asset_id, end);
  legendText->text = best->GetName();
  legendText->object->SetActive(true);
  // The smoothstep stays at 1 after kRise, so the scale grows from 0.2 to 1.4 and holds there,
  // while the turning goes on as long as the piece exists.
  for (float at = 0; piece; at += Clock::unscaledDelta) {
    const float part = glm::smoothstep(0.0f, kRise, at);
    piece->SetLocalScale(glm::vec3(0.2f + 1.2f * part));
    piece->SetLocalRotation(Euler(0, at * 100, 0));
    co_await NextFrame();
  }
}

void ChestPop::OnClickSkip() {
  if (!isOpening) return;
  PlayClick();
  // ShowResult may still be waiting to start ShowRewards itself, and stopping it keeps the results
  // from opening twice. The new routine has to start after the stop, or it would be stopped too.
  StopAllRoutines();
  StartRoutine(ShowRewards());
}

Routine ChestPop::ShowRewards() {
  // A skip can come in the midst of a sound, so each of the four that ShowResult may have started
  // is stopped.
  if (auto* sounds = SoundManager::Instance()) {
    sounds->UnPauseSFX();
    for (auto show : {SoundFX::sfx_box_open, SoundFX::sfx_box_open_legend,
                      SoundFX::sfx_get_pieceofhero, SoundFX::sfx_get_pieceofhero_legend})
      sounds->StopSFX(show);
  }
  openFx->Stop();
  SetShowing(false);
  InitMimic();
  Refresh();
  // The callback keeps its own list, because AfterResults must judge this draw even if rewards
  // holds another one by then.
  const auto after = [this, drawn = rewards] { AfterResults(drawn); };
  if (chestOpenCurrency == ChestOpenCurrency::AD && !isHeroesSide) {
    if (auto* pop = RewardsPop::ShowPop(rewards, nullptr))
      pop->SetOnCompleteHide(Guard(this, after));
    co_return;
  }
  if (!isHeroesSide) {
    if (auto* pop = EquipmentRewardsPop::ShowPop(rewards, chestOpenCurrency))
      pop->SetOnCompleteHide(Guard(this, after));
    co_return;
  }
  Ref<HeroesRewardsPop> results = HeroesRewardsPop::ShowPop(rewards, chestOpenCurrency, true);
  if (!results) co_return;
  results->SetOnCompleteHide(Guard(this, after));
  // A new legend is seen alone first.
  for (const auto& reward : RewardList(rewards)) {
    if (reward->reward_amount < kWholeHero) continue;
    const auto& all = Data().heroes;
    const auto found =
        std::ranges::find(all, reward->reward_key, [](const auto& one) { return one->id; });
    if (found == all.end() || (*found)->enhance != 0 || (*found)->metaData->grade <= 3) continue;
    // The flag is shared with the callback, so it stays valid whichever of the routine and the
    // dialog ends first. The loop waits for each scene before it starts the next, while the list
    // of results is held back until ShowItem.
    auto isSeen = std::make_shared<bool>(false);
    GetHeroPop::RaiseStar(
        *found, [isSeen](bool) { *isSeen = true; }, true);
    while (!*isSeen) co_await NextFrame();
  }
  if (results) results->ShowItem();
}

// After a lucky draw there is a moment to ask for a rating, and the hero may have grown.
void ChestPop::AfterResults(const RewardList& drawn) {
  if (!isOpening) {  // else it was drawn again, and the next show is on
    LoudAgain();
    if (showing) PlayDialogue();
  }
  // Each reward is judged by its own type, since the list doesn't say which side it was drawn on.
  const bool isLegend = std::ranges::any_of(drawn, [](const auto& reward) {
    return IsLegend(*reward, reward->reward_type >= RewardType::HEROES &&
                                 reward->reward_type <= RewardType::HEROES_5);
  });
  if (!isLegend) return;
  // With reviewC at 2, two lucky draws count it down to 0 and the third one asks.
  if (Data().user->reviewC < 1)
    RatingPop::ReservePopup();
  else
    --Data().user->reviewC;
  OfferFullSet(drawn);
  if (levelupCollection) GameManager::CheckAttr(attrBefore);
}
