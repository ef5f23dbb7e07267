/*
 * Maps typed values onto the integer, float and string entries of the engine's settings. Booleans
 * are kept as integers and lists as JSON text, so a setting must be loaded with the type and the
 * server it was saved with.
 */
#include "foundation/settings/Preference.h"

#include "engine/storage/Settings.h"
#include "foundation/core/JsonHelper.h"

using engine::Settings;

// The first game server shares its keys with what belongs to no server.
std::string Preference::Key(Pref pref, int server) {
  // Server 2 puts "2" before the name; 0, 1 and negative numbers put nothing.
  return (server >= 2 ? std::to_string(server) : "") + std::string(engine::EnumName(pref));
}

int Preference::LoadPreference(Pref pref, int defaultValue, int server) {
  return static_cast<int>(Settings::GetInt(Key(pref, server), defaultValue));
}

bool Preference::LoadPreference(Pref pref, bool defaultValue, int server) {
  // The default passes through as 0 or 1 and meets the same test as a stored number.
  return Settings::GetInt(Key(pref, server), defaultValue) > 0;
}

float Preference::LoadPreference(Pref pref, float defaultValue, int server) {
  return static_cast<float>(Settings::GetFloat(Key(pref, server), defaultValue));
}

std::string Preference::LoadPreference(Pref pref, const std::string& defaultValue, int server) {
  return Settings::GetString(Key(pref, server), defaultValue);
}

std::vector<int> Preference::LoadPreference(Pref pref, const std::vector<int>& defaultValue,
                                            int server) {
  // Read as text through the string overload; defaultValue steps in when ListFromJson yields no
  // list.
  return Quarnel::JsonHelper::ListFromJson<int>(LoadPreference(pref, "", server))
      .value_or(defaultValue);
}

void Preference::SavePreference(Pref pref, int value, int server) {
  Settings::SetInt(Key(pref, server), value);
}

void Preference::SavePreference(Pref pref, bool value, int server) {
  Settings::SetInt(Key(pref, server), value);
}

void Preference::SavePreference(Pref pref, float value, int server) {
  Settings::SetFloat(Key(pref, server), value);
}

void Preference::SavePreference(Pref pref, const std::string& value, int server) {
  Settings::SetString(Key(pref, server), value);
}

void Preference::SavePreference(Pref pref, const std::vector<int>& value, int server) {
  Settings::SetString(Key(pref, server), Quarnel::JsonHelper::ListToJson(value));
}

// Takes no key, so the settings of every server go together.
void Preference::Clear() { Settings::DeleteAll(); }
