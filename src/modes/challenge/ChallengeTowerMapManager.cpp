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
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"

namespace {
constexpr int kChest = 80102, kRows = 3;
}

void ChallengeTowerMapManager::Init(ChallengeType type, int floor) {
  Begin(type, kChest);
  if (challengeData->bestT < floor) {
    challengeData->bestT = floor;
    Data().SaveData(DataType::Challenge);
  }
  stage = std::max(1, challengeData->bestT);
  score = GetScore();
  if (auto* ui = GameUI::Instance()) {
    ui->ChangeChestCount(stage);
    ui->PlayChestFx(kChest);
  }
  challengeWaveData = std::make_shared<ChallengeWaveData>(type, stage);
  ListUtil::Shuffle(challengeWaveData->monsterDatas);
  StartRoutine(SpawnLoop());
  StartRoutine(MoveFirstAction());
}

float ChallengeTowerMapManager::GetStageProgressRate() const {
  if (!challengeWaveData || challengeWaveData->monsterDatas.empty()) return 0;
  return std::min(1.0f, float(killMonsterCount) / float(challengeWaveData->monsterDatas.size()));
}

int64_t ChallengeTowerMapManager::GetScore() {
  if (bossMonster && bossMonster->GetMaxHP() > 0)
    bossRate = NumberUtil::BigIntDivideByFloat(bossMonster->GetCurHP(), bossMonster->GetMaxHP());
  const int damage = RoundToInt(NumberUtil::RoundFloat(1 - bossRate, 4) * 10000);
  // A hundred kills push the floor a digit further up.
  const int64_t place = kill < 100 ? 1000000 : 10000000;
  return stage * place + int64_t{kill} * 10000 + std::clamp(damage, 0, 9999);
}

Routine ChallengeTowerMapManager::SpawnLoop() {
  monsters.clear();
  std::vector<const MonsterData*> normal;
  const MonsterData* boss = nullptr;
  for (const MonsterData& entry : challengeWaveData->monsterDatas) {
    if (entry.cType == CharacterType::NORMAL) normal.push_back(&entry);
    if (entry.cType == CharacterType::BOSS && !boss) boss = &entry;
  }
  const int count = static_cast<int>(normal.size());
  const int rowSize = RoundToInt(float(count) / kRows);
  const float gap = (maxZ - minZ) / kRows;
  float front = minZ + 5;
  for (int i = 0; i < count; ++i) {
    const glm::vec3 place{Random::Range(minX, maxX), 0, Random::Range(front, front + gap)};
    PlaceMonster(*normal[size_t(i)], place, i);
    if (i > 0 && rowSize > 0 && i % rowSize == 0) {
      const auto rowIsDead = [this, i] { return killMonsterCount >= i; };
      co_await WaitUntil(rowIsDead);
      front += gap;
    }
    co_await NextFrame();
  }
  const auto allAreDead = [this, count] { return killMonsterCount >= count; };
  co_await WaitUntil(allAreDead);
  if (!boss) co_return;
  MonsterData entry = *boss;
  entry.immuneSlow = entry.immuneKnockback = entry.immuneSturn = entry.immunePoison =
      entry.immuneCurse = entry.immuneFear = true;
  leftBossTime = entry.rageTime;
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
  auto* game = InGameManager::Instance();
  auto* pools = ObjectPoolManager::Instance();
  GameObject* portal =
      pools && endPositionCenter
          ? pools->GetObjectFromPool(PoolObjectType::game_show_hero, endPositionCenter->Position())
          : nullptr;
  if (portal) portal->Get<HeroSpawn>()->Init(game->gameType, 1, false);
  const Ref<Hero> hero = game->hero;
  while (hero && endPositionCenter && hero->ForceMoveToTarget(endPositionCenter.get(), false))
    co_await WaitEndOfFrame{};
  if (!isFinish) game->MoveToChallengeStage(++stage);
}

void ChallengeTowerMapManager::EndGame() {
  if (std::exchange(isFinish, true)) return;
  score = GetScore();
  QuestManager::ReportQuest(QuestID::TOWER_CLIMB_UPTO, stage, false, true);
  const bool isNewRecord = score > challengeData->GetRecord();
  if (isNewRecord) challengeData->AddRecord(score);
  challengeData->bestRecord = std::max(challengeData->bestRecord, score);
  challengeData->bestReward = std::max(challengeData->bestReward, stage);
  challengeData->bQuest = std::max(challengeData->bQuest, kill);
  PostResult(score, [data = challengeData, total = score, floor = stage, isNewRecord](int rank) {
    ChallengeTowerResultPop::ShowPop(total, floor, isNewRecord, rank, [data](bool) {
      data->canItem = true;
      GoHome();
    });
    MissionManager::ReportMission(GuideMissionType::TRY_CHALLENGE_TOWER, 1);
  });
}
