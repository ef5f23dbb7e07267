/*
 * Turns the text of an enumeration's declaration into a member list and two maps, from name to
 * value and back. Both constructors fill members and then call Index, so the maps don't follow
 * later changes to members. The names are views into the caller's text, which must outlive the
 * object.
 */
#include "engine/json/Enum.h"

#include <cstdlib>
#include <string>

namespace engine {
namespace {

std::string_view Trim(std::string_view text) {
  while (!text.empty() && static_cast<unsigned char>(text.front()) <= ' ') text.remove_prefix(1);
  while (!text.empty() && static_cast<unsigned char>(text.back()) <= ' ') text.remove_suffix(1);
  return text;
}

}  // namespace

EnumInfo::EnumInfo(std::string_view name, std::string_view declaration) : name(name) {
  int64_t next = 0;
  while (!declaration.empty()) {
    const size_t comma = declaration.find(',');
    std::string_view entry = Trim(declaration.substr(0, comma));
    declaration = comma == declaration.npos ? std::string_view() : declaration.substr(comma + 1);
    if (entry.empty()) continue;
    if (const size_t equals = entry.find('='); equals != entry.npos) {
      next = std::strtoll(std::string(Trim(entry.substr(equals + 1))).c_str(), nullptr, 0);
      entry = Trim(entry.substr(0, equals));
    }
    // An entry without a value counts on from the one before: RED = 1, GREEN, BLUE = 10 gives 1, 2
    // and 10.
    members.push_back({entry, next++});
  }
  Index();
}

EnumInfo::EnumInfo(std::string_view name, std::vector<EnumMember> list)
    : name(name), members(std::move(list)) {
  Index();
}

void EnumInfo::Index() {
  for (const EnumMember& member : members) {
    byName_.emplace(member.name, member.value);
    // emplace keeps the first entry, so of two members with equal values Name gives the one
    // declared first.
    byValue_.emplace(member.value, member.name);
  }
}

std::string_view EnumInfo::Name(int64_t value) const {
  auto found = byValue_.find(value);
  return found == byValue_.end() ? std::string_view() : found->second;
}

std::optional<int64_t> EnumInfo::Value(std::string_view member) const {
  auto found = byName_.find(member);
  if (found == byName_.end()) return std::nullopt;
  return found->second;
}

}  // namespace engine
