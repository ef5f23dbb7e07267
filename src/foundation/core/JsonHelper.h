#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/json/Json.h"

// Bare lists as the settings hold them: {"items":[3,14,15]}.
namespace Quarnel::JsonHelper {

template <class T>
struct Wrapper {
  engine::NullableList<T> items = nullptr;
  FIELDS(Wrapper, items)
};

template <class T>
std::string ListToJson(const std::vector<T>& list) {
  Wrapper<T> wrapper;
  wrapper.items = list;
  return engine::ToJson(wrapper);
}

// Nothing for a text that holds no list.
template <class T>
std::optional<std::vector<T>> ListFromJson(const std::string& text) {
  Wrapper<T> wrapper;
  if (text.empty() || engine::FromJson(text, wrapper) || wrapper.items.IsNull())
    return std::nullopt;
  return wrapper.items;
}

inline std::string FixJson(const std::string& list) { return "{\"items\":" + list + "}"; }

}  // namespace Quarnel::JsonHelper
