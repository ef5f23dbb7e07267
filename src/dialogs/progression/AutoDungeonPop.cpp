/*
 * Counts down and then enters a dungeon by itself, unless the player enters sooner or cancels.
 * Tick runs the countdown and ends it through OnClickEnter, the same path as the button. The
 * ticket is spent only after the dungeon's assets have loaded and the conditions have been tested
 * again. Cancelling switches the helper off in the saved data.
 */
#include "dialogs/progression/AutoDungeonPop.h"

#include <cmath>

#include "data/records/NpcData.h"
#include "data/spec/LanguageManager.h"
#include "data/store/DataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/HeroUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "server/AssetBundleManager.h"
#include "server/GameManager.h"
#include "tabs/TabUI.h"

AutoDungeonPop* AutoDungeonPop::ShowPop(const std::shared_ptr<NpcData>& data, DungeonType type) {
  auto* pop = GetInstantiateComponent<AutoDungeonPop>();
  if (!pop) return nullptr;
  Instance = pop;
  pop->data = data;
  pop->type = type;
  if (auto* sound = SoundManager::Instance()) sound->PlaySFX(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  LanguageManager::SetText(pop->dungeonNameText.get(),
                           type == DungeonType::COIN    ? LanguageID::COMMON_DUNGEON_TITLE_COIN
                           : type == DungeonType::EQUIP ? LanguageID::COMMON_DUNGEON_TITLE_EQUIP
                                                        : LanguageID::COMMON_DUNGEON_TITLE_EXP);
  pop->npcUI->InitWithType(NpcType::DUNGEON, NPCState::TALK);
  pop->tokenText->text = std::to_string(data->ticket);
  return pop;
}

void AutoDungeonPop::Tick() {
  UEPopup::Tick();
  if (!showing) return;
  const auto* game = InGameManager::Instance();
  // The countdown only makes sense on a stage: if another mode starts or the game is gone, the
  // dialog closes without entering.
  if (!game || game->gameType != GameType::Stage) return Hide();
  // Rounded up, so 5.3 seconds show as 6 and 0 isn't seen while time is left.
  timeLeftText->text = std::to_string(std::max(0, int(std::ceil(leftTimeSec))));
  // Unscaled time keeps the countdown at real seconds whatever the game's speed is.
  leftTimeSec -= Clock::unscaledDelta;
  if (leftTimeSec <= 0) OnClickEnter();
}

void AutoDungeonPop::OnClickEnter() {
  // Keeps a click and the end of the countdown from both entering.
  if (!showing) return;
  Hide();
  if (data->ticket < 1) return;
  // No ticket is spent for a dungeon that can't be entered.
  AssetBundleManager::Instance()->LoadAsset(
      AssetBundleType::DUNGEON, [data = data, type = type](bool isLoaded) {
        // Loading can take a while, so the ticket and the mode are tested again here. The callback
        // holds copies of data and type instead of the dialog, which is hidden by then.
        const auto* game = InGameManager::Instance();
        if (!isLoaded || data->ticket < 1 || !game || game->gameType != GameType::Stage) return;
        --data->ticket;
        if (auto* events = AppEventManager::Instance())
          events->LogCurrencyUseEvent(CurrencyType::DungeonToken, CurrencyLocation::AUTO_DUNGEON, 1);
        DataManager::Instance()->SaveData(DataType::Npc);
        if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
        // Each kind of dungeon has its own level in the data. A type that is neither COIN nor
        // EQUIP counts as experience, as in the title.
        GameManager::PlayDungeonAuto(ToInt(type), type == DungeonType::COIN    ? data->coinLv
                                                  : type == DungeonType::EQUIP ? data->equipLv
                                                                               : data->expLv);
      });
}

void AutoDungeonPop::OnClickCancel() {
  if (auto* sound = SoundManager::Instance()) sound->PlayButtonClick();
  // Saved at once, so the helper stays off after a restart as well.
  data->on = false;
  DataManager::Instance()->SaveData(DataType::Npc);
  Hide();
  GameManager::RefreshUI();
}

UI_CLASS(AutoDungeonPop, UEPopup) {
  BIND_FIELDS(dungeonNameText, timeLeftText, tokenText, npcUI)
  BIND_HANDLERS(OnClickEnter, OnClickCancel)
}
