/*
 * Works out what a rebirth pays without playing the stages. GetRebirthReward turns part of the
 * killed monsters into a budget and walks from the given stage upward, paying experience, coins,
 * essence drops or boss chests until the budget is used up. The drops are gathered in heaps and
 * join the chests in one reward list, and promotions are added to the totals last. It is const and
 * returns the result, so handing out the goods is left to the caller.
 */
#include <algorithm>
#include <map>

#include "data/records/progress/RebirthReward.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/NumberUtil.h"
#include "rules/Gains.h"
#include "rules/PromotionManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kBossChest = 80401;
constexpr float kBudgetRate = 0.15f;

// Linear growth: a rate of 0.1 on a base of 200 over 3 stages gives 60.
int64_t Growth(float rate, int64_t base, int stages) {
  return RoundToLong(rate * static_cast<float>(base) * static_cast<float>(stages));
}

// Past the last row, that one goes on being used.
template <class Row, class Fits>
const Row* RowAt(const std::vector<Row>& rows, int stage, Fits fits) {
  // stage_min is included and stage_max is not: a row from 10 to 20 covers 10 to 19. When no
  // fitting row covers the stage, the last one in table order that starts at or before it is
  // taken. Null means that none starts early enough.
  const Row* last = nullptr;
  for (const Row& row : rows) {
    if (!fits(row) || row.stage_min > stage) continue;
    if (stage < row.stage_max) return &row;
    last = &row;
  }
  return last;
}

// A visible item of a drawn grade.
const EquipmentNewMetaData* DrawItem() {
  // The grade is drawn first, then one of its items with equal chances. A grade without visible
  // items gives null, which Draw skips.
  const int grade = RewardManager::PickNormalEquipment();
  std::vector<const EquipmentNewMetaData*> rows;
  for (const auto& row : SpecDataManager::Instance()->EquipmentNews())
    if (row.grade == grade && row.visible == "Y") rows.push_back(&row);
  return rows.empty() ? nullptr : Quarnel::Utils::RandomPick(rows);
}

// Items that a rebirth yields, equal ones in one heap.
struct Drops {
  // The pointers lead into the spec table, so the same address means the same item. Copied rows
  // would never fall into one heap.
  std::vector<std::pair<const EquipmentNewMetaData*, int64_t>> heaps;

  void Draw(int64_t amount) {
    const auto* row = DrawItem();
    if (!row) return;
    const auto found = std::ranges::find(heaps, row, [](const auto& heap) { return heap.first; });
    if (found == heaps.end())
      heaps.push_back({row, amount});
    else
      found->second += amount;
  }

  void AddTo(RewardList& rewards) const {
    for (const auto& [row, amount] : heaps) {
      auto item = std::make_shared<EquipmentData>(row);
      for (const auto& level : SpecDataManager::Instance()->EquipExps())
        if (level.lv == 1) item->exp = level.last;
      item->isNew = true;
      // The reward type is the number of EQUIP plus the grade, so the types after EQUIP must stay
      // in the order of the grades.
      const auto type = static_cast<RewardType>(ToInt(RewardType::EQUIP) + row->grade);
      auto reward = std::make_shared<RewardData>(type, row->id, amount);
      reward->equipment = std::move(item);
      rewards.push_back(std::move(reward));
    }
  }
};

}  // namespace

RebirthReward DataManager::GetRebirthReward(int rebirthStage) const {
  const auto& spec = *SpecDataManager::Instance();
  const MembershipMetaData& vip = GetCurVipData();
  const float essenceBonus = 1 + GetMasteryStatByID(MasteryID::mastery_rogue_1_itemDrop) +
                             GetMasteryStatByID(MasteryID::mastery_rogue_2_itemDrop) +
                             StatCalculator::possessedSkinEssenceRateBonus;
  const float expRate = Gains::ExpRate();
  const float coinRate = 1 + GetMasteryStatByID(MasteryID::mastery_rogue_1_coinInGame) +
                         GetMasteryStatByID(MasteryID::mastery_rogue_2_coinInGame) + vip.gold_rate +
                         GetHeroesFriendshipStat(StatKey::gold);

  RebirthReward result;
  RewardList rewards;
  Drops drops;

  int stage = rebirthStage;
  // 200 killed monsters give a budget of 30.
  int budget = RoundToInt(static_cast<float>(CurrentKillMonsterCount()) * kBudgetRate);
  // The last stage is paid in full even if it overdraws the budget: with 30 to spend and 20
  // monsters a stage, two stages are paid.
  while (budget > 0) {
    const auto* row = RowAt(spec.Stages(), stage, [](const auto&) { return true; });
    const auto waves = spec.GetWaveData(stage);
    // One normal monster in the waves makes it a normal stage, and so does having no waves at all.
    const bool isBoss =
        !waves.empty() && std::none_of(waves.begin(), waves.end(), [](const auto* wave) {
          return wave->cType == CharacterType::NORMAL;
        });
    const auto* pay = RowAt(spec.StageDrop(), stage, [&](const auto& candidate) {
      return candidate.cType == (isBoss ? CharacterType::BOSS : CharacterType::NORMAL);
    });
    // The number of monsters rises every five stages: with 10 at first and an increase of 2, stage
    // 23 has 10 + 2 * 4 = 18.
    const int count = row ? row->target_spawn_cnt + row->spawn_increase_cnt * (stage / 5) : 0;
    // A count below 1 would never use up the budget, and the loop would not end. What was gathered
    // so far is still paid.
    if (count < 1 || !pay) {
      LogError("the tables don't say what stage " + std::to_string(stage) + " pays");
      break;
    }

    const int grown = stage - pay->stage_min;
    const int64_t exp = pay->exp + Growth(pay->exp_inc, pay->exp, grown);
    if (isBoss) {
      const auto chest = RewardManager::OpenChest(kBossChest, 1, false, true, 0, false);
      rewards.insert(rewards.end(), chest.begin(), chest.end());
      result.exp += exp;
    } else {
      // Boss stages pay their experience plain; the rate and the doubling apply to normal ones.
      result.exp += RoundToLong(expRate * static_cast<float>(exp)) * (IsDoubleExp() ? 2 : 1);
      const int64_t essence = pay->essence + Growth(pay->essence_inc, pay->essence, grown);
      const float chance =
          essenceBonus *
          (pay->essence_drop +
           std::nearbyint(pay->essence_drop_inc * pay->essence_drop * static_cast<float>(grown)));
      // Each monster rolls on its own, and each hit puts the stage's whole essence amount on one
      // drawn item.
      for (int monster = 0; monster < count; ++monster)
        if (Random::Value() < chance && essence >= 1) drops.Draw(essence);
    }
    const BigInteger coin = pay->coin + NumberUtil::BigIntMultiply(
                                            pay->coin, pay->coin_inc * float(std::max(0, grown)));
    result.coin += NumberUtil::BigIntMultiply(coin, coinRate) * (IsDoubleCoin() ? 2 : 1);
    ++stage;
    budget -= count;
  }
  // The stage after the last paid one, counted from the start; 0 when the budget was empty.
  result.jumpStage = stage - rebirthStage;

  // These single items come on top, even when no stage was paid.
  for (int draws = Random::Range(15, 20); draws > 0; --draws) drops.Draw(1);
  drops.AddTo(rewards);
  // Has to run before the list is moved into the result, and sees the chests' contents as well as
  // the drops.
  RewardManager::EquipmentRewardToExtract(rewards);
  result.equipList = std::move(rewards);

  if (const auto* promotions = PromotionManager::Instance()) {
    // Taken from the finished total and rounded up: 101 experience at 0.5 gains 51 and becomes
    // 152.
    result.exp += ToInt64(std::ceil(promotions->expPromotion * static_cast<float>(result.exp)));
    result.coin += NumberUtil::BigIntMultiply(result.coin, promotions->coinPromotion);
  }
  return result;
}
