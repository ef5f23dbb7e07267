#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct HttpReply {
  int status = 0;  // 0 when no reply came
  std::string body;
  std::string error;  // why no reply came; empty otherwise

  bool Ok() const { return error.empty() && status >= 200 && status < 300; }
};

struct HttpRequest {
  std::string method = "GET";
  std::string url;
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;  // text or bytes
  double timeoutSeconds = 30;
  std::function<void(double)> onProgress;  // 0 to 1, while the body comes in
};

// The one HTTP client of the program. Used from the main thread only: requests run while Poll is
// called each frame, and each answers exactly once from inside Poll, never from inside the call
// that starts it.
class Http {
 public:
  using Callback = std::function<void(const HttpReply&)>;
  using Id = std::uint64_t;
  using Headers = std::vector<std::pair<std::string, std::string>>;

  static Id Send(HttpRequest request, Callback callback);
  static Id Get(std::string url, Callback callback, Headers headers = {});
  static Id Post(std::string url, std::string body, Callback callback, Headers headers = {});
  static Id Put(std::string url, std::string body, Callback callback, Headers headers = {});

  // Ends a request; it answers with the error "cancelled" at the next Poll.
  static void Cancel(Id id);

  static void Poll();
  static int RunningCount();
  // Polls until nothing runs or the time is over: for leaving the program, and for tests.
  static bool PollUntilIdle(double seconds);

  // Whether a request to this address stands a chance: this machine always, others only over a
  // network interface that is up.
  static bool IsReachable(const std::string& url = "");
  // Fixes the answer of IsReachable, or frees it again.
  static void FakeReachable(std::optional<bool> reachable);

  static std::string UrlEncode(const std::string& text);
};

}  // namespace engine
