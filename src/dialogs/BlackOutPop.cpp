/*
 * Fades a dark popup in and out on a timed routine, with one shared reference that keeps a second
 * from opening meanwhile.
 */
#include "dialogs/BlackOutPop.h"

#include "engine/ui/template/UiClass.h"

void BlackOutPop::ShowPopup() {
  if (instance) return;
  auto* pop = GetInstantiateComponent<BlackOutPop>();
  if (!pop) return;
  instance = pop;
  pop->StartRoutine(pop->ActionBlackOutPop());
}

void BlackOutPop::HidePopup() {
  if (auto* pop = instance.get()) {
    // Otherwise the timed routine would go on to hide and destroy the same object.
    pop->StopAllRoutines();
    pop->StartRoutine(pop->Clear(DEFAULT_TWEEN_DURATION));
  }
  instance = nullptr;
}

Routine BlackOutPop::ActionBlackOutPop() {
  Show(1, false);
  // One second of fading in and half a second of full dark.
  co_await WaitSeconds{1.5};
  co_await Clear(1);
}

Routine BlackOutPop::Clear(float seconds) {
  Hide(seconds, false);
  co_await WaitSeconds{seconds};
  Destroy(object);
}

UI_CLASS(BlackOutPop, UEPopup) {}
