#pragma once

#include <vector>

#include "engine/engine.h"
#include "foundation/tween/SimpleTweener.h"

// Any tween component, whatever it moves.
class STween : public Component {
 public:
  virtual void Begin() {}
  virtual void Restore() {}
};

// Starts or restores several together.
class STweenGroup : public STween {
 public:
  std::vector<Ref<STween>> stweens;
  void Begin() override;
  void Restore() override;
};
