#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "battle/Battle.h"
#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"
#include "ingame/MapManager.h"
#include "rules/Loadout.h"

namespace engine {
class PointLight;
}
class Character;
class Hero;
class Monster;
class RebirthTimeLine;
class Run;
struct HeroData;
struct HeroesData;
struct HeroesMazeMetaData;
struct RaidInfoData;
struct RebirthReward;
struct RemoteHeroData;

// What the fight yields, on its way from a place on the ground to its counter on the screen.
struct Gain {
  enum Kind { Coin, Stone, Equipment, Spirit } kind;
  glm::vec3 place;
  int count = 1, grade = 0;
  std::optional<glm::vec3> counter;  // where it isn't the usual one
};

// Runs the battle that fills the main screen: the mode, its map, the hero. The endless stages are
// home; every other mode ends with MoveToLastStage().
class InGameManager : public GameObjectSingleton<InGameManager>, public Battle {
 public:
  Event<int> OnStageChanged;  // a stage is being entered

  // For the screens.
  static inline Event<int, bool> StageAnnounced;  // by its name; skipped others on the way
  static inline Event<const ModeInfo&> Entered;   // its map stands
  static inline Event<bool> BlackOut;             // at once, without a fade
  static inline Event<bool> BossReady;            // the player may call it
  static inline Event<const Gain&> Gained;
  static inline Event<> DifficultyCleared;
  static inline Event<int> BestStageRaised;
  static inline Event<bool> CutScene;  // begins, ends
  static inline Event<std::shared_ptr<RebirthReward>> Reborn;

  // Into a mode, with what its constructor takes. Whatever ran before ends.
  template <class Mode, class... Args>
  void Play(Args&&... args) {
    const auto presets = BorrowedPresets::Current();  // from one floor of a tower to the next
    FinishMap();
    coming = GameObject::Create("Map", nullptr, false)->Add<Mode>(std::forward<Args>(args)...);
    if (!coming->mode.isHome) coming->presets = presets;
    playRoutine = StartRoutine(StartGameProgress());
  }

  // The same by name. Each is defined beside its mode.
  void PlayDungeon(DungeonType type, int lv);
  void PlayChallenge(ChallengeType type);
  void PlayRaid(std::shared_ptr<RaidInfoData> data, RaidType type);
  void PlayPvp(std::shared_ptr<RemoteHeroData> data);
  void PlayMaze(const HeroesMazeMetaData* metaData);
  void PlayForest(int stageLv);
  void PlaySpring(int stageLv);
  void PlayFrozen(int stageLv);
  void PlaySeason(GameType type, int stageLv);  // one of those three
  void PlayTraining();

  // Within a mode, and home.
  void MoveToStage(int stage);
  void MoveToPreviousStage();
  void MoveToLastStage() override;
  void MoveToNextStage(int count);
  void MoveToChallengeStage(int stage);
  void MoveToForest(int waveLv) { PlayForest(waveLv); }

  static float GetDistance(const GameObject* t1, const GameObject* t2) {
    return MapManager::GetDistance(t1, t2);
  }
  void FinishMap();
  void SpawnHero(int skinId, std::shared_ptr<HeroData> heroData);
  void SwitchHero(int skinId);  // after a change of the skin
  void UpdateHeroData() override;
  void ActionHeroSkill(int skill);
  void SetFrozenTower(Character* tower);

  // Kills, deaths and what follows from them.
  void KilledMonster(Monster* monster) override;
  virtual void AddExp(int64_t exp);
  void ClearStage();
  void StartBossStage();
  void OnPlayerDie(CharacterType killer) override;
  void ShowGuideOnHeroDeath();
  void ActionHellSkill(bool isOn, float rate) override;
  void SaveMyInfo();

  // Side modes fight with presets of their own: the first notes the stage's, also for the next
  // start of the program, the second puts them back. BorrowedPresets does both.
  void SetStageSkillRuneNumber(int skillSlot, int runeSlot, int heroesSlot);
  void SetStageSkillRune();

  // Rebirth: the run starts again at another difficulty. Its end comes once, however often it is
  // called.
  void ActionRebirth(int targetDiff, bool isRebirthShop);
  void EndRebirthTimeLine(RebirthTimeLine* director, int targetDiff, bool isRebirthShop);
  void Rebirth(int targetStage, int jumpStage);
  void RestFeverTime() { rebirthFeverTime = 0; }
  bool IsFeverTime() const { return rebirthFeverTime > 0; }
  float RebirthFeverTimeRate() const;

  // The fight's clock. Dialogs that stop the fight write isPause.
  void SetIsPause(bool isOn) { isPause = isOn; }
  void PauseGame();
  void SlowDownGame();
  void MultipleSpeedGame();

  void UpdateCam();
  Camera* GetActiveGameCamera() const;
  void ActiveMainCamera(bool isOn);
  void ChangePinLightColor(Color color);

  bool CanUseSkillBtn() const;
  bool IsWithoutCoinUp() const { return mode.isDuel; }

  BattleMap* Map() const override { return mapManager.get(); }

  void Awake() override;
  void Start() override;
  void Tick() override;
  void OnDestroy() override;

  float timeScale = 1;
  Ref<GameObject> mapParent;
  Ref<PointLight> pinLight;
  Ref<GameObject> cam1, cam2;
  Ref<MapManager> mapManager;
  double lastStageSaveTime = 0;
  int announcedStage = -1;    // a retry needs no banner
  float profileSaveTime = 0;  // since others were last told how the hero is
  float rebirthFeverTime = 0, rebirthFeverTimeMax = 0;
  bool isSlowdown = false, isMultipleSpeed = false;
  std::shared_ptr<RebirthReward> rebirthReward;

 private:
  Routine FirstFrame();
  Routine StartGameProgress();
  void ApplyRebirth(int targetDiff, bool isRebirthShop);
  Routine PlayRebirth(int targetDiff, bool isRebirthShop);
  void LightMap();
  void PressKeys();
  void StopRun();
  void ClosePortal();
  void Restore();

  std::shared_ptr<Run> stageWaitRun;  // the clear to come
  Ref<GameObject> portal;             // by which the hero came
  RoutineHandle playRoutine;
  Ref<MapManager> coming;  // the mode that has been chosen, until the last map is gone
  // A rebirth whose cut-scene plays.
  struct RebirthRun {
    int targetDiff;
    bool fromDialog;
    Ref<GameObject> director;
  };
  std::optional<RebirthRun> rebirthRun;
};
