/*
 * Shows the rules in a single popup and runs the caller's action if the player joins.
 */
#include "modes/seasons/SpringRulePop.h"

#include <utility>

#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"

SpringRulePop* SpringRulePop::ShowPop(std::function<void()> onJoin) {
  // While one is open, a new onJoin is dropped and the first stays.
  if (instance) return instance.get();
  instance = GetInstantiateComponent<SpringRulePop>();
  if (!instance) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  instance->onJoin = std::move(onJoin);
  instance->Show(DEFAULT_TWEEN_DURATION, false);
  return instance.get();
}

void SpringRulePop::OnClickJoin() {
  // Taken out before the call, so a second click can't join again.
  if (auto join = std::exchange(onJoin, {})) join();
  Hide();
}

void SpringRulePop::Hide(float tweenDuration, bool usingScaleAnim) {
  onJoin = nullptr;  // and with it the presets of who doesn't go in
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

UI_CLASS(SpringRulePop, UEPopup) { BIND_HANDLERS(OnClickJoin, OnClickGuide) }
