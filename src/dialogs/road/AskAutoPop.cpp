/*
 * Offers one TOKEN_DUNGEON reward for watching a video. ShowPop places it in the reward view, and
 * the click handler reads it back from there to pay it.
 */
#include "dialogs/road/AskAutoPop.h"

#include "data/records/RewardData.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/RewardUI.h"
#include "integrations/MaxMediationManager.h"

AskAutoPop* AskAutoPop::ShowPop() {
  auto* pop = GetInstantiateComponent<AskAutoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->rewardUI->SetData(std::make_shared<RewardData>(RewardType::TOKEN_DUNGEON, 0, 1));
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void AskAutoPop::OnClickShowAd() {
  // The reward is captured on its own and the popup through a Ref, so the payment still goes
  // through if the popup is gone when the video ends.
  WatchRewardVideo(
      RewardVideoType::UNKNWON, [open = Ref<AskAutoPop>(this), reward = rewardUI->Data()] {
        if (open) open->Hide();
        PayRewards({reward}, CurrencyLocation::WATCH_VIDEO, DataType::Npc | DataType::Quest);
      });
}

UI_CLASS(AskAutoPop, UEPopup) {
  BIND_FIELDS(rewardUI)
  BIND_HANDLERS(OnClickShowAd)
}
