#pragma once

#include <string>
#include <vector>

#include "engine/engine.h"

namespace engine {
class Text;
}

// Writes all labels below it as small as the longest needs: a menu looks like one. Those of another
// size in the template are of another kind.
class SameSizeLabels : public Component {
 public:
  void Start() override;
  void Tick() override;

  float leastSize = 16;  // a very long word stands back alone

 private:
  struct Label {
    Ref<Text> text;
    float own;            // its size in the template
    float width = 0;      // for which it was measured
    float fits = 0;       // 0: not shown yet
    std::string words{};  // that were measured
  };
  std::vector<Label> labels;
};
