/*
 * Runs a timed fight against one dummy and turns the damage meter's total into a score. Begin
 * places the dummy and starts the meter, and Tick counts down until EndGame. ResultGame then keeps
 * a new best, sends the score to the weekly ranking and shows the result, from which GoHome leads
 * back to the last stage. The flag isFinish lets only the first ending through, be it the clock or
 * the player.
 */
#include "modes/training/TrainingMapManager.h"

#include "battle/Fighters.h"
#include "battle/monsters/Monster.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "hud/GameUI.h"
#include "hud/company/DpsUI.h"
#include "ingame/InGameManager.h"
#include "modes/training/TrainingResultPop.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {
constexpr int kTitle = 1557;
}

TrainingMapManager::TrainingMapManager() {
  mode = {.name = "Training",
          .map = "Training",
          .panel = "TrainingPanel",
          .bundle = AssetBundleType::TRAINING,
          .isNarrow = true,
          .isMeasured = true};
}

Gauges TrainingMapManager::GetGauges() const {
  // The bar shows the share of time left: 15 of 30 seconds give 0.5.
  return {.title = LanguageManager::GetText(kTitle),
          .timePart = leftTime / maxTime,
          .time = Gauges::Say(LanguageID::COMMON_REMAIN_TIME, LeftTimeSpan()),
          .askExit = LanguageID::MSG_ASK_EXIT_TRAINING};
}

void TrainingMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  GameObject* place = AddPlace(object, "Dummy", facts["dummy"]);
  trainingMonster = CreateFighter<TrainingMonster>("TrainingDummy", object,
                                                   place ? place->Position() : BossSpawnPos());
}

void TrainingMapManager::Begin() {
  auto record = std::make_shared<MonsterData>();
  trainingMonster->InitData(record, trainingMonster->Position(), 0);
  monsters.push_back(trainingMonster.get());
  if (auto* ui = GameUI::Instance(); ui && ui->dpsUI) {
    // Remembered so that OnDestroy switches the meter off only if it was off before the run.
    wasMeasuring = ui->dpsUI->isRunning;
    ui->dpsUI->PlayDpsCheck(true);
  }
  isMapSettingComplete = true;
}

void TrainingMapManager::Tick() {
  if (isFinish) return;
  leftTime -= Clock::delta;
  if (leftTime < 0) EndGame();
}

std::string TrainingMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(leftTime));
}

void TrainingMapManager::FinishGamePrograss(bool isForce) {
  // A forced exit goes straight home without a score; any other ends the run as if the time were
  // up.
  if (!isForce) {
    EndGame();
    return;
  }
  if (std::exchange(isFinish, true)) return;
  GoHome();
}

void TrainingMapManager::EndGame() {
  if (std::exchange(isFinish, true)) return;
  // The last tick leaves it a little below zero, which would show in the gauge.
  leftTime = 0;
  ResultGame();
}

void TrainingMapManager::ResultGame() {
  LoadingPop::ShowPop();
  const auto* ui = GameUI::Instance();
  const BigInteger dps = ui && ui->dpsUI ? ui->dpsUI->TotalDps() : BigInteger(0);
  const int64_t score = NumberUtil::RecordBigIntToLong(dps);
  auto& best = Data().GetUserData()->trainingScore;
  // A score equal to the best is no new record and isn't saved.
  const bool isNewRecord = best < score;
  if (isNewRecord) {
    best = score;
    Data().SaveData(DataType::User);
  }
  // The way home is open whether or not the ranking answers.
  NetworkManager::Instance()->UpdateWeeklyRankingBigInt(
      DataManager::GetTrainingKey(), score, true, Data().GetRankInfo(),
      [map = Ref<TrainingMapManager>(this), isNewRecord](
          NetworkState state, const std::shared_ptr<WeeklyRankingInfo>& info) {
        // Without a usable answer the rank is 0, which the result popup shows as a dash.
        const bool isRanked = state == NetworkState::NORMAL && info && info->myInfo;
        LoadingPop::HidePop();
        // The map may have gone while the request ran. The loading popup is hidden before this
        // test, so it goes away in either case.
        if (!map) return;
        map->Finish();
        TrainingResultPop::ShowPop(isNewRecord, isRanked ? info->myInfo->rank : 0,
                                   [](bool) { GoHome(); });
      });
}

void TrainingMapManager::GoHome() {
  // The map is left first, and only then is the bundle that it was built from unloaded.
  InGameManager::Instance()->MoveToLastStage();
  if (auto* bundles = AssetBundleManager::Instance())
    bundles->UnLoadAsset(AssetBundleType::TRAINING);
}

void TrainingMapManager::OnDestroy() {
  if (auto* tabs = TabUI::Instance()) tabs->CloseAllTab();
  auto* ui = GameUI::Instance();
  if (ui && ui->dpsUI && !wasMeasuring) ui->dpsUI->PlayDpsCheck(false);
}

void InGameManager::PlayTraining() { Play<TrainingMapManager>(); }
