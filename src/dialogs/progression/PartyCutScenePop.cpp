/*
 * Grants hero 30001 and presents it with figure, name and description. ShowPop does nothing and
 * returns null if the hero has no spec row or the popup can't be created, so the grant never
 * happens without a dialog to show it.
 */
#include "dialogs/progression/PartyCutScenePop.h"

#include "data/records/SettingData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/store/DataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/HeroesUI.h"
#include "rules/RewardManager.h"
#include "tabs/PartyTabContent.h"

PartyCutScenePop* PartyCutScenePop::ShowPop() {
  constexpr int kFirst = 30001;
  const auto* row = SpecDataManager::Instance()->GetHeroesMetaData(kFirst);
  auto* pop = row ? GetInstantiateComponent<PartyCutScenePop>() : nullptr;
  if (!pop) return nullptr;
  // Hers from here on, however the dialog is left.
  auto& data = *DataManager::Instance();
  // The fpo flag makes the grant happen once; later calls only show the popup. It is set before
  // SaveData, so flag and hero go out in the same save.
  if (!data.settingData->fpo) {
    data.settingData->fpo = true;
    data.SaveData(RewardManager::SaveRewards(RewardManager::PickCompleteHeroes(kFirst),
                                             CurrencyLocation::NONE) |
                  DataType::Setting | DataType::Heroes);
  }
  PartyTabContent::defaultSelectedHeroId = kFirst;
  pop->heroesUI->SetData(kFirst, true);
  LanguageManager::SetText(pop->nameText.get(), row->GetName());
  LanguageManager::SetText(pop->descText.get(), row->GetDesc());
  if (auto* sound = SoundManager::Instance()) sound->PlaySFX(SoundFX::sfx_get_hero);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

UI_CLASS(PartyCutScenePop, UEPopup) { BIND_FIELDS(heroesUI, nameText, descText) }
