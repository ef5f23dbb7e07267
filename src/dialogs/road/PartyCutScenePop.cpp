#include "dialogs/road/PartyCutScenePop.h"

#include "data/records/SettingData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/draw/GetHeroPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/company/HeroesUI.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/party/PartyTabContent.h"

static constexpr int kFirst = 30001;

PartyCutScenePop* PartyCutScenePop::ShowPop() {
  if (!SpecDataManager::Instance()->GetHeroesMetaData(kFirst)) return nullptr;
  auto* pop = GetInstantiateComponent<PartyCutScenePop>();
  if (!pop) return nullptr;
  // Hers from here on, however the story is left.
  auto& data = *DataManager::Instance();
  if (!data.settingData->fpo) {
    data.settingData->fpo = true;
    data.SaveData(RewardManager::SaveRewards(RewardManager::PickCompleteHeroes(kFirst),
                                             CurrencyLocation::NONE) |
                  DataType::Setting | DataType::Heroes);
  }
  PartyTabContent::defaultSelectedHeroId = kFirst;
  pop->heroesUI->SetData(kFirst, true);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void PartyCutScenePop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  if (auto* game = InGameManager::Instance()) game->SetIsPause(true);
}

void PartyCutScenePop::OnClickNext() {
  if (!showing) return;
  PlayClick();
  if (++curIndex == scenes.size()) return Hide();
  scenes[curIndex - 1]->SetActive(false);
  scenes[curIndex]->SetActive(true);
}

void PartyCutScenePop::Hide(float tweenDuration, bool usingScaleAnim) {
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  if (auto* game = InGameManager::Instance()) game->SetIsPause(false);
}

void PartyCutScenePop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  GetHeroPop::ShowPop(
      kFirst, [](bool) { GameManager::RefreshUI(); }, true);
}

UI_CLASS(PartyCutScenePop, UEPopup) {
  BIND_FIELDS(scenes, heroesUI)
  BIND_HANDLERS(OnClickNext)
}
