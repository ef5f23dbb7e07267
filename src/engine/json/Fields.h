#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/json/Enum.h"
#include "engine/json/Nullable.h"
#include "engine/math/BigInteger.h"

// What a struct tells about its fields. One line in the struct lists them in order:
//
//   struct Item {
//     int id = 0;
//     std::vector<int> options;
//     FIELDS(Item, id, options)
//   };
//
// JSON both ways, template attributes, and looking up a field by its path follow from it.

namespace engine {

class ClassInfo;
class JsonValue;

enum class Kind : uint8_t {
  Bool,
  Int32,
  Int64,
  Float,
  Double,
  String,
  BigInteger,
  Enum,
  Record,
  List,
  Optional,
  Pointer,  // std::shared_ptr or std::unique_ptr
  Json,     // a JsonValue
  Other,    // told by a FieldType of its own
};

// How to handle a value that is known by its address only. Members that a kind has no use for are
// null.
struct TypeInfo {
  Kind kind = Kind::Other;
  uint8_t size = 0;      // Enum
  bool isSigned = true;  // Enum

  const TypeInfo* item = nullptr;          // List, Optional, Pointer
  const ClassInfo& (*fields)() = nullptr;  // Record
  const EnumInfo& (*members)() = nullptr;  // Enum, when declared by ENUM

  // Record: the class of the object itself, for classes that have a virtual ActualFields().
  const ClassInfo& (*actual)(const void*) = nullptr;

  // List, Optional, Pointer: the elements (0 or 1 for the latter two).
  size_t (*count)(const void*) = nullptr;
  void* (*at)(void*, size_t) = nullptr;
  void* (*add)(void*) = nullptr;  // a new default element
  void (*clear)(void*) = nullptr;

  // Nullable strings and lists.
  bool (*isNull)(const void*) = nullptr;
  void (*setNull)(void*) = nullptr;

  // Other: the value as text; a text that it can't be gives false.
  std::string (*toText)(const void*) = nullptr;
  bool (*fromText)(void*, std::string_view) = nullptr;
  const void* extra = nullptr;  // whatever the layer that adds the type wants to know of it
};

struct Field {
  std::string_view name;
  uint32_t offset;
  const TypeInfo* type;
  bool asName = false;  // an enumeration written by its member name
};

class ClassInfo {
 public:
  ClassInfo(std::string_view name, const ClassInfo* base, size_t baseOffset,
            std::span<const Field> own, std::string_view namedFields);
  ClassInfo(const ClassInfo&) = delete;

  const std::string_view name;
  const ClassInfo* const base;
  std::vector<Field> fields;  // its own first, then those of its base

  const Field* Find(std::string_view field) const;
  bool IsA(const ClassInfo& other) const;
};

template <class T>
concept HasFields = requires {
  { T::Fields() } -> std::same_as<const ClassInfo&>;
};

template <class T>
constexpr void AddNull(TypeInfo& t) {
  if constexpr (requires(const T& v) { v.IsNull(); }) {
    t.isNull = [](const void* p) { return static_cast<const T*>(p)->IsNull(); };
    t.setNull = [](void* p) { *static_cast<T*>(p) = T(nullptr); };
  }
}

// Specialise it, with a `static constexpr TypeInfo info`, for field types of another layer.
template <class T>
struct FieldType {
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    if constexpr (std::is_same_v<T, bool>) {
      t.kind = Kind::Bool;
    } else if constexpr (std::is_same_v<T, int32_t>) {
      t.kind = Kind::Int32;
    } else if constexpr (std::is_same_v<T, int64_t> || std::is_same_v<T, long long>) {
      t.kind = Kind::Int64;
    } else if constexpr (std::is_same_v<T, float>) {
      t.kind = Kind::Float;
    } else if constexpr (std::is_same_v<T, double>) {
      t.kind = Kind::Double;
    } else if constexpr (std::is_same_v<T, BigInteger>) {
      t.kind = Kind::BigInteger;
    } else if constexpr (std::is_same_v<T, JsonValue>) {
      t.kind = Kind::Json;
    } else if constexpr (std::is_base_of_v<std::string, T>) {
      t.kind = Kind::String;
      AddNull<T>(t);
    } else if constexpr (std::is_enum_v<T>) {
      t.kind = Kind::Enum;
      t.size = sizeof(T);
      t.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
      if constexpr (NamedEnum<T>) t.members = []() -> const EnumInfo& { return EnumInfoOf(T{}); };
    } else if constexpr (HasFields<T>) {
      t.kind = Kind::Record;
      t.fields = &T::Fields;
      if constexpr (requires(const T& v) { v.ActualFields(); })
        t.actual = [](const void* p) -> const ClassInfo& {
          return static_cast<const T*>(p)->ActualFields();
        };
    }
    return t;
  }();
};

template <class L, class T>
struct ListFieldType {
  static_assert(!std::is_same_v<T, bool>, "lists of bool have no addressable elements");
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::List;
    t.item = &FieldType<T>::info;
    t.count = [](const void* p) { return static_cast<const L*>(p)->size(); };
    t.at = [](void* p, size_t i) -> void* { return &(*static_cast<L*>(p))[i]; };
    t.add = [](void* p) -> void* { return &static_cast<L*>(p)->emplace_back(); };
    t.clear = [](void* p) { static_cast<L*>(p)->clear(); };
    AddNull<L>(t);
    return t;
  }();
};
template <class T>
struct FieldType<std::vector<T>> : ListFieldType<std::vector<T>, T> {};
template <class T>
struct FieldType<NullableList<T>> : ListFieldType<NullableList<T>, T> {};

template <class P, class T, Kind kKind>
struct HolderFieldType {
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = kKind;
    t.item = &FieldType<T>::info;
    t.count = [](const void* p) -> size_t { return *static_cast<const P*>(p) ? 1 : 0; };
    t.at = [](void* p, size_t) -> void* { return &**static_cast<P*>(p); };
    t.add = [](void* p) -> void* {
      P& holder = *static_cast<P*>(p);
      if constexpr (kKind == Kind::Optional)
        holder.emplace();
      else
        holder = P(new T());
      return &*holder;
    };
    t.clear = [](void* p) { static_cast<P*>(p)->reset(); };
    return t;
  }();
};
template <class T>
struct FieldType<std::optional<T>> : HolderFieldType<std::optional<T>, T, Kind::Optional> {};
template <class T>
struct FieldType<std::shared_ptr<T>> : HolderFieldType<std::shared_ptr<T>, T, Kind::Pointer> {};
template <class T>
struct FieldType<std::unique_ptr<T>> : HolderFieldType<std::unique_ptr<T>, T, Kind::Pointer> {};

template <class T>
constexpr const TypeInfo& TypeOf() {
  return FieldType<std::remove_cv_t<T>>::info;
}

template <class Derived, class Base>
size_t BaseOffset() {
  // Any address will do: no object is touched.
  auto* derived = reinterpret_cast<Derived*>(uintptr_t{4096});
  return reinterpret_cast<uintptr_t>(static_cast<Base*>(derived)) - 4096;
}

template <class T>
constexpr std::string_view NamedFieldsOf() {
  if constexpr (requires { T::kNamedFields; }) return T::kNamedFields;
  return {};
}

}  // namespace engine

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) \
  ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) \
  ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) \
  ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_ENTRY(field)                              \
  {#field, static_cast<uint32_t>(offsetof(Self, field)), \
   &::engine::TypeOf<decltype(Self::field)>()},
// Four fields a step keep the number of rescans small.
#define ENGINE_EACH(a, ...) ENGINE_ENTRY(a) __VA_OPT__(ENGINE_EACH2(__VA_ARGS__))
#define ENGINE_EACH2(a, ...) ENGINE_ENTRY(a) __VA_OPT__(ENGINE_EACH3(__VA_ARGS__))
#define ENGINE_EACH3(a, ...) ENGINE_ENTRY(a) __VA_OPT__(ENGINE_EACH4(__VA_ARGS__))
#define ENGINE_EACH4(a, ...) \
  ENGINE_ENTRY(a) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(__VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH

// A template so that only those files pay for the table that use it.
#define ENGINE_FIELDS(Type, base, baseOffset, ...)                                 \
  template <int kOnce = 0>                                                         \
  static const ::engine::ClassInfo& Fields() {                                     \
    using Self = std::enable_if_t<kOnce == 0, Type>;                               \
    static constexpr ::engine::Field own[] = {                                     \
        __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH(__VA_ARGS__))){{}, 0, nullptr}};      \
    static const ::engine::ClassInfo info(#Type, base, baseOffset,                 \
                                          {own, sizeof(own) / sizeof(own[0]) - 1}, \
                                          ::engine::NamedFieldsOf<Self>());        \
    return info;                                                                   \
  }

// Both leave the access of what follows as it was; in a class put them under `public:`.
#define FIELDS(Type, ...) ENGINE_FIELDS(Type, nullptr, 0, __VA_ARGS__)
#define FIELDS_OF(Type, Base, ...) \
  ENGINE_FIELDS(Type, &Base::Fields(), (::engine::BaseOffset<Type, Base>()), __VA_ARGS__)

// Enumeration fields of this struct that are written by member name instead of number. Reading
// takes both.
#define NAMED_FIELDS(...) static constexpr std::string_view kNamedFields = #__VA_ARGS__;
