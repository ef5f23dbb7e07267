#pragma once

#include "engine/engine.h"

namespace engine {
class Slider;
}

// Empties its gauge and then closes the dialog that it stands in: <Gauge with="Image AutoClose"/>.
// Game time, so that a fast fight waits less.
class AutoClose : public Component {
 public:
  float seconds = 5;
  Event<> onEnd;  // before the dialog closes

  void Awake() override;
  void Tick() override;

 private:
  Ref<Slider> gauge;
  float accTime = 0;
};
