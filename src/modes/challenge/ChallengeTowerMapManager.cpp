/*
 * Runs one floor of an endless climb. Begin notes the floor as reached, shuffles its monsters and
 * starts SpawnLoop, which lets the normal ones in by rows and brings the boss when they are dead.
 * Kills and damage both lead back to GetScore, so score follows the fight. From there a floor ends
 * in one of two ways: cleared, the hero walks off and the next floor is played as a new map; lost
 * or left, EndGame settles records and shows the result. isFinish keeps the two apart.
 */
#include "modes/challenge/ChallengeTowerMapManager.h"

#include <algorithm>

#include "battle/hero/Hero.h"
#include "battle/hero/HeroSpawn.h"
#include "battle/monsters/Monster.h"
#include "data/records/progress/ChallengeData.h"
#include "engine/math/Rounding.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"
#include "ingame/InGameManager.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kRows = 3;

int BestFloor() { return Data().GetChallengeDataByType(ChallengeType::TOWER)->bestT; }

}  // namespace

// What was climbed once isn't climbed again.
ChallengeTowerMapManager::ChallengeTowerMapManager(int floor)
    : ChallengeMapManager(ChallengeType::TOWER, std::max(floor, BestFloor())),
      stage(std::max(floor, BestFloor())) {}

Gauges ChallengeTowerMapManager::GetGauges() const {
  Gauges gauges = ChallengeMapManager::GetGauges();
  gauges.title = Gauges::Say(LanguageID::COMMON_FLOOR_NUM, stage) + "  <size=22>" +
                 Gauges::Say(LanguageID::CHALLENGE_TOWER_TEXT, StringUtil::Grouped(score)) +
                 "</size>";
  return gauges;
}

void ChallengeTowerMapManager::Begin() {
  // Entering a floor is enough to keep it, and it is saved before the fight. The constructor
  // starts no lower than this value, so a lost run comes back to the same floor.
  if (challengeData->bestT < stage) {
    challengeData->bestT = stage;
    Data().SaveData(DataType::Challenge);
  }
  score = GetScore();
  // Must come before SpawnLoop, which keeps pointers into this vector.
  ListUtil::Shuffle(challengeWaveData.monsterDatas);
  run.target = static_cast<int>(challengeWaveData.monsterDatas.size());
  StartRoutine(SpawnLoop());
  StartRoutine(MoveFirstAction());
}

// Floor 12 with 34 kills and a quarter of the boss left gives 12,000,000 + 340,000 + 7,500 =
// 12,347,500.
int64_t ChallengeTowerMapManager::GetScore() {
  // Until a boss stands, bossRate keeps its 1 and the damage part is 0. The test on the maximum
  // also prevents a division by zero.
  if (bossMonster && bossMonster->GetMaxHP() > 0)
    bossRate = NumberUtil::BigIntDivideByFloat(bossMonster->GetCurHP(), bossMonster->GetMaxHP());
  const int damage = RoundToInt(NumberUtil::RoundFloat(1 - bossRate, 4) * 10000);
  // A hundred kills push the floor a digit further up.
  const int64_t place = kill < 100 ? 1000000 : 10000000;
  // A dead boss would give 10000, which is worth a whole kill, so the damage stops at 9999.
  return stage * place + int64_t{kill} * 10000 + std::clamp(damage, 0, 9999);
}

Routine ChallengeTowerMapManager::SpawnLoop() {
  monsters.clear();
  // Pointers into challengeWaveData, so its list must not be changed or reordered while this
  // routine runs.
  std::vector<const MonsterData*> normal;
  const MonsterData* boss = nullptr;
  for (const MonsterData& entry : challengeWaveData.monsterDatas) {
    if (entry.cType == CharacterType::NORMAL) normal.push_back(&entry);
    if (entry.cType == CharacterType::BOSS && !boss) boss = &entry;
  }
  const int count = static_cast<int>(normal.size());
  // With 30 normal monsters a row is 10: the loop waits after placing numbers 10 and 20, until as
  // many are dead, and then moves the front a third of the field on. A single monster rounds to a
  // row of 0, which the test below keeps out of the modulo.
  const int rowSize = RoundToInt(float(count) / kRows);
  const float gap = (maxZ - minZ) / kRows;
  float front = minZ + 5;
  for (int i = 0; i < count; ++i) {
    const glm::vec3 place{Random::Range(minX, maxX), 0, Random::Range(front, front + gap)};
    PlaceMonster(*normal[size_t(i)], place, i);
    if (i > 0 && rowSize > 0 && i % rowSize == 0) {
      const auto rowIsDead = [this, i] { return run.kills >= i; };
      co_await WaitUntil(rowIsDead);
      front += gap;
    }
    co_await NextFrame();
  }
  const auto allAreDead = [this, count] { return run.kills >= count; };
  co_await WaitUntil(allAreDead);
  if (!boss) co_return;
  // A copy, so that the immunities stay with this boss and don't get into the wave data.
  MonsterData entry = *boss;
  entry.immuneSlow = entry.immuneKnockback = entry.immuneSturn = entry.immunePoison =
      entry.immuneCurse = entry.immuneFear = true;
  run.untilRage = entry.rageTime;
  bossMonster = PlaceMonster(entry, BossPlace(), 0);
}

void ChallengeTowerMapManager::RewardMonsterKillCoin(Monster*) {
  ++kill;
  score = GetScore();
  QuestManager::ReportQuest(QuestID::TOWER_KILL_MINIONS, 1, false, true);
}

void ChallengeTowerMapManager::ClearMonsterAction() {
  if (isFinish) return;
  if (auto& hero = InGameManager::Instance()->hero) hero->StopAllActions();
  StartRoutine(MoveLastAction());
  Data().SaveData(DataType::Challenge);
}

Routine ChallengeTowerMapManager::MoveLastAction() {
  auto* pools = ObjectPoolManager::Instance();
  GameObject* portal =
      pools && endPositionCenter
          ? pools->GetObjectFromPool(PoolObjectType::game_show_hero, endPositionCenter->Position())
          : nullptr;
  if (portal) portal->Get<HeroSpawn>()->Init(mode.name, 1, false);
  co_await WalkHero(endPositionCenter);
  // Asked again because EndGame may have run during the walk, and its result must not be replaced
  // by a new floor.
  if (!isFinish) InGameManager::Instance()->MoveToChallengeStage(stage + 1);
}

void ChallengeTowerMapManager::EndGame() {
  // Sets the flag and reads its old value in one step, so a second call can't add the record or
  // post the score again.
  if (std::exchange(isFinish, true)) return;
  score = GetScore();
  QuestManager::ReportQuest(QuestID::TOWER_CLIMB_UPTO, stage, false, true);
  // Compared before AddRecord, or the run would be measured against itself.
  const bool isNewRecord = score > challengeData->GetRecord();
  if (isNewRecord) challengeData->AddRecord(score);
  challengeData->bestRecord = std::max(challengeData->bestRecord, score);
  challengeData->bestReward = std::max(challengeData->bestReward, stage);
  challengeData->bQuest = std::max(challengeData->bQuest, kill);
  // The callback holds copies and not this map, since the answer with the rank comes later.
  PostResult(score, [data = challengeData, total = score, floor = stage, isNewRecord](int rank) {
    ChallengeTowerResultPop::ShowPop(total, floor, isNewRecord, rank, [data](bool) {
      data->canItem = true;
      GoHome();
    });
    MissionManager::ReportMission(GuideMissionType::TRY_CHALLENGE_TOWER, 1);
  });
}

void InGameManager::MoveToChallengeStage(int stage) { Play<ChallengeTowerMapManager>(stage); }
