#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Routine.h"

// One HTTP exchange as a step routine: nothing is sent before a component starts it, and the
// callback never comes once that component is gone. It gets true and the body, or false and the
// HTTP status as text (empty when nothing is reachable).
class RESTfulApi {
 public:
  using Callback = std::function<void(bool, const std::string&)>;
  using Token = std::optional<std::string>;

  static engine::Routine Get(std::string url, Token token, Callback callback);
  static engine::Routine Post(std::string url, Token token, std::string json, Callback callback);
  static engine::Routine Put(std::string url, Token token, std::string json, Callback callback);
  static engine::Routine Delete(std::string url, Token token, std::string json, Callback callback);
};
