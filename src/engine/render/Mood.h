#pragma once

#include <glm/glm.hpp>

namespace engine {

class JsonValue;

// The light of a place. Light colours are linear and may be above 1; fog and sky are as they appear
// on the screen.
struct Mood {
  glm::vec3 keyFrom{0.4f, 0.8f, -0.45f};  // where the key light comes from
  glm::vec3 key{1.25f, 1.12f, 0.95f};
  glm::vec3 sky{0.52f, 0.6f, 0.78f};     // ambient light on what looks up
  glm::vec3 ground{0.3f, 0.26f, 0.28f};  // and down
  glm::vec3 rim{0.2f, 0.28f, 0.38f};
  glm::vec3 fog{0.69f, 0.81f, 0.89f};  // the sky behind all, too
  float fogStart = 30, fogEnd = 75;
  glm::vec3 tint{1};  // of the ground's picture

  // Members by the names above; colours as [r, g, b] or "#RRGGBB". What is missing stays.
  void Read(const JsonValue& json);
};

}  // namespace engine
