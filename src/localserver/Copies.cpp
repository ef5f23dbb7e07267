/*
 * Keeps two copies of the save database, a newer and an older one, and falls back on them when
 * saves are damaged. A thread started by KeepUp looks every five minutes whether the newer copy is
 * due. Repair replaces the whole database and Earlier fetches a single save, both trying the newer
 * copy first. Repair moves the database's files, so it belongs before KeepUp and before anything
 * else opens them.
 */
#include "localserver/Copies.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>

#include "engine/app/Log.h"
#include "engine/storage/Database.h"
#include "localserver/Json.h"

namespace localserver {
namespace {

namespace fs = std::filesystem;
using engine::Database;
using std::chrono::hours;
using std::chrono::minutes;

// An empty file counts as missing. On failure file_size gives a huge number, so the error must be
// checked too.
bool IsThere(const std::string& path) {
  std::error_code error;
  return fs::file_size(path, error) > 0 && !error;
}

bool IsSound(const std::string& path) { return IsThere(path) && !Database::IsDamaged(path); }

// A file of the future was written by a wrong clock: nobody knows how old it is.
bool IsOlderThan(const std::string& path, hours age) {
  // A missing copy counts as old, so that one gets made.
  if (!IsThere(path)) return true;
  const auto passed = fs::file_time_type::clock::now() - fs::last_write_time(path);
  return passed > age || passed < -minutes(1);
}

std::int64_t UnixTime(fs::file_time_type time) {
  return std::chrono::duration_cast<std::chrono::seconds>(
             std::chrono::file_clock::to_sys(time).time_since_epoch())
      .count();
}

// With what SQLite keeps beside it.
void Move(const std::string& from, const std::string& to) {
  std::error_code ignored;
  // A log left from the previous target must not end up beside another database, and a rename
  // replaces it only if the source has one.
  for (const char* part : {"-wal", "-shm"}) fs::remove(to + part, ignored);
  for (const char* part : {"", "-wal", "-shm"}) fs::rename(from + part, to + part, ignored);
}

}  // namespace

Copies::~Copies() {
  {
    // Set under the lock, so the thread can't miss it between its check and its wait. The join
    // then waits for a copy in progress.
    std::lock_guard lock(mutex_);
    ended_ = true;
  }
  ends_.notify_all();
  if (thread_.joinable()) thread_.join();
}

std::optional<std::int64_t> Copies::Repair() const {
  // With a copy but no database this is not a new server, and the copy is put in place.
  const bool isNew = !IsThere(database_) && !IsThere(Newer()) && !IsThere(Older());
  if (isNew || IsSound(database_)) return std::nullopt;
  for (const std::string& copy : {Newer(), Older()}) {
    if (!IsSound(copy)) continue;
    const auto made = UnixTime(fs::last_write_time(copy));
    const std::string aside =
        database_ + ".damaged-" + std::to_string(UnixTime(fs::file_time_type::clock::now()));
    Move(database_, aside);
    // copy_file refuses an existing target, so the damaged file must have been moved away first.
    fs::copy_file(copy, database_);
    engine::LogError("server: the save games were damaged; they are now in %s, and a copy is used",
                     aside.c_str());
    return made;
  }
  throw std::runtime_error(database_ + " is damaged, and there is no copy");
}

void Copies::KeepUp() {
  thread_ = std::thread([this] {
    std::unique_lock lock(mutex_);
    for (; !ended_; ends_.wait_for(lock, minutes(5), [this] { return ended_; })) {
      // Unlocked during the work, so that the destructor can set `ended_` meanwhile.
      lock.unlock();
      try {
        // What stands only in SQLite's log would be lost with it.
        Database(database_).ExecuteScript("PRAGMA wal_checkpoint");
        if (IsOlderThan(Newer(), hours(1))) Make();
      } catch (const std::exception& error) {
        engine::LogError("server: no copy of the save games: %s", error.what());
      }
      lock.lock();
    }
  });
}

void Copies::Make() const {
  // Written under another name first, so the newer copy is replaced only by a finished and checked
  // one.
  const std::string fresh = database_ + ".copying";
  std::error_code ignored;
  fs::remove(fresh, ignored);
  {
    Database source(database_);
    // A database without saves must not push out copies that have some.
    if (!source.Run("SELECT 1 FROM saves LIMIT 1").Next()) return;
    source.CopyTo(fresh);
  }
  if (!IsSound(fresh)) throw std::runtime_error("they are damaged");
  // A rename keeps the write time. With Older from 10:00, hourly copies replace only Newer until
  // 10:00 the next day; the next one then moves Newer to Older.
  if (IsOlderThan(Older(), hours(24))) Move(Newer(), Older());
  Move(fresh, Newer());
}

std::optional<std::string> Copies::Earlier(int uid, std::string_view category,
                                           std::string_view damaged) const {
  for (const std::string& copy : {Newer(), Older()}) {
    if (!IsThere(copy)) continue;
    // It was sound when it was made. To read all of it again would keep everybody waiting.
    try {
      Database source(copy);
      auto row = source.Run("SELECT data FROM saves WHERE uid=? AND category=?", uid, category);
      if (!row.Next()) continue;
      std::string text = row.Text(0);
      // A copy with the same damaged text is no help, so the older one is tried next.
      if (text != damaged && ParseJson(text, 0)) return text;
    } catch (const std::exception& error) {
      engine::LogError("server: %s: %s", copy.c_str(), error.what());
    }
  }
  return std::nullopt;
}

}  // namespace localserver
