/*
 * Shows the weekly training ranking and starts a run. Open loads the training bundle before
 * ShowPop makes or reuses the one popup and asks for the ranking. A click on training leads
 * through the choice of skills, runes and heroes to StartRun, which enters the map and closes the
 * popup.
 */
#include "modes/training/TrainingPop.h"

#include "data/records/UserData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Pref.h"
#include "ingame/InGameManager.h"
#include "modes/RankingRow.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/WithBundle.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/Loadout.h"
#include "rules/store/DataManager.h"

void TrainingPop::Open(std::function<void(bool)> onClosePop) {
  WithBundle(AssetBundleType::TRAINING,
             [onClosePop = std::move(onClosePop)] { ShowPop(onClosePop); });
}

TrainingPop* TrainingPop::ShowPop(std::function<void(bool)> onClosePop) {
  if (!Instance) Instance = GetInstantiateComponent<TrainingPop>();
  if (!Instance) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  Instance->Show(DEFAULT_TWEEN_DURATION, false);
  Instance->onClosePop = std::move(onClosePop);
  Instance->UpdateRankingData();
  return Instance.get();
}

void TrainingPop::UpdateRankingData() {
  // Empties the player's own row until the answer comes; if the request fails, it stays empty.
  myRankingItem->SetData(nullptr);
  LoadingPop::ShowPop();
  // The same call sends the saved best score and brings back the list, so opening the popup also
  // reports a score that didn't get through after its run.
  NetworkManager::Instance()->UpdateWeeklyRankingBigInt(
      DataManager::GetTrainingKey(), Data().user->trainingScore, true, Data().GetRankInfo(),
      [pop = Ref<TrainingPop>(this)](NetworkState state, const auto& info) {
        LoadingPop::HidePop();
        if (!pop || state != NetworkState::NORMAL || !info) return;
        // The player's own row is drawn with the local data, not with what came back.
        if (info->myInfo) info->myInfo->data = Data().GetRankInfo();
        pop->myRankingItem->SetData(info->myInfo);
        // Stored before the list is built, since the cells look up their entries here by index.
        pop->rankings = info->rankings;
        pop->listContainer->InitListData(pop->itemPrefab, static_cast<int>(pop->rankings.size()), 1,
                                         20, pop->listScrollRect.get(),
                                         [pop](int index, UEListComponent* cell) {
                                           static_cast<TrainingRankingPopItem*>(cell)->SetData(
                                               pop->rankings[static_cast<size_t>(index)]);
                                         });
      });
}

void TrainingPop::OnClickTraining() {
  static constexpr Loadout loadout{Pref::TRAINING_SKILL, Pref::TRAINING_RUNE,
                                   Pref::TRAINING_HEROES};
  PlayClick();
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(LanguageID::COMMON_TRAINING), loadout,
                              Guard(this, [this] { StartRun(); }));
}

void TrainingPop::StartRun() {
  // Asks for the bundle again, since the end of a run unloads it. The popup may be gone by the
  // time it is there.
  WithBundle(AssetBundleType::TRAINING, [pop = Ref<TrainingPop>(this)] {
    if (!pop) return;
    InGameManager::Instance()->PlayTraining();
    // Called only once the run has started, and before Hide.
    if (pop->onClosePop) pop->onClosePop(true);
    pop->Hide();
  });
}

UI_CLASS(TrainingPop, UEPopup) {
  BIND_FIELDS(myRankingItem, listContainer, listScrollRect, itemPrefab)
  BIND_HANDLERS(OnClickTraining)
}
