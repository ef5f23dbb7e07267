#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

namespace localserver {

// Copies of the database beside it, one of the last hour and one of the last days: all save games
// are in a single file, and disks fail.
class Copies {
 public:
  explicit Copies(std::string database) : database_(std::move(database)) {}
  ~Copies();

  // Puts a damaged database aside and a copy in its place. Answers the time of that copy, nothing
  // when all is well; throws std::runtime_error when there is none.
  std::optional<std::int64_t> Repair() const;
  // From now on, in a thread of its own.
  void KeepUp();
  // What a category of a save game was before it became `damaged`.
  std::optional<std::string> Earlier(int uid, std::string_view category,
                                     std::string_view damaged) const;

 private:
  void Make() const;
  std::string Newer() const { return database_ + ".copy"; }
  std::string Older() const { return database_ + ".copy2"; }

  const std::string database_;
  std::thread thread_;
  std::mutex mutex_;
  std::condition_variable ends_;
  bool ended_ = false;
};

}  // namespace localserver
