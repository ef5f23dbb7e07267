#include "ingame/InGameManager.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <cmath>

#include "battle/Fighters.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/Hero.h"
#include "battle/hero/HeroFollower.h"
#include "battle/hero/HeroSpawn.h"
#include "battle/monsters/Monster.h"
#include "data/records/HeroesData.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/progress/RebirthReward.h"
#include "data/spec/SpecDataManager.h"
#include "engine/app/Driver.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Model.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "integrations/AppEventManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr double kStageSaveInterval = 120;
constexpr float kProfileSaveInterval = 300;

struct Mode {  // what the modes differ in when they are entered
  AssetBundleType bundle;
  SoundBGM music;
  DataType saved;
};
const Mode& ModeOf(GameType type) {
  using enum DataType;
  const DataType small = User | Hero | Time, large = small | Equipment;
  static const Mode modes[] = {
      {AssetBundleType::STAGE, SoundBGM::bgm_01, User | Time | Equipment | Quest | RebirthShop},
      {AssetBundleType::DUNGEON, SoundBGM::bgm_dungeon, large},
      {AssetBundleType::CHALLENGE, SoundBGM::bgm_challenge, large},
      {AssetBundleType::PVP, SoundBGM::bgm_pvp, small},
      {AssetBundleType::RAID, SoundBGM::bgm_raid, large},
      {AssetBundleType::MAZE, SoundBGM::bgm_labyrinth_normal, small},
      {AssetBundleType::FOREST, SoundBGM::bgm_forest_normal, small},
      {AssetBundleType::FROZEN, SoundBGM::bgm_frozen_forest, small},
      {AssetBundleType::TRAINING, SoundBGM::NONE, small},
      {AssetBundleType::SPRING, SoundBGM::bgm_spring, small}};
  return modes[ToInt(type)];
}

glm::vec3 ToLinear(const Color& c) {
  return {std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)};
}

}  // namespace

void InGameManager::Awake() {
  GameObjectSingleton::Awake();
  now = this;
  StatCalculator::SeasonLevelsBought.Add(this, [this] { UpdateHeroData(); });
}

void InGameManager::Start() { StartRoutine(FirstFrame()); }

Routine InGameManager::FirstFrame() {
  const auto loaded = [] {
    const auto* player = DataManager::Instance();
    return player && player->IsDataLoaded();
  };
  co_await WaitUntil(loaded);
  BlackOut(true);
  if (auto* events = AppEventManager::Instance()) events->LogGameReady();
  ActiveMainCamera(true);
  Data().RolledBack.Add(this, [this] { MoveToLastStage(); });
  Data().CollectionLevelChanged.Add(this, [this](auto&) { UpdateHeroData(); });
  Play({GameType::Stage, Data().GetUserData()->currentStage});
}

void InGameManager::Tick() {
  profileSaveTime += Clock::unscaledDelta;
  if (profileSaveTime > kProfileSaveInterval) {
    profileSaveTime = 0;
    if (gameType == GameType::Stage) SaveMyInfo();
  }
  if (isPause)
    Clock::scale = 0;
  else if (isSlowdown)
    Clock::scale = 0.1f;
  else
    Clock::scale = isMultipleSpeed ? 3 : timeScale;
  if (Driver::Running()) PressKeys();
}

// For whoever works on the game.
void InGameManager::PressKeys() {
  if (Input::KeyPressed(SDLK_LEFT)) MoveToPreviousStage();
  if (Input::KeyPressed(SDLK_RIGHT)) MoveToNextStage(1);
  if (Input::KeyPressed(SDLK_p)) PauseGame();
  if (Input::KeyPressed(SDLK_s)) SlowDownGame();
  if (Input::KeyPressed(SDLK_t)) MultipleSpeedGame();
}

void InGameManager::OnDestroy() {
  StopRun();
  Clock::scale = 1;
  if (now == this) now = nullptr;
  StatCalculator::mode.reset();
  GameObjectSingleton::OnDestroy();
}

// A clear that still waits belongs to the map that is left.
void InGameManager::StopRun() {
  if (stageWaitRun) stageWaitRun->Abort();
  stageWaitRun = nullptr;
}

void InGameManager::FinishMap() {
  StopRun();
  StopRoutine(playRoutine);
  if (rebirthRun) {  // whoever leaves the cut-scene still has the rebirth
    if (rebirthRun->director) Destroy(rebirthRun->director.get());
    ApplyRebirth(rebirthRun->targetDiff, rebirthRun->fromDialog);
  }
  if (mapManager) {
    if (mapManager->isMapSettingComplete)
      mapManager->Finish();
    else
      mapManager->MapManager::Finish();  // the mode has ended by itself
  }
  if (hero) Destroy(hero->object);
  hero = nullptr;
  ClosePortal();
  BlackOut(false);
}

// It stands for as long as the map.
void InGameManager::ClosePortal() {
  if (portal) portal->Get<HeroSpawn>()->ReturnObject();
  portal = nullptr;
}

void InGameManager::Play(Entry entry) {
  FinishMap();
  playRoutine = StartRoutine(StartGameProgress(std::move(entry)));
}

void InGameManager::PlayDungeon(DungeonType type, int lv) {
  dungeonType = type;
  Play({GameType::Dungeon, lv});
  QuestManager::ReportQuest(QuestID::TRY_DUNGEON, 1, false, true);
}
void InGameManager::PlayChallenge(ChallengeType type) {
  challengeType = type;
  Play({GameType::Challenge, 1});
}
void InGameManager::PlayRaid(std::shared_ptr<RaidInfoData> data, RaidType type) {
  raidInfoData = std::move(data);
  raidType = type;
  Play({GameType::Raid, 1});
}
void InGameManager::PlayPvp(std::shared_ptr<RemoteHeroData> data) {
  const BigInteger own = StatCalculator::GetAttr();
  const BigInteger quotient = own > 0 ? BigInteger(data->attr / own) : BigInteger(10);
  pvpGap = std::clamp(quotient.convert_to<float>(), 0.01f, 10.0f);
  Play({GameType::PVP, 1, std::move(data)});
  QuestManager::ReportQuest(QuestID::TRY_PVP, 1, false, true);
}
void InGameManager::PlayMaze(const HeroesMazeMetaData* metaData) {
  mazeMetaData = metaData;
  Play({GameType::Maze, 1});
}
void InGameManager::PlayForest(int stageLv) { Play({GameType::Forest, stageLv}); }
void InGameManager::PlaySpring(int stageLv) { Play({GameType::Spring, stageLv}); }
void InGameManager::PlayFrozen(int stageLv) { Play({GameType::Frozen, stageLv}); }
void InGameManager::PlayTraining() { Play({GameType::Training, 1}); }

void InGameManager::MoveToStage(int stage) {
  Data().GetUserData()->currentStage = stage;
  MoveToLastStage();
}
void InGameManager::MoveToPreviousStage() {
  MoveToStage(std::max(0, Data().GetUserData()->currentStage - 1));
}
void InGameManager::MoveToLastStage() {
  Play({GameType::Stage, Data().GetUserData()->currentStage});
}
void InGameManager::MoveToChallengeStage(int stage) { Play({GameType::Challenge, stage}); }
void InGameManager::MoveToForest(int waveLv) { Play({GameType::Forest, waveLv}); }
void InGameManager::SwitchHero(int) { MoveToLastStage(); }

Routine InGameManager::StartGameProgress(Entry entry) {
  if (auto* events = AppEventManager::Instance())
    events->LogStageStart(entry.type, entry.stageLv + 1);
  Texture::Expect("maps/" + MapName(entry) + ".jpg");
  co_await WaitSeconds{0.3};
  while (mapParent && !mapParent->Children().empty()) {  // one a frame: none of them stalls
    Destroy(mapParent->Children().front());
    co_await NextFrame();
  }
  ActiveMainCamera(true);  // the last map may have had one of its own

  const Mode& mode = ModeOf(entry.type);
  auto* sounds = SoundManager::Instance();
  auto* bundles = AssetBundleManager::Instance();
  if (entry.type == GameType::Stage) {
    if (bundles && !bundles->HasBundle(AssetBundleType::STAGE)) {
      LoadingPop::ShowPop(false);
      auto done = std::make_shared<bool>(false);
      bundles->LoadAsset(AssetBundleType::STAGE, [done](bool) {
        LoadingPop::HidePop();
        *done = true;
      });
      const auto loaded = [done] { return *done; };
      co_await WaitUntil(loaded);
    }
    EnterStage();
  } else {
    if (sounds && mode.music != SoundBGM::NONE) sounds->PlayBGM(mode.music);
    Data().SaveData(mode.saved);
  }

  StatCalculator::mode = gameType = entry.type;
  Data().opponent = entry.remote;
  const AssetTemplate map =
      bundles ? bundles->LoadObjectFromBundle(mode.bundle, MapName(entry)) : AssetTemplate();
  mapManager = makeMap(entry.type, challengeType, map, mapParent.get());
  InitMap(entry);
  if (entry.type != GameType::PVP) HeroFollower::ForcedMove(mapManager->HeroSpawnPos());
  LightMap(entry.stageLv);
  for (auto& skill : Data().Skills()) skill->Cool = 0;
  GameManager::RefreshUI();
  co_await WaitSeconds{0.5};

  if (entry.type == GameType::PVP) mapManager->SpawnRemote();
  if (entry.type == GameType::Dungeon) PlaySound(SoundFX::sfx_dungeon_enter);
  if (entry.type == GameType::Stage) PlaySound(SoundFX::sfx_hero_appear);
  SpawnHero(Data().GetCurrentSkin(), nullptr);
}

// The stages are home: whatever a side mode changed is as it was, however it was left.
void InGameManager::EnterStage() {
  // Between two stages a loadout that is being chosen stays on.
  if (gameType != GameType::Stage) SetStageSkillRune();
  if (auto* sounds = SoundManager::Instance(); sounds && sounds->CheckSoundOnPopUp())
    sounds->PlayBGM(SoundBGM::bgm_01);
  const double now = ServerTime::NowSeconds();
  if (now - lastStageSaveTime > kStageSaveInterval) {
    lastStageSaveTime = now;
    Data().SaveData(ModeOf(GameType::Stage).saved);
  }
  OnStageChanged(Data().GetUserData()->currentStage);
}

std::string InGameManager::MapName(const Entry& entry) const {
  std::string name(EnumName(entry.type));
  const auto add = [&name](std::string_view more) { name.append("_").append(more); };
  switch (entry.type) {
    case GameType::Stage:
      if (Data().IsFinalBossStage())
        add("END");
      else
        add(std::to_string(std::min(DataManager::GetWorldNumber(entry.stageLv), 10)));
      break;
    case GameType::Dungeon:
      add(EnumName(dungeonType));
      break;
    case GameType::Challenge:
      add(EnumName(challengeType));
      break;
    case GameType::Raid:
      add(EnumName(raidType));
      break;
    default:
      break;
  }
  return name;
}

void InGameManager::InitMap(const Entry& entry) {
  MapManager& map = *mapManager;
  switch (entry.type) {
    case GameType::Stage:
      return map.Init(entry.isJump);
    case GameType::Dungeon:
      return map.Init(dungeonType, entry.stageLv);
    case GameType::Challenge:
      return map.Init(challengeType, entry.stageLv);
    case GameType::PVP:
      return map.Init(entry.remote);
    case GameType::Raid:
      return map.Init(raidInfoData);
    case GameType::Maze:
      return map.Init(mazeMetaData);
    default:
      return map.Init(entry.stageLv);
  }
}

void InGameManager::LightMap(int stageLv) {
  if (!pinLight) return;
  MapInfo light = mapManager->light;
  const auto& lights = mapManager->lights;
  if (gameType == GameType::Stage && !lights.empty()) {
    const int band = std::min((DataManager::GetDifficultyNumber(stageLv) - 1) / 3,
                              static_cast<int>(lights.size()) - 1);
    const Color own = light.color;
    light = lights[static_cast<size_t>(band)];
    if (band == 0) light.color = own;
  }
  pinLight->color = ToLinear(light.color);
  pinLight->intensity = light.intensity;
  pinLight->range = light.range;
  if (auto* follower = pinLight->Get<HeroFollower>()) follower->SetOffset({0, light.lightPosY, 0});
}

void InGameManager::ChangePinLightColor(Color color) {
  if (!pinLight || !mapManager) return;
  pinLight->color = ToLinear(color);
  pinLight->intensity = mapManager->light.intensity;
  pinLight->range = mapManager->light.range;
}

void InGameManager::SpawnHero(int skinId, std::shared_ptr<HeroData> heroData) {
  if (hero) Destroy(hero->object);
  const glm::vec3 place = mapManager->HeroSpawnPos();
  ClosePortal();
  if (auto* pools = ObjectPoolManager::Instance())
    portal = pools->GetObjectFromPool(PoolObjectType::game_show_hero, place);
  if (portal) portal->Get<HeroSpawn>()->Init(gameType, 0, true);
  hero = CreateFighter<Hero>(SkinFigure(skinId), nullptr, place);
  if (!hero->hpBar) InGameHpBar::Attach(hero.get(), false);
  hero->InitHeroData(std::move(heroData), false);
  // Where he doesn't hide what he fights.
  if (const auto* post = mapManager->object->Find("Post")) hero->post = post->Position();
  if (gameType != GameType::PVP) HeroFollower::Init();
}

void InGameManager::UpdateHeroData() {
  if (hero) hero->UpdateData();
}
void InGameManager::ActionHeroSkill(int skill) {
  if (hero) hero->ActionSkill(skill, false);
}
void InGameManager::SetFrozenTower(Character* tower) { frozenTower = tower; }

bool InGameManager::CanUseSkillBtn() const {
  return hero && !hero->IsForceMove() && hero->CanAttack();
}

void InGameManager::PauseGame() { isPause = Clock::scale != 0; }
void InGameManager::SlowDownGame() { isSlowdown = !isSlowdown; }
void InGameManager::MultipleSpeedGame() { isMultipleSpeed = !isMultipleSpeed; }

void InGameManager::UpdateCam() {
  const int number = Preference::LoadPreference(Pref::CAM_NUM, 1);
  if (cam1) cam1->SetActive(number == 1);
  if (cam2) cam2->SetActive(number == 2);
  const Camera* camera = GetActiveGameCamera();
  if (auto* shaker = CameraManager::Instance(); shaker && camera)
    shaker->SetCameraObj(camera->object, 1);
}

Camera* InGameManager::GetActiveGameCamera() const {
  const auto& rig = Preference::LoadPreference(Pref::CAM_NUM, 1) == 1 ? cam1 : cam2;
  return rig ? rig->GetInChildren<Camera>(true) : nullptr;
}

void InGameManager::ActiveMainCamera(bool isOn) {
  if (!isOn) {
    if (cam1) cam1->SetActive(false);
    if (cam2) cam2->SetActive(false);
    return;
  }
  UpdateCam();
}
