/*
 * Stores values by key in one SQLite table, through a connection shared by the whole process. The
 * getters, setters and DeleteAll run inside Try, which holds the mutex and turns exceptions into
 * log lines, and they reach the database through Open, which connects on demand. Close drops the
 * connection, and the next call starts again from the data folder of that moment.
 */
#include "engine/storage/Settings.h"

#include <functional>
#include <memory>
#include <mutex>

#include "engine/app/Log.h"
#include "engine/storage/Database.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

std::mutex mutex;
std::unique_ptr<Database> database;

std::unique_ptr<Database> OpenFile(const std::string& path) {
  auto opened = std::make_unique<Database>(path);
  // A table without row numbers, as it was once, reads each large value that a search passes.
  const bool isOld =
      opened->Run("SELECT 1 FROM sqlite_master WHERE name='settings' AND sql LIKE '%WITHOUT ROWID'")
          .Next();
  // Between the first and the last statement the rows live in a table named `old`, so the whole
  // rebuild is one transaction.
  if (isOld)
    opened->Transaction([&] {
      opened->ExecuteScript(
          "ALTER TABLE settings RENAME TO old; CREATE TABLE settings(key TEXT PRIMARY KEY, value);"
          "INSERT INTO settings SELECT * FROM old; DROP TABLE old");
    });
  // `value` has no declared type, so SQLite keeps integers, reals and texts as they are given.
  // After the rebuild above this does nothing.
  opened->ExecuteScript("CREATE TABLE IF NOT EXISTS settings(key TEXT PRIMARY KEY, value)");
  return opened;
}

// The caller must hold the mutex; Try does so for every use here.
Database& Open() {
  if (database) return *database;
  const std::string path = Files::DataPath("settings.db");
  try {
    database = OpenFile(path);
  } catch (const std::exception& error) {
    // Nothing that is wrong with the file may keep the game from starting.
    LogError("settings: %s", error.what());
    // Only a damaged file is moved aside. After other failures it stays untouched and this run
    // works in memory, where values last until Close or the program's end.
    const bool isDamaged = Database::IsDamaged(path);
    if (isDamaged) {
      Files::Rename("settings.db", "settings.damaged.db");
      // These side files belong to the database just renamed. SQLite would take them for those of
      // the new one under the old name.
      Files::Remove("settings.db-wal");
      Files::Remove("settings.db-shm");
    }
    // If this throws as well, `database` stays null, Try logs it, and the next call tries to open
    // again.
    database = OpenFile(isDamaged ? path : ":memory:");
  }
  return *database;
}

// What can't be read or written, for a full disk or the file's rights, stops nobody.
void Try(const std::function<void()>& work) {
  // Held for the whole of `work`, and not recursive: `work` must not call a public function of
  // Settings.
  std::lock_guard lock(mutex);
  try {
    work();
  } catch (const std::exception& error) {
    LogError("settings: %s", error.what());
  }
}

template <class T, class Read>
T Get(const std::string& key, const T& fallback, Read read) {
  // The fallback stands both for a missing key and for an error, since `value` changes only after
  // a successful read.
  T value = fallback;
  Try([&] {
    auto row = Open().Run("SELECT value FROM settings WHERE key=?", key);
    if (row.Next()) value = T(read(row));
  });
  return value;
}

template <class T>
void Set(const std::string& key, const T& value) {
  Try([&] {
    Open().Execute(
        "INSERT INTO settings VALUES(?,?) ON CONFLICT(key) DO UPDATE SET value=excluded.value", key,
        value);
  });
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

void Settings::DeleteAll() {
  Try([] { Open().Execute("DELETE FROM settings"); });
}

void Settings::Close() {
  // Locks by itself instead of through Try, so it can't close the database under a running query.
  std::lock_guard lock(mutex);
  database.reset();
}

}  // namespace engine
