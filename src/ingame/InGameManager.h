#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"
#include "ingame/MapManager.h"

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

// Runs the battle that fills the main screen: the mode, its map, the hero. The endless stages are
// home; every other mode ends with MoveToLastStage().
class InGameManager : public GameObjectSingleton<InGameManager> {
 public:
  Event<int> OnStageChanged;  // a stage is being entered

  // Into a mode.
  void PlayDungeon(DungeonType type, int lv);
  void PlayChallenge(ChallengeType type);
  void PlayRaid(std::shared_ptr<RaidInfoData> data, RaidType type);
  void PlayPvp(std::shared_ptr<RemoteHeroData> data);
  void PlayMaze(const HeroesMazeMetaData* metaData);
  void PlayForest(int stageLv);
  void PlaySpring(int stageLv);
  void PlayFrozen(int stageLv);
  void PlayTraining();

  // Within a mode, and home.
  void MoveToStage(int stage);
  void MoveToPreviousStage();
  void MoveToLastStage();
  void MoveToNextStage(int count);
  void MoveToChallengeStage(int stage);
  void MoveToForest(int waveLv);

  void FinishMap();
  void SpawnHero(int skinId, std::shared_ptr<HeroData> heroData);
  void SwitchHero(int skinId);  // after a change of the skin
  void UpdateHeroData();
  void ActionHeroSkill(int skill);
  void SetFrozenTower(Character* tower);

  // What the map answers; nothing without one.
  Character* FindTarget(const GameObject* t) const;
  Character* FindMinXPosTarget() const;
  Character* FindRandomTarget() const;
  Character* FindTargetExcept(const GameObject* t, const std::vector<int>& except) const;
  std::vector<Character*> FindTargetsByTransform(const GameObject* t, float range) const;
  std::vector<Character*> FindTargetByPosition(Character* target, const glm::vec3& position,
                                               float range) const;
  std::vector<Character*> FindTargetsByPosition(const glm::vec3& position, float range) const;
  std::vector<Character*> FindTargetAll() const;
  std::vector<Character*> FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                 float range) const;
  Monster* FindMonsterBySeq(int seq) const;
  void RemoveMonster(Monster* monster);

  // Kills, deaths and what follows from them.
  void KilledMonster(Monster* monster);
  virtual void AddExp(int64_t exp);
  void ClearStage();
  void StartBossStage();
  void OnPlayerDie(CharacterType killer);
  void ShowGuideOnHeroDeath();
  void ActionHellSkill(bool isOn, float rate);
  void SaveMyInfo();

  // Side modes fight with presets of their own: the first keeps the stage's, the second puts them
  // back. Calling the second without the first changes nothing.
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
  bool IsWithoutCoinUp() const { return mapManager && mapManager->isPvp; }

  void Start() override;
  void Tick() override;
  void OnDestroy() override;

  bool noHit = false;
  std::shared_ptr<HeroesData> FrozenFriendHero;  // hired for the frozen valley
  float timeScale = 1;
  Ref<GameObject> mapParent;
  Ref<PointLight> pinLight;
  Ref<GameObject> cam1, cam2;
  GameType gameType = GameType::Stage;
  DungeonType dungeonType = DungeonType::COIN;
  ChallengeType challengeType{};
  RaidType raidType = RaidType::NONE;
  std::shared_ptr<RaidInfoData> raidInfoData;
  const HeroesMazeMetaData* mazeMetaData = nullptr;
  Ref<MapManager> mapManager;
  Ref<Hero> hero;
  double lastStageSaveTime = 0;
  int announcedStage = -1;  // a retry needs no banner
  float rebirthFeverTime = 0, rebirthFeverTimeMax = 0;
  bool isPause = false, isSlowdown = false, isMultipleSpeed = false;
  float hellSlowRate = 1;  // of the monsters' moves
  int stageSkillSlotNumber = 1, stageRuneSlotNumber = 1, stageHeroesSlotNumber = 1;
  float pvpGap = 1;
  std::shared_ptr<RebirthReward> rebirthReward;
  Ref<Character> frozenTower;  // what the frozen valley defends

 private:
  struct Entry {  // what to play
    GameType type = GameType::Stage;
    int stageLv = 0;
    std::shared_ptr<RemoteHeroData> remote;
    bool isJump = false;
  };
  void Play(Entry entry);
  Routine FirstFrame();
  Routine StartGameProgress(Entry entry);
  void ApplyRebirth(int targetDiff, bool isRebirthShop);
  Routine PlayRebirth(int targetDiff, bool isRebirthShop);
  Routine ReportMonsterCoin();
  std::string MapName(const Entry& entry) const;
  void InitMap(const Entry& entry);
  void LightMap(int stageLv);
  void EnterStage();
  void StopRun();
  void ClearAction();
  void OfferRevenge();
  void ReportCoinOfMonsters();

  std::shared_ptr<Run> stageWaitRun;  // the clear to come
  RoutineHandle playRoutine;
  RoutineHandle monsterCoinTimer;
  bool ownsSideSlots = false;  // a side mode's presets are in force
  bool rebirthRuns = false, rebirthFromDialog = false;
  int rebirthDiff = 1;
  Ref<GameObject> rebirthDirector;
};
