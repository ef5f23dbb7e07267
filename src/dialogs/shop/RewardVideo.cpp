/*
 * Takes a tap on a reward button through to its payout. It checks that a video is ready, pauses
 * the fight under a loading cover, and undoes both once the video reports back, before it looks at
 * whether anything was earned.
 */
#include "dialogs/shop/RewardVideo.h"

#include "data/spec/LanguageID.h"
#include "foundation/core/SoundManager.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/QuestManager.h"

void WatchRewardVideo(RewardVideoType type, std::function<void()> onEarned) {
  PlayClick();
  if (!MaxMediationManager::CheckRewardBasedVideo()) {
    ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    return;
  }
  auto* game = InGameManager::Instance();
  // The fight may already be paused, so its state is kept and put back later; always resuming
  // would start a fight that was standing still.
  const bool wasPaused = game && game->isPause;
  if (game) game->SetIsPause(true);
  LoadingPop::ShowPop();
  MaxMediationManager::PlayReward(type,
                                  [wasPaused, type, onEarned = std::move(onEarned)](bool earned) {
                                    LoadingPop::HidePop();
                                    // Looked up again because the fight's manager may have changed
                                    // while the video ran.
                                    if (auto* fight = InGameManager::Instance())
                                      fight->SetIsPause(wasPaused);
                                    if (!earned) {
                                      ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
                                      return;
                                    }
                                    if (auto* events = AppEventManager::Instance())
                                      events->LogAdWatchEvent(type);
                                    QuestManager::ReportQuest(QuestID::WATCH_AD, 1, false, true);
                                    onEarned();
                                  });
}
