/*
 * Carries the fight from one mode to the next. Play() in the header clears away what ran with
 * FinishMap(), keeps the chosen mode in `coming` and starts StartGameProgress(), which empties the
 * ground, loads the map, hands the mode over to `mapManager` and brings in the hero. FirstFrame()
 * asks for the first stage once the player's data is there. Between maps `hero` is null, and
 * before the first one `mapManager` is too, so many calls from outside check them. Tick() sets the
 * clock's scale anew, which overrides what others wrote to it.
 */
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
#include "data/records/RemoteHeroData.h"
#include "engine/app/Driver.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Model.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kProfileSaveInterval = 300;

glm::vec3 ToLinear(const Color& c) {
  // Colors are given as the screen shows them, light is reckoned linearly: 0.5 becomes about 0.22.
  return {std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)};
}

}  // namespace

void InGameManager::Awake() {
  GameObjectSingleton::Awake();
  now = this;
  mode.isHome = true;  // the road comes first
  StatCalculator::SeasonLevelsBought.Add(this, [this] { UpdateHeroData(); });
}

void InGameManager::Start() { StartRoutine(FirstFrame()); }

Routine InGameManager::FirstFrame() {
  const auto loaded = [] { return DataManager::Instance() && Data().IsDataLoaded(); };
  // Stage, skin and skills all come from the player's data, so nothing may start before it is
  // loaded.
  co_await WaitUntil(loaded);
  BlackOut(true);
  if (auto* events = AppEventManager::Instance()) events->LogGameReady();
  ActiveMainCamera(true);
  // A rollback replaces the data the running map was built on, so the stage is entered again.
  Data().RolledBack.Add(this, [this] { MoveToLastStage(); });
  Data().CollectionLevelChanged.Add(this, [this](auto&) { UpdateHeroData(); });
  MoveToLastStage();
}

void InGameManager::Tick() {
  // Real time, so a pause or a faster fight doesn't shift it. The count starts over away from home
  // as well: a save that falls into a side mode is skipped, and the next chance comes 300 seconds
  // later.
  profileSaveTime += Clock::unscaledDelta;
  if (profileSaveTime > kProfileSaveInterval) {
    profileSaveTime = 0;
    if (mode.isHome) SaveMyInfo();
  }
  // The order is the rank: a pause beats slow motion, which beats triple speed, which beats
  // timeScale. The flags stay set underneath, so after a pause the earlier speed returns.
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
  // The scale is global and would otherwise outlast this object, leaving the program paused or
  // slowed.
  Clock::scale = 1;
  // Another manager may have put itself there in the meantime; its entry must stay.
  if (now == this) now = nullptr;
  StatCalculator::season = nullptr;
  GameObjectSingleton::OnDestroy();
}

// A clear that still waits belongs to the map that is left.
void InGameManager::StopRun() {
  if (stageWaitRun) stageWaitRun->Abort();
  stageWaitRun = nullptr;
}

void InGameManager::FinishMap() {
  StopRun();
  // Must come before `coming` is destroyed: a start that is still under way uses it after its
  // waits.
  StopRoutine(playRoutine);
  if (rebirthRun) {  // whoever leaves the cut-scene still has the rebirth
    if (rebirthRun->director) Destroy(rebirthRun->director.get());
    ApplyRebirth(rebirthRun->targetDiff, rebirthRun->fromDialog);
  }
  // Still set when another mode is chosen before this one was entered.
  if (coming) Destroy(coming->object);
  coming = nullptr;
  if (mapManager) {
    // The qualified call passes over the mode's own Finish() and runs just the common part of the
    // base class.
    if (mapManager->isMapSettingComplete)
      mapManager->Finish();
    else
      mapManager->MapManager::Finish();  // the mode has ended by itself
  }
  if (hero) Destroy(hero->object);
  hero = nullptr;
  // The map lets go of the side mode's presets. Play() has asked for the current ones before it
  // calls this, so it can still hand them to the next side mode.
  if (mapManager) mapManager->presets = nullptr;
  ClosePortal();
  if (mapManager) BlackOut(false);  // before the first map it is black already
}

// It stands for as long as the map.
void InGameManager::ClosePortal() {
  // It was taken from the pool, so it is given back and not destroyed like the hero.
  if (portal) portal->Get<HeroSpawn>()->ReturnObject();
  portal = nullptr;
}

// The argument isn't needed: entering the stage again spawns the hero with the current skin from
// the player's data.
void InGameManager::SwitchHero(int) { MoveToLastStage(); }

Routine InGameManager::StartGameProgress() {
  Texture::Expect("maps/" + coming->mode.map + ".jpg");
  co_await WaitSeconds{0.3};
  // The new map isn't among these children. It was created without a parent and is attached
  // further down, so this loop can't remove it.
  while (mapParent && !mapParent->Children().empty()) {  // one a frame: none of them stalls
    Destroy(mapParent->Children().front());
    co_await NextFrame();
  }
  ActiveMainCamera(true);  // the last map may have had one of its own
  auto* bundles = AssetBundleManager::Instance();
  if (bundles && !bundles->HasBundle(coming->mode.bundle)) {
    LoadingPop::ShowPop(false);
    // Shared with the callback, which may still arrive after FinishMap() has stopped this routine
    // and its locals are gone.
    auto done = std::make_shared<bool>(false);
    bundles->LoadAsset(coming->mode.bundle, [done](bool) {
      LoadingPop::HidePop();
      *done = true;
    });
    const auto loaded = [done] { return *done; };
    co_await WaitUntil(loaded);
  }
  // While this runs, `mapManager` is still the previous map. The mode is copied afterwards, so
  // what Enter() changes in it is taken along.
  coming->Enter();

  // From here on FinishMap() ends this mode as the running map and no longer as one that is on its
  // way.
  mapManager = std::exchange(coming, nullptr);
  mode = mapManager->mode;
  StatCalculator::season = mode.season;
  mapManager->object->SetParent(mapParent.get());
  mapManager->object->SetActive(true);
  // Without a template there is open ground.
  const AssetTemplate look =
      bundles ? bundles->LoadObjectFromBundle(mode.bundle, mode.map) : AssetTemplate();
  GameObject* model = look ? look.Create(mapManager->object) : nullptr;
  const auto source = model ? Model::Load(look.path) : nullptr;
  Entered(mode);
  mapManager->SetUp(model, source ? source->facts : JsonValue());
  mapManager->Begin();
  if (!mode.isDuel) HeroFollower::ForcedMove(mapManager->HeroSpawnPos());
  LightMap();
  // Cooldowns don't carry over from the map before.
  for (auto& skill : Data().Skills()) skill->Cool = 0;
  GameManager::RefreshUI();
  co_await WaitSeconds{0.5};
  mapManager->BeforeHero();
  // No hero data is passed on: it is the player's own hero and not one brought by the mode.
  SpawnHero(Data().GetCurrentSkin(), nullptr);
}

void InGameManager::LightMap() {
  if (!pinLight) return;
  const MapInfo light = mapManager->Light();
  pinLight->color = ToLinear(light.color);
  pinLight->intensity = light.intensity;
  pinLight->range = light.range;
  if (auto* follower = pinLight->Get<HeroFollower>()) follower->SetOffset({0, light.lightPosY, 0});
}

// Changes the color alone. Intensity and range are set back to those of the map's light, and
// nothing happens before there is a map.
void InGameManager::ChangePinLightColor(Color color) {
  if (!pinLight || !mapManager) return;
  pinLight->color = ToLinear(color);
  pinLight->intensity = mapManager->light.intensity;
  pinLight->range = mapManager->light.range;
}

void InGameManager::SpawnHero(int skinId, std::shared_ptr<HeroData> heroData) {
  if (hero) Destroy(hero->object);
  const glm::vec3 place = mapManager->HeroSpawnPos();
  // The old portal goes back first, so at most one stands.
  ClosePortal();
  if (auto* pools = ObjectPoolManager::Instance())
    portal = pools->GetObjectFromPool(PoolObjectType::game_show_hero, place);
  if (portal) portal->Get<HeroSpawn>()->Init(mode.name, 0, true);
  hero = CreateFighter<Hero>(SkinFigure(skinId), nullptr, place);
  // The figure may have come with a bar of its own; a second one would cover it.
  if (!hero->hpBar) InGameHpBar::Attach(hero.get(), false);
  hero->InitHeroData(std::move(heroData), false);
  // Where he doesn't hide what he fights.
  if (const auto* post = mapManager->object->Find("Post")) hero->post = post->Position();
  if (!mode.isDuel) HeroFollower::Init();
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

// Works as a switch by looking at the clock: at scale 1 or 3 it pauses, at 0 it lets the fight go
// on. Tick() then applies the flag.
void InGameManager::PauseGame() { isPause = Clock::scale != 0; }
void InGameManager::SlowDownGame() { isSlowdown = !isSlowdown; }
void InGameManager::MultipleSpeedGame() { isMultipleSpeed = !isMultipleSpeed; }

void InGameManager::UpdateCam() {
  const int number = Preference::LoadPreference(Pref::CAM_NUM, 1);
  if (cam1) cam1->SetActive(number == 1);
  if (cam2) cam2->SetActive(number == 2);
  const Camera* camera = GetActiveGameCamera();
  // The shaker must follow the switch, or it would go on shaking the camera that was just turned
  // off.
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

void InGameManager::KilledMonster(Monster* monster) {
  if (!mapManager || !monster->GetMonsterData()) return;
  // Counted before the mode hears of it, so OnKill() sees a total that includes this monster.
  ++mapManager->run.kills;
  mapManager->OnKill(monster);
}

void InGameManager::AddExp(int64_t exp) {
  // True means the hero has to be built anew from the player's data; otherwise the gain is just
  // booked.
  if (!Data().AddExp(exp, false)) return;
  if (hero) hero->InitHeroData(nullptr, false);
  GameManager::RefreshUI();
}

void InGameManager::ClearStage() {
  // A waiting clear also locks this: more kills during the delay neither start a second one nor
  // push the first back.
  if (!mapManager || !mapManager->isMapSettingComplete || stageWaitRun) return;
  const float delay = mode.clearDelay;
  if (hero) {
    hero->SetReady();
    // Covers just the wait, so that he can't die on a stage he has already won.
    hero->SetInvincible(delay);
  }
  stageWaitRun = Run::After(delay, Guard(this, [this] {
                              // Reset first, because the action may move on to another map, whose
                              // clear needs this free.
                              stageWaitRun = nullptr;
                              if (mapManager) mapManager->ClearMonsterAction();
                            }));
}

void InGameManager::Restore() {
  if (!hero || !hero->heroData) return;
  hero->heroData->curHp = hero->heroData->maxHp;
  hero->heroData->curMana = hero->heroData->maxMana;
}

void InGameManager::OnPlayerDie(CharacterType killer) {
  if (mapManager) mapManager->OnPlayerDie(killer);
}

void InGameManager::ShowGuideOnHeroDeath() { HeroDied(); }

void InGameManager::SetStageSkillRuneNumber(int skillSlot, int runeSlot, int heroesSlot) {
  // The order skill, rune, companions is the one SetStageSkillRune() reads back by index.
  Data().GetHeroInfoData()->homeSlots = {skillSlot, runeSlot, heroesSlot};
}

void InGameManager::SetStageSkillRune() {
  auto& build = *Data().GetHeroInfoData();
  // Anything but three entries means nothing was noted. As the list is emptied below, a second
  // call changes nothing.
  if (build.homeSlots.size() != 3) return;
  build.sSlot = build.homeSlots[0];
  build.rSlot = build.homeSlots[1];
  build.hSlot = build.homeSlots[2];
  build.homeSlots.clear();
  Data().SaveData(DataType::Hero);
  UpdateHeroData();
  GameManager::RefreshUI();
}

// To be called in pairs: the call with false takes back the slower rate and shows the stage again.
void InGameManager::ActionHellSkill(bool isOn, float rate) {
  if (hero) hero->UpdateDarkKnightSkillStat(isOn, rate);
  hellSlowRate = isOn ? 0.2f : 1;
  if (mapManager) mapManager->VisibleStage(!isOn);
}

// The hero as other players meet him: in rankings, duels and as a friend.
void InGameManager::SaveMyInfo() {
  auto snapshot = std::make_shared<RemoteHeroData>();
  snapshot->Copy();
  if (auto* network = NetworkManager::Instance()) network->SaveRemoteHeroData(snapshot);
}
