/*
 * Shows the skill list, the four places of the chosen preset and the details of one selected
 * skill, and carries out equipping and levelling. Two fields steer it: selectedData, the skill
 * that the buttons act on, and isChoosingPlace, which turns the next press on a place from
 * selecting into equipping. Handlers change these or the stored data and then redraw, either
 * through UpdateData or by way of GameManager::RefreshUI. Changes to the equipped skills are saved
 * and passed on to a running game before that.
 */
#include "tabs/skills/SkillTabContent.h"

#include <algorithm>

#include "data/records/HeroInfoData.h"
#include "data/records/SkillData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/ColorUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"
#include "tabs/skills/SkillItem.h"
#include "tabs/skills/SkillLevelUp.h"

namespace {

// Places in one preset. slotSelectItems is indexed up to this without a check, so the template has
// to bind at least four.
constexpr int kPlaces = 4;

std::string SchoolOf(SkillType type) {
  switch (type) {
    case SkillType::NORMAL:
      return LanguageManager::GetText(LanguageID::SKILL_TYPE_NORMAL);
    case SkillType::MAGIC:
      return LanguageManager::GetText(LanguageID::SKILL_TYPE_MAGIC);
    case SkillType::DARK:
      return LanguageManager::GetText(LanguageID::SKILL_TYPE_DARK);
    case SkillType::DIVINE:
      return LanguageManager::GetText(LanguageID::SKILL_TYPE_DIVINE);
    default:
      return {};
  }
}

// Id 0 marks an empty place and never matches. The null that comes back then, or for an unknown
// id, is what SkillItem draws as empty.
std::shared_ptr<SkillData> Find(int id) {
  for (const auto& skill : Data().skills)
    if (id != 0 && skill->id == id) return skill;
  return nullptr;
}

bool IsGuided() {
  const auto* missions = MissionManager::Instance();
  return missions && missions->CurGuideMission == GuideMissionType::UPGRADE_SKILL;
}

}  // namespace

// The callbacks carry the place number and ignore the skill, since an empty place has none to
// tell. With no skills at all selectedData stays null, which the handlers allow for.
void SkillTabContent::Init() {
  for (int place = 0; place < kPlaces; ++place)
    slotSelectItems[static_cast<size_t>(place)]->SetOnSelect(
        [this, place](const auto&) { OnSelectPlace(place); });
  if (!Data().skills.empty()) selectedData = Data().skills.front();
}

void SkillTabContent::OnShow() {
  isChoosingPlace = false;
  const auto& skills = Data().skills;
  // The guide's hand points at a button that works.
  if (IsGuided() && selectedData && !SkillLevelUp::CanLevelUp(*selectedData)) {
    // Takes the first skill in list order that can be levelled. If there is none, the selection
    // stays as it was.
    const auto ready = std::find_if(skills.begin(), skills.end(), [](const auto& skill) {
      return SkillLevelUp::CanLevelUp(*skill);
    });
    if (ready != skills.end()) selectedData = *ready;
  }
  listContainer->InitListData(
      itemPrefab, static_cast<int>(skills.size()), 6, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        auto* shown = static_cast<SkillItem*>(cell);
        // Looked up by index whenever a cell is filled, so the cell gets the skill now at that
        // position and the mark follows selectedData.
        const auto& skill = Data().skills[static_cast<size_t>(index)];
        shown->SetData(skill);
        shown->SetSelected(skill == selectedData);
        shown->SetOnSelect([this](const auto& chosen) { SetSelectedItem(chosen); });
      });
  UpdateData();
}

// A hidden tab skips the work, as OnShow draws everything again.
void SkillTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void SkillTabContent::SetSelectedItem(const std::shared_ptr<SkillData>& skill) {
  selectedData = skill;
  // Picking another skill calls off a choice of place that was begun for the last one.
  isChoosingPlace = false;
  UpdateData();
}

// Redraws all that depends on the stored data or the selection. Places, presets, book count and
// list come first because they are valid without a selected skill; the details below need one.
void SkillTabContent::UpdateData() {
  for (int place = 0; place < kPlaces; ++place) {
    auto& cell = slotSelectItems[static_cast<size_t>(place)];
    cell->SetData(Find(Data().GetCurrentSkill(place)));
    cell->SetSelected(isChoosingPlace);
  }
  for (auto& button : slotBtns) button->SetSelected(button->Index() == Data().hero->sSlot);
  chooseObj->SetActive(isChoosingPlace);
  skillBookText->text = StringUtil::Grouped(Data().SkillBook());
  listContainer->RefreshAll();
  if (!selectedData) return;

  const SkillData& skill = *selectedData;
  const SkillMetaData& row = *skill.metaData;
  selectedItem->SetData(selectedData);
  manaText->text = std::to_string(row.mana);
  coolText->text = StringUtil::Number(row.cool) + LanguageManager::GetText(LanguageID::COMMON_SEC);
  LanguageManager::SetText(nameText.get(), skill.GetName());
  LanguageManager::SetText(typeText.get(), SchoolOf(row.type));
  LanguageManager::SetText(descText.get(), skill.GetSkillDesc());
  typeText->color = ColorUtil::GetTypeColor(row.type);
  typeText->outline = row.type == SkillType::DIVINE ? 2 : 0;  // yellow on cream
  // A skill at level 0 shows neither button. An open one shows exactly one of them, depending on
  // whether it is in use.
  const bool isOpen = skill.lv > 0;
  const bool isUsed = Data().IsUsingSkill(skill.id);
  equipBtn->SetActive(isOpen && !isUsed);
  unEquipBtn->SetActive(isOpen && isUsed);
  requiredText->text = requiredDimmedText->text =
      skill.lv >= NumberConst::MAX_SKILL_LV ? LanguageManager::GetText(LanguageID::COMMON_MAX)
                                            : StringUtil::Grouped(skill.NeedExp());
  const bool canLevel = SkillLevelUp::CanLevelUp(skill);
  skillBtn->SetActive(canLevel);
  unSkillBtn->SetActive(!canLevel);
  // The arrow leads to the level-up panel, so it goes away while that is open.
  upgradeArrowGuideObj->SetActive(!skillLevelUp->object->ActiveSelf() && IsGuided());
}

// Needs a selected skill. That holds because isChoosingPlace is turned on only after OnClickEquip
// has checked for one.
void SkillTabContent::Equip(int place) {
  PlaySound(SoundFX::sfx_skill_equip);
  isChoosingPlace = false;
  Data().SetSkill(place, selectedData->id);
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

// Equips nothing yet: it asks for a place, and a second press takes the question back.
void SkillTabContent::OnClickEquip() {
  PlayClick();
  if (!selectedData) return;
  isChoosingPlace = !isChoosingPlace;
  UpdateData();
}

// Outside of choosing, a press selects the skill in that place, and an empty place does nothing.
void SkillTabContent::OnSelectPlace(int place) {
  if (isChoosingPlace) return Equip(place);
  if (auto skill = Find(Data().GetCurrentSkill(place))) SetSelectedItem(skill);
}

void SkillTabContent::OnClickUnEquip() {
  PlayClick();
  // Goes through all four places and writes 0, the empty mark, wherever the skill is found.
  for (int place = 0; place < kPlaces; ++place)
    if (selectedData && Data().GetCurrentSkill(place) == selectedData->id)
      Data().SetSkill(place, 0);
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

void SkillTabContent::OnClickSlot(int preset) {
  PlayClick();
  if (Data().hero->sSlot == preset) return;
  Data().hero->sSlot = preset;
  // The places on show now belong to another preset, so a choice begun on the old one is dropped.
  isChoosingPlace = false;
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

// Answers with the first reason that applies: highest level, not open yet, too few books, user
// level too low. Books come before the user level here, so a player short of both is sent to the
// book pop-up. What passes all four is what CanLevelUp accepts.
void SkillTabContent::OnClickUpgrade() {
  if (!selectedData) return;
  const SkillData& skill = *selectedData;
  if (skill.lv >= NumberConst::MAX_SKILL_LV)
    return ToastPop::ShowPop(LanguageID::MSG_SKILL_LEVEL_MAX);
  if (skill.lv == 0)
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE), skill.metaData->unlock_lv));
  if (Data().SkillBook() < skill.NeedExp()) {
    NeedMoreSkillBookPop::ShowPop();
    return;
  }
  if (SkillLevelUp::IsCapped(skill))
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_SKILL_LEVEL_CAP), skill.lv * 10));
  PlayClick();
  isChoosingPlace = false;
  // Opened before UpdateData, which looks at whether the panel is active to decide on the guide
  // arrow.
  skillLevelUp->Init(selectedData);
  UpdateData();
}

UI_CLASS(SkillTabContent, TabContent) {
  BIND_FIELDS(selectedItem, manaText, nameText, descText, typeText, coolText, skillBookText,
              requiredText, requiredDimmedText, equipBtn, unEquipBtn, skillBtn, unSkillBtn,
              chooseObj, upgradeArrowGuideObj, slotBtns, slotSelectItems, listScrollRect,
              listContainer, itemPrefab, skillLevelUp)
  BIND_HANDLERS(OnClickEquip, OnClickUnEquip, OnClickUpgrade, OnClickSlot)
}
