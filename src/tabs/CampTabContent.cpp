#include "tabs/CampTabContent.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/records/NpcData.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/store/DataManager.h"
#include "dialogs/progression/MessagePop.h"
#include "dialogs/progression/NeedMorePop.h"
#include "dialogs/progression/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "server/GameManager.h"
#include "tabs/EquipmentItem.h"
#include "tabs/InvenTabContent.h"

namespace {

constexpr int kGrades[] = {1, 2, 3, NumberConst::EXTRACT_ITEM_GRADE};

DataManager& Data() { return *DataManager::Instance(); }
void Click() {
  if (auto* sound = SoundManager::Instance()) sound->PlayButtonClick();
}

void SetContained(std::vector<int>& list, int value, bool isIn) {
  std::erase(list, value);
  if (isIn) list.push_back(value);
}
bool Contains(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

void ShowTickets(const NpcData& npc, int count) {
  const auto type = npc.metaData->type == NpcType::EQUIPMENT ? RewardType::TOKEN_EQUIP
                                                             : RewardType::TOKEN_DUNGEON;
  RewardsPop::ShowPop({std::make_shared<RewardData>(type, 0, count)}, nullptr);
}

}  // namespace

void CampTabContent::Init() {
  for (size_t i = 0; i < slots.size(); ++i)
    slots[i]->SetOnSelect([this, i](const auto& item) {
      const int slot = static_cast<int>(i);
      if (!item) return;
      SetContained(data->slots, slot, !Contains(data->slots, slot));
      Data().SaveData(DataType::Npc);
      UpdateData();
    });
}

void CampTabContent::ShowHide(bool isOn) {
  if (isOn == object->ActiveSelf()) return TabContent::ShowHide(isOn);
  TabContent::ShowHide(isOn);
  if (isOn) OnClickTab(ToInt(NpcType::EQUIPMENT));
}

void CampTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void CampTabContent::OnClickTab(int tab) {
  if (data) Click();
  curTab = static_cast<NpcType>(tab);
  for (const auto& npc : Data().npc)
    if (npc->metaData && npc->metaData->type == curTab) data = npc;
  Talk();
  GiveFirstTickets();
  UpdateData();
}

void CampTabContent::Talk() {
  const NpcMetaData& row = *data->metaData;
  const int lines[] = {row.talk_01, row.talk_02, row.talk_03, row.talk_04, row.talk_05};
  LanguageManager::SetText(npcText.get(),
                           LanguageManager::GetText(lines[Random::Range(0, int(std::size(lines)))]));
}

void CampTabContent::GiveFirstTickets() {
  if (data->free || Data().user->level < data->metaData->unlock_level) return;
  data->free = true;
  data->ticket += data->metaData->value;
  Data().SaveData(DataType::Npc);
  ShowTickets(*data, data->metaData->value);
}

void CampTabContent::UpdateData() {
  const NpcMetaData& row = *data->metaData;
  for (auto& button : tabBtns) button->SetSelected(button->Index() == ToInt(curTab));
  const bool isEquip = curTab == NpcType::EQUIPMENT;
  npcImage->sprite = isEquip ? "glyph_anvil-impact" : "glyph_dungeon-gate";
  LanguageManager::SetText(npcNameText.get(), isEquip ? LanguageID::COMMON_NPC_NAME_BLACKSMITH
                                                      : LanguageID::COMMON_NPC_NAME_DUNGEON);
  const bool isLocked = Data().user->level < row.unlock_level;
  lockedObj->SetActive(isLocked);
  LanguageManager::SetText(
      lockedText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE), row.unlock_level));
  ticketText->text = StringUtil::Grouped(data->ticket);
  jewelValueText->text = "+" + std::to_string(row.value);
  jewelPriceText->text = std::to_string(row.price);
  activateBtn->isOn = data->on;
  workObj->SetActive(!isLocked);
  equipObj->SetActive(!isLocked && isEquip);
  dungeonObj->SetActive(!isLocked && !isEquip);
  if (isEquip) {
    for (size_t i = 0; i < gradeToggles.size(); ++i)
      gradeToggles[i]->isOn = Contains(data->grades, kGrades[i]);
    for (size_t i = 0; i < slots.size(); ++i) {
      slots[i]->SetData(ItemWornAt(static_cast<InvenSlotType>(i)));
      slots[i]->SetSelected(slots[i]->Data() && Contains(data->slots, static_cast<int>(i)));
    }
    return;
  }
  const auto& user = *Data().user;
  const int reached[] = {user.dCoin, user.dEquip, user.dExp};
  const int chosen[] = {data->coinLv, data->equipLv, data->expLv};
  for (size_t i = 0; i < levels.size(); ++i) {
    levels[i]->options = {LanguageManager::GetText(LanguageID::COMMON_OFF)};
    for (int level = 1; level <= reached[i]; ++level)
      levels[i]->options.push_back(
          StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_CHAR_LEVEL), level));
    levels[i]->value = std::min(chosen[i], reached[i]);
  }
}

void CampTabContent::OnClickOnOff(bool isOn) {
  Click();
  data->on = isOn;
  Data().SaveData(DataType::Npc);
  GameManager::RefreshUI();
}

void CampTabContent::OnGrade(int index, bool isOn) {
  Click();
  SetContained(data->grades, kGrades[index], isOn);
  Data().SaveData(DataType::Npc);
}

void CampTabContent::OnLevel(int dungeon, int level) {
  (dungeon == 0 ? data->coinLv : dungeon == 1 ? data->equipLv : data->expLv) = level;
  Data().SaveData(DataType::Npc);
}

void CampTabContent::OnClickBuyJewel() {
  Click();
  if (Data().Jewel() < data->metaData->price) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_USE_DIA),
                      LanguageManager::GetText(LanguageID::COMMON_NO), {},
                      LanguageManager::GetText(LanguageID::COMMON_YES), [npc = data] {
                        const NpcMetaData& row = *npc->metaData;
                        if (Data().Jewel() < row.price) return;
                        Data().UseJewel(row.price, CurrencyLocation::CAMP);
                        npc->ticket += row.value;
                        Data().SaveData(DataType::User | DataType::Npc);
                        GameManager::RefreshUI();
                        ShowTickets(*npc, row.value);
                      });
}

UI_CLASS(CampTabContent, TabContent) {
  BIND_FIELDS(tabBtns, npcImage, npcNameText, npcText, ticketText, jewelValueText, jewelPriceText,
              lockedText, activateBtn, lockedObj, workObj, equipObj, dungeonObj, gradeToggles, slots,
              levels)
  BIND_HANDLERS(OnClickTab, OnClickOnOff, OnClickBuyJewel, OnGrade, OnLevel)
}
