/*
 * Times the stat rules on a large account, and a single damage roll. Collector fills the spec
 * tables, hands them to the spec store and then builds the player's records from the rows in that
 * store. StatRefresh makes one outside the timed loop and repeats only the refresh and the reading
 * of the hero's numbers. DamageRoll does without it, as its numbers come from one CharacterData.
 */
#include <benchmark/benchmark.h>

#include "../tests/data/TestStores.h"
#include "data/records/CharacterData.h"
#include "rules/StatCalculator.h"

namespace {

// A collector: 300 items, 30 companions with their bonds, every mastery.
struct Collector {
  Collector() {
    ServerSpecData tables;
    tables.Membership.emplace_back();
    for (int i = 0; i < 20; ++i) {
      CharGrowthMetaData band;
      // Twenty bands of 100 levels, from 0 to 2000, that share their edges; i = 15 spans 1500 to
      // 1600 with a growth of 16.
      band.lv_min = i * 100, band.lv_max = (i + 1) * 100, band.atk = band.hp = band.dp = i + 1;
      tables.CharGrowth.push_back(band);
    }
    for (int i = 1; i <= 24; ++i) {
      EquipAdditionalMetaData option;
      option.id = i, option.option_type = static_cast<AdditionalOptionType>(i - 1);
      option.value = i == 18 ? 100 : 0.1f;
      tables.EquipAdditional.push_back(option);
    }
    for (int i = 1; i <= 300; ++i) {
      EquipmentNewMetaData item;
      item.id = i, item.atk = item.hp = item.defense = 0.3;
      tables.EquipmentNew.push_back(item);
    }
    for (const auto& member : EnumMembers<MasteryID>()) {
      if (member.value == 0) continue;
      MasteryMetaData mastery;
      mastery.id = static_cast<int>(member.value), mastery.base_rate = 0.01f;
      tables.Mastery.push_back(mastery);
    }
    for (int i = 1; i <= 30; ++i) {
      HeroesMetaData companion;
      companion.id = i, companion.show = true;
      tables.Heroes.push_back(companion);
      HeroesFriendshipMetaData bond;
      // Keys run from 0 to 28: bond 29 gets key 0, and bond 30 shares key 1 with bond 1.
      bond.id = i, bond.show = true, bond.stat_key = static_cast<StatKey>(i % 29);
      bond.base_rate = 0.01f;
      tables.HeroesFriendship.push_back(bond);
    }
    // The tables have to be in the store before a record is made: the loops below pass addresses
    // of its rows, and `tables` itself ends with this constructor.
    stores.spec->SetServerSpecData(std::move(tables));

    DataManager& data = *stores.data;
    data.settingData = std::make_shared<SettingData>();
    for (const auto& row : stores.spec->EquipmentNews()) {
      data.equipments.push_back(std::make_shared<EquipmentData>(&row));
      data.equipments.back()->eId = row.id;
      // The first two stay within 1 to 24, the ids of the options above: row 5 gives 1 + 5 = 6 and
      // 1 + 35 % 24 = 12.
      data.equipments.back()->a = {1 + row.id % 24, 1 + row.id * 7 % 24, 18, 3, 5, 6};
    }
    for (const auto& row : stores.spec->Masteries()) {
      data.masteries.push_back(std::make_shared<MasteryData>(&row));
      data.masteries.back()->level = {10, 0, 0, 0, 0};
    }
    for (const auto& row : stores.spec->HeroesMetas())
      data.heroes.push_back(std::make_shared<HeroesData>(&row));
    for (const auto& row : stores.spec->HeroesFriendships()) {
      data.heroesFriendship.push_back(std::make_shared<HeroesFriendshipData>(&row));
      data.heroesFriendship.back()->lv = 5;
    }
    HeroInfoData& hero = *data.hero;
    hero.atkLvSeq = hero.hpLvSeq = hero.defLvSeq = 1500;
    // These are the eIds of the last eight of the 300 items, which equal their row ids.
    hero.weapon = 293, hero.sub = 294, hero.head = 295, hero.body = 296;
    hero.gloves = 297, hero.shoes = 298, hero.acc1 = 299, hero.acc2 = 300;
  }
  TestStores stores;
};

// The sums anew, and then every number of the hero.
void StatRefresh(benchmark::State& state) {
  Collector collector;
  using S = StatCalculator;
  for (auto _ : state) {
    collector.stores.data->RefreshStatusData();
    benchmark::DoNotOptimize(S::GetAttr());  // attack, health, defence, criticals, schools
    benchmark::DoNotOptimize(S::GetHeroMana() + S::GetHeroManaHeal());
    benchmark::DoNotOptimize(S::GetHeroHyperCriticalRate());
  }
}
BENCHMARK(StatRefresh)->Unit(benchmark::kMicrosecond);

void DamageRoll(benchmark::State& state) {
  CharacterData data;
  data.atk = BigInteger("123456789012345678901234");
  data.criRate = 0.5f, data.superCriRate = 0.2, data.criPower = 12.34;
  for (auto _ : state)
    benchmark::DoNotOptimize(
        StatCalculator::GetNormalDamageData(nullptr, data, 1.5f, AttackType::NONE));
}
BENCHMARK(DamageRoll);

}  // namespace
