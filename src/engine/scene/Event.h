#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// Makes a callback that does nothing once its component is gone. For callbacks that touch widgets;
// what changes the player's state must run whether or not anybody still looks.
template <class F>
auto Guard(Component* component, F function) {
  return [ref = Ref<Component>(component), function = std::move(function)](auto&&... args) mutable {
    if (ref) function(std::forward<decltype(args)>(args)...);
  };
}

// Callbacks called in the order they were added. Adding and removing during a call is fine.
template <class... Args>
class Event {
 public:
  using Callback = std::function<void(Args...)>;

  int Add(Callback callback) {
    entries_.push_back({++lastId_, {}, false, std::make_shared<Callback>(std::move(callback))});
    return lastId_;
  }
  // Goes away with the component.
  int Add(Component* owner, Callback callback) {
    std::erase_if(entries_, [](const Entry& entry) { return entry.owned && !entry.owner; });
    int id = Add(std::move(callback));
    entries_.back().owner = owner;
    entries_.back().owned = true;
    return id;
  }
  void Remove(int id) {
    std::erase_if(entries_, [id](const Entry& entry) { return entry.id == id; });
  }
  void RemoveAll(Component* owner) {
    std::erase_if(entries_, [owner](const Entry& e) { return e.owned && e.owner == owner; });
  }
  void Clear() { entries_.clear(); }
  bool Empty() const { return entries_.empty(); }

  void operator()(Args... args) const {
    auto now = entries_;
    for (auto& entry : now)
      if (!entry.owned || entry.owner) (*entry.callback)(args...);
  }

 private:
  struct Entry {
    int id;
    Ref<Component> owner;
    bool owned;
    std::shared_ptr<Callback> callback;
  };
  std::vector<Entry> entries_;
  int lastId_ = 0;
};

}  // namespace engine
