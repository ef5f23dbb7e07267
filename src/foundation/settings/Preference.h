/*
 * Offers one load and one save call whose overload, and with it the stored form, follows from the
 * type of the default or the value. The overloads for double and const char* lead literals to the
 * float and string forms, and the templates carry lists of other elements as JSON text.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/json/Json.h"
#include "foundation/settings/Pref.h"

// Typed settings of the device; each save is on the disk when it returns. Settings that belong to
// one game server are read and written with its number, all others with 0.
class Preference {
 public:
  static int LoadPreference(Pref pref, int defaultValue, int server = 0);
  static bool LoadPreference(Pref pref, bool defaultValue, int server = 0);
  static float LoadPreference(Pref pref, float defaultValue, int server = 0);
  // Without this overload a default such as 0.5 would be ambiguous between int, bool and float.
  static float LoadPreference(Pref pref, double defaultValue, int server = 0) {
    return LoadPreference(pref, static_cast<float>(defaultValue), server);
  }
  static std::string LoadPreference(Pref pref, const std::string& defaultValue, int server = 0);
  // Without this overload a literal would pick the bool one, since a pointer converts to bool more
  // readily than to std::string.
  static std::string LoadPreference(Pref pref, const char* defaultValue, int server = 0) {
    return LoadPreference(pref, std::string(defaultValue), server);
  }
  static std::vector<int> LoadPreference(Pref pref, const std::vector<int>& defaultValue,
                                         int server = 0);
  // An empty list for what is absent or unreadable.
  template <class T>
  static std::vector<T> LoadListPreference(Pref pref, int server = 0) {
    std::vector<T> list;
    std::string text = LoadPreference(pref, "", server);
    // FromJson returns true on failure; clearing drops whatever was read before it.
    if (!text.empty() && engine::FromJson(text, list)) list.clear();
    return list;
  }

  static void SavePreference(Pref pref, int value, int server = 0);
  static void SavePreference(Pref pref, bool value, int server = 0);
  static void SavePreference(Pref pref, float value, int server = 0);
  static void SavePreference(Pref pref, double value, int server = 0) {
    SavePreference(pref, static_cast<float>(value), server);
  }
  static void SavePreference(Pref pref, const std::string& value, int server = 0);
  // Keeps literals from being saved as bool, as with loading.
  static void SavePreference(Pref pref, const char* value, int server = 0) {
    SavePreference(pref, std::string(value), server);
  }
  static void SavePreference(Pref pref, const std::vector<int>& value, int server = 0);
  // A list of int prefers the plain overload above; other lists come here and are read back with
  // LoadListPreference.
  template <class T>
  static void SavePreference(Pref pref, const std::vector<T>& value, int server = 0) {
    SavePreference(pref, engine::ToJson(value), server);
  }

  static void Clear();

  static std::string Key(Pref pref, int server);
};
