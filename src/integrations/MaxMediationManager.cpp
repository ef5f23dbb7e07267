#include "integrations/MaxMediationManager.h"

#include "data/records/SettingData.h"
#include "data/store/DataManager.h"
#include "foundation/scheduling/Run.h"

void MaxMediationManager::PlayReward(RewardVideoType, std::function<void(bool)> onCallback) {
  const auto* data = DataManager::Instance();
  if (data && data->GetRoyalGrade() != 0) return onCallback(true);
  Run::AfterRealtime(0.6f, [onCallback = std::move(onCallback)] {
    onCallback(true);
    if (const auto* player = DataManager::Instance(); player && player->settingData)
      ++player->settingData->adVCnt;
    CompleteRewarded();
  });
}
