/*
 * Carries a season run from its first wave to its result. A kill pays spirits, which buy levels at
 * once, and may clear the stage; ClearMonsterAction then begins the next wave. ResultGame closes
 * the run: it freezes the score, saves it, posts it and shows the result when the reply is in. The
 * subclass supplies the waves, the pay and the score's fraction, while SeasonMode supplies
 * pointers to members, so that the same code reaches the fields of whichever season is played.
 */
#include "modes/seasons/SeasonMapManager.h"

#include <algorithm>

#include "battle/monsters/Monster.h"
#include "data/spec/LanguageManager.h"
#include "engine/math/Rounding.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/Utils.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/road/StageOpenPop.h"
#include "modes/seasons/SeasonResultPop.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

// The map keeps a reference to the season, and mode its address, so neither holds a copy.
SeasonMapManager::SeasonMapManager(GameType type, int wave)
    : season(SeasonMode::Of(type)), waveLv(wave) {
  mode = {.name = std::string(EnumName(type)),
          .map = std::string(EnumName(type)),
          .panel = "SeasonStageUI",
          .bundle = season.bundle,
          .music = season.music,
          .clearDelay = 0.5f,
          .season = &season};
}

std::string SeasonMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(std::max(0.0f, leftTime)));
}

void SeasonMapManager::ShowSeasonTab(bool isOn) {
  auto* tabs = TabUI::Instance();
  if (!tabs) return;
  if (season.type == GameType::Forest) tabs->ShowForestTabBtn(isOn);
  if (season.type == GameType::Frozen) tabs->ShowFrozenTabBtn(isOn);
  if (season.type == GameType::Spring) tabs->ShowSpringTabBtn(isOn);
}

void SeasonMapManager::ShowWave(int wave) {
  waveLv = wave;
  // The gauges go on saying it; the banner would lie on the fight.
  StageOpenPop::ShowPop(
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_FOREST_STAGE), wave), 1.4f,
      false);
  ShowSeasonTab(true);
}

// Turns a share into 0 to 9999: 0.98764 is rounded to 0.9876 and gives 9876. A full share would
// give 10000 and is cut to 9999, because the score is read back with a division by 10000 and the
// part must not spill into the wave.
int SeasonMapManager::PartOf(float share) {
  return std::clamp(RoundToInt(Quarnel::Utils::RoundFloat(share, 4) * 10000), 0, 9999);
}

void SeasonMapManager::OnKill(Monster* monster) {
  // The pay comes first, since clearing the stage moves the run on.
  DropSpirit(monster);
  if (IsWaveKilled(*monster)) InGameManager::Instance()->ClearStage();
}

void SeasonMapManager::DropSpirit(Monster* monster) {
  const auto amount = SpiritsOf(*monster);
  if (!amount) return;
  (Data().*season.add)(*amount, CurrencyLocation::MONSTER);
  season.BuyLevels();
  monsterSpiritCount += *amount;
  auto* ui = GameUI::Instance();
  auto* pools = ObjectPoolManager::Instance();
  // A zero amount has still been booked above; it just sends no soul flying. Without the screen or
  // the pools the pay stands as well, only unseen.
  if (*amount < 1 || !ui || !pools) return;
  const glm::vec3 counter = season.type == GameType::Forest   ? ui->ForestPosition()
                            : season.type == GameType::Frozen ? ui->FrozenPosition()
                                                              : ui->SpringPosition();
  const bool isBoss = monster->GetCharacterType() == CharacterType::BOSS;
  if (auto* drop = pools->GetObjectFromPool(PoolObjectType::game_soul_drop, monster->Position()))
    drop->Get<InGameDropSoul>()->SetData(counter,
                                         isBoss ? CharacterType::BOSS : CharacterType::NORMAL);
  ui->Refresh();
}

void SeasonMapManager::FinishGamePrograss(bool isForce) {
  if (isFinish) return;
  // Set only while the run is open, so a late call can't turn a logged "fail" into an "exit".
  isForceFinish = isForce;
  ResultGame();
}

void SeasonMapManager::ClearMonsterAction() {
  if (!isFinish) BeginWave(waveLv + 1);  // the player may have left since the last kill
}

void SeasonMapManager::ResultGame() {
  // The flag goes up before anything else: a second call returns here, and ClearMonsterAction
  // begins no further wave while the reply is awaited.
  if (std::exchange(isFinish, true)) return;
  const int part = ScorePart(), reward = ClearReward();
  StopAllRoutines();
  isMapSettingComplete = false;

  const int score = PackSeasonScore(waveLv, part);
  int& best = Data().user.get()->*season.score;
  // Compared before best is raised, or no run would count as a record. Equalling the old score
  // isn't one.
  const bool isNewRecord = best < score;
  best = std::max(best, score);
  // Saved before the score is posted, so the record doesn't depend on the network.
  Data().SaveData(DataType::User | DataType::Hero);  // kills have bought levels
  LoadingPop::ShowPop();
  season.PostScore(score, [map = Ref<SeasonMapManager>(this), part, reward,
                           isNewRecord](const std::shared_ptr<WeeklyRankingInfo>& info) {
    LoadingPop::HidePop();
    // The map may have been destroyed while the reply was on its way.
    if (!map) return;
    const SeasonMode& mode = map->season;
    // Without a reply the rank is 0 and the result is shown all the same.
    const int ranking = info && info->myInfo ? info->myInfo->rank : 0;
    // Copied out of the map, because the dialog's callback runs later and must not need it.
    const int wave = map->waveLv, spirits = map->monsterSpiritCount;
    map->Finish();
    const UserData& user = *Data().user;
    if (auto* events = AppEventManager::Instance())
      events->LogRankingDungeonEndData(mode.word, map->isForceFinish ? "exit" : "fail",
                                       RoundToInt(map->playTime), user.*mode.room, ranking, wave,
                                       user.*mode.score / 10000,
                                       static_cast<int>((Data().*mode.balance)()));
    SeasonResultPop::ShowPop(mode, wave, part, reward, isNewRecord, ranking, [&mode, spirits] {
      // The map is left first, and only then is the bundle it was played from unloaded.
      InGameManager::Instance()->MoveToLastStage();
      if (auto* bundles = AssetBundleManager::Instance()) bundles->UnLoadAsset(mode.bundle);
      if (mode.quest) QuestManager::ReportQuest(*mode.quest, spirits, true, true);
    });
  });
}

void SeasonMapManager::Finish() {
  MapManager::Finish();
  // An end that didn't come through ResultGame also blocks it from here on.
  isFinish = true;
}

void SeasonMapManager::OnDestroy() {
  ShowSeasonTab(false);
  if (auto* tabs = TabUI::Instance()) tabs->CloseAllTab();
}

void InGameManager::PlaySeason(GameType type, int stageLv) {
  if (type == GameType::Forest) return PlayForest(stageLv);
  if (type == GameType::Frozen) return PlayFrozen(stageLv);
  PlaySpring(stageLv);
}
