#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"

namespace Orvelle {

// What a service may take part in; each is called for all services in the order of their
// registration.
struct IPreInitializable {
  virtual void PreInitialize() = 0;
};
struct IInitializable {
  virtual void Initialize() = 0;
};
struct ITick {
  virtual void Tick() = 0;
};
struct IApplicationPause {
  virtual void OnApplicationPause(bool pauseStatus) = 0;
};
struct IDisposable {
  virtual void Dispose() = 0;
};

// The services of the program, each found by the interface that it serves.
class Manager {
 public:
  // An instance with what it takes part in.
  struct Service {
    std::shared_ptr<void> instance;
    IPreInitializable* preInitializable = nullptr;
    IInitializable* initializable = nullptr;
    ITick* tick = nullptr;
    IApplicationPause* applicationPause = nullptr;
    IDisposable* disposable = nullptr;
  };
  using Factory = std::function<Service()>;

  static Manager& Instance();

  // Null when nobody serves T. A lazy service is made now.
  template <class T>
  std::shared_ptr<T> Get() {
    return std::static_pointer_cast<T>(Find(typeid(T)));
  }
  template <class T>
  bool Has() const {
    return managerTable_.contains(typeid(T));
  }
  // The first one of a type stays.
  void Add(std::type_index type, Service service);
  void AddLazy(std::type_index type, Factory factory);
  void Remove(std::type_index type) { managerTable_.erase(type); }
  const Service* Live(std::type_index type) const;

 private:
  std::shared_ptr<void> Find(std::type_index type);

  std::unordered_map<std::type_index, Service> managerTable_;
  std::unordered_map<std::type_index, Factory> lazyManagerTable_;
};

// Brings services to life, leads them through the program's life and takes them away with itself.
class ManagerSystemComponent : public engine::Component {
 public:
  class Registration {
   public:
    void SetLazy(bool value) { lazy = value; }

   private:
    friend class ManagerSystemComponent;
    std::type_index type = typeid(void);
    Manager::Factory factory;
    bool lazy = false;
  };

  void Awake() override;
  void Start() override;
  void Tick() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

 protected:
  virtual void DeclareManagers() = 0;

  // Inside DeclareManagers: serve a From as a To. The first registration of a type stands.
  template <class From, class To = From, class... Args>
  Registration& Register(Args... args) {
    return Declare(typeid(To), [args...] { return Describe<To>(std::make_shared<From>(args...)); });
  }
  template <class T, class Concrete>
  void RegisterInstance(std::shared_ptr<Concrete> instance) {
    Declare(typeid(T), [instance] { return Describe<T>(instance); });
  }

 private:
  template <class To, class From>
  static Manager::Service Describe(const std::shared_ptr<From>& made) {
    return {std::static_pointer_cast<To>(made), As<IPreInitializable>(made.get()),
            As<IInitializable>(made.get()),     As<ITick>(made.get()),
            As<IApplicationPause>(made.get()),  As<IDisposable>(made.get())};
  }
  template <class Role, class From>
  static Role* As(From* made) {
    if constexpr (std::is_base_of_v<Role, From>)
      return made;
    else if constexpr (std::is_polymorphic_v<From>)
      return dynamic_cast<Role*>(made);
    else
      return nullptr;
  }
  Registration& Declare(std::type_index type, Manager::Factory factory);
  template <class Role, class... Args>
  void Pass(Role* Manager::Service::*role, void (Role::*call)(Args...), Args... args);

  std::vector<std::unique_ptr<Registration>> registrations_;
  Registration refused_;
};

}  // namespace Orvelle
