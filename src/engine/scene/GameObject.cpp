/*
 * Keeps the tree of scene objects: who is whose child, what is active and where everything stands.
 * Activity flows down from parent to child and ends in each component's UpdateRunning, which calls
 * the hooks and enters the component in the world's lists or takes it out. Places work the other
 * way round: a change only marks the subtree, and a matrix is computed when asked for, parents
 * first. Objects without a parent live in the world's list of roots, which is handled like a list
 * of children.
 */
#include "engine/scene/GameObject.h"

#include <algorithm>

#include "engine/app/Log.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// A hook that throws must not take the frame, or the tree around it, with it.
template <class F>
void Guarded(const Component* component, const char* hook, F&& call) {
  try {
    call();
  } catch (const std::exception& error) {
    LogError("%s on %s failed: %s", hook, component->object->Path().c_str(), error.what());
  }
}

}  // namespace

GameObject* GameObject::Create(std::string name, GameObject* parent, bool active) {
  auto* object = new GameObject;
  object->name = std::move(name);
  object->active_ = active;
  object->parent_ = parent;
  (parent ? parent->children_ : World::Roots()).push_back(object);
  if (parent) object->layer = parent->layer;
  object->UpdateActive();
  return object;
}

GameObject::~GameObject() {
  // Switching off first lets the whole subtree run OnDisable while it still exists. Children are
  // then deleted from the last, each removing itself from children_, which is what ends that loop.
  active_ = false;
  UpdateActive();
  while (!children_.empty()) delete children_.back();
  // A component that never woke, because its object was never active, gets no OnDestroy either.
  for (auto* component : components_)
    if (component->awake_) Guarded(component, "OnDestroy", [&] { component->OnDestroy(); });
  for (auto* component : components_) component->StopAllRoutines();
  for (auto* component : components_) delete component;
  components_.clear();
  // Trees are taken down from their end.
  auto& siblings = parent_ ? parent_->children_ : World::Roots();
  if (auto own = std::find(siblings.rbegin(), siblings.rend(), this); own != siblings.rend())
    siblings.erase(own.base() - 1);
}

std::string GameObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

void GameObject::Attach(Component* component, uint8_t hooks) {
  component->object = this;
  component->hooks_ = hooks;
  components_.push_back(component);
  component->UpdateRunning(activeInTree_);
}

void GameObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  UpdateActive();
}

void GameObject::UpdateActive() {
  bool active = active_ && (!parent_ || parent_->activeInTree_);
  if (activeInTree_ == active) return;
  // Set before the walk, since components and children read it. If a hook switches this object
  // again, the nested call has told everyone the newer state, so both loops stop.
  activeInTree_ = active;
  // A hook may add components or children, so walk by index.
  for (size_t i = 0; i < components_.size() && activeInTree_ == active; ++i)
    components_[i]->UpdateRunning(active);
  for (size_t i = 0; i < children_.size() && activeInTree_ == active; ++i)
    children_[i]->UpdateActive();
}

void GameObject::SetParent(GameObject* parent, bool keepWorldPlace) {
  if (parent == parent_) return;
  // Walks up from the new parent; meeting this object there would close the tree into a ring.
  for (auto* node = parent; node; node = node->parent_)
    if (node == this) {
      LogError("%s can't become a child of its own child", Path().c_str());
      return;
    }
  // Must be read before the parent changes, as it is computed through the old one.
  glm::mat4 place = WorldMatrix();
  std::erase(parent_ ? parent_->children_ : World::Roots(), this);
  parent_ = parent;
  (parent ? parent->children_ : World::Roots()).push_back(this);
  if (keepWorldPlace) {
    glm::mat4 local = parent ? glm::inverse(parent->WorldMatrix()) * place : place;
    glm::vec3 x(local[0]), y(local[1]), z(local[2]);
    scale_ = {glm::length(x), glm::length(y), glm::length(z)};
    // A rotation can't mirror, so a mirrored place is kept as a negative x scale. Dividing by it
    // below leaves a pure rotation.
    if (glm::determinant(glm::mat3(local)) < 0) scale_.x = -scale_.x;
    position_ = glm::vec3(local[3]);
    // With a scale of 0 the axes can't be recovered, so the old rotation stays.
    if (scale_.x != 0 && scale_.y != 0 && scale_.z != 0)
      rotation_ =
          glm::normalize(glm::quat_cast(glm::mat3(x / scale_.x, y / scale_.y, z / scale_.z)));
  }
  MoveTree();
  UpdateActive();
}

int GameObject::SiblingIndex() const {
  auto& siblings = parent_ ? parent_->children_ : World::Roots();
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void GameObject::SetSiblingIndex(int index) {
  auto& siblings = parent_ ? parent_->children_ : World::Roots();
  std::erase(siblings, this);
  // The index counts without this object, which has just been taken out. Anything too large means
  // the end, which MakeLast uses.
  siblings.insert(siblings.begin() + std::clamp<int>(index, 0, int(siblings.size())), this);
}

void GameObject::MakeLast() {
  SetSiblingIndex(int((parent_ ? parent_->children_ : World::Roots()).size()));
}

// Direct children come first, then the whole path is tried below each child in turn. With
// "arm/hand", an "arm" without a "hand" doesn't end the search, and another "arm" may still match.
GameObject* GameObject::Find(std::string_view path) const {
  auto slash = path.find('/');
  auto first = path.substr(0, slash);
  for (auto* child : children_)
    if (child->name == first) {
      if (slash == path.npos) return child;
      if (auto* found = child->Find(path.substr(slash + 1))) return found;
    }
  for (auto* child : children_)
    if (auto* found = child->Find(path)) return found;
  return nullptr;
}

void GameObject::MoveTree() {
  // The rule behind this: no object is up to date below one that is marked. WorldMatrix keeps it
  // by refreshing the parents before it clears its own mark.
  if (moved_) return;  // then everything below is marked too
  moved_ = true;
  for (auto* child : children_) child->MoveTree();
}

void GameObject::SetLocalPlace(const glm::vec3& position, const glm::quat& rotation,
                               const glm::vec3& scale) {
  position_ = position;
  rotation_ = rotation;
  scale_ = scale;
  MoveTree();
}

const glm::mat4& GameObject::WorldMatrix() const {
  if (moved_) {
    glm::mat3 turn = glm::mat3_cast(rotation_);
    glm::mat4 local(glm::vec4(turn[0] * scale_.x, 0), glm::vec4(turn[1] * scale_.y, 0),
                    glm::vec4(turn[2] * scale_.z, 0), glm::vec4(position_, 1));
    world_ = parent_ ? parent_->WorldMatrix() * local : local;
    moved_ = false;
  }
  return world_;
}

glm::quat GameObject::Rotation() const {
  // Built from the rotations alone, so no scale of a parent gets into it.
  return parent_ ? parent_->Rotation() * rotation_ : rotation_;
}

void GameObject::SetPosition(const glm::vec3& value) {
  SetLocalPosition(parent_ ? glm::vec3(glm::inverse(parent_->WorldMatrix()) * glm::vec4(value, 1))
                           : value);
}

void GameObject::SetRotation(const glm::quat& value) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * value : value);
}

void Component::UpdateRunning(bool objectActive) {
  bool running = objectActive && enabled_;
  // Awake waits for the object to be active but not for the component to be enabled. The mark is
  // set before the call, so it runs once even if it throws.
  if (objectActive && !awake_) {
    awake_ = true;
    Guarded(this, "Awake", [&] { Awake(); });
    running = object->Active() && enabled_;  // Awake may have switched it off
  }
  // Disabling only the component doesn't come here, so its routines go on.
  if (!objectActive) StopAllRoutines();
  if (running == running_) return;
  // Stored before the hooks, so one that calls SetEnabled is compared with the new state.
  running_ = running;
  if (running) {
    World::Enlist(this);
    Guarded(this, "OnEnable", [&] { OnEnable(); });
  } else {
    World::Delist(this);
    Guarded(this, "OnDisable", [&] { OnDisable(); });
  }
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  // Before it is attached only the flag changes; Attach applies it.
  if (object) UpdateRunning(object->Active());
}

RoutineHandle Component::StartRoutine(Routine routine) {
  if (!object->Active()) {
    LogWarning("%s is not active: its routine does not start", object->Path().c_str());
    return nullptr;
  }
  return Routines::Start(this, std::move(routine));
}

void Component::StopAllRoutines() {
  // Walks a copy, so the loop holds even if stopping a routine changes routines_.
  auto all = routines_;
  for (auto& routine : all) Routines::Stop(routine);
}

}  // namespace engine
