/*
 * Wraps a bare list in an object with the single field items, since that is the form the settings
 * use, and unwraps it again.
 */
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
std::string ToJson(const T& value, bool prettyPrint = false) {
  const std::string text = engine::ToJson(value);
  // Pretty text costs a second pass: the finished text is parsed and written anew.
  return prettyPrint ? engine::JsonValue::Parse(text).Write(true) : text;
}

template <class T>
std::string ListToJson(const std::vector<T>& list, bool prettyPrint = false) {
  Wrapper<T> wrapper;
  wrapper.items = list;
  return ToJson(wrapper, prettyPrint);
}

// Nothing for a text that holds no list.
template <class T>
std::optional<std::vector<T>> ListFromJson(const std::string& text) {
  Wrapper<T> wrapper;
  // A true result of FromJson counts as failure. The wrapper starts with a null list, so a text
  // without items ends here too.
  if (text.empty() || engine::FromJson(text, wrapper) || wrapper.items.IsNull())
    return std::nullopt;
  return wrapper.items;
}

// Joins text without checking it: [3,14] becomes {"items":[3,14]}, which ListFromJson can read.
inline std::string FixJson(const std::string& list) { return "{\"items\":" + list + "}"; }

}  // namespace Quarnel::JsonHelper
