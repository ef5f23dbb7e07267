/*
 * Answers questions about the player's present strength, timed buffs and membership. The base
 * stats are passed straight to StatCalculator, while other rates add up shares from masteries,
 * runes, equipment and membership. RefreshStatusData has to run after the active preset, the
 * equipment or the skin has changed, since it renews the shared values behind these answers. Timed
 * benefits are not switched off anywhere here: they are worked out from their end time at each
 * call.
 */
#include <algorithm>

#include "data/records/RemoteHeroData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/core/ServerTime.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// Dropping the fraction of the present time rounds the rest up: with an end of 100 and a time of
// 99.5 the answer is 1, and at 100 it is 0. So the result is above 0 exactly as long as the time
// runs, and never negative.
int64_t SecondsLeft(int64_t end) {
  const double now = ServerTime::NowSeconds();
  return now < static_cast<double>(end) ? end - static_cast<int64_t>(now) : 0;
}

}  // namespace

BigInteger DataManager::GetHeroAtk(bool onlyUpgrade) const {
  return StatCalculator::GetHeroAtk(onlyUpgrade);
}
BigInteger DataManager::GetHeroDefense(bool onlyUpgrade) const {
  return StatCalculator::GetHeroDefense(onlyUpgrade);
}
BigInteger DataManager::GetHeroHp(bool onlyUpgrade) const {
  return StatCalculator::GetHeroHp(onlyUpgrade);
}
BigInteger DataManager::GetHeroHeal(bool onlyUpgrade) const {
  return StatCalculator::GetHeroHeal(onlyUpgrade);
}
double DataManager::GetHeroCriticalPower(bool onlyUpgrade) const {
  return StatCalculator::GetHeroCriticalPower(onlyUpgrade);
}
double DataManager::GetHeroAtkSpeed(double atkSpeedBuff, bool isLimit) const {
  return StatCalculator::GetHeroAtkSpeed(atkSpeedBuff, isLimit);
}
float DataManager::GetHeroCriticalRate(bool isLimit) const {
  return StatCalculator::GetHeroCriticalRate(isLimit);
}
double DataManager::GetHeroSuperCriticalRate(bool isLimit) const {
  return StatCalculator::GetHeroSuperCriticalRate(isLimit);
}
double DataManager::GetHeroUltraCriticalRate(bool isLimit) const {
  return StatCalculator::GetHeroUltraCriticalRate(isLimit);
}
double DataManager::GetHeroHyperCriticalRate() const {
  return StatCalculator::GetHeroHyperCriticalRate();
}
int DataManager::GetHeroMana() const { return StatCalculator::GetHeroMana(); }
int DataManager::GetHeroManaHeal() const { return StatCalculator::GetHeroManaHeal(); }
double DataManager::GetHeroDamageReduce(bool isLimit) const {
  return StatCalculator::GetHeroDamageReduce(isLimit);
}

// The four shares are added, not multiplied: 0.1, 0.1, 0.2 and 0.05 give 0.45.
float DataManager::GetBonusBossAtkRate() const {
  return GetMasteryStatByID(MasteryID::mastery_warrior_1_bossDamage) +
         GetMasteryStatByID(MasteryID::mastery_warrior_2_bossDamage) +
         StatCalculator::GetBonusBossAtkRate() + GetCurVipData().boss_damage_rate;
}

float DataManager::GetAvoidHitRate() const {
  return GetRuneStatByID(RuneID::all_avoidhit) + StatCalculator::additionalAvoidHit;
}

float DataManager::GetSkillResetRate() const {
  return GetMasteryStatByID(MasteryID::mastery_wizard_3_timeWarp) +
         StatCalculator::additionalSkillReset;
}

// Reads the preset in MasteryData::presetId, not the one in settingData. A newly chosen preset
// counts here only after RefreshStatusData.
float DataManager::GetMasteryStatByID(int id) const {
  return StatCalculator::GetMasteryStatByID(MasteryData::presetId, masteries, id);
}

float DataManager::GetRuneStatByID(int id) const {
  // A rune that is owned but not in use gives nothing.
  if (!IsUsingRune(id)) return 0;
  for (const auto& rune : runes)
    if (rune->id == id) return rune->DamageRate();
  return 0;
}

// For HERO_PVP the runes of the opponent count, or 0 while there is none. All other types get the
// player's own value.
float DataManager::GetRuneStatByID(int id, CharacterType type) const {
  if (type != CharacterType::HERO_PVP) return GetRuneStatByID(id);
  return opponent ? opponent->GetRuneStatByID(id) : 0;
}

// Returns the share of the cooldown that remains, so 1 means no reduction. A rune share of 0.1 and
// two mastery shares of 0.05 leave 0.8. The rune shares apply just to their own skill, the mastery
// shares to all skills.
float DataManager::GetCooldownBuffBySkillID(const std::shared_ptr<SkillData>& skillData) const {
  constexpr int kMagic = 10101, kDivine = 10303;  // the skills that have a cooldown rune
  float rate = 1;
  if (skillData->id == kMagic) rate -= GetRuneStatByID(RuneID::skill_magic_cooldown);
  if (skillData->id == kDivine) rate -= GetRuneStatByID(RuneID::skill_divine_cooldown);
  return rate - (GetMasteryStatByID(MasteryID::mastery_wizard_1_skillCd) +
                 GetMasteryStatByID(MasteryID::mastery_wizard_2_skillCd));
}

// The preset comes first, because SetData below and the mastery lookups depend on it. The clamp
// keeps a stored number from pointing outside the presets: with five presets, 7 becomes 4 and -1
// becomes 0.
void DataManager::RefreshStatusData() {
  MasteryData::presetId =
      std::clamp(settingData->masteryPresetId, 0, NumberConst::MASTERY_PRESET_MAX - 1);
  StatCalculator::UpdateEquipData();
  StatCalculator::UpdateSkinData();
  heroesMasteryStatus.SetData(MasteryData::presetId, masteries);
  // These bonuses go on top of what SetData has worked out from the masteries, so they have to
  // follow it.
  heroesMasteryStatus.atk += StatCalculator::GetBonusHeroesAtk();
  heroesMasteryStatus.rdcCT += StatCalculator::additionalHeoresSkillReset;
}

// The division is done in float, as an integer division would drop the half before the rounding
// could see it.
int DataManager::GetFeverTime(int stage, bool) { return RoundToInt(static_cast<float>(stage) / 2); }

bool DataManager::IsDoubleExp() const { return SecondsLeft(time->nRGT) > 0; }
bool DataManager::IsAtkBuffed() const { return SecondsLeft(time->nABT) > 0; }
bool DataManager::IsDefBuffed() const { return SecondsLeft(time->nDBT) > 0; }
int64_t DataManager::GetRapidGrowingTime() const { return SecondsLeft(time->nRGT); }
int64_t DataManager::GetRoyalClubTime() const { return SecondsLeft(time->nRCT); }
// The stored rc stays as it is when the club time ends. Code that asks for the grade should come
// here, so that an expired club counts as 0.
int DataManager::GetRoyalGrade() const { return GetRoyalClubTime() > 0 ? user->rc : 0; }

float DataManager::GetRoyaleBonusCoin() const {
  switch (static_cast<PurchaseProductID>(GetRoyalGrade())) {
    case PurchaseProductID::gm_remove_ad_02:
      return 0.2f;
    case PurchaseProductID::gm_remove_ad_03:
      return 0.5f;
    case PurchaseProductID::gm_remove_ad_04:
      return 1;
    default:
      return 0;
  }
}

// The last row in table order whose vp_last has been reached wins, so the rows must be sorted
// upwards. With limits 0, 100 and 500, 250 points give the row of 100. If no limit is reached, the
// first row applies.
const MembershipMetaData& DataManager::GetCurVipData() const {
  static const MembershipMetaData kNone;  // without tables there are no benefits
  const auto& rows = SpecDataManager::Instance()->Memberships();
  const MembershipMetaData* current = rows.empty() ? &kNone : &rows.front();
  for (const auto& row : rows)
    if (row.vp_last <= user->vPoint) current = &row;
  return *current;
}
