/*
 * Runs the camp's helpers, who act for the player when switched on and holding tickets. Tick calls
 * CheckNpc at intervals; that first starts the equipment helper and then, at home with nothing in
 * the way, tries a dungeon and, if none is due, a rebirth. Equipment is levelled in a routine
 * spread over frames, where TryLevelUpEquipment finds the material and Feed takes the coins and
 * the ticket. Tick makes sure that the player's data exists, and the steps below it rely on that.
 */
#include "hud/company/NpcManager.h"

#include <algorithm>

#include "data/records/EquipmentExtractData.h"
#include "data/records/NpcData.h"
#include "data/spec/NumberConst.h"
#include "dialogs/road/RestRewardPop.h"
#include "foundation/core/ServerTime.h"
#include "foundation/ui/UEPopup.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/dungeon/AutoDungeonPop.h"
#include "modes/rebirth/AutoRebirthPop.h"
#include "rules/GameManager.h"
#include "rules/Items.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"
#include "tabs/equipment/EquipmentUpgrade.h"

namespace {

constexpr float kPatience = 300;  // seconds

// Null when there is no data yet or no such helper, so callers test it before use.
std::shared_ptr<NpcData> Helper(NpcType type) {
  if (DataManager::Instance())
    for (const auto& npc : Data().npc)
      if (npc->metaData && npc->metaData->type == type) return npc;
  return nullptr;
}

bool Contains(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

bool HasRestReward() {
  return std::ranges::any_of(UEPopup::Opened(), [](const UEPopup* pop) {
    return dynamic_cast<const RestRewardPop*>(pop) != nullptr;
  });
}

// Pays for the experience and adds it; false when the coins don't suffice.
bool Feed(EquipmentData& target, int64_t exp, NpcData& data) {
  const int64_t cost = EquipmentUpgrade::PriceOf(target.metaData->grade, exp);
  // Tested before anything is changed: on false the item, the coins and the tickets are as they
  // were, and the caller keeps its material.
  if (Data().Coin() < cost) return false;
  const int before = target.lv;
  // Added as doubles, so the sum can't overflow an int before it is converted.
  target.exp = ToInt32(double(target.exp) + double(exp));
  target.lv = DataManager::GetEquipmentLv(target.metaData->grade, target.exp);
  Data().UseCoin(cost, CurrencyLocation::EQUIP_UPGRADE);
  // The quest gets the levels gained: from 5 to 8 reports 3, and experience that gains no level
  // reports nothing.
  if (target.lv > before)
    QuestManager::ReportQuest(QuestID::LEVELUP_EQUIPMENT, target.lv - before, false, true);
  data.ticket = std::max(0, data.ticket - 1);
  return true;
}

}  // namespace

bool NpcManager::IsOn(NpcType type) {
  const auto npc = Helper(type);
  return npc && npc->on;
}

void NpcManager::Tick() {
  if (!DataManager::Instance()) return;
  if (accTime >= checkTime) {
    CheckNpc();
    // The time stands still while a dungeon's popup is open, and the count starts anew after each
    // check.
    accTime = 0;
  } else if (!AutoDungeonPop::Instance) {
    accTime += Clock::unscaledDelta;
  }
}

// The player is yet to choose how to take it; a dungeon or rebirth would close it. Who doesn't come
// has it paid as it is, and the helpers don't stand idle all night.
bool NpcManager::WaitsForPlayer() {
  // Adds one interval per call, so it must be called once per check at most. Were the interval 10
  // s, calls 1 to 29 would answer true and the 30th, at 300, false. It starts from 0 again when
  // the reward is gone.
  waited = HasRestReward() ? waited + checkTime : 0;
  return waited > 0 && waited < kPatience;
}

void NpcManager::CheckNpc() {
  const auto* game = InGameManager::Instance();
  if (!game || !game->mapManager || !game->mapManager->isMapSettingComplete) return;
  const auto* tabs = TabUI::Instance();
  // Worn items and material are left alone while the player has the inventory open.
  if (!tabs || !tabs->IsInvenShowing()) LevelUpEquipAuto();
  // The order matters: the waiting time is counted only at home with neither popup open, and a
  // dungeon that has been opened keeps the rebirth from starting.
  if (game->mode.isHome && !AutoDungeonPop::Instance && !AutoRebirthPop::Instance &&
      !WaitsForPlayer() && !PlayDungeonAuto())
    RebirthAuto();
}

void NpcManager::LevelUpEquipAuto() {
  const auto npc = Helper(NpcType::EQUIPMENT);
  if (npc && npc->on && npc->ticket > 0) StartRoutine(LevelUpEquipment(npc));
}

// One pass over the places a frame, until the tickets, the material or the lap are used up.
Routine NpcManager::LevelUpEquipment(std::shared_ptr<NpcData> data) {
  int count = 0;
  bool needSave = false;
  while (true) {
    // Read anew in each pass, since the player may have changed items between frames.
    const HeroInfoData& hero = *Data().hero;
    const int worn[] = {hero.weapon, hero.sub,   hero.head, hero.body,
                        hero.gloves, hero.shoes, hero.acc1, hero.acc2};
    bool hasFed = false;
    // The place is an index into worn and also the number used in slots and by GetEquipmentType,
    // so the order of worn must not change.
    for (int place = 0; place < 8; ++place) {
      if (worn[place] == 0 || !Contains(data->slots, place)) continue;
      const auto& items = Data().equipments;
      const auto target = std::find_if(items.begin(), items.end(),
                                       [&](const auto& item) { return item->eId == worn[place]; });
      if (target == items.end() || !(*target)->metaData) continue;
      const auto item = *target;  // feeding changes the list
      if (!TryLevelUpEquipment(*item, DataManager::GetEquipmentType(place), *data)) continue;
      hasFed = true;
      ++count;
    }
    needSave |= hasFed;
    if (data->ticket < 1 || count >= equipPerLap) break;
    co_await WaitEndOfFrame{};
    if (!hasFed) break;
  }
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyUseEvent(CurrencyType::EquipmentToken, CurrencyLocation::AUTO_ENHANCE,
                                count);
  // With nothing fed there is nothing to refresh or store; otherwise one save covers all passes.
  if (!needSave) co_return;
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  Data().SaveData(DataType::User | DataType::Equipment | DataType::Quest | DataType::Npc);
  GameManager::RefreshUI();
}

bool NpcManager::TryLevelUpEquipment(EquipmentData& target, EquipmentType type, NpcData& data) {
  if (target.lv >= NumberConst::MAX_EQUIP_LV) return false;
  bool hasCandidates = false;
  // Goes over a copy: item refers into it and so stays valid while RemoveEquipment changes the
  // real list.
  for (const auto& item : std::vector(Data().equipments)) {
    if (item->l || !item->metaData || item->metaData->type != type || item->exp != 0 ||
        item->e != 0 || !Contains(data.grades, item->metaData->grade) ||
        Data().IsEquipped(item->eId))
      continue;
    // Set before paying: items that fit but can't be afforded keep the extraction material from
    // being used in their stead.
    hasCandidates = true;
    const auto* level = Items::Level(item->lv);
    // Value times grade: 100 at grade 3 gives 300 experience. An item without a level row, or too
    // dear, is passed over for the next.
    if (!level || !Feed(target, int64_t{level->value} * item->metaData->grade, data)) continue;
    Data().RemoveEquipment(item);
    return true;
  }
  if (hasCandidates || !Contains(data.grades, NumberConst::EXTRACT_ITEM_GRADE)) return false;

  // Small material goes first; if there is some but the coins don't suffice, the larger kind isn't
  // tried.
  if (Data().HasExtractionSmall(type)) {
    if (!Feed(target, NumberConst::EXTRACT_SMALL_EXP, data)) return false;
    Data().RemoveExtractionSmall(type, 1);
    return true;
  }
  if (!Data().HasExtraction(type) || !Feed(target, NumberConst::EXTRACT_EXP, data)) return false;
  Data().RemoveExtraction(type, 1);
  return true;
}

bool NpcManager::PlayDungeonAuto() {
  const auto npc = Helper(NpcType::DUNGEON);
  if (!npc || !npc->on || npc->ticket < 1) return false;
  const auto now = static_cast<int64_t>(ServerTime::NowSeconds());
  const TimeData& time = *Data().time;
  DungeonType dungeon = DungeonType::NONE;
  // The first that is due and has a level wins: coins, then equipment, then experience. A coin
  // dungeon that is due but finds no coin space gives way to the next.
  if (now > time.nextCoinDGT && npc->coinLv > 0 && Data().HasCoinSpace())
    dungeon = DungeonType::COIN;
  else if (now > time.nextEquipDGT && npc->equipLv > 0)
    dungeon = DungeonType::EQUIP;
  else if (now > time.nextExpDGT && npc->expLv > 0)
    dungeon = DungeonType::EXP;
  if (dungeon == DungeonType::NONE) return false;
  AutoDungeonPop::ShowPop(npc, dungeon);
  return true;
}

// At the stage that the player chose, once the way there was long enough for a rebirth.
void NpcManager::RebirthAuto() {
  const auto npc = Helper(NpcType::REBIRTH);
  const UserData& user = *Data().user;
  // CheckNpc has already made sure of the InGameManager, which is why it is used here without a
  // test.
  if (npc && npc->on && npc->ticket > 0 && npc->targetDiff > 0 &&
      user.currentStage >= npc->targetStage && user.curAccStage >= NumberConst::CAN_REBIRTH_STAGE &&
      !InGameManager::Instance()->isPause)
    AutoRebirthPop::ShowPop(npc);
}
