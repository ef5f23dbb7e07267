#include "localserver/HttpServer.h"

#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "localserver/Reception.h"

namespace localserver {
namespace {

constexpr int kThreads = 16, kQueue = 256;

thread_local std::shared_ptr<const std::string> shared;  // of the answer under way

// What the library takes for a connection: a request that is there, and room for the answer.
struct Exchange : httplib::Stream {
  explicit Exchange(std::string said) : request(std::move(said)) {}

  bool is_readable() const override { return at < request.size(); }
  bool is_writable() const override { return true; }
  ssize_t read(char* to, std::size_t size) override {
    size = request.copy(to, size, at);
    at += size;
    return ssize_t(size);
  }
  ssize_t write(const char* from, std::size_t size) override {
    answer.append(from, size);
    return ssize_t(size);
  }
  void get_remote_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  void get_local_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  socket_t socket() const override { return INVALID_SOCKET; }

  const std::string request;
  std::size_t at = 0;
  std::string answer;
};

}  // namespace

// In the library's own thread each new connection is shown to the reception, which has the threads
// of a pool serve those who are ready.
struct HttpServer::Desk : httplib::TaskQueue {
  explicit Desk(HttpServer& server)
      : pool(kThreads), reception(server.mostBytes_, [this, &server](int socket, std::string said) {
          if (waiting >= int(Reception::kMostGuests)) {
            ::close(socket);
            return;
          }
          ++waiting;
          pool.enqueue([this, &server, socket, said = std::move(said)]() mutable {
            --waiting;
            std::string answer = server.Answer(std::move(said));
            reception.Dismiss(socket, std::move(answer), std::exchange(shared, nullptr));
          });
        }) {
    server.desk_ = this;
  }
  void enqueue(std::function<void()> show) override { show(); }
  void shutdown() override {
    reception.Close();
    pool.shutdown();
  }

  std::atomic<int> waiting = 0;  // requests that no thread has taken yet
  httplib::ThreadPool pool;
  Reception reception;
};

HttpServer::HttpServer(std::size_t mostBytes) : mostBytes_(mostBytes) {
  new_task_queue = [this] { return new Desk(*this); };
  // The library's default lets two servers share a port, and a client talk to the wrong one.
  set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  set_tcp_nodelay(true);
  set_payload_max_length(mostBytes);
  // Runs before the body is read: what is packed or has no length could be of any size.
  set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
    if (!request.has_header("Content-Encoding") && !request.has_header("Transfer-Encoding"))
      return HandlerResponse::Unhandled;
    response.status = 400;
    return HandlerResponse::Handled;
  });
}

int HttpServer::Bind(const std::string& address, int port) {
  errno = 0;
  const bool isAny = port == 0;
  const int bound = isAny ? bind_to_any_port(address) : bind_to_port(address, port) ? port : 0;
  if (bound <= 0) {
    // Without one of these the name of the address led nowhere.
    const int error = errno;
    const bool isTold = error == EADDRINUSE || error == EACCES || error == EADDRNOTAVAIL;
    throw std::runtime_error("can't listen on " + address +
                             (isAny ? "" : ", port " + std::to_string(port)) + ": " +
                             (isTold ? std::strerror(error) : "no such address"));
  }
  ::listen(svr_sock_, kQueue);  // the library's queue holds five
  return bound;
}

void HttpServer::Share(const httplib::Request& request, httplib::Response& response,
                       std::shared_ptr<const std::string> content, const char* type) {
  response.set_header("Content-Type", type);
  response.set_header("Content-Length", std::to_string(content->size()));
  if (request.method != "HEAD") shared = std::move(content);
}

bool HttpServer::process_and_close_socket(socket_t socket) {
  desk_->reception.Welcome(socket);
  return true;
}

// One exchange a connection: a new one costs little.
std::string HttpServer::Answer(std::string request) {
  bool isClosed = false;
  Exchange exchange(std::move(request));
  // The same range asked for a thousand times is a thousand answers: everybody gets the whole.
  process_request(exchange, true, isClosed,
                  [](httplib::Request& request) { request.ranges.clear(); });
  return std::move(exchange.answer);
}

}  // namespace localserver
