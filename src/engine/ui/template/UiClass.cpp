/*
 * Keeps the table of component classes that templates can name, and answers questions about their
 * fields, handlers and bases. Each UiClass enters itself on construction, under its name and under
 * the address that stands for its type. Lookups walk from a class to its bases through Base, and
 * have a class describe itself just before its lists are first read. The functions at the end turn
 * numbers into text and back for the field types of the header.
 */
#include "engine/ui/template/UiClass.h"

#include <charconv>
#include <cmath>
#include <map>

#include "engine/json/Json.h"

namespace engine {

namespace {

// The maps hold views and pointers without owning them, so names and classes have to live as long
// as the program does.
struct Registry {
  std::map<std::string_view, const UiClass*> byName;
  std::map<const char*, const UiClass*> byKey;
  std::map<std::string_view, std::string_view> replaced;
};
// Lives inside a function because UiClass objects in other source files register before main, in
// no fixed order; the first one to call creates it.
Registry& Classes() {
  static Registry registry;
  return registry;
}

}  // namespace

UiClass::UiClass(std::string_view name, const char* key, const char* baseKey, bool isWidget,
                 Component* (*add)(GameObject*), void* (*self)(Component*),
                 bool (*is)(const Component*), Describe describe)
    : name(name),
      isWidget(isWidget),
      key_(key),
      baseKey_(baseKey),
      add_(add),
      self_(self),
      is_(is),
      describe_(describe) {
  Classes().byName[name] = this;
  Classes().byKey[key] = this;
}

const UiClass* UiClass::Find(std::string_view name) {
  auto& classes = Classes();
  // Follows a single step: with A replaced by B and B by C, asking for A gives B.
  if (auto other = classes.replaced.find(name); other != classes.replaced.end())
    name = other->second;
  auto found = classes.byName.find(name);
  return found == classes.byName.end() ? nullptr : found->second;
}

const UiClass* UiClass::Find(const char* key) {
  auto found = Classes().byKey.find(key);
  return found == Classes().byKey.end() ? nullptr : found->second;
}

std::vector<std::string_view> UiClass::Names() {
  std::vector<std::string_view> names;
  for (auto& [name, made] : Classes().byName) names.push_back(name);
  return names;
}

bool UiClass::Replace(std::string_view name, std::string_view with) {
  Classes().replaced[name] = with;
  return true;
}

// Null when the base has not registered itself, which is what ends the walks along the bases.
const UiClass* UiClass::Base() const { return Find(baseKey_); }

bool UiClass::IsA(const char* key) const {
  for (auto* level = this; level; level = level->Base())
    if (level->key_ == key) return true;
  // Component counts as a base even if the walk did not meet it.
  return key == &typeKey<Component>;
}

// Marks the class before describing it, so the lists are filled once, even if the description were
// to ask for them again.
void UiClass::Ready() const {
  if (std::exchange(described_, true)) return;
  describe_(const_cast<UiClass&>(*this));
}

// The most derived class comes first, so its field hides one of the same name in a base. The
// caller needs `where` because the field's offset counts from that class; it stays untouched when
// nothing is found.
const Field* UiClass::FindField(std::string_view field, const UiClass** where) const {
  for (auto* level = this; level; level = level->Base()) {
    level->Ready();
    for (auto& candidate : level->fields_)
      if (candidate.name == field) {
        if (where) *where = level;
        return &candidate;
      }
  }
  return nullptr;
}

const UiHandler* UiClass::FindHandler(std::string_view handler) const {
  for (auto* level = this; level; level = level->Base()) {
    level->Ready();
    for (auto& candidate : level->handlers_)
      if (candidate.name == handler) return &candidate;
  }
  return nullptr;
}

std::vector<std::string_view> UiClass::FieldNames() const {
  std::vector<std::string_view> names;
  for (auto* level = this; level; level = level->Base()) {
    level->Ready();
    for (auto& field : level->fields_) names.push_back(field.name);
  }
  return names;
}

std::vector<std::string_view> UiClass::HandlerNames() const {
  std::vector<std::string_view> names;
  for (auto* level = this; level; level = level->Base()) {
    level->Ready();
    for (auto& handler : level->handlers_) names.push_back(handler.name);
  }
  return names;
}

// Writes the shortest text that reads back as the same number: 3.0 becomes "3" and 0.5 stays
// "0.5".
std::string UiClass::FormatNumber(double number) {
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

bool UiClass::ParseInto(void* value, const TypeInfo& type, std::string_view text) {
  return SetPlaceText({value, &type}, text);
}

// Reads exactly count numbers, or one that is repeated: for a count of 3, "5" gives 5 5 5, "1, 2,
// 3" gives 1 2 3, and "1 2" fails. Count may be 4 at most, the size of the buffer. The target is
// written at the very end, so a failure leaves it as it was.
bool NumbersFromText(std::string_view text, float* numbers, int count) {
  int found = 0;
  float parsed[4];
  for (size_t at = 0; at < text.size();) {
    if (text[at] == ' ' || text[at] == ',') {
      ++at;
      continue;
    }
    if (found == count) return false;
    auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), parsed[found]);
    if (error != std::errc()) return false;
    at = size_t(end - text.data());
    ++found;
  }
  if (found == 1)  // one number for all
    for (; found < count; ++found) parsed[found] = parsed[0];
  if (found != count) return false;
  std::copy_n(parsed, count, numbers);
  return true;
}

std::string NumbersToText(const float* numbers, int count) {
  std::string text;
  for (int i = 0; i < count; ++i) {
    char number[32];
    if (i) text += ' ';
    text.append(number, std::to_chars(number, number + sizeof number, numbers[i]).ptr);
  }
  return text;
}

}  // namespace engine
