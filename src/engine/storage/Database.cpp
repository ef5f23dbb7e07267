/*
 * Wraps one SQLite connection and keeps its prepared statements by their text. Run and Execute
 * fetch a statement through Prepare and lend it to a Query, which binds the values, steps through
 * the rows and resets the statement when it dies, ready for the next use. Result codes pass
 * through Check, which turns errors into exceptions.
 */
#include "engine/storage/Database.h"

#include <sqlite3.h>

#include <stdexcept>

namespace engine {
namespace {

void Check(sqlite3* database, int code) {
  // A row and the end of the rows are successes too. Without a connection the text comes from the
  // code alone.
  if (code != SQLITE_OK && code != SQLITE_ROW && code != SQLITE_DONE) {
    throw std::runtime_error(database ? sqlite3_errmsg(database) : sqlite3_errstr(code));
  }
}

}  // namespace

Database::Query::~Query() {
  // A statement that isn't reset keeps its read open, and its old values would stay bound for the
  // next user.
  sqlite3_reset(statement_);
  sqlite3_clear_bindings(statement_);
}

bool Database::Query::Next() {
  // Don't call again after false: SQLite would run the statement anew.
  const int code = sqlite3_step(statement_);
  Check(database_, code);
  return code == SQLITE_ROW;
}

std::int64_t Database::Query::Int(int column) const {
  // Columns count from 0, while Bind counts from 1.
  return sqlite3_column_int64(statement_, column);
}
double Database::Query::Real(int column) const { return sqlite3_column_double(statement_, column); }
std::string Database::Query::Text(int column) const {
  const auto* data = static_cast<const char*>(sqlite3_column_blob(statement_, column));
  // The length comes from SQLite, so zero bytes inside the value are kept.
  return data ? std::string(data, std::size_t(sqlite3_column_bytes(statement_, column))) : "";
}
bool Database::Query::IsNull(int column) const {
  return sqlite3_column_type(statement_, column) == SQLITE_NULL;
}

void Database::Query::Bind(int index, std::int64_t value) {
  Check(database_, sqlite3_bind_int64(statement_, index, value));
}
void Database::Query::Bind(int index, double value) {
  Check(database_, sqlite3_bind_double(statement_, index, value));
}
void Database::Query::Bind(int index, std::string_view value) {
  // A null pointer would bind NULL, so a view without data gets another one. SQLite copies the
  // bytes, as the argument may be gone before the first step.
  Check(database_, sqlite3_bind_text64(statement_, index, value.data() ? value.data() : "",
                                       value.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}

Database::Database(const std::string& path) {
  const int code =
      sqlite3_open_v2(path.c_str(), &handle_,
                      SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
  if (code != SQLITE_OK) {
    // The message belongs to the connection, so it is copied before closing. A failed open can
    // leave a handle that must be closed too.
    const std::string reason = handle_ ? sqlite3_errmsg(handle_) : sqlite3_errstr(code);
    sqlite3_close(handle_);
    throw std::runtime_error(path + ": " + reason);
  }
  try {
    // Set first, so that the switch to WAL waits up to 5 seconds for a lock.
    sqlite3_busy_timeout(handle_, 5000);
    ExecuteScript("PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL; PRAGMA foreign_keys=ON;");
  } catch (const std::exception& e) {
    // The destructor doesn't run when the constructor throws.
    sqlite3_close(handle_);
    throw std::runtime_error(path + ": " + e.what());
  }
}

Database::~Database() {
  // SQLite refuses to close a connection that still has statements.
  for (auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(handle_);
}

sqlite3_stmt* Database::Prepare(const char* sql) {
  auto found = statements_.find(std::string_view(sql));
  if (found != statements_.end()) return found->second;
  sqlite3_stmt* statement = nullptr;
  Check(handle_,
        sqlite3_prepare_v3(handle_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
  // Reached only if preparing succeeded, so a faulty text isn't kept.
  statements_.emplace(sql, statement);
  return statement;
}

void Database::ExecuteScript(const char* sql) {
  Check(handle_, sqlite3_exec(handle_, sql, nullptr, nullptr, nullptr));
}

void Database::Transaction(const std::function<void()>& work) {
  // A nested call has no rollback of its own: if the outer work catches its exception, its changes
  // stay and are committed.
  if (inTransaction_) return work();
  // Takes the write lock at once, so waiting for another writer happens before the work and not in
  // its midst.
  ExecuteScript("BEGIN IMMEDIATE");
  inTransaction_ = true;
  try {
    work();
    ExecuteScript("COMMIT");
  } catch (...) {
    inTransaction_ = false;
    // SQLite rolls back by itself after some errors; autocommit is then on again and there is
    // nothing left to undo.
    if (!sqlite3_get_autocommit(handle_)) {
      sqlite3_exec(handle_, "ROLLBACK", nullptr, nullptr, nullptr);
    }
    throw;
  }
  inTransaction_ = false;
}

std::int64_t Database::LastId() const { return sqlite3_last_insert_rowid(handle_); }
// Counts the latest INSERT, UPDATE or DELETE; other statements leave the number as it was.
int Database::Changes() const { return sqlite3_changes(handle_); }

bool Database::IsDamaged(const std::string& path) {
  sqlite3* file = nullptr;
  sqlite3_stmt* check = nullptr;
  // Without the create flag a missing file fails to open, which doesn't count as damage.
  int code = sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE, nullptr);
  if (code == SQLITE_OK) {
    sqlite3_busy_timeout(file, 5000);
    code = sqlite3_prepare_v2(file, "PRAGMA quick_check(1)", -1, &check, nullptr);
  }
  // The check answers with one row: "ok" or the first problem found.
  if (code == SQLITE_OK) code = sqlite3_step(check);
  const bool complains =
      code == SQLITE_ROW &&
      std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check, 0))) != "ok";
  sqlite3_finalize(check);
  sqlite3_close(file);
  return complains || code == SQLITE_CORRUPT || code == SQLITE_NOTADB;
}

void Database::CopyTo(const std::string& path) {
  Database copy(path);
  sqlite3_backup* backup = sqlite3_backup_init(copy.handle_, "main", handle_, "main");
  if (!backup) throw std::runtime_error(sqlite3_errmsg(copy.handle_));
  // Only the step tells when the file was busy, and finishing takes a part for a whole.
  const int copied = sqlite3_backup_step(backup, -1);
  sqlite3_backup_finish(backup);
  // Checked after finishing, so the backup is released even when this throws.
  Check(nullptr, copied);
}

}  // namespace engine
