#pragma once

#include <string>
#include <string_view>

#include "engine/json/Json.h"

namespace engine {

// Reads a text straight into the values it is meant for, with no tree in between. The text is
// scanned here and not by a library because integers may have more digits than a double can hold.
class JsonReader {
 public:
  explicit JsonReader(std::string_view text)
      : begin_(text.data()), at_(begin_), end_(begin_ + text.size()) {}

  JsonError Read(void* value, const TypeInfo& type);

 private:
  enum class Token : uint8_t { Null, True, False, Number, String, Array, Object, Bad };

  bool ReadValue(void* value, const TypeInfo& type, bool asName);
  bool ReadRecord(void* record, const ClassInfo& fields);
  bool ReadList(void* list, const TypeInfo& type);
  bool ReadTree(JsonValue& value);
  bool SetScalar(void* value, const TypeInfo& type, Token token, std::string_view text);
  bool SetNull(void* value, const TypeInfo& type);
  bool SkipValue();

  Token Next();  // the kind of the value ahead
  bool Word(std::string_view word);
  bool NumberText(std::string_view& text);
  bool StringText(std::string_view& text);  // valid until the next string is read
  bool Escape();
  void SkipSpace() {
    while (at_ < end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
  }
  bool Take(char c) {
    SkipSpace();
    if (at_ == end_ || *at_ != c) return false;
    ++at_;
    return true;
  }
  bool Fail(std::string_view message);
  bool FailIn(std::string_view step);  // adds a step to the front of the error's path
  bool FailIn(size_t index);

  // Calls `item()` for each element up to the closing bracket.
  template <class F>
  bool Elements(F item);
  // Calls `member(key)` for each member; the key is valid until the next string is read.
  template <class F>
  bool Members(F member);

  const char* begin_;
  const char* at_;
  const char* end_;
  int depth_ = 0;
  std::string unescaped_;
  JsonError error_;
};

}  // namespace engine
