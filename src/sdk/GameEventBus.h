#pragma once

#include <any>
#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace Orvelle::GameEvent {

// Of the maker's own advertisements.
struct ShowBannerEvent {};
struct HideBannerEvent {};
struct BannerLoadedEvent {};

// Tells events by their type: any value can be one.
class GameEventManager {
 public:
  // Two handlers are the same when they are one object. One that touches a component is to be made
  // with engine::Guard.
  template <class T>
  using Handler = std::shared_ptr<const std::function<void(const T&)>>;

  // One that is already there moves to the end.
  template <class T>
  void RegisterEvent(const Handler<T>& handler) {
    if (!handler || !*handler) return;
    UnregisterEvent<T>(handler);
    HandlersOf<T>().push_back(handler);
  }
  template <class T>
  void UnregisterEvent(const Handler<T>& handler) {
    std::erase(HandlersOf<T>(), handler);
  }
  template <class T>
  void Fire(const T& eventArgs) {
    for (const auto& handler : std::vector(HandlersOf<T>())) (*handler)(eventArgs);
  }

 private:
  template <class T>
  std::vector<Handler<T>>& HandlersOf() {
    std::any& handlers = eventTable_[std::type_index(typeid(T))];
    if (!handlers.has_value()) handlers = std::vector<Handler<T>>();
    return *std::any_cast<std::vector<Handler<T>>>(&handlers);
  }

  std::unordered_map<std::type_index, std::any> eventTable_;
};

}  // namespace Orvelle::GameEvent
