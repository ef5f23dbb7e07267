#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/GameObject.h"

namespace engine {

// All scene objects, and the order in which a frame runs them.
class World {
 public:
  // Ticks, routines and late ticks of one frame; the fixed steps that are due come first.
  static void Step(float realDelta);
  // After drawing: the routines that wait for it, then destruction and a requested scene change.
  static void EndFrame();

  // At the end of this frame.
  static void Destroy(GameObject* object);
  static void Destroy(Component* component);
  static void DestroyNow(GameObject* object);

  // A scene is a function that fills the empty world. Load replaces all objects that are not
  // persistent, at the end of this frame.
  static void Register(std::string scene, std::function<void()> build);
  static void Load(const std::string& scene);
  static const std::string& Scene();

  template <class T>
  static std::vector<T*> FindAll(bool inactiveToo = false) {
    std::vector<T*> found;
    for (auto* root : Roots()) root->CollectInChildren(found, inactiveToo);
    return found;
  }
  static GameObject* Find(std::string_view nameOrPath);
  static std::vector<GameObject*>& Roots();

  static void Pause(bool paused);  // tells every running component
  static void Clear();             // all objects, persistent ones too, at once

 private:
  friend class Component;
  static void Enlist(Component* component);
  static void Delist(Component* component);
};

inline void Destroy(GameObject* object) { World::Destroy(object); }
inline void Destroy(Component* component) { World::Destroy(component); }

}  // namespace engine
