#pragma once

#include <httplib.h>

#include <atomic>

namespace localserver {

// The library's server, with limits that hold for a whole exchange, and in which a slow connection
// holds no thread.
class HttpServer : public httplib::Server {
 public:
  explicit HttpServer(std::size_t mostBytes);

  // Port 0 is any free one. Answers the port; throws std::runtime_error when it
  // can't be had.
  int Bind(const std::string& address, int port);
  void Stop();  // cuts off who is still connected

 private:
  struct Desk;

  bool process_and_close_socket(socket_t socket) override;
  void Serve(socket_t socket, std::string said);

  const std::size_t mostBytes_;
  Desk* desk_ = nullptr;          // while it listens
  std::atomic<int> waiting_ = 0;  // requests that no thread has taken yet
  std::atomic<bool> stopping_ = false;
};

}  // namespace localserver
