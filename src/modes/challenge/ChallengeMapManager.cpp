#include "modes/challenge/ChallengeMapManager.h"

#include "battle/hero/Hero.h"
#include "data/records/TimeData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/RankInfo.h"
#include "foundation/services/AssetBundleManager.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "modes/Menus.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

void ChallengeMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  firstPositionCenter = AddPlace(object, "First", facts["first"]);
  endPositionCenter = AddPlace(object, "End", facts["end"]);
}

std::string ChallengeMapManager::RankingKey(ChallengeType type) {
  return "Challenge_" + std::string(EnumName(type)) + "_S" +
         std::to_string(NetworkManager::Instance()->server);
}

void ChallengeMapManager::Begin(ChallengeType type, int chest) {
  challengeData = Data().GetChallengeDataByType(type);
  ShowMenus(false);
  if (auto* ui = GameUI::Instance()) ui->SetChestUI(chest);
  isBossStage = false;
  isChallenge = true;
  killMonsterCount = bossBerserkCount = 0;
}

Routine ChallengeMapManager::MoveFirstAction() {
  const auto heroIsThere = [] {
    const Hero* hero = InGameManager::Instance()->hero.get();
    return hero && hero->GetBodyTransform() && hero->AnimController() && hero->PartsReady();
  };
  co_await WaitUntil(heroIsThere);
  const Ref<Hero> hero = InGameManager::Instance()->hero;
  while (hero && firstPositionCenter && hero->ForceMoveToTarget(firstPositionCenter.get(), false))
    co_await WaitEndOfFrame{};
  isMapSettingComplete = true;
}

void ChallengeMapManager::PostResult(int64_t score, std::function<void(int)> onRanked) {
  isMapSettingComplete = false;
  LoadingPop::ShowPop(false);
  const auto finish = [map = Ref<ChallengeMapManager>(this),
                       onRanked = std::move(onRanked)](int rank) {
    LoadingPop::HidePop();
    if (map) map->Finish();
    onRanked(rank);
  };
  if (!GameManager::CanPlayDailyRankingContents()) return finish(0);
  NetworkManager::Instance()->UpdateDailyRanking(
      RankingKey(challengeWaveData->modeType), score, Data().time->latLogin, true,
      Data().GetRankInfo(),
      [finish](NetworkState state, const std::shared_ptr<DailyRankingInfo>& info) {
        const bool isRanked = state == NetworkState::NORMAL && info && info->myInfo;
        finish(isRanked ? info->myInfo->rank : 0);
      });
}

void ChallengeMapManager::GoHome() {
  InGameManager::Instance()->MoveToLastStage();
  if (auto* bundles = AssetBundleManager::Instance())
    bundles->UnLoadAsset(AssetBundleType::CHALLENGE);
}
