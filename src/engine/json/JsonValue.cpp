/*
 * Builds, searches, converts and writes JSON trees. A scalar is held as its text, so the
 * conversions parse that text at each call and can keep digits that a double would lose. Lookups
 * that find nothing give a shared null value, whose conversions then give their fallback. Writing
 * walks the tree recursively and hands the indent down.
 */
#include "engine/json/JsonValue.h"

#include <charconv>
#include <cmath>

#include "engine/json/Json.h"

namespace engine {

JsonValue::JsonValue(double value) : type_(Type::Number) { AppendJsonNumber(value, text_); }
JsonValue::JsonValue(float value) : type_(Type::Number) { AppendJsonNumber(value, text_); }

JsonValue JsonValue::Array(std::vector<JsonValue> items) {
  JsonValue value;
  value.type_ = Type::Array;
  value.items_ = std::move(items);
  return value;
}

JsonValue JsonValue::Object(std::initializer_list<Member> members) {
  JsonValue value;
  value.type_ = Type::Object;
  value.members_ = members;
  return value;
}

// The text isn't checked here, and Write puts it out as it stands, so it must already be a valid
// JSON number.
JsonValue JsonValue::Number(std::string text) {
  JsonValue value;
  value.type_ = Type::Number;
  value.text_ = std::move(text);
  return value;
}

JsonValue JsonValue::Parse(std::string_view text, JsonError* error) {
  JsonValue value;
  JsonError result = FromJson(text, value);
  // A failed read may leave a half-filled tree, so callers get null instead.
  if (result) value = {};
  if (error) *error = std::move(result);
  return value;
}

// Goes by the text, so the string "true" counts as well. Only real numbers are compared with 0;
// the string "1" gives the fallback.
bool JsonValue::Bool(bool fallback) const {
  if (text_ == "true") return true;
  if (text_ == "false") return false;
  return IsNumber() ? Double() != 0 : fallback;
}

int JsonValue::Int(int fallback) const { return SaturateCast<int>(BigInteger(Long(fallback))); }

// Tries the exact ways first: a plain 64-bit integer, then any longer one, cut to the range. Only
// texts such as "1e3" or "2.7" go through a double, which is rounded, here to 1000 and 3.
int64_t JsonValue::Long(int64_t fallback) const {
  int64_t value = 0;
  const char* end = text_.data() + text_.size();
  const auto [stop, status] = std::from_chars(text_.data(), end, value);
  if (stop == end && status == std::errc()) return value;
  if (auto big = ParseBigInteger(text_)) return SaturateCast<int64_t>(*big);
  const double number = Double(NAN);
  return std::isnan(number) ? fallback : SaturateCast<int64_t>(std::nearbyint(number));
}

// The whole text must be a number in range; "12px" and "1e999" give the fallback.
double JsonValue::Double(double fallback) const {
  double value = 0;
  const char* end = text_.data() + text_.size();
  const auto [stop, status] = std::from_chars(text_.data(), end, value);
  return stop == end && status == std::errc() && !text_.empty() ? value : fallback;
}

// Digits are taken exactly. Other numbers go through a double and lose their fraction, so "2.7"
// gives 2 here but 3 from Long.
BigInteger JsonValue::Big() const {
  if (auto value = ParseBigInteger(text_)) return *value;
  return ToBigInteger(Double());
}

std::string JsonValue::Text(std::string_view fallback) const {
  return IsNull() || IsArray() || IsObject() ? std::string(fallback) : text_;
}

const JsonValue* JsonValue::Find(std::string_view key) const {
  for (const Member& member : members_)
    if (member.first == key) return &member.second;
  return nullptr;
}

const JsonValue& JsonValue::operator[](std::string_view key) const {
  // Being a real null value, it lets lookups be chained without a check at each step.
  static const JsonValue none;
  const JsonValue* found = Find(key);
  return found ? *found : none;
}

const JsonValue& JsonValue::operator[](size_t index) const {
  static const JsonValue none;
  return index < items_.size() ? items_[index] : none;
}

// The reference holds only until another member is added or removed, since the vector may move its
// elements.
JsonValue& JsonValue::At(std::string_view key) {
  if (IsNull()) type_ = Type::Object;
  for (Member& member : members_)
    if (member.first == key) return member.second;
  return members_.emplace_back(std::string(key), JsonValue()).second;
}

JsonValue& JsonValue::Set(std::string_view key, JsonValue value) {
  At(key) = std::move(value);
  return *this;
}

JsonValue& JsonValue::Add(JsonValue value) {
  if (IsNull()) type_ = Type::Array;
  items_.push_back(std::move(value));
  return *this;
}

// Takes out every member of that name, while Find sees just the first.
bool JsonValue::Remove(std::string_view key) {
  return std::erase_if(members_, [&](const Member& member) { return member.first == key; }) > 0;
}

std::string JsonValue::Write(bool pretty) const {
  std::string out;
  Write(out, pretty ? 0 : -1);
  return out;
}

void JsonValue::Write(std::string& out, int indent) const {
  // Compact mode stays at -1 on all levels; otherwise each level adds two spaces.
  const int inner = indent < 0 ? -1 : indent + 2;
  auto line = [&](int width) {
    if (indent < 0) return;
    out += '\n';
    out.append(static_cast<size_t>(width), ' ');
  };
  switch (type_) {
    case Type::Null:
      out += "null";
      break;
    case Type::Bool:
    case Type::Number:
      out += text_;
      break;
    case Type::String:
      AppendJsonString(text_, out);
      break;
    case Type::Array:
      out += '[';
      for (size_t i = 0; i < items_.size(); ++i) {
        if (i) out += ',';
        line(inner);
        items_[i].Write(out, inner);
      }
      // Empty arrays skip this and stay "[]" on one line, even when pretty.
      if (!items_.empty()) line(indent);
      out += ']';
      break;
    case Type::Object:
      out += '{';
      for (size_t i = 0; i < members_.size(); ++i) {
        if (i) out += ',';
        line(inner);
        AppendJsonString(members_[i].first, out);
        out += indent < 0 ? ":" : ": ";
        members_[i].second.Write(out, inner);
      }
      if (!members_.empty()) line(indent);
      out += '}';
      break;
  }
}

}  // namespace engine
