/*
 * Shows what a finished dungeon paid. ShowPop builds the whole list before the popup opens and
 * sizes the rows to it; OnCompleteShow then starts the routine that reveals the entries, so the
 * list must be complete before Show is called.
 */
#include "modes/dungeon/DungeonResultPop.h"

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "rules/GameManager.h"

DungeonResultPop* DungeonResultPop::ShowPop(DungeonType type,
                                            const std::vector<std::shared_ptr<RewardData>>& items,
                                            int64_t count, int jewel) {
  auto* pop = GetInstantiateComponent<DungeonResultPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->rewards = items;
  // The count reaches the list just for COIN and EXP; for another type it is ignored and items
  // carries the pay.
  if (type == DungeonType::COIN)
    pop->rewards.push_back(std::make_shared<RewardData>(RewardType::COIN, 0, count));
  if (type == DungeonType::EXP)
    pop->rewards.push_back(std::make_shared<RewardData>(RewardType::EXP, 0, count));
  // Jewels go in for whatever type, but a zero would make an empty entry, so it is skipped.
  if (jewel > 0) pop->rewards.push_back(std::make_shared<RewardData>(RewardType::JEWEL, 0, jewel));
  LanguageManager::SetText(pop->titleText.get(),
                           type == DungeonType::COIN  ? LanguageID::MSG_FINISH_COIN_DUNGEON
                           : type == DungeonType::EXP ? LanguageID::MSG_FINISH_EXP_DUNGEON
                                                      : LanguageID::MSG_FINISH_EQUIP_DUNGEON);
  pop->FitRows(pop->rewards.size(), 4, 134, 3);
  if (Preference::LoadPreference(Pref::VIBRATE_DUNGEON, true)) GameManager::Vibrate();
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void DungeonResultPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(ShowItems(rewards));
}

UI_CLASS(DungeonResultPop, RewardListPop) {}
