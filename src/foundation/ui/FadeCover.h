#pragma once

#include "engine/ui/draw/Graphic.h"

// One colour all over.
class FadeCover : public engine::Graphic {
 public:
  void Paint(engine::Painter& painter) override;
};
