#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// A SQLite file whose transactions are on the disk once they are committed. Failures throw
// std::runtime_error.
class Database {
 public:
  // One use of a prepared statement: bind by the call, then step through the rows.
  class Query {
   public:
    template <class... Args>
    Query(sqlite3* database, sqlite3_stmt* statement, const Args&... args)
        : database_(database), statement_(statement) {
      int index = 0;
      (Bind(++index, args), ...);
    }
    Query(const Query&) = delete;
    ~Query();

    bool Next();  // false after the last row
    std::int64_t Int(int column) const;
    double Real(int column) const;
    std::string Text(int column) const;  // text or bytes
    bool IsNull(int column) const;

    void Bind(int index, std::int64_t value);
    void Bind(int index, int value) { Bind(index, std::int64_t(value)); }
    void Bind(int index, bool value) { Bind(index, std::int64_t(value)); }
    void Bind(int index, double value);
    void Bind(int index, std::string_view value);
    void Bind(int index, const std::string& value) { Bind(index, std::string_view(value)); }
    void Bind(int index, const char* value) { Bind(index, std::string_view(value)); }

   private:
    sqlite3* database_;
    sqlite3_stmt* statement_;
  };

  explicit Database(const std::string& path);
  Database(const Database&) = delete;
  ~Database();

  // Statements are prepared once and kept. Don't run the same text again while its query lives.
  template <class... Args>
  Query Run(const char* sql, const Args&... args) {
    return Query(handle_, Prepare(sql), args...);
  }
  // For statements without rows; answers how many rows changed.
  template <class... Args>
  int Execute(const char* sql, const Args&... args) {
    Query query(handle_, Prepare(sql), args...);
    while (query.Next()) {
    }
    return Changes();
  }
  void ExecuteScript(const char* sql);

  // All or nothing; nested calls join the outer one. An exception rolls back and goes on.
  void Transaction(const std::function<void()>& work);
  std::int64_t LastId() const;

  // Reads all of a file. One that can't be opened, for its rights or a full disk, isn't damaged.
  static bool IsDamaged(const std::string& path);
  // Writes all of it as it is at this moment to a new file, while others go on using it.
  void CopyTo(const std::string& path);

 private:
  sqlite3_stmt* Prepare(const char* sql);
  int Changes() const;

  sqlite3* handle_ = nullptr;
  bool inTransaction_ = false;
  std::map<std::string, sqlite3_stmt*, std::less<>> statements_;
};

}  // namespace engine
