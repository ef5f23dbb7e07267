#include "ingame/MapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/DummyHero.h"
#include "battle/hero/HeroFollower.h"
#include "battle/hero/HeroSpawn.h"
#include "battle/monsters/Monster.h"
#include "data/records/HeroesData.h"
#include "data/spec/LanguageManager.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/Mood.h"
#include "engine/render/Renderer.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/Utils.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEPopup.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameManager.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/PromotionManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

using NumberUtil::BigIntMultiply;

namespace {

constexpr float kAwayFromHero = 15;
constexpr size_t kCrowd = 15;  // with so many monsters about, no group follows

glm::vec3 PlaceOf(const JsonValue& at) {
  return {float(at[0].Double()), float(at[1].Double()), float(at[2].Double())};
}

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
    GameObject* rig = HeroFollower::MakeCamera("Camera", map.object, distance, pitch,
                                               float(facts["yaw"].Double()));
    if (facts["middle"].IsArray()) rig->Get<HeroFollower>()->middle = PlaceOf(facts["middle"]);
    map.mapCamera = rig->GetInChildren<Camera>();
    map.viewCameraObj = map.mapCamera->object;
  } else {
    map.cameraZoomTransform = GameObject::Create("Camera", map.object);
    map.viewCameraObj = GameObject::Create("Shaken", map.cameraZoomTransform.get());
    auto* view = GameObject::Create("View", map.viewCameraObj.get());
    view->SetLocalRotation(glm::quat(glm::radians(glm::vec3(pitch, 0, 0))));
    view->SetLocalPosition(view->Forward() * -distance + glm::vec3(0, 0, facts["ahead"].Double()));
    map.mapCamera = view->Add<Camera>();
    map.mapCamera->fieldOfView = HeroFollower::DefaultPOV;
  }
  if (auto* game = InGameManager::Instance()) game->ActiveMainCamera(false);
  if (auto* shaker = CameraManager::Instance())
    shaker->SetCameraObj(map.viewCameraObj.get(), map.cameraZoomTransform ? 0.3f : 1);
}

}  // namespace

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
  if (const auto& dummy = facts["dummyHero"]; dummy.IsObject()) {
    std::vector<int> worn;
    for (const auto& id : dummy["wears"].Items()) worn.push_back(int(id.Double()));
    CreateFighter<DummyHero>("Skin_10001", spawnTransform.get(), PlaceOf(dummy["at"]))->Wear(worn);
  }
  const auto& box = facts["box"];
  minX = float(box["minX"].Double(minX)), maxX = float(box["maxX"].Double(maxX));
  minZ = float(box["minZ"].Double(minZ)), maxZ = float(box["maxZ"].Double(maxZ));
  light = LightOf(facts["light"]);
  for (const auto& entry : facts["lights"].Items()) lights.push_back(LightOf(entry));
  moods = facts["moods"];
  if (facts["camera"].IsObject()) AddCamera(*this, facts["camera"]);
  if (!model) return;
  stage = model->Find("props");
  Ref<GameObject>* scenery[] = {&mood1, &mood2, &mood3, &mood4, &mood5};
  for (int i = 0; i < 5; ++i) *scenery[i] = model->Find("mood" + std::to_string(i + 1));
}

void MapManager::SetMood(int difficulty) {
  const int band = std::clamp((difficulty - 1) / 3, 0, 4);
  const Ref<GameObject> scenery[] = {mood1, mood2, mood3, mood4, mood5};
  for (int i = 0; i < 5; ++i)
    if (scenery[i]) scenery[i]->SetActive(i == band);
  if (static_cast<size_t>(band) < moods.Size()) Renderer::mood.Read(moods[band]);
}

void MapManager::Init(bool isJump) {
  const int stageNumber = Data().GetUserData()->currentStage;
  auto* game = InGameManager::Instance();
  const bool isNew = std::exchange(game->announcedStage, stageNumber) != stageNumber;
  if (isNew) InGameManager::StageAnnounced(stageNumber, isJump);
  SetMood(DataManager::GetDifficultyNumber(stageNumber));
  isBossStage = isDungeon = isChallenge = isPvp = false;
  killMonsterCount = bossBerserkCount = 0;
  waveData = std::make_shared<WaveData>(stageNumber, false);
  ListUtil::Shuffle(waveData->monsterDatas);
  StartRoutine(SpawnLoop());
  isMapSettingComplete = true;
  game->ActiveMainCamera(true);
  const auto* flags = GameManager::Instance();
  if (flags && game->gameType == GameType::Stage) InGameManager::BossReady(flags->IsClearStage);
}

bool MapManager::HeroStands() {
  const Hero* hero = Battle::PlayersHero();
  return hero && !hero->isShowing;
}

glm::vec3 MapManager::RandomPlace() const {
  return {Random::Range(minX, maxX), 0, Random::Range(minZ, maxZ)};
}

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

Routine MapManager::SpawnLoop() {
  const auto heroStands = [] { return HeroStands(); };
  const auto runs = [this] { return isMapSettingComplete; };
  const auto hasRoom = [this] { return monsters.size() < kCrowd || isBossStage; };
  co_await WaitUntil(heroStands);
  monsters.clear();
  const int total = static_cast<int>(waveData->monsterDatas.size());
  const int groupSize = std::max(1, total / 10);
  glm::vec3 place = RandomPlaceAwayFromHero();
  if (total == 0) isBossStage = true;
  while (!isBossStage)
    for (int i = 0; i < total && !isBossStage; ++i) {
      co_await WaitUntil(runs);
      SpawnMonster(false, place, i);
      if ((i + 1) % groupSize == 0) {
        place = RandomPlace();
        co_await WaitUntil(hasRoom);
      }
      co_await WaitSeconds{0.15};
    }
  co_await WaitUntil(runs);
  ForceDieMonsters();
  waveData = std::make_shared<WaveData>(Data().GetUserData()->currentStage, true);
  SpawnMonster(true, BossPlace(), 0);
}

// Beyond the hero, who may have gone past its place: before him it would hide him.
glm::vec3 MapManager::BossPlace() const {
  glm::vec3 place = BossSpawnPos();
  if (const Hero* hero = Battle::PlayersHero())
    place.z = std::max(place.z, std::min(hero->Position().z + 9, maxZ));
  return place;
}

Monster* MapManager::PlaceMonster(const MonsterData& entry, const glm::vec3& place, int sequence) {
  auto* monster = CreateFighter<Monster>("Mon_" + std::to_string(entry.id), object, place);
  Admit(monster, entry, place, sequence);
  return monster;
}

void MapManager::Admit(Monster* monster, const MonsterData& entry, const glm::vec3& place,
                       int sequence) {
  const bool isBoss = entry.cType == CharacterType::BOSS;
  const auto* game = InGameManager::Instance();
  // The stage panel shows the stage's boss.
  if (!monster->hpBar && !(isBoss && game && game->gameType == GameType::Stage))
    InGameHpBar::Attach(monster, isBoss);
  monster->InitData(std::make_shared<MonsterData>(entry), place, sequence);
  monsters.push_back(monster);
}

Monster* MapManager::SpawnMonster(bool isBoss, const glm::vec3& newPos, int i) {
  if (!waveData || static_cast<size_t>(i) >= waveData->monsterDatas.size()) return nullptr;
  const MonsterData& entry = waveData->monsterDatas[static_cast<size_t>(i)];
  const auto* game = InGameManager::Instance();
  if (isBoss && game && game->gameType == GameType::Stage) {
    bossMonster = PlaceMonster(entry, newPos, i);
    leftBossTime = entry.rageTime;
    return bossMonster.get();
  }
  bossMonster = nullptr;
  const glm::vec3 jitter{Random::Range(-6.0f, 6.0f), 0, Random::Range(-6.0f, 6.0f)};
  return PlaceMonster(entry, newPos + jitter, i);
}

float MapManager::GetStageProgressRate() const {
  if (!waveData) return 0;
  if (killMonsterCount >= waveData->targetWaveCount) return 1;
  return float(killMonsterCount) / float(waveData->targetWaveCount);
}

float MapManager::GetStageTimeProgressRate() const {
  if (!bossMonster || !bossMonster->GetMonsterData()) return 0;
  const float whole = bossMonster->GetMonsterData()->rageTime;
  return whole > 0 ? std::clamp(leftBossTime / whole, 0.0f, 1.0f) : 0;
}

void MapManager::TickBossTimer() {
  if (!bossMonster || bossMonster->GetCurHP() <= 0) return;
  leftBossTime -= Clock::delta;
  if (leftBossTime >= 0) return;
  if (bossBerserkCount == 0)
    if (auto* pools = ObjectPoolManager::Instance())
      if (auto* aura = pools->GetObjectFromPool(PoolObjectType::game_attached_boss_rage,
                                                bossMonster->Position()))
        if (auto* attached = aura->Get<InGameAttached>())
          attached->Init(true, bossMonster.get(), std::shared_ptr<CharacterData>());
  const int power = bossBerserkCount + 2;
  ++bossBerserkCount;
  MonsterData& boss = *bossMonster->GetMonsterData();
  constexpr int kStrongest = 60;  // nobody stands up to that, and the number needn't grow
  leftBossTime = boss.rageTime / static_cast<float>(std::min(power, kStrongest));
  if (power <= kStrongest) boss.atk *= BigInteger(1) << static_cast<unsigned>(power);
  boss.atkDelay = 0;
  boss.atkSpeed = static_cast<float>(1 << std::min(power, 6));  // clips can't play any faster
  boss.immuneSturn = boss.immunePoison = boss.immuneCurse = boss.immuneFear = boss.immuneSlow =
      boss.immuneKnockback = true;
}

std::string MapManager::GetLeftBossTimeText() const {
  if (bossBerserkCount > 0)
    return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_BERSERK_EFFECT),
                              bossBerserkCount);
  return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_TIME_FOR_BERSERK),
                            LanguageManager::GetLeftTimeString(static_cast<int64_t>(leftBossTime)));
}

void MapManager::RewardMonsterKillCoin(Monster* monster) {
  BigInteger coin = monster->GetMonsterData()->coin;
  if (const auto* boosts = PromotionManager::Instance())
    coin += BigIntMultiply(coin, boosts->coinPromotion);
  coin = BigIntMultiply(coin, Gains::CoinRate());
  if (Data().IsDoubleCoin()) coin *= 2;
  Data().AddCoin(coin, CurrencyLocation::MONSTER, false);
  InGameManager::Gained({Gain::Coin, monster->Position(),
                         monster->GetCharacterType() == CharacterType::BOSS ? 5 : 1});
}

void MapManager::RewardMonsterKillStone(Monster* monster) {
  const MonsterData& data = *monster->GetMonsterData();
  if (data.stoneDropRate < Random::Value()) return;
  Data().AddStone(Gains::Stones(data.stone), CurrencyLocation::MONSTER, true);
  InGameManager::Gained({Gain::Stone, monster->Position(),
                         monster->GetCharacterType() == CharacterType::BOSS ? 5 : 1});
}

void MapManager::DropReward(Monster* monster) {
  const float rate = monster->GetMonsterData()->dropRate * Gains::DropRate();
  const glm::vec3 place = monster->Position();
  if (Data().HasInvenSpace() && Quarnel::Utils::CheckProbability(rate))
    DropEquipment(monster, place);
  if (monster->GetCharacterType() != CharacterType::BOSS) return;
  for (int i = 0; i < Data().GetCurVipData().boss_equip_drop; ++i)
    DropEquipment(monster,
                  place + glm::vec3(Random::Range(-0.5f, 0.5f), 0, Random::Range(-0.5f, 0.5f)));
}

void MapManager::DropEquipment(Monster* monster, const glm::vec3& place) {
  const auto item = RewardManager::DropEquipment(*monster->GetMonsterData(), false);
  if (auto* pools = ObjectPoolManager::Instance(); pools && item)
    if (auto* drop = pools->GetObjectFromPool(PoolObjectType::game_equip_drop, place))
      drop->Get<InGameDropEquipment>()->SetData(item, std::nullopt, CharacterType::NORMAL,
                                                RewardType::NONE);
  CheckAlchemyHero();
}

void MapManager::CheckAlchemyHero() {
  const Hero* hero = Battle::PlayersHero();
  if (!hero) return;
  const auto companions = hero->currentHeroes();
  for (const auto& companion : companions) {
    const auto& data = companion ? companion->GetHeroesData() : nullptr;
    const auto* row = data ? data->MetaData() : nullptr;
    if (row && row->skill_id == HeroesSkillID::skill_alchemy &&
        data->leaderSkillRate() > Random::Value())
      companion->ActionLeaderSkill();
  }
}

void MapManager::ClearMonsterAction() { StartRoutine(MoveLastAction()); }

Routine MapManager::MoveLastAction() {
  auto* game = InGameManager::Instance();
  if (Ref<Hero> hero = game->hero) {
    glm::vec3 way = Unit(hero->Forward());
    way.z = std::abs(way.z);  // a portal before him would hide him
    const glm::vec3 place = KeepInMap(hero->Position() + way * 5.0f, true);
    auto* pools = ObjectPoolManager::Instance();
    Ref<GameObject> portal =
        pools ? pools->GetObjectFromPool(PoolObjectType::game_show_hero, place) : nullptr;
    if (portal) portal->Get<HeroSpawn>()->Init(game->gameType, 1, true);
    // The portal may be gone before the hero is there.
    Ref<GameObject> goal = GameObject::Create("Exit", object);
    goal->SetPosition(place);
    while (hero && goal && hero->ForceMoveToTarget(goal.get(), false)) co_await WaitEndOfFrame{};
  }
  if (!isMapSettingComplete) co_return;
  if (game->gameType == GameType::Stage) {
    if (auto* flags = GameManager::Instance()) flags->IsClearStage = false;
    InGameManager::BossReady(false);
  }
  game->MoveToNextStage(1);
}

void MapManager::Finish() {
  StopAllRoutines();
  for (auto& monster : monsters)
    if (monster) Destroy(monster->object);
  monsters.clear();
  waveData = nullptr;
  isMapSettingComplete = false;
}

void MapManager::VisibleStage(bool isOn) {
  Run::NextFrame([map = Ref<MapManager>(this), isOn] {
    if (map && map->stage) map->stage->SetActive(isOn);
  });
}

void MapManager::ForceDieMonsters() {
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
