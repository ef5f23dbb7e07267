/*
 * Does what the modes have in common: sets a map up from its JSON facts, places monsters, pays for
 * kills and keeps the boss's rage clock. SetUp fills the spawn points, box and lights that the
 * placing methods draw on. The state of a stage or wave lives in `run`: OnKill pays and compares
 * its kills with its target, while TickBossTimer counts untilRage down and strengthens the boss
 * whenever it runs out. GetGauges turns the same numbers into what the panel shows.
 */
#include "ingame/MapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/DummyHero.h"
#include "battle/hero/HeroFollower.h"
#include "battle/monsters/Monster.h"
#include "data/spec/LanguageManager.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "ingame/InGameManager.h"
#include "rules/Gains.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kAwayFromHero = 15, kBeyondHero = 9;

glm::vec3 PlaceOf(const JsonValue& at) {
  return {float(at[0].Double()), float(at[1].Double()), float(at[2].Double())};
}

// A field the facts leave out keeps the default of MapInfo, and a colour that can't be parsed
// becomes the default Color.
MapInfo LightOf(const JsonValue& json) {
  MapInfo info;
  info.color = Color::Parse(json["color"].Text()).value_or(Color());
  info.range = float(json["range"].Double(info.range));
  info.intensity = float(json["intensity"].Double(info.intensity));
  info.lightPosY = float(json["height"].Double(info.lightPosY));
  return info;
}

// Goes with the hero, or looks at the middle of a map that is fought for as a whole. What shakes
// such a one and what zooms it are its parents.
void AddCamera(MapManager& map, const JsonValue& facts) {
  const float distance = float(facts["distance"].Double(80)),
              pitch = float(facts["pitch"].Double(50));
  if (facts["follows"].Bool(false)) {
    GameObject* rig =
        HeroFollower::MakeCamera("Camera", map.object, distance, pitch,
                                 float(facts["yaw"].Double()), float(facts["ahead"].Double(1.5)));
    if (facts["middle"].IsArray()) rig->Get<HeroFollower>()->middle = PlaceOf(facts["middle"]);
    map.mapCamera = rig->GetInChildren<Camera>();
    map.viewCameraObj = map.mapCamera->object;
  } else {
    map.cameraZoomTransform = GameObject::Create("Camera", map.object);
    map.viewCameraObj = GameObject::Create("Shaken", map.cameraZoomTransform.get());
    auto* view = GameObject::Create("View", map.viewCameraObj.get());
    view->SetLocalRotation(glm::quat(glm::radians(glm::vec3(pitch, 0, 0))));
    // Steps back from the point `ahead` on the z axis along the line of sight, so the camera looks
    // at that point from `distance` away. The rotation must be set before, since Forward depends
    // on it.
    view->SetLocalPosition(view->Forward() * -distance + glm::vec3(0, 0, facts["ahead"].Double()));
    map.mapCamera = view->Add<Camera>();
    map.mapCamera->fieldOfView = HeroFollower::DefaultPOV;
  }
  if (auto* game = InGameManager::Instance()) game->ActiveMainCamera(false);
  // A fixed camera, known by its zoom parent, is given 0.3 here, and one that follows the hero 1.
  if (auto* shaker = CameraManager::Instance())
    shaker->SetCameraObj(map.viewCameraObj.get(), map.cameraZoomTransform ? 0.3f : 1);
}

}  // namespace

// Null when the facts have no such place. The spawn position then falls back to the origin.
GameObject* MapManager::AddPlace(GameObject* parent, const char* name, const JsonValue& at) {
  if (!at.IsArray()) return nullptr;
  auto* place = GameObject::Create(name, parent);
  place->SetLocalPosition(PlaceOf(at));
  return place;
}

void MapManager::SetUp(GameObject* model, const JsonValue& facts) {
  heroSpawnPos = AddPlace(object, "Hero spawn", facts["hero"]);
  bossSpawnPos = AddPlace(object, "Boss spawn", facts["boss"]);
  spawnTransform = GameObject::Create("Spawned", object);
  if (facts["post"].IsArray()) AddPlace(object, "Post", facts["post"]);
  // Comes after spawnTransform is made, as the dummy is created below it.
  if (const auto& dummy = facts["dummyHero"]; dummy.IsObject()) {
    std::vector<int> worn;
    for (const auto& id : dummy["wears"].Items()) worn.push_back(int(id.Double()));
    CreateFighter<DummyHero>("Skin_10001", spawnTransform.get(), PlaceOf(dummy["at"]))->Wear(worn);
  }
  const auto& box = facts["box"];
  // A bound that the facts leave out keeps the value it had, so a map may change just one side.
  minX = float(box["minX"].Double(minX)), maxX = float(box["maxX"].Double(maxX));
  minZ = float(box["minZ"].Double(minZ)), maxZ = float(box["maxZ"].Double(maxZ));
  light = LightOf(facts["light"]);
  for (const auto& entry : facts["lights"].Items()) lights.push_back(LightOf(entry));
  if (facts["camera"].IsObject()) AddCamera(*this, facts["camera"]);
  // Without a model `stage` stays empty, and VisibleStage then does nothing.
  if (model) stage = model->Find("props");
}

bool MapManager::HeroStands() {
  const Hero* hero = Battle::PlayersHero();
  return hero && !hero->isShowing;
}

glm::vec3 MapManager::RandomPlace() const {
  return {Random::Range(minX, maxX), 0, Random::Range(minZ, maxZ)};
}

// Keeps the farthest place drawn so far and stops once it is 15 away. Draws at 6, 4, 11 and 17
// make the best 6, 6, 11 and 17, which ends the loop. If none is far enough, the farthest of 51
// draws is taken.
glm::vec3 MapManager::RandomPlaceAwayFromHero() const {
  const Hero* hero = Battle::PlayersHero();
  glm::vec3 best = RandomPlace();
  if (!hero) return best;
  const glm::vec3 from = hero->Position();
  // A box without such a place must not hold the game up.
  for (int i = 0; i < 50 && glm::distance(best, from) < kAwayFromHero; ++i) {
    const glm::vec3 other = RandomPlace();
    if (glm::distance(other, from) > glm::distance(best, from)) best = other;
  }
  return best;
}

// Beyond the hero, who may have gone past its place: before him it would hide him.
glm::vec3 MapManager::BossPlace() const {
  glm::vec3 place = BossSpawnPos();
  if (const Hero* hero = Battle::PlayersHero()) {
    const glm::vec3 at = hero->Position();
    // With the boss's place at z 20, the hero at 25 and maxZ 40, the boss comes to 34. With maxZ
    // 30 and the hero at 28 it is held at 30, only 2 away if x is equal, which is under 4.5, so it
    // moves 9 sideways, towards the wider half of the box.
    place.z = std::max(place.z, std::min(at.z + kBeyondHero, maxZ));
    // At the map's end there is room only beside him.
    if (glm::distance(place, at) < kBeyondHero / 2)
      place.x = at.x > (minX + maxX) / 2 ? std::max(minX, at.x - kBeyondHero)
                                         : std::min(maxX, at.x + kBeyondHero);
  }
  return place;
}

Monster* MapManager::PlaceMonster(const MonsterData& entry, const glm::vec3& place, int sequence) {
  auto* monster = CreateFighter<Monster>("Mon_" + std::to_string(entry.id), object, place);
  Admit(monster, entry, place, sequence);
  return monster;
}

void MapManager::Admit(Monster* monster, const MonsterData& entry, const glm::vec3& place,
                       int sequence, bool hasBar) {
  if (!monster->hpBar && hasBar) InGameHpBar::Attach(monster, entry.cType == CharacterType::BOSS);
  // The monster gets its own copy of the entry, because a raging boss has its attack multiplied in
  // place and the entry must not change with it.
  monster->InitData(std::make_shared<MonsterData>(entry), place, sequence);
  monsters.push_back(monster);
}

// 30 kills of 40 give 0.75. The cap makes the result exactly 1 even when kills pass the target,
// and OnKill compares with 1.
float MapManager::GetStageProgressRate() const {
  return run.target > 0 ? std::min(1.0f, float(run.kills) / float(run.target)) : 0;
}

float MapManager::GetStageTimeProgressRate() const {
  if (!bossMonster || !bossMonster->GetMonsterData()) return 0;
  const float whole = bossMonster->GetMonsterData()->rageTime;
  return whole > 0 ? std::clamp(run.untilRage / whole, 0.0f, 1.0f) : 0;
}

// Each rage shortens the next wait and multiplies what the last one left. With a rageTime of 60,
// the first has power 2: attack times 4, speed 4, next rage in 30 seconds. The second has power 3:
// attack times 8 again, so 32 in all, speed 8, next in 20 seconds.
void MapManager::TickBossTimer() {
  if (!bossMonster || bossMonster->GetCurHP() <= 0) return;
  run.untilRage -= Clock::delta;
  if (run.untilRage >= 0) return;
  // Only the first rage fetches the aura. When no pool, object or component is found, the boss
  // rages without it.
  if (run.rages == 0)
    if (auto* pools = ObjectPoolManager::Instance())
      if (auto* aura = pools->GetObjectFromPool(PoolObjectType::game_attached_boss_rage,
                                                bossMonster->Position()))
        if (auto* attached = aura->Get<InGameAttached>())
          attached->Init(true, bossMonster.get(), std::shared_ptr<CharacterData>());
  const int power = run.rages + 2;
  ++run.rages;
  MonsterData& boss = *bossMonster->GetMonsterData();
  constexpr int kStrongest = 60;  // nobody stands up to that, and the number needn't grow
  run.untilRage = boss.rageTime / static_cast<float>(std::min(power, kStrongest));
  if (power <= kStrongest) boss.atk *= BigInteger(1) << static_cast<unsigned>(power);
  boss.atkDelay = 0;
  boss.atkSpeed = static_cast<float>(1 << std::min(power, 6));  // clips can't play any faster
  boss.immuneSturn = boss.immunePoison = boss.immuneCurse = boss.immuneFear = boss.immuneSlow =
      boss.immuneKnockback = true;
}

std::string MapManager::GetLeftBossTimeText() const {
  if (run.rages > 0)
    return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_BERSERK_EFFECT),
                              run.rages);
  return StringUtil::Format(
      LanguageManager::GetText(LanguageID::COMMON_TIME_FOR_BERSERK),
      LanguageManager::GetLeftTimeString(static_cast<int64_t>(run.untilRage)));
}

Gauges MapManager::GetGauges() const {
  Gauges gauges{.part = GetStageProgressRate()};
  // The fraction is cut off, not rounded: 0.375 shows as 37 percent.
  gauges.label = StringUtil::Percent(int(*gauges.part * 100));
  if (!bossMonster) return gauges;
  // A blow can take the HP below zero, which is shown as 0. The test on `most` keeps the division
  // from a zero divisor.
  const BigInteger most = bossMonster->GetMaxHP(),
                   left = std::max<BigInteger>(bossMonster->GetCurHP(), 0);
  gauges.part = most > 0 ? NumberUtil::BigIntDivideByFloat(left, most) : 0;
  gauges.label =
      StringUtil::BigIntToShortString(left) + "/" + StringUtil::BigIntToShortString(most);
  gauges.speed = 6;
  gauges.timePart = GetStageTimeProgressRate();
  gauges.time = GetLeftBossTimeText();
  return gauges;
}

void MapManager::Enter() {
  // With NONE whatever is playing goes on.
  if (auto* sounds = SoundManager::Instance(); sounds && mode.music != SoundBGM::NONE)
    sounds->PlayBGM(mode.music);
  Data().SaveData(mode.saved);
}

// Doesn't count the kill: run.kills must have been raised before, or the last kill won't clear.
// Paying comes first, so the last monster pays as well.
void MapManager::OnKill(Monster* monster) {
  Pay(monster);
  if (GetStageProgressRate() == 1) InGameManager::Instance()->ClearStage();
}

// Coins and drops are left to the modes, as both hooks are empty in the base. Stones and
// experience are paid in every mode that doesn't override OnKill.
void MapManager::Pay(Monster* monster) {
  RewardMonsterKillCoin(monster);
  RewardMonsterKillStone(monster);
  DropReward(monster);
  InGameManager::Instance()->AddExp(Gains::Exp(monster->GetMonsterData()->exp));
}

void MapManager::RewardMonsterKillStone(Monster* monster) {
  const MonsterData& data = *monster->GetMonsterData();
  // At a rate of 0.3, a draw of up to 0.3 pays and a higher one doesn't.
  if (data.stoneDropRate < Random::Value()) return;
  Data().AddStone(Gains::Stones(data.stone), CurrencyLocation::MONSTER, true);
  InGameManager::Gained({Gain::Stone, monster->Position(),
                         monster->GetCharacterType() == CharacterType::BOSS ? 5 : 1});
}

Routine MapManager::WalkHero(Ref<GameObject> goal) {
  const auto heroIsThere = [] {
    const Hero* hero = Battle::PlayersHero();
    return hero && hero->GetBodyTransform() && hero->AnimController() && hero->PartsReady();
  };
  co_await WaitUntil(heroIsThere);
  // Looked up only after the wait, since he may not have existed before. The Ref is tested every
  // frame, so the walk also ends when he is gone.
  const Ref<Hero> hero = Battle::PlayersHero();
  while (hero && goal && hero->ForceMoveToTarget(goal.get(), false)) co_await WaitEndOfFrame{};
}

// Routines stop first, so that none can put a monster into the list while it is emptied.
void MapManager::Finish() {
  StopAllRoutines();
  for (auto& monster : monsters)
    if (monster) Destroy(monster->object);
  monsters.clear();
  isMapSettingComplete = false;
}

// Takes effect on the next frame. The map may be gone by then, hence the Ref and the second look.
void MapManager::VisibleStage(bool isOn) {
  Run::NextFrame([map = Ref<MapManager>(this), isOn] {
    if (map && map->stage) map->stage->SetActive(isOn);
  });
}

void MapManager::ForceDieMonsters() {
  // A copy, so that a death that changes `monsters` can't upset the loop.
  const auto listed = monsters;
  for (const auto& monster : listed)
    if (monster) monster->ForceDie();
}

glm::vec3 MapManager::HeroSpawnPos() const {
  return heroSpawnPos ? heroSpawnPos->Position() : glm::vec3(0);
}
glm::vec3 MapManager::BossSpawnPos() const {
  return bossSpawnPos ? bossSpawnPos->Position() : glm::vec3(0);
}
