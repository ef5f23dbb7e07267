#pragma once

#include "engine/engine.h"
#include "engine/math/Rect.h"

// Keeps a panel off the parts of the screen that a cut-out or a round corner covers. Where less
// height is left than all screens are made for, everything on it is drawn smaller.
class SafeAreaPanel : public Component {
 public:
  void OnEnable() override { Fit(); }
  void Tick() override;

 private:
  void Fit();
  glm::vec2 Room() const;  // in units

  engine::Rect fitted;
  glm::vec2 fittedRoom{0};
};
