/*
 * Keeps the scene's objects and drives them through a frame. Step starts new components, then runs
 * fixed ticks, ticks, routines and late ticks; EndFrame, called after it, carries out the
 * destruction and the scene change that were asked for meanwhile. Both work on one shared State.
 * Components enter and leave its hook lists through Enlist and Delist, which keep each one's place
 * in slot_; places emptied during a frame stay null until EndFrame closes them.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <map>

#include "engine/app/Log.h"
#include "engine/scene/Clock.h"

namespace engine {

namespace {

struct State {
  std::vector<GameObject*> roots;
  std::vector<Component*> lists[3];  // by Component::Hook; emptied places are null until FrameEnd
  // Refs, because a component or object may be gone before its turn comes; its Ref is then false.
  std::vector<Ref<Component>> toStart;
  std::vector<Ref<GameObject>> dyingObjects;
  std::vector<Ref<Component>> dyingComponents;
  std::map<std::string, std::function<void()>> scenes;
  std::string scene, nextScene;
  bool gaps[3] = {};  // which lists have emptied places
  double fixedTime = 0;
};

State& S() {
  static auto* state = new State;  // never destroyed: objects may outlive main's statics
  return *state;
}

// Components that appear during the pass wait for the next one.
template <class F>
void RunHooks(std::vector<Component*>& list, const char* hook, F call) {
  constexpr size_t kAhead = 8;
  size_t count = list.size();
  // The try encloses the inner loop, and i outlives it: if the component at 3 throws, it is logged
  // and the pass goes on at 4.
  for (size_t i = 0; i < count;) {
    try {
      for (; i < count; ++i) {
        // They lie scattered: half of a pass would be waiting for memory.
        if (i + kAhead < count) __builtin_prefetch(list[i + kAhead]);
        if (Component* component = list[i]) call(component);
      }
    } catch (const std::exception& error) {
      // The place is null if the component was delisted before it threw.
      LogError("%s on %s failed: %s", hook, list[i] ? list[i]->object->Path().c_str() : "?",
               error.what());
      ++i;
    }
  }
}

}  // namespace

std::vector<GameObject*>& World::Roots() { return S().roots; }

void World::Enlist(Component* component) {
  // Each bit of hooks_ stands for one list: 5 enters lists 0 and 2.
  for (int hook = 0; hook < Component::kHooks; ++hook)
    if (component->hooks_ & (1 << hook)) {
      component->slot_[hook] = int32_t(S().lists[hook].size());
      S().lists[hook].push_back(component);
    }
  // A component enlisted twice before its Start is queued twice; Step passes over the second entry
  // by started_.
  if (!component->started_) S().toStart.push_back(component);
}

void World::Delist(Component* component) {
  for (int hook = 0; hook < Component::kHooks; ++hook)
    if (component->slot_[hook] >= 0) {
      // The place is emptied, not erased: RunHooks may be walking this list, and the other
      // components' slots must stay right.
      S().lists[hook][size_t(component->slot_[hook])] = nullptr;
      S().gaps[hook] = true;
      component->slot_[hook] = -1;
    }
}

void World::Step(float realDelta) {
  auto& s = S();
  Clock::Advance(realDelta);
  // Components enlisted by a Start go into the emptied queue and start in the next Step.
  auto starting = std::move(s.toStart);
  s.toStart.clear();
  for (auto& component : starting) {
    // One that isn't running leaves the queue unstarted; Enlist queues it again.
    if (!component || component->started_ || !component->running_) continue;
    // Set before the call, so a Start that throws isn't tried again.
    component->started_ = true;
    try {
      component->Start();
    } catch (const std::exception& error) {
      LogError("Start on %s failed: %s", component->object->Path().c_str(), error.what());
    }
  }
  // A long pause is not made up for step by step.
  s.fixedTime = std::min(s.fixedTime + Clock::delta, Clock::fixedDelta * 8.0);
  // With a fixedDelta of 0.02 and 0.05 collected, two steps run and 0.01 stays for the next frame.
  // The cap above allows at most 8 steps.
  while (s.fixedTime >= Clock::fixedDelta) {
    s.fixedTime -= Clock::fixedDelta;
    RunHooks(s.lists[Component::kFixedTick], "FixedTick", [](Component* c) { c->FixedTick(); });
    Routines::RunFixedStep();
  }
  RunHooks(s.lists[Component::kTick], "Tick", [](Component* c) { c->Tick(); });
  Routines::RunFrame();
  RunHooks(s.lists[Component::kLateTick], "LateTick", [](Component* c) { c->LateTick(); });
}

void World::EndFrame() {
  auto& s = S();
  Routines::RunEndOfFrame();
  // OnDestroy and destructors may ask for more destruction; the loop carries that out in the same
  // frame.
  while (!s.dyingComponents.empty() || !s.dyingObjects.empty()) {
    auto components = std::move(s.dyingComponents);
    s.dyingComponents.clear();
    for (auto& ref : components) {
      Component* component = ref.get();
      // A component that was asked to go twice, or went with its object, is already gone.
      if (!component) continue;
      component->SetEnabled(false);
      component->StopAllRoutines();
      try {
        if (component->awake_) component->OnDestroy();
      } catch (const std::exception& error) {
        LogError("OnDestroy on %s failed: %s", component->object->Path().c_str(), error.what());
      }
      std::erase(component->object->components_, component);
      delete component;
    }
    auto objects = std::move(s.dyingObjects);
    s.dyingObjects.clear();
    // An object already deleted gives null here, and deleting null does nothing.
    for (auto& object : objects) delete object.get();
  }
  // Closes the gaps while no pass runs: in A, null, B the last moves from place 2 to 1, and its
  // slot_ must follow.
  for (int hook = 0; hook < Component::kHooks; ++hook) {
    if (!std::exchange(s.gaps[hook], false)) continue;
    auto& list = s.lists[hook];
    size_t kept = 0;
    for (Component* component : list)
      if (component) {
        component->slot_[hook] = int32_t(kept);
        list[kept++] = component;
      }
    list.resize(kept);
  }
  if (s.nextScene.empty()) return;
  // Taken before the scene is built, so a Load during the building counts for the next EndFrame.
  s.scene = std::exchange(s.nextScene, "");
  // Deleting a root changes the list of roots, so the loop walks a copy and first checks that the
  // root is still listed.
  auto old = s.roots;
  for (auto* root : old)
    if (!root->persistent && std::count(s.roots.begin(), s.roots.end(), root)) delete root;
  // Load takes only registered names and none is removed, so at() finds the scene.
  s.scenes.at(s.scene)();
}

void World::Destroy(GameObject* object) {
  if (!object || object->dying_) return;
  object->dying_ = true;
  S().dyingObjects.push_back(object);
}

void World::Destroy(Component* component) {
  if (component) S().dyingComponents.push_back(component);
}

void World::DestroyNow(GameObject* object) { delete object; }

void World::Register(std::string scene, std::function<void()> build) {
  S().scenes[std::move(scene)] = std::move(build);
}

void World::Load(const std::string& scene) {
  if (S().scenes.count(scene))
    S().nextScene = scene;
  else
    LogError("there is no scene %s", scene.c_str());
}

const std::string& World::Scene() { return S().scene; }

GameObject* World::Find(std::string_view path) {
  auto slash = path.find('/');
  // For "Canvas/okBtn" the roots named Canvas are searched for okBtn first; only if that fails is
  // the whole path looked for below every root.
  for (auto* root : Roots())
    if (root->name == path.substr(0, slash)) {
      if (slash == path.npos) return root;
      if (auto* found = root->Find(path.substr(slash + 1))) return found;
    }
  for (auto* root : Roots())
    if (auto* found = root->Find(path)) return found;
  return nullptr;
}

void World::Pause(bool paused) {
  for (auto* component : FindAll<Component>())
    if (component->running_) component->OnPause(paused);
}

void World::Clear() {
  auto& s = S();
  while (!s.roots.empty()) delete s.roots.back();
  Routines::Clear();
  s.dyingObjects.clear();
  s.dyingComponents.clear();
  s.toStart.clear();
  for (auto& list : s.lists) list.clear();
  s.scene.clear();
  s.nextScene.clear();
  s.fixedTime = 0;
}

}  // namespace engine
