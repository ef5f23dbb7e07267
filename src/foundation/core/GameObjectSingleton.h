#pragma once

#include "engine/engine.h"
#include "foundation/core/ClassName.h"

// What all managers have in common, for whoever doesn't know their classes.
class GameObjectSingletonBase : public Component {
 public:
  virtual bool AllowMultiInstance() const = 0;
  virtual void SetAsSingleton(bool set) = 0;
};

// A manager of which one instance is reached from everywhere: class DataManager : public
// GameObjectSingleton<DataManager>. Whoever overrides Awake or OnDestroy calls this one's first.
template <class T>
class GameObjectSingleton : public GameObjectSingletonBase {
 public:
  static T* Instance() { return instance_.get(); }  // null when there is none
  static bool Loaded() { return instance_ && instance_->Valid(); }

  bool AllowMultiInstance() const override { return false; }
  void SetAsSingleton(bool set) override {
    if (!AllowMultiInstance()) {
      LogError(ClassName(typeid(*this)) + " : AllowMultiInstance is false");
    } else if (set && !IsInstance()) {
      Attach();
    } else if (!set && IsInstance()) {
      Detach();
    }
  }
  static void SetAsSingleton(GameObject* object, bool set) {
    for (auto* component : std::vector(object->Components()))
      if (auto* singleton = dynamic_cast<GameObjectSingletonBase*>(component))
        singleton->SetAsSingleton(set);
  }
  virtual bool Valid() const { return static_cast<bool>(instance_); }

  void Awake() override {
    if (!instance_)
      Attach();
    else if (!AllowMultiInstance())
      LogError(ClassName(typeid(*this)) + " is already attached");
  }
  void OnDestroy() override {
    if (IsInstance()) Detach();
  }

 protected:
  virtual void OnAttached() {}
  virtual void OnDetached() {}

 private:
  bool IsInstance() const { return instance_.get() == this; }
  void Attach() {
    instance_ = static_cast<T*>(this);
    OnAttached();
  }
  void Detach() {
    instance_ = nullptr;
    OnDetached();
  }

  static inline Ref<T> instance_;
};
