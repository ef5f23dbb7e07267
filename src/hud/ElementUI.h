#pragma once

#include <optional>

#include "engine/engine.h"

namespace engine {
class Text;
}

// How many spirits of each tier stand in the spring.
class ElementUI : public Component {
 public:
  void UpdateSpringCharacter(int tear1, int tear2, int tear3, int tear4, int tear5);
  // Up to the height of that place while a tab covers the panel's own.
  void ChangeUIPosition(const glm::vec3& changePosition, bool isOn);

  Ref<Text> tear1Text, tear2Text, tear3Text, tear4Text, tear5Text;

 private:
  std::optional<glm::vec3> basePos;
};
