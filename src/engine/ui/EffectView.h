#pragma once

#include <string>

#include "engine/scene/Event.h"
#include "engine/ui/draw/Graphic.h"

namespace engine {

class ParticleSystem;

// A particle effect inside the interface, in the middle of its rectangle.
class EffectView : public Graphic {
 public:
  EffectView() { raycastTarget = false; }
  std::string effect;  // a recipe, "effects/Reveal"
  float unit = 60;     // screen units for one of the recipe's
  bool playOnEnable = false;
  bool unscaledTime = true;
  Event<> onStopped;

  void Play();
  void Stop();
  bool Playing() const;

  void OnEnable() override;
  void Paint(Painter& painter) override;

 private:
  Ref<ParticleSystem> system_;
};

}  // namespace engine
