/*
 * Keeps the player's equipment and works on the skill, rune, mastery, collection and essence
 * records beside it. A gained item passes through AddEquipment, which either lists it under a
 * fresh eId or hands it to CollectEquipItem, where it becomes a count in the collection book. The
 * hero's eight places name the worn items by eId, so these ids must stay unique. Place and
 * EssenceOf turn an item's type into a table index, which ties the tables to the order of
 * EquipmentType.
 */
#include <algorithm>
#include <map>

#include "data/records/EquipmentExtractData.h"
#include "data/records/UpgradeItemData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "integrations/AppEventManager.h"
#include "integrations/PhotonChatManager.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "rules/store/ItemOffers.h"

namespace {

constexpr int kHighGrade = 4;

template <class Records>
auto ById(const Records& records, int id) -> typename Records::value_type {
  for (const auto& record : records)
    if (record->id == id) return record;
  LogError("the player has no record " + std::to_string(id));
  return nullptr;
}

// Place answers an index into this table, and CollectEquipItem uses the same index for its
// counters, so both tables need the same order: six types from WEAPON on, then the two
// accessories, which share a type and differ by the row's index.
constexpr int HeroInfoData::*kWorn[] = {
    &HeroInfoData::weapon, &HeroInfoData::sub,   &HeroInfoData::head, &HeroInfoData::body,
    &HeroInfoData::gloves, &HeroInfoData::shoes, &HeroInfoData::acc1, &HeroInfoData::acc2};

// The place among the eight, -1 for none.
int Place(const EquipmentNewMetaData& row) {
  if (row.type == EquipmentType::ACC) return row.index == 0 ? 6 : row.index == 1 ? 7 : -1;
  return static_cast<int>(row.type) - static_cast<int>(EquipmentType::WEAPON);
}

struct Essence {
  int UserData::*normal;
  int UserData::*small;
};

// Null for a type outside the table. The callers then add or take nothing, or answer that there is
// none.
const Essence* EssenceOf(EquipmentType type) {
  static constexpr Essence kEssences[] = {
      {&UserData::eW, &UserData::eWs}, {&UserData::eSW, &UserData::eSWs},
      {&UserData::eH, &UserData::eHs}, {&UserData::eB, &UserData::eBs},
      {&UserData::eG, &UserData::eGs}, {&UserData::eS, &UserData::eSs},
      {&UserData::eA, &UserData::eAs}};
  const int index = static_cast<int>(type) - static_cast<int>(EquipmentType::WEAPON);
  return index >= 0 && index < static_cast<int>(std::size(kEssences)) ? &kEssences[index] : nullptr;
}

void Report(QuestID quest, int count) { QuestManager::ReportQuest(quest, count, false, true); }

}  // namespace

int DataManager::GetIvenMax() const {
  return NumberConst::DEFALUT_INVEN_MAX + GetCurVipData().inven_cap;
}

// One above the highest eId in the list or in a worn place: with items 3 and 7 and a place that
// names 9 the answer is 10.
int DataManager::GetNextEquipmentId() const {
  int last = 0;
  for (const auto& item : equipments) last = std::max(last, item->eId);
  // An id that a place still names would make it wear the new item.
  for (auto place : kWorn) last = std::max(last, (*hero).*place);
  return last + 1;
}

// True means that the item went to the collection book and not into the equipments. Quests, chat,
// log and offer come before that choice, so a collected item sets them off as well. The shared
// object itself is stored, so what the caller changes in it later shows in the inventory.
bool DataManager::AddEquipment(const std::shared_ptr<EquipmentData>& data, bool exposePackage,
                               bool isInitial, CurrencyLocation location) {
  EquipValueChanged(1);
  const EquipmentNewMetaData& row = *data->metaData;
  const bool high = row.grade >= kHighGrade;
  if (!isInitial) {
    Report(QuestID::COLLECT_EQUIPMENT, 1);
    if (high) Report(QuestID::COLLECT_LEGEND, 1);
  }
  if (high) {
    if (auto* chat = PhotonChatManager::Instance()) chat->SendSystemMessage(data);
    if (auto* events = AppEventManager::Instance())
      events->LogEquipmentGetEvent(ToInt(row.type), row.grade, data->id, location);
  }
  if (exposePackage && high && OfferItemPackage(*data, ItemOffer::Item)) {
    SaveData(DataType::Time);
    GameManager::RefreshUI();
  }
  if (IsCollectLegendItem(&row)) {
    CollectEquipItem(data);
    return true;
  }
  // The id is worked out before the item joins the list; otherwise the eId it came with would
  // count towards the highest one.
  data->eId = GetNextEquipmentId();
  data->isNew = !isInitial;
  equipments.push_back(data);
  return false;
}

void DataManager::CollectEquipItem(const std::shared_ptr<EquipmentData>& data) {
  static constexpr int CollectionData::*kCounters[] = {
      &CollectionData::w, &CollectionData::s,  &CollectionData::h,  &CollectionData::b,
      &CollectionData::g, &CollectionData::ss, &CollectionData::a1, &CollectionData::a2};
  const auto found = std::find_if(collections.begin(), collections.end(), [&](const auto& record) {
    return record->metaData && record->metaData->set_id == data->metaData->set_id;
  });
  const int place = Place(*data->metaData);
  if (found == collections.end() || place < 0) {
    LogError("item " + std::to_string(data->id) + " has no place in the collection book");
    return;
  }
  CollectionData& record = **found;
  const int before = record.Lv();
  // An item with e at 2 adds 3. The stats are worked out again just when this changes the record's
  // level.
  record.*kCounters[place] += data->e + 1;
  if (record.Lv() == before) return;
  StatCalculator::UpdateEquipData();
  CollectionLevelChanged(*found);
}

// The removal decides: an item that isn't in the equipments, or stands a second time in items,
// isn't counted. The argument must not be the equipments list itself, which shrinks during the
// loop.
void DataManager::Register(const Records<EquipmentData>& items) {
  for (const auto& item : items)
    if (RemoveEquipment(item)) CollectEquipItem(item);
  SaveData(DataType::User | DataType::Equipment | DataType::Quest | DataType::Collection);
  RefreshStatusData();
}

// Lists untouched high-grade items whose id lies below the lowest one worn in their type. With
// accessories 520 and 510 worn, a spare 505 is listed and 515 isn't. A worn item can't get in, as
// its own id is part of that minimum, and a type with nothing worn yields nothing.
DataManager::Records<EquipmentData> DataManager::OutgrownLegends() const {
  std::map<EquipmentType, int> worn;  // the weaker one of two accessories
  for (const auto& item : equipments)
    if (IsEquipped(item->eId)) {
      int& id = worn.try_emplace(item->metaData->type, item->id).first->second;
      id = std::min(id, item->id);
    }
  Records<EquipmentData> outgrown;
  for (const auto& item : equipments) {
    const auto better = worn.find(item->metaData->type);
    if (item->metaData->grade >= kHighGrade && item->IsUntouched() && better != worn.end() &&
        item->id < better->second)
      outgrown.push_back(item);
  }
  return outgrown;
}

bool DataManager::RemoveEquipment(const std::shared_ptr<EquipmentData>& data) {
  return std::erase(equipments, data) > 0;
}

// Takes up to count items that match the material in id, exp and e, but neither the item eID nor a
// worn one. When fewer match, fewer go, and the caller isn't told.
void DataManager::RemoveEquipment(const UpgradeItemData& material, int eID) {
  int left = material.count;
  const EquipmentData& kind = *material.data;
  // The count is captured by reference because the algorithm may copy the predicate, and the
  // copies must share it.
  std::erase_if(equipments, [&](const auto& item) {
    const bool same = item->id == kind.id && item->exp == kind.exp && item->e == kind.e;
    if (left < 1 || !same || item->eId == eID || item->l || IsEquipped(item->eId)) return false;
    --left;
    return true;
  });
}

bool DataManager::IsCurrentEquipItem(const std::shared_ptr<EquipmentData>& data) const {
  const int place = Place(*data->metaData);
  return place >= 0 && (*hero).*kWorn[place] == data->eId;
}

bool DataManager::IsEquipped(int equipmentId) const {
  return std::any_of(std::begin(kWorn), std::end(kWorn),
                     [&](auto place) { return (*hero).*place == equipmentId; });
}

void DataManager::ResetEquipNew() {
  for (const auto& item : equipments) item->isNew = false;
}

// Slots 0 to 5 are the types from WEAPON on; any other number, 6 and 7 included, means an
// accessory.
EquipmentType DataManager::GetEquipmentType(int slotType) {
  constexpr int kFirst = static_cast<int>(EquipmentType::WEAPON);
  return slotType >= 0 && slotType < 6 ? static_cast<EquipmentType>(kFirst + slotType)
                                       : EquipmentType::ACC;
}

// The grade stretches the table: a row with last 100 is reached at 300 exp for grade 3. The
// highest level reached wins whatever the order of the rows, and the 64-bit product can't
// overflow.
int DataManager::GetEquipmentLv(int grade, int exp) {
  int lv = 1;  // beyond the table it is the last one
  for (const auto& row : SpecDataManager::Instance()->EquipExps())
    if (int64_t{row.last} * grade <= exp) lv = std::max(lv, row.lv);
  return lv;
}

int DataManager::GetEquipmentSalesPrice(int grade) {
  static constexpr int kPrices[] = {0, 1250, 3500, 7500, 35000, 200000};
  return grade > 0 && grade < static_cast<int>(std::size(kPrices)) ? kPrices[grade] : 0;
}

void DataManager::AddExtraction(EquipmentType type, int count) {
  EssenceValueChanged(count);
  if (const Essence* essence = EssenceOf(type)) (*user).*essence->normal += count;
}

void DataManager::AddExtractionSmall(EquipmentType type, int count) {
  EssenceValueChanged(count);
  if (const Essence* essence = EssenceOf(type)) (*user).*essence->small += count;
}

void DataManager::RemoveExtraction(EquipmentType type, int count) {
  if (const Essence* essence = EssenceOf(type)) (*user).*essence->normal -= count;
}

void DataManager::RemoveExtractionSmall(EquipmentType type, int count) {
  if (const Essence* essence = EssenceOf(type)) (*user).*essence->small -= count;
}

bool DataManager::HasExtraction(EquipmentType type) const {
  const Essence* essence = EssenceOf(type);
  return essence && (*user).*essence->normal > 0;
}

bool DataManager::HasExtractionSmall(EquipmentType type) const {
  const Essence* essence = EssenceOf(type);
  return essence && (*user).*essence->small > 0;
}

// The record holds the count of this moment and doesn't follow later changes. A count of 0 still
// gives a record; null stands for a type without essences or a grade other than Small and Medium.
std::shared_ptr<EquipmentExtractData> DataManager::GetEquipmentExtract(EquipmentType type,
                                                                       ExtractGrade grade) const {
  const Essence* essence = EssenceOf(type);
  if (!essence || (grade != ExtractGrade::Small && grade != ExtractGrade::Medium)) return nullptr;
  const int count = (*user).*(grade == ExtractGrade::Small ? essence->small : essence->normal);
  return std::make_shared<EquipmentExtractData>(count, grade, type);
}

bool DataManager::IsCollectLegendItem(const EquipmentNewMetaData* row) const {
  return settingData && settingData->IsAutoCollectEquipmentSet(row->set_id) &&
         settingData->IsAutoCollectEquipmentItem(row->id);
}

bool DataManager::HasCollectionBonus() const {
  return std::any_of(collections.begin(), collections.end(), [&](const auto& record) {
    return record->metaData && HasCollectionBonus(record->metaData->set_id);
  });
}

bool DataManager::HasCollectionBonus(int set_id) const {
  const auto& sets = SpecDataManager::Instance()->EquipmentSets();
  if (!sets.empty() && sets.back().set_id == set_id) return false;  // the last set pays none
  return std::any_of(collections.begin(), collections.end(), [&](const auto& record) {
    return record->metaData && record->metaData->set_id == set_id && record->Lv() != record->rCount;
  });
}

// Gives at most one level per call and keeps the rest as exp: with 5 there, 4 added and 8 needed,
// the level rises and 1 remains.
bool DataManager::AddSkillExp(int sId, int count) {
  const auto skill = ById(skills, sId);
  if (!skill) return false;
  skill->exp += count;
  const int need = skill->NeedExp();
  if (skill->exp < need) return false;
  ++skill->lv;
  skill->exp -= need;
  return true;
}

// The cap is tested before each copy: if the third of five brings the last level, two are surplus
// and onPieceCount gets 2. Grade 2 is excepted and goes on gathering exp at the cap. The quest
// counts the surplus too, and true means that the level rose.
bool DataManager::AddRune(int tId, int count, const std::function<void(int)>& onPieceCount) {
  const auto rune = ById(runes, tId);
  if (!rune) return false;
  const int before = rune->lv;
  int tooMany = 0;
  for (int copy = 0; copy < count; ++copy) {
    if (rune->lv >= NumberConst::MAX_RUNE_LV && rune->metaData->grade != 2) {
      ++tooMany;
      continue;
    }
    ++rune->exp;
    while (rune->lv < NumberConst::MAX_RUNE_LV && rune->exp >= rune->NeedExp()) {
      rune->exp -= rune->NeedExp();
      ++rune->lv;
    }
  }
  if (tooMany > 0 && onPieceCount) onPieceCount(tooMany);
  Report(QuestID::COLLECT_RUNES, count);
  return rune->lv > before;
}

bool DataManager::AddMastery(int tId, int count) {
  if (const auto mastery = ById(masteries, tId)) mastery->AddLevel(count);
  return true;
}

// Turns the exp of runes at the cap into pieces, one for one, and brings a level above the cap
// back to it.
void DataManager::ChangeRunePiece() {
  int pieces = 0;
  for (const auto& rune : runes) {
    if (rune->lv < NumberConst::MAX_RUNE_LV) continue;
    pieces += rune->exp;
    rune->lv = NumberConst::MAX_RUNE_LV;
    rune->exp = 0;
  }
  AddRunePiece(pieces, CurrencyLocation::RUNE_MAX);
}

int DataManager::GetMasteryLvUpPrice(int level) {
  return level * NumberConst::MASTERY_UPGRADE_PRICE;
}

// Grows with the masteries that have a level: the first pick is free, and with three of them it
// costs three times MASTERY_PICK_PRICE.
int DataManager::GetMasteryPickPrice() const {
  return static_cast<int>(
      std::count_if(masteries.begin(), masteries.end(),
                    [](const auto& mastery) { return mastery->GetLevel() > 0; }) *
      NumberConst::MASTERY_PICK_PRICE);
}

int DataManager::GetSkillMana(const std::shared_ptr<SkillData>& skillData, float runeReduce) {
  return RoundToInt((1 - runeReduce) * static_cast<float>(skillData->metaData->mana));
}

// The hundreds digit tells the type, shifted by one: 1234 has the digit 2 and gives the SkillType
// of value 3. Digits from 4 on give NONE.
SkillType DataManager::GetSkillTypeByID(int id) {
  const int digit = id / 100 % 10;
  return digit >= 0 && digit < 4 ? static_cast<SkillType>(digit + 1) : SkillType::NONE;
}

std::shared_ptr<ChallengeData> DataManager::GetChallengeDataByType(ChallengeType type) const {
  for (const auto& challenge : challenges)
    if (challenge->id == ToInt(type)) return challenge;
  return nullptr;
}
