#include "localserver/HttpServer.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <chrono>
#include <cstring>

namespace localserver {
namespace {

constexpr std::size_t kThreads = 16;
constexpr int kQueue = 256;
constexpr std::size_t kMostHeaderBytes = 64 << 10;
constexpr int kStep = 50;  // milliseconds until a stop is noticed
// How long a connection may keep its thread waiting altogether: as a rule, and while others queue.
constexpr auto kPatience = std::chrono::seconds(30), kHurry = std::chrono::seconds(1);
using Clock = std::chrono::steady_clock;

struct Pool : httplib::ThreadPool {
  explicit Pool(std::atomic<int>& waiting) : ThreadPool(kThreads), waiting(waiting) {}
  void enqueue(std::function<void()> work) override {
    ++waiting;
    ThreadPool::enqueue(std::move(work));
  }
  std::atomic<int>& waiting;
};

class Connection : public httplib::Stream {
 public:
  Connection(socket_t socket, std::size_t mostBytes, const std::atomic<int>& waiting,
             const std::atomic<bool>& stopping)
      : socket_(socket), left_(mostBytes), waiting_(waiting), stopping_(stopping) {}

  bool is_readable() const override { return at_ < filled_ || Ready(POLLIN); }
  bool is_writable() const override { return Ready(POLLOUT); }

  ssize_t read(char* to, std::size_t size) override {
    if (at_ == filled_) {
      const ssize_t got = Try(POLLIN, [this] {
        return ::recv(socket_, buffer_.data(), std::min(buffer_.size(), left_), MSG_DONTWAIT);
      });
      if (left_ == 0 || got <= 0) return left_ == 0 ? -1 : got;
      at_ = 0;
      filled_ = std::size_t(got);
      left_ -= filled_;
    }
    size = std::min(size, filled_ - at_);
    std::memcpy(to, buffer_.data() + at_, size);
    at_ += size;
    return ssize_t(size);
  }

  // The library takes for granted that all of it goes.
  ssize_t write(const char* from, std::size_t size) override {
    for (std::size_t sent = 0; sent < size;) {
      const ssize_t part = Try(POLLOUT, [&] {
        return ::send(socket_, from + sent, size - sent, MSG_DONTWAIT | MSG_NOSIGNAL);
      });
      if (part < 0) return -1;
      sent += std::size_t(part);
    }
    return ssize_t(size);
  }

  void get_remote_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  void get_local_ip_and_port(std::string& ip, int& port) const override { ip = "", port = 0; }
  socket_t socket() const override { return socket_; }

 private:
  template <class Transfer>
  ssize_t Try(short event, Transfer transfer) const {
    while (Ready(event)) {
      const ssize_t result = transfer();
      if (result >= 0 || (errno != EAGAIN && errno != EINTR)) return result;
    }
    return -1;
  }

  bool Ready(short event) const {
    for (pollfd wanted{socket_, event, 0};;) {
      const auto start = Clock::now();
      const int result = ::poll(&wanted, 1, kStep);
      waited_ += Clock::now() - start;
      if (waited_ > (waiting_ > 0 ? kHurry : kPatience)) return false;
      if (stopping_) return false;
      if (result > 0) return true;
      if (result < 0 && errno != EINTR) return false;
    }
  }

  const socket_t socket_;
  std::size_t left_;
  const std::atomic<int>& waiting_;
  const std::atomic<bool>& stopping_;
  mutable Clock::duration waited_{};
  std::array<char, 16384> buffer_;
  std::size_t at_ = 0, filled_ = 0;
};

}  // namespace

HttpServer::HttpServer(std::size_t mostBytes) : mostBytes_(mostBytes) {
  new_task_queue = [this] { return new Pool(waiting_); };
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
  if (port == 0)
    port = bind_to_any_port(address);
  else if (!bind_to_port(address, port))
    port = 0;
  if (port <= 0) return 0;
  ::listen(svr_sock_, kQueue);  // the library's queue holds five
  return port;
}

void HttpServer::Stop() {
  stopping_ = true;
  stop();
}

// One exchange a connection: an idle one would hold a thread, and a new one costs little on this
// machine.
bool HttpServer::process_and_close_socket(socket_t socket) {
  --waiting_;
  bool isClosed = false;
  Connection connection(socket, mostBytes_ + kMostHeaderBytes, waiting_, stopping_);
  // The same range asked for a thousand times is a thousand answers: everybody gets the whole.
  const bool good = process_request(connection, true, isClosed,
                                    [](httplib::Request& request) { request.ranges.clear(); });
  ::shutdown(socket, SHUT_RDWR);
  ::close(socket);
  return good;
}

}  // namespace localserver
