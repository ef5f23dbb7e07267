/*
 * Plays the jingle while the emblem fades in and out, then moves on to the splash scene, sooner if
 * skipped.
 */
#include "game/LogoUI.h"

#include <algorithm>

#include "engine/ui/ui.h"
#include "foundation/settings/Preference.h"
#include "network/DontDestroyObject.h"
#include "network/GameSceneManager.h"

void LogoUI::Start() {
  // The game's other sounds come with their bundle, later.
  Audio& audio = Audio::Get();
  audio.Load("logo");
  audio.SetCategoryVolume("SFX", Preference::LoadPreference(Pref::SFX_V, 1.0f));
  StartRoutine(Play());
}

void LogoUI::OnStartLogo() { logoJingle = Audio::Get().Play("sfx_logo"); }

Routine LogoUI::Play() {
  constexpr float kFade = 0.35f, kLength = 1.5f;
  OnStartLogo();
  for (float time = 0; time < kLength; time += Clock::unscaledDelta) {
    // Rises for 0.35 s, holds at 1 and falls over the last 0.35 s: at 0.175 s and at 1.325 s alpha
    // is 0.5.
    logo->alpha = std::clamp(std::min(time, kLength - time) / kFade, 0.0f, 1.0f);
    co_await NextFrame();
  }
  OnEndLogo();
}

void LogoUI::OnEndLogo() {
  // A skip and the end of Play can both get here; the second does nothing.
  if (std::exchange(ended, true)) return;
  if (auto* root = DontDestroyObject::Instance()) Destroy(root->object);
  GameSceneManager::MoveScene(Scene::Splash, false);
}

UI_CLASS(LogoUI, Component) {
  BIND_FIELDS(logo)
  BIND_HANDLERS(OnClickSkip)
}
