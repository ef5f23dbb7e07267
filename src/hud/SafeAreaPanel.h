#pragma once

#include "engine/engine.h"
#include "engine/math/Rect.h"

// Keeps a panel off the parts of the screen that a cut-out or a round corner covers.
class SafeAreaPanel : public Component {
 public:
  void OnEnable() override { Fit(); }
  void Tick() override;

 private:
  void Fit();
  engine::Rect fitted;
};
