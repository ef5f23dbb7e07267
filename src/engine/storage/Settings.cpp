#include "engine/storage/Settings.h"

#include <memory>
#include <mutex>

#include "engine/app/Log.h"
#include "engine/storage/Database.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

std::recursive_mutex mutex;
std::unique_ptr<Database> database;

Database& Open() {
  if (!database) {
    const std::string path = Files::DataPath("settings.db");
    const auto open = [&] {
      auto opened = std::make_unique<Database>(path);
      opened->ExecuteScript(
          "CREATE TABLE IF NOT EXISTS settings(key TEXT PRIMARY KEY, value)"
          " WITHOUT ROWID");
      return opened;
    };
    try {
      database = open();
    } catch (const std::exception& e) {
      // A damaged file must not keep the game from starting: put it aside and begin anew.
      LogError("settings: %s", e.what());
      Files::Rename("settings.db", "settings.damaged.db");
      Files::Remove("settings.db-wal");
      Files::Remove("settings.db-shm");
      database = open();
    }
  }
  return *database;
}

template <class T, class Read>
T Get(const std::string& key, const T& fallback, Read read) {
  std::lock_guard lock(mutex);
  auto row = Open().Run("SELECT value FROM settings WHERE key=?", key);
  return row.Next() ? T(read(row)) : fallback;
}

template <class T>
void Set(const std::string& key, const T& value) {
  std::lock_guard lock(mutex);
  Open().Execute(
      "INSERT INTO settings VALUES(?,?) ON CONFLICT(key) DO UPDATE SET value=excluded.value", key,
      value);
}

}  // namespace

std::int64_t Settings::GetInt(const std::string& key, std::int64_t fallback) {
  return Get(key, fallback, [](auto& row) { return row.Int(0); });
}
double Settings::GetFloat(const std::string& key, double fallback) {
  return Get(key, fallback, [](auto& row) { return row.Real(0); });
}
std::string Settings::GetString(const std::string& key, const std::string& fallback) {
  return Get(key, fallback, [](auto& row) { return row.Text(0); });
}

void Settings::SetInt(const std::string& key, std::int64_t value) { Set(key, value); }
void Settings::SetFloat(const std::string& key, double value) { Set(key, value); }
void Settings::SetString(const std::string& key, const std::string& value) { Set(key, value); }

bool Settings::HasKey(const std::string& key) {
  std::lock_guard lock(mutex);
  return Open().Run("SELECT 1 FROM settings WHERE key=?", key).Next();
}
void Settings::DeleteKey(const std::string& key) {
  std::lock_guard lock(mutex);
  Open().Execute("DELETE FROM settings WHERE key=?", key);
}
void Settings::DeleteAll() {
  std::lock_guard lock(mutex);
  Open().Execute("DELETE FROM settings");
}

void Settings::Together(const std::function<void()>& work) {
  std::lock_guard lock(mutex);
  Open().Transaction(work);
}

void Settings::Close() {
  std::lock_guard lock(mutex);
  database.reset();
}

}  // namespace engine
