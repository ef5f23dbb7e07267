/*
 * Keeps one service for each type and leads the services through the program's life.
 * ManagerSystemComponent collects registrations in Awake, has Manager make those that aren't lazy,
 * and then passes each stage of life to the services that have a part in it. Registrations belong
 * to the component, but the instances are in the one Manager that the program shares. Destroying
 * the component therefore has to take its services out of there.
 */
#include "sdk/Manager.h"

#include <algorithm>
#include <boost/core/demangle.hpp>

#include "engine/app/App.h"
#include "engine/app/Log.h"

namespace Orvelle {

Manager& Manager::Instance() {
  static Manager instance;
  return instance;
}

void Manager::AddInstance(std::type_index type, Service service) {
  if (managerTable_.contains(type)) return;
  if (!service.instance) {
    engine::LogError(boost::core::demangle(type.name()) + " instance is null");
    return;
  }
  managerTable_.emplace(type, std::move(service));
}

void Manager::CreateInstance(const ManagerCreationInfo& creationInfo) {
  const std::type_index type = creationInfo.To;
  // A type that still waits in the lazy table counts as taken, so a second factory can't replace
  // the first.
  if (!creationInfo.From || managerTable_.contains(type) || lazyManagerTable_.contains(type))
    return;
  if (creationInfo.Lazy)
    lazyManagerTable_.emplace(type, creationInfo.From);
  else
    Create(type, creationInfo.From);
}

void Manager::Create(std::type_index type, const Factory& from) {
  Service service = from();
  if (service.instance) return AddInstance(type, std::move(service));
  engine::LogError("Failed to create a " + boost::core::demangle(type.name()) + " instance.");
}

const Manager::Service* Manager::Live(std::type_index type) const {
  const auto found = managerTable_.find(type);
  return found == managerTable_.end() ? nullptr : &found->second;
}

std::shared_ptr<void> Manager::Find(std::type_index type) {
  // The factory leaves the lazy table before it runs. If it asks for its own type meanwhile, it
  // gets null instead of starting itself again, and a factory that fails isn't tried a second
  // time.
  if (auto lazy = lazyManagerTable_.extract(type)) Create(type, lazy.mapped());
  const Service* service = Live(type);
  return service ? service->instance : nullptr;
}

ManagerCreationInfo& ManagerSystemComponent::Declare(ManagerCreationInfo creationInfo) {
  const bool isKnown = std::any_of(managerInfoTable_.begin(), managerInfoTable_.end(),
                                   [&](const auto& known) { return known.To == creationInfo.To; });
  // A repeated type gets the spare entry, so a SetLazy on the result can't change the registration
  // that stands. The table is a deque because the references given out must survive later
  // additions.
  return isKnown ? refused_ : managerInfoTable_.emplace_back(std::move(creationInfo));
}

template <class Role, class... Args>
void ManagerSystemComponent::Pass(Role* Manager::Service::*role, void (Role::*call)(Args...),
                                  Args... args) {
  for (const auto& registration : managerInfoTable_) {
    // Live makes nothing: a lazy service that nobody has asked for is passed over, and one made
    // later misses the stages that are already past.
    const auto* service = Manager::Instance().Live(registration.To);
    if (service && service->*role) (service->*role->*call)(args...);
  }
}

void ManagerSystemComponent::Awake() {
  DeclareManagers();
  for (const auto& registration : managerInfoTable_)
    Manager::Instance().CreateInstance(registration);
  const auto focus = [this](bool hasFocus) {
    Pass(&Manager::Service::applicationFocus, &IApplicationFocus::OnApplicationFocus, hasFocus);
  };
  engine::App::onLeave.Add(this, [focus] { focus(false); });
  engine::App::onReturn.Add(this, [focus] { focus(true); });
  engine::App::onQuit.Add(this, [this] {
    Pass(&Manager::Service::applicationQuit, &IApplicationQuit::OnApplicationQuit);
  });
  // Comes after the loop above, so every service that isn't lazy can already be found by the
  // others in PreInitialize.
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
  // All are disposed of before the first is removed, so a service can still reach the others in
  // its Dispose.
  Pass(&Manager::Service::disposable, &IDisposable::Dispose);
  for (const auto& registration : managerInfoTable_)
    Manager::Instance().RemoveInstance(registration.To);
}

}  // namespace Orvelle
