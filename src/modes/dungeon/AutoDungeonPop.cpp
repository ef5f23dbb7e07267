/*
 * Lets the helper enter a dungeon at the price of one ticket. ShowPop opens the dialog, or gives
 * back the one already open, and Begin loads the dungeon's assets. The ticket is spent in the
 * load's callback, just before the game is sent into the dungeon at the level kept for its type.
 */
#include "modes/dungeon/AutoDungeonPop.h"

#include "data/records/NpcData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/template/UiClass.h"
#include "foundation/services/AssetBundleManager.h"
#include "ingame/InGameManager.h"
#include "modes/dungeon/Dungeon.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

AutoDungeonPop* AutoDungeonPop::ShowPop(const std::shared_ptr<NpcData>& data, DungeonType type) {
  // The open dialog comes back unchanged, even when another type was asked for.
  if (Instance) return Instance.get();
  auto* pop = GetInstantiateComponent<AutoDungeonPop>();
  if (!pop) return nullptr;
  Instance = pop;
  pop->type = type;
  pop->Open(data, LanguageManager::GetText(Dungeon::Of(type).title));
  return pop;
}

// No ticket is spent for a dungeon that can't be entered.
void AutoDungeonPop::Begin() {
  // Copies of data and type are captured, not the dialog, which may be closed before the load is
  // done.
  AssetBundleManager::Instance()->LoadAsset(AssetBundleType::DUNGEON, [data = data,
                                                                       type = type](bool isLoaded) {
    const auto* game = InGameManager::Instance();
    // Asked after the load because things may have changed meanwhile. If two loads were started
    // with one ticket left, the second finds 0 and stops.
    if (!isLoaded || data->ticket < 1 || !game || !game->mode.isHome) return;
    --data->ticket;
    if (auto* events = AppEventManager::Instance())
      events->LogCurrencyUseEvent(CurrencyType::DungeonToken, CurrencyLocation::AUTO_DUNGEON, 1);
    Data().SaveData(DataType::Npc);
    if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
    GameManager::PlayDungeonAuto(ToInt(type), type == DungeonType::COIN    ? data->coinLv
                                              : type == DungeonType::EQUIP ? data->equipLv
                                                                           : data->expLv);
  });
}

UI_CLASS(AutoDungeonPop, AutoNpcPop) {}
