/*
 * Asks for and starts a rebirth that is paid with one of the helper's tickets. ShowPop keeps a
 * single popup open, and Begin takes the ticket, saves and hands over to the game.
 */
#include "modes/rebirth/AutoRebirthPop.h"

#include <algorithm>

#include "data/records/NpcData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/template/UiClass.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

AutoRebirthPop* AutoRebirthPop::ShowPop(const std::shared_ptr<NpcData>& data) {
  if (Instance) return Instance.get();
  auto* pop = GetInstantiateComponent<AutoRebirthPop>();
  if (!pop) return nullptr;
  Instance = pop;
  // A stored difficulty below 1 counts as 1, here as in Begin, so the name shown matches the
  // rebirth that starts.
  pop->Open(data, LanguageManager::GetDifficultyString(std::max(1, data->rebirthDiff)));
  return pop;
}

void AutoRebirthPop::Begin() {
  auto* game = InGameManager::Instance();
  // Not between two stages, and not while a guide holds the fight; the helper asks again.
  if (!game || game->isPause || !game->mapManager || !game->mapManager->isMapSettingComplete)
    return;
  // Paid only after the checks above, so a refused attempt costs no ticket.
  --data->ticket;
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyUseEvent(CurrencyType::RebirthToken, CurrencyLocation::CAMP, 1);
  Data().SaveData(DataType::Npc);
  if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
  game->ActionRebirth(std::max(1, data->rebirthDiff), false);
}

UI_CLASS(AutoRebirthPop, AutoNpcPop) {}
