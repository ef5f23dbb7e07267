/*
 * Reads JSON straight into values known by address and TypeInfo, in one pass and without a tree
 * between, and turns plain text into single values. Read starts ReadValue, which looks at the next
 * token and goes on to ReadRecord, ReadList, ReadTree or SetScalar; what is nested leads back to
 * ReadValue or ReadTree. at_ is the shared position, and methods that expect an opening character
 * rely on Next having left it there. A failure returns false up the whole chain, with Fail noting
 * the place and FailIn adding the path on the way up.
 */
#include "engine/json/JsonReader.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Each nested object or array takes stack, so input with more than 200 levels is refused instead
// of overrunning it.
constexpr int kMaxDepth = 200;

// Other servers write some keys in their own way.
const Field* FindIgnoringCase(const ClassInfo& info, std::string_view key) {
  // tolower is defined only for unsigned char values and EOF, hence the parameter types.
  const auto same = [](unsigned char a, unsigned char b) {
    return std::tolower(a) == std::tolower(b);
  };
  for (const Field& field : info.fields)
    if (std::equal(key.begin(), key.end(), field.name.begin(), field.name.end(), same))
      return &field;
  return nullptr;
}

// Splits the code into groups of six bits behind a lead byte that tells the length: 0x20AC becomes
// E2 82 AC.
void AppendUtf8(uint32_t code, std::string& out) {
  if (code < 0x80) {
    out += static_cast<char>(code);
  } else if (code < 0x800) {
    out += static_cast<char>(0xC0 | (code >> 6));
    out += static_cast<char>(0x80 | (code & 0x3F));
  } else if (code < 0x10000) {
    out += static_cast<char>(0xE0 | (code >> 12));
    out += static_cast<char>(0x80 | ((code >> 6) & 0x3F));
    out += static_cast<char>(0x80 | (code & 0x3F));
  } else {
    out += static_cast<char>(0xF0 | (code >> 18));
    out += static_cast<char>(0x80 | ((code >> 12) & 0x3F));
    out += static_cast<char>(0x80 | ((code >> 6) & 0x3F));
    out += static_cast<char>(0x80 | (code & 0x3F));
  }
}

template <class T>
bool FloatFromText(std::string_view text, T& value) {
  if (text.starts_with('+')) text.remove_prefix(1);
  const char* end = text.data() + text.size();
  const auto [stop, status] = std::from_chars(text.data(), end, value);
  // An empty text leaves stop at end as well, so it needs its own check.
  if (stop != end || text.empty()) return false;
  if (status == std::errc::result_out_of_range) {
    // Either far too large or so small that it is nothing.
    const bool negative = text.front() == '-';
    // from_chars leaves value alone when the number doesn't fit, so the sign of the exponent
    // decides: 1e-400 gives 0 and -1e400 gives minus infinity.
    const size_t exponent = text.find_first_of("eE");
    const bool tiny = exponent != text.npos && text.substr(exponent + 1).starts_with('-');
    value = tiny ? T(0) : std::numeric_limits<T>::infinity();
    if (negative) value = -value;
  }
  return true;
}

template <class T>
bool IntFromText(std::string_view text, T& value) {
  const char* end = text.data() + text.size();
  const auto [stop, status] = std::from_chars(text.data(), end, value);
  if (stop == end && status == std::errc()) return true;
  if (auto big = ParseBigInteger(text)) {
    value = SaturateCast<T>(*big);
    return true;
  }
  // Fractions and exponents are taken too: 1.5e3 gives 1500, and 2.6 is rounded to 3.
  double number = 0;
  if (!FloatFromText(text, number)) return false;
  value = SaturateCast<T>(std::nearbyint(number));
  return true;
}

}  // namespace

JsonError JsonReader::Read(void* value, const TypeInfo& type) {
  // A UTF-8 byte order mark may come first and is no part of the JSON.
  if (std::string_view(begin_, static_cast<size_t>(end_ - begin_)).starts_with("\xEF\xBB\xBF"))
    at_ += 3;
  if (ReadValue(value, type, false)) {
    SkipSpace();
    if (at_ != end_) Fail("something follows the end of the document");
  }
  return std::move(error_);
}

// Always returns false, so callers can return its result. The first error stays. Line and column
// are counted only now, from the start of the text; both begin at 1 and columns are bytes, so an x
// behind two spaces is at column 3.
bool JsonReader::Fail(std::string_view message) {
  if (error_) return false;
  error_.message = message;
  error_.line = 1;
  const char* start = begin_;
  for (const char* c = begin_; c < at_; ++c) {
    if (*c != '\n') continue;
    ++error_.line;
    start = c + 1;
  }
  error_.column = static_cast<int>(at_ - start) + 1;
  return false;
}

// Called from the inside out, so each step goes in front: lv, then [2], then skills make
// skills[2].lv. A point is put in unless an index follows.
bool JsonReader::FailIn(std::string_view step) {
  std::string path(step);
  if (!error_.path.empty() && error_.path.front() != '[') path += '.';
  error_.path.insert(0, path);
  return false;
}

bool JsonReader::FailIn(size_t index) { return FailIn("[" + std::to_string(index) + "]"); }

// Only looks at the first character and consumes nothing but space, so a t is True here and Word
// checks the rest.
JsonReader::Token JsonReader::Next() {
  SkipSpace();
  if (at_ == end_) return Token::Bad;
  switch (*at_) {
    case '{':
      return Token::Object;
    case '[':
      return Token::Array;
    case '"':
      return Token::String;
    case 't':
      return Token::True;
    case 'f':
      return Token::False;
    case 'n':
      return Token::Null;
    default:
      return *at_ == '-' || (*at_ >= '0' && *at_ <= '9') ? Token::Number : Token::Bad;
  }
}

bool JsonReader::Word(std::string_view word) {
  if (static_cast<size_t>(end_ - at_) < word.size() ||
      std::memcmp(at_, word.data(), word.size()) != 0)
    return Fail("a value is expected");
  at_ += word.size();
  return true;
}

bool JsonReader::NumberText(std::string_view& text) {
  const char* start = at_;
  auto digits = [&] {
    const char* first = at_;
    while (at_ < end_ && *at_ >= '0' && *at_ <= '9') ++at_;
    return at_ > first;
  };
  if (*at_ == '-') ++at_;
  const char* first = at_;
  // A leading zero stands alone: 0 and 0.5 pass, 01 doesn't. digits comes first because after a
  // lone minus at the end there is nothing to look at.
  if (!digits() || (*first == '0' && at_ - first > 1)) return Fail("this is no number");
  if (at_ < end_ && *at_ == '.') {
    ++at_;
    if (!digits()) return Fail("a digit is expected after the point");
  }
  if (at_ < end_ && (*at_ == 'e' || *at_ == 'E')) {
    ++at_;
    if (at_ < end_ && (*at_ == '+' || *at_ == '-')) ++at_;
    if (!digits()) return Fail("an exponent is expected");
  }
  text = {start, static_cast<size_t>(at_ - start)};
  return true;
}

// Gives a view into the input when nothing is escaped, otherwise one into unescaped_, which the
// next such string overwrites. Use or copy the text before reading on.
bool JsonReader::StringText(std::string_view& text) {
  const char* start = ++at_;
  while (at_ < end_ && *at_ != '"' && *at_ != '\\' && static_cast<unsigned char>(*at_) >= ' ')
    ++at_;
  if (at_ < end_ && *at_ == '"') {
    text = {start, static_cast<size_t>(at_++ - start)};
    return true;
  }
  unescaped_.assign(start, at_);
  while (at_ < end_ && *at_ != '"') {
    if (static_cast<unsigned char>(*at_) < ' ') return Fail("a control character in a string");
    if (*at_ == '\\') {
      if (!Escape()) return false;
    } else {
      unescaped_ += *at_++;
    }
  }
  if (at_ == end_) return Fail("the string has no end");
  ++at_;
  text = unescaped_;
  return true;
}

bool JsonReader::Escape() {
  auto hex = [&](uint32_t& code) {
    if (end_ - at_ < 4) return false;
    const auto [stop, status] = std::from_chars(at_, at_ + 4, code, 16);
    if (stop != at_ + 4 || status != std::errc()) return false;
    at_ += 4;
    return true;
  };
  if (++at_ == end_) return Fail("the string has no end");
  constexpr std::string_view kFrom = "\"\\/bfnrt", kTo = "\"\\/\b\f\n\r\t";
  const char c = *at_++;
  if (const size_t i = kFrom.find(c); i != kFrom.npos) {
    unescaped_ += kTo[i];
    return true;
  }
  uint32_t code = 0;
  if (c != 'u' || !hex(code)) return Fail("an unknown escape in a string");
  if (code >= 0xD800 && code < 0xDC00 && end_ - at_ >= 6 && at_[0] == '\\' && at_[1] == 'u') {
    at_ += 2;
    uint32_t low = 0;
    if (!hex(low) || low < 0xDC00 || low > 0xDFFF) return Fail("half a character in a string");
    code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
  }
  // A half left alone has no UTF-8 form and becomes the replacement character.
  AppendUtf8(code >= 0xD800 && code < 0xE000 ? 0xFFFD : code, unescaped_);
  return true;
}

template <class F>
bool JsonReader::Elements(F item) {
  if (++depth_ > kMaxDepth) return Fail("nested too deeply");
  ++at_;
  if (!Take(']')) {
    for (size_t i = 0;; ++i) {
      if (!item()) return FailIn(i);
      if (Take(']')) break;
      if (!Take(',')) return Fail("a comma or ] is expected");
    }
  }
  --depth_;
  return true;
}

template <class F>
bool JsonReader::Members(F member) {
  if (++depth_ > kMaxDepth) return Fail("nested too deeply");
  ++at_;
  if (!Take('}')) {
    do {
      SkipSpace();
      std::string_view key;
      if (at_ == end_ || *at_ != '"') return Fail("a key is expected");
      if (!StringText(key)) return false;
      if (!Take(':')) return Fail("a colon is expected");
      // member has to be done with key before it reads the value, which may reuse unescaped_.
      if (!member(key)) return false;
    } while (Take(','));
    if (!Take('}')) return Fail("a comma or } is expected");
  }
  --depth_;
  return true;
}

bool JsonReader::ReadValue(void* value, const TypeInfo& type, bool asName) {
  // A JsonValue takes whatever comes, null included, so it is settled before the token is looked
  // at.
  if (type.kind == Kind::Json) return ReadTree(*static_cast<JsonValue*>(value));
  const Token token = Next();
  std::string_view text;
  switch (token) {
    case Token::Bad:
      return Fail("a value is expected");
    case Token::Null:
      return Word("null") && SetNull(value, type);
    case Token::Object:
      if (type.kind == Kind::Record)
        return ReadRecord(value, type.actual ? type.actual(value) : type.fields());
      break;
    case Token::Array:
      if (type.kind == Kind::List) return ReadList(value, type);
      break;
    case Token::True:
      text = "true";
      if (!Word(text)) return false;
      break;
    case Token::False:
      text = "false";
      if (!Word(text)) return false;
      break;
    case Token::Number:
      // What a holder contains is read by the second ReadValue below, so its text must stay unread
      // here.
      if (type.kind != Kind::Optional && type.kind != Kind::Pointer && !NumberText(text))
        return false;
      break;
    case Token::String:
      if (type.kind != Kind::Optional && type.kind != Kind::Pointer && !StringText(text))
        return false;
      break;
  }
  if (type.kind == Kind::Optional || type.kind == Kind::Pointer) {
    // The word has been consumed by now; step back so that the inner call finds it.
    if (token == Token::True || token == Token::False) at_ -= text.size();
    // add puts in a fresh default object, so fields missing from the JSON don't keep what the old
    // one held.
    return ReadValue(type.add(value), *type.item, asName);
  }
  if (token == Token::Object || token == Token::Array || !SetScalar(value, type, token, text))
    return Fail("the value is of another kind than the field");
  return true;
}

bool JsonReader::ReadRecord(void* record, const ClassInfo& info) {
  // Keys nearly always come in the order of the fields, so the search starts where the last ended.
  const size_t count = info.fields.size();
  // With fields a, b, c a key c after a is found in two steps, b and c, and next wraps to a. A
  // failed search goes full circle and leaves next where it was.
  size_t next = 0;
  return Members([&](std::string_view key) {
    const Field* field = nullptr;
    for (size_t i = 0; i < count; ++i) {
      const Field& candidate = info.fields[next];
      if (++next == count) next = 0;
      if (candidate.name != key) continue;
      field = &candidate;
      break;
    }
    // Only after every exact comparison failed, so a field with the right case wins.
    if (!field) field = FindIgnoringCase(info, key);
    if (!field) return SkipValue();
    // The error path takes the name from the field, as key may be overwritten by now.
    return ReadValue(static_cast<char*>(record) + field->offset, *field->type, field->asName) ||
           FailIn(field->name);
  });
}

bool JsonReader::ReadList(void* list, const TypeInfo& type) {
  type.clear(list);
  return Elements([&] {
    // A list of records has no gaps: whoever walks it may rely on that.
    if (type.item->kind == Kind::Pointer && Next() == Token::Null) return Word("null");
    return ReadValue(type.add(list), *type.item, false);
  });
}

bool JsonReader::ReadTree(JsonValue& value) {
  value = {};
  std::string_view text;
  switch (Next()) {
    case Token::Bad:
      return Fail("a value is expected");
    case Token::Null:
      return Word("null");
    case Token::True:
      value = true;
      return Word("true");
    case Token::False:
      value = false;
      return Word("false");
    case Token::Number:
      if (!NumberText(text)) return false;
      value = JsonValue::Number(std::string(text));
      return true;
    case Token::String:
      if (!StringText(text)) return false;
      value = JsonValue(text);
      return true;
    case Token::Array:
      value.type_ = JsonValue::Type::Array;
      return Elements([&] { return ReadTree(value.items_.emplace_back()); });
    case Token::Object:
      value.type_ = JsonValue::Type::Object;
      return Members([&](std::string_view key) {
        // The key is copied before its value is read, and each pair is appended, so a repeated key
        // is kept twice.
        return ReadTree(value.members_.emplace_back(std::string(key), JsonValue()).second) ||
               FailIn(value.members_.back().first);
      });
  }
  return false;
}

// Skipped values are still checked in full, so bad JSON under an unknown key fails the read.
bool JsonReader::SkipValue() {
  std::string_view text;
  switch (Next()) {
    case Token::Bad:
      return Fail("a value is expected");
    case Token::Null:
      return Word("null");
    case Token::True:
      return Word("true");
    case Token::False:
      return Word("false");
    case Token::Number:
      return NumberText(text);
    case Token::String:
      return StringText(text);
    case Token::Array:
      return Elements([&] { return SkipValue(); });
    case Token::Object:
      return Members([&](std::string_view) { return SkipValue(); });
  }
  return false;
}

// Nullable types store a real null; lists, optionals and pointers are emptied, and so is a plain
// string.
bool JsonReader::SetNull(void* value, const TypeInfo& type) {
  if (type.setNull)
    type.setNull(value);
  else if (type.clear)
    type.clear(value);
  else if (type.kind == Kind::String)
    static_cast<std::string*>(value)->clear();
  return true;  // a number or record that can't be null keeps its value
}

bool JsonReader::SetScalar(void* value, const TypeInfo& type, Token token, std::string_view text) {
  // SetPlaceText would parse the text as JSON for these kinds, and a string holding [1] would fill
  // a list.
  if (type.kind == Kind::Record || type.kind == Kind::List) return false;
  const bool flag = token == Token::True;
  if (token == Token::True || token == Token::False) {
    if (type.kind == Kind::Bool) {
      *static_cast<bool*>(value) = flag;
      return true;
    }
    // Numbers and enumerations take true as 1 and false as 0, while a string field gets the word
    // itself.
    if (type.kind != Kind::String && type.kind != Kind::Other) text = flag ? "1" : "0";
  }
  return SetPlaceText({value, &type}, text);
}

JsonError ReadJson(std::string_view text, void* value, const TypeInfo& type) {
  return JsonReader(text).Read(value, type);
}

bool SetPlaceText(const Place& place, std::string_view text) {
  const TypeInfo& type = *place.type;
  switch (type.kind) {
    case Kind::Bool:
      if (text != "true" && text != "false" && text != "1" && text != "0") return false;
      *static_cast<bool*>(place.value) = text == "true" || text == "1";
      return true;
    case Kind::Int32:
      return IntFromText(text, *static_cast<int32_t*>(place.value));
    case Kind::Int64:
      return IntFromText(text, *static_cast<int64_t*>(place.value));
    case Kind::Float:
      return FloatFromText(text, *static_cast<float*>(place.value));
    case Kind::Double:
      return FloatFromText(text, *static_cast<double*>(place.value));
    case Kind::String:
      // A stored null has to go, which assigning through the plain string would leave.
      if (type.isNull && type.isNull(place.value))
        *static_cast<NullableString*>(place.value) = NullableString();
      static_cast<std::string*>(place.value)->assign(text);
      return true;
    case Kind::BigInteger: {
      auto& target = *static_cast<BigInteger*>(place.value);
      // Tried before the double, which can't hold every whole number above 2^53.
      if (auto big = ParseBigInteger(text)) {
        target = std::move(*big);
        return true;
      }
      double number = 0;
      if (!FloatFromText(text, number)) return false;
      target = ToBigInteger(number);
      return true;
    }
    case Kind::Enum: {
      int64_t number = 0;
      if (!IntFromText(text, number)) {
        const auto member = type.members ? type.members().Value(text) : std::nullopt;
        if (!member) return false;
        number = *member;
      }
      std::memcpy(place.value, &number, type.size);
      return true;
    }
    case Kind::Other:
      return type.fromText && type.fromText(place.value, text);
    // Records, lists, holders and JsonValue take the text as JSON. Read gives a JsonError, which
    // is false when all went well, hence the negation.
    default:
      return !JsonReader(text).Read(place.value, type);
  }
}

}  // namespace engine
