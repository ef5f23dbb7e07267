// What the chests of equipment and companions, the eggs and the two prize shops draw.

#include <stdexcept>

#include "data/records/UserData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/Utils.h"
#include "rules/Items.h"
#include "rules/MimicOdds.h"
#include "rules/RewardManager.h"
#include "rules/Weighted.h"
#include "rules/store/DataManager.h"

namespace {

using R = RewardType;
using Item = const EquipmentNewMetaData*;
using Companion = const HeroesMetaData*;

constexpr int kWholeHero = 20;  // pieces of a complete companion
// Id of the chest whose reward rows hold the weights for companion grades.
constexpr int kSummonTable = 90001;

SpecDataManager& Spec() { return *SpecDataManager::Instance(); }
UserData& User() { return *Data().user; }

void LogEmpty(const std::string& what) { LogError("the tables have nothing to draw: " + what); }

// Items that may be drawn, by one of the columns that hold weights.
template <class Fits>
Weighted<Item> DrawableItems(int EquipmentNewMetaData::*weight, Fits fits) {
  // The weight is a pointer to a column of the row, which lets one function serve the different
  // draws. A null pointer gives all fitting rows the same weight of 1.
  Weighted<Item> items;
  for (const auto& row : Spec().EquipmentNews())
    if (row.visible == "Y" && fits(row)) items.Add(&row, weight ? row.*weight : 1);
  return items;
}

// Returns null after logging when nothing of the grade can be drawn. DrawPrize sweeps such nulls
// out of its list.
std::shared_ptr<RewardData> PickItem(int grade, int EquipmentNewMetaData::*weight) {
  const Item row =
      DrawableItems(weight, [&](const auto& item) { return item.grade == grade; }).Pick();
  if (!row) {
    LogEmpty("equipment of grade " + std::to_string(grade));
    return nullptr;
  }
  return Items::Reward(*row, false);
}

// How many of each grade 1 to 5 so many draws give; kinds below the first grade give nothing.
std::array<int, 5> CountGrades(const Weighted<R>& kinds, int draws, R noGrade) {
  std::array<int, 5> counts{};
  for (int i = 0; i < draws; ++i) {
    // The distance from noGrade is the grade, so the kinds have to follow it consecutively in
    // RewardType. noGrade itself gives 0 and counts as a blank.
    const int grade = ToInt(kinds.Pick()) - ToInt(noGrade);
    if (grade >= 1 && grade <= 5) ++counts[static_cast<size_t>(grade - 1)];
  }
  return counts;
}

// The ten-thousands of a companion's id are its grade: 30012 / 10000 is 3, which gives the third
// kind after HEROES.
R HeroKind(int heroesId) { return static_cast<R>(ToInt(R::HEROES) + heroesId / 10000); }

std::shared_ptr<RewardData> HeroEntry(R kind, int id, int pieces, bool isComplete) {
  auto entry = std::make_shared<RewardData>(kind, id, pieces);
  entry->isComplete = isComplete;
  return entry;
}

// Weighs by rarity or equally. An empty result is logged here, so callers only need to handle the
// null pick.
Weighted<Companion> DrawableHeroes(int grade, bool byRarity) {
  Weighted<Companion> heroes;
  for (const auto& row : Spec().HeroesMetas())
    if (row.show && row.grade == grade) heroes.Add(&row, byRarity ? row.rarity : 1);
  if (heroes.Empty()) LogEmpty("companions of grade " + std::to_string(grade));
  return heroes;
}

// Every other draw is the companion that is rated up, if there is one.
Companion PickHero(const Weighted<Companion>& heroes, Companion rateUp) {
  // The companion rated up is not looked for in the pool, so callers must pass one that suits the
  // grade they draw.
  if (rateUp && Random::Range(0, 100) < NumberConst::MIMIC_HEROESKEY_PICK_ADVANTAGE) return rateUp;
  return heroes.Pick();
}

// Adds a complete companion of the drawn grade, all of that grade being equally likely. The blank
// kind HEROES has grade 0 and adds nothing.
void AppendWholeHero(RewardList& list, R drawn) {
  const int grade = ToInt(drawn) - ToInt(R::HEROES);
  if (grade < 1) return;
  if (const auto* hero = DrawableHeroes(grade, false).Pick())
    list.push_back(HeroEntry(R::HEROES, hero->id, kWholeHero, true));
}

// The kinds of prize that stand for a further draw.
RewardList DrawPrize(const RewardData& prize) {
  const int count = ToInt32(double(prize.reward_amount));
  RewardList list;
  switch (prize.reward_type) {
    case R::EXTRACT_ALL:
      return RewardManager::ForEachPlace(R::EXTRACT, prize.reward_amount, false);
    case R::LEGEND_RANDOM_BACKSTREET:
      for (int i = 0; i < count; ++i) list.push_back(RewardManager::PickEquipmentBackStreet(4));
      break;
    case R::LEGEND_RANDOM_RAIDSHOP:
      for (int i = 0; i < count; ++i) list.push_back(RewardManager::PickEquipmentRaidShop(4));
      break;
    case R::HERO_LEGEND_RANDOM:
      return RewardManager::PickHeroes(4, count, -1, false);
    case R::HERO_LEGEND_RANDOM_COMPLETE:
      return RewardManager::PickCompleteRandomHeroes(4, count, -1);
    case R::EGG_RANDOM:
      return RewardManager::PickEgg(prize.reward_amount, prize.fromIAP);
    default:
      break;
  }
  // The shop picks can be null when the tables lack such items, and DrawPrizes dereferences each
  // entry it gets back.
  std::erase(list, nullptr);
  return list;
}

// Must name the same kinds as the switch in DrawPrize. A kind listed only here would vanish from
// the rewards, and one handled only there would be given out undrawn.
bool IsFurtherDraw(R type) {
  return type == R::EXTRACT_ALL || type == R::LEGEND_RANDOM_BACKSTREET ||
         type == R::LEGEND_RANDOM_RAIDSHOP || type == R::HERO_LEGEND_RANDOM ||
         type == R::HERO_LEGEND_RANDOM_COMPLETE || type == R::EGG_RANDOM;
}

// Works in three steps for either shop: draw the rows and stack equal prizes, resolve the prizes
// that stand for another draw, then join both groups with the plain ones first.
template <class Row>
RewardList DrawPrizes(const std::vector<Row>& rows, int count) {
  Weighted<const Row*> prizes;
  for (const auto& row : rows) prizes.Add(&row, row.weight);
  if (prizes.Empty()) LogEmpty("prizes");

  RewardList drawn;
  for (int i = 0; i < count; ++i) {
    const Row* row = prizes.Pick();
    // A null pick means the table is empty, so further tries would give nothing.
    if (!row) break;
    const bool isLucky = row->lucky == 1;
    // Lucky prizes are kept out of stacking on both sides. Two plain draws of 100 of the same
    // prize become one entry of 200, while a lucky draw of it stays an entry of its own.
    const auto same = std::find_if(drawn.begin(), drawn.end(), [&](const auto& entry) {
      return !entry->isLucky && entry->reward_type == row->reward_type &&
             entry->reward_key == row->reward_key;
    });
    if (!isLucky && same != drawn.end())
      (*same)->reward_amount += row->reward_count;
    else
      drawn.push_back(std::make_shared<RewardData>(row->reward_type, row->reward_key,
                                                   row->reward_count, false, isLucky));
  }

  // Resolving waits until stacking is done, so a prize drawn twice is handed to DrawPrize once
  // with its summed amount.
  RewardList plain, further;
  for (const auto& prize : drawn) {
    if (!IsFurtherDraw(prize->reward_type)) {
      plain.push_back(prize);
      continue;
    }
    // The results take over the lucky mark of the prize they came from, except for these two
    // kinds.
    const bool isMarked =
        prize->reward_type != R::EXTRACT_ALL && prize->reward_type != R::HERO_LEGEND_RANDOM;
    for (const auto& entry : DrawPrize(*prize)) {
      if (isMarked) entry->isLucky = prize->isLucky;
      further.push_back(entry);
    }
  }
  Append(plain, further);
  return plain;
}

// Grade 5 is possible only for chests whose set id is above 10009: 10010 allows it, 10009 does
// not. Rows above the best grade are left out, so the remaining weights share the whole chance.
Weighted<R> MimicKinds(const MimicMetaData& chest) {
  constexpr int kLastSetWithoutFive = 10009;
  const R best = chest.set_id > kLastSetWithoutFive ? R::EQUIP_5 : R::EQUIP_4;
  Weighted<R> kinds;
  for (const auto* row : Spec().GetMimicEquipmentRewardData(chest.lv))
    if (row->reward_type >= R::EQUIP && row->reward_type <= best)
      kinds.Add(row->reward_type, row->weight);
  return kinds;
}

// The lower bound decides what a draw can be: HEROES keeps the blanks in, HEROES_1 leaves them
// out, and HEROES_2 serves the guaranteed draw.
Weighted<R> CompanionKinds(R least) {
  Weighted<R> kinds;
  for (const auto* row : Spec().GetChestRewards(kSummonTable))
    if (row->reward_type >= least && row->reward_type <= R::HEROES_4)
      kinds.Add(row->reward_type, row->weight);
  return kinds;
}

// Entry i of eq_rate belongs to set min_set_id + i, and sets past the chest's own set_id are cut
// off. With a minimum of 10001, a set_id of 10003 and five rates, only the first three count.
Weighted<int> MimicSets(const MimicMetaData& chest) {
  Weighted<int> sets;
  for (size_t i = 0; i < chest.eq_rate.size(); ++i)
    if (const int set = chest.min_set_id + static_cast<int>(i); set <= chest.set_id)
      sets.Add(set, chest.eq_rate[i]);
  return sets;
}

}  // namespace

// Grades 1 to 3 keep their own shares. Grades 4 and 5 are pooled because PickEquipmentSpecial
// draws their items by set and not by grade.
MimicOdds::MimicOdds(const MimicMetaData& chest) {
  float special = 0;
  for (const auto& [kind, share] : MimicKinds(chest).Shares()) {
    const int grade = ToInt(kind) - ToInt(R::EQUIP);
    if (grade > 3)
      special += share;
    else if (grade > 0)
      grades[static_cast<size_t>(grade - 1)] += share;
  }
  sets = MimicSets(chest).Shares();
  // A set's share holds within the pool, so it is scaled to the whole: half of a pool of 0.1 is
  // 0.05.
  for (auto& [set, share] : sets) share *= special;
}

// Draws the grades first, then updates the counters, and lets the guarantee correct the grades
// before any item is picked.
RewardList RewardManager::OpenMimic(const MimicMetaData& data, int count, bool isFree) {
  auto grades = CountGrades(MimicKinds(data), data.equip_count * count, R::EQUIP);

  User().mimicC += count;
  // mimicC counts all openings, while free ones do not bring the guarantee closer.
  if (!isFree) User().mimicL += count;
  if (User().mimicL >= NumberConst::MIMIC_LIMIT) {
    // Subtracting rather than resetting keeps the overshoot. With a limit of 100, a count of 105
    // leaves 5 towards the next guarantee.
    User().mimicL -= NumberConst::MIMIC_LIMIT;
    // The guarantee only fills a gap: if the draws already gave a grade 4 piece, nothing is added.
    grades[3] = std::max(grades[3], 1);
  }
  return PickMimicEquips(data.lv, grades[0], grades[1], grades[2], grades[3], grades[4]);
}

// The first three counts draw by grade among items the chest level allows. The last two go to
// PickEquipmentSpecial, which is told only the count and picks by set.
RewardList RewardManager::PickMimicEquips(int mimicLv, int e1, int e2, int e3, int e4, int e5) {
  RewardList list;
  int grade = 0;
  for (int count : {e1, e2, e3}) Append(list, PickEquipment(++grade, count, 0, mimicLv, false));
  for (int count : {e4, e5}) Append(list, PickEquipmentSpecial(count, mimicLv));
  return list;
}

// Equipment not bound to a chest level, hence the -1. The set id is passed on from grade 4 up, and
// 0 means no set is asked for.
RewardList RewardManager::PickEquips(int e1, int e2, int e3, int e4, int e5, int setID,
                                     bool fromIAP) {
  RewardList list;
  int grade = 0;
  for (int count : {e1, e2, e3, e4, e5}) {
    ++grade;
    Append(list, PickEquipment(grade, count, grade < 4 ? 0 : setID, -1, fromIAP));
  }
  return list;
}

RewardList RewardManager::PickEquipment(int grade, int count, int setID, int mimicLv,
                                        bool fromIAP) {
  if (count < 1) return {};
  const auto items = DrawableItems(&EquipmentNewMetaData::rarity, [&](const auto& row) {
    // A set id takes precedence over the chest level, and a negative level switches the level
    // range off.
    if (row.grade != grade) return false;
    if (setID != 0) return row.set_id == setID;
    return mimicLv < 0 || (row.mimic_min_lv <= mimicLv && mimicLv <= row.mimic_lv);
  });
  // Has to come before the loop, which dereferences each pick without checking.
  if (items.Empty()) {
    LogEmpty("equipment of grade " + std::to_string(grade) + ", set " + std::to_string(setID) +
             ", chest level " + std::to_string(mimicLv));
    return {};
  }
  RewardList list;
  for (int i = 0; i < count; ++i) list.push_back(Items::Reward(*items.Pick(), fromIAP));
  return list;
}

// Draws a set by the chest's rates for each piece, then one of that set's visible items with equal
// odds. A draw that finds nothing is logged and skipped, so the list can be shorter than count.
RewardList RewardManager::PickEquipmentSpecial(int count, int mimicLv) {
  if (count < 1) return {};
  const auto& mimics = Spec().Mimics();
  const auto mimic = std::find_if(mimics.begin(), mimics.end(),
                                  [&](const auto& row) { return row.lv == mimicLv; });
  // An unknown chest level leaves this empty. The pick is then taken as set 0, which the filter
  // below rejects for all items.
  const auto sets = mimic != mimics.end() ? MimicSets(*mimic) : Weighted<int>();

  RewardList list;
  for (int i = 0; i < count; ++i) {
    const int set = sets.Pick();
    const Item row =
        DrawableItems(nullptr, [&](const auto& item) { return set && item.set_id == set; }).Pick();
    if (row)
      list.push_back(Items::Reward(*row, false));
    else
      LogEmpty("set items of chest level " + std::to_string(mimicLv));
  }
  return list;
}

std::shared_ptr<RewardData> RewardManager::PickEquipment(int grade) {
  return PickItem(grade, &EquipmentNewMetaData::vip);
}
std::shared_ptr<RewardData> RewardManager::PickEquipmentBackStreet(int grade) {
  return PickItem(grade, &EquipmentNewMetaData::backstreet);
}
std::shared_ptr<RewardData> RewardManager::PickEquipmentRaidShop(int grade) {
  return PickItem(grade, &EquipmentNewMetaData::raidshop);
}

int RewardManager::PickOption(EquipmentType type) {
  using Row = EquipAdditionalMetaData;
  // Columns that tell whether an option may appear on a place. Their order has to match
  // EquipmentType from WEAPON on, because the type is used as the index.
  constexpr int Row::*kMayAppear[] = {&Row::w, &Row::sw, &Row::h, &Row::b,
                                      &Row::g, &Row::s,  &Row::a};
  // A type before WEAPON would be negative and wraps to a huge unsigned value, so the size check
  // in the loop catches both ends.
  const auto place = static_cast<size_t>(ToInt(type) - ToInt(EquipmentType::WEAPON));
  Weighted<int> options;
  // Weights are rounded up, so a fraction such as 0.2 still counts as 1 instead of dropping to 0.
  for (const auto& row : Spec().EquipAdditionals())
    if (place < std::size(kMayAppear) && row.*kMayAppear[place] == 1)
      options.Add(row.id, ToInt32(std::ceil(double(row.weight))));
  return options.Pick();
}

// Pairs each companion grade with its share. Blanks are excluded before the shares are taken.
std::vector<std::pair<int, float>> CompanionOdds() {
  std::vector<std::pair<int, float>> odds;
  for (const auto& [kind, share] : CompanionKinds(R::HEROES_1).Shares())
    odds.emplace_back(ToInt(kind) - ToInt(R::HEROES), share);
  return odds;
}

// Draws all grades first and picks companions afterwards. Draws paid for with an ad count in
// heroesC but not towards the guarantee in heroesL.
RewardList RewardManager::OpenMimicHeroes(int count, int rateUpHeroId, bool isAd) {
  const auto kinds = CompanionKinds(R::HEROES), better = CompanionKinds(R::HEROES_2);
  const auto grades = CountGrades(kinds, count, R::HEROES);
  User().heroesC += count;
  if (!isAd) User().heroesL += count;

  RewardList list = PickMimicHeroes(grades[0], grades[1], grades[2], grades[3], rateUpHeroId);
  // Shuffled before the whole companions are added, so those stay at the end of the list.
  Quarnel::Utils::Shuffle(list);
  // A batch of exactly 10 earns one extra draw for a whole companion, which can still come up
  // blank.
  if (count == 10) AppendWholeHero(list, kinds.Pick());
  // The guaranteed draw starts at grade 2, so it cannot be blank as long as the table has such
  // rows. The overshoot carries over, as with the equipment chests.
  if (User().heroesL >= NumberConst::HEROES_LIMIT) {
    User().heroesL -= NumberConst::HEROES_LIMIT;
    AppendWholeHero(list, better.Pick());
  }
  return list;
}

RewardList RewardManager::PickMimicHeroes(int h1, int h2, int h3, int h4, int rateUpHeroId) {
  RewardList list;
  int grade = 0;
  for (int count : {h1, h2, h3, h4}) {
    ++grade;
    // Only grade 4 gets the companion rated up; the others pass -1 for none.
    Append(list, PickHeroes(grade, count, grade == 4 ? rateUpHeroId : -1, true));
  }
  return list;
}

// Copies of the same companion are stacked, then each stack may be raised to a complete companion.
RewardList RewardManager::PickHeroes(int grade, int count, int rateUpHeroId,
                                     bool useRandomCcomplete) {
  if (count < 1) return {};
  const auto heroes = DrawableHeroes(grade, true);
  const Companion rateUp = Spec().GetHeroesMetaData(rateUpHeroId);
  RewardList list;
  // The raw pointers stay valid while the list grows, since it holds shared pointers and the
  // entries themselves do not move.
  std::unordered_map<int, RewardData*> byId;
  for (int i = 0; i < count; ++i) {
    const Companion hero = PickHero(heroes, rateUp);
    if (!hero) continue;
    RewardData*& entry = byId[hero->id];
    if (!entry) {
      list.push_back(HeroEntry(HeroKind(hero->id), hero->id, 0, false));
      entry = list.back().get();
    }
    ++entry->reward_amount;
  }
  for (const auto& entry : list) {
    // One roll per companion, not per copy. When it succeeds, a stack below 20 becomes 20, and
    // from 20 on one copy is swapped for 20 pieces: 25 becomes 25 + 20 - 1 = 44.
    if (!useRandomCcomplete || Random::Value() >= NumberConst::COMPLETE_HEROES_RATE) continue;
    entry->isComplete = true;  // one of the copies is a whole companion
    entry->reward_amount =
        entry->reward_amount < kWholeHero ? kWholeHero : entry->reward_amount + kWholeHero - 1;
  }
  return list;
}

// Each pick is a whole companion and keeps its own entry, even when the same one comes up twice.
RewardList RewardManager::PickCompleteRandomHeroes(int grade, int count, int rateUpHeroId) {
  const auto heroes = DrawableHeroes(grade, true);
  const Companion rateUp = Spec().GetHeroesMetaData(rateUpHeroId);
  RewardList list;
  for (int i = 0; i < count; ++i)
    if (const Companion hero = PickHero(heroes, rateUp))
      list.push_back(
          HeroEntry(static_cast<R>(ToInt(R::HEROES) + grade), hero->id, kWholeHero, true));
  return list;
}

// Needs no draw, since the kind follows from the id alone.
RewardList RewardManager::PickCompleteHeroes(int heroesID) {
  return {HeroEntry(HeroKind(heroesID), heroesID, kWholeHero, true)};
}

// All grade 4 companions shown are equally likely, whatever their rarity.
RewardList RewardManager::OpenHeroesLegendPackage(int pieceCount, int, bool) {
  const Companion hero = DrawableHeroes(4, false).Pick();
  if (!hero) return {};
  return {HeroEntry(R::HEROES_4, hero->id, pieceCount, true)};
}

RewardList RewardManager::PickEgg(int64_t count, bool fromIAP) {
  Weighted<R> eggs;
  // Three times 333 plus 1 makes 1000, so the golden egg is one draw in a thousand.
  for (R egg : {R::EGG_RED, R::EGG_GREEN, R::EGG_BLUE}) eggs.Add(egg, 333);
  eggs.Add(R::EGG_GOLD, 1);
  RewardList list;
  for (int64_t i = 0; i < count; ++i) {
    const R egg = eggs.Pick();
    // Eggs of one colour are stacked, so the list has at most four entries.
    const auto same = std::find_if(list.begin(), list.end(),
                                   [&](const auto& entry) { return entry->reward_type == egg; });
    if (same != list.end())
      ++(*same)->reward_amount;
    else
      list.push_back(std::make_shared<RewardData>(egg, 0, 1, fromIAP));
  }
  return list;
}

RewardList RewardManager::GetBackStreetReward(int count) {
  return DrawPrizes(Spec().GetBackStreetMetaData(), count);
}
RewardList RewardManager::GetRaidTokenReward(int count) {
  return DrawPrizes(Spec().GetRaidShopMetaData(), count);
}
