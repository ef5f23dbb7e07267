#pragma once

#include <chrono>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace localserver {

// Where connections wait until their whole request is there: who says nothing, or says it slowly,
// keeps no thread from the others. When too many wait, the oldest go.
class Reception {
 public:
  static constexpr std::size_t kMostGuests = 400;  // of the 1024 files that a process may open

  // `serve` gets each connection with what it has said, and closes it. A request of more than
  // `mostBytes` is passed on without its body, to be refused.
  using Serve = std::function<void(int socket, std::string request)>;
  Reception(std::size_t mostBytes, Serve serve);
  ~Reception();  // closes those who still wait
  Reception(const Reception&) = delete;

  void Take(int socket);

 private:
  struct Guest {
    int socket;
    std::chrono::steady_clock::time_point since;
    std::string said;
    std::size_t length = 0;  // of the whole request; 0 until its header is there
  };
  enum class State { Speaks, Ready, Gone };

  void Run();
  State Listen(Guest& guest) const;
  void Welcome();  // those who have come since

  const std::size_t mostBytes_;
  const Serve serve_;
  std::vector<Guest> guests_;  // the oldest first
  std::mutex mutex_;
  std::vector<int> arrived_;
  bool ended_ = false;
  int bell_;  // rings when somebody has come, or at the end
  std::thread thread_;
};

}  // namespace localserver
