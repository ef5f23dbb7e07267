#pragma once

#include <string>
#include <vector>

#include "engine/scene/GameObject.h"
#include "engine/ui/template/Prefab.h"

namespace engine {

// Makes objects from content/ui/NAME.xml; see the README there. Everything is bound and set before
// anything of it is awake.
class Template {
 public:
  static GameObject* Instantiate(const std::string& name, GameObject* parent);
  template <class T>
  static T* Instantiate(const std::string& name, GameObject* parent) {
    GameObject* made = Instantiate(name, parent);
    return made ? made->Get<T>() : nullptr;
  }
  static GameObject* FromText(const std::string& xml, GameObject* parent);
  static bool Exists(const std::string& name);

  // What is wrong with a template, one line each; nothing is made.
  static std::vector<std::string> Check(const std::string& name);
  // Reads all files again when they are next used.
  static void Reload();
};

}  // namespace engine
