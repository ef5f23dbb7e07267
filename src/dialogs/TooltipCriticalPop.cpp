/*
 * Builds three tooltips that break a critical rate down into its sources, one line for each and
 * the total last. StatCalculator delivers the rates as fractions, which are scaled to percent
 * here. What a lower stat has beyond its cap feeds the next tier: it is the difference between the
 * stat read without and with its limit, times a factor from NumberConst. Each ShowPopup fills in
 * the texts first and places the tooltip last.
 */
#include "dialogs/TooltipCriticalPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/Utils.h"
#include "rules/StatCalculator.h"

using Quarnel::Utils::RoundDouble;
using Stats = StatCalculator;

namespace {

const std::string& Label(LanguageID id) { return LanguageManager::GetText(id); }
void Set(const Ref<Text>& text, const std::string& line) {
  LanguageManager::SetText(text.get(), line);
}

// A rate to one decimal of a percent.
double Total(double rate) { return RoundEven(rate * 1000) / 10; }
// What a stat has beyond its cap, in percent.
double Over(double unlimited, double limited) {
  // An unlimited 1.75 against a cap of 1.5 gives 25. Below the cap both readings agree and the
  // result is 0.
  return RoundDouble((unlimited - limited) * 100, 3);
}

}  // namespace

// Returns null if the popup can't be created, so callers have to check.
TooltipSuperCriticalPop* TooltipSuperCriticalPop::ShowPopup(const glm::vec3& position) {
  auto* pop = GetInstantiateComponent<TooltipSuperCriticalPop>();
  if (!pop) return nullptr;
  // The stat is a fraction, while RateLine expects percent, hence the factor of 100 here and in
  // the lines like it.
  Set(pop->additionalText,
      RateLine(Label(LanguageID::COMMON_SUPER_CRIT_OPTION), Stats::additionalSuperCrit * 100));
  Set(pop->friendshipText, RateLine(Label(LanguageID::COMMON_SUPER_CRIT_FRIENDSHIP),
                                    Stats::GetHeroSuperCritFriendShipRate() * 100));
  Set(pop->masteryText, RateLine(Label(LanguageID::COMMON_SUPER_CRIT_MASTERY),
                                 Stats::GetHeroSuperCritMasteryRate() * 100));
  // The flag says whether the cap applies, so the first reading is the free one and the second the
  // capped one.
  double speed = Over(Stats::GetHeroAtkSpeed(1, false), Stats::GetHeroAtkSpeed(1, true));
  // The first number is what the surplus adds to the super critical rate, the second the surplus
  // itself. A surplus of 25 with a factor of 0.5 would give 12.5 and 25.
  Set(pop->atkSpeedText,
      RateLine(Label(LanguageID::STAT_ATK_SPEED), speed * NumberConst::SUPER_CRI_MULTIPLE, speed));
  // Critical rate and damage reduction work like attack speed, but each has a factor of its own.
  double rate = Over(Stats::GetHeroCriticalRate(false), Stats::GetHeroCriticalRate(true));
  Set(pop->criRateText, RateLine(Label(LanguageID::STAT_CRI_RATE),
                                 rate * NumberConst::SUPER_CRI_MULTIPLE_CRI_RATE, rate));
  double reduce = Over(Stats::GetHeroDamageReduce(false), Stats::GetHeroDamageReduce(true));
  Set(pop->damageRedText, RateLine(Label(LanguageID::STAT_SKILL_RESIST),
                                   reduce * NumberConst::SUPER_DAMAGE_RED_RATE, reduce));
  // The capped rate, so what lies above the cap is not in this total; the ultra tooltip shows it
  // as its first source. Total turns 0.1234 into 123.4, rounds that to 123 and returns 12.3.
  Set(pop->totalText, RateLine(Label(LanguageID::STAT_SUPER_CRIT_RATE),
                               Total(Stats::GetHeroSuperCriticalRate(true))));
  // Has to come after the texts, because ShowAt lays them out and uses the resulting size to keep
  // the tooltip inside.
  pop->ShowAt(position);
  return pop;
}

TooltipUltraCriticalPop* TooltipUltraCriticalPop::ShowPopup(const glm::vec3& position) {
  auto* pop = GetInstantiateComponent<TooltipUltraCriticalPop>();
  if (!pop) return nullptr;
  // Rounded to a whole percent before the factor is applied, unlike the surpluses of the super
  // tooltip, which keep decimals: 0.126 above the cap counts as 13.
  double over = RoundEven(
      (Stats::GetHeroSuperCriticalRate(false) - Stats::GetHeroSuperCriticalRate(true)) * 100);
  Set(pop->superCritText, RateLine(Label(LanguageID::STAT_SUPER_CRIT_RATE),
                                   over * NumberConst::ULTRA_CRI_MULTIPLE, over));
  Set(pop->friendshipText, RateLine(Label(LanguageID::COMMON_SUPER_CRIT_FRIENDSHIP),
                                    Stats::GetHeroUtlraCritFriendShipRate() * 100));
  Set(pop->ultraCritText,
      RateLine(Label(LanguageID::COMMON_SUPER_CRIT_OPTION), Stats::additionalUltraCrit * 100));
  Set(pop->totalText, RateLine(Label(LanguageID::STAT_ULTRA_CRIT_RATE),
                               Total(Stats::GetHeroUltraCriticalRate(true))));
  pop->ShowAt(position);
  return pop;
}

TooltipHyperCriticalPop* TooltipHyperCriticalPop::ShowPopup(const glm::vec3& position) {
  auto* pop = GetInstantiateComponent<TooltipHyperCriticalPop>();
  if (!pop) return nullptr;
  // The same step one tier up: what the ultra rate has beyond its cap feeds the hyper rate.
  double over = RoundEven(
      (Stats::GetHeroUltraCriticalRate(false) - Stats::GetHeroUltraCriticalRate(true)) * 100);
  Set(pop->ultraCritText, RateLine(Label(LanguageID::STAT_ULTRA_CRIT_RATE),
                                   over * NumberConst::ULTRA_CRI_MULTIPLE, over));
  Set(pop->friendshipText, RateLine(Label(LanguageID::COMMON_SUPER_CRIT_FRIENDSHIP),
                                    Stats::GetHeroHyperCritFriendShipRate() * 100));
  Set(pop->hyperCritText,
      RateLine(Label(LanguageID::COMMON_SUPER_CRIT_OPTION), Stats::additionalHyperCrit * 100));
  // Read without a flag for the cap, as no surplus is worked out from this rate.
  Set(pop->totalText,
      RateLine(Label(LanguageID::STAT_HYPER_CRIT_RATE), Total(Stats::GetHeroHyperCriticalRate())));
  pop->ShowAt(position);
  return pop;
}

UI_CLASS(TooltipSuperCriticalPop, Tooltip) {
  BIND_FIELDS(additionalText, friendshipText, masteryText, atkSpeedText, criRateText, damageRedText,
              totalText)
}
UI_CLASS(TooltipUltraCriticalPop, Tooltip) {
  BIND_FIELDS(superCritText, friendshipText, ultraCritText, totalText)
}
UI_CLASS(TooltipHyperCriticalPop, Tooltip) {
  BIND_FIELDS(ultraCritText, friendshipText, hyperCritText, totalText)
}
