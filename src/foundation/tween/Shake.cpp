/*
 * Sways an object's scale once a frame, wider as time passes, then sets the scale to exactly one.
 */
#include "foundation/tween/Shake.h"

#include <cmath>

namespace {

void Squeeze(const Ref<GameObject>& object, float by) {
  if (object) object->SetLocalScale(glm::vec3(1 + by, 1 - by, 1));
}

}  // namespace

Routine Shake(Ref<GameObject> object, float seconds, float strength) {
  for (float at = 0; at < seconds; at += Clock::unscaledDelta) {
    // With strength 0.2, half a second in, the sway is at most 0.1.
    Squeeze(object, strength * at * std::sin(at * 50));
    co_await NextFrame();
  }
  Squeeze(object, 0);
}
