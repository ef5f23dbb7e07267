/*
 * Runs the forest as one long path along x, on which each wave places its monsters further ahead
 * and ends with a giant. BeginWave resets the wave's counters, tops up the shared clock and starts
 * the spawn routine, which waits for the normal kills before it brings the giant. Tick runs the
 * clock and moves the ground after the hero. The giant's fall locks the clock until the next
 * BeginWave.
 */
#include "modes/seasons/ForestMapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/effects/CameraManager.h"
#include "battle/hero/Hero.h"
#include "battle/hero/HeroFollower.h"
#include "battle/monsters/MonsterForestBoss.h"
#include "engine/render/Model.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"
#include "ingame/InGameManager.h"

namespace {

constexpr int kGap = 30, kStep = 7, kBossGap = 50;
constexpr float kHalfWidth = 7;

void PlayMusic(SoundBGM music) {
  if (auto* sounds = SoundManager::Instance(); sounds && sounds->CheckSoundOnPopUp())
    sounds->PlayBGM(music);
}

}  // namespace

ForestMapManager::ForestMapManager(int wave) : SeasonMapManager(GameType::Forest, wave) {
  mode.isMarch = true;
}

void ForestMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  mapObject = model;
  // The map's own facts may set the length after which the ground repeats; without it the default
  // stays.
  period = float(facts["period"].Double(period));
  // The next piece of the way, for whoever looks ahead.
  if (model) Instantiate("maps/Forest", model)->SetLocalPosition({period, 0, 0});
}

void ForestMapManager::BeginWave(int waveLv) {
  ShowWave(waveLv);
  if (!lights.empty())
    InGameManager::Instance()->ChangePinLightColor(
        lights[size_t(std::max(0, waveLv - 1)) % lights.size()].color);
  forestData = std::make_shared<ForestData>(waveLv);
  const float waveTime = forestData->WaveTime();
  if (waveLv == 1) {
    leftTime = maxTime = waveTime;
  } else {
    PlayMusic(SoundBGM::bgm_forest_normal);
    // Time left over is kept, but never beyond the first wave's time: 20 left plus 60 with a
    // maximum of 60 gives 60.
    leftTime = std::min(leftTime + waveTime, maxTime);
  }
  ListUtil::Shuffle(forestData->monsterDatas);
  bossMonster = nullptr;
  run = {};
  // Also opens the clock again, which the last giant's fall had locked.
  wave = {};
  isMapSettingComplete = true;
  StartRoutine(SpawnLoop());
}

Routine ForestMapManager::SpawnLoop() {
  monsters.clear();
  // Its own hold on the rows keeps them alive through the waits below, even if forestData is
  // replaced.
  const auto data = forestData;
  int normals = 0;
  // The position carries on from wave to wave. From 0, the first monster stands at 37, the tenth
  // at 100 and the giant at 150.
  spawnPosX += kGap;
  for (const MonsterData& row : data->monsterDatas) {
    if (row.cType != CharacterType::NORMAL) continue;
    spawnPosX += kStep;
    Monster* monster =
        PlaceMonster(row, {spawnPosX, 0, Random::Range(-kHalfWidth, kHalfWidth)}, normals++);
    monster->object->SetLocalScale(glm::vec3(Random::Range(0.8f, 1.2f)));
    co_await WaitSeconds{0.01};
  }
  const auto cleared = [this, normals] { return run.kills >= normals; };
  // A wave without normal monsters passes at once, as 0 kills are enough.
  co_await WaitUntil(cleared);
  const auto boss =
      std::find_if(data->monsterDatas.begin(), data->monsterDatas.end(),
                   [](const MonsterData& row) { return row.cType == CharacterType::BOSS; });
  if (boss == data->monsterDatas.end()) co_return;
  spawnPosX += kBossGap;
  PlayMusic(SoundBGM::bgm_forest_boss);
  const glm::vec3 place(spawnPosX, 0, 0);
  auto* giant = CreateFighter<MonsterForestBoss>("Mon_" + std::to_string(boss->id), object, place);
  bossMonster = giant;
  Admit(giant, *boss, place, 0);
}

void ForestMapManager::Tick() {
  if (isFinish || !isMapSettingComplete || wave.timeLock) return;
  leftTime -= Clock::delta;
  playTime += Clock::delta;
  if (leftTime < 0) return ResultGame();
  const auto* game = InGameManager::Instance();
  if (!game->hero) return;
  for (auto* follower : HeroFollower::followers)
    follower->SetCameraFollowerType(game->hero->CharacterSpeed());
  // With a period of 150 and the ground at 0, it moves to 150 once the hero is past 150. The
  // second piece is its child and moves along, so there is ground ahead of him.
  if (mapObject && mapObject->Position().x < game->hero->Position().x - period)
    mapObject->SetPosition(mapObject->Position() + glm::vec3(period, 0, 0));
}

void ForestMapManager::AddDamage(const BigInteger& damage, const MonsterData* monster) {
  if (!forestData || isFinish) return;
  wave.damage += damage;
  // What went beyond the last hit point doesn't count.
  if (monster && monster->curHp < 0) wave.damage += monster->curHp;
  if (forestData->totalAllHp > 0)
    wave.score = PartOf(NumberUtil::BigIntDivideByFloat(wave.damage, forestData->totalAllHp));
}

float ForestMapManager::GetStageProgressRate() const {
  if (!forestData || forestData->monsterDatas.empty()) return 0;
  if (bossMonster) return bossMonster->GetCurHP() <= 0 ? 1 : 1 - bossMonster->HpRate();
  // The giant's row is in the divisor too: nine normal kills out of ten rows show 0.9. Once he is
  // there, the rate starts again from his lost health.
  return std::min(1.0f, float(run.kills) / float(forestData->monsterDatas.size()));
}

bool ForestMapManager::IsWaveKilled(const Monster& last) {
  return last.GetCharacterType() == CharacterType::BOSS;
}

void ForestMapManager::DropSpirit(Monster* monster) {
  // Set before the spirits drop, so the time can't run out while they are being collected.
  if (monster->GetCharacterType() == CharacterType::BOSS) wave.timeLock = true;
  SeasonMapManager::DropSpirit(monster);
}

std::optional<int> ForestMapManager::SpiritsOf(const Monster& monster) const {
  if (monster.GetCharacterType() == CharacterType::BOSS) return forestData->BossReward();
  // No value means that this monster drops nothing; the giant above needs no roll.
  if (!Quarnel::Utils::CheckProbability(monster.data->dropRate)) return {};
  return forestData->NormalReward();
}

void InGameManager::PlayForest(int stageLv) { Play<ForestMapManager>(stageLv); }
