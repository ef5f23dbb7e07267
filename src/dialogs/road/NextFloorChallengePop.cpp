/*
 * Asks whether to go on to the next floor, showing for lv 4 the labels "x4" and "x5". Buttons and
 * closing all pass through Answer.
 */
#include "dialogs/road/NextFloorChallengePop.h"

#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"

NextFloorChallengePop* NextFloorChallengePop::ShowPop(int lv, std::function<void(bool)> callback) {
  auto* pop = GetInstantiateComponent<NextFloorChallengePop>();
  if (!pop) return nullptr;
  pop->onFinish = std::move(callback);
  pop->currentCountText->text = "x" + std::to_string(lv);
  pop->nextCountText->text = "x" + std::to_string(lv + 1);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void NextFloorChallengePop::Answer(bool goesOn) {
  // Emptied before the call, so a second click while the popup hides is not reported.
  if (auto answer = std::exchange(onFinish, {})) answer(goesOn);
  Hide();
}

UI_CLASS(NextFloorChallengePop, UEPopup) {
  BIND_FIELDS(currentCountText, nextCountText)
  BIND_HANDLERS(ChallengeNextStage, GiveUpNextStage)
}
