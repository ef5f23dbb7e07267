/*
 * Writes values known only by address and TypeInfo as compact JSON, and finds values inside a
 * record by path. Write calls itself for fields, list elements and the contents of pointers and
 * optionals, appending to one string as it goes. FindPlace walks a path step by step with Resolve,
 * Member and Element; Element in turn compares keys through PlaceText, which leads back to Write
 * for whatever isn't plain text. Nothing is kept between calls.
 */
#include "engine/json/Json.h"

#include <charconv>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Widens an enumeration of type.size bytes to 64 bits. The bytes land at the low end of number,
// which takes a little-endian machine.
int64_t EnumValue(const void* value, const TypeInfo& type) {
  int64_t number = 0;
  std::memcpy(&number, value, type.size);
  const int unused = 64 - 8 * type.size;
  // Shifting up and back down copies the sign bit: a one-byte -1 is read as 255, moved up by 56
  // bits and comes back as -1. Unsigned values already have zeros above them.
  return type.isSigned ? static_cast<int64_t>(static_cast<uint64_t>(number) << unused) >> unused
                       : number;
}

template <class T>
void AppendInt(T value, std::string& out) {
  char buffer[24];
  out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

template <class T>
void AppendFloat(T value, std::string& out) {
  // JSON has no such numbers, so they go out as strings, which FloatFromText reads back.
  if (!std::isfinite(value)) {
    out += std::isnan(value) ? "\"nan\"" : value > 0 ? "\"inf\"" : "\"-inf\"";
    return;
  }
  const T size = std::abs(value);
  // Everyday sizes are written without an exponent: 0.5 gives 0.5, while 1e15 gives 1e+15. The
  // bounds also keep the fixed form short enough for the buffer.
  const bool plain = size == 0 || (size >= T(1e-5) && size < T(1e15));
  char buffer[64];
  const char* end = std::to_chars(buffer, buffer + sizeof buffer, value,
                                  plain ? std::chars_format::fixed : std::chars_format::scientific)
                        .ptr;
  const std::string_view text(buffer, static_cast<size_t>(end - buffer));
  out += text;
  // A whole number such as 3 comes out of to_chars as 3 and gets its point here, so it still reads
  // as floating point.
  if (plain && text.find('.') == text.npos) out += ".0";
}

void Write(const void* value, const TypeInfo& type, bool asName, std::string& out) {
  if (type.isNull && type.isNull(value)) {
    out += "null";
    return;
  }
  switch (type.kind) {
    case Kind::Bool:
      out += *static_cast<const bool*>(value) ? "true" : "false";
      break;
    case Kind::Int32:
      AppendInt(*static_cast<const int32_t*>(value), out);
      break;
    case Kind::Int64:
      AppendInt(*static_cast<const int64_t*>(value), out);
      break;
    case Kind::Float:
      AppendFloat(*static_cast<const float*>(value), out);
      break;
    case Kind::Double:
      AppendFloat(*static_cast<const double*>(value), out);
      break;
    case Kind::String:
      AppendJsonString(*static_cast<const std::string*>(value), out);
      break;
    case Kind::BigInteger:
      out += static_cast<const BigInteger*>(value)->str();
      break;
    case Kind::Enum: {
      const int64_t number = EnumValue(value, type);
      // A value without a member of its own has an empty name and goes out as a number, even in a
      // field written by name.
      const std::string_view name =
          asName && type.members ? type.members().Name(number) : std::string_view();
      if (name.empty())
        AppendInt(number, out);
      else
        AppendJsonString(name, out);
      break;
    }
    case Kind::Record: {
      const ClassInfo& info = type.actual ? type.actual(value) : type.fields();
      char separator = '{';
      for (const Field& field : info.fields) {
        out += separator;
        separator = ',';
        out += '"';
        out += field.name;
        out += "\":";
        Write(static_cast<const char*>(value) + field.offset, *field.type, field.asName, out);
      }
      // With no fields the loop never wrote the opening brace; this does, giving {}.
      if (separator == '{') out += separator;
      out += '}';
      break;
    }
    case Kind::List: {
      out += '[';
      const size_t count = type.count(value);
      for (size_t i = 0; i < count; ++i) {
        if (i) out += ',';
        Write(type.at(const_cast<void*>(value), i), *type.item, asName, out);
      }
      out += ']';
      break;
    }
    case Kind::Optional:
    case Kind::Pointer:
      if (type.count(value))
        Write(type.at(const_cast<void*>(value), 0), *type.item, asName, out);
      else
        out += "null";
      break;
    case Kind::Json:
      static_cast<const JsonValue*>(value)->Write(out);
      break;
    case Kind::Other:
      if (type.toText)
        AppendJsonString(type.toText(value), out);
      else
        out += "null";
      break;
  }
}

// The value behind pointers and optionals; null when there is none.
Place Resolve(Place place) {
  // Loops because holders nest: an optional of a shared_ptr takes two turns. An empty one on the
  // way gives a null Place.
  while (place && (place.type->kind == Kind::Optional || place.type->kind == Kind::Pointer))
    place = place.type->count(place.value) ? Place{place.type->at(place.value, 0), place.type->item}
                                           : Place{};
  return place;
}

Place Member(Place place, std::string_view name) {
  if (!place || place.type->kind != Kind::Record) return {};
  const ClassInfo& info =
      place.type->actual ? place.type->actual(place.value) : place.type->fields();
  const Field* field = info.Find(name);
  if (!field) return {};
  return {static_cast<char*>(place.value) + field->offset, field->type};
}

// `index` is a number or `field=text`.
Place Element(Place place, std::string_view index) {
  if (!place || place.type->kind != Kind::List) return {};
  const size_t count = place.type->count(place.value);
  const size_t equals = index.find('=');
  if (equals == index.npos) {
    size_t i = 0;
    const auto [stop, status] = std::from_chars(index.data(), index.data() + index.size(), i);
    if (status != std::errc() || stop != index.data() + index.size() || i >= count) return {};
    return {place.type->at(place.value, i), place.type->item};
  }
  for (size_t i = 0; i < count; ++i) {
    const Place item{place.type->at(place.value, i), place.type->item};
    // For skills[id=10001] the id of each element is turned into text and compared with 10001. The
    // first match wins, and elements that are null or lack the field are passed over.
    const Place key = Resolve(Member(Resolve(item), index.substr(0, equals)));
    if (key && PlaceText(key) == index.substr(equals + 1)) return item;
  }
  return {};
}

}  // namespace

void AppendJsonNumber(double value, std::string& out) { AppendFloat(value, out); }
void AppendJsonNumber(float value, std::string& out) { AppendFloat(value, out); }

void AppendJsonString(std::string_view text, std::string& out) {
  out += '"';
  for (size_t i = 0; i < text.size();) {
    size_t plain = i;
    while (plain < text.size() && text[plain] != '"' && text[plain] != '\\' &&
           static_cast<unsigned char>(text[plain]) >= ' ')
      ++plain;
    out.append(text, i, plain - i);
    if (plain == text.size()) break;
    // The two strings run in step: a newline is found at place 4 of kFrom and takes the n at place
    // 4 of kTo.
    constexpr std::string_view kFrom = "\"\\\b\f\n\r\t", kTo = "\"\\bfnrt";
    const char c = text[plain];
    out += '\\';
    if (const size_t known = kFrom.find(c); known != kFrom.npos) {
      out += kTo[known];
    } else {
      constexpr std::string_view kHex = "0123456789abcdef";
      out += "u00";
      out += kHex[static_cast<size_t>(c) >> 4];
      out += kHex[static_cast<size_t>(c) & 15];
    }
    i = plain + 1;
  }
  out += '"';
}

std::string JsonError::Text() const {
  std::string text = "line " + std::to_string(line) + ", column " + std::to_string(column);
  if (!path.empty()) text += ", " + path;
  return text + ": " + message;
}

void WriteJson(const void* value, const TypeInfo& type, std::string& out) {
  Write(value, type, false, out);
}

Place FindPlace(void* record, const TypeInfo& type, std::string_view path) {
  Place place{record, &type};
  while (!path.empty() && place) {
    // Holders are opened before each step but not after the last, so a path that ends at an empty
    // pointer still gives a Place, which SetPlaceText can fill.
    place = Resolve(place);
    if (path.front() == '[') {
      const size_t close = path.find(']');
      if (close == path.npos) return {};
      place = Element(place, path.substr(1, close - 1));
      path.remove_prefix(close + 1);
    } else {
      if (path.front() == '.') path.remove_prefix(1);
      const size_t end = std::min(path.find_first_of(".["), path.size());
      place = Member(place, path.substr(0, end));
      path.remove_prefix(end);
    }
  }
  return place;
}

std::string PlaceText(const Place& place) {
  // A null string isn't returned as an empty one: it falls through to WriteJson and gives null.
  const bool null = place.type->isNull && place.type->isNull(place.value);
  if (place.type->kind == Kind::String && !null) return *static_cast<std::string*>(place.value);
  if (place.type->kind == Kind::Other && place.type->toText) return place.type->toText(place.value);
  std::string text;
  WriteJson(place.value, *place.type, text);
  return text;
}

}  // namespace engine
