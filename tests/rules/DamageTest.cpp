/*
 * Checks the damage that StatCalculator rolls for plain hits, skills and companions, tier by tier.
 * CheckTiers makes one tier certain through the rates, then tests the size, the type and the
 * number of random draws of the hit its lambda returns. Further tests pin the rounding of buff
 * skills and the share of each tier over many hits. Random is shared state, so it is seeded before
 * draws that are counted.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "data/records/CharacterData.h"
#include "rules/StatCalculator.h"

namespace {

using S = StatCalculator;
using enum DamageType;

// Every tier is certain in turn.
struct Tier {
  DamageType type;
  double multiple, most;  // of the plain hit
  // Random values one roll uses up. The tiers are tried from the top at one value each, so
  // ULTRA_CRITICAL costs 2 and NORMAL, which fails four times, costs 4.
  int draws;
  void Fill(CharacterData& data) const {
    data.atk = 1000;
    data.criPower = 1.499;  // acts as 1.5
    data.hyperCriRate = type == HYPER_CRITICAL ? 1 : -1;
    data.ultraCriRate = type == ULTRA_CRITICAL ? 1 : -1;
    data.superCriRate = type == SUPER_CRITICAL ? 1 : -1;
    data.criRate = type == CRITICAL ? 1 : -1;
  }
};
constexpr Tier kTiers[] = {{HYPER_CRITICAL, 30, 30, 1},
                           {ULTRA_CRITICAL, 7.5, 7.5, 2},
                           {SUPER_CRITICAL, 3, 3.75, 4},  // its strength is drawn as well
                           {CRITICAL, 1.5, 1.5, 4},
                           {NORMAL, 1, 1, 4}};

template <class Roll>
void CheckTiers(double plain, Roll roll) {
  for (const Tier& tier : kTiers) {
    SCOPED_TRACE(EnumName(tier.type));
    CharacterData data;
    tier.Fill(data);
    data.atkBuff = 1.25f;
    // The plain damage leaves this rate out: the hit must carry it in bossDamageRate and not be
    // doubled by it.
    data.bossAtkRate = 2;
    Random::Seed(5);
    const std::shared_ptr<DamageData> hit = roll(data);
    // The value after the roll must equal the one after tier.draws values from the same seed,
    // which shows how many the roll took.
    const float next = Random::Value();
    Random::Seed(5);
    for (int i = 0; i < tier.draws; ++i) Random::Value();
    EXPECT_EQ(Random::Value(), next);
    EXPECT_EQ(hit->damageType, tier.type);
    const auto damage = static_cast<double>(hit->damage);
    // A dropped fraction is allowed for: 2925 * 7.5 = 21937.5 may come out as 21937.
    EXPECT_GE(damage, plain * tier.multiple - 1);
    EXPECT_LE(damage, plain * tier.most);
  }
}

constexpr std::string_view kTables = R"({
  "Skill":[{"id":10001,"type":"NORMAL","base_rate":2.345},{"id":10002,"type":"NONE","base_rate":2.5},
           {"id":10003,"type":"MAGIC","base_rate":2.5},{"id":10004,"type":"DARK","base_rate":3.5}],
  "Heroes":[{"id":30001,"skill_base_rate":4}],
  "HeroesFriendship":[{"id":1,"show":true,"stat_key":"hero_skill_damage","base_rate":0.1}],
  "Membership":[{"id":1}]})";

TEST(Damage, FiveTiersOfEveryRoll) {
  TestStores stores(kTables);
  S::UpdateEquipData();
  CheckTiers(3000, [](const auto& data) {
    auto hit = S::GetNormalDamageData(nullptr, data, 3, AttackType::KNOCKBACK);
    EXPECT_EQ(hit->attackType, AttackType::KNOCKBACK);
    EXPECT_EQ(hit->bossDamageRate, 2);
    // A plain hit leaves isCritical false even in the CRITICAL tier, unlike a skill hit.
    EXPECT_FALSE(hit->isCritical);
    return hit;
  });

  // 2.345 acts as 2.34; the buff multiplies.
  const SkillData skill(stores.spec->GetSkillMetaData(10001));
  // This makes 2925; the uncut rate would give 2931.25, above the limit of the NORMAL tier.
  CheckTiers(2340 * 1.25, [&](const auto& data) {
    auto hit = S::GetSkillDamageData(nullptr, data, skill, false);
    EXPECT_EQ(hit->isCritical, hit->damageType == CRITICAL);
    EXPECT_EQ(hit->bossDamageRate, 2);
    return hit;
  });

  const HeroesData companion(stores.spec->GetHeroesMetaData(30001));
  stores.data->heroesFriendship = {
      std::make_shared<HeroesFriendshipData>(&stores.spec->HeroesFriendships()[0])};
  stores.data->heroesFriendship[0]->lv = 1;
  HeroesMasteryStatus masteries;
  masteries.atkSkill = 0.2f;
  // Friendship 0.1 and mastery 0.2 add up to 1.3, which makes 5200; multiplied by each other they
  // would make 5280 and break the upper limit.
  CheckTiers(4000 * 1.3, [&](const auto& data) {
    return S::GetHeroesSkillDamageData(nullptr, data, companion, &masteries, 0);
  });
  // The 7 takes the place of the companion's own rate of 4, and friendship adds nothing to it, or
  // 7700 would come out.
  CheckTiers(7000, [&](const auto& data) {
    return S::GetHeroesSkillDamageData(nullptr, data, companion, nullptr, 7);
  });
}

TEST(Damage, BuffSkillsOfASchoolAreWholeNumbers) {
  TestStores stores(kTables);
  // Halves go to the even neighbour, 2.5 to 2 and 3.5 to 4, while type NONE keeps its fraction.
  for (const auto& [id, strength] : {std::pair{10002, 2.5f}, {10003, 2.0f}, {10004, 4.0f}})
    EXPECT_EQ(S::GetBuffSkillDamageData({}, SkillData(stores.spec->GetSkillMetaData(id)), false),
              strength);
}

// With rates below one the tiers share a million hits as their chances say.
TEST(Damage, TiersComeAsOftenAsTheyShould) {
  CharacterData data;
  data.atk = 10, data.criPower = 2;
  data.hyperCriRate = 0.1, data.ultraCriRate = 0.2, data.superCriRate = 0.3, data.criRate = 0.4f;
  std::map<DamageType, int> seen;
  Random::Seed(11);
  constexpr int kRolls = 1'000'000;
  for (int i = 0; i < kRolls; ++i)
    ++seen[S::GetNormalDamageData(nullptr, data, AttackType::NONE)->damageType];
  // Each tier gets its rate of what the tiers above leave over: 0.9 * 0.8 = 0.72 reaches
  // SUPER_CRITICAL and 0.72 * 0.7 = 0.504 reaches CRITICAL.
  const std::pair<DamageType, double> shares[] = {{HYPER_CRITICAL, 0.1},
                                                  {ULTRA_CRITICAL, 0.9 * 0.2},
                                                  {SUPER_CRITICAL, 0.72 * 0.3},
                                                  {CRITICAL, 0.504 * 0.4},
                                                  {NORMAL, 0.504 * 0.6}};
  for (const auto& [type, share] : shares) EXPECT_NEAR(seen[type] / double(kRolls), share, 0.002);
}

}  // namespace
