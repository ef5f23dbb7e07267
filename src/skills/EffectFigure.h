#pragma once

#include "engine/engine.h"

// Moves the figure of an effect: from its height to the ground, turning, and out of sight.
class EffectFigure : public Component {
 public:
  void Tick() override;

  float height = 0;   // where it begins; below 0 it rises
  float seconds = 0;  // until it is at its place
  float spin = 0;     // degrees a second
  float stay = 0;     // until it is gone; 0: as long as the effect
  glm::vec3 place{0};

 private:
  float time_ = 0;
};

// Hides what an effect shows while the player has effects switched off. The effect itself goes on.
class EffectSwitch : public Component {
 public:
  void Awake() override;

 private:
  void Show(bool on);
};
