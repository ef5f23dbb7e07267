#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>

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
struct IApplicationFocus {
  virtual void OnApplicationFocus(bool hasFocus) = 0;
};
struct IApplicationPause {
  virtual void OnApplicationPause(bool pauseStatus) = 0;
};
struct IApplicationQuit {
  virtual void OnApplicationQuit() = 0;
};
struct IDisposable {
  virtual void Dispose() = 0;
};

struct ManagerCreationInfo;

// The services of the program, each found by the interface that it serves.
class Manager {
 public:
  // An instance with what it takes part in.
  struct Service {
    std::shared_ptr<void> instance;
    IPreInitializable* preInitializable = nullptr;
    IInitializable* initializable = nullptr;
    ITick* tick = nullptr;
    IApplicationFocus* applicationFocus = nullptr;
    IApplicationPause* applicationPause = nullptr;
    IApplicationQuit* applicationQuit = nullptr;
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
  // The first one of a type stays, also while it is still to be made.
  void AddInstance(std::type_index type, Service service);
  void CreateInstance(const ManagerCreationInfo& creationInfo);
  void RemoveInstance(std::type_index type) { managerTable_.erase(type); }
  const Service* Live(std::type_index type) const;

 private:
  void Create(std::type_index type, const Factory& from);
  std::shared_ptr<void> Find(std::type_index type);

  std::unordered_map<std::type_index, Service> managerTable_;
  std::unordered_map<std::type_index, Factory> lazyManagerTable_;
};

// How a service is made: a From with these arguments, served as a To.
struct ManagerCreationInfo {
  std::type_index To = typeid(void);
  Manager::Factory From;
  bool Lazy = false;  // made when it is first asked for

  void SetLazy(bool lazy) { Lazy = lazy; }

  template <class Made, class Served = Made, class... Args>
  static ManagerCreationInfo Of(Args... args) {
    return {typeid(Served),
            [args...] { return Describe<Served>(std::make_shared<Made>(args...)); }};
  }
  template <class Served, class Made>
  static Manager::Service Describe(const std::shared_ptr<Made>& made) {
    Made* one = made.get();
    return {std::static_pointer_cast<Served>(made),
            As<IPreInitializable>(one),
            As<IInitializable>(one),
            As<ITick>(one),
            As<IApplicationFocus>(one),
            As<IApplicationPause>(one),
            As<IApplicationQuit>(one),
            As<IDisposable>(one)};
  }

 private:
  template <class Role, class Made>
  static Role* As(Made* made) {
    if constexpr (std::is_base_of_v<Role, Made>)
      return made;
    else if constexpr (std::is_polymorphic_v<Made>)
      return dynamic_cast<Role*>(made);
    else
      return nullptr;
  }
};

// Brings services to life, leads them through the program's life and takes them away with itself.
class ManagerSystemComponent : public engine::Component {
 public:
  void Awake() override;
  void Start() override;
  void Tick() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

 protected:
  virtual void DeclareManagers() = 0;

  // Inside DeclareManagers: serve a From as a To. The first registration of a type stands.
  template <class From, class To = From, class... Args>
  ManagerCreationInfo& Register(Args... args) {
    return Declare(ManagerCreationInfo::Of<From, To>(std::move(args)...));
  }
  // Served from now on.
  template <class T, class Concrete>
  void RegisterInstance(std::shared_ptr<Concrete> instance) {
    const auto service = ManagerCreationInfo::Describe<T>(instance);
    if (&Declare({typeid(T), [service] { return service; }}) != &refused_)
      Manager::Instance().AddInstance(typeid(T), service);
  }

 private:
  ManagerCreationInfo& Declare(ManagerCreationInfo creationInfo);
  template <class Role, class... Args>
  void Pass(Role* Manager::Service::*role, void (Role::*call)(Args...), Args... args);

  std::deque<ManagerCreationInfo> managerInfoTable_;  // in the order of their registration
  ManagerCreationInfo refused_;
};

}  // namespace Orvelle
