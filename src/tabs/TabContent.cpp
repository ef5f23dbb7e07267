/*
 * Opens and closes tab screens and panels through ShowHide, which keeps the shared queue of open
 * ones in step with their objects, and lets the last one opened answer the back key.
 */
#include "tabs/TabContent.h"

#include "engine/input/Input.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/tween/STweens.h"
#include "foundation/ui/PopupLayer.h"
#include "foundation/ui/UEPopup.h"

void TabContent::ShowHide(bool isOn) {
  if (isOn == object->ActiveSelf()) return;
  std::erase(tabContentQueue, this);
  if (isOn) {
    object->SetActive(true);
    if (auto* fade = Get<STweenAlpha>()) fade->Begin(0.0f, 1.0f);
    tabContentQueue.push_back(this);
    OnShow();
  } else {
    // The object goes off before the loop, because the loop finds the panels inside by their being
    // inactive. It walks a copy, since each ShowHide erases from the queue.
    object->SetActive(false);
    // Panels inside close with it, or they would go on counting as open.
    for (auto* panel : std::vector(tabContentQueue))
      if (!panel->object->Active()) panel->ShowHide(false);
    OnHide();
  }
}

void TabContent::OnClickClose() {
  if (auto* sound = SoundManager::Instance()) sound->PlayCancel();
  closeDelegate(ToInt(tab));
}

void TabContent::Tick() {
  // TakeBack stands last, so only the screen on top, with no popup open, gets to ask for the key.
  if (UEPopup::HasPopup() || tabContentQueue.empty() || tabContentQueue.back() != this ||
      !PopupLayer::TakeBack())
    return;
  if (closeDelegate.Empty())
    ShowHide(false);
  else
    closeDelegate(ToInt(tab));
}

void TabContent::OnDestroy() { std::erase(tabContentQueue, this); }

UI_CLASS(TabContent, Component) {
  BIND_FIELDS(tab)
  BIND_HANDLERS(OnClickClose)
}
