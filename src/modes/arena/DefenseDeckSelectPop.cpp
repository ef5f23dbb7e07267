/*
 * Lets the player set the presets for defence, which are kept apart from those he fights with.
 * Choices stay in the dialog until he confirms, and closing it otherwise leaves the hero's slots
 * as they were.
 */
#include "modes/arena/DefenseDeckSelectPop.h"

#include "data/records/HeroInfoData.h"
#include "data/records/UserData.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

DefenseDeckSelectPop* DefenseDeckSelectPop::ShowPop() {
  // Companions show from stage 99 on.
  constexpr int kLastWithoutParty = 98;
  if (Instance) return Instance.get();
  auto* pop = GetInstantiateComponent<DefenseDeckSelectPop>();
  if (!pop) return nullptr;
  Instance = pop;
  pop->Open(Data().hero->dsSlot, Data().hero->drSlot, Data().hero->dhSlot,
            Data().user->GetCheckBestStage() > kLastWithoutParty);
  return pop;
}

void DefenseDeckSelectPop::OnClickConfirm() {
  PlayClick();
  auto& hero = *Data().hero;
  // Compared before the slots are overwritten, so that confirming the same presets neither saves
  // nor sends anything.
  const bool isChanged =
      hero.dsSlot != skillSlot || hero.drSlot != runeSlot || hero.dhSlot != heroesSlot;
  hero.dsSlot = skillSlot;
  hero.drSlot = runeSlot;
  hero.dhSlot = heroesSlot;
  if (isChanged) {
    Data().SaveData(DataType::Hero);
    if (auto* game = InGameManager::Instance()) game->SaveMyInfo();
  }
  GameManager::RefreshUI();
  Hide();
}

UI_CLASS(DefenseDeckSelectPop, LoadoutPop) { BIND_HANDLERS(OnClickConfirm) }
