#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

struct EnumMember {
  std::string_view name;
  int64_t value;
};

// The members of an enumeration, read once from the text of its declaration.
class EnumInfo {
 public:
  EnumInfo(std::string_view name, std::string_view declaration);
  EnumInfo(std::string_view name, std::vector<EnumMember> members);
  EnumInfo(const EnumInfo&) = delete;

  std::string_view name;
  std::vector<EnumMember> members;  // as declared

  std::string_view Name(int64_t value) const;  // empty for a value that names no member
  std::optional<int64_t> Value(std::string_view member) const;

 private:
  void Index();
  std::map<std::string_view, int64_t> byName_;
  std::map<int64_t, std::string_view> byValue_;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
  { EnumInfoOf(e) } -> std::same_as<const EnumInfo&>;
};

template <NamedEnum E>
std::span<const EnumMember> EnumMembers() {
  return EnumInfoOf(E{}).members;
}

template <NamedEnum E>
std::string_view EnumName(E value) {
  return EnumInfoOf(value).Name(static_cast<int64_t>(value));
}

template <NamedEnum E>
std::optional<E> EnumParse(std::string_view member) {
  if (auto value = EnumInfoOf(E{}).Value(member)) return static_cast<E>(*value);
  return std::nullopt;
}

template <class E>
requires std::is_enum_v<E>
constexpr auto ToInt(E value) { return static_cast<std::underlying_type_t<E>>(value); }

}  // namespace engine

// ENUM(Colour, int, RED = 1, GREEN, BLUE = 10) declares an `enum class` whose member names are at
// hand. Values are plain integers. At namespace scope only.
#define ENUM(Type, Underlying, ...)                                    \
  enum class Type : Underlying { __VA_ARGS__ };                        \
  [[maybe_unused]] inline const ::engine::EnumInfo& EnumInfoOf(Type) { \
    static const ::engine::EnumInfo info(#Type, #__VA_ARGS__);         \
    return info;                                                       \
  }

// Lets the members of an enumeration be combined as bits.
#define ENUM_FLAGS(Type)                                               \
  constexpr Type operator|(Type a, Type b) {                           \
    return static_cast<Type>(::engine::ToInt(a) | ::engine::ToInt(b)); \
  }                                                                    \
  constexpr Type operator&(Type a, Type b) {                           \
    return static_cast<Type>(::engine::ToInt(a) & ::engine::ToInt(b)); \
  }                                                                    \
  constexpr Type& operator|=(Type& a, Type b) { return a = a | b; }    \
  constexpr bool HasFlag(Type mask, Type bit) { return ::engine::ToInt(mask & bit) != 0; }
