/*
 * Works out what the user's bonuses make of coins, experience, drops and rebirth stones. The rate
 * functions add bonuses from masteries, runes, VIP, friendship and skins to a base of 1, so
 * bonuses add up instead of multiplying. Exp and Stones apply rates to an amount and then add the
 * running promotions.
 */
#include "rules/Gains.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Rounding.h"
#include "rules/PromotionManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

// Resting swaps the VIP gold rate for the rest bonuses. The in-game masteries, friendship and skin
// bonuses count in both cases.
float Gains::CoinRate(bool isResting) {
  const auto& vip = Data().GetCurVipData();
  const float rest = Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_coinIdle) +
                     Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_coinIdle) +
                     vip.rest_bonus_rate;
  return 1 + (isResting ? rest : vip.gold_rate) +
         Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_coinInGame) +
         Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_coinInGame) +
         Data().GetHeroesFriendshipStat(StatKey::gold) + StatCalculator::GetSkinBonusCoinPer();
}

float Gains::ExpRate() {
  return 1 + Data().GetMasteryStatByID(MasteryID::mastery_rogue_3_steelLegend) +
         Data().GetRuneStatByID(RuneID::all_wisdom) + Data().GetCurVipData().exp_rate +
         Data().GetHeroesFriendshipStat(StatKey::exp) + StatCalculator::GetSkinBonusExpPer();
}

float Gains::DropRate() {
  return 1 + Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_itemDrop) +
         Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_itemDrop) +
         Data().GetHeroesFriendshipStat(StatKey::equip_drop) +
         StatCalculator::GetSkinBonusEssencePer();
}

int64_t Gains::Exp(int64_t exp) {
  // The steps build on each other: 100 exp at a rate of 1.5 is 150, doubled 300, and a boost of
  // 0.25 adds 75 for 375 in all. The boost is rounded up, and without a PromotionManager it is 0.
  int64_t gain = RoundToLong(ExpRate() * static_cast<float>(exp));
  if (Data().IsDoubleExp()) gain *= 2;
  const auto* boosts = PromotionManager::Instance();
  const float boost = boosts ? boosts->ExpPromotion() : 0;
  return gain + static_cast<int64_t>(std::ceil(boost * static_cast<float>(gain)));
}

int64_t Gains::Stones(int64_t stones) {
  const float rate = Data().GetMasteryStatByID(MasteryID::mastery_wizard_1_rebirthRwd) +
                     Data().GetMasteryStatByID(MasteryID::mastery_wizard_2_rebirthRwd) +
                     Data().GetHeroesFriendshipStat(StatKey::rebirth) +
                     Data().GetCurVipData().rebirth_stone;
  const auto* boosts = PromotionManager::Instance();
  // Raised before the lambda copies the value, so both later shares build on the new amount but
  // not on each other. 100 stones at a rate of 0.5 become 150; a skin bonus of 0.1 adds 15 and a
  // missing promotion still adds the minimum of 1, giving 166.
  stones += std::max<int64_t>(1, static_cast<int64_t>(rate * static_cast<float>(stones)));
  const auto share = [stones](float part) {
    return std::max<int64_t>(1, RoundToLong(part * static_cast<float>(stones)));
  };
  return stones + share(StatCalculator::GetSkinBonusStonePer()) +
         share(boosts ? boosts->StonePromotion() : 0);
}
