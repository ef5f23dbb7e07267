#pragma once

#include <cstdint>
#include <string>

namespace engine {

// What the device remembers between starts. Each change is on the disk when the call returns.
// Lives in the data folder; opened at its first use.
class Settings {
 public:
  static std::int64_t GetInt(const std::string& key, std::int64_t fallback = 0);
  static double GetFloat(const std::string& key, double fallback = 0);
  static std::string GetString(const std::string& key, const std::string& fallback = "");

  static void SetInt(const std::string& key, std::int64_t value);
  static void SetFloat(const std::string& key, double value);
  static void SetString(const std::string& key, const std::string& value);

  static void DeleteAll();

  // Lets go of the file, so that the next use opens the one of the current data folder.
  static void Close();
};

}  // namespace engine
