// The chests of the tables, what monsters drop, and essences.

#include <map>
#include <stdexcept>

#include "data/records/CharacterData.h"
#include "data/records/RuneData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/Utils.h"
#include "rules/Items.h"
#include "rules/RewardManager.h"
#include "rules/Weighted.h"
#include "rules/store/DataManager.h"

using Quarnel::Utils::RandomPick;

namespace {

using R = RewardType;

SpecDataManager& Spec() { return *SpecDataManager::Instance(); }

// The three numbers are weights, not percentages. With 40, 150 and 10 the total is 200, so grade 1
// comes up in 20% of draws, grade 2 in 75% and grade 3 in 5%.
int PickGrade(int first, int second, int third) {
  Weighted<int> grades;
  grades.Add(1, first);
  grades.Add(2, second);
  grades.Add(3, third);
  return grades.Pick();
}

// Rows of the grade that are marked visible all weigh 1, so they are equally likely. Returns null
// after logging when the grade has no such row, and callers have to check for that.
std::shared_ptr<EquipmentData> NewItem(int grade) {
  Weighted<const EquipmentNewMetaData*> rows;
  for (const auto& row : Spec().EquipmentNews())
    if (row.visible == "Y" && row.grade == grade) rows.Add(&row, 1);
  const auto* row = rows.Pick();
  if (!row) {
    LogError("the tables have no equipment of grade " + std::to_string(grade));
    return nullptr;
  }
  auto item = Items::Make(*row);
  item->isNew = true;
  return item;
}

// The raid's colour limits which places its extracts can be for. Any other raid type falls through
// to all seven places.
std::vector<EquipmentType> PlacesOf(RaidType raid) {
  using E = EquipmentType;
  switch (raid) {
    case RaidType::RED:
      return {E::WEAPON, E::ACC};
    case RaidType::GREEN:
      return {E::SUB_WEAPON, E::BODY};
    case RaidType::BLUE:
      return {E::HEAD, E::GLOVE, E::SHOE};
    default:
      return {E::WEAPON, E::ACC, E::SUB_WEAPON, E::BODY, E::HEAD, E::GLOVE, E::SHOE};
  }
}

// Each of the count openings gives exactly one kind of thing: an extract if the odds hit,
// otherwise equipment if the chest has grade 4 pieces, otherwise coins. OpenChest sends only
// chests with a raid type here.
RewardList OpenRaidChest(const ChestMetaData& chest, int count, int raidLv, bool fromIAP) {
  const auto places = PlacesOf(chest.raid_type);
  // Even raid levels from 12 upwards add 3 to each extract entry: level 12 gives 3, while levels
  // 10, 11 and 13 give 0.
  const int bonus = raidLv >= 11 && raidLv % 2 == 0 ? 3 : 0;
  RewardList list;
  int64_t coin = 0;
  for (int i = 0; i < count; ++i) {
    if (chest.extract_odds > Random::Value())
      list.push_back(std::make_shared<RewardData>(R::EXTRACT, ToInt(RandomPick(places)),
                                                  chest.extract + bonus, fromIAP));
    else if (chest.equip_4 != 0)
      Append(list, RewardManager::PickEquips(chest.equip_1, chest.equip_2, chest.equip_3,
                                             chest.equip_4, chest.equip_5, chest.set_id, fromIAP));
    else
      coin += chest.coin;
  }
  // Coins of all openings are summed into a single entry, whereas extracts stay one entry per
  // opening.
  if (coin > 0) list.push_back(std::make_shared<RewardData>(R::COIN, 0, coin, fromIAP));
  return list;
}

// Adds the grades of so many random pieces. One that may hold only one legendary piece draws
// among the other kinds once it has it.
void DrawGrades(std::array<int, 5>& grades, int chestId, int64_t draws, bool onlyOneLegend) {
  // The second table is the first without EQUIP_4, so switching to it spreads the legendary's
  // share over the other kinds in proportion to their weights.
  Weighted<R> all, others;
  for (const auto* row : Spec().GetChestRewards(chestId)) {
    // Compares enum values, so EQUIP to EQUIP_5 must stay consecutive in RewardType.
    if (row->reward_type < R::EQUIP || row->reward_type > R::EQUIP_5) continue;
    all.Add(row->reward_type, row->weight);
    if (row->reward_type != R::EQUIP_4) others.Add(row->reward_type, row->weight);
  }
  for (int64_t i = 0; i < draws; ++i) {
    // grades arrives with the chest's fixed pieces already counted, so a fixed legendary also
    // switches the draws to the second table.
    const bool hasLegend = onlyOneLegend && grades[3] > 0;
    // The kind EQUIP itself works out as grade 0 and adds no piece, which makes it a blank draw.
    const int grade = ToInt((hasLegend ? others : all).Pick()) - ToInt(R::EQUIP);
    if (grade >= 1 && grade <= 5) ++grades[static_cast<size_t>(grade - 1)];
  }
}

}  // namespace

// How many more copies the rune can absorb before the highest level, one copy being one exp. Each
// level costs lv times need_exp. If the cap were 5, a rune at level 3 with need_exp 10 and 20 exp
// would need 30 + 40 = 70, leaving room for 50. A rune already at the cap gives 0.
int64_t RewardManager::RuneRoom(const RuneData& rune) {
  int64_t needed = 0;
  for (int lv = rune.lv; lv < NumberConst::MAX_RUNE_LV; ++lv)
    needed += int64_t{lv} * rune.metaData->need_exp;
  return std::max<int64_t>(0, needed - rune.exp);
}

// Raid chests branch off early and ignore includeWeapon and onlyOneLegend. Other chests collect
// currencies and runes first, then settle how many pieces of each grade to give, and only then
// pick the actual items through PickEquips. An unknown id is logged and gives an empty list.
RewardList RewardManager::OpenChest(int id, int count, bool includeWeapon, bool onlyOneLegend,
                                    int raidLv, bool fromIAP) {
  if (count == 0) LogError("보상은 값은 0 이상이어야함.");
  const auto* chest = Spec().GetChestMetaData(id);
  if (!chest) {
    LogError("there is no chest " + std::to_string(id));
    return {};
  }
  if (chest->raid_type != RaidType::NONE) return OpenRaidChest(*chest, count, raidLv, fromIAP);

  RewardList list;
  // Skips amounts of zero, so columns a chest leaves at 0 produce no empty entries.
  auto add = [&](R type, int64_t amount) {
    if (amount > 0) list.push_back(std::make_shared<RewardData>(type, 0, amount, fromIAP));
  };
  if (chest->egg_odds > Random::Value())
    add(RandomPick(std::vector{R::EGG_RED, R::EGG_BLUE, R::EGG_GREEN}), 1);
  add(R::COIN, int64_t{count} * chest->coin);
  add(R::SKILLBOOK, int64_t{count} * chest->sb);
  add(R::TEAR, int64_t{count} * chest->tear);
  if (chest->rune > 0) Append(list, PickNormalRunes(count, Data().user->level, -1));

  std::array<int, 5> grades{chest->equip_1, chest->equip_2, chest->equip_3, chest->equip_4,
                            chest->equip_5};
  // What the fixed grades leave of equip_count is drawn at random. With an equip_count of 10 and
  // one fixed piece, 9 remain, or 8 when the weapon is included. Zero or less means no draws at
  // all.
  int random = chest->equip_count;
  for (int fixed : grades) random -= fixed;
  if (includeWeapon) {
    constexpr int kFirstWeapon = 11001;
    if (const auto* row = Spec().GetEquipmentMetaData(kFirstWeapon)) {
      list.push_back(std::make_shared<RewardData>(R::EQUIP_2, row->id, 1, fromIAP));
      // This entry carries a finished item, because the weapon is a set one rather than a pick
      // from the tables.
      list.back()->equipment = Items::Make(*row);
    }
    --random;
  }
  if (random > 0) DrawGrades(grades, id, int64_t{count} * random, onlyOneLegend);
  // The set id only narrows grades 4 and 5; PickEquips ignores it for the lower ones.
  Append(list,
         PickEquips(grades[0], grades[1], grades[2], grades[3], grades[4], chest->set_id, fromIAP));
  return list;
}

// Draws only: who hands the list out gives the runes their copies.
RewardList RewardManager::PickNormalRunes(int count, int limitLv, int type) {
  constexpr float kPieceOdds = 0.05f;
  // Only grade 1 runes unlocked by limitLv qualify. A type of -1 accepts all types.
  std::vector<int> candidates;
  for (const auto& row : Spec().Runes())
    if (row.grade == 1 && row.unlock_lv <= limitLv && (type == -1 || ToInt(row.type) == type))
      candidates.push_back(row.id);

  // Looks at the user's own level, not at limitLv, which only filters the candidates.
  const bool canBePiece = Data().user->level >= NumberConst::OPEN_UNIQUE_RUNE_LV;
  RewardList list;
  int64_t pieces = 0;
  for (int i = 0; i < count; ++i) {
    if (canBePiece && Random::Value() < kPieceOdds) {
      ++pieces;
      continue;
    }
    if (candidates.empty()) break;
    const int id = RandomPick(candidates);
    // Repeated runes are stacked in one entry. The surplus check below relies on this, since it
    // compares the total for a rune with the room it has left.
    const auto same = std::find_if(list.begin(), list.end(),
                                   [&](const auto& entry) { return entry->reward_key == id; });
    if (same != list.end())
      ++(*same)->reward_amount;
    else
      list.push_back(std::make_shared<RewardData>(R::RUNE, id, 1));
  }

  // Copies an owned rune can no longer use become pieces. With room for 2 and 5 copies drawn, 3
  // turn into pieces and 2 stay. Runes the user does not own find no match and keep their full
  // amount.
  for (const auto& entry : list) {
    for (const auto& rune : Data().runes) {
      if (rune->id != entry->reward_key || !rune->metaData) continue;
      const int64_t surplus = std::max<int64_t>(0, entry->reward_amount - RuneRoom(*rune));
      pieces += surplus;
      entry->reward_amount -= surplus;
      entry->isLvUp =
          entry->reward_amount > 0 && rune->exp + entry->reward_amount >= rune->NeedExp();
      break;
    }
  }
  // Must follow the conversion, which can bring an entry down to 0 when its rune has no room left.
  std::erase_if(list, [](const auto& entry) { return entry->reward_amount == 0; });
  if (pieces > 0) list.push_back(std::make_shared<RewardData>(R::RUNE_PIECE, 0, pieces));
  return list;
}

int RewardManager::PickNormalEquipment() { return PickGrade(40, 150, 10); }
int RewardManager::PickDungeonEquipment() { return PickGrade(30, 150, 20); }
int RewardManager::PickBossEquipment() { return PickGrade(30, 140, 30); }

// Grades that yield no item are skipped, so the result can be shorter than count.
std::vector<std::shared_ptr<EquipmentData>> RewardManager::RandomPickEquipment(int count) {
  std::vector<std::shared_ptr<EquipmentData>> items;
  for (int i = 0; i < count; ++i)
    if (auto item = NewItem(PickNormalEquipment())) items.push_back(std::move(item));
  return items;
}

std::shared_ptr<EquipmentData> RewardManager::PickEquipmentDungeon() {
  return NewItem(PickDungeonEquipment());
}

// A boss uses the boss weights even inside a dungeon. The item is not put among the user's
// equipment here: its worth in extracts is saved at once, and the item is returned to the caller,
// or null if none could be made.
std::shared_ptr<EquipmentData> RewardManager::DropEquipment(const CharacterData& monster,
                                                            bool isDungeon) {
  const auto item = NewItem(monster.cType == CharacterType::BOSS ? PickBossEquipment()
                            : isDungeon                          ? PickDungeonEquipment()
                                                                 : PickNormalEquipment());
  if (item) SaveRewards(EquipmentToExtract(*item), CurrencyLocation::NONE);
  return item;
}

// Unlike DropEquipment, this hands over the item itself rather than its extracts.
std::shared_ptr<EquipmentData> RewardManager::AlchemyEquip() {
  const auto item = NewItem(PickNormalEquipment());
  if (item) Data().AddEquipment(item, false, false, CurrencyLocation::MONSTER);
  return item;
}

RewardList RewardManager::EquipmentToExtract(const EquipmentData& item) {
  const auto* row = Spec().GetEquipmentMetaData(item.id);
  return row ? ChangeExtract(Items::ExtractExp(*row), ToInt(row->type)) : RewardList{};
}

// Replaces equipment of grade 3 and below with extracts, in place. Higher grades and ids without a
// row stay in the list.
void RewardManager::EquipmentRewardToExtract(RewardList& rewards) {
  // Exp is summed per place before conversion because ChangeExtract drops what is too small for an
  // extract. If a small one took 10 exp, two items of 15 would give 3 together but only 1 each
  // when converted apart.
  std::map<EquipmentType, int64_t> totals;
  std::erase_if(rewards, [&](const auto& reward) {
    if (reward->reward_type < R::EQUIP || reward->reward_type > R::EQUIP_5) return false;
    const auto* row = Spec().GetEquipmentMetaData(reward->reward_key);
    if (!row || row->grade > 3) return false;
    totals[row->type] += Items::ExtractExp(*row) * reward->reward_amount;
    return true;
  });
  for (const auto& [type, exp] : totals) Append(rewards, ChangeExtract(exp, ToInt(type)));
}

// Pays in full extracts first, then small ones from the remainder, and drops the rest. If a full
// one took 100 exp and a small one 10, 257 exp would give 2 full and 5 small, with 7 lost.
RewardList RewardManager::ChangeExtract(int64_t exp, int type) {
  RewardList list;
  if (const int64_t full = exp / NumberConst::EXTRACT_EXP; full > 0)
    list.push_back(std::make_shared<RewardData>(R::EXTRACT, type, full));
  if (const int64_t small = exp % NumberConst::EXTRACT_EXP / NumberConst::EXTRACT_SMALL_EXP;
      small > 0)
    list.push_back(std::make_shared<RewardData>(R::EXTRACT_SMALL, type, small));
  return list;
}
