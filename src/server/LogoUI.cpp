/*
 * Fades the logo in and out once, then clears away the managers and opens the splash scene.
 */
#include "server/LogoUI.h"

#include <algorithm>

#include "engine/ui/ui.h"
#include "server/DontDestroyObject.h"
#include "server/GameSceneManager.h"

void LogoUI::Start() { StartRoutine(Play()); }

Routine LogoUI::Play() {
  constexpr float kFade = 0.35f, kLength = 1.5f;
  for (float time = 0; time < kLength; time += Clock::unscaledDelta) {
    // The nearer end sets the fade: 0.175 seconds after the start or before the end give 0.5, and
    // the middle is clamped to 1.
    logo->alpha = std::clamp(std::min(time, kLength - time) / kFade, 0.0f, 1.0f);
    co_await NextFrame();
  }
  OnEndLogo();
}

void LogoUI::OnEndLogo() {
  // The routine may get here after an earlier call; the scene must not be loaded twice.
  if (std::exchange(ended, true)) return;
  if (auto* root = DontDestroyObject::Instance()) Destroy(root->object);
  GameSceneManager::MoveScene(Scene::Splash, false);
}

UI_CLASS(LogoUI, Component) {
  BIND_FIELDS(logo)
  BIND_HANDLERS(OnClickSkip)
}
