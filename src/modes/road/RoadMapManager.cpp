/*
 * Runs the endless stages: a routine spawns monsters in groups until the boss is due, kills pay
 * coins and items, and the boss's fall sends the hero through a portal to the next stage. The
 * order is Enter, SetUp, Begin, and Finish at the end; a next stage on the same map goes through
 * Finish, Enter and Begin again without SetUp. The spawn routine and the stage moves of
 * InGameManager talk through run.isBoss, which StartBossStage sets and the routine watches. The
 * player's currentStage decides map, waves and titles, so it has to be set before a new map
 * manager is made.
 */
#include "modes/road/RoadMapManager.h"

#include <algorithm>
#include <utility>

#include "battle/Fighters.h"
#include "battle/PlaceUI.h"
#include "battle/companions/Heroes.h"
#include "battle/hero/Hero.h"
#include "battle/hero/HeroSpawn.h"
#include "battle/monsters/Monster.h"
#include "battle/monsters/WaveData.h"
#include "data/records/HeroesData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/render/Renderer.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/Loadout.h"
#include "rules/MissionManager.h"
#include "rules/PromotionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "rules/store/ItemOffers.h"

using NumberUtil::BigIntMultiply;

namespace {

constexpr size_t kCrowd = 15;  // with so many monsters about, no group follows
constexpr double kSaveInterval = 120;

UserData& User() { return *Data().user; }

int Difficulty() { return DataManager::GetDifficultyNumber(User().currentStage); }

void PlayMusic(SoundBGM music) {
  if (auto* sounds = SoundManager::Instance(); sounds && sounds->CheckSoundOnPopUp())
    sounds->PlayBGM(music);
}

// A strong hero clears a stage every few seconds: their saves are one.
void SaveQuestsSoon() {
  constexpr float kSeconds = 10;
  static Ref<DataManager> saving;
  // The marker means that a save is already on its way, so further requests within the ten seconds
  // join it. The timer empties it first, which lets the next request start a new one; a timer that
  // finds it empty does nothing.
  if (saving.get() == &Data()) return;
  saving = &Data();
  Run::AfterRealtime(kSeconds, [] {
    if (auto* data = std::exchange(saving, {}).get()) data->SaveData(DataType::Quest);
  });
}

void Report(QuestID quest) { QuestManager::ReportQuest(quest, 1, false, true); }
void Report(GuideMissionType mission) { MissionManager::ReportMission(mission, 1); }

void SetCleared(bool isCleared) {
  if (auto* flags = GameManager::Instance()) flags->IsClearStage = isCleared;
}

// Within the map: who shoots from beyond its edge is never reached, and holds the hero up.
float Beside(float place, float least, float most) {
  // Up to 6 units to either side of the group's centre, cut at the edges: a centre of 10 in a map
  // from -12 to 12 gives 4 to 12.
  return Random::Range(std::max(place - 6, least), std::min(place + 6, most));
}

void ReportCoinOfMonsters() {
  if (Data().AccMonsterCoinTemp <= 0) return;
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyGetEvent(CurrencyType::COIN, CurrencyLocation::MONSTER,
                                Data().AccMonsterCoinTemp);
  // Set back so that the next report, from the ten-second loop or from Finish, holds only coins
  // earned since.
  Data().AccMonsterCoinTemp = 0;
}

}  // namespace

RoadMapManager::RoadMapManager(bool isJump) : isJump(isJump) {
  // The map name is fixed here for the stage of this moment. MoveToNextStage compares it with a
  // fresh MapName to learn whether the hero may stay on the map.
  mode = {.name = "Stage", .map = MapName(), .bundle = AssetBundleType::STAGE, .isHome = true};
}

std::string RoadMapManager::MapName() {
  if (Data().IsFinalBossStage()) return "Stage_END";
  // Worlds after the tenth share its map.
  return "Stage_" + std::to_string(std::min(DataManager::GetWorldNumber(User().currentStage), 10));
}

void RoadMapManager::Enter() {
  auto* game = InGameManager::Instance();
  if (auto* events = AppEventManager::Instance())
    events->LogStageStart(GameType::Stage, User().currentStage + 1);
  // Who ended the program within a side mode still has its presets on.
  if (!BorrowedPresets::Current()) game->SetStageSkillRune();
  game->FrozenFriendHero = nullptr;  // however the valley was left
  PlayMusic(SoundBGM::bgm_01);
  const double now = ServerTime::NowSeconds();
  // Enter also runs for each stage begun on the same map, so without the interval a fast hero
  // would cause a save every few seconds.
  if (now - game->lastStageSaveTime > kSaveInterval) {
    game->lastStageSaveTime = now;
    using enum DataType;
    Data().SaveData(DataType::User | Time | Equipment | Quest | RebirthShop);
  }
  game->OnStageChanged(User().currentStage);
}

void RoadMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  if (model) PlaceUI::Dress(*model, facts, Difficulty(), Renderer::mood);
}

void RoadMapManager::Begin() {
  auto* game = InGameManager::Instance();
  const int stageNumber = User().currentStage;
  // Trying the same stage again isn't announced twice. The jump mark is used up by the
  // announcement, so the stages that follow on this map count as ordinary ones.
  if (std::exchange(game->announcedStage, stageNumber) != stageNumber)
    InGameManager::StageAnnounced(stageNumber, std::exchange(isJump, false));
  waveData = std::make_shared<WaveData>(stageNumber, false);
  ListUtil::Shuffle(waveData->monsterDatas);
  // Resets the whole run, isBoss included, and must come before SpawnLoop starts, which would
  // otherwise go straight to the boss.
  run = {.target = waveData->targetWaveCount};
  StartRoutine(SpawnLoop());
  StartRoutine(ReportCoins());
  isMapSettingComplete = true;
  game->ActiveMainCamera(true);
  // The cleared flag is kept in GameManager, not in this map, so a stage whose waves were already
  // beaten offers its boss at once.
  if (const auto* flags = GameManager::Instance()) InGameManager::BossReady(flags->IsClearStage);
}

void RoadMapManager::BeforeHero() { PlaySound(SoundFX::sfx_hero_appear); }

Gauges RoadMapManager::GetGauges() const {
  Gauges gauges = MapManager::GetGauges();
  gauges.title = Data().GetStageText(User().currentStage, true);
  const auto* boss = bossMonster ? bossMonster->GetMonsterData().get() : nullptr;
  if (boss) gauges.title = LanguageManager::GetText(boss->name_key) + "  " + gauges.title;
  if (const auto* game = InGameManager::Instance(); game->IsFeverTime()) {
    gauges.timePart = game->RebirthFeverTimeRate();
    gauges.time = LanguageManager::GetLeftTimeString(int64_t(game->rebirthFeverTime));
  }
  return gauges;
}

// A map has its own colour, which the first difficulties keep.
MapInfo RoadMapManager::Light() const {
  if (lights.empty()) return light;
  // Difficulties beyond the last light use the last one: with three lights, look 5 becomes index
  // 2.
  const size_t look = std::min(size_t(PlaceUI::LookOf(Difficulty())), lights.size() - 1);
  MapInfo shown = lights[look];
  if (look == 0) shown.color = light.color;
  return shown;
}

// Sends the stage's monsters round after round until run.isBoss is set, then clears the field and
// brings the boss. It must not start before waveData and run are filled.
Routine RoadMapManager::SpawnLoop() {
  const auto heroStands = [] { return HeroStands(); };
  const auto runs = [this] { return isMapSettingComplete; };
  const auto hasRoom = [this] { return monsters.size() < kCrowd || run.isBoss; };
  // The first place is chosen by its distance from the hero, so he has to stand there first.
  co_await WaitUntil(heroStands);
  monsters.clear();
  const int total = static_cast<int>(waveData->monsterDatas.size());
  // About ten groups to a round: 42 monsters make groups of 4. Fewer than ten would give 0, which
  // the remainder below can't divide by, hence at least 1.
  const int groupSize = std::max(1, total / 10);
  glm::vec3 place = RandomPlaceAwayFromHero();
  // With no rows the loop below would spin without ever waiting and freeze the game, so an empty
  // wave goes straight to its boss.
  if (total == 0) run.isBoss = true;
  while (!run.isBoss)
    for (int i = 0; i < total && !run.isBoss; ++i) {
      co_await WaitUntil(runs);
      const glm::vec3 at{Beside(place.x, minX, maxX), 0, Beside(place.z, minZ, maxZ)};
      PlaceMonster(waveData->monsterDatas[size_t(i)], at, i);
      if ((i + 1) % groupSize == 0) {
        place = RandomPlace();
        // The crowd is measured only between groups, so it can grow past kCrowd by the rest of a
        // group. The wait also ends when the boss is called, or he would have to wait for kills.
        co_await WaitUntil(hasRoom);
      }
      co_await WaitSeconds{0.15};
    }
  // The map may have been halted since the last monster came, and the boss must not appear in the
  // meantime.
  co_await WaitUntil(runs);
  ForceDieMonsters();
  const WaveData last(User().currentStage, true);
  if (last.monsterDatas.empty()) co_return;
  const MonsterData& entry = last.monsterDatas.front();
  const glm::vec3 at = BossPlace();
  auto* boss = CreateFighter<Monster>("Mon_" + std::to_string(entry.id), object, at);
  Admit(boss, entry, at, 0, false);  // the panel shows how it is
  // From here on GetGauges puts the boss's name before the stage title.
  bossMonster = boss;
  run.untilRage = entry.rageTime;
}

// Pays first, whoever fell. A boss then ends the stage, while a minion counts for the quests and
// may complete the wave.
void RoadMapManager::OnKill(Monster* monster) {
  Pay(monster);
  if (monster->GetCharacterType() == CharacterType::BOSS) {
    Report(QuestID::KILL_BOSS);
    return InGameManager::Instance()->ClearStage();
  }
  Report(QuestID::KILL_MINIONS);
  Report(QuestID::KILL_MINIONS_COMEBACK);
  Report(GuideMissionType::KILL_MINIONS);
  // Behind the front the boss comes only when it is called.
  if (GetStageProgressRate() != 1 || run.isBoss || User().currentStage != User().bestStage) return;
  // Stays set until the walk through the exit, so the boss is still on offer if the stage begins
  // again.
  SetCleared(true);
  if (Preference::LoadPreference(Pref::AUTO_BOSS, true))
    InGameManager::Instance()->StartBossStage();
  else
    InGameManager::BossReady(true);
}

void RoadMapManager::RewardMonsterKillCoin(Monster* monster) {
  BigInteger coin = monster->GetMonsterData()->coin;
  // The promotion is a share on top, then the rate multiplies the sum. With 100 coins, a promotion
  // of 0.5 and a rate of 2 that makes 150, then 300, and 600 when coins are doubled.
  if (const auto* boosts = PromotionManager::Instance())
    coin += BigIntMultiply(coin, boosts->coinPromotion);
  coin = BigIntMultiply(coin, Gains::CoinRate());
  if (Data().IsDoubleCoin()) coin *= 2;
  Data().AddCoin(coin, CurrencyLocation::MONSTER, false);
  InGameManager::Gained({Gain::Coin, monster->Position(),
                         monster->GetCharacterType() == CharacterType::BOSS ? 5 : 1});
}

void RoadMapManager::DropReward(Monster* monster) {
  const float rate = monster->GetMonsterData()->dropRate * Gains::DropRate();
  const glm::vec3 place = monster->Position();
  if (Data().HasInvenSpace() && Quarnel::Utils::CheckProbability(rate))
    DropEquipment(monster, place);
  if (monster->GetCharacterType() != CharacterType::BOSS) return;
  // These come on top of the chance roll above, scattered by up to half a unit so that they don't
  // lie in one spot.
  for (int i = 0; i < Data().GetCurVipData().boss_equip_drop; ++i)
    DropEquipment(monster,
                  place + glm::vec3(Random::Range(-0.5f, 0.5f), 0, Random::Range(-0.5f, 0.5f)));
}

void RoadMapManager::DropEquipment(Monster* monster, const glm::vec3& place) {
  const auto item = RewardManager::DropEquipment(*monster->GetMonsterData(), false);
  if (auto* pools = ObjectPoolManager::Instance(); pools && item)
    if (auto* drop = pools->GetObjectFromPool(PoolObjectType::game_equip_drop, place))
      drop->Get<InGameDropEquipment>()->SetData(item, std::nullopt, CharacterType::NORMAL,
                                                RewardType::NONE);
  // Runs for every drop attempt, even if no item or no pooled object came of it.
  CheckAlchemyHero();
}

void RoadMapManager::CheckAlchemyHero() {
  const Hero* hero = Battle::PlayersHero();
  if (!hero) return;
  // A copy of the list, so a leader skill may change the hero's companions without upsetting this
  // loop.
  const auto companions = hero->currentHeroes();
  for (const auto& companion : companions) {
    const auto& data = companion ? companion->GetHeroesData() : nullptr;
    const auto* row = data ? data->MetaData() : nullptr;
    // Each companion rolls for itself: a rate of 0.25 acts on about one drop in four.
    if (row && row->skill_id == HeroesSkillID::skill_alchemy &&
        data->leaderSkillRate() > Random::Value())
      companion->ActionLeaderSkill();
  }
}

void RoadMapManager::ClearMonsterAction() {
  StartRoutine(MoveLastAction());
  Report(QuestID::CLEAR_STAGE);
  Report(GuideMissionType::CLEAR_STAGE);
  if (auto* events = AppEventManager::Instance())
    events->LogStageClear(GameType::Stage, User().currentStage + 1);
}

Routine RoadMapManager::MoveLastAction() {
  auto* game = InGameManager::Instance();
  if (const Hero* hero = game->hero.get()) {
    glm::vec3 way = Unit(hero->Forward());
    way.z = std::abs(way.z);  // a portal before him would hide him
    // Five units ahead: facing (0.6, 0, -0.8) is turned to (0.6, 0, 0.8), so the portal is meant
    // for 3 to the side and 4 into the depth before KeepInMap adjusts it.
    const glm::vec3 place = KeepInMap(hero->Position() + way * 5.0f, true);
    auto* pools = ObjectPoolManager::Instance();
    auto* portal =
        pools ? pools->GetObjectFromPool(PoolObjectType::game_show_hero, place) : nullptr;
    if (portal) portal->Get<HeroSpawn>()->Init(mode.name, 1, true);
    // The portal may be gone before the hero is there.
    auto* goal = GameObject::Create("Exit", object);
    goal->SetPosition(place);
    co_await WalkHero(goal);
  }
  // The walk takes time. If the map is no longer set up by its end, the stage must not be moved on
  // from here.
  if (!isMapSettingComplete) co_return;
  // Taken back before the move, since Begin of the next stage reads the flag and would offer its
  // boss straight away.
  SetCleared(false);
  InGameManager::BossReady(false);
  game->MoveToNextStage(1);
}

Routine RoadMapManager::ReportCoins() {
  for (;;) {
    co_await WaitSeconds{10};
    ReportCoinOfMonsters();
  }
}

void RoadMapManager::OnPlayerDie(CharacterType killer) {
  UserData& user = User();
  // Counts defeats until a new best stage, where MoveToNextStage logs the number and starts again
  // from 0.
  ++user.tryBestStage;
  if (auto* events = AppEventManager::Instance())
    events->LogFailStageEvent(user.currentStage, killer);
  if (user.currentStage >= user.GetCheckBestStage() && user.level > 20)
    OfferRevenge(user.currentStage);
  InGameManager::Instance()->ShowGuideOnHeroDeath();
}

void RoadMapManager::Finish() {
  // Sends what has gathered since the last ten-second report.
  ReportCoinOfMonsters();
  MapManager::Finish();
}

void InGameManager::MoveToLastStage() { Play<RoadMapManager>(); }
void InGameManager::MoveToStage(int stage) {
  // Comes first because the new map manager picks its map from currentStage.
  User().currentStage = stage;
  MoveToLastStage();
}
void InGameManager::MoveToPreviousStage() { MoveToStage(std::max(0, User().currentStage - 1)); }

void InGameManager::StartBossStage() {
  Restore();
  // Only raises the flag. SpawnLoop sees it between two monsters, leaves its round and creates the
  // boss itself.
  if (mapManager) mapManager->run.isBoss = true;
  PlayMusic(SoundBGM::bgm_boss);
}

// Moves the player on by count stages, keeps the records, and then either continues on the same
// map or loads a new one. A count other than 1 is shown as a jump.
void InGameManager::MoveToNextStage(int count) {
  UserData& user = User();
  const auto& stages = SpecDataManager::Instance()->Stages();
  const int last = stages.empty() ? user.currentStage : stages.back().stage_max - 3;
  const bool wasHome = mode.isHome;
  for (int i = 0; i < count; ++i) {
    // At the road's end the last boss rises again: only his first fall is told.
    const bool isToldAlready =
        user.currentStage > last && Data().IsFirstClearedDifficulty(Difficulty());
    // Asked before the number changes, as it concerns the stage being left.
    if (wasHome && Data().IsFinalBossStage() && !isToldAlready) DifficultyCleared();
    // Holds the player at last + 1: with last 1000, stage 999 becomes 1000, and 1001 stays 1001.
    // curAccStage below still grows there.
    user.currentStage = std::min(user.currentStage, last) + 1;
    ++user.curAccStage;
    if (const auto& shop = Data().GetRebirthShopData())
      shop->remainStage = std::max(0, shop->remainStage - 1);
  }
  // Read before bestStage is raised, otherwise the comparison below could miss a new record.
  const int bestEver = user.GetCheckBestStage();
  user.bestStage = std::max(user.bestStage, user.currentStage);
  if (user.currentStage > bestEver) {
    BestStageRaised(user.bestStage);
    if (auto* events = AppEventManager::Instance())
      events->LogBestStageEvent(user.bestStage, user.tryBestStage);
    user.tryBestStage = 0;
  }
  QuestManager::ReportQuest(QuestID::REACH_STAGE, user.GetCheckBestStage(), false, false);
  SaveQuestsSoon();
  if (count == 1 && wasHome && hero && mapManager && mode.map == RoadMapManager::MapName()) {
    // The hero goes on where he is.
    StopRun();
    // Finish closes the old stage while Enter and Begin open the new one on the standing map.
    // StopRun comes first, so the old spawn routine can't add monsters to the new run.
    mapManager->Finish();
    ClosePortal();
    mapManager->Enter();
    mapManager->Begin();
    // SetUp is left out on this path, so the light has to be renewed by hand.
    LightMap();
    for (auto& skill : Data().Skills()) skill->Cool = 0;
    Restore();
    GameManager::RefreshUI();
  } else {
    // Another map, a jump or a missing hero needs a full start; the argument becomes isJump.
    Play<RoadMapManager>(count != 1);
  }
  if (wasHome && Data().IsFirstStage()) Data().SaveData(DataType::ALL);
}
