/*
 * Carries a challenge from its start to the way home. GameManager::PlayChallenge asks for the
 * asset bundle, StartChallenge takes the ticket and has InGameManager set up the map for the type.
 * When a run is over, its map calls PostResult, which ends the fight and hands the rank on; GoHome
 * then leaves the map.
 */
#include "modes/challenge/ChallengeMapManager.h"

#include "battle/hero/Hero.h"
#include "data/records/TimeData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/RankInfo.h"
#include "foundation/services/AssetBundleManager.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "modes/WithBundle.h"
#include "modes/challenge/ChallengeBossMapManager.h"
#include "modes/challenge/ChallengeTowerMapManager.h"
#include "modes/challenge/ChallengeTreasureMapManager.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

void ChallengeMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  firstPositionCenter = AddPlace(object, "First", facts["first"]);
  endPositionCenter = AddPlace(object, "End", facts["end"]);
}

// ChallengePop posts under the same key, so runs and sweeps meet on one board. It ends in the
// server number, such as "_S3", which keeps the servers apart.
std::string ChallengeMapManager::RankingKey(ChallengeType type) {
  return "Challenge_" + std::string(EnumName(type)) + "_S" +
         std::to_string(NetworkManager::Instance()->server);
}

ChallengeMapManager::ChallengeMapManager(ChallengeType type, int level)
    : kind(Challenge::Of(type)),
      challengeWaveData(type, level),
      challengeData(Data().GetChallengeDataByType(type)) {
  mode = {.name = "Challenge",
          .map = "Challenge_" + std::string(EnumName(type)),
          .bundle = AssetBundleType::CHALLENGE,
          .music = SoundBGM::bgm_challenge};
  // Has to follow the assignment above, which sets the whole of mode anew.
  mode.saved |= DataType::Equipment;
}

Gauges ChallengeMapManager::GetGauges() const {
  Gauges gauges = MapManager::GetGauges();
  gauges.icon = RewardKind::Icon({RewardType::CHEST, kind.chest, 1});
  gauges.won = "x" + std::to_string(Chests());
  gauges.chest = kind.chest;
  gauges.askExit = LanguageID::MSG_ASK_EXIT_CHALLENGE;
  return gauges;
}

Routine ChallengeMapManager::MoveFirstAction() {
  co_await WalkHero(firstPositionCenter);
  // Tick of the boss map waits for this, so the walk costs no fighting time.
  isMapSettingComplete = true;
}

void ChallengeMapManager::PostResult(int64_t score, std::function<void(int)> onRanked) {
  isMapSettingComplete = false;
  LoadingPop::ShowPop(false);
  const auto finish = [map = Ref<ChallengeMapManager>(this),
                       onRanked = std::move(onRanked)](int rank) {
    LoadingPop::HidePop();
    // The map may be gone by the time the server answers; the caller still gets its rank.
    if (map) map->Finish();
    onRanked(rank);
  };
  // While the day's scores are counted nothing is posted, and the caller gets rank 0 at once.
  if (!GameManager::CanPlayDailyRankingContents()) return finish(0);
  NetworkManager::Instance()->UpdateDailyRanking(
      RankingKey(kind.type), score, Data().time->latLogin, true, Data().GetRankInfo(),
      [finish](NetworkState state, const std::shared_ptr<DailyRankingInfo>& info) {
        const bool isRanked = state == NetworkState::NORMAL && info && info->myInfo;
        finish(isRanked ? info->myInfo->rank : 0);
      });
}

void ChallengeMapManager::GoHome() {
  // The stage changes first, since the challenge's map names this bundle as its own.
  InGameManager::Instance()->MoveToLastStage();
  if (auto* bundles = AssetBundleManager::Instance())
    bundles->UnLoadAsset(AssetBundleType::CHALLENGE);
}

void GameManager::PlayChallenge(int type) {
  WithBundle(
      AssetBundleType::CHALLENGE, [type] { StartChallenge(type); }, LanguageID::MSG_CHECK_NETWORK);
}

void GameManager::StartChallenge(int type) {
  auto& data = *DataManager::Instance();
  auto* battle = InGameManager::Instance();
  const Challenge& kind = Challenge::Of(static_cast<ChallengeType>(type));
  const auto record = data.GetChallengeDataByType(kind.type);
  // Checked before the ticket is taken, so a start that can't happen costs nothing. Whether there
  // is a ticket at all is for the caller to check, as ChallengePop does.
  if (!battle || !record) return;
  record->ticket -= 1;
  // Ties the record to the current day; once latLogin moves on, ChallengePop takes it for a day
  // that is still to be paid.
  record->dateNumber = data.UserTimeData()->latLogin;
  QuestManager::ReportQuest(QuestID::TRY_CHALLENGE, 1, false, true);
  QuestManager::ReportQuest(kind.quest, 1, false, true);
  AppEventManager::Instance()->LogCommonEvent(kind.event);
  // Saved before the battle begins, so leaving it early doesn't bring the ticket back.
  data.SaveData(DataType::User | DataType::Quest | DataType::Challenge);
  battle->PlayChallenge(kind.type);
  if (auto* ui = GameUI::Instance()) ui->CloseAllTab();
  RefreshUI();
}

void InGameManager::PlayChallenge(ChallengeType type) {
  if (type == ChallengeType::BOSS) return Play<ChallengeBossMapManager>();
  if (type == ChallengeType::TOWER) return Play<ChallengeTowerMapManager>(1);
  Play<ChallengeTreasureMapManager>();
}
