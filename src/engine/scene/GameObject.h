#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// A node of the scene: a name, a place, children in order, and components. It belongs to its
// parent, or to the world when it has none.
class GameObject final : public Object {
 public:
  // `active` false builds a tree quietly: its components wake when it is first activated.
  static GameObject* Create(std::string name, GameObject* parent = nullptr, bool active = true);
  ~GameObject() override;

  std::string name;
  int layer = 0;

  // "Canvas/MessagePop/okBtn": for messages and the play driver.
  std::string Path() const;

  template <class T, class... Args>
  T* Add(Args&&... args) {
    auto* component = new T(std::forward<Args>(args)...);
    Attach(component, HooksOf<T>());
    return component;
  }
  template <class T>
  T* Get() const {
    for (auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetInParents() const {  // this object's own included
    for (auto* node = this; node; node = node->parent_)
      if (auto* found = node->template Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren(bool inactiveToo = false) const {
    if (!active_ && !inactiveToo) return nullptr;
    if (auto* found = Get<T>()) return found;
    for (auto* child : children_)
      if (auto* found = child->template GetInChildren<T>(inactiveToo)) return found;
    return nullptr;
  }
  template <class T>
  void CollectInChildren(std::vector<T*>& into, bool inactiveToo = false) const {
    if (!active_ && !inactiveToo) return;
    for (auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component)) into.push_back(found);
    for (auto* child : children_) child->CollectInChildren(into, inactiveToo);
  }
  const std::vector<Component*>& Components() const { return components_; }

  bool ActiveSelf() const { return active_; }
  bool Active() const { return activeInTree_; }
  void SetActive(bool active);

  GameObject* Parent() const { return parent_; }
  const std::vector<GameObject*>& Children() const { return children_; }
  void SetParent(GameObject* parent, bool keepWorldPlace = true);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MakeFirst() { SetSiblingIndex(0); }
  void MakeLast();
  // By name, at any depth, first match in order; a path "a/b" goes child by child.
  GameObject* Find(std::string_view nameOrPath) const;

  const glm::vec3& LocalPosition() const { return position_; }
  const glm::quat& LocalRotation() const { return rotation_; }
  const glm::vec3& LocalScale() const { return scale_; }
  void SetLocalPosition(const glm::vec3& value) { position_ = value, MoveTree(); }
  void SetLocalRotation(const glm::quat& value) { rotation_ = value, MoveTree(); }
  void SetLocalScale(const glm::vec3& value) { scale_ = value, MoveTree(); }
  void SetLocalPlace(const glm::vec3& position, const glm::quat& rotation, const glm::vec3& scale);

  const glm::mat4& WorldMatrix() const;
  glm::vec3 Position() const { return glm::vec3(WorldMatrix()[3]); }
  glm::quat Rotation() const;
  void SetPosition(const glm::vec3& value);
  void SetRotation(const glm::quat& value);
  glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }

  // Survives World::Load; only for objects without a parent.
  bool persistent = false;
  // Destroyed at the end of this frame.
  bool Dying() const { return dying_; }

 private:
  friend class World;
  GameObject() = default;

  template <class T>
  static constexpr uint8_t HooksOf() {
    uint8_t hooks = 0;
    if constexpr (!std::is_same_v<decltype(&T::FixedTick), void (Component::*)()>) hooks |= 1;
    if constexpr (!std::is_same_v<decltype(&T::Tick), void (Component::*)()>) hooks |= 2;
    if constexpr (!std::is_same_v<decltype(&T::LateTick), void (Component::*)()>) hooks |= 4;
    return hooks;
  }
  void Attach(Component* component, uint8_t hooks);
  void UpdateActive();
  void MoveTree();

  GameObject* parent_ = nullptr;
  std::vector<GameObject*> children_;
  std::vector<Component*> components_;
  bool active_ = true;
  bool activeInTree_ = false;
  bool dying_ = false;

  glm::vec3 position_{0}, scale_{1};
  glm::quat rotation_{1, 0, 0, 0};
  mutable glm::mat4 world_{1};
  mutable bool moved_ = true;
};

template <class T>
T* Component::Get() const {
  return object->Get<T>();
}

}  // namespace engine
