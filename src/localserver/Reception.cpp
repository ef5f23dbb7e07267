#include "localserver/Reception.h"

#include <poll.h>
#include <strings.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <numeric>
#include <utility>

namespace localserver {
namespace {

using Clock = std::chrono::steady_clock;
constexpr auto kPatience = std::chrono::seconds(30);
constexpr std::size_t kMostHeaderBytes = 64 << 10, kMostBytes = 128 << 20;  // of all together

// The length of the body that a header announces.
std::size_t Announced(std::string_view header) {
  constexpr std::string_view name = "\ncontent-length:";
  for (std::size_t at = 0; (at = header.find('\n', at)) != header.npos; ++at) {
    if (::strncasecmp(header.data() + at, name.data(), name.size()) != 0) continue;
    const char* from = header.data() + at + name.size();
    while (*from == ' ') ++from;
    std::size_t length = 0;
    std::from_chars(from, header.data() + header.size(), length);
    return length;
  }
  return 0;
}

}  // namespace

Reception::Reception(std::size_t mostBytes, Serve serve)
    : mostBytes_(mostBytes),
      serve_(std::move(serve)),
      bell_(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      thread_([this] { Run(); }) {}

Reception::~Reception() {
  {
    std::lock_guard lock(mutex_);
    ended_ = true;
  }
  ::eventfd_write(bell_, 1);
  thread_.join();
  for (const Guest& guest : guests_) ::close(guest.socket);
  for (int socket : arrived_) ::close(socket);
  ::close(bell_);
}

void Reception::Take(int socket) {
  {
    std::lock_guard lock(mutex_);
    arrived_.push_back(socket);
  }
  ::eventfd_write(bell_, 1);
}

void Reception::Welcome() {
  eventfd_t rung;
  ::eventfd_read(bell_, &rung);
  std::lock_guard lock(mutex_);
  for (int socket : std::exchange(arrived_, {})) guests_.push_back({socket, Clock::now(), {}});
}

Reception::State Reception::Listen(Guest& guest) const {
  char part[16384];
  for (;;) {
    const ssize_t got = ::recv(guest.socket, part, sizeof part, MSG_DONTWAIT);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) return State::Speaks;
    if (got <= 0) return State::Gone;
    std::string& said = guest.said;
    const std::size_t from = said.size() < 3 ? 0 : said.size() - 3;
    said.append(part, std::size_t(got));
    if (guest.length == 0) {
      const std::size_t end = said.find("\r\n\r\n", from);
      if (end == said.npos) {
        if (said.size() > kMostHeaderBytes) return State::Gone;
        continue;
      }
      const std::size_t body = Announced(std::string_view(said).substr(0, end + 4));
      guest.length = end + 4 + (body > mostBytes_ ? 0 : body);
    }
    if (said.size() >= guest.length) return State::Ready;
  }
}

void Reception::Run() {
  std::vector<pollfd> wanted;
  for (;;) {
    wanted.assign(1, {bell_, POLLIN, 0});
    for (const Guest& guest : guests_) wanted.push_back({guest.socket, POLLIN, 0});
    ::poll(wanted.data(), wanted.size(), 1000);
    {
      std::lock_guard lock(mutex_);
      if (ended_) return;
    }
    const auto tooOld = Clock::now() - kPatience;
    std::vector<Guest> staying;
    for (std::size_t i = 0; i < guests_.size(); ++i) {
      Guest& guest = guests_[i];
      State state = wanted[i + 1].revents ? Listen(guest) : State::Speaks;
      if (state == State::Speaks && guest.since < tooOld) state = State::Gone;
      if (state == State::Ready) serve_(guest.socket, std::move(guest.said));
      if (state == State::Gone) ::close(guest.socket);
      if (state == State::Speaks) staying.push_back(std::move(guest));
    }
    guests_ = std::move(staying);
    Welcome();
    std::size_t bytes = std::accumulate(
        guests_.begin(), guests_.end(), std::size_t(0),
        [](std::size_t sum, const Guest& guest) { return sum + guest.said.size(); });
    auto first = guests_.begin();
    for (; guests_.end() - first > std::ptrdiff_t(kMostGuests) || bytes > kMostBytes; ++first) {
      bytes -= first->said.size();
      ::close(first->socket);
    }
    guests_.erase(guests_.begin(), first);
  }
}

}  // namespace localserver
