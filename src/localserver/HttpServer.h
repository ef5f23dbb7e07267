#pragma once

#include <httplib.h>

#include <atomic>

namespace localserver {

// The library's server, with limits that hold for a whole exchange: its own end with the last byte
// that came, and its own size counts only where a length is announced.
class HttpServer : public httplib::Server {
 public:
  explicit HttpServer(std::size_t mostBytes);

  // Port 0 is any free one. Answers the port, or 0 when it can't be had.
  int Bind(const std::string& address, int port);
  void Stop();  // cuts off who is still connected

 private:
  bool process_and_close_socket(socket_t socket) override;

  const std::size_t mostBytes_;
  std::atomic<int> waiting_ = 0;  // connections that no thread has taken yet
  std::atomic<bool> stopping_ = false;
};

}  // namespace localserver
