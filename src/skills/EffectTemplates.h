#pragma once

#include <string>

#include "engine/engine.h"

// Makes the effect of that name, such as "InGame/SkillEffect/Skill_10001", with its component
// waiting for Init. Null when there is none.
GameObject* CreateEffect(const std::string& path, GameObject* parent, const glm::vec3& place,
                         const glm::quat& rotation = {1, 0, 0, 0});
template <class T>
T* CreateEffect(const std::string& path, GameObject* parent, const glm::vec3& place,
                const glm::quat& rotation = {1, 0, 0, 0}) {
  GameObject* made = CreateEffect(path, parent, place, rotation);
  return made ? made->Get<T>() : nullptr;
}
