#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace localserver {

// A received JSON value that keeps its own text, so that what is only passed on or stored stays
// as it came, numbers of any length included. Points into the parsed text.
struct Json {
  enum class Type { Null, Bool, Number, String, Array, Object };

  Type type = Type::Null;
  std::string_view raw = "null";
  std::string text;  // of a string, without its escapes
  std::vector<std::pair<std::string, Json>> members;
  std::vector<Json> items;

  const Json& operator[](std::string_view key) const;  // null when it isn't there
  bool IsObject() const { return type == Type::Object; }
  bool IsArray() const { return type == Type::Array; }
  // What isn't a whole number within the range counts as missing.
  std::int64_t Int(std::int64_t fallback = 0,
                   std::int64_t least = std::numeric_limits<std::int32_t>::min(),
                   std::int64_t most = std::numeric_limits<std::int32_t>::max()) const;
  double Real(double fallback = 0) const;
  // The digits of a whole number from 0 up; empty for anything else.
  std::string_view Digits() const;
};

// Values nested deeper than `depth` keep only their text. More than `most` others are refused.
std::optional<Json> ParseJson(std::string_view text, int depth, int most = INT32_MAX);

std::string Quoted(std::string_view text);

// Writes an object, key by key.
class JsonObject {
 public:
  JsonObject& Raw(std::string_view key, std::string_view json);
  JsonObject& Add(std::string_view key, std::string_view text);
  JsonObject& Add(std::string_view key, const std::string& text) {
    return Add(key, std::string_view(text));
  }
  JsonObject& Add(std::string_view key, const char* text) {
    return Add(key, std::string_view(text));
  }
  JsonObject& Add(std::string_view key, bool value) { return Raw(key, value ? "true" : "false"); }
  JsonObject& Add(std::string_view key, int value) { return Raw(key, std::to_string(value)); }
  JsonObject& Add(std::string_view key, std::int64_t value) {
    return Raw(key, std::to_string(value));
  }
  JsonObject& Add(std::string_view key, double value);
  std::string Text() const { return text_ + "}"; }

 private:
  std::string text_ = "{";
};

std::string JsonList(const std::vector<std::string>& items);
std::string JsonNumber(double value);

}  // namespace localserver
