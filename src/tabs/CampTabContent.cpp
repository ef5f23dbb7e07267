/*
 * Runs the camp screen, where three helpers, one per tab, are switched on, supplied with tickets
 * and given their settings. Choosing a tab sets curTab and data together, and the other methods
 * work on that pair, so OnShow opens the equipment tab before anything else is used. Handlers
 * write into the chosen NpcData and save it; those whose change shows elsewhere on the screen also
 * repaint it or ask GameManager to. Tick keeps the ticket counts current and moves the helper's
 * talk along.
 */
#include "tabs/CampTabContent.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/records/NpcData.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/company/HeroUI.h"
#include "integrations/AppEventManager.h"
#include "modes/rebirth/RebirthShopPop.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/InvenTabContent.h"

namespace {

// The type is added to this id, so the texts need consecutive ids in the order of NpcType.
constexpr int kWork = 9431;  // texts that say what they do, by NpcType
// In the order of gradeToggles. What is saved is the grade found here, not the toggle's index, so
// reordering the toggles means reordering this too.
constexpr int kGrades[] = {1, 2, 3, NumberConst::EXTRACT_ITEM_GRADE};

// Erasing first keeps a value in the list at most once, even when it is switched on twice.
void SetContained(std::vector<int>& list, int value, bool isIn) {
  std::erase(list, value);
  if (isIn) list.push_back(value);
}
bool Contains(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// By NpcType.
struct Look {
  LanguageID name;
  RewardType ticket;
  CurrencyType reported;
};
// Indexed by the number of the NpcType, so the rows must keep the order of that enum.
constexpr Look kLooks[] = {
    {LanguageID::COMMON_NPC_NAME_BLACKSMITH, RewardType::TOKEN_EQUIP, CurrencyType::EquipmentToken},
    {LanguageID::COMMON_NPC_NAME_DUNGEON, RewardType::TOKEN_DUNGEON, CurrencyType::DungeonToken},
    {LanguageID::COMMON_NPC_NAME_REBIRTH, RewardType::TOKEN_REBIRTH, CurrencyType::RebirthToken}};

// Only describes the tickets for the popup. The callers add them to npc->ticket themselves.
std::shared_ptr<RewardData> Tickets(const NpcData& npc, int count) {
  return std::make_shared<RewardData>(kLooks[ToInt(npc.metaData->type)].ticket, 0, count);
}

}  // namespace

void CampTabContent::Init() {
  for (size_t i = 0; i < slots.size(); ++i)
    slots[i]->SetOnSelect([this, i](const auto& item) {
      const int slot = static_cast<int>(i);
      // An empty slot can't be toggled. Its number may still be in the list from an item worn
      // earlier; UpdateData then shows it unselected but leaves the list alone.
      if (!item) return;
      SetContained(data->slots, slot, !Contains(data->slots, slot));
      Data().SaveData(DataType::Npc);
      UpdateData();
    });
}

void CampTabContent::OnShow() { OnClickTab(ToInt(NpcType::EQUIPMENT)); }

void CampTabContent::Refresh() {
  // Before the first tab is chosen data is null, and UpdateData reads it without a check.
  if (object->ActiveSelf()) UpdateData();
}

void CampTabContent::OnClickTab(int tab) {
  // data is null until a tab has been chosen once, so the very first opening makes no click.
  if (data) PlayClick();
  ticketMulti = 1;
  curTab = static_cast<NpcType>(tab);
  // Records without metadata are passed over, so data->metaData can be read without a check from
  // here on.
  for (const auto& npc : Data().npc)
    if (npc->metaData && npc->metaData->type == curTab) data = npc;
  // Otherwise Talk would go on with the lines left over from the previous helper.
  lines.clear();
  npcUI->InitWithType(curTab, NPCState::TALK);
  Talk();
  // Comes before UpdateData so that the counts painted there include the gift.
  GiveFirstTickets();
  UpdateData();
}

// Every line once before any comes again.
void CampTabContent::Talk() {
  const NpcMetaData& row = *data->metaData;
  // Lines are taken from the back until none is left, then all five are shuffled again. A new
  // round may begin with the line that ended the last one.
  if (lines.empty()) {
    lines = {row.talk_01, row.talk_02, row.talk_03, row.talk_04, row.talk_05};
    ListUtil::Shuffle(lines);
  }
  LanguageManager::SetText(npcText.get(), LanguageManager::GetText(lines.back()));
  lines.pop_back();
  textBodyTweenAlpha->Begin(0, 1);
  npcUI->UpdateNpcState(NPCState::TALK);
  sinceTalk = 0;
}

void CampTabContent::Tick() {
  TabContent::Tick();
  // UpdateTickets and Talk both need a chosen helper.
  if (!data) return;
  UpdateTickets();
  constexpr float kTalks = 3, kStands = 6, kPause = 10;
  // Keeps the time before and after this frame, so each step below runs only in the frame that
  // crosses its mark: going from 2.9 to 3.1 changes the pose, going from 3.1 to 3.3 does not. Talk
  // sets the time back to 0.
  const float before = std::exchange(sinceTalk, sinceTalk + Clock::unscaledDelta);
  if (before < kTalks && sinceTalk >= kTalks)
    npcUI->UpdateNpcState(data->on ? NPCState::WORK : NPCState::IDLE);
  if (before < kStands && sinceTalk >= kStands) textBodyTweenAlpha->Begin(1, 0);
  if (sinceTalk > kPause) Talk();
}

// Of all who work already, at once.
void CampTabContent::GiveFirstTickets() {
  RewardList tickets;
  for (const auto& npc : Data().npc) {
    const auto* row = npc->metaData;
    // The type is checked against kLooks because Tickets indexes it. A helper whose level isn't
    // reached keeps free unset and gets the gift on a later call.
    if (!row || npc->free || ToInt(row->type) >= std::ssize(kLooks) ||
        Data().user->level < row->unlock_level)
      continue;
    npc->free = true;
    npc->ticket += row->value;
    tickets.push_back(Tickets(*npc, row->value));
  }
  // The usual case once the gifts are handed out: nothing to save and no popup.
  if (tickets.empty()) return;
  Data().SaveData(DataType::Npc);
  RewardsPop::ShowPop(std::move(tickets), nullptr);
}

// They work on while the screen is open.
void CampTabContent::UpdateTickets() {
  for (const auto& npc : Data().npc) {
    // A missing row gets the first index past the end, so the check below skips it along with
    // types that have no tab.
    const size_t at = npc->metaData ? size_t(ToInt(npc->metaData->type)) : tabBtns.size();
    if (at >= tabBtns.size()) continue;
    workingObjs[at]->SetActive(npc->on && npc->ticket > 0);
    noTicketObjs[at]->SetActive(npc->ticket < 1);
    // Also in the order of NpcType. It has three entries, so tabBtns must not have more.
    const Ref<Text>* const counts[] = {&tokenEquipCountText, &tokenDungeonCountText,
                                       &tokenRebirthCountText};
    (*counts[at])->text = StringUtil::Grouped(npc->ticket);
  }
  ticketText->text = StringUtil::Grouped(data->ticket);
}

void CampTabContent::UpdateData() {
  const NpcMetaData& row = *data->metaData;
  for (auto& button : tabBtns) button->SetSelected(button->Index() == ToInt(curTab));
  LanguageManager::SetText(npcNameText.get(), kLooks[ToInt(curTab)].name);
  LanguageManager::SetText(workText.get(), LanguageManager::GetText(kWork + ToInt(curTab)));
  UpdateTickets();
  const bool isLocked = Data().user->level < row.unlock_level;
  lockedObj->SetActive(isLocked);
  LanguageManager::SetText(
      lockedText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE), row.unlock_level));
  // Shows what OnClickBuyJewel will ask for: with value 10, price 50 and a multiplier of 3, this
  // reads +30 for 150.
  jewelValueText->text = "+" + StringUtil::Grouped(row.value * ticketMulti);
  jewelPriceText->text = StringUtil::Grouped(row.price * ticketMulti);
  activateBtn->isOn = data->on;
  workObj->SetActive(!isLocked);
  equipObj->SetActive(!isLocked && curTab == NpcType::EQUIPMENT);
  dungeonObj->SetActive(!isLocked && curTab == NpcType::DUNGEON);
  rebirthObj->SetActive(!isLocked && curTab == NpcType::REBIRTH);
  // From here on each helper has its own widgets. Rebirth and equipment return early, and what
  // follows them is for the dungeons.
  if (curTab == NpcType::REBIRTH) return UpdateRebirth();
  if (curTab == NpcType::EQUIPMENT) {
    for (size_t i = 0; i < gradeToggles.size(); ++i)
      gradeToggles[i]->isOn = Contains(data->grades, kGrades[i]);
    for (size_t i = 0; i < slots.size(); ++i) {
      slots[i]->SetData(ItemWornAt(static_cast<InvenSlotType>(i)));
      slots[i]->SetSelected(slots[i]->Data() && Contains(data->slots, static_cast<int>(i)));
    }
    return;
  }
  const auto& user = *Data().user;
  // Both arrays follow the order of levels, which is also the order OnLevel uses: coin, equip,
  // exp.
  const int reached[] = {user.dCoin, user.dEquip, user.dExp};
  const int chosen[] = {data->coinLv, data->equipLv, data->expLv};
  for (size_t i = 0; i < levels.size(); ++i) {
    // Off takes index 0, so the index in the dropdown is the level itself. With 3 reached the
    // options are Off, 1, 2 and 3.
    levels[i]->options = {LanguageManager::GetText(LanguageID::COMMON_OFF)};
    for (int level = 1; level <= reached[i]; ++level)
      levels[i]->options.push_back(
          StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_CHAR_LEVEL), level));
    // The value must name an existing option. The saved choice is not changed by this.
    levels[i]->value = std::min(chosen[i], reached[i]);
  }
}

void CampTabContent::OnClickOnOff(bool isOn) {
  PlayClick();
  data->on = isOn;
  // Set at once, because Tick changes the pose only when a line passes its third second.
  npcUI->UpdateNpcState(isOn ? NPCState::WORK : NPCState::IDLE);
  Data().SaveData(DataType::Npc);
  GameManager::RefreshUI();
}

void CampTabContent::OnGrade(int index, bool isOn) {
  PlayClick();
  SetContained(data->grades, kGrades[index], isOn);
  Data().SaveData(DataType::Npc);
}

void CampTabContent::OnLevel(int dungeon, int level) {
  (dungeon == 0 ? data->coinLv : dungeon == 1 ? data->equipLv : data->expLv) = level;
  Data().SaveData(DataType::Npc);
}

// Stages are numbered from 0, ten to a world and a hundred to a difficulty: difficulty 2, world 3,
// stage 4 gives 100 + 20 + 3 = 123. A choice that is too early becomes the fixed rebirth stage.
int CampTabContent::TargetStage(int difficulty, int world, int stage) {
  return IsTooEarly(difficulty, world) ? NumberConst::CAN_REBIRTH_STAGE
                                       : (difficulty - 1) * 100 + (world - 1) * 10 + stage - 1;
}

void CampTabContent::UpdateRebirth() {
  const int best = Data().user->GetCheckBestStage() - NumberConst::CAN_REBIRTH_STAGE;
  // Ten or more stages short of the rebirth stage leaves only Off to choose. At most ten
  // difficulties are listed.
  const int reached = best <= -10 ? 0 : std::min(10, DataManager::GetDifficultyNumber(best));
  targetDiffDropdown->options = {LanguageManager::GetText(LanguageID::COMMON_OFF)};
  rebirthDiffDropdown->options.clear();
  for (int difficulty = 1; difficulty <= reached; ++difficulty) {
    const std::string name = LanguageManager::GetDifficultyString(difficulty);
    targetDiffDropdown->options.push_back(name);
    // The second list ends at the target difficulty: with 5 reached and target 3, it offers 3
    // while the first offers Off and 5.
    if (difficulty <= std::max(1, data->targetDiff)) rebirthDiffDropdown->options.push_back(name);
  }
  const int target = std::max(0, data->targetStage);
  targetDiffDropdown->value = std::min(data->targetDiff, reached);
  targetWorldDropdown->value = DataManager::GetWorldNumber(target) - 1;
  targetStageDropdown->value = DataManager::GetStageNumber(target) - 1;
  rebirthDiffDropdown->value = std::max(0, data->rebirthDiff - 1);
}

// All three target handlers end here, after setting their own field, because the clamp reads both
// difficulties. Lowering targetDiff from 4 to 2 pulls a rebirthDiff of 4 down to 2. With the
// target off, the upper bound is 1, so it never falls below the lower one.
void CampTabContent::SaveTarget(int stage) {
  data->targetStage = stage;
  // It can't wake up beyond where it fell asleep.
  data->rebirthDiff = std::clamp(data->rebirthDiff, 1, std::max(1, data->targetDiff));
  Data().SaveData(DataType::Npc);
  GameManager::RefreshUI();
}

void CampTabContent::OnTargetDiffChanged(int difficulty) {
  data->targetDiff = difficulty;
  if (difficulty == 0) return SaveTarget(data->targetStage);  // kept for when it is on again
  SaveTarget(
      TargetStage(difficulty, targetWorldDropdown->value + 1, targetStageDropdown->value + 1));
}
void CampTabContent::OnTargetStageChanged(int) {
  // Serves both dropdowns by reading them, not its argument. While the target is off it counts as
  // difficulty 1, and a world that is too early leaves the saved stage as it was.
  const int difficulty = std::max(1, data->targetDiff), world = targetWorldDropdown->value + 1;
  SaveTarget(IsTooEarly(difficulty, world)
                 ? data->targetStage
                 : TargetStage(difficulty, world, targetStageDropdown->value + 1));
}
void CampTabContent::OnRebirthDiffChanged(int difficulty) {
  // The dropdown counts from 0, the saved difficulty from 1.
  data->rebirthDiff = difficulty + 1;
  SaveTarget(data->targetStage);
}

void CampTabContent::OnClickRebirthShop() {
  PlayClick();
  RebirthShopPop::ShowPop(true);
}

void CampTabContent::OnClickToken() {
  PlayClick();
  TokenPackagePop::ShowPop();
}

void CampTabContent::OnClickMulti(int by) {
  PlayClick();
  ticketMulti = std::clamp(ticketMulti + by, 1, 10);
  UpdateData();
}

void CampTabContent::OnClickBuyJewel() {
  PlayClick();
  // Fixed before the question is asked, so a later change of the multiplier can't alter what was
  // agreed to.
  const int price = data->metaData->price * ticketMulti,
            tickets = data->metaData->value * ticketMulti;
  if (Data().Jewel() < price) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  // Holds the helper itself, since data may point to another one by the time of the answer.
  MessagePop::AskToSpend(price, [npc = data, price, tickets] {
    // Jewels may have been spent while the question was open, so the balance is checked again.
    if (Data().Jewel() < price) return;
    Data().UseJewel(price, CurrencyLocation::CAMP);
    npc->ticket += tickets;
    Data().SaveData(DataType::User | DataType::Npc);
    GameManager::RefreshUI();
    RewardsPop::ShowPop({Tickets(*npc, tickets)}, nullptr);
    if (auto* events = AppEventManager::Instance())
      events->LogCurrencyGetEvent(kLooks[ToInt(npc->metaData->type)].reported,
                                  CurrencyLocation::CAMP, tickets);
  });
}

UI_CLASS(CampTabContent, TabContent) {
  BIND_FIELDS(tokenEquipCountText, tokenDungeonCountText, tokenRebirthCountText, textBodyTweenAlpha,
              tabBtns, workingObjs, noTicketObjs, npcUI, npcNameText, workText, npcText, ticketText,
              jewelValueText, jewelPriceText, lockedText, activateBtn, lockedObj, workObj, equipObj,
              dungeonObj, rebirthObj, gradeToggles, slots, levels, targetDiffDropdown,
              targetWorldDropdown, targetStageDropdown, rebirthDiffDropdown)
  BIND_HANDLERS(OnClickTab, OnClickOnOff, OnClickBuyJewel, OnGrade, OnLevel, OnClickMulti,
                OnClickToken, OnClickRebirthShop, OnTargetDiffChanged, OnTargetStageChanged,
                OnRebirthDiffChanged)
}
