/*
 * Keeps the companions, their bonds and the skins, and the bonuses they give. Stars and piece
 * counts live in the shared records, so a change is seen by whoever holds the record. Each skin
 * operation that changes something ends in SkinsChanged, and EnhanceHeroes alone asks for a save
 * here; after the others the caller saves.
 */
#include <algorithm>

#include "data/spec/SpecDataManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// Pointers to the five member columns, so that a bond's places can be looped over like an array.
constexpr int HeroesFriendshipMetaData::*kMembers[] = {
    &HeroesFriendshipMetaData::hero1, &HeroesFriendshipMetaData::hero2,
    &HeroesFriendshipMetaData::hero3, &HeroesFriendshipMetaData::hero4,
    &HeroesFriendshipMetaData::hero5};

std::shared_ptr<SkinData> FindSkin(const DataManager::Records<SkinData>& skins, int id) {
  for (const auto& skin : skins)
    if (skin->id == id) return skin;
  return nullptr;
}

// Numbers are refreshed before listeners are told, so that they read the new ones.
void SkinsChanged(DataManager& data) {
  StatCalculator::UpdateSkinData();
  data.ChangedSkinDelegate();
}

}  // namespace

void DataManager::AddHeroesExp(int hId, int count) {
  QuestManager::ReportQuest(QuestID::COLLECT_SOUL_STONE, count, false, true);
  const auto found = std::find_if(heroes.begin(), heroes.end(),
                                  [&](const auto& companion) { return companion->id == hId; });
  if (found == heroes.end())
    LogError("there is no companion " + std::to_string(hId));
  else
    (*found)->exp += count;
}

// Adds up the rates of shown bonds with this key; without a match the sum is 0.
float DataManager::GetHeroesFriendshipStat(StatKey key) const {
  float sum = 0;
  for (const auto& bond : heroesFriendship)
    if (bond->metaData && bond->metaData->show && bond->metaData->stat_key == key)
      sum += bond->StatRate();
  return sum;
}

// Taken from the first shown bond with the key, so bonds that share a key need the same value type
// for their sum to make sense.
ValueType DataManager::GetHeroesFriendshipStatValueType(StatKey key) const {
  for (const auto& bond : heroesFriendship)
    if (bond->metaData && bond->metaData->show && bond->metaData->stat_key == key)
      return bond->metaData->value_type;
  return ValueType::PERCENT;
}

// Expects exp to cover GetNeedExp(), since nothing here checks it. The price is taken before the
// star is added, while the record still has its old star count.
void DataManager::EnhanceHeroes(
    const std::shared_ptr<HeroesData>& data,
    const std::function<void(const std::shared_ptr<HeroesFriendshipData>&)>& isFriendshipUp) {
  data->exp -= data->GetNeedExp();
  ++data->enhance;

  // A bond rises with its weakest member.
  auto reached = [&](int id, int stars) {
    const auto found = std::find_if(heroes.begin(), heroes.end(),
                                    [&](const auto& companion) { return companion->id == id; });
    return found != heroes.end() && (*found)->enhance >= stars;
  };
  const auto bonds = HeroesFriendships();
  for (auto place : kMembers) {
    for (const auto& bond : bonds) {
      const HeroesFriendshipMetaData& row = *bond->metaData;
      // Only a bond exactly one level behind the new star can rise now: at 3 stars, those at level
      // 2.
      if (row.*place != data->id || bond->lv + 1 != data->enhance) continue;
      if (isFriendshipUp && std::all_of(std::begin(kMembers), std::end(kMembers), [&](auto member) {
            // Id 0 marks an empty place, which holds no bond back.
            return row.*member == 0 || reached(row.*member, data->enhance);
          }))
        isFriendshipUp(bond);
    }
  }
  SaveData(DataType::Heroes);
}

int DataManager::GetOpenHereosIndex() const {
  // One more for each 100 stages: a best stage of 250 gives 3, unless hLock is higher.
  return std::max(user->hLock, user->GetCheckBestStage() / 100 + 1);
}

void DataManager::AddSkin(int skinId, int count) {
  auto skin = FindSkin(skins, skinId);
  if (!skin) {
    skin = std::make_shared<SkinData>();
    skin->id = skinId;
    skins.push_back(skin);
  }
  skin->count += count;
  SkinsChanged(*this);
}

bool DataManager::LevelUpSkin(int skinId) {
  const auto skin = FindSkin(skins, skinId);
  const auto* row = SpecDataManager::Instance()->GetSkinMetaData(skinId);
  if (!skin || !row || skin->level >= row->max_level) return false;
  // Below level 5 the price is flat, then it grows by cnt_inc per level: level 7 pays 3 * cnt_inc.
  const int cost = skin->level < 5 ? row->completeCount : (skin->level - 4) * row->cnt_inc;
  if (skin->count < cost) return false;
  ++skin->level;
  skin->count -= cost;
  SkinsChanged(*this);
  return true;
}

bool DataManager::HasSkin(int skinId) const {
  const auto skin = FindSkin(skins, skinId);
  // A record may hold just pieces; the skin is owned from level 1.
  return skin && skin->level > 0;
}

bool DataManager::SetCurrentSkin(int skinId) {
  if (!FindSkin(skins, skinId)) return false;
  hero->skin = skinId;
  SkinsChanged(*this);
  return true;
}
