/*
 * Runs a fight against the clock. SpawnLoop sends wave after wave without an end of its own, while
 * Tick drains lefttime and AddTime refills it. Kills are the score, and they also earn the chests.
 * When the clock falls below zero, Tick sets isFinish and calls ResultRecord, which updates the
 * records, posts the score and shows the result.
 */
#include "modes/challenge/ChallengeTreasureMapManager.h"

#include <algorithm>

#include "battle/monsters/Monster.h"
#include "data/records/progress/ChallengeData.h"
#include "data/spec/LanguageManager.h"
#include "hud/GameUI.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"

namespace {
constexpr int kNextWaveAt = 10;  // monsters left
}  // namespace

ChallengeTreasureMapManager::ChallengeTreasureMapManager()
    : ChallengeMapManager(ChallengeType::TREASURE, 1) {}

Gauges ChallengeTreasureMapManager::GetGauges() const {
  Gauges gauges = ChallengeMapManager::GetGauges();
  gauges.title = Gauges::Say(LanguageID::CHALLENGE_TOWER_TEXT, killCount);
  gauges.label = Gauges::Say(LanguageID::COMMON_REMAIN_TIME, LeftTimeSpan());
  return gauges;
}

void ChallengeTreasureMapManager::Begin() {
  StartRoutine(SpawnLoop());
  isMapSettingComplete = true;
}

Routine ChallengeTreasureMapManager::SpawnLoop() {
  monsters.clear();
  for (;;) {
    int count = 0;
    // Taken by value, so the changed speed doesn't reach the table. The table itself is replaced
    // only after this loop, since the loop pauses in the middle of it.
    for (MonsterData entry : challengeWaveData.monsterDatas) {
      if (entry.cType != CharacterType::NORMAL) continue;
      entry.speed = 2;
      PlaceMonster(entry, RandomPlace(), count++);
      co_await WaitSeconds{0.15};
    }
    // After a wave of 30 the next one comes at 21 kills, with nine left. A wave of fewer than ten
    // doesn't wait at all, because even 0 kills are more than a negative number.
    const auto waveIsThin = [this, count] { return run.kills > count - kNextWaveAt; };
    co_await WaitUntil(waveIsThin);
    // An empty table must not hold the game up.
    co_await NextFrame();
    run.kills = 0;
    challengeWaveData = ChallengeWaveData(kind.type, ++wave);
  }
}

float ChallengeTreasureMapManager::GetStageProgressRate() const {
  return std::min(1.0f, lefttime / NumberConst::CHALLENGE_TREASURE_TIME);
}

void ChallengeTreasureMapManager::AddTime(float time) {
  // Short of the whole: a full clock would count as cleared.
  if (!isFinish) lefttime = std::min(lefttime + time, NumberConst::CHALLENGE_TREASURE_TIME - 0.01f);
}

std::string ChallengeTreasureMapManager::LeftTimeSpan() const {
  // The last Tick leaves the clock slightly below zero, which must not be shown.
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(std::max(0.0f, lefttime)));
}

void ChallengeTreasureMapManager::RewardMonsterKillCoin(Monster* monster) {
  const int every = Data().GetIntConfig(ConfigType::challenge_get_rune_count);
  // Tested before the count goes up, so the first kill earns a chest. With a setting of 50 the
  // chests come at kills 1, 51 and 101; with 0 or less only the first kill earns one, and the
  // modulo is not reached.
  if (every > 0 ? killCount % every == 0 : killCount == 0) ++reward;
  ++killCount;
  if (auto* ui = GameUI::Instance())
    ui->ShowKillCountAddFx(monster->Position(), Random::Range(1, 3));
  QuestManager::ReportQuest(QuestID::SUDDENDEATH_KILL_MINIONS, 1, false, true);
}

void ChallengeTreasureMapManager::Tick() {
  if (isFinish) return;
  accTime += Clock::delta;
  lefttime -= Clock::delta;
  if (lefttime >= 0) return;
  // Set before the result is recorded, so that no later Tick records it again and AddTime can't
  // revive the clock.
  isFinish = true;
  ResultRecord();
}

void ChallengeTreasureMapManager::ResultRecord() {
  // Whole seconds played, added time included. For this mode bQuest keeps the longest survival,
  // not the kills.
  const int survived = static_cast<int>(accTime);
  const bool isNewRecord = killCount > challengeData->GetRecord();
  if (isNewRecord) challengeData->AddRecord(killCount);
  challengeData->bestRecord = std::max<int64_t>(challengeData->bestRecord, killCount);
  challengeData->bestReward = std::max(challengeData->bestReward, reward);
  challengeData->bQuest = std::max(challengeData->bQuest, survived);
  QuestManager::ReportQuest(QuestID::SUDDENDEATH_SERVIVE_TIME, survived, false, true);
  // The result shows at least one chest, even for a run without a kill, while bestReward above
  // keeps the true count.
  PostResult(killCount, [kills = killCount, chests = std::max(1, reward), isNewRecord](int rank) {
    ChallengeTreasureResultPop::ShowPop(kills, chests, isNewRecord, rank, [](bool) { GoHome(); });
    MissionManager::ReportMission(GuideMissionType::TRY_CHALLENGE_TREASURE, 1);
  });
}
