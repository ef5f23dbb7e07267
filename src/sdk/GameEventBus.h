#pragma once

#include <any>
#include <functional>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/Event.h"

namespace Orvelle::GameEvent {

// Of the maker's own advertisements.
struct ShowBannerEvent {};
struct HideBannerEvent {};
struct BannerLoadedEvent {};

// Tells events by their type: any value can be one.
class GameEventManager {
 public:
  // A handler that the component has already registered moves to the end.
  template <class T>
  void RegisterEvent(engine::Component* owner, std::function<void(const T&)> callback) {
    if (!owner || !callback) return;
    UnregisterEvent<T>(owner, callback);
    auto& event = Of<T>();
    const std::type_index handler = callback.target_type();
    event.known.push_back({owner, handler, event.handlers.Add(owner, std::move(callback))});
  }
  // One handler, or all of the component.
  template <class T>
  void UnregisterEvent(engine::Component* owner,
                       const std::function<void(const T&)>& callback = {}) {
    auto& event = Of<T>();
    std::erase_if(event.known, [&](const Known& known) {
      if (known.owner != owner || (callback && known.handler != callback.target_type()))
        return false;
      event.handlers.Remove(known.id);
      return true;
    });
  }
  template <class T>
  void Fire(const T& eventArgs) {
    Of<T>().handlers(eventArgs);
  }

 private:
  struct Known {
    engine::Component* owner;  // only compared
    std::type_index handler;   // each lambda has a type of its own
    int id;
  };
  template <class T>
  struct EventInfo {
    engine::Event<const T&> handlers;
    std::vector<Known> known;
  };
  template <class T>
  EventInfo<T>& Of() {
    std::any& event = eventTable_[std::type_index(typeid(T))];
    if (!event.has_value()) event = EventInfo<T>();
    return *std::any_cast<EventInfo<T>>(&event);
  }

  std::unordered_map<std::type_index, std::any> eventTable_;
};

}  // namespace Orvelle::GameEvent
