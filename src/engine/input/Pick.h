#pragma once

#include <glm/glm.hpp>
#include <string>
#include <string_view>

namespace engine {

class GameObject;

// The top-most graphic at that point of the screen that stops pointers; null when there is none.
GameObject* PickAt(glm::vec2 screen);

// A shown object by its path of names, "upgradeTab/items[0]/coinUpBtn". Each name may lie at any
// depth below the one before; [n] chooses the n-th shown one. Shown ones go before hidden ones, the
// top-most canvas before the others.
GameObject* FindByPath(std::string_view path);

// Presses and lets go in the middle of the object, as a finger would. Gives back why that can't
// work (hidden, covered by something, off), or nothing when it was done.
std::string PressObject(GameObject* object);
std::string WhyNotPressable(GameObject* object);

}  // namespace engine
