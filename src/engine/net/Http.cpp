/*
 * Runs HTTP requests side by side on one thread through curl's multi interface. Send sets up a
 * Transfer and puts it in `running`; Poll lets curl work, and its hooks store the body and
 * progress in the Transfer. Finished and cancelled requests both pass through End into `ended`,
 * and Poll answers them from there. No callback is called from a curl hook, so callbacks are free
 * to use the client again.
 */
#include "engine/net/Http.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <chrono>
#include <exception>
#include <map>
#include <memory>

#include "engine/app/Log.h"

namespace engine {
namespace {

constexpr std::size_t kMostBytes = 100 << 20;  // of a reply; bundles have a few

bool IsThisMachine(const std::string& url) {
  return url.starts_with("http://127.") || url.starts_with("http://localhost") ||
         url.starts_with("http://[::1]");
}

// curl keeps bare pointers to this object, its error buffer, URL, body and header list. It
// therefore lives behind a unique_ptr, whose target stays put while the owner moves between lists,
// and the handle goes before the headers it refers to.
struct Transfer {
  Http::Id id = 0;
  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
  HttpRequest request;
  HttpReply reply;
  Http::Callback callback;
  double progress = -1;
  double reported = -1;
  char error[CURL_ERROR_SIZE] = {};

  ~Transfer() {
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }
};

struct Client {
  CURLM* multi = nullptr;
  Http::Id lastId = 0;
  std::map<Http::Id, std::unique_ptr<Transfer>> running;
  std::vector<std::unique_ptr<Transfer>> ended;
  std::optional<bool> fakedReachable;

  Client() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  // Handles have to leave the multi handle before they are cleaned up, and the multi handle goes
  // last. Requests still open at this point get no answer.
  ~Client() {
    for (auto& [id, transfer] : running) {
      if (transfer->handle) curl_multi_remove_handle(multi, transfer->handle);
    }
    running.clear();
    ended.clear();
    curl_multi_cleanup(multi);
  }

  // The one way out of `running`, which is why a request can't be answered twice: an id that is
  // unknown or has already ended does nothing. An error throws away whatever part of the reply had
  // come in, its status included.
  void End(Http::Id id, std::string error) {
    auto found = running.find(id);
    if (found == running.end()) return;
    auto transfer = std::move(found->second);
    running.erase(found);
    curl_multi_remove_handle(multi, transfer->handle);
    if (!error.empty()) {
      transfer->reply = {};
      transfer->reply.error = std::move(error);
    }
    ended.push_back(std::move(transfer));
  }
};

Client& Shared() {
  static Client client;
  return client;
}

// Returning less than was offered makes curl fail the transfer. The size is checked before
// appending, so the body doesn't grow past the limit.
std::size_t OnBody(char* data, std::size_t size, std::size_t count, void* user) {
  std::string& body = static_cast<Transfer*>(user)->reply.body;
  if (body.size() + size * count > kMostBytes) return 0;  // ends it
  body.append(data, size * count);
  return size * count;
}

// Only notes the fraction for Poll to report. A total of 0 means the length isn't known, and then
// progress stays at -1 and nothing is reported on the way.
int OnProgress(void* user, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
  if (total > 0) static_cast<Transfer*>(user)->progress = double(now) / double(total);
  return 0;
}

// A callback's own failure must not keep the other requests from being answered.
template <class Function, class... Args>
void Call(const Function& function, const std::string& url, Args&&... args) {
  if (!function) return;
  try {
    function(std::forward<Args>(args)...);
  } catch (const std::exception& e) {
    LogError("answer of %s: %s", url.c_str(), e.what());
  }
}

}  // namespace

Http::Id Http::Send(HttpRequest request, Callback callback) {
  Client& client = Shared();
  auto owned = std::make_unique<Transfer>();
  Transfer& t = *owned;
  // Ids start at 1, so 0 can stand for no request.
  t.id = ++client.lastId;
  t.request = std::move(request);
  t.callback = std::move(callback);
  t.handle = curl_easy_init();

  CURL* h = t.handle;
  curl_easy_setopt(h, CURLOPT_URL, t.request.url.c_str());
  curl_easy_setopt(h, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(h, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(h, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(h, CURLOPT_MAXREDIRS, 5L);
  curl_easy_setopt(h, CURLOPT_NOSIGNAL, 1L);
  // Packing takes longer than this machine's own wire.
  if (!IsThisMachine(t.request.url)) curl_easy_setopt(h, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(h, CURLOPT_ERRORBUFFER, t.error);
  curl_easy_setopt(h, CURLOPT_PRIVATE, &t);
  curl_easy_setopt(h, CURLOPT_WRITEFUNCTION, OnBody);
  curl_easy_setopt(h, CURLOPT_WRITEDATA, &t);
  curl_easy_setopt(h, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(h, CURLOPT_XFERINFOFUNCTION, OnProgress);
  curl_easy_setopt(h, CURLOPT_XFERINFODATA, &t);
  // curl takes 0 as no limit at all, so even the shortest timeout is kept at 1 ms. The default of
  // 30 seconds gives 30000 ms, of which connecting may use 10000.
  const long timeout = std::max(1L, long(t.request.timeoutSeconds * 1000));
  curl_easy_setopt(h, CURLOPT_TIMEOUT_MS, timeout);
  curl_easy_setopt(h, CURLOPT_CONNECTTIMEOUT_MS, std::min(timeout, 10000L));
  // A slow line may take its time, a dead one may not.
  curl_easy_setopt(h, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(h, CURLOPT_LOW_SPEED_TIME, 20L);

  // Setting a body turns the request into a POST, so the method's own name is put back afterwards.
  // curl doesn't copy the body; it reads it from the Transfer.
  if (t.request.method != "GET" || !t.request.body.empty()) {
    curl_easy_setopt(h, CURLOPT_POSTFIELDS, t.request.body.data());
    curl_easy_setopt(h, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(t.request.body.size()));
    curl_easy_setopt(h, CURLOPT_CUSTOMREQUEST, t.request.method.c_str());
  }
  // A header without a value removes curl's own: otherwise it may hold back a larger body while
  // waiting for the server's consent.
  t.headers = curl_slist_append(t.headers, "Expect:");
  // Unless told otherwise a body is just bytes: servers treat a form, curl's default, in their own
  // way.
  const auto isType = [](const auto& header) { return header.first == "Content-Type"; };
  if (std::none_of(t.request.headers.begin(), t.request.headers.end(), isType)) {
    t.headers = curl_slist_append(t.headers, "Content-Type: application/octet-stream");
  }
  for (const auto& [name, value] : t.request.headers) {
    t.headers = curl_slist_append(t.headers, (name + ": " + value).c_str());
  }
  curl_easy_setopt(h, CURLOPT_HTTPHEADER, t.headers);

  const Id id = t.id;
  client.running.emplace(id, std::move(owned));
  curl_multi_add_handle(client.multi, h);
  return id;
}

Http::Id Http::Get(std::string url, Callback callback, Headers headers) {
  return Send({.method = "GET", .url = std::move(url), .headers = std::move(headers)},
              std::move(callback));
}

Http::Id Http::Post(std::string url, std::string body, Callback callback, Headers headers) {
  return Send({.method = "POST",
               .url = std::move(url),
               .headers = std::move(headers),
               .body = std::move(body)},
              std::move(callback));
}

Http::Id Http::Put(std::string url, std::string body, Callback callback, Headers headers) {
  return Send({.method = "PUT",
               .url = std::move(url),
               .headers = std::move(headers),
               .body = std::move(body)},
              std::move(callback));
}

void Http::Cancel(Id id) { Shared().End(id, "cancelled"); }

void Http::Poll() {
  Client& client = Shared();
  // A cancelled request may be the only thing left, so `ended` counts as work too.
  if (client.running.empty() && client.ended.empty()) return;
  int left = 0;
  curl_multi_perform(client.multi, &left);

  while (CURLMsg* message = curl_multi_info_read(client.multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    // The message is no longer valid once End has removed its handle, so everything needed from it
    // is read first. A status such as 404 isn't an error here: the reply keeps its status and
    // body.
    const CURLcode result = message->data.result;
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    long status = 0;
    curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
    transfer->reply.status = int(status);
    std::string error;
    if (result != CURLE_OK) {
      error = transfer->error[0] ? transfer->error : curl_easy_strerror(result);
    }
    client.End(transfer->id, std::move(error));
  }

  // Callbacks may start, cancel and even poll: they work on lists that nobody here still reads.
  std::vector<Id> moved;
  for (auto& [id, transfer] : client.running) {
    if (transfer->request.onProgress && transfer->progress != transfer->reported) {
      moved.push_back(id);
    }
  }
  // Each id is looked up again because an earlier callback may have cancelled it. The function and
  // URL are copied since a callback that cancels its own request and polls would destroy the
  // Transfer during the call.
  for (Id id : moved) {
    auto found = client.running.find(id);
    if (found == client.running.end()) continue;
    Transfer& transfer = *found->second;
    transfer.reported = transfer.progress;
    const auto onProgress = transfer.request.onProgress;
    Call(onProgress, std::string(transfer.request.url), transfer.reported);
  }
  // Taking the whole list out first means that requests ended by these callbacks wait for another
  // Poll. The transfers are freed when this one returns.
  const auto ended = std::exchange(client.ended, {});
  for (const auto& transfer : ended) {
    if (transfer->reply.Ok()) Call(transfer->request.onProgress, transfer->request.url, 1.0);
    Call(transfer->callback, transfer->request.url, transfer->reply);
  }
}

int Http::RunningCount() { return int(Shared().running.size() + Shared().ended.size()); }

// Polls at least once, even with no time given. Between rounds it sleeps until a socket stirs, for
// 10 ms at most.
bool Http::PollUntilIdle(double seconds) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  for (;;) {
    Poll();
    if (RunningCount() == 0) return true;
    if (std::chrono::steady_clock::now() >= end) return false;
    curl_multi_poll(Shared().multi, nullptr, 0, 10, nullptr);
  }
}

bool Http::IsReachable(const std::string& url) {
  if (Shared().fakedReachable) return *Shared().fakedReachable;
  if (IsThisMachine(url)) return true;
  ifaddrs* all = nullptr;
  // When the interfaces can't be listed, the request is allowed to try.
  if (getifaddrs(&all) != 0) return true;
  bool up = false;
  for (ifaddrs* i = all; i; i = i->ifa_next) {
    const bool hasAddress =
        i->ifa_addr && (i->ifa_addr->sa_family == AF_INET || i->ifa_addr->sa_family == AF_INET6);
    up |= hasAddress && (i->ifa_flags & IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(all);
  return up;
}

void Http::FakeReachable(std::optional<bool> reachable) { Shared().fakedReachable = reachable; }

std::string Http::UrlEncode(const std::string& text) {
  // Makes sure curl is initialised before its first use here.
  Shared();
  char* encoded = curl_easy_escape(nullptr, text.data(), int(text.size()));
  std::string result = encoded ? encoded : "";
  curl_free(encoded);
  return result;
}

}  // namespace engine
