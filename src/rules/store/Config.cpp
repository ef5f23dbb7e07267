/*
 * Looks up tunable values as text, in the server's list or in the tables, and turns them into
 * numbers. The typed getters all pass through Number, which falls back to the default when the
 * text is missing or unreadable. For the server's list that default is 0.
 */
#include <charconv>

#include "data/spec/SpecDataManager.h"
#include "network/records/LoginRecords.h"
#include "rules/store/DataManager.h"

namespace {

template <class T>
T Number(ConfigType type, std::string_view text, T otherwise) {
  // A missing entry arrives as empty text and takes the default without a log line.
  if (text.empty()) return otherwise;
  // from_chars accepts neither leading blanks nor a plus sign.
  const size_t first = text.find_first_not_of(" \t+");
  if (first != text.npos) text.remove_prefix(first);
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  const std::string_view rest(end, size_t(text.data() + text.size() - end));
  // The whole text must be used up, except for trailing blanks: "5.5" read as an int leaves ".5"
  // and gives the default.
  if (error == std::errc() && rest.find_first_not_of(" \t") == rest.npos) return value;
  LogError("config " + std::string(EnumName(type)) + " is no number: " + std::string(text));
  return otherwise;
}

}  // namespace

std::string DataManager::GetConfig(ConfigType type) const {
  for (const auto& entry : configList)
    if (entry->key == EnumName(type)) return entry->value;
  return {};
}

int DataManager::GetIntConfig(ConfigType type) const { return Number(type, GetConfig(type), 0); }
float DataManager::GetFloatConfig(ConfigType type) const {
  return Number(type, GetConfig(type), 0.0f);
}

std::string DataManager::GetGameConfig(ConfigType type) const {
  const auto* row = SpecDataManager::Instance()->GetGameConfig(std::string(EnumName(type)));
  return row ? row->value : "";
}

int DataManager::GetIntGameConfig(ConfigType type, int defaultValue) const {
  return Number(type, GetGameConfig(type), defaultValue);
}
int64_t DataManager::GetLongGameConfig(ConfigType type, int64_t defaultValue) const {
  return Number(type, GetGameConfig(type), defaultValue);
}
float DataManager::GetFloatGameConfig(ConfigType type, float defaultValue) const {
  return Number(type, GetGameConfig(type), defaultValue);
}
