/*
 * Describes component classes to the templates, so that XML can name a class, set its fields and
 * call its methods without knowing the C++ type. UI_CLASS and UI_WIDGET define a static UiClass
 * that registers itself, and the braces after them become the function that lists its fields and
 * handlers on first use. The FieldType specialisations say how each kind of field is read from
 * text or, for references and events, what the builder needs to fill it. Event arguments travel as
 * UiValue, which a handler converts back to its own parameter types.
 */
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Fields.h"
#include "engine/math/Color.h"
#include "engine/scene/Event.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/template/Prefab.h"

// What templates know of a component class. In its .cpp:
//
//   UI_CLASS(MessagePop, UEPopup) {
//     BIND_FIELDS(titleText, msgText, okBtn, canBackgroundClose)
//     BIND_HANDLERS(OnClickOk, OnTab)
//   }
//
// Leave out the lines that would be empty. Fields and handlers have to be public; those of the base
// count as well. The base is Component when there is no other.

namespace engine {

// Declared early so that code above the full class can name it.
class UiClass;

// One address for each type, also where the type is only declared.
template <class T>
inline char typeKey = 0;

// A value on its way into a handler: a number or a text.
struct UiValue {
  // Holds the value when isNumber is false; otherwise number does.
  std::string text;
  double number = 0;
  bool isNumber = false;
  template <class T>
  static UiValue Of(const T& v) {
    // Enumerations and truth values travel as numbers, so true arrives as 1. A type that is
    // neither number nor text becomes an empty text, which lets events with such arguments still
    // compile.
    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
      return {{}, double(v), true};
    else if constexpr (std::is_convertible_v<const T&, std::string>)
      return {v, 0, false};
    else
      return {};
  }
};

// A method of a component with its type taken away. The component passed to call must really be of
// the class that the method was bound for, since the cast inside is not checked.
struct UiHandler {
  std::string_view name;
  // One for each argument of the method, without const and reference.
  std::vector<const TypeInfo*> parameters;
  std::function<void(Component*, std::span<const UiValue>)> call;
};

// What templates do with a field beside parsing a text.
struct UiFieldType {
  enum Kind { Ref, Event, Prefab } kind;
  const char* key = nullptr;  // Ref: of the class that it refers to
  size_t arguments = 0;       // Event: how many it brings
  void (*add)(void* event, Component* owner,
              std::function<void(std::span<const UiValue>)> listener) = nullptr;
};

// An abstract class can still be registered, to serve as a base or as the target of a reference,
// but asking it for a component gives null.
template <class T>
Component* AddTo(GameObject* object) {
  if constexpr (std::is_abstract_v<T>)
    return nullptr;
  else
    return object->Add<T>();
}

// One object for each component class, meant to be static. The function pointers carry what needs
// the real type: making a component, casting to it and testing for it. The lists of fields and
// handlers hold just what the class itself binds; the lookups add those of its bases.
class UiClass {
 public:
  using Describe = void (*)(UiClass&);
  UiClass(std::string_view name, const char* key, const char* baseKey, bool isWidget,
          Component* (*add)(GameObject*), void* (*self)(Component*), bool (*is)(const Component*),
          Describe describe);
  // The registry keeps the address of this object, so a copy would be a class that no lookup
  // finds.
  UiClass(const UiClass&) = delete;

  const std::string_view name;
  const bool isWidget;  // of the toolkit: names inside belong to the class around it as well

  static const UiClass* Find(std::string_view name);
  static const UiClass* Find(const char* key);
  template <class T>
  static const UiClass* Of() {
    return Find(&typeKey<T>);
  }
  static std::vector<std::string_view> Names();
  // Templates that say `name` get the other class from now on: the game's own button for Button.
  static bool Replace(std::string_view name, std::string_view with);

  const UiClass* Base() const;
  // Asks about the class itself, while IsOf asks about a living component.
  bool IsA(const char* key) const;
  const Field* FindField(std::string_view field, const UiClass** where = nullptr) const;
  const UiHandler* FindHandler(std::string_view handler) const;
  std::vector<std::string_view> FieldNames() const;
  std::vector<std::string_view> HandlerNames() const;

  static bool ParseInto(void* value, const TypeInfo& type, std::string_view text);

  Component* Add(GameObject* object) const { return add_(object); }
  void* Self(Component* component) const { return self_(component); }  // what offsets count from
  bool IsOf(const Component* component) const { return is_(component); }

  // Replaces the list, so a class has to bind all its fields in one go. Handlers are added one by
  // one instead.
  void AddFields(std::span<const Field> fields) { fields_.assign(fields.begin(), fields.end()); }
  template <class C, class R, class... Args>
  void AddHandler(std::string_view handler, R (C::*method)(Args...)) {
    // The parameter types are recorded next to the call, so that they can be examined without
    // calling the method.
    handlers_.push_back({handler,
                         {&TypeOf<std::decay_t<Args>>()...},
                         [method](Component* component, std::span<const UiValue> values) {
                           Call(static_cast<C*>(component), method, values,
                                std::index_sequence_for<Args...>());
                         }});
  }

 private:
  template <class T>
  static T To(const UiValue& value) {
    if constexpr (std::is_same_v<T, std::string>)
      return value.isNumber ? FormatNumber(value.number) : value.text;
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
      // The fraction is cut off for whole numbers: 2.7 becomes 2 for an int.
      if (value.isNumber) return static_cast<T>(value.number);
      // Starts at zero, which is what the handler gets if the text sets nothing.
      T result{};
      ParseInto(&result, TypeOf<T>(), value.text);
      return result;
    } else {
      static_assert(std::is_arithmetic_v<T>, "handlers take numbers, enumerations and texts");
    }
  }
  template <class C, class R, class... Args, size_t... I>
  static void Call(C* self, R (C::*method)(Args...), std::span<const UiValue> values,
                   std::index_sequence<I...>) {
    // Stands in for arguments that were not brought, so a handler may take more than the event
    // has: a text parameter is then empty. Values beyond the last parameter are ignored, so it may
    // also take fewer.
    static const UiValue none;
    (self->*method)(To<std::decay_t<Args>>(I < values.size() ? values[I] : none)...);
  }
  static std::string FormatNumber(double number);
  void Ready() const;

  const char* key_;
  const char* baseKey_;
  Component* (*add_)(GameObject*);
  void* (*self_)(Component*);
  bool (*is_)(const Component*);
  Describe describe_;
  // Mutable because the lookups are const and yet trigger the description.
  mutable bool described_ = false;
  std::vector<Field> fields_;
  std::vector<UiHandler> handlers_;
};

// Has no fromText, since the object that the text names may not exist yet while fields are being
// set. The key in `extra` tells the builder which class to look for once the tree is complete.
template <class T>
struct FieldType<Ref<T>> {
  // Takes just the address of the key, so T may be a class that is merely declared here.
  static constexpr UiFieldType ref{UiFieldType::Ref, &typeKey<T>};
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::Other;
    t.extra = &ref;
    t.toText = [](const void*) { return std::string(); };
    return t;
  }();
};

// Carries a function that connects a listener without knowing the argument types: it casts the
// field back to its real Event and packs the arguments into UiValues.
template <class... Args>
struct FieldType<Event<Args...>> {
  static constexpr UiFieldType event{
      UiFieldType::Event, nullptr, sizeof...(Args),
      [](void* target, Component* owner, std::function<void(std::span<const UiValue>)> listener) {
        static_cast<Event<Args...>*>(target)->Add(
            owner, [listener = std::move(listener)](Args... args) {
              // The extra value at the end keeps the array from having no elements when the event
              // has no arguments; the span leaves it out. The span is valid during the call, so a
              // listener that wants to keep values has to copy them.
              const UiValue values[] = {UiValue::Of(args)..., UiValue()};
              listener({values, sizeof...(Args)});
            });
      }};
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::Other;
    t.extra = &event;
    t.toText = [](const void*) { return std::string(); };
    return t;
  }();
};

bool NumbersFromText(std::string_view text, float* numbers, int count);
std::string NumbersToText(const float* numbers, int count);

// Treats the value as kCount floats in a row, which is how the glm vectors below lie in memory. A
// single number in the text fills all of them.
template <int kCount>
struct NumbersFieldType {
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::Other;
    t.toText = [](const void* p) { return NumbersToText(static_cast<const float*>(p), kCount); };
    t.fromText = [](void* p, std::string_view text) {
      return NumbersFromText(text, static_cast<float*>(p), kCount);
    };
    return t;
  }();
};
template <>
struct FieldType<glm::vec2> : NumbersFieldType<2> {};
template <>
struct FieldType<glm::vec3> : NumbersFieldType<3> {};
template <>
struct FieldType<glm::vec4> : NumbersFieldType<4> {};

template <>
struct FieldType<Color> {
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::Other;
    t.toText = [](const void* p) { return static_cast<const Color*>(p)->ToHex(); };
    // A text that is no colour leaves the old one in place and reports failure.
    t.fromText = [](void* p, std::string_view text) {
      auto color = Color::Parse(text);
      if (color) *static_cast<Color*>(p) = *color;
      return color.has_value();
    };
    return t;
  }();
};

template <>
struct FieldType<Prefab> {
  static constexpr UiFieldType prefab{UiFieldType::Prefab};
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.kind = Kind::Other;
    t.extra = &prefab;
    t.toText = [](const void*) { return std::string(); };
    // The field is overwritten even when there is no template of that name: it then holds an empty
    // Prefab, and the result is false.
    t.fromText = [](void* p, std::string_view name) {
      *static_cast<Prefab*>(p) = Prefab(std::string(name));
      return bool(*static_cast<Prefab*>(p));
    };
    return t;
  }();
};

}  // namespace engine

// Ends in the head of a function, so the braces written after the macro become the body of
// Describe. The static object next to it registers the class before main. Type is pasted into
// names and therefore has to be a plain identifier, without a namespace in front. Self is an alias
// that BIND_HANDLERS needs to name the methods.
#define ENGINE_UI_CLASS(Type, BaseType, isWidget)                                            \
  namespace {                                                                                \
  struct UiClassOf##Type {                                                                   \
    using Self = Type;                                                                       \
    static void Describe(::engine::UiClass& ui);                                             \
  };                                                                                         \
  const ::engine::UiClass uiClassOf##Type(                                                   \
      #Type, &::engine::typeKey<Type>, &::engine::typeKey<BaseType>, isWidget,               \
      &::engine::AddTo<Type>,                                                                \
      [](::engine::Component* component) -> void* { return static_cast<Type*>(component); }, \
      [](const ::engine::Component* component) {                                             \
        return dynamic_cast<const Type*>(component) != nullptr;                              \
      },                                                                                     \
      &UiClassOf##Type::Describe);                                                           \
  }                                                                                          \
  void UiClassOf##Type::Describe([[maybe_unused]] ::engine::UiClass& ui)

#define UI_CLASS(Type, BaseType) ENGINE_UI_CLASS(Type, BaseType, false)
// For parts that stand in others' templates, such as buttons: they don't own the names inside.
#define UI_WIDGET(Type, BaseType) ENGINE_UI_CLASS(Type, BaseType, true)

// UI_REPLACE(Button, UEButton): <Button> makes a UEButton, which has to derive from it.
#define UI_REPLACE(Type, With) \
  [[maybe_unused]] static const bool uiReplace##Type = ::engine::UiClass::Replace(#Type, #With);

// The array lives in a block of its own, and AddFields copies it into the class.
#define BIND_FIELDS(...)                                                                   \
  {                                                                                        \
    static constexpr ::engine::Field fields[] = {ENGINE_EXPAND(ENGINE_EACH(__VA_ARGS__))}; \
    ui.AddFields(fields);                                                                  \
  }

// Emits one handler and then names itself for the rest: BIND_HANDLERS(A, B) becomes
// ui.AddHandler("A", &Self::A) followed by the same for B. An overloaded method can't be bound
// this way, as its address would be ambiguous.
#define ENGINE_HANDLER(a, ...) \
  ui.AddHandler(#a, &Self::a); \
  __VA_OPT__(ENGINE_HANDLER_AGAIN ENGINE_PARENS(__VA_ARGS__))
// A macro is not expanded again inside its own expansion. Going through this name puts the next
// round off until ENGINE_EXPAND scans the result once more.
#define ENGINE_HANDLER_AGAIN() ENGINE_HANDLER
#define BIND_HANDLERS(...) ENGINE_EXPAND(ENGINE_HANDLER(__VA_ARGS__))
