#pragma once

#include "engine/engine.h"

// The mark on whatever a video pays for: a crown for members, who needn't watch it.
class VideoMark : public Component {
 public:
  void OnEnable() override;
};
