#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/GameObject.h"

namespace engine {

struct Recipe;

// A part of a template that is kept back, to be made as often as needed: <Prefab name="itemPrefab">
// around the part, or itemPrefab="ItemCell" for a template of its own file.
class Prefab {
 public:
  Prefab() = default;
  explicit Prefab(const std::string& templateName);

  explicit operator bool() const { return recipe_ != nullptr; }
  GameObject* Instantiate(GameObject* parent) const;
  template <class T>
  T* Instantiate(GameObject* parent) const {
    GameObject* made = Instantiate(parent);
    return made ? made->Get<T>() : nullptr;
  }
  glm::vec2 Size() const;  // as its root tells it

 private:
  friend class RecipeRun;
  std::shared_ptr<const Recipe> recipe_;
  std::vector<Ref<Component>> owners_;  // whose handlers it calls, the innermost first
};

}  // namespace engine
