/*
 * Puts up and takes down the single loading window, with `instance` telling whether there is one.
 */
#include "notices/LoadingPop.h"

#include "engine/ui/ui.h"
#include "foundation/ui/PopupLayer.h"
#include "network/NetworkManager.h"

void LoadingPop::ShowPop(bool isLock) {
  if (instance) return;
  // Set only after the check above, so a second call without a lock can't lift the first one's.
  NetworkManager::IsLoadingLock = isLock;
  auto* pop = GetInstantiateComponent<LoadingPop>();
  if (!pop) return;
  pop->object->SetParent(PopupLayer::Of(PopupLayer::Loading), false);
  pop->denyEscapeKey = true;
  pop->canBackgroundClose = false;
  instance = pop;
  pop->Show(DEFAULT_TWEEN_DURATION, false);
}

void LoadingPop::HidePop() {
  if (!instance) return;
  NetworkManager::IsLoadingLock = false;
  // Emptied before the fade, so a new ShowPop during it gets its own window.
  std::exchange(instance, nullptr)->Hide(DEFAULT_TWEEN_DURATION, false);
}

UI_CLASS(LoadingPop, UEPopup) {}
