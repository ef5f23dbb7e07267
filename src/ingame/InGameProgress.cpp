// Kills, cleared stages, deaths: what moves the player on.
#include <algorithm>
#include <cmath>

#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/PurchaseProductID.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/CoroutineHelper.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PromotionManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "rules/store/ItemOffers.h"

namespace {

// Fills hit points and mana to their maximum; a hero without data yet is left alone.
void Restore(Hero& hero) {
  if (!hero.heroData) return;
  hero.heroData->curHp = hero.heroData->maxHp;
  hero.heroData->curMana = hero.heroData->maxMana;
}

// The argument's type picks the overload: a QuestID counts one for the quests, a GuideMissionType
// one for the guide missions. The same event is often reported to both.
void Report(QuestID quest) { QuestManager::ReportQuest(quest, 1, false, true); }
void Report(GuideMissionType mission) { MissionManager::ReportMission(mission, 1); }

}  // namespace

void InGameManager::KilledMonster(Monster* monster) {
  // A monster without data has no reward to read, so it doesn't count as a kill at all.
  if (!mapManager || !monster->GetMonsterData()) return;
  MapManager& map = *mapManager;
  const bool isBoss = monster->GetCharacterType() == CharacterType::BOSS;
  // Comes first, so that the checks for a finished wave or stage further down include this kill.
  map.AddMonsterKillCount();
  // These three modes pay in spirits and leave here, without coins, stones or experience. The
  // forest is won with its boss, the other two with the last monster of a wave.
  if (gameType == GameType::Spring || gameType == GameType::Frozen ||
      gameType == GameType::Forest) {
    map.DropSpirit(monster);
    if (gameType == GameType::Forest ? isBoss : map.IsWaveKilled(monster)) ClearStage();
    return;
  }
  map.RewardMonsterKillCoin(monster);
  map.RewardMonsterKillStone(monster);
  map.DropReward(monster);
  AddExp(Gains::Exp(monster->GetMonsterData()->exp));

  // One kill wins a raid. If the progress below is full as well, the second ClearStage() finds the
  // first one waiting and returns.
  if (gameType == GameType::Raid) ClearStage();
  if (gameType == GameType::Stage && isBoss) {
    Report(QuestID::KILL_BOSS);
    ClearStage();
    StopRoutine(monsterCoinTimer);
    monsterCoinTimer = nullptr;
  } else if (gameType == GameType::Stage) {
    Report(QuestID::KILL_MINIONS);
    Report(QuestID::KILL_MINIONS_COMEBACK);
    Report(GuideMissionType::KILL_MINIONS);
    // One timer serves many kills; while it runs, further kills don't start another.
    if (!monsterCoinTimer)
      monsterCoinTimer = CoroutineHelper::Instance()->StartRoutine(ReportMonsterCoin());
  }
  if (map.GetStageProgressRate() != 1) return;
  if (gameType != GameType::Stage) {
    ClearStage();
    return;
  }
  const auto& user = *Data().GetUserData();
  // The boss is offered on the foremost stage alone. A player who has gone back to an earlier one,
  // or is already facing the boss, gets no offer.
  if (map.isBossStage || user.currentStage != user.bestStage) return;
  if (auto* flags = GameManager::Instance()) flags->IsClearStage = true;
  // On unless the player has switched it off; then the screen is told, and the player calls the
  // boss.
  if (Preference::LoadPreference(Pref::AUTO_BOSS, true))
    StartBossStage();
  else
    BossReady(true);
}

void InGameManager::AddExp(int64_t exp) {
  if (!Data().AddExp(exp, false)) return;
  if (hero) hero->InitHeroData(nullptr, false);
  GameManager::RefreshUI();
}

void InGameManager::ClearStage() {
  if (!mapManager || !mapManager->isMapSettingComplete || stageWaitRun) return;
  const MapManager& map = *mapManager;
  // A win over a boss, a dungeon or a challenge is left to sink in for a full second, an ordinary
  // stage for half of one.
  const float delay = map.isBossStage || map.isDungeon || map.isChallenge ? 1 : 0.5f;
  if (hero) {
    hero->SetReady();
    hero->SetInvincible(delay);
  }
  stageWaitRun = Run::After(delay, Guard(this, [this] { ClearAction(); }));
}

void InGameManager::ClearAction() {
  stageWaitRun = nullptr;
  if (!mapManager) return;
  // Noted beforehand, since clearing may already lead into another mode and change gameType.
  const GameType cleared = gameType;
  mapManager->ClearMonsterAction();
  if (cleared == GameType::Stage) {
    Report(QuestID::CLEAR_STAGE);
    Report(GuideMissionType::CLEAR_STAGE);
    if (auto* events = AppEventManager::Instance())
      events->LogStageClear(cleared, Data().GetUserData()->currentStage + 1);
  }
  if (cleared != GameType::Dungeon) return;
  switch (dungeonType) {
    case DungeonType::COIN:
      Report(QuestID::CLEAR_COIN_DUNGEON);
      return Report(GuideMissionType::CLEAR_COIN_DUNGEON);
    case DungeonType::EQUIP:
      Report(QuestID::CLEAR_EQUIP_DUNGEON);
      return Report(GuideMissionType::CLEAR_EQUIP_DUNGEON);
    case DungeonType::EXP:
      Report(QuestID::CLEAR_EXP_DUNGEON);
      return Report(GuideMissionType::CLEAR_EXP_DUNGEON);
    default:
      return;
  }
}

void InGameManager::StartBossStage() {
  // He meets the boss with full hit points and mana, whatever the minions left him.
  if (hero) Restore(*hero);
  if (mapManager) mapManager->StartBossStage();
  if (auto* sounds = SoundManager::Instance(); sounds && sounds->CheckSoundOnPopUp())
    sounds->PlayBGM(SoundBGM::bgm_boss);
}

void InGameManager::MoveToNextStage(int count) {
  auto& user = *Data().GetUserData();
  const auto& stages = SpecDataManager::Instance()->Stages();
  // Taken before the stage changes, to tell below whether the step leaves the region.
  const std::string region = MapName({GameType::Stage, user.currentStage});
  // Holds the player back near the end of the table. With a stage_max of 100, `last` is 97: a step
  // from 97 leads to 98, and from there the next is first set back to 97 and ends at 98 again.
  // With an empty table the whole call gains one stage at most, however large the count.
  const int last = stages.empty() ? user.currentStage : stages.back().stage_max - 3;
  for (int i = 0; i < count; ++i) {
    user.currentStage = std::min(user.currentStage, last);
    if (gameType == GameType::Stage && Data().IsFinalBossStage()) DifficultyCleared();
    ++user.currentStage;
    // Grows with each step, even where the current stage is held at its end.
    ++user.curAccStage;
    if (const auto& shop = Data().GetRebirthShopData())
      shop->remainStage = std::max(0, shop->remainStage - 1);
  }
  auto* events = AppEventManager::Instance();
  // Read before bestStage is raised, so that the comparison below is with the old record.
  const int bestEver = user.GetCheckBestStage();
  user.bestStage = std::max(user.bestStage, user.currentStage);
  if (user.currentStage > bestEver) {
    BestStageRaised(user.bestStage);
    if (events) events->LogBestStageEvent(user.bestStage, user.tryBestStage);
    // Set to zero after the log has taken it: deaths are counted anew towards the next record.
    user.tryBestStage = 0;
  }
  QuestManager::ReportQuest(QuestID::REACH_STAGE, user.GetCheckBestStage(), true, false);
  const bool wasStage = gameType == GameType::Stage;
  // A single step within a region keeps map and hero and just fills the stage again. A jump, a
  // change of region or the way home from another mode goes through Play(), which builds
  // everything anew.
  const bool isSameRegion = count == 1 && wasStage && hero && mapManager &&
                            region == MapName({GameType::Stage, user.currentStage});
  if (isSameRegion) {  // the hero goes on where he is
    // A clear still waiting belongs to the stage being left and would otherwise win the next one
    // at once.
    StopRun();
    mapManager->Finish();
    ClosePortal();
    // Stages count from 0 inside and from 1 in the log.
    if (events) events->LogStageStart(GameType::Stage, user.currentStage + 1);
    EnterStage();
    mapManager->Init(false);
    LightMap(user.currentStage);
    for (auto& skill : Data().Skills()) skill->Cool = 0;
    Restore(*hero);
    GameManager::RefreshUI();
  } else {
    Play({GameType::Stage, user.currentStage, nullptr, count != 1});
  }
  if (wasStage && Data().IsFirstStage()) Data().SaveData(DataType::ALL);
  // Coins gathered on the old stage are logged now and don't wait for the timer.
  ReportCoinOfMonsters();
}

void InGameManager::ReportCoinOfMonsters() {
  auto* player = DataManager::Instance();
  if (!player || player->AccMonsterCoinTemp <= 0) return;
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyGetEvent(CurrencyType::COIN, CurrencyLocation::MONSTER,
                                player->AccMonsterCoinTemp);
  // Emptied after the report, so no coin is logged twice; with nothing gathered the call returns
  // above.
  player->AccMonsterCoinTemp = 0;
}

Routine InGameManager::ReportMonsterCoin() {
  const Ref<InGameManager> self = this;  // the routine's host may outlive it
  while (self) {
    co_await WaitSeconds{10};
    // The manager may have gone during the ten seconds, so this is checked before any member is
    // touched.
    if (!self) co_return;
    ReportCoinOfMonsters();
    // Checked after the report, so the last coins of the stage are still logged when the player
    // has left for another mode.
    if (gameType != GameType::Stage) break;
  }
  // Frees the handle; the next minion killed on a stage can start a new timer.
  if (self) monsterCoinTimer = nullptr;
}

void InGameManager::OnPlayerDie(CharacterType killer) {
  if (gameType != GameType::Stage) return;
  auto& user = *Data().GetUserData();
  // Deaths since the last record; MoveToNextStage() logs and clears the number when a new one is
  // set.
  ++user.tryBestStage;
  if (auto* events = AppEventManager::Instance())
    events->LogFailStageEvent(user.currentStage, killer);
  // The offer needs level 21 or more and a death at the player's foremost stage, not one on a
  // stage long since beaten.
  if (user.currentStage >= user.GetCheckBestStage() && user.level > 20)
    OfferRevenge(user.currentStage);
  ShowGuideOnHeroDeath();
}

void InGameManager::ShowGuideOnHeroDeath() { HeroDied(); }

void InGameManager::SetStageSkillRuneNumber(int skillSlot, int runeSlot, int heroesSlot) {
  stageSkillSlotNumber = skillSlot;
  stageRuneSlotNumber = runeSlot;
  stageHeroesSlotNumber = heroesSlot;
  ownsSideSlots = true;
}

void InGameManager::SetStageSkillRune() {
  if (!ownsSideSlots) return;
  // Dropped before anything is put back, so a second call returns above and can't overwrite slots
  // the player has chosen since.
  ownsSideSlots = false;
  auto& build = *Data().GetHeroInfoData();
  build.sSlot = stageSkillSlotNumber;
  build.rSlot = stageRuneSlotNumber;
  build.hSlot = stageHeroesSlotNumber;
  Data().SaveData(DataType::Hero);
  // Follows the slots, because the hero's figures are worked out from them.
  UpdateHeroData();
  GameManager::RefreshUI();
}

void InGameManager::ActionHellSkill(bool isOn, float rate) {
  if (hero) hero->UpdateDarkKnightSkillStat(isOn, rate);
  hellSlowRate = isOn ? 0.2f : 1;
  if (mapManager) mapManager->VisibleStage(!isOn);
}

// The hero as other players meet him: in rankings, duels and as a friend.
void InGameManager::SaveMyInfo() {
  auto snapshot = std::make_shared<RemoteHeroData>();
  snapshot->Copy();
  // The snapshot is filled before it is handed over; without a network manager it is simply
  // dropped.
  if (auto* network = NetworkManager::Instance()) network->SaveRemoteHeroData(snapshot);
}
