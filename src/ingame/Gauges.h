#pragma once

#include <optional>
#include <string>

#include "data/spec/LanguageManager.h"
#include "engine/math/Color.h"
#include "foundation/text/StringUtil.h"

// How a run goes: what the panel above the fight shows. What is left out stays hidden.
struct Gauges {
  std::string title;
  std::optional<float> part;  // 0 to 1
  float speed = 0.4f;         // of the gauges, in their lengths a second
  std::string label;
  std::optional<engine::Color> color;  // instead of the usual red
  std::optional<float> timePart;       // on a gauge of its own
  std::string time;
  std::string icon, won;  // what it has brought so far
  int chest = 0;          // what that is, where it is one
  LanguageID askExit{};   // at the door; without it there is none

  template <class... Args>
  static std::string Say(LanguageID id, const Args&... args) {
    return StringUtil::Format(LanguageManager::GetText(id), args...);
  }
};
