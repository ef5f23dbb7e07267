#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"
#include "engine/scene/Event.h"
#include "engine/scene/Ref.h"
#include "rules/DamageData.h"

struct CharacterData;
struct CollectionData;
struct EquipmentData;
struct HeroesData;
struct HeroesMasteryStatus;
struct MasteryData;
struct SeasonMode;
struct SkillData;

// What a set of worn items and the collection book add up to.
struct StatSums {
  std::array<int, 8> worn{};  // item ids by place
  double atk = 0, criPower = 0, hp = 0, hpHeal = 0, mana = 0, manaHeal = 0, defense = 0,
         damageRed = 0;
  float atkSpeed = 0, criRate = 0;

  std::array<float, 24> options{};               // by AdditionalOptionType
  double damageReduce = 0, maxDamageReduce = 0;  // two options that need more digits

  float collectionAtk = 0, collectionAtkSpeed = 0, collectionCriRate = 0, collectionCriPower = 0,
        collectionHp = 0, collectionHpHeal = 0, collectionMana = 0, collectionManaHeal = 0,
        collectionDefense = 0;
  double collectionDamageRed = 0;

  // Base rates of the higher critical tiers, with the surplus of the stats below them.
  double superCriRate = 0;
  float ultraCriRate = 0, hyperCriRate = 0;
  engine::BigInteger hpToAtk = 0;  // the attack that health grants; fixed until the next update
};

// Turns the player's state into the hero's numbers, and those into the damage of a hit. What is
// worn, its options and the collection book are summed up by UpdateEquipData(); whoever changes
// them calls it. Everything else is read as it is.
//
// `onlyUpgrade` asks for the share of the bought levels alone, `isLimit` for the value that battle
// uses instead of the one whose surplus feeds the next critical tier.
class StatCalculator {
 public:
  // For the screens, after what a fight changes for a while.
  static inline engine::Event<> Changed;
  static inline engine::Event<> SeasonLevelsBought;
  static inline const SeasonMode* season = nullptr;  // whose fight runs: its levels count

  static void UpdateEquipData();
  static void SetEquipAdditionalValue(int opt);

  // 0 without a hero.
  static BigInteger GetHeroAtk(bool onlyUpgrade);
  static BigInteger GetHeroPureAtk();  // without the season's factor
  static BigInteger GetHeroHp(bool onlyUpgrade);
  static BigInteger GetHeroHeal(bool onlyUpgrade);
  static BigInteger GetHeroDefense(bool onlyUpgrade);
  static double GetHeroCriticalPower(bool onlyUpgrade);
  static float GetHeroCriticalRate(bool isLimit);
  static double GetHeroAtkSpeed(double atkSpeedBuff, bool isLimit);
  static double GetHeroDamageReduce(bool isLimit);
  static double GetHeroSuperCriticalRate(bool isLimit);
  static double GetHeroUltraCriticalRate(bool isLimit);
  static double GetHeroHyperCriticalRate();
  static int GetHeroMana();
  static int GetHeroManaHeal();
  static float GetSkillDamageRateByType(SkillType skillType, bool includeBuff = true);

  // What so many levels of growth add up to. Beyond the table its last row goes on.
  static double UpgradeStat(int level, UpgradeType type);
  static double GetCoinUpgradeStat(UpgradeType type);
  static double GetStoneUpgradeStat(UpgradeType type);
  static int GetCoinLv(UpgradeType type);
  static int GetStoneLv(UpgradeType type);
  static float GetMasteryStatByID(int id);  // 0 without a level in the current preset
  static float GetMasteryStatByID(MasteryID id) { return GetMasteryStatByID(ToInt(id)); }
  static float GetMasteryStatByID(int explicitPresetId,
                                  const std::vector<std::shared_ptr<MasteryData>>& masteries,
                                  int id);

  // 0 while another mode than the season's is played.
  static float GetSpiritUpgradeStat(ForestUpgradeType type);
  static float GetFrozenSpiritUpgradeStat(FrozenUpgradeType type);
  static float GetSpringUpgradeStat(SpringUpgradeType type);
  static int GetSpiritLv(ForestUpgradeType type);
  static int GetFrozenSpiritLv(FrozenUpgradeType type);
  static int GetSpringSpiritLv(SpringUpgradeType type);

  // Shares of the sums, for the screens that list them.
  static float GetHeroSuperCritFriendShipRate();
  static float GetHeroUtlraCritFriendShipRate();
  static float GetHeroHyperCritFriendShipRate();
  static float GetHeroSuperCritMasteryRate();
  static float GetHeroSuperCritAdditionalRate() { return additionalSuperCrit; }
  static float GetHeroUtrlCritAdditionalRate() { return additionalUltraCrit; }
  static float GetHeroHyperCritAdditionalRate() { return additionalHyperCrit; }
  static float GetDamageReflectionRate() { return additionalReflectionDamage; }
  static float GetBonusBossAtkRate() { return 1 + additionalBossDamage; }
  static float GetBonusHeroesAtk() { return 1 + additionalHeoresAtkPower; }
  static float GetBonusHeroesSkillResetRate() { return additionalHeoresSkillReset; }
  static float GetAvoidHitRate() { return additionalAvoidHit; }
  static float GetSkillResetRate() { return additionalSkillReset; }
  static float GetCollectionAtk();

  static BigInteger GetAttr();      // combat power
  static BigInteger GetPureAttr();  // a smaller figure, for reports

  // The numbers with another item in one place. The player's state stays as it is.
  static void UpdateTempEquipData(InvenSlotType type,
                                  const std::shared_ptr<EquipmentData>& equipData);
  static BigInteger GetTempHeroAtk(bool onlyUpgrade);
  static BigInteger GetTempHeroHp(bool onlyUpgrade);
  static BigInteger GetTempHeroHeal(bool onlyUpgrade);
  static BigInteger GetTempHeroDefense(bool onlyUpgrade);
  static double GetTempHeroCriticalPower(bool onlyUpgrade);
  static float GetTempHeroCriticalRate(bool isLimit);
  static float GetTempHeroAtkSpeed(bool isLimit);
  static double GetTempHeroDamageReduce(bool isLimit);
  static float GetTempHeroSuperCriRate(bool isLimit);
  static float GetTempHeroUltraCriRate(bool isLimit);
  static float GetTempHeroHyperCriRate();
  static int GetTempHeroMana();
  static int GetTempHeroManaHeal();
  static float GetTempSkillDamageRateByType(SkillType skillType);
  static float GetTempDamageReflectionRate();
  static float GetTempAdditionalHeroesAtkRate();
  static float GetTempAdditionalHeroesSkillResetRate();
  static int GetTempAttr();

  // What the owned skins add to the economy.
  static void UpdateSkinData();
  static void SetSkinOptionValue(int skinLevel, int skinId);
  static float GetSkinBonusCoinPer() { return possessedSkinCoinBonus; }
  static float GetSkinBonusCoinCapacityPer() { return possessedSkinCoinCapacityBonus; }
  static float GetSkinBonusStonePer() { return possessedSkinStoneBonus; }
  static float GetSkinBonusExpPer() { return possessedSkinExpBonus; }
  static int GetSkinBonusGrindValue();
  static float GetSkinBonusEssencePer() { return possessedSkinEssenceRateBonus; }
  static int GetSkinBonusDailyMazeKeyValue();
  static float GetSkinBonusHeroStarUp() { return possessedSkinHeroStarUpBonus; }

  // Rolls. The tiers are tried from the highest down, one draw each.
  using Damage = std::shared_ptr<DamageData>;
  static Damage GetNormalDamageData(Ref<Character> attacker, const CharacterData& charData,
                                    AttackType type) {
    return GetNormalDamageData(std::move(attacker), charData, 1, type);
  }
  static Damage GetNormalDamageData(Ref<Character> attacker, const CharacterData& charData,
                                    float multiple, AttackType type);
  static Damage GetSkillDamageData(Ref<Character> attacker, const CharacterData& charData,
                                   const SkillData& skillData, bool isCollectionSkill);
  static Damage GetColWhirlwindDamageData(Ref<Character> attacker, const CharacterData& charData,
                                          const SkillData& skillData, float multiple);
  // `notSkillValue` 0: the rate of the companion's leader skill. `masteryStatus` may be null.
  static Damage GetHeroesSkillDamageData(Ref<Character> attacker, const CharacterData& charData,
                                         const HeroesData& heroesData,
                                         const HeroesMasteryStatus* masteryStatus,
                                         float notSkillValue);
  // By the companions' masteries and friendships.
  static void RaiseHeroesSkill(DamageData& hit, const HeroesMasteryStatus* masteryStatus);
  static Damage GetHeroesLeaderDamageData(Ref<Character> attacker, const CharacterData& charData,
                                          const HeroesData& heroesData,
                                          const HeroesMasteryStatus* masteryStatus,
                                          float notSkillValue);
  static float GetBuffSkillDamageData(const CharacterData& charData, const SkillData& skillData,
                                      bool isCollectionSkill);

  static inline StatSums worn, preview;

 private:
  static const float& Option(AdditionalOptionType type) {
    return worn.options[static_cast<size_t>(type)];
  }

 public:
  static inline const float& additionalSuperCrit = Option(AdditionalOptionType::SUPER_CRIT);
  static inline const float& additionalUltraCrit = Option(AdditionalOptionType::ULTRA_CRIT);
  static inline const float& additionalHyperCrit = Option(AdditionalOptionType::HYPER_CRIT);
  static inline const float& additionalReflectionDamage =
      Option(AdditionalOptionType::REFLECT_DAMAGE);
  static inline const float& additionalBossDamage = Option(AdditionalOptionType::BOSS_DAMAGE);
  static inline const float& additionalHeoresAtkPower = Option(AdditionalOptionType::HEROES_ATK);
  static inline const float& additionalHeoresSkillReset =
      Option(AdditionalOptionType::HEROES_SKILL_RESET);  // companions' shorter cooldown
  static inline const float& additionalAvoidHit = Option(AdditionalOptionType::AVOID_HIT);
  static inline const float& additionalSkillReset = Option(AdditionalOptionType::SKILL_RESET);

  static inline float possessedSkinCoinBonus = 0, possessedSkinCoinCapacityBonus = 0,
                      possessedSkinStoneBonus = 0, possessedSkinExpBonus = 0,
                      possessedSkinGrindBonus = 0, possessedSkinEssenceRateBonus = 0,
                      possessedSkinMazeKeyBonus = 0, possessedSkinHeroStarUpBonus = 0;
};
