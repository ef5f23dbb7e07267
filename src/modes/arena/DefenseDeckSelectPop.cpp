#include "modes/arena/DefenseDeckSelectPop.h"

#include "data/records/HeroInfoData.h"
#include "data/records/UserData.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

DefenseDeckSelectPop* DefenseDeckSelectPop::ShowPop() {
  constexpr int kLastWithoutParty = 98;
  if (Instance) return Instance.get();
  auto* pop = GetInstantiateComponent<DefenseDeckSelectPop>();
  if (!pop) return nullptr;
  Instance = pop;
  const auto& data = *DataManager::Instance();
  pop->Open(data.hero->dsSlot, data.hero->drSlot, data.hero->dhSlot,
            data.user->GetCheckBestStage() > kLastWithoutParty);
  return pop;
}

void DefenseDeckSelectPop::OnClickConfirm() {
  PlayClick();
  auto& data = *DataManager::Instance();
  auto& hero = *data.hero;
  const bool isChanged =
      hero.dsSlot != skillSlot || hero.drSlot != runeSlot || hero.dhSlot != heroesSlot;
  hero.dsSlot = skillSlot;
  hero.drSlot = runeSlot;
  hero.dhSlot = heroesSlot;
  if (isChanged) {
    data.SaveData(DataType::Hero);
    if (auto* game = InGameManager::Instance()) game->SaveMyInfo();
  }
  GameManager::RefreshUI();
  Hide();
}

UI_CLASS(DefenseDeckSelectPop, LoadoutPop) { BIND_HANDLERS(OnClickConfirm) }
