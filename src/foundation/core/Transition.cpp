/*
 * Covers the screen with a colour, loads a level behind it and uncovers it again. LoadLevel builds
 * a canvas with the cover and starts Fade on it, which runs as a routine over several frames and
 * finally destroys the canvas. The static current lets a new transition take over the alpha of a
 * running one, so the screen doesn't jump.
 */
#include "foundation/core/Transition.h"

#include <algorithm>

#include "engine/ui/ui.h"
#include "foundation/ui/FadeCover.h"
#include "foundation/ui/PopupLayer.h"

void Transition::LoadLevel(const std::string& level, float duration, Color fadeColor,
                           std::function<void()> onLoad) {
  float from = 0;
  if (current) {
    from = current->alpha;
    Destroy(current->object);
  }
  auto* canvas = Canvas::Create("TransitionCanvas", PopupLayer::Transition);
  // The canvas has to outlive World::Load, since the second half of the fade runs on it.
  canvas->object->persistent = true;
  auto* cover = RectTransform::Create("overlay", canvas->object)->object->Add<FadeCover>();
  cover->color = fadeColor;
  cover->rendererAlpha = from;
  current = canvas->object->Add<Transition>();
  // Each direction gets half the time: 0.2 seconds are 0.1 to cover and 0.1 to uncover.
  current->StartRoutine(current->Fade(level, duration * 0.5f, from, std::move(onLoad)));
}

// Takes the text and the callback by value, because the routine goes on after LoadLevel has
// returned.
Routine Transition::Fade(std::string level, float half, float from, std::function<void()> onLoad) {
  auto* cover = object->GetInChildren<FadeCover>();
  auto show = [&](float value) { cover->rendererAlpha = alpha = std::clamp(value, 0.0f, 1.0f); };
  // A frame that took long, as the first one of a scene does, doesn't swallow the fade.
  auto step = [&] { return std::min(Clock::unscaledDelta, 0.05f) / half; };
  show(from);
  if (half > 0)
    while (alpha < 1) {
      co_await WaitEndOfFrame();
      show(alpha + step());
    }
  show(1);
  // Lets a frame end with the full cover before the load holds up the program.
  co_await WaitEndOfFrame();
  World::Load(level);
  if (onLoad) onLoad();
  co_await WaitEndOfFrame();
  if (half > 0)
    while (alpha > 0) {
      show(alpha - step());
      co_await WaitEndOfFrame();
    }
  Destroy(object);
}
