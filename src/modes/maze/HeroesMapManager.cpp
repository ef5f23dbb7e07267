/*
 * Runs one fight in the maze from the first monster to the way home. Begin starts SpawnLoop, which
 * places the ordinary monsters in batches, waits on the kill count and then brings the boss and
 * its companions. Meanwhile Tick runs the clock down. Both outcomes meet in EndGame, which acts
 * once: a loss goes straight home, a win records the level and pays through MazeResultPop, which
 * goes home when it closes.
 */
#include "modes/maze/HeroesMapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/monsters/Monster.h"
#include "data/records/HeroesData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/math/Rounding.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "ingame/InGameManager.h"
#include "modes/maze/MazeResultPop.h"
#include "rules/store/DataManager.h"

HeroesMapManager::HeroesMapManager(int level)
    : mapLv(level),
      heroesMazeData(level),
      lefttime(static_cast<float>(NumberConst::MAZE_TIME + level)) {
  mode = {.name = "Maze",
          .map = "Maze",
          .bundle = AssetBundleType::MAZE,
          .music = SoundBGM::bgm_labyrinth_normal};
}

void HeroesMapManager::Begin() {
  run.target = static_cast<int>(heroesMazeData.monsterDatas.size());
  StartRoutine(SpawnLoop());
  isMapSettingComplete = true;
}

// The clock starts at MAZE_TIME + level, so at level 30 the time bar is cut to 1 and stays full
// for the first 30 seconds.
Gauges HeroesMapManager::GetGauges() const {
  return {.title = Gauges::Say(LanguageID::COMMON_FLOOR_NUM, mapLv),
          .part = 1 - GetStageProgressRate(),
          .timePart = std::min(1.0f, lefttime / NumberConst::MAZE_TIME),
          .time = Gauges::Say(LanguageID::COMMON_REMAIN_TIME, LeftTimeSpan()),
          .askExit = LanguageID::MSG_ASK_EXIT_CHALLENGE};
}

Routine HeroesMapManager::SpawnLoop() {
  monsters.clear();
  // The boss comes last in the list.
  const auto& entries = heroesMazeData.monsterDatas;
  const int count = static_cast<int>(entries.size()) - 1;
  // With 20 ordinary monsters a batch is 7: the loop stops at i = 7 and i = 14, when 8 and 15 have
  // been placed, until 7 and 14 are dead. A single monster gives batch 0, which the check below
  // keeps out of the modulo.
  const int batch = RoundToInt(count / 3.0);
  for (int i = 0; i < count; ++i) {
    PlaceMonster(entries[size_t(i)], RandomPlace(), i);
    const auto batchIsDead = [this, i] { return run.kills >= i; };
    if (i > 0 && batch > 0 && i % batch == 0) co_await WaitUntil(batchIsDead);
    co_await WaitSeconds{0.1};
  }
  const auto allAreDead = [this, count] { return run.kills >= count; };
  co_await WaitUntil(allAreDead);
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(SoundBGM::bgm_labyrinth_boss);
  // Placed before the companions, since each of them is given the boss.
  bossMonster = PlaceMonster(entries.back(), BossPlace(), 0);
  SpawnCompanions();
}

void HeroesMapManager::SpawnCompanions() {
  const auto& row = *heroesMazeData.mazeMetaData;
  const auto known = Data().Heroes();
  const glm::vec3 beside =
      object->Position() - 5.0f * Unit(object->Rotation() * glm::vec3(1, 0, 0));
  for (const int id : {row.h_1_id, row.h_2_id, row.h_3_id, row.h_4_id, row.h_5_id})
    for (const auto& companion : known) {
      // An id of 0 is an empty slot, and a companion the player hasn't got at enhance 1 or more
      // stays away.
      if (id == 0 || companion->id != id || companion->enhance < 1) continue;
      const glm::vec3 place = beside + glm::vec3(Random::Range(-4, 4), 0, Random::Range(-4, 4));
      // With a cooldown of its own: the player may have the same one beside him.
      CreateHeroes(id, SpawnTransform(), place)
          ->InitHeroData(bossMonster.get(), std::make_shared<HeroesData>(*companion));
    }
}

std::string HeroesMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(std::max(0.0f, lefttime)));
}

void HeroesMapManager::Tick() {
  // With progress full the clock stops, so it can't turn a won fight into a loss before
  // EndGame(true) comes.
  if (isFinish || GetStageProgressRate() >= 1) return;
  lefttime -= Clock::delta;
  if (lefttime < 0) EndGame(false);
}

void HeroesMapManager::ClearMonsterAction() {
  isMapSettingComplete = false;
  EndGame(true);
}

void HeroesMapManager::EndGame(bool isClear) {
  if (std::exchange(isFinish, true)) return;
  if (!isClear) return GoHome();
  // A replay of a lower level must not lower the record.
  Data().user->mazeS2 = std::max(Data().user->mazeS2, mapLv);
  Data().SaveData(DataType::User);
  MazeResultPop::ShowPop(heroesMazeData.mazeMetaData, 1, [](bool) { GoHome(); });
}

void HeroesMapManager::GoHome() {
  // Leave the map first, then drop the bundle it was loaded from.
  InGameManager::Instance()->MoveToLastStage();
  if (auto* bundles = AssetBundleManager::Instance()) bundles->UnLoadAsset(AssetBundleType::MAZE);
}

void InGameManager::PlayMaze(const HeroesMazeMetaData* metaData) {
  Play<HeroesMapManager>(metaData->id);
}
