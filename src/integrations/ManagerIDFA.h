#pragma once

#include <functional>

// The question whether the player may be followed across programs. This platform has none, and
// nothing follows him: it counts as answered at once.
class ManagerIDFA {
 public:
  static void ShowIDFA(std::function<void(bool)> callback) {
    if (callback) callback(true);
  }
};
