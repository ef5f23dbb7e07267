#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/json/Fields.h"
#include "engine/json/JsonValue.h"

namespace engine {

// What went wrong while reading; false when nothing did.
struct JsonError {
  std::string message;
  int line = 0;
  int column = 0;
  std::string path;  // as in Lookup

  explicit operator bool() const { return !message.empty(); }
  std::string Text() const;
};

// The type-erased forms, for whoever has no static type at hand.
void WriteJson(const void* value, const TypeInfo& type, std::string& out);
JsonError ReadJson(std::string_view text, void* value, const TypeInfo& type);

// A value found inside a record: its address and type, null when the path leads nowhere.
struct Place {
  void* value = nullptr;
  const TypeInfo* type = nullptr;
  explicit operator bool() const { return value != nullptr; }
};
Place FindPlace(void* record, const TypeInfo& type, std::string_view path);
std::string PlaceText(const Place& place);
bool SetPlaceText(const Place& place, std::string_view text);

// Compact JSON: fields in the order in which the record lists them, a derived record's own before
// those of its base, floating point numbers always with a point or an exponent, integers of any
// length bare. The same state always gives the same text.
template <class T>
std::string ToJson(const T& value) {
  std::string out;
  WriteJson(&value, TypeOf<T>(), out);
  return out;
}

// Unknown keys are passed over, missing ones keep what the record holds. Lists are replaced. On an
// error the record keeps what was read up to there.
template <class T>
[[nodiscard]] JsonError FromJson(std::string_view text, T& value) {
  return ReadJson(text, &value, TypeOf<T>());
}

// The field at a path such as `hero.sS1[2]`, `skills.count` or `skills[id=10001].lv` as text:
// strings bare, everything else as JSON.
template <class T>
std::optional<std::string> Lookup(const T& record, std::string_view path) {
  constexpr std::string_view kCount = ".count";
  void* start = const_cast<void*>(static_cast<const void*>(&record));
  if (Place place = FindPlace(start, TypeOf<T>(), path)) return PlaceText(place);
  if (path.ends_with(kCount)) {
    path.remove_suffix(kCount.size());
    if (Place list = FindPlace(start, TypeOf<T>(), path); list && list.type->kind == Kind::List)
      return std::to_string(list.type->count(list.value));
  }
  return std::nullopt;
}

}  // namespace engine
