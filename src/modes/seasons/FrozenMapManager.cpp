/*
 * Runs the defence of a tower against waves that follow the clock. SetUp places the gates and the
 * tower and registers the monster pools. BeginWave loads a wave's rows, resets the clock and
 * starts SpawnLoop, which lets the clock run once a hero stands. Tick counts down and begins the
 * next wave at zero, so monsters of earlier waves may still be on the field. A wave beyond the
 * last row ends the run in ResultGame.
 */
#include "modes/seasons/FrozenMapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/FrozenTower.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/monsters/MonsterFrozen.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/Utils.h"
#include "ingame/InGameManager.h"

void FrozenMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  for (const auto& at : facts["points"].Items())
    monsterPosList.push_back(AddPlace(object, "Gate", at));
  towerPos = AddPlace(object, "Tower", facts["tower"]);
  frozenTower = CreateFighter<FrozenTower>(
      "FrozenTower", object, towerPos ? towerPos->Position() : glm::vec3(0), kToCamera);
  InGameHpBar::Attach(frozenTower.get(), false);
  // The game is handed a bare pointer here, so OnDestroy has to take it back.
  InGameManager::Instance()->SetFrozenTower(frozenTower.get());
  using enum MonsterPoolObjectType;
  // Place casts a row's id straight to the pool type, so the ids of the wave rows have to match
  // the types registered here.
  for (const auto& [type, size] : {std::pair{monster_frozen_normal, 40},
                                   {monster_frozen_range, 25},
                                   {monster_frozen_speed, 25},
                                   {monster_frozen_boss, 1}})
    AddFighterPool<MonsterFrozen>(type, "Mon_" + std::to_string(ToInt(type)), size);
}

void FrozenMapManager::BeginWave(int wave) {
  waveLv = wave;
  int last = 0;
  // The highest id is the last wave: with ids up to 30, wave 31 ends the run before any data is
  // loaded for it.
  for (const auto& row : SpecDataManager::Instance()->Frozens()) last = std::max(last, row.id);
  if (wave > last) return ResultGame();
  ShowWave(wave);
  frozenData = std::make_shared<FrozenData>(wave);
  leftTime = maxTime = frozenData->WaveTime();
  // Holds Tick's countdown until SpawnLoop has seen a hero, so waiting for one costs no wave time.
  isTimeCheck = false;
  ListUtil::Shuffle(frozenData->monsterDatas);
  bossMonster = nullptr;
  run = {};
  monsterSeq = 0;
  isMapSettingComplete = true;
  StartRoutine(SpawnLoop());
}

Monster* FrozenMapManager::Place(const MonsterData& row, const glm::vec3& place) {
  const bool isBoss = row.cType == CharacterType::BOSS;
  // Normal monsters scatter up to 5 units each way on the ground, or a crowd from one gate would
  // stand in one spot; the boss keeps its exact place.
  const glm::vec3 at =
      isBoss ? place : place + glm::vec3(Random::Range(-5.0f, 5.0f), 0, Random::Range(-5.0f, 5.0f));
  auto* monster = ObjectPoolManager::Instance()
                      ->GetObjectFromPool(static_cast<MonsterPoolObjectType>(row.id), at)
                      ->Get<MonsterFrozen>();
  Admit(monster, row, at, monsterSeq++);
  if (isBoss) bossMonster = monster;
  return monster;
}

// All at game time, as the clock: a paused fight gathers no crowd.
Routine FrozenMapManager::SpawnLoop() {
  const auto heroStands = [] { return HeroStands(); };
  co_await WaitUntil(heroStands);
  isTimeCheck = true;
  // The routine holds the data itself, because rows refers into it and BeginWave replaces
  // frozenData.
  const auto data = frozenData;
  const auto& rows = data->monsterDatas;
  if (data->IsBossStage()) {
    if (!rows.empty()) Place(rows.front(), BossSpawnPos());
    co_return;
  }
  if (monsterPosList.empty()) co_return;
  // The two gaps spread the spawns over the wave less a tenth of a second. With 31 seconds, 10
  // rows and 3 gates, rowGap is 3 and gateGap 0.03, so a row takes 3.09 seconds and the whole wave
  // 30.9.
  const double rowGap = (data->WaveTime() - 1) / double(rows.size());
  const double gateGap = 0.9 / double(rows.size() * monsterPosList.size());
  for (const MonsterData& row : rows) {
    for (const auto& gate : monsterPosList) {
      Place(row, gate->Position());
      co_await WaitSeconds{gateGap};
    }
    co_await WaitSeconds{rowGap};
  }
}

void FrozenMapManager::Tick() {
  if (isFinish || !isMapSettingComplete) return;
  // The run's time also counts while the wave's clock still waits for a hero.
  playTime += Clock::delta;
  if (!isTimeCheck) return;
  leftTime -= Clock::delta;
  if (leftTime >= 0) return;
  leftTime = 0;
  BeginWave(waveLv + 1);
}

float FrozenMapManager::GetStageProgressRate() const {
  return frozenTower ? frozenTower->HpRate() : 1;
}

void FrozenMapManager::DropSpirit(Monster* monster) {
  SeasonMapManager::DropSpirit(monster);
  UpdateForestTowerHp();  // the spirits may have bought levels
}

void FrozenMapManager::UpdateForestTowerHp() {
  if (frozenTower) frozenTower->UpgradeTowerHp();
}

// Pays by the wave now running: a monster left from wave 4 and killed in wave 5 earns what wave 5
// gives.
std::optional<int> FrozenMapManager::SpiritsOf(const Monster& monster) const {
  // It may have come with an earlier wave.
  return monster.GetCharacterType() == CharacterType::BOSS
             ? std::max(frozenData->bossReward, frozenData->metaData->boss_rwd_cnt)
             : std::max(frozenData->normalReward, frozenData->metaData->rwd_cnt);
}

void FrozenMapManager::OnDestroy() {
  if (auto* game = InGameManager::Instance()) game->SetFrozenTower(nullptr);
  SeasonMapManager::OnDestroy();
}

void InGameManager::PlayFrozen(int stageLv) { Play<FrozenMapManager>(stageLv); }
