#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace localserver {

// Where connections wait until their whole request is there, and again until their answer is gone:
// who says or hears it slowly, or not at all, keeps no thread from the others. When too many wait,
// or with too much, the oldest go.
class Reception {
 public:
  static constexpr std::size_t kMostGuests = 400;  // of the 1024 files that a process may open

  // `serve` gets each connection with what it has said. A request of more than `mostBytes` is
  // passed on without its body, to be refused.
  using Serve = std::function<void(int socket, std::string request)>;
  Reception(std::size_t mostBytes, Serve serve);
  ~Reception();
  Reception(const Reception&) = delete;

  void Welcome(int socket);
  // What others hear as well comes after the answer, and is held only once.
  void Dismiss(int socket, std::string answer, std::shared_ptr<const std::string> shared = {});
  void Close();  // to all who wait and still come

 private:
  struct Guest {
    int socket;
    std::string text = {};   // what was said so far, or the answer
    std::size_t length = 0;  // of the whole request, once its header is there; of the answer
    bool leaves = false;
    std::size_t heard = 0;  // of the answer
    std::shared_ptr<const std::string> shared = {};
    std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
  };
  enum class State { Waits, Ready, Gone };

  void Take(Guest guest);
  void Run();
  State Listen(Guest& guest) const;
  static State Speak(Guest& guest);
  static void Part(const Guest& guest);

  const std::size_t mostBytes_;
  const Serve serve_;
  std::vector<Guest> guests_;  // the oldest first
  std::mutex mutex_;
  std::vector<Guest> arrived_;
  bool closed_ = false;
  int bell_;  // rings when somebody has come, or at the end
  std::thread thread_;
};

}  // namespace localserver
