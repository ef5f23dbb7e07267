/*
 * Holds what the collection popups have in common: finding a set's record and its pieces, putting
 * its bonuses into words, and two widgets, one for a piece and one for the set's skill. ShowPieces
 * hands the pieces of PiecesOfSet to the item widgets in order. CollectionSkillUI shows the skill
 * before and after, and on a click sets the flag on the player's own skill, saves it and raises
 * onTaken. Levels and counts are read from the record at each call, so callers have to draw again
 * after a change.
 */
#include "dialogs/collection/CollectionParts.h"

#include <algorithm>
#include <cmath>

#include "data/ImageManager.h"
#include "data/records/CollectionData.h"
#include "data/records/SkillData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/TooltipPop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "rules/store/DataManager.h"
#include "tabs/skills/SkillItem.h"

namespace {

// Finds the counter in the record that belongs to a piece. Accessories share one type and are told
// apart by the row's index: 0 reads the first counter, another index the second.
int CountOf(const CollectionData& record, const EquipmentNewMetaData& row) {
  switch (row.type) {
    case EquipmentType::WEAPON:
      return record.w;
    case EquipmentType::SUB_WEAPON:
      return record.s;
    case EquipmentType::HEAD:
      return record.h;
    case EquipmentType::BODY:
      return record.b;
    case EquipmentType::GLOVE:
      return record.g;
    case EquipmentType::SHOE:
      return record.ss;
    case EquipmentType::ACC:
      return row.index == 0 ? record.a1 : record.a2;
  }
  // A type without a counter counts as not registered, so its piece is shown dimmed.
  return 0;
}

// The player's skill that the set improves, or null.
std::shared_ptr<SkillData> SkillOf(const CollectionData& record) {
  // The link is the skill's col_id, which names a set. The first match wins, and skills without
  // metaData are passed over.
  for (const auto& skill : Data().skills)
    if (skill->metaData && skill->metaData->col_id == record.metaData->set_id) return skill;
  return nullptr;
}

}  // namespace

// Null if the player has no record of that set, so test the result unless the set is known to have
// one.
std::shared_ptr<CollectionData> CollectionOf(int setId) {
  for (const auto& record : Data().collections)
    if (record->metaData && record->metaData->set_id == setId) return record;
  return nullptr;
}

// The pointers lead to rows of the spec table and are good for as long as those rows stay in
// place. The pieces keep the table's order, which decides the widget each one lands in and which
// is pieces[0].
std::vector<const EquipmentNewMetaData*> PiecesOfSet(int setId) {
  std::vector<const EquipmentNewMetaData*> pieces;
  for (const auto& row : SpecDataManager::Instance()->EquipmentNews())
    if (row.set_id == setId) pieces.push_back(&row);
  return pieces;
}

std::string CollectionStats(const CollectionData& record) {
  const int lv = std::max(1, record.Lv());
  std::string lines;
  auto add = [&lines](LanguageID id, double value, const std::string& text) {
    // A bonus of zero is left out together with its line break, so no blank lines appear.
    if (value <= 0) return;
    if (!lines.empty()) lines += "\n";
    lines += StringUtil::Format(LanguageManager::GetText(id), text);
  };
  auto whole = [&](LanguageID id, double value) {
    // Rounded to the nearest whole number before grouping: 12.6 gives 13.
    add(id, value, StringUtil::Grouped(static_cast<int64_t>(std::round(value))));
  };
  auto percent = [&](LanguageID id, double value) {
    // These values are stored as fractions: 0.125 becomes 12.5, with at most two decimals kept.
    add(id, value, StringUtil::Number(Quarnel::Utils::RoundDouble(value * 100, 2)));
  };
  whole(LanguageID::EQUIP_ABILITY_ATK, record.AtkByLv(lv));
  percent(LanguageID::EQUIP_ABILITY_ATK_SPEED, record.AtkSpeedByLv(lv));
  percent(LanguageID::EQUIP_ABILITY_CRI_RATE, record.CriRateByLv(lv));
  percent(LanguageID::EQUIP_ABILITY_CRI_POWER, record.CriPowerByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_HP, record.HpByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_HP_HEAL, record.HpHealByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_MANA, record.ManaByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_MANA_HEAL, record.ManaHealByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_MOVE, record.MoveByLv(lv));
  whole(LanguageID::EQUIP_ABILITY_DEFENSE, record.DefeseByLv(lv));
  percent(LanguageID::EQUIP_ABILITY_DAMAGE_RED, record.DamageReduceByLv(lv));
  return lines;
}

std::string CollectionTitle(const CollectionData& record) {
  const int lv = record.Lv();
  return record.metaData->GetName() + (lv > 0 ? " " + LanguageManager::GetLevelText(lv) : "");
}

void EquipmentCollectItem::SetData(const CollectionData& record, const EquipmentNewMetaData* row) {
  // Set before the early return, so a widget without a piece doesn't keep the former row for
  // OnClickInfo.
  data = row;
  object->SetActive(row != nullptr);
  if (!row) return;
  const int count = CountOf(record, *row);
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetEquipmentIcon(row->asset_id);
    bgImage->sprite = images->GetGradeBackground(row->grade);
  }
  // Registered three times reads "+3"; at zero the text is empty and the piece is dimmed instead.
  enhancementText->text = count > 0 ? "+" + std::to_string(count) : "";
  dimmedObj->SetActive(count == 0);
}

void EquipmentCollectItem::OnClickInfo() {
  PlayClick();
  if (data) TooltipItemPop::ShowPopup(data->id, object->Position());
}

// Spare widgets get null and hide themselves: five pieces on seven widgets hide the last two.
// Pieces beyond the last widget aren't shown.
void ShowPieces(const std::vector<Ref<EquipmentCollectItem>>& items, const CollectionData& record) {
  const auto pieces = PiecesOfSet(record.metaData->set_id);
  for (size_t i = 0; i < items.size(); ++i)
    items[i]->SetData(record, i < pieces.size() ? pieces[i] : nullptr);
}

bool CanTakeCollectionSkill(const CollectionData& record) {
  return record.Lv() > 0 && HasCollectionSkillLeft(record);
}

// False in two cases: the set has no skill among the player's, or its second form is already
// taken. It doesn't look at the set's level; CanTakeCollectionSkill adds that.
bool HasCollectionSkillLeft(const CollectionData& record) {
  const auto skill = SkillOf(record);
  return skill && !skill->isCollectionSkill;
}

void CollectionSkillUI::SetData(const std::shared_ptr<CollectionData>& record) {
  data = record;
  const auto skill = SkillOf(*record);
  skillObject->SetActive(skill != nullptr);
  lockSkillObject->SetActive(!skill);
  if (!skill) return;
  // Two objects of their own, so that the level and the flag can be set for display without
  // changing the player's skill.
  auto before = std::make_shared<SkillData>(skill);
  auto after = std::make_shared<SkillData>(skill);
  // Its words and values at the least level, where it isn't learnt yet.
  before->lv = after->lv = std::max(1, skill->lv);
  after->isCollectionSkill = true;
  priorSkillItem->SetData(before);
  nextSkillItem->SetData(after);
  LanguageManager::SetText(titleText.get(), after->GetName());
  LanguageManager::SetText(descText.get(), after->GetSkillDesc());
  // With the set still at level 0 and the skill not taken, both this button and the done mark are
  // off.
  getBtn->SetActive(CanTakeCollectionSkill(*record));
  doneObj->SetActive(skill->isCollectionSkill);
}

void CollectionSkillUI::OnClickGetSkill() {
  // Also guarantees that SkillOf finds a skill in the next line, where the result is used without
  // a test.
  if (!CanTakeCollectionSkill(*data)) return;
  // SkillOf returns the player's own skill, not a copy, so this is the change that SaveData
  // writes.
  SkillOf(*data)->isCollectionSkill = true;
  Data().SaveData(DataType::Skill);
  getParticle->Play();
  PlaySound(SoundFX::sfx_collection_registered);
  // Draws again from the changed skill: the button goes and the done mark comes.
  SetData(data);
  if (auto* screen = GameUI::Instance()) screen->Refresh();
  // Raised last, when the flag is set and saved, so that listeners see the new state.
  onTaken();
}

UI_CLASS(EquipmentCollectItem, Component) {
  BIND_FIELDS(bgImage, iconImage, enhancementText, dimmedObj)
  BIND_HANDLERS(OnClickInfo)
}
UI_CLASS(CollectionSkillUI, Component) {
  BIND_FIELDS(priorSkillItem, nextSkillItem, titleText, descText, skillObject, lockSkillObject,
              getBtn, doneObj, getParticle)
  BIND_HANDLERS(OnClickGetSkill)
}
