/*
 * Builds the field table of a class, with the fields of its base flattened into it, and answers
 * lookups by field name and by ancestry. The base has to be complete first, because the
 * constructor copies its table.
 */
#include "engine/json/Fields.h"

namespace engine {
namespace {

bool Lists(std::string_view names, std::string_view name) {
  while (!names.empty()) {
    const size_t comma = names.find(',');
    std::string_view entry = names.substr(0, comma);
    while (entry.starts_with(' ')) entry.remove_prefix(1);
    while (entry.ends_with(' ')) entry.remove_suffix(1);
    if (entry == name) return true;
    if (comma == names.npos) break;
    names.remove_prefix(comma + 1);
  }
  return false;
}

}  // namespace

ClassInfo::ClassInfo(std::string_view name, const ClassInfo* base, size_t baseOffset,
                     std::span<const Field> own, std::string_view namedFields)
    : name(name), base(base), fields(own.begin(), own.end()) {
  for (Field& field : fields) field.asName = Lists(namedFields, field.name);
  if (!base) return;
  for (Field field : base->fields) {
    // Base offsets count from the base part: a field at 8 in a base that starts at 16 ends up at
    // 24.
    field.offset += static_cast<uint32_t>(baseOffset);
    fields.push_back(field);
  }
}

const Field* ClassInfo::Find(std::string_view field) const {
  // Own fields come first, so one hides a base field of the same name.
  for (const Field& f : fields)
    if (f.name == field) return &f;
  return nullptr;
}

bool ClassInfo::IsA(const ClassInfo& other) const {
  for (const ClassInfo* c = this; c; c = c->base)
    if (c == &other) return true;
  return false;
}

}  // namespace engine
