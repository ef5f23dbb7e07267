#pragma once

#include <any>
#include <functional>
#include <typeindex>
#include <unordered_map>

#include "engine/scene/Event.h"

namespace Orvelle::GameEvent {

// Tells events by their type: any value can be one.
class GameEventManager {
 public:
  // One handler for each component and type; another one takes its place, at the end.
  template <class T>
  void RegisterEvent(engine::Component* owner, std::function<void(const T&)> callback) {
    if (!owner || !callback) return;
    auto& event = Of<T>();
    event.RemoveAll(owner);
    event.Add(owner, std::move(callback));
  }
  template <class T>
  void UnregisterEvent(engine::Component* owner) {
    Of<T>().RemoveAll(owner);
  }
  template <class T>
  void Fire(const T& eventArgs) {
    Of<T>()(eventArgs);
  }

 private:
  template <class T>
  engine::Event<const T&>& Of() {
    std::any& event = eventTable_[std::type_index(typeid(T))];
    if (!event.has_value()) event = engine::Event<const T&>();
    return *std::any_cast<engine::Event<const T&>>(&event);
  }

  std::unordered_map<std::type_index, std::any> eventTable_;
};

}  // namespace Orvelle::GameEvent
