#include "localserver/HttpServer.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <optional>
#include <stdexcept>

#include "localserver/Reception.h"

namespace localserver {
namespace {

constexpr int kThreads = 16;
constexpr int kQueue = 256;
constexpr int kStep = 50;  // milliseconds until a stop is noticed
// How long a connection may keep its thread waiting altogether: as a rule, and while others queue.
// The more of them, the less.
constexpr auto kPatience = std::chrono::seconds(30), kHurry = std::chrono::seconds(1);
using Clock = std::chrono::steady_clock;

Clock::duration Patience(int waiting) {
  return waiting > 0 ? Clock::duration(kHurry) * kThreads / (kThreads + waiting) : kPatience;
}

class Connection : public httplib::Stream {
 public:
  Connection(socket_t socket, std::string request, const std::atomic<int>& waiting,
             const std::atomic<bool>& stopping)
      : socket_(socket), request_(std::move(request)), waiting_(waiting), stopping_(stopping) {}

  bool is_readable() const override { return at_ < request_.size(); }
  bool is_writable() const override { return IsOpen(); }

  ssize_t read(char* to, std::size_t size) override {
    size = std::min(size, request_.size() - at_);
    std::memcpy(to, request_.data() + at_, size);
    at_ += size;
    return ssize_t(size);
  }

  // The library takes for granted that all of it goes.
  ssize_t write(const char* from, std::size_t size) override {
    for (std::size_t sent = 0; sent < size;) {
      if (!IsOpen()) return -1;
      const ssize_t part = ::send(socket_, from + sent, size - sent, MSG_DONTWAIT | MSG_NOSIGNAL);
      if (part < 0 && errno != EAGAIN && errno != EINTR) return -1;
      sent += std::size_t(std::max<ssize_t>(part, 0));
    }
    return ssize_t(size);
  }

  void get_remote_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  void get_local_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  socket_t socket() const override { return socket_; }

 private:
  // Waits until more can be written.
  bool IsOpen() const {
    for (pollfd wanted{socket_, POLLOUT, 0};;) {
      const auto start = Clock::now();
      const int result = ::poll(&wanted, 1, kStep);
      waited_ += Clock::now() - start;
      if (waited_ > Patience(waiting_)) return false;
      if (stopping_) return false;
      if (result > 0) return true;
      if (result < 0 && errno != EINTR) return false;
    }
  }

  const socket_t socket_;
  const std::string request_;
  std::size_t at_ = 0;
  const std::atomic<int>& waiting_;
  const std::atomic<bool>& stopping_;
  mutable Clock::duration waited_{};
};

}  // namespace

// In the library's own thread each new connection is shown to the reception, which has the threads
// of a pool serve those who are ready.
struct HttpServer::Desk : httplib::TaskQueue {
  explicit Desk(HttpServer& server)
      : pool(kThreads),
        reception(std::in_place, server.mostBytes_, [this, &server](int socket, std::string said) {
          if (server.waiting_ >= int(Reception::kMostGuests)) {
            ::close(socket);
            return;
          }
          ++server.waiting_;
          pool.enqueue([&server, socket, said = std::move(said)]() mutable {
            --server.waiting_;
            server.Serve(socket, std::move(said));
          });
        }) {
    server.desk_ = this;
  }
  void enqueue(std::function<void()> show) override { show(); }
  void shutdown() override {
    reception.reset();
    pool.shutdown();
  }

  httplib::ThreadPool pool;
  std::optional<Reception> reception;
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

void HttpServer::Stop() {
  stopping_ = true;
  stop();
}

bool HttpServer::process_and_close_socket(socket_t socket) {
  desk_->reception->Take(socket);
  return true;
}

// One exchange a connection: an idle one would hold a thread, and a new one costs little on this
// machine.
void HttpServer::Serve(socket_t socket, std::string said) {
  bool isClosed = false;
  Connection connection(socket, std::move(said), waiting_, stopping_);
  // The same range asked for a thousand times is a thousand answers: everybody gets the whole.
  process_request(connection, true, isClosed,
                  [](httplib::Request& request) { request.ranges.clear(); });
  ::shutdown(socket, SHUT_RDWR);
  ::close(socket);
}

}  // namespace localserver
