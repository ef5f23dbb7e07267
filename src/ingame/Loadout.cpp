/*
 * Switches the hero to a mode's saved skill, rune and hero slots for as long as a BorrowedPresets
 * lives. Begin reports the hero's present slots to InGameManager, PutOn then overwrites them, and
 * the destructor calls SetStageSkillRune.
 */
#include "rules/Loadout.h"

#include "data/records/HeroInfoData.h"
#include "foundation/settings/Preference.h"
#include "ingame/InGameManager.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

std::shared_ptr<BorrowedPresets> BorrowedPresets::Begin() {
  // A running loan is shared. Beginning anew would report borrowed slots as the hero's own.
  if (auto running = Current()) return running;
  const auto& hero = *Data().hero;
  if (auto* game = InGameManager::Instance())
    game->SetStageSkillRuneNumber(hero.sSlot, hero.rSlot, hero.hSlot);
  auto begun = std::make_shared<BorrowedPresets>();
  current = begun;
  return begun;
}

BorrowedPresets::~BorrowedPresets() {
  if (auto* game = InGameManager::Instance()) game->SetStageSkillRune();
}

std::shared_ptr<BorrowedPresets> Loadout::PutOn() const {
  // Must come first, since it reads the slots that are overwritten below.
  auto presets = BorrowedPresets::Begin();
  auto& hero = *Data().hero;
  const int server = NetworkManager::Instance()->server;
  hero.sSlot = Preference::LoadPreference(skills, 1, server);
  hero.rSlot = Preference::LoadPreference(runes, 1, server);
  hero.hSlot = Preference::LoadPreference(heroes, 1, server);
  return presets;
}

void Loadout::Remember() const {
  const auto& hero = *Data().hero;
  const int server = NetworkManager::Instance()->server;
  Preference::SavePreference(skills, hero.sSlot, server);
  Preference::SavePreference(runes, hero.rSlot, server);
  Preference::SavePreference(heroes, hero.hSlot, server);
}
