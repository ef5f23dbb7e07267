/*
 * Gives layer names numbers in the order they are first asked for, and stamps a number on a whole
 * object tree.
 */
#include "engine/scene/Layers.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/app/Log.h"
#include "engine/scene/GameObject.h"

namespace engine {

int LayerOf(std::string_view name) {
  static std::vector<std::string> names{"Default"};
  auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) {
    // The numbers run from 0 to 31; a further name is logged and shares 0.
    if (names.size() == 32) {
      LogError("too many layers: %s", std::string(name).c_str());
      return 0;
    }
    found = names.insert(found, std::string(name));
  }
  return int(found - names.begin());
}

void SetLayer(GameObject* object, int layer) {
  object->layer = layer;
  for (auto* child : object->Children()) SetLayer(child, layer);
}

}  // namespace engine
