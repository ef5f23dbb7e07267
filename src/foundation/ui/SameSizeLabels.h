#pragma once

#include <vector>

#include "engine/engine.h"

namespace engine {
class Text;
}

// Writes all labels below it as small as the longest needs: a menu looks like one.
class SameSizeLabels : public Component {
 public:
  void Start() override;
  void Tick() override;

  float leastSize = 15;  // a very long word stands back alone

 private:
  struct Label {
    Ref<Text> text;
    float own;        // its size in the template
    float width = 0;  // for which it was measured
    float fits = 0;   // 0: not shown yet
  };
  std::vector<Label> labels;
};
