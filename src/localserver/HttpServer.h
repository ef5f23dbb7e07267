#pragma once

#include <httplib.h>

#include <memory>
#include <string>

namespace localserver {

// The library's server, with limits that hold for a whole exchange, and in which a slow connection
// holds no thread.
class HttpServer : public httplib::Server {
 public:
  explicit HttpServer(std::size_t mostBytes);

  // Port 0 is any free one. Answers the port; throws std::runtime_error when it
  // can't be had.
  int Bind(const std::string& address, int port);

  // Answers the request that this thread is working on with what many ask for: a copy for each
  // would keep all others waiting.
  static void Share(const httplib::Request& request, httplib::Response& response,
                    std::shared_ptr<const std::string> content, const char* type);

 private:
  struct Desk;

  bool process_and_close_socket(socket_t socket) override;
  std::string Answer(std::string request);

  const std::size_t mostBytes_;
  Desk* desk_ = nullptr;  // while it listens
};

}  // namespace localserver
