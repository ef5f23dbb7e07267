#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/math/BigInteger.h"

namespace engine {

struct JsonError;

// A JSON document without a record of its own. Numbers keep their text, members their order.
// Reading what isn't there gives a null value, and the conversions then their fallback.
class JsonValue {
 public:
  enum class Type : uint8_t { Null, Bool, Number, String, Array, Object };
  using Member = std::pair<std::string, JsonValue>;

  JsonValue() = default;
  JsonValue(std::nullptr_t) {}
  JsonValue(bool value) : type_(Type::Bool), text_(value ? "true" : "false") {}
  template <std::integral I>
  requires(!std::same_as<I, bool>) JsonValue(I value)
      : type_(Type::Number), text_(std::to_string(value)) {}
  JsonValue(double value);
  JsonValue(float value);
  JsonValue(const BigInteger& value) : type_(Type::Number), text_(value.str()) {}
  JsonValue(std::string value) : type_(Type::String), text_(std::move(value)) {}
  JsonValue(std::string_view value) : type_(Type::String), text_(value) {}
  JsonValue(const char* value) : type_(Type::String), text_(value) {}

  static JsonValue Array(std::vector<JsonValue> items = {});
  static JsonValue Object(std::initializer_list<Member> members = {});
  static JsonValue Number(std::string text);  // the text of a JSON number
  static JsonValue Parse(std::string_view text, JsonError* error = nullptr);

  bool IsNull() const { return type_ == Type::Null; }
  bool IsNumber() const { return type_ == Type::Number; }
  bool IsString() const { return type_ == Type::String; }
  bool IsArray() const { return type_ == Type::Array; }
  bool IsObject() const { return type_ == Type::Object; }

  // Numbers given as strings are read too, and the other way round.
  bool Bool(bool fallback = false) const;
  int Int(int fallback = 0) const;
  int64_t Long(int64_t fallback = 0) const;
  double Double(double fallback = 0) const;
  BigInteger Big() const;
  const std::string& Text() const { return text_; }  // a scalar's text, empty for the rest
  std::string Text(std::string_view fallback) const;

  size_t Size() const { return IsObject() ? members_.size() : items_.size(); }
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const JsonValue* Find(std::string_view key) const;
  const JsonValue& operator[](std::string_view key) const;
  const JsonValue& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const JsonValue& operator[](size_t index) const;
  const JsonValue& operator[](int index) const { return (*this)[static_cast<size_t>(index)]; }
  const std::vector<JsonValue>& Items() const { return items_; }
  std::vector<JsonValue>& Items() { return items_; }
  const std::vector<Member>& Members() const { return members_; }

  // Null values become an object or an array by these.
  JsonValue& Set(std::string_view key, JsonValue value);  // returns this
  JsonValue& At(std::string_view key);                    // made when missing
  JsonValue& Add(JsonValue value);                        // returns this
  bool Remove(std::string_view key);

  std::string Write(bool pretty = false) const;
  void Write(std::string& out, int indent = -1) const;  // indent below 0: compact
  bool operator==(const JsonValue&) const = default;

 private:
  friend class JsonReader;
  Type type_ = Type::Null;
  std::string text_;
  std::vector<JsonValue> items_;
  std::vector<Member> members_;
};

// Appends a JSON string, quotes included.
void AppendJsonString(std::string_view text, std::string& out);
// The shortest text that reads back to the same number, with a point or an exponent.
void AppendJsonNumber(double value, std::string& out);
void AppendJsonNumber(float value, std::string& out);

}  // namespace engine
