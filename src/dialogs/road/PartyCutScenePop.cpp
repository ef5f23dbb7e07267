/*
 * Tells in staged scenes how hero 30001 joins, having granted the hero before the first one is
 * seen. The game is paused once the popup is fully shown, each click on next moves one scene on,
 * and the click after the last hides the popup and resumes the game. When the hiding is complete,
 * GetHeroPop presents the hero.
 */
#include "dialogs/road/PartyCutScenePop.h"

#include "battle/PlaceUI.h"
#include "data/records/SettingData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/draw/GetHeroPop.h"
#include "engine/anim/Animator.h"
#include "engine/render/Mood.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/party/PartyTabContent.h"

static constexpr int kFirst = 30001;

PartyCutScenePop* PartyCutScenePop::ShowPop() {
  // Tested before the popup is created, so a missing spec row leaves neither an empty dialog nor a
  // half-made grant.
  if (!SpecDataManager::Instance()->GetHeroesMetaData(kFirst)) return nullptr;
  auto* pop = GetInstantiateComponent<PartyCutScenePop>();
  if (!pop) return nullptr;
  // Hers from here on, however the story is left.
  if (!Data().settingData->fpo) {
    // Set before the save, so the flag is stored together with the hero and a repeated showing
    // does not grant again.
    Data().settingData->fpo = true;
    Data().SaveData(RewardManager::SaveRewards(RewardManager::PickCompleteHeroes(kFirst),
                                               CurrencyLocation::NONE) |
                    DataType::Setting | DataType::Heroes);
  }
  PartyTabContent::defaultSelectedHeroId = kFirst;
  pop->ShowScene();
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void PartyCutScenePop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  if (auto* game = InGameManager::Instance()) game->SetIsPause(true);
}

void PartyCutScenePop::OnClickNext() {
  // Clicks during the hiding would otherwise push curIndex past the end of scenes.
  if (!showing) return;
  PlayClick();
  // With three scenes the index runs 0, 1, 2; the third click makes it 3, equal to the size, and
  // returns before scenes[3] could be touched.
  if (++curIndex == scenes.size()) return Hide();
  scenes[curIndex - 1]->SetActive(false);
  scenes[curIndex]->SetActive(true);
  ShowScene();
}

// By her fire at night; on her feet; side by side in the morning.
void PartyCutScenePop::ShowScene() {
  const std::string figure = "HERO_" + std::to_string(kFirst);
  if (curIndex == 0) {
    place->SetPlace(1, 7);
    // These scale the current mood instead of setting it: the key light is halved and the sky
    // keeps 70 percent.
    place->mood->key *= 0.5f;
    place->mood->sky *= 0.7f;
    // Kept in a member because the next scene animates this same figure.
    friendly = place->AddFigure(figure, {-1.1f, 0, 1}, -30, "SIT");
    place->AddFigure("Campfire", {1.2f, 0, 0});
    place->AddEffect("effects/Campfire", {1.2f, 0, 0});
    place->AddEffect("effects/Motes", {0, 1, 3});
    place->AddLight({0.8f, 2.2f, -1.4f}, {2.2f, 1.2f, 0.5f}, 13);
    place->LookFrom({4, 4.6f, -17}, {0, 0.6f, 0});
    place->LookFrom({1.5f, 3.4f, -12}, {0, 0.4f, 0}, 6);
  } else if (curIndex == 1) {
    // Relies on scene 0 having run, since friendly is set there; the place is not cleared in
    // between.
    friendly->Get<Animator>()->Play("TALK");
    place->LookFrom({-0.4f, 2.4f, -9.5f}, {-0.5f, 0.9f, 0});
    place->LookFrom({-0.8f, 2.5f, -8}, {-0.7f, 1.0f, 0}, 6);
  } else {
    // Removes the night scene before the morning is built; the hero's figure is then added anew.
    place->Clear();
    place->SetPlace(1, 1);
    place->AddFigure(figure, {-1.45f, 0, 0}, -10, "WIN");
    place->AddHero({1.45f, 0, 0}, 10, "WIN");
    place->AddEffect("effects/Confetti", {0, 0, 1.5f});
    place->LookFrom({0, 1.4f, -14}, {0, 0.9f, 0});
    place->LookFrom({0, 2.6f, -17}, {0, 0.9f, 0}, 5);
  }
}

void PartyCutScenePop::Hide(float tweenDuration, bool usingScaleAnim) {
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  // The game resumes as soon as hiding starts, without waiting for the animation.
  if (auto* game = InGameManager::Instance()) game->SetIsPause(false);
}

void PartyCutScenePop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  GetHeroPop::ShowPop(
      kFirst, [](bool) { GameManager::RefreshUI(); }, true);
}

UI_CLASS(PartyCutScenePop, UEPopup) {
  BIND_FIELDS(scenes, place)
  BIND_HANDLERS(OnClickNext)
}
