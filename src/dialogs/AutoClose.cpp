/*
 * Counts game time up to a limit while a gauge runs down, then raises an event and hides the popup
 * around it.
 */
#include "dialogs/AutoClose.h"

#include <algorithm>

#include "engine/ui/ui.h"
#include "foundation/ui/UEPopup.h"
#include "notices/LoadingPop.h"

void AutoClose::Awake() { gauge = Get<Slider>(); }

void AutoClose::Tick() {
  // Whoever watches a video for it isn't too late.
  if (accTime >= seconds || LoadingPop::IsShown()) return;
  accTime += Clock::smoothDelta;
  if (gauge) gauge->value = std::clamp(1 - accTime / seconds, 0.0f, 1.0f);
  // From here on accTime stays at the limit or above, so the end comes only once.
  if (accTime < seconds) return;
  onEnd();
  if (auto* pop = object->GetInParents<UEPopup>()) pop->Hide();
}

UI_WIDGET(AutoClose, Component) { BIND_FIELDS(seconds, onEnd) }
