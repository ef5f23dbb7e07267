/*
 * Computes the hero's stats and power scores from bought levels, equipment, collections, masteries
 * and friendship. UpdateEquipData fills `worn` and UpdateTempEquipData fills `preview`, both
 * through Sum, and the two families of getters run the same formulas on one or the other. The sums
 * are a cache that no getter refreshes, so they must be rebuilt after a change to gear or
 * collections. Levels are read afresh on each call, except where Sum has already turned them into
 * attack from HP. Skin bonuses are kept apart, in totals that UpdateSkinData rebuilds.
 */
#include "rules/StatCalculator.h"

#include "data/records/MasteryData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/NumberUtil.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

using NumberUtil::BigIntMultiply;
using Option = AdditionalOptionType;

namespace {

// The level getters dereference the hero record without a check, so the stats built on them ask
// this first and answer 0 when there is no hero.
bool HasHero() { return DataManager::Instance() && Data().hero; }
float Bond(StatKey key) { return Data().GetHeroesFriendshipStat(key); }
const MembershipMetaData& Vip() { return Data().GetCurVipData(); }

// Both levels of a mastery that comes in two tiers.
float Masteries(MasteryID first, MasteryID second) {
  return StatCalculator::GetMasteryStatByID(first) + StatCalculator::GetMasteryStatByID(second);
}

// The option indexes the array directly, without a bounds check. AddOption does check before it
// writes, and it keeps DAMAGE_RED and MAX_DAMAGE_RED in fields of their own, so those two are not
// to be read through here.
float Of(const StatSums& sums, Option option) { return sums.options[static_cast<size_t>(option)]; }

// What one level adds within this growth row. A type without a column gives 0, so UpgradeStat then
// sums to 0 as well.
double AmountAt(const CharGrowthMetaData& row, UpgradeType type) {
  switch (type) {
    case UpgradeType::ATK:
      return row.atk;
    case UpgradeType::HP:
      return row.hp;
    case UpgradeType::HEAL:
      return row.hp_gen;
    case UpgradeType::CRI:
      return row.crit_dmg;
    case UpgradeType::DEF:
      return row.dp;
  }
  return 0;
}

double CoinPart(UpgradeType type) { return StatCalculator::GetCoinUpgradeStat(type); }
// Stone levels climb the same growth table as coin levels, and the multiplier then sets their
// worth. The product can have a fraction, which most of the formulas below round or convert before
// adding it.
double StonePart(UpgradeType type) {
  return StatCalculator::GetStoneUpgradeStat(type) * NumberConst::UPGRADE_LV2_MULTIPLE;
}

// Every stat is computed from a set of sums: those of what is worn, or those of a preview.

float CriticalRate(const StatSums& sums) {
  // Left uncapped on purpose of the callers: Sum needs the part above the maximum to turn it into
  // super critical rate, and the getters apply the cap when asked.
  return NumberConst::DEFAULT_CRI_RATE + sums.criRate + sums.collectionCriRate +
         Masteries(MasteryID::mastery_warrior_1_crit, MasteryID::mastery_warrior_2_crit) +
         Of(sums, Option::CRI_RATE) + Bond(StatKey::cri_rate);
}

double AttackSpeed(const StatSums& sums) {
  return NumberConst::DEFAULT_ATK_SPEED + sums.atkSpeed + sums.collectionAtkSpeed +
         Masteries(MasteryID::mastery_warrior_1_atkSpd, MasteryID::mastery_warrior_2_atkSpd) +
         Of(sums, Option::ATK_SPEED) + Bond(StatKey::atk_speed);
}

// Two similar fields meet here: damageRed comes from the items' own stat, damageReduce from their
// additional options.
double DamageReduce(const StatSums& sums) {
  return sums.damageRed + NumberConst::DEFAULT_DAMAGE_RED + sums.collectionDamageRed +
         sums.damageReduce +
         Masteries(MasteryID::mastery_knight_1_damageRed, MasteryID::mastery_knight_2_damageRed) +
         Bond(StatKey::damage_red);
}

// Unlike the caps of critical rate and attack speed, this one is not a constant: item options and
// a mastery raise it. It therefore has to be taken from the same sums as the value it limits.
double MaxDamageReduce(const StatSums& sums) {
  return sums.maxDamageReduce + NumberConst::MAX_DAMAGE_RED +
         StatCalculator::GetMasteryStatByID(MasteryID::mastery_knight_3_celestialShield);
}

// A tenth of the super critical rate beyond 1 spills over into this one. A super rate of 1.5 adds
// 0.05, and a rate below 1 adds nothing rather than a negative share.
double UltraCriticalRate(const StatSums& sums) {
  return std::max((sums.superCriRate - 1) * 0.1, 0.0) + sums.ultraCriRate;
}

// Continues the chain from the uncapped ultra rate. A super rate of 21 with no ultra of its own
// gives an ultra of 2, and its surplus of 1 becomes 0.1 here. The result is held to 1 already,
// which is why its getter takes no limit flag.
double HyperCriticalRate(const StatSums& sums) {
  const double surplus = std::clamp((UltraCriticalRate(sums) - 1) * 0.1, 0.0, 1.0);
  return std::min(1.0, surplus + sums.hyperCriRate);
}

// A base, and the share of it that masteries and the like add.
int WithShare(double sum, float share) {
  // The base is made whole before the share is taken, and the share is made whole before it is
  // added. A base of 200 with a share of 0.25 gives 200 + 50 = 250.
  const int base = ToInt32(sum);
  return ToInt32(static_cast<double>(base) + ToInt32(static_cast<double>(share * base)));
}

int Mana(const StatSums& sums) {
  return WithShare(sums.mana + NumberConst::DEFAULT_MANA + sums.collectionMana,
                   Masteries(MasteryID::mastery_wizard_1_mana, MasteryID::mastery_wizard_2_mana) +
                       Of(sums, Option::MANA_MAX) + Bond(StatKey::mana));
}

// Built like Mana, but no item option enters the share.
int ManaHeal(const StatSums& sums) {
  return WithShare(
      sums.manaHeal + NumberConst::DEFAULT_MANA_HEAL + sums.collectionManaHeal,
      Masteries(MasteryID::mastery_wizard_1_manaRegen, MasteryID::mastery_wizard_2_manaRegen) +
          Bond(StatKey::mana_heal));
}

BigInteger Hp(const StatSums& sums, bool onlyUpgrade) {
  if (!HasHero()) return 0;
  const double levels =
      CoinPart(UpgradeType::HP) + static_cast<double>(ToInt64(StonePart(UpgradeType::HP)));
  // The membership's rate raises only what the levels give. Collections and items join afterwards
  // and get nothing from it.
  const BigInteger upgrade = ToInt64(levels * (1 + Vip().hp_rate));
  if (onlyUpgrade) return upgrade;
  const float masteries = Masteries(MasteryID::mastery_knight_1_hp, MasteryID::mastery_knight_2_hp);
  const BigInteger base = upgrade + ToInt64(sums.collectionHp);
  // With new data an item's HP is a rate and every source multiplies on its own. With old data it
  // is a flat amount added to the base, and the remaining rates are added up first. Masteries of
  // 0.2 and a friendship of 0.1 thus give 1.2 * 1.1 = 1.32 in the first case and 1.3 in the
  // second.
  if (Data().isNewData)
    return BigIntMultiply(base, (1 + sums.hp) * (1 + Bond(StatKey::hp)) *
                                    (1 + Of(sums, Option::HP_MAX)) * (1 + masteries));
  return BigIntMultiply(base + ToInt64(sums.hp),
                        1 + masteries + Of(sums, Option::HP_MAX) + Bond(StatKey::hp));
}

// `isPure` leaves out the membership's share of the bought levels and the season.
BigInteger Atk(const StatSums& sums, bool onlyUpgrade, bool isPure = false) {
  if (!HasHero()) return 0;
  const float vip = 1 + Vip().attack_rate;
  // Each part is rounded to a whole number before they are added, so the fraction of the stone
  // part does not carry over into the coin part.
  const float levels = static_cast<float>(RoundToLong(CoinPart(UpgradeType::ATK))) +
                       static_cast<float>(RoundToLong(StonePart(UpgradeType::ATK)));
  const int64_t upgrade = RoundToLong(isPure ? levels : levels * vip);
  if (onlyUpgrade) return upgrade;

  // A rune turns a share of the maximum mana into attack. It joins the base, so the rates below
  // scale it too, and it counts for pure attack as well.
  const int64_t ofMana =
      RoundToLong(Data().GetRuneStatByID(RuneID::all_manaAtk) * static_cast<float>(Mana(sums)));
  float season = 0;
  if (!isPure)  // each counts in its own fight only; the spring's goes to its spirits
    season = StatCalculator::GetSpiritUpgradeStat(ForestUpgradeType::FOREST_ATK) +
             StatCalculator::GetFrozenSpiritUpgradeStat(FrozenUpgradeType::FROZEN_ATK);
  const float masteries =
      Masteries(MasteryID::mastery_warrior_1_atk, MasteryID::mastery_warrior_2_atk);
  // As with HP, sums.atk is a rate with new data and a flat amount with old data. In both branches
  // hpToAtk is added after the multiplication, so no attack rate scales it; it was already worked
  // out from the final HP.
  if (Data().isNewData) {
    const double talent = 1 + masteries;
    const double rate = (1 + sums.atk) * talent * talent * (1 + season) *
                            (1 + Of(sums, Option::ATK_POWER)) * (1 + Bond(StatKey::atk)) +
                        vip;
    return BigIntMultiply(BigInteger(upgrade) + ofMana + ToInt64(std::ceil(sums.collectionAtk)),
                          rate) +
           sums.hpToAtk;
  }
  return BigIntMultiply(BigInteger(ofMana) + RoundToLong(vip * static_cast<float>(upgrade)) +
                            ToInt64(std::ceil(sums.atk + sums.collectionAtk)),
                        1 + masteries + Of(sums, Option::ATK_POWER) + Bond(StatKey::atk) + season) +
         sums.hpToAtk;
}

// Here the items' value is a rate with old and new data alike, so there is no second formula.
// Neither the membership nor an item option takes part.
BigInteger Heal(const StatSums& sums, bool onlyUpgrade) {
  if (!HasHero()) return 0;
  const BigInteger upgrade =
      BigInteger(ToInt64(CoinPart(UpgradeType::HEAL))) + ToInt64(StonePart(UpgradeType::HEAL));
  if (onlyUpgrade) return upgrade;
  return BigIntMultiply(upgrade + ToInt64(sums.collectionHpHeal),
                        (1 + sums.hpHeal) *
                            (1 + Masteries(MasteryID::mastery_knight_1_hpRegen,
                                           MasteryID::mastery_knight_2_hpRegen)) *
                            (1 + Bond(StatKey::hp_gen)));
}

// Follows the two formulas of Hp, without a membership rate on the levels.
BigInteger Defense(const StatSums& sums, bool onlyUpgrade) {
  if (!HasHero()) return 0;
  const BigInteger upgrade =
      BigInteger(ToInt64(CoinPart(UpgradeType::DEF))) + ToInt64(StonePart(UpgradeType::DEF));
  if (onlyUpgrade) return upgrade;
  const float masteries =
      Masteries(MasteryID::mastery_knight_1_defense, MasteryID::mastery_knight_2_defense);
  const BigInteger base = upgrade + ToInt64(sums.collectionDefense);
  if (Data().isNewData)
    return BigIntMultiply(base, (1 + sums.defense) * (1 + masteries) *
                                    (1 + Of(sums, Option::DEFENSE)) * (1 + Bond(StatKey::defense)));
  return BigIntMultiply(base + ToInt64(sums.defense),
                        1 + masteries + Of(sums, Option::DEFENSE) + Bond(StatKey::defense));
}

// Everything is simply added, also with new data: no source multiplies another. The result stays a
// fraction, since it is used as a multiplier.
double CriticalPower(const StatSums& sums, bool onlyUpgrade) {
  if (!HasHero()) return 0;
  const float upgrade = static_cast<float>(CoinPart(UpgradeType::CRI)) +
                        static_cast<float>(StonePart(UpgradeType::CRI));
  if (onlyUpgrade) return upgrade;
  return sums.criPower + upgrade + NumberConst::DEFAULT_CRI_POWER + sums.collectionCriPower +
         Of(sums, Option::CRI_DAMAGE) +
         Masteries(MasteryID::mastery_warrior_1_critDmg, MasteryID::mastery_warrior_2_critDmg) +
         Bond(StatKey::cri_power);
}

// Returns a multiplier that starts at 1, not a bonus. The bonus of the skill's own school is added
// to the common part: a common 1.2 and 0.3 from the school make 1.5. A type without a school gets
// the common part alone.
float SkillDamageRate(const StatSums& sums, SkillType type) {
  const float common =
      1 + Masteries(MasteryID::mastery_wizard_1_skillDmg, MasteryID::mastery_wizard_2_skillDmg) +
      Bond(StatKey::skill_damage) + Of(sums, Option::SKILL_DAMAGE);
  auto school = [&](Option option, RuneID rune, MasteryID first, MasteryID second) {
    return Of(sums, option) + Data().GetRuneStatByID(rune) + Masteries(first, second) + common;
  };
  switch (type) {
    case SkillType::NORMAL:
      return school(Option::SKILL_NORMAL, RuneID::skill_normal_damage,
                    MasteryID::mastery_warrior_1_physSkillDmg,
                    MasteryID::mastery_warrior_2_physSkillDmg);
    case SkillType::MAGIC:
      return school(Option::SKILL_MAGIC, RuneID::skill_magic_damage,
                    MasteryID::mastery_wizard_1_magicSkillDmg,
                    MasteryID::mastery_wizard_2_magicSkillDmg);
    case SkillType::DARK:
      return school(Option::SKILL_DARK, RuneID::skill_dark_damage,
                    MasteryID::mastery_rogue_1_darkSkillDmg,
                    MasteryID::mastery_rogue_2_darkSkillDmg);
    case SkillType::DIVINE:
      return school(Option::SKILL_HOLY, RuneID::skill_divine_damage,
                    MasteryID::mastery_knight_1_divineSkillDmg,
                    MasteryID::mastery_knight_2_divineSkillDmg);
    case SkillType::NONE:
      break;
  }
  return common;
}

// Ignores 0, which marks an empty option, and ids without a row. The two damage reduction types go
// to their own fields, and the rest are summed by their enum number. A number beyond the array is
// dropped, so an unknown type in the data cannot write outside it.
void AddOption(StatSums& sums, int id) {
  if (id == 0) return;
  const auto* row = SpecDataManager::Instance()->GetEquipAdditionalMetaData(id);
  if (!row) return;
  if (row->option_type == Option::DAMAGE_RED)
    sums.damageReduce += row->value;
  else if (row->option_type == Option::MAX_DAMAGE_RED)
    sums.maxDamageReduce += row->value;
  else if (const auto index = static_cast<size_t>(row->option_type); index < sums.options.size())
    sums.options[index] += row->value;
}

void AddItem(StatSums& sums, const EquipmentData& item) {
  sums.atk += item.Atk();
  sums.atkSpeed += item.AtkSpeed();
  sums.criRate += item.CriRate();
  sums.criPower += item.CriPower();
  sums.hp += item.Hp();
  sums.hpHeal += item.HpHeal();
  sums.mana += item.Mana();
  sums.manaHeal += item.ManaRate();
  sums.defense += item.Defese();
  sums.damageRed += item.DamageReduce();
  // An item carries three lists of options, of which only the one chosen by presetId counts. An
  // index outside 0 to 2 adds no options, while the item's own stats above still do.
  const NullableList<int>* presets[] = {&item.a, &item.b, &item.c};
  if (item.presetId >= 0 && item.presetId < 3)
    for (int option : *presets[item.presetId]) AddOption(sums, option);
}

// The books count whether or not anything is worn, so a preview includes them just like the real
// sums. The level is read once per book, and every stat is then taken at that same level.
void AddCollections(StatSums& sums) {
  for (const auto& book : Data().collections) {
    if (!book->metaData) continue;
    const int lv = book->Lv();
    sums.collectionAtk += static_cast<float>(book->AtkByLv(lv));
    sums.collectionAtkSpeed += book->AtkSpeedByLv(lv);
    sums.collectionCriRate += book->CriRateByLv(lv);
    sums.collectionCriPower += book->CriPowerByLv(lv);
    sums.collectionHp += static_cast<float>(book->HpByLv(lv));
    sums.collectionHpHeal += static_cast<float>(book->HpHealByLv(lv));
    sums.collectionMana += static_cast<float>(book->ManaByLv(lv));
    sums.collectionManaHeal += book->ManaHealByLv(lv);
    sums.collectionDefense += static_cast<float>(book->DefeseByLv(lv));
    sums.collectionDamageRed += book->DamageReduceByLv(lv);
  }
}

// The order has to match the values of InvenSlotType, because UpdateTempEquipData uses the slot as
// an index into this array. An id of 0 stands for an empty place.
std::array<int, 8> WornIds() {
  const HeroInfoData& hero = *Data().hero;
  return {hero.weapon, hero.sub,   hero.head, hero.body,
          hero.gloves, hero.shoes, hero.acc1, hero.acc2};
}

// The items of the set, by place; null where there is none.
std::array<const EquipmentData*, 8> ItemsOf(const std::array<int, 8>& ids) {
  // Goes through the owned equipment and lets the first item with a matching id keep its place.
  // Items without metadata are left out, so callers may read metaData of whatever is not null. The
  // pointers are borrowed from the equipment list and are meant for use at once, not for storing.
  std::array<const EquipmentData*, 8> items{};
  for (const auto& item : Data().equipments)
    for (size_t place = 0; place < ids.size(); ++place)
      if (ids[place] != 0 && item->eId == ids[place] && !items[place] && item->metaData)
        items[place] = item.get();
  return items;
}

// The steps build on each other. Options and collections must be complete before the critical
// rates are read, those rates must be set before the overflow is added to them, and the HP
// conversion needs the finished HP sums. Starting from an empty record keeps a repeated call from
// counting anything twice.
void Sum(StatSums& sums, const std::array<int, 8>& worn) {
  sums = {};
  sums.worn = worn;
  for (const auto* item : ItemsOf(worn))
    if (item) AddItem(sums, *item);
  AddCollections(sums);

  // These fields mix item options with friendship and mastery, and they are stored rather than
  // computed on demand. A change to either of those shows in the critical chain only after the
  // next Sum.
  sums.superCriRate = Of(sums, Option::SUPER_CRIT) + Bond(StatKey::super_crit) +
                      StatCalculator::GetHeroSuperCritMasteryRate();
  sums.ultraCriRate = Of(sums, Option::ULTRA_CRIT) + Bond(StatKey::ultra_crit_rate);
  sums.hyperCriRate = Of(sums, Option::HYPER_CRIT) + Bond(StatKey::hyper_crit_rate);

  // What a capped stat has beyond its limit is not lost but becomes super critical rate. With a
  // limit of 1 and a rate of 0.5, a value of 1.3 adds 0.15. The ultra and hyper rates then draw on
  // the result, so a surplus can travel up the whole chain.
  auto overflow = [&](double value, double limit, double rate) {
    if (value > limit) sums.superCriRate += (value - limit) * rate;
  };
  overflow(CriticalRate(sums), NumberConst::MAX_CRI_RATE, NumberConst::SUPER_CRI_MULTIPLE_CRI_RATE);
  overflow(AttackSpeed(sums), NumberConst::MAX_ATK_SPEED, NumberConst::SUPER_CRI_MULTIPLE);
  overflow(DamageReduce(sums), MaxDamageReduce(sums), NumberConst::SUPER_DAMAGE_RED_RATE);

  // The first row of this option type sets the step, meaning how much HP buys one point of attack,
  // and the options' total divided by it says how often the trade is made. With a step of 100 and
  // a total of 300, an HP of 10,050 gives 100 * 3 = 300 attack. Dividing first drops the
  // incomplete step. A step or count of zero or less leaves hpToAtk at 0 and avoids dividing by
  // zero.
  for (const auto& row : SpecDataManager::Instance()->EquipAdditionals()) {
    if (row.option_type != Option::HP_TO_ATK) continue;
    const int64_t step = ToInt64(row.value);
    const int64_t times = ToInt64(Of(sums, Option::HP_TO_ATK) / row.value);
    if (step > 0 && times > 0) sums.hpToAtk = Hp(sums, false) / step * times;
    break;
  }
}

template <size_t N>
int At(const std::array<int, N>& levels, size_t index) {
  // An index past the end gives level 0 instead of reading outside the array, so an upgrade type
  // without a level simply adds nothing.
  return index < N ? levels[index] : 0;
}

// What a level of each season's upgrades gives. The frozen valley uses the forest's.
constexpr std::array kForestRates{ConfigType::forest_stat_atk, ConfigType::forest_stat_spirit,
                                  ConfigType::forest_stat_move};
// SeasonStat uses the upgrade's enum number as the index, so the order here must follow
// SpringUpgradeType. The forest's array serves two enums and has to fit both.
constexpr std::array kSpringRates{ConfigType::spring_stat_atk, ConfigType::spring_stat_spawnTime,
                                  ConfigType::spring_stat_spirit};

// Gives 0 unless `season` points at the row of this very mode, so the forest's levels add nothing
// in the frozen valley or outside the seasons. The comparison is by address, which works because
// Of returns the same row each time. Level 20 at a rate of 0.01 gives 0.2.
template <class Type>
float SeasonStat(GameType mode, const std::array<ConfigType, 3>& rates, Type type, int level) {
  const auto index = static_cast<size_t>(type);
  if (StatCalculator::season != &SeasonMode::Of(mode) || index >= rates.size()) return 0;
  return static_cast<float>(level) * Data().GetFloatGameConfig(rates[index], 0.01f);
}

}  // namespace

// Adds up full rows until it meets the one that holds the level; lv_min belongs to a row and
// lv_max to the next. If rows 0 to 100 and 100 to 200 give 2 and 3 a level, level 150 makes 200 +
// 150 = 350. The last row has no upper end: level 250 makes 200 + 450 = 650. This relies on rows
// that ascend without gaps. An empty table gives 0.
double StatCalculator::UpgradeStat(int level, UpgradeType type) {
  const auto& rows = SpecDataManager::Instance()->CharGrowths();
  double sum = 0;
  for (const auto& row : rows) {
    const bool covers = level >= row.lv_min && level < row.lv_max;
    if (covers || &row == &rows.back()) return sum + AmountAt(row, type) * (level - row.lv_min);
    sum += AmountAt(row, type) * (row.lv_max - row.lv_min);
  }
  return sum;
}

// To be called whenever the worn items, their options or the collections have changed. Without a
// hero the sums are emptied, so nothing remains from an earlier one.
void StatCalculator::UpdateEquipData() {
  if (HasHero())
    Sum(worn, WornIds());
  else
    worn = {};
}

// Adds one option on top of the present sums. The next UpdateEquipData starts from zero and so
// drops it, and the conversions into super critical rate and attack are not repeated for it.
void StatCalculator::SetEquipAdditionalValue(int opt) { AddOption(worn, opt); }

BigInteger StatCalculator::GetHeroAtk(bool onlyUpgrade) { return Atk(worn, onlyUpgrade); }
BigInteger StatCalculator::GetHeroPureAtk() { return Atk(worn, false, true); }
BigInteger StatCalculator::GetHeroHp(bool onlyUpgrade) { return Hp(worn, onlyUpgrade); }
BigInteger StatCalculator::GetHeroHeal(bool onlyUpgrade) { return Heal(worn, onlyUpgrade); }
BigInteger StatCalculator::GetHeroDefense(bool onlyUpgrade) { return Defense(worn, onlyUpgrade); }
double StatCalculator::GetHeroCriticalPower(bool onlyUpgrade) {
  return CriticalPower(worn, onlyUpgrade);
}
// With the limit, this is the rate up to its maximum, and what lies above has already gone into
// the super critical rate. Without it, the full sum is returned.
float StatCalculator::GetHeroCriticalRate(bool isLimit) {
  const float rate = CriticalRate(worn);
  return isLimit ? std::min(rate, NumberConst::MAX_CRI_RATE) : rate;
}
// The buff is multiplied in before the cap, so it cannot lift the speed beyond the maximum. It
// counts only together with the limit; without it the plain sum comes back.
double StatCalculator::GetHeroAtkSpeed(double atkSpeedBuff, bool isLimit) {
  const double speed = AttackSpeed(worn);
  return isLimit ? std::min<double>(speed * atkSpeedBuff, NumberConst::MAX_ATK_SPEED) : speed;
}
double StatCalculator::GetHeroDamageReduce(bool isLimit) {
  const double reduce = DamageReduce(worn);
  return isLimit ? std::min(reduce, MaxDamageReduce(worn)) : reduce;
}
// The stored rate may exceed 1, and UltraCriticalRate depends on that surplus, so the cap belongs
// here and not in the stored value.
double StatCalculator::GetHeroSuperCriticalRate(bool isLimit) {
  return isLimit ? std::min(worn.superCriRate, 1.0) : worn.superCriRate;
}
double StatCalculator::GetHeroUltraCriticalRate(bool isLimit) {
  const double rate = UltraCriticalRate(worn);
  return isLimit ? std::min(rate, 1.0) : rate;
}
double StatCalculator::GetHeroHyperCriticalRate() { return HyperCriticalRate(worn); }
int StatCalculator::GetHeroMana() { return Mana(worn); }
int StatCalculator::GetHeroManaHeal() { return ManaHeal(worn); }
float StatCalculator::GetSkillDamageRateByType(SkillType skillType, bool) {
  return SkillDamageRate(worn, skillType);
}

// The plain sum over the coin levels, without the membership's share, which Atk and Hp apply
// themselves.
double StatCalculator::GetCoinUpgradeStat(UpgradeType type) {
  return UpgradeStat(GetCoinLv(type), type);
}
double StatCalculator::GetStoneUpgradeStat(UpgradeType type) {
  return UpgradeStat(GetStoneLv(type), type);
}
// The array must keep the order of UpgradeType, which supplies the index. A hero has to be loaded,
// as the record is read unchecked; the same goes for the other level getters.
int StatCalculator::GetCoinLv(UpgradeType type) {
  const HeroInfoData& hero = *Data().hero;
  return At(std::array{hero.atkLvSeq, hero.hpLvSeq, hero.healLvSeq, hero.criLvSeq, hero.defLvSeq},
            static_cast<size_t>(type));
}
int StatCalculator::GetStoneLv(UpgradeType type) {
  const HeroInfoData& hero = *Data().hero;
  return At(
      std::array{hero.atkLv2Seq, hero.hpLv2Seq, hero.healLv2Seq, hero.criLv2Seq, hero.defLv2Seq},
      static_cast<size_t>(type));
}

// Reads the player's own masteries in the preset that is active now. The overload below takes both
// from the caller, so that another preset or another list can be evaluated without switching.
float StatCalculator::GetMasteryStatByID(int id) {
  return GetMasteryStatByID(MasteryData::presetId, Data().masteries, id);
}
float StatCalculator::GetMasteryStatByID(int explicitPresetId,
                                         const std::vector<std::shared_ptr<MasteryData>>& masteries,
                                         int id) {
  return MasteryData::StatOf(masteries, id, explicitPresetId);
}

// The bare level, whatever mode is running. Only the stat getters further down, through
// SeasonStat, make it depend on the season.
int StatCalculator::GetSpiritLv(ForestUpgradeType type) {
  const HeroInfoData& hero = *Data().hero;
  return At(std::array{hero.forest_1, hero.forest_2, hero.forest_3}, static_cast<size_t>(type));
}
int StatCalculator::GetFrozenSpiritLv(FrozenUpgradeType type) {
  const HeroInfoData& hero = *Data().hero;
  return At(std::array{hero.frozen_1, hero.frozen_2, hero.frozen_3}, static_cast<size_t>(type));
}
int StatCalculator::GetSpringSpiritLv(SpringUpgradeType type) {
  const HeroInfoData& hero = *Data().hero;
  return At(std::array{hero.spring_1, hero.spring_2, hero.spring_3}, static_cast<size_t>(type));
}
float StatCalculator::GetSpiritUpgradeStat(ForestUpgradeType type) {
  return SeasonStat(GameType::Forest, kForestRates, type, GetSpiritLv(type));
}
float StatCalculator::GetFrozenSpiritUpgradeStat(FrozenUpgradeType type) {
  return SeasonStat(GameType::Frozen, kForestRates, type, GetFrozenSpiritLv(type));
}
float StatCalculator::GetSpringUpgradeStat(SpringUpgradeType type) {
  return SeasonStat(GameType::Spring, kSpringRates, type, GetSpringSpiritLv(type));
}

float StatCalculator::GetHeroSuperCritFriendShipRate() { return Bond(StatKey::super_crit); }
float StatCalculator::GetHeroUtlraCritFriendShipRate() { return Bond(StatKey::ultra_crit_rate); }
float StatCalculator::GetHeroHyperCritFriendShipRate() { return Bond(StatKey::hyper_crit_rate); }
float StatCalculator::GetHeroSuperCritMasteryRate() {
  return GetMasteryStatByID(MasteryID::mastery_warrior_3_superCrit);
}
// Summed afresh from the books rather than taken from `worn`, so it is current even before the
// next UpdateEquipData.
float StatCalculator::GetCollectionAtk() {
  float sum = 0;
  for (const auto& book : Data().collections)
    if (book->metaData) sum += static_cast<float>(book->Atk());
  return sum;
}

// Adds attack, defence, HP, healing and skill bonuses into one number. Attack is taken with its
// season bonus, so the result can differ inside a season's fight.
BigInteger StatCalculator::GetAttr() {
  if (!HasHero()) return 0;
  const BigInteger atk = GetHeroAtk(false), hp = GetHeroHp(false);
  // Critical power is weighted by the critical rate plus twice the super rate, and five times the
  // ultra rate is added. A critical power of 2 with rates of 1, 0.5 and 0.1 gives 2 * (1 + 1) +
  // 0.5 = 4.5. The capped rates are used, so a surplus counts only through the tier it flows into.
  const auto weight =
      static_cast<float>(GetHeroCriticalPower(false) *
                             (2 * GetHeroSuperCriticalRate(true) + GetHeroCriticalRate(true)) +
                         5 * GetHeroUltraCriticalRate(true));
  BigInteger power = BigIntMultiply(atk, GetHeroAtkSpeed(1, true) * NumberConst::ATTR_ATK * weight);
  power += GetHeroDefense(false) * NumberConst::ATTR_DEF;
  power += hp / NumberConst::ATTR_HP_MAX;
  // HP enters a second time, scaled by the capped damage reduction, so the same HP is worth more
  // to a hero who takes less damage.
  power += BigIntMultiply(
      hp, NumberConst::MAX_DAMAGE_RED * static_cast<float>(GetHeroDamageReduce(true)));
  power += GetHeroHeal(false) * NumberConst::ATTR_HP_REGEN;
  // The skill rates start at 1, so 1 is taken off to count only the bonus: a rate of 1.5 adds half
  // of the attack times the constant. The four schools are added one by one, so a bonus common to
  // all of them counts four times.
  for (auto type : {SkillType::DARK, SkillType::DIVINE, SkillType::NORMAL, SkillType::MAGIC})
    power += BigIntMultiply(
        atk, (GetSkillDamageRateByType(type, false) - 1) * NumberConst::ATTR_SKILL_MULTIPLE);
  return power;
}

// Leaves out attack, critical rates, speed and skills, and counts mana and its recovery, which
// GetAttr does not.
BigInteger StatCalculator::GetPureAttr() {
  if (!HasHero()) return 0;
  return GetHeroDefense(false) * NumberConst::ATTR_DEF +
         GetHeroHp(false) * NumberConst::ATTR_HP_MAX +
         GetHeroHeal(false) * NumberConst::ATTR_HP_REGEN +
         ToBigInteger(static_cast<float>(GetHeroMana()) * NumberConst::ATTR_MANA_MAX) +
         ToBigInteger(static_cast<float>(GetHeroManaHeal()) * NumberConst::ATTR_MANA_REGEN);
}

// Previews a change of one item: the other seven places keep what is worn. A slot outside the
// eight leaves the set as it is, so the preview then equals the worn stats. For a valid slot
// equipData must not be null. Nothing is written to the hero, and `preview` keeps its values until
// the next call.
void StatCalculator::UpdateTempEquipData(InvenSlotType type,
                                         const std::shared_ptr<EquipmentData>& equipData) {
  if (!HasHero()) return;
  auto ids = WornIds();
  if (const auto place = static_cast<size_t>(type); place < ids.size()) ids[place] = equipData->eId;
  Sum(preview, ids);
}

// These getters mirror the ones above on `preview`, so both sides of a comparison come from the
// same formulas. They mean something only after UpdateTempEquipData has run for the item in
// question.
BigInteger StatCalculator::GetTempHeroAtk(bool onlyUpgrade) { return Atk(preview, onlyUpgrade); }
BigInteger StatCalculator::GetTempHeroHp(bool onlyUpgrade) { return Hp(preview, onlyUpgrade); }
BigInteger StatCalculator::GetTempHeroHeal(bool onlyUpgrade) { return Heal(preview, onlyUpgrade); }
BigInteger StatCalculator::GetTempHeroDefense(bool onlyUpgrade) {
  return Defense(preview, onlyUpgrade);
}
double StatCalculator::GetTempHeroCriticalPower(bool onlyUpgrade) {
  return CriticalPower(preview, onlyUpgrade);
}
float StatCalculator::GetTempHeroCriticalRate(bool isLimit) {
  const float rate = CriticalRate(preview);
  return isLimit ? std::min(rate, NumberConst::MAX_CRI_RATE) : rate;
}
// Takes no buff, unlike its counterpart for the worn set, so the two match when that one is given
// a buff of 1.
float StatCalculator::GetTempHeroAtkSpeed(bool isLimit) {
  const auto speed = static_cast<float>(AttackSpeed(preview));
  return isLimit ? std::min(speed, NumberConst::MAX_ATK_SPEED) : speed;
}
// The cap is computed from the preview as well, since the item being tried on may itself raise it.
double StatCalculator::GetTempHeroDamageReduce(bool isLimit) {
  const double reduce = DamageReduce(preview);
  return isLimit ? std::min(reduce, MaxDamageReduce(preview)) : reduce;
}
float StatCalculator::GetTempHeroSuperCriRate(bool isLimit) {
  const auto rate = static_cast<float>(preview.superCriRate);
  return isLimit ? std::min(rate, 1.0f) : rate;
}
float StatCalculator::GetTempHeroUltraCriRate(bool isLimit) {
  const auto rate = static_cast<float>(UltraCriticalRate(preview));
  return isLimit ? std::min(rate, 1.0f) : rate;
}
float StatCalculator::GetTempHeroHyperCriRate() {
  return static_cast<float>(HyperCriticalRate(preview));
}
int StatCalculator::GetTempHeroMana() { return Mana(preview); }
int StatCalculator::GetTempHeroManaHeal() { return ManaHeal(preview); }
float StatCalculator::GetTempSkillDamageRateByType(SkillType skillType) {
  return SkillDamageRate(preview, skillType);
}
// This and the next two getters return the sum from item options alone, with no friendship or
// mastery in it.
float StatCalculator::GetTempDamageReflectionRate() { return Of(preview, Option::REFLECT_DAMAGE); }
float StatCalculator::GetTempAdditionalHeroesAtkRate() { return Of(preview, Option::HEROES_ATK); }
float StatCalculator::GetTempAdditionalHeroesSkillResetRate() {
  return Of(preview, Option::HEROES_SKILL_RESET);
}
// A simple score in whole numbers, unrelated to GetAttr: ten points for each stone level, and for
// each item in the preview its level times its grade. Stone levels of 50 in total and one item of
// level 20 and grade 3 make 500 + 60 = 560.
int StatCalculator::GetTempAttr() {
  if (!HasHero()) return 0;
  int score = 0;
  for (auto type :
       {UpgradeType::ATK, UpgradeType::HP, UpgradeType::HEAL, UpgradeType::CRI, UpgradeType::DEF})
    score += 10 * GetStoneLv(type);
  // The preview stores only ids, so the items are looked up again and count with their present
  // level.
  for (const auto* item : ItemsOf(preview.worn))
    if (item) score += item->lv * item->metaData->grade;
  return score;
}

namespace {
// Ties a stat to the total that skins add to, or gives null for stats that skins do not affect
// here. UpdateSkinData clears and SetSkinOptionValue fills through this same switch, so a new
// bonus needs only its case here to be handled by both.
float* SkinBonus(StatKey key) {
  switch (key) {
    case StatKey::gold:
      return &StatCalculator::possessedSkinCoinBonus;
    case StatKey::gold_capacity:
      return &StatCalculator::possessedSkinCoinCapacityBonus;
    case StatKey::rebirth:
      return &StatCalculator::possessedSkinStoneBonus;
    case StatKey::exp:
      return &StatCalculator::possessedSkinExpBonus;
    case StatKey::grind:
      return &StatCalculator::possessedSkinGrindBonus;
    case StatKey::essence:
      return &StatCalculator::possessedSkinEssenceRateBonus;
    case StatKey::maze_key:
      return &StatCalculator::possessedSkinMazeKeyBonus;
    case StatKey::hero_star_rate:
      return &StatCalculator::possessedSkinHeroStarUpBonus;
    default:
      return nullptr;
  }
}
}  // namespace

// All totals go to 0 first, because SetSkinOptionValue only adds; without that, each call would
// count every skin again.
void StatCalculator::UpdateSkinData() {
  for (const auto& key : EnumMembers<StatKey>())
    if (float* bonus = SkinBonus(static_cast<StatKey>(key.value))) *bonus = 0;
  for (const auto& skin : Data().skins) SetSkinOptionValue(skin->level, skin->id);
}

// Adds one skin's bonuses to the totals. Called on its own for a skin that is already counted, it
// would count it twice, so after a change of level the totals are rebuilt through UpdateSkinData.
// A level below 1 or an unknown id adds nothing.
void StatCalculator::SetSkinOptionValue(int skinLevel, int skinId) {
  const auto* row = skinLevel < 1 ? nullptr : SpecDataManager::Instance()->GetSkinMetaData(skinId);
  if (!row) return;
  // The option, adjust, value and increment lists are parallel, and the length of the first
  // governs them all, so the others must be at least as long.
  for (size_t i = 0; i < row->optionList.size(); ++i) {
    float* bonus = SkinBonus(row->optionList[i]);
    // Only bonuses that come from owning the skin count. The first level gives the base value and
    // each further one the increment: a base of 5 and an increment of 2 give 5 + 3 * 2 = 11 at
    // level 4.
    if (bonus && row->adjustList[i] == SkinAdjustType::Possession)
      *bonus += row->valueList[i] + static_cast<float>(skinLevel - 1) * row->valueIncList[i];
  }
}

// The total is kept as a float, so that the fractions of several skins add up before they are
// rounded once, here.
int StatCalculator::GetSkinBonusGrindValue() { return RoundToInt(possessedSkinGrindBonus); }
int StatCalculator::GetSkinBonusDailyMazeKeyValue() {
  return RoundToInt(possessedSkinMazeKeyBonus);
}
