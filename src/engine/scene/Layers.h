#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

class GameObject;

// Layers tell cameras what to draw. Those that the game names get their numbers when first named;
// 0 is "Default".
int LayerOf(std::string_view name);
void SetLayer(GameObject* object, int layer);  // with all below it

}  // namespace engine
