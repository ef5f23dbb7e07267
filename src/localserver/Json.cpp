/*
 * Reads JSON into a tree of values down to a given depth, and writes objects and lists as text.
 * The parser's events go to a Builder, which follows them through the source so that each value
 * also knows its raw text; what lies deeper than the limit is checked but kept only as part of
 * that text. Since the raw texts are views, the source must outlive the tree.
 */
#include "localserver/Json.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <charconv>
#include <cmath>
#include <cstdio>

namespace localserver {
namespace {

// Turns the parser's events into values and finds the text of each: between two events lie only
// white space, commas and colons.
class Builder {
 public:
  // The root is at depth 0. With a depth of 3, the 1 in {"a":{"b":{"c":1}}} is the last level to
  // get a value of its own. `most` counts only the values that are kept.
  Builder(std::string_view source, const rapidjson::MemoryStream& stream, int depth, int most)
      : source_(source), stream_(stream), limit_(depth), left_(most) {}

  Json root;

  bool Null() { return Scalar(Json::Type::Null, "", 4); }
  bool Bool(bool value) { return Scalar(Json::Type::Bool, "", value ? 4 : 5); }
  bool RawNumber(const char* text, rapidjson::SizeType length, bool) {
    return Scalar(Json::Type::Number, std::string_view(text, length), length);
  }
  bool String(const char* text, rapidjson::SizeType length, bool) {
    const std::size_t start = Next();
    return Scalar(Json::Type::String, std::string_view(text, length), stream_.Tell() - start);
  }
  bool Key(const char* text, rapidjson::SizeType length, bool) {
    // Moves past the comma before the key; the colon after it is skipped by the next call.
    Next();
    if (level_ <= limit_) key_.assign(text, length);
    end_ = stream_.Tell();
    return true;
  }
  bool StartObject() { return Start(Json::Type::Object); }
  bool StartArray() { return Start(Json::Type::Array); }
  bool EndObject(rapidjson::SizeType) { return End(); }
  bool EndArray(rapidjson::SizeType) { return End(); }

  // Numbers come as text only.
  bool Int(int) { return false; }
  bool Uint(unsigned) { return false; }
  bool Int64(std::int64_t) { return false; }
  bool Uint64(std::uint64_t) { return false; }
  bool Double(double) { return false; }

 private:
  std::size_t Next() {
    // At the end of the source the search finds nothing, and the size takes the place of npos.
    end_ = std::min(source_.find_first_not_of(" \t\r\n,:", end_), source_.size());
    return end_;
  }

  Json* Place() {
    if (level_ > limit_) return nullptr;
    --left_;
    if (open_.empty()) return &root;
    Json& parent = *open_.back();
    if (parent.type == Json::Type::Array) return &parent.items.emplace_back();
    // The key was kept by the event just before, and is used up here.
    return &parent.members.emplace_back(std::move(key_), Json()).second;
  }

  bool Scalar(Json::Type type, std::string_view text, std::size_t length) {
    const std::size_t start = Next();
    end_ = start + length;
    if (Json* value = Place()) {
      value->type = type;
      value->text = text;
      value->raw = source_.substr(start, length);
    }
    // False stops the parser. With `most` at 2 the third value brings left_ to -1 and the whole
    // text is rejected.
    return left_ >= 0;
  }

  bool Start(Json::Type type) {
    const std::size_t start = Next();
    end_ = start + 1;
    if (Json* value = Place()) {
      value->type = type;
      // Reaches to the end of the source for now; End cuts it off.
      value->raw = source_.substr(start);
      open_.push_back(value);
    }
    // Counted for containers too deep to be kept as well, so that End can tell which ones were
    // pushed.
    ++level_;
    return left_ >= 0;
  }

  bool End() {
    end_ = Next() + 1;
    // Now the container's own level, so the condition is the one by which Place kept it, and open_
    // stays in step.
    if (--level_ <= limit_) {
      Json& value = *open_.back();
      value.raw = source_.substr(value.raw.data() - source_.data());
      // In {"a":[1,2]} the list starts at 5 and end_ is 10, which leaves the five characters
      // [1,2].
      value.raw = value.raw.substr(0, end_ - (value.raw.data() - source_.data()));
      open_.pop_back();
    }
    return true;
  }

  std::string_view source_;
  const rapidjson::MemoryStream& stream_;
  const int limit_;
  int left_;
  int level_ = 0;
  // Offset in the source just behind the last token seen.
  std::size_t end_ = 0;
  std::string key_;
  std::vector<Json*> open_;  // a parent takes no new child while one is open, so they stay put
};

}  // namespace

const Json& Json::operator[](std::string_view key) const {
  // Shared by all failed lookups, so they can be chained without a check. Of equal keys the first
  // one counts.
  static const Json none;
  for (const auto& [name, value] : members) {
    if (name == key) return value;
  }
  return none;
}

std::int64_t Json::Int(std::int64_t fallback, std::int64_t least, std::int64_t most) const {
  std::int64_t value = 0;
  if (type != Type::Number) return fallback;
  const auto [end, error] = std::from_chars(raw.data(), raw.data() + raw.size(), value);
  // 1.0 and 1e3 aren't whole by this measure and give the fallback, as does a number beyond 64
  // bits. One outside the bounds isn't moved to the nearest but replaced too.
  const bool whole = error == std::errc() && end == raw.data() + raw.size();
  return whole && value >= least && value <= most ? value : fallback;
}

double Json::Real(double fallback) const {
  if (type != Type::Number) return fallback;
  double value = 0;
  const auto [end, error] = std::from_chars(raw.data(), raw.data() + raw.size(), value);
  return error == std::errc() && std::isfinite(value) ? value : fallback;
}

std::string_view Json::Digits() const {
  // For numbers of any length, also beyond 64 bits. A sign, a point or an exponent gives an empty
  // text.
  const bool whole =
      type == Type::Number && raw.find_first_not_of("0123456789") == std::string_view::npos;
  return whole ? raw : std::string_view();
}

std::optional<Json> ParseJson(std::string_view text, int depth, int most) {
  rapidjson::MemoryStream stream(text.data(), text.size());
  Builder builder(text, stream, depth, most);
  rapidjson::Reader reader;
  // Iterative, so that deep nesting can't use up the stack.
  constexpr unsigned flags = rapidjson::kParseNumbersAsStringsFlag |
                             rapidjson::kParseValidateEncodingFlag | rapidjson::kParseIterativeFlag;
  // The parser takes a zero character for the end of the text; the position shows whether anything
  // follows it.
  if (reader.Parse<flags>(stream, builder).IsError() || stream.Tell() != text.size()) {
    return std::nullopt;
  }
  return std::move(builder.root);
}

std::string Quoted(std::string_view text) {
  rapidjson::StringBuffer buffer;
  rapidjson::Writer<rapidjson::StringBuffer>(buffer).String(text.data(),
                                                            rapidjson::SizeType(text.size()));
  // Ends at the first zero character, but the writer has escaped those of the text.
  return buffer.GetString();
}

JsonObject& JsonObject::Raw(std::string_view key, std::string_view json) {
  // More than the opening bracket means that a member precedes. `json` goes in unchecked, so it
  // must be valid already.
  if (text_.size() > 1) text_ += ',';
  text_ += Quoted(key);
  text_ += ':';
  text_ += json;
  return *this;
}
JsonObject& JsonObject::Add(std::string_view key, std::string_view text) {
  return Raw(key, Quoted(text));
}
JsonObject& JsonObject::Add(std::string_view key, double value) {
  return Raw(key, JsonNumber(value));
}

std::string JsonList(const std::vector<std::string>& items) {
  std::string text = "[";
  for (const std::string& item : items) {
    if (text.size() > 1) text += ',';
    text += item;
  }
  return text + "]";
}

std::string JsonNumber(double value) {
  char text[40];
  // Nine digits bring a float back exactly, but 1234567891 becomes 1.23456789e+09.
  std::snprintf(text, sizeof text, "%.9g", value);
  return text;
}

}  // namespace localserver
