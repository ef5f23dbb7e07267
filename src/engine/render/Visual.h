#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class View;

// Anything that cameras draw.
class Visual : public Component {
 public:
  // Once for each camera that looks at this object's layer.
  virtual void Draw(View& view) = 0;

  void OnEnable() override;
  void OnDisable() override;
  static const std::vector<Visual*>& All();  // the running ones

 private:
  size_t slot_ = 0;
};

}  // namespace engine
