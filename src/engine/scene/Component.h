#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"

namespace engine {

class GameObject;

// A behaviour of a scene object. Override the hooks you need; only overridden ones cost anything.
// Order: Awake and OnEnable inside the call that creates or activates it, Start before its first
// Tick, OnDisable, OnDestroy.
class Component : public Object {
 public:
  GameObject* object = nullptr;  // set before Awake, valid for the component's whole life

  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  virtual void FixedTick() {}
  virtual void Tick() {}
  virtual void LateTick() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  // The application goes to the background (true) or comes back (false).
  virtual void OnPause(bool) {}

  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled, on an object that is active with all its parents.
  bool Running() const { return running_; }

  // Runs the first step at once. The routine ends silently when this component or its object is
  // destroyed, or the object is deactivated.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutine(const RoutineHandle& routine) { Routines::Stop(routine); }
  void StopAllRoutines();

  template <class T>
  T* Get() const;  // of the same object

 private:
  friend class GameObject;
  friend class Routines;
  friend class World;

  void UpdateRunning(bool objectActive);

  enum Hook { kFixedTick, kTick, kLateTick, kHooks };
  uint8_t hooks_ = 0;  // which of them the class overrides
  bool enabled_ = true;
  bool awake_ = false;
  bool started_ = false;
  bool running_ = false;
  int32_t slot_[kHooks] = {-1, -1, -1};  // its places in the world's lists
  std::vector<RoutineHandle> routines_;
};

}  // namespace engine
