/*
 * Keeps waiting sockets on one thread that polls them all, so a slow peer holds up nobody else. A
 * new socket is read until its request is whole, then goes to serve_ with the text; Dismiss brings
 * it back with an answer, which is sent before the socket is closed. Other threads append to
 * arrived_ under mutex_ and ring bell_, while guests_ is used without a lock by the polling
 * thread, which takes over the arrived on each round. Close ends that thread before it touches the
 * sockets that are left.
 */
#include "localserver/Reception.h"

#include <poll.h>
#include <strings.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <utility>

namespace localserver {
namespace {

using Clock = std::chrono::steady_clock;
constexpr auto kPatience = std::chrono::seconds(30);
constexpr int kMostUnheard = 128 << 10;
constexpr std::size_t kMostHeaderBytes = 64 << 10, kMostBytes = 256 << 20;  // of all together

// The length of the body that a header announces.
std::size_t Announced(std::string_view header) {
  // The newline belongs to the name, so it matches only at the start of a line and never inside
  // another header's value.
  constexpr std::string_view name = "\ncontent-length:";
  for (std::size_t at = 0; (at = header.find('\n', at)) != header.npos; ++at) {
    if (header.size() - at < name.size() ||
        ::strncasecmp(header.data() + at, name.data(), name.size()) != 0)
      continue;
    const char* from = header.data() + at + name.size();
    while (*from == ' ') ++from;
    std::size_t length = 0;
    // Without digits, or with a number too large for size_t, length stays 0.
    std::from_chars(from, header.data() + header.size(), length);
    return length;
  }
  return 0;
}

}  // namespace

// thread_ is declared last in the class, so Run starts when all other members are ready.
Reception::Reception(std::size_t mostBytes, Serve serve)
    : mostBytes_(mostBytes),
      serve_(std::move(serve)),
      bell_(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      thread_([this] { Run(); }) {}

Reception::~Reception() {
  Close();
  ::close(bell_);
}

void Reception::Close() {
  {
    std::lock_guard lock(mutex_);
    if (std::exchange(closed_, true)) return;
  }
  ::eventfd_write(bell_, 1);
  // Joined without holding mutex_, which Run needs to see closed_. Afterwards both lists are
  // still, as Take turns newcomers away.
  thread_.join();
  for (const auto* waiting : {&guests_, &arrived_})
    for (const Guest& guest : *waiting) Part(guest);
}

void Reception::Part(const Guest& guest) {
  ::shutdown(guest.socket, SHUT_RDWR);
  ::close(guest.socket);
}

void Reception::Welcome(int socket) {
  // The system would take some megabytes for each who doesn't listen.
  ::setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &kMostUnheard, sizeof kMostUnheard);
  Take({socket});
}

void Reception::Dismiss(int socket, std::string answer, std::shared_ptr<const std::string> shared) {
  // Measured before the next line moves the answer out.
  const std::size_t length = answer.size() + (shared ? shared->size() : 0);
  Take({socket, std::move(answer), length, true, 0, std::move(shared)});
}

void Reception::Take(Guest guest) {
  std::lock_guard lock(mutex_);
  if (closed_) return Part(guest);
  arrived_.push_back(std::move(guest));
  ::eventfd_write(bell_, 1);
}

Reception::State Reception::Listen(Guest& guest) const {
  char part[16384];
  for (;;) {
    const ssize_t got = ::recv(guest.socket, part, sizeof part, MSG_DONTWAIT);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) return State::Waits;
    if (got <= 0) return State::Gone;
    std::string& said = guest.text;
    // The blank line may be split between two reads, so the search starts three bytes back:
    // "\r\n\r" may have come before and "\n" now.
    const std::size_t from = said.size() < 3 ? 0 : said.size() - 3;
    said.append(part, std::size_t(got));
    if (guest.length == 0) {
      const std::size_t end = said.find("\r\n\r\n", from);
      if (end == said.npos) {
        if (said.size() > kMostHeaderBytes) return State::Gone;
        continue;
      }
      const std::size_t body = Announced(std::string_view(said).substr(0, end + 4));
      // This is at least 4, so 0 keeps meaning that the header isn't complete. A 200-byte header
      // announcing 1000 gives 1200; if 1000 is over the limit, 200 makes the request ready at
      // once.
      guest.length = end + 4 + (body > mostBytes_ ? 0 : body);
    }
    if (said.size() >= guest.length) return State::Ready;
  }
}

Reception::State Reception::Speak(Guest& guest) {
  while (guest.heard < guest.length) {
    const bool isShared = guest.heard >= guest.text.size();
    const std::string& words = isShared ? *guest.shared : guest.text;
    // heard counts through both strings: with 200 bytes of text and 500 heard, sending goes on at
    // byte 300 of shared.
    const std::size_t at = guest.heard - (isShared ? guest.text.size() : 0);
    const ssize_t part =
        ::send(guest.socket, words.data() + at, words.size() - at, MSG_DONTWAIT | MSG_NOSIGNAL);
    if (part < 0 && errno == EINTR) continue;
    if (part < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) return State::Waits;
    if (part < 0) break;
    guest.heard += std::size_t(part);
    // Progress renews the patience here, but not in Listen, where the whole request must come
    // within one span.
    guest.since = Clock::now();
  }
  return State::Gone;
}

void Reception::Run() {
  std::vector<pollfd> wanted;
  for (;;) {
    wanted.assign(1, {bell_, POLLIN, 0});
    for (const Guest& guest : guests_)
      wanted.push_back({guest.socket, short(guest.leaves ? POLLOUT : POLLIN), 0});
    ::poll(wanted.data(), wanted.size(), 1000);

    const auto tooOld = Clock::now() - kPatience;
    std::vector<Guest> staying;
    std::size_t bytes = 0;
    for (std::size_t i = 0; i < guests_.size(); ++i) {
      Guest& guest = guests_[i];
      State state = State::Waits;
      // The bell has place 0, so guest i is at i + 1.
      if (wanted[i + 1].revents) state = guest.leaves ? Speak(guest) : Listen(guest);
      if (state == State::Ready) {
        // The socket now belongs to serve_. mutex_ isn't held, so serve_ may call Dismiss, but
        // while it runs no other guest is attended to.
        serve_(guest.socket, std::move(guest.text));
      } else if (state == State::Gone || guest.since < tooOld) {
        Part(guest);
      } else {
        bytes += guest.text.size();
        staying.push_back(std::move(guest));
      }
    }
    guests_ = std::move(staying);
    {
      // Emptying the bell and the list under one lock loses no newcomer.
      std::lock_guard lock(mutex_);
      if (closed_) return;
      eventfd_t rung;
      ::eventfd_read(bell_, &rung);
      for (Guest& guest : std::exchange(arrived_, {})) {
        bytes += guest.text.size();
        guests_.push_back(std::move(guest));
      }
    }
    auto first = guests_.begin();
    // bytes is the sum of the texts in guests_, so it reaches 0 with the last guest and the loop
    // can't pass the end.
    for (; guests_.end() - first > std::ptrdiff_t(kMostGuests) || bytes > kMostBytes; ++first) {
      bytes -= first->text.size();
      Part(*first);
    }
    guests_.erase(guests_.begin(), first);
  }
}

}  // namespace localserver
