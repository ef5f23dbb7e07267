/*
 * Runs a timed fight in which damage fills one gauge after another. AddDamage moves the hits into
 * the gauge and raises rewardCount with each one filled, which in turn sets the size of the next.
 * Tick counts the time down once the hero has walked in, then closes the fight and has
 * ResultRecord turn count and gauge into a score, store it and post it.
 */
#include "modes/challenge/ChallengeBossMapManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/Fighters.h"
#include "battle/monsters/MonsterGem.h"
#include "data/records/progress/ChallengeData.h"
#include "data/spec/LanguageManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/NumberUtil.h"
#include "hud/GameUI.h"
#include "modes/minigames/MineJackpotResultPop.h"
#include "network/NetworkManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"

namespace {
constexpr int kMostGaugesAHit = 11;
}  // namespace

ChallengeBossMapManager::ChallengeBossMapManager() : ChallengeMapManager(ChallengeType::BOSS, 0) {}

Gauges ChallengeBossMapManager::GetGauges() const {
  Gauges gauges = ChallengeMapManager::GetGauges();
  gauges.timePart = GetStageProgressRate();
  gauges.time = Gauges::Say(LanguageID::COMMON_REMAIN_TIME, LeftTimeSpan());
  gauges.speed = 2.5f;
  gauges.part = GetDamageProgressRate();
  gauges.label = Gauges::Say(LanguageID::CHALLENGE_ALL_DAMAGE_TEXT,
                             StringUtil::BigIntToShortString(damageAmount));
  // Ever brighter, then in the next colour.
  const int n = std::min(checkDamageResetCount / 5, 149);
  // n goes up by one every five gauges, and each colour lasts 30 steps. A count of 50 gives n = 10
  // and strength 1.2, so v is 1 and third 0.4; a count of 150 gives n = 30 and starts the second
  // colour at 0.2. The limit of 149 keeps n / 30 within the five colours.
  const float strength = float(n % 30) * 0.1f + 0.2f;
  const float v = std::min(strength, 1.0f), third = std::min(strength / 3, 1.0f);
  const Color colors[] = {
      {0, v, v, 1}, {v, v, 0, 1}, {v, third, 0, 1}, {v, 0, 0, 1}, {third, 0, v, 1}};
  gauges.color = colors[n / 30];
  return gauges;
}

void ChallengeBossMapManager::Begin() {
  StartRoutine(MoveFirstAction());
  for (const MonsterData& entry : challengeWaveData.monsterDatas) {
    if (entry.cType != CharacterType::BOSS) continue;
    auto* gem = CreateFighter<MonsterGem>("Mon_" + std::to_string(entry.id), SpawnTransform(),
                                          BossSpawnPos());
    // The fighter gets its own copy, so the speed and health set below don't change the wave's
    // entry.
    gem->InitData(std::make_shared<MonsterData>(entry), BossSpawnPos(), 0);
    gem->data->speed = 0;
    gem->data->curHp = NumberConst::CHALLENGE_BOSS_BASE_DMG;
    bossMonster = gem;
    monsters.push_back(gem);
    break;
  }
}

BigInteger ChallengeBossMapManager::TargetRewardScore() const {
  const double count = rewardCount;
  const double amount = Data().GetFloatGameConfig(ConfigType::challenge_stone_amount, 0);
  const double value = Data().GetFloatGameConfig(ConfigType::challenge_stone_value, 0);
  // With value 1.5, amount 2 and the third gauge this is 1.5^3 = 3.375, cut to 3, times 9 base
  // damages. The limit keeps an infinite power out of BigInteger.
  const double grown = std::min(std::pow(value, count), std::numeric_limits<double>::max());
  return BigInteger(ToInt32(std::pow(count, amount) * NumberConst::CHALLENGE_BOSS_BASE_DMG)) *
         BigInteger(std::trunc(grown));
}

float ChallengeBossMapManager::GetStageProgressRate() const {
  return std::min(1.0f, lefttime / NumberConst::CHALLENGE_BOSS_TIME);
}

float ChallengeBossMapManager::GetDamageProgressRate() const {
  const BigInteger target = TargetRewardScore();
  // A target of 0 would otherwise be a divisor.
  return target > 0 ? std::min(1.0f, NumberUtil::BigIntDivideByFloat(checkDamage, target)) : 0;
}

std::string ChallengeBossMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(std::max(0.0f, lefttime)));
}

void ChallengeBossMapManager::AddDamage(const BigInteger& damage, const MonsterData*) {
  if (isFinish) return;
  checkDamage += damage;
  BigInteger counted = damage, bonus = 0;
  // The target is asked for anew each time, as it depends on rewardCount. A gauge that is exactly
  // full stays so until the next damage.
  for (int filled = 1; checkDamage > TargetRewardScore(); ++filled) {
    checkDamage -= TargetRewardScore();
    ++checkDamageResetCount;
    ++rewardCount;
    const BigInteger next = TargetRewardScore();
    if (bossMonster) bossMonster->data->curHp = next;
    // What one hit can win has an end; the rest of it is lost.
    if (filled == kMostGaugesAHit) {
      // At the eleventh gauge the total grows by the targets of the second to the eleventh, not by
      // the whole hit.
      checkDamage = 0;
      counted = bonus;
      break;
    }
    bonus += next;
  }
  damageAmount += counted;
}

void ChallengeBossMapManager::Tick() {
  if (isFinish || !isMapSettingComplete) return;
  lefttime -= Clock::delta;
  if (lefttime >= 0) return;
  // Set before the result is recorded, so that later hits and ticks return at once and the run is
  // posted once.
  isFinish = true;
  ResultRecord();
}

void ChallengeBossMapManager::ResultRecord() {
  const float filled = NumberUtil::RoundFloat(GetDamageProgressRate(), 4);
  // Chests and gauge in one number: count 3 with 42.5% filled gives 34250. A full gauge stops at
  // 9999, or it would read as one more chest.
  const int64_t record = int64_t{rewardCount} * 10000 + std::min(9999, RoundToInt(filled * 10000));
  challengeData->bestRecord = std::max(challengeData->bestRecord, record);
  challengeData->AddRecord(record);
  challengeData->bestReward = std::max(challengeData->bestReward, rewardCount);
  QuestManager::ReportQuest(QuestID::BOSS_DEAL_HEAVY, record, false, true);
  // Posts what GetRecord makes of the day's runs, not this run alone. The count is copied, as the
  // map may be gone when the rank comes.
  PostResult(challengeData->GetRecord(), [count = std::max(1, rewardCount)](int rank) {
    QuestManager::ReportQuest(QuestID::BOSS_ATTACK_FREQUENCY, count, false, true);
    NetworkManager::Instance()->AddJackpotAcc("MINE", MineJackpotResultPop::ShareOf(count));
    MineJackpotResultPop::ShowPop(rank, count, [](bool) { GoHome(); });
    MissionManager::ReportMission(GuideMissionType::TRY_CHALLENGE_BOSS, 1);
  });
}
