#pragma once

#include <compare>
#include <cstdint>

#include "engine/json/Fields.h"

// A time as the game server tells it: whole seconds since 1970. The player's records count since
// the year 1 instead, hence a type that doesn't mix with theirs.
struct ServerSeconds {
  std::int64_t value = 0;

  auto operator<=>(const ServerSeconds&) const = default;
  friend std::int64_t operator-(ServerSeconds a, ServerSeconds b) { return a.value - b.value; }
  friend ServerSeconds operator+(ServerSeconds a, std::int64_t seconds) {
    return {a.value + seconds};
  }
};

template <>
struct engine::FieldType<ServerSeconds> : engine::FieldType<std::int64_t> {};
