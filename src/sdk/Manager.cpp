#include "sdk/Manager.h"

#include <algorithm>

#include "engine/app/Log.h"

namespace Orvelle {

Manager& Manager::Instance() {
  static Manager instance;
  return instance;
}

void Manager::Add(std::type_index type, Service service) {
  if (managerTable_.contains(type)) return;
  if (!service.instance) {
    engine::LogError(std::string(type.name()) + " instance is null");
    return;
  }
  managerTable_.emplace(type, std::move(service));
}

void Manager::AddLazy(std::type_index type, Factory factory) {
  if (!managerTable_.contains(type)) lazyManagerTable_.emplace(type, std::move(factory));
}

const Manager::Service* Manager::Live(std::type_index type) const {
  const auto found = managerTable_.find(type);
  return found == managerTable_.end() ? nullptr : &found->second;
}

std::shared_ptr<void> Manager::Find(std::type_index type) {
  if (auto lazy = lazyManagerTable_.extract(type)) Add(type, lazy.mapped()());
  const Service* service = Live(type);
  return service ? service->instance : nullptr;
}

ManagerSystemComponent::Registration& ManagerSystemComponent::Declare(std::type_index type,
                                                                      Manager::Factory factory) {
  if (std::any_of(registrations_.begin(), registrations_.end(),
                  [&](const auto& known) { return known->type == type; }))
    return refused_;
  auto& made = *registrations_.emplace_back(std::make_unique<Registration>());
  made.type = type;
  made.factory = std::move(factory);
  return made;
}

template <class Role, class... Args>
void ManagerSystemComponent::Pass(Role* Manager::Service::*role, void (Role::*call)(Args...),
                                  Args... args) {
  for (const auto& registration : registrations_) {
    const auto* service = Manager::Instance().Live(registration->type);
    if (service && service->*role) (service->*role->*call)(args...);
  }
}

void ManagerSystemComponent::Awake() {
  DeclareManagers();
  for (const auto& registration : registrations_) {
    if (registration->lazy)
      Manager::Instance().AddLazy(registration->type, registration->factory);
    else if (!Manager::Instance().Live(registration->type))
      Manager::Instance().Add(registration->type, registration->factory());
  }
  Pass(&Manager::Service::preInitializable, &IPreInitializable::PreInitialize);
}

void ManagerSystemComponent::Start() {
  Pass(&Manager::Service::initializable, &IInitializable::Initialize);
}
void ManagerSystemComponent::Tick() { Pass(&Manager::Service::tick, &ITick::Tick); }
void ManagerSystemComponent::OnPause(bool paused) {
  Pass(&Manager::Service::applicationPause, &IApplicationPause::OnApplicationPause, paused);
}
void ManagerSystemComponent::OnDestroy() {
  Pass(&Manager::Service::disposable, &IDisposable::Dispose);
  for (const auto& registration : registrations_) Manager::Instance().Remove(registration->type);
}

}  // namespace Orvelle
