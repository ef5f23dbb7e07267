/*
 * Gives bodies to methods of InGameManager, MapManager, HeroFollower, InGameDamage and the HP
 * bars, so that code calling them can link. Nearly all pass a fixed label to NotBuilt and do no
 * other work; those with a result then return its empty value: null, false, 0, a zero vector, or
 * an empty list or string. InGameManager::OnDestroy and SetFrozenTower are the two that act. A
 * function can have only one definition in a program, so a body must leave here once another
 * linked source defines the same method.
 */
#include "battle/Hero.h"
#include "battle/Monster.h"
#include "data/records/EquipmentData.h"
#include "data/records/RebirthReward.h"
#include "data/records/RemoteHeroData.h"
#include "engine/render/Camera.h"
#include "foundation/core/NotBuilt.h"
#include "ingame/HeroFollower.h"
#include "ingame/InGameDamage.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameHpBar.h"
#include "ingame/InGameManager.h"
#include "ingame/MapManager.h"
#include "ingame/ModeWaves.h"

// The parameters have no names because the bodies don't read them. The signatures must still match
// the class declarations exactly, or the definition won't compile.
void InGameManager::PlayDungeon(DungeonType, int) { NotBuilt("play dungeon"); }
void InGameManager::PlayChallenge(ChallengeType) { NotBuilt("play challenge"); }
// The record is taken by value and not kept, so this call's share in it ends with the call.
void InGameManager::PlayRaid(std::shared_ptr<RaidInfoData>, RaidType) { NotBuilt("play raid"); }
void InGameManager::PlayPvp(std::shared_ptr<RemoteHeroData>) { NotBuilt("play pvp"); }
void InGameManager::PlayMaze(const HeroesMazeMetaData*) { NotBuilt("play maze"); }
void InGameManager::PlayForest(int) { NotBuilt("play forest"); }
void InGameManager::PlaySpring(int) { NotBuilt("play spring"); }
void InGameManager::PlayFrozen(int) { NotBuilt("play frozen"); }
void InGameManager::PlayTraining() { NotBuilt("play training"); }
void InGameManager::MoveToStage(int) { NotBuilt("move to stage"); }
void InGameManager::MoveToPreviousStage() { NotBuilt("move to previous stage"); }
void InGameManager::MoveToLastStage() { NotBuilt("move to last stage"); }
void InGameManager::MoveToNextStage(int) { NotBuilt("move to next stage"); }
void InGameManager::MoveToChallengeStage(int) { NotBuilt("move to challenge stage"); }
void InGameManager::MoveToForest(int) { NotBuilt("move to forest"); }
void InGameManager::FinishMap() { NotBuilt("finish map"); }
void InGameManager::SpawnHero(int, std::shared_ptr<HeroData>) { NotBuilt("spawn hero"); }
void InGameManager::SwitchHero(int) { NotBuilt("switch hero"); }
void InGameManager::UpdateHeroData() { NotBuilt("update hero data"); }
void InGameManager::ActionHeroSkill(int) { NotBuilt("action hero skill"); }
// Null is the answer for "nobody", so the caller has to test the pointer before using it. The same
// goes for the other searches that return a single character.
Character* InGameManager::FindTarget(const GameObject*) const {
  NotBuilt("find target");
  return {};
}
Character* InGameManager::FindMinXPosTarget() const {
  NotBuilt("find min xpos target");
  return {};
}
Character* InGameManager::FindRandomTarget() const {
  NotBuilt("find random target");
  return {};
}
Character* InGameManager::FindTargetExcept(const GameObject*, const std::vector<int>&) const {
  NotBuilt("find target except");
  return {};
}
// Searches for several characters answer with an empty list, over which a caller's loop simply
// runs zero times.
std::vector<Character*> InGameManager::FindTargetsByTransform(const GameObject*, float) const {
  NotBuilt("find targets by transform");
  return {};
}
std::vector<Character*> InGameManager::FindTargetByPosition(Character*, const glm::vec3&,
                                                            float) const {
  NotBuilt("find target by position");
  return {};
}
std::vector<Character*> InGameManager::FindTargetsByPosition(const glm::vec3&, float) const {
  NotBuilt("find targets by position");
  return {};
}
std::vector<Character*> InGameManager::FindTargetAll() const {
  NotBuilt("find target all");
  return {};
}
std::vector<Character*> InGameManager::FindSceneCharactersAll(CharacterType, float) const {
  NotBuilt("find scene characters all");
  return {};
}
// Null again, as for a number that no monster carries.
Monster* InGameManager::FindMonsterBySeq(int) const {
  NotBuilt("find monster by seq");
  return {};
}
void InGameManager::RemoveMonster(Monster*) { NotBuilt("remove monster"); }
void InGameManager::KilledMonster(Monster*) { NotBuilt("killed monster"); }
// Reached from MapManager::Pay as its last step, after coins, stones and drops. The amount is 64
// bits wide, and a caller shouldn't narrow it to int.
void InGameManager::AddExp(int64_t) { NotBuilt("add exp"); }
// MapManager::OnKill calls this when the progress rate is exactly 1, after the kill has been paid.
void InGameManager::ClearStage() { NotBuilt("clear stage"); }
void InGameManager::StartBossStage() { NotBuilt("start boss stage"); }
void InGameManager::OnPlayerDie(CharacterType) { NotBuilt("on player die"); }
void InGameManager::ShowGuideOnHeroDeath() { NotBuilt("show guide on hero death"); }
void InGameManager::ActionHellSkill(bool, float) { NotBuilt("action hell skill"); }
void InGameManager::SaveMyInfo() { NotBuilt("save my info"); }
// BorrowedPresets::Begin passes the skill, rune and hero slots in this order. All three are plain
// ints, so the compiler won't notice two that are swapped.
void InGameManager::SetStageSkillRuneNumber(int, int, int) {
  NotBuilt("set stage skill rune number");
}
// Called from the destructor of BorrowedPresets. Destructors are noexcept by default, so an
// exception that got out of here would end the program.
void InGameManager::SetStageSkillRune() { NotBuilt("set stage skill rune"); }
void InGameManager::ActionRebirth(int, bool) { NotBuilt("action rebirth"); }
void InGameManager::EndRebirthTimeLine(RebirthTimeLine*, int, bool) {
  NotBuilt("end rebirth time line");
}
void InGameManager::Rebirth(int, int) { NotBuilt("rebirth"); }
// The empty value of a float is 0, so the rate reads as nothing.
float InGameManager::RebirthFeverTimeRate() const {
  NotBuilt("rebirth fever time rate");
  return {};
}
void InGameManager::PauseGame() { NotBuilt("pause game"); }
void InGameManager::SlowDownGame() { NotBuilt("slow down game"); }
void InGameManager::MultipleSpeedGame() { NotBuilt("multiple speed game"); }
void InGameManager::UpdateCam() { NotBuilt("update cam"); }
// Null, so whoever wants to project or shake through this camera must test it first.
Camera* InGameManager::GetActiveGameCamera() const {
  NotBuilt("get active game camera");
  return {};
}
// AddCamera calls this with false when a map brings a camera of its own.
void InGameManager::ActiveMainCamera(bool) { NotBuilt("active main camera"); }
void InGameManager::ChangePinLightColor(Color) { NotBuilt("change pin light color"); }
// The empty value is false, which a button asking here reads as "not now".
bool InGameManager::CanUseSkillBtn() const {
  NotBuilt("can use skill btn");
  return {};
}
void InGameManager::Start() { NotBuilt("start"); }
void InGameManager::Tick() { NotBuilt("tick"); }
// Passes straight on to the base. This override takes the place of the base's version, so without
// the call whatever the singleton base does on destruction would be skipped.
void InGameManager::OnDestroy() { GameObjectSingleton::OnDestroy(); }
void MapManager::Init(bool) { NotBuilt("init"); }
// Returns 0, which never equals the 1 that OnKill waits for, so with this body no kill clears a
// stage.
float MapManager::GetStageProgressRate() const {
  NotBuilt("get stage progress rate");
  return {};
}
float MapManager::GetStageTimeProgressRate() const {
  NotBuilt("get stage time progress rate");
  return {};
}
void MapManager::Finish() { NotBuilt("finish"); }
void MapManager::RewardMonsterKillCoin(Monster*) { NotBuilt("reward monster kill coin"); }
void MapManager::RewardMonsterKillStone(Monster*) { NotBuilt("reward monster kill stone"); }
void MapManager::DropReward(Monster*) { NotBuilt("drop reward"); }
void MapManager::ClearMonsterAction() { NotBuilt("clear monster action"); }
// The co_return is what makes this a coroutine. Without it the function would run off its end
// without returning a Routine, which is undefined behaviour. As in any coroutine, the body runs
// when its promise type lets it start, which needn't be at the call.
Routine MapManager::SpawnLoop() {
  NotBuilt("spawn loop");
  co_return;
}
Routine MapManager::MoveLastAction() {
  NotBuilt("move last action");
  co_return;
}
// The label is the same as in InGameManager::FindTarget, so it doesn't tell which class was
// called. "tick", "start" and "init" are shared between classes in the same way.
Character* MapManager::FindTarget(const GameObject*) const {
  NotBuilt("find target");
  return {};
}
Character* MapManager::FindRandomTarget() const {
  NotBuilt("find random target");
  return {};
}
Character* MapManager::FindMinXPosTarget() const {
  NotBuilt("find min xpos target");
  return {};
}
Character* MapManager::FindTargetExcept(const GameObject*, const std::vector<int>&) const {
  NotBuilt("find target except");
  return {};
}
std::vector<Character*> MapManager::FindTargetsByTransform(const GameObject*, float) const {
  NotBuilt("find targets by transform");
  return {};
}
std::vector<Character*> MapManager::FindTargetsByPosition(const glm::vec3&, float) const {
  NotBuilt("find targets by position");
  return {};
}
std::vector<Character*> MapManager::FindTargetsAll() const {
  NotBuilt("find targets all");
  return {};
}
// One letter apart from FindTargetsByPosition above. This one also takes a character as its first
// argument, so a mix-up of the two fails to compile.
std::vector<Character*> MapManager::FindTargetByPosition(Character*, const glm::vec3&,
                                                         float) const {
  NotBuilt("find target by position");
  return {};
}
std::vector<Character*> MapManager::FindSceneCharactersAll(CharacterType, float) const {
  NotBuilt("find scene characters all");
  return {};
}
Monster* MapManager::FindMonsterBySeq(int) const {
  NotBuilt("find monster by seq");
  return {};
}
void MapManager::RemoveMonster(Monster*) { NotBuilt("remove monster"); }
void MapManager::VisibleStage(bool) { NotBuilt("visible stage"); }
void MapManager::ForceDieMonsters() { NotBuilt("force die monsters"); }
// Null, as a spawn that made nothing. The caller must test it before setting anything on the
// monster.
Monster* MapManager::SpawnMonster(bool, const glm::vec3&, int) {
  NotBuilt("spawn monster");
  return {};
}
void MapManager::CheckAlchemyHero() { NotBuilt("check alchemy hero"); }
// An empty string, which can be put into a label as it is.
std::string MapManager::GetLeftBossTimeText() const {
  NotBuilt("get left boss time text");
  return {};
}
// The zero vector, the same point that a map without a spawn place gives.
glm::vec3 MapManager::HeroSpawnPos() const {
  NotBuilt("hero spawn pos");
  return {};
}
glm::vec3 MapManager::BossSpawnPos() const {
  NotBuilt("boss spawn pos");
  return {};
}
void MapManager::TickBossTimer() { NotBuilt("tick boss timer"); }
// A null monster must not be passed on to Admit, which reads its hpBar at once.
Monster* MapManager::PlaceMonster(const MonsterData&, const glm::vec3&, int) {
  NotBuilt("place monster");
  return {};
}
glm::vec3 MapManager::RandomPlace() const {
  NotBuilt("random place");
  return {};
}
glm::vec3 MapManager::RandomPlaceAwayFromHero() const {
  NotBuilt("random place away from hero");
  return {};
}
// A static member, so it has no const, unlike the queries around it. False reads as "no hero
// standing".
bool MapManager::HeroStands() {
  NotBuilt("hero stands");
  return {};
}
void MapManager::DropEquipment(Monster*, const glm::vec3&) { NotBuilt("drop equipment"); }
void HeroFollower::Init() { NotBuilt("init"); }
void HeroFollower::ForcedMove(const glm::vec3&) { NotBuilt("forced move"); }
void HeroFollower::OnOff(bool) { NotBuilt("on off"); }
void HeroFollower::SetPositionAll(FollowPosition) { NotBuilt("set position all"); }
void HeroFollower::FitToHero() { NotBuilt("fit to hero"); }
// Has the same parameter as ForcedMove, so only the name, and the label's last word, tell the two
// apart.
void HeroFollower::ForcedMoveTo(const glm::vec3&) { NotBuilt("forced move to"); }
void HeroFollower::OnOffCamera(bool) { NotBuilt("on off camera"); }
void HeroFollower::SetPosition(FollowPosition) { NotBuilt("set position"); }
void HeroFollower::SetCameraFollowerType(float) { NotBuilt("set camera follower type"); }
void HeroFollower::SetPvpCameraSetting(float, const glm::quat&, const glm::vec3&) {
  NotBuilt("set pvp camera setting");
}
void HeroFollower::InitFov() { NotBuilt("init fov"); }
void HeroFollower::ZoomCamera(float, float) { NotBuilt("zoom camera"); }
void HeroFollower::Awake() { NotBuilt("awake"); }
void HeroFollower::Start() { NotBuilt("start"); }
void HeroFollower::Tick() { NotBuilt("tick"); }
void HeroFollower::LateTick() { NotBuilt("late tick"); }
void HeroFollower::OnDestroy() { NotBuilt("on destroy"); }
// The result is typed as Character, so what only a Hero has can't be reached through it without a
// cast.
Character* HeroFollower::hero() const {
  NotBuilt("hero");
  return {};
}
void HeroFollower::HandleZoom() { NotBuilt("handle zoom"); }
void HeroFollower::Tilt(float) { NotBuilt("tilt"); }
// Taken by const reference, so the call itself adds no owner to the damage record.
void InGameDamage::SetDamage(const std::shared_ptr<DamageData>&) { NotBuilt("set damage"); }
void InGameDamage::Tick() { NotBuilt("tick"); }
void InGameHpBar::ChangeHpBar(float) { NotBuilt("change hp bar"); }
void InGameNamedHpBar::SetData(const MonsterData&) { NotBuilt("set data"); }
// Unlike its neighbours it keeps its argument: the tower is stored in frozenTower, replacing the
// one before.
void InGameManager::SetFrozenTower(Character* tower) { frozenTower = tower; }
