/*
 * Runs a game server inside the process and, in ServeForever, keeps one going until a signal ends
 * it. Start builds a fresh set of parts, binds the port and lets a thread of its own listen; POST
 * and PUT requests go to the GameServer, GET requests to the Content. Stop takes the set apart,
 * and Start calls it first, so a restart never meets its own older listener. ServeForever wakes
 * about once a second to send waiting notes and to start the server anew when it no longer
 * listens.
 */
#include "localserver/LocalServer.h"

#include <signal.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "engine/app/Log.h"
#include "engine/storage/Files.h"
#include "localserver/Content.h"
#include "localserver/Copies.h"
#include "localserver/GameServer.h"
#include "localserver/HttpServer.h"
#include "localserver/Operators.h"
#include "localserver/Promotions.h"

using namespace localserver;

namespace {

constexpr std::uint64_t kKeptFree = 256 << 20;  // heroes of a young server have yet to grow

std::atomic<LocalServer*> running = nullptr;

// The first match wins: /videos/a.ogv is video/ogg, and only what is left under /videos/ counts as
// SVG.
const char* TypeOf(const std::string& path) {
  return path.ends_with(".json")                  ? "application/json"
         : path.ends_with(".png")                 ? "image/png"
         : path.ends_with(".ogv")                 ? "video/ogg"
         : path.starts_with("/videos/")           ? "image/svg+xml"
         : path.starts_with("/gravenmire/pages/") ? "text/html; charset=utf-8"
                                                  : "application/octet-stream";
}

}  // namespace

// The members are made in the order they stand: Repair has run on server.db before GameServer gets
// the same path, and content exists before game takes it. They go in reverse, so game ends while
// copies and content are still there.
struct LocalServer::Parts {
  Parts(const Options& options)
      : copies(options.dataFolder + "/server.db"),
        copyUsed(copies.Repair()),
        content(options.bakedFolder),
        game(options.dataFolder + "/server.db", content, &copies, options.keptFree) {
    copies.KeepUp();
  }

  Copies copies;
  std::optional<std::int64_t> copyUsed;
  Content content;
  GameServer game;
  HttpServer http{kMostBytes};
  std::thread thread;
  int port = 0;
};

// Defined here because unique_ptr can only delete Parts where the struct is complete.
LocalServer::LocalServer() = default;
LocalServer::~LocalServer() { Stop(); }

int LocalServer::Start(const Options& options) {
  Stop();
  std::filesystem::create_directories(options.dataFolder);
  auto parts = std::make_unique<Parts>(options);
  HttpServer& http = parts->http;
  GameServer& game = parts->game;
  const Content& content = parts->content;

  // httplib takes the first handler that matches, so these come before the ".*" ones, which match
  // everything.
  AddPromotions(http, options.bakedFolder);
  const auto answer = [&game](const httplib::Request& request, httplib::Response& response) {
    const std::string authorization = request.get_header_value("Authorization");
    const std::string token = authorization.starts_with("Bearer ") ? authorization.substr(7) : "";
    std::string_view path = request.path;
    // Leaves the second slash for the next line: /gravenmire/coupon and /coupon both end as
    // coupon.
    if (path.starts_with("/gravenmire/")) path.remove_prefix(11);
    if (path.starts_with('/')) path.remove_prefix(1);
    const Answer answer = game.Handle(path, token, request.body);
    response.status = answer.status;
    response.set_content(answer.body, "application/json");
  };
  http.Post(".*", answer);
  http.Put(".*", answer);
  http.Get(".*", [&game, &content](const httplib::Request& request, httplib::Response& response) {
    // The game names its own language, which may be another one than the browser's.
    const std::string languages =
        request.get_param_value("lang") + "," + request.get_header_value("Accept-Language");
    if (auto file = content.Get(request.path, languages))
      HttpServer::Share(request, response, std::move(file), TypeOf(request.path));
    else
      response.status = 404;
  });

  // A throw up to here only drops the new parts: no listener runs yet, and parts_ stays null.
  parts->port = http.Bind(options.address, options.port);
  // http lives on the heap with the parts, so the reference still holds when parts_ takes them
  // over.
  parts->thread = std::thread([&http] { http.listen_after_bind(); });
  while (!http.is_running()) std::this_thread::yield();
  parts_ = std::move(parts);
  running = this;
  return parts_->port;
}

void LocalServer::Stop() {
  if (!parts_) return;
  // Clears running only when it names this server; one started later stays. A failed exchange
  // overwrites self, hence the local copy.
  LocalServer* self = this;
  running.compare_exchange_strong(self, nullptr);
  // The thread works on http, so it has to end before the parts go; destroying a std::thread that
  // wasn't joined ends the process.
  parts_->http.stop();
  parts_->thread.join();
  parts_.reset();
}

bool LocalServer::IsListening() const { return parts_ && parts_->http.is_running(); }

std::string LocalServer::Url() const {
  return parts_ ? "http://127.0.0.1:" + std::to_string(parts_->port) + "/" : "";
}

// This, Now, CopyUsed and Handle use parts_ without a check: call them only between a successful
// Start and Stop.
void LocalServer::AdvanceClock(std::int64_t seconds) { parts_->game.AdvanceClock(seconds); }
std::int64_t LocalServer::Now() const { return parts_->game.Now(); }

std::optional<std::int64_t> LocalServer::CopyUsed() const { return parts_->copyUsed; }

int LocalServer::Handle(const std::string& path, const std::string& token, const std::string& body,
                        std::string& reply) {
  Answer answer = parts_->game.Handle(path, token, body);
  reply = std::move(answer.body);
  return answer.status;
}

LocalServer* LocalServer::Running() { return running; }

int ServeForever(int port, const std::string& dataFolder, const std::string& bakedFolder,
                 const std::string& address) {
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  // New threads inherit the mask, so it is set before the server starts any. Otherwise a signal
  // could end the process at once instead of waiting for sigtimedwait.
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  try {
    LocalServer server;
    LocalServer::Options options{port, dataFolder, bakedFolder, address, kKeptFree};
    // A port of 0 becomes the one really bound, so that a restart below asks for the same one
    // again.
    options.port = server.Start(options);
    const bool isIPv6 = address.find(':') != address.npos;
    engine::LogInfo(isIPv6 ? "serving at http://[%s]:%d/" : "serving at http://%s:%d/",
                    address.c_str(), options.port);
    constexpr timespec second{1, 0};
    // Gives the signal's number, which ends the loop, or -1 after a second without one, which runs
    // the body.
    while (sigtimedwait(&signals, nullptr, &second) < 0) {
      SendNotes();
      if (server.IsListening()) continue;
      engine::LogError("server: no connection came in any more; it starts anew");
      try {
        // When this throws, Stop has already run, so IsListening stays false and the next round
        // tries again.
        server.Start(options);
      } catch (const std::exception& e) {
        engine::LogError(std::string("server: ") + e.what());  // the next second may have means
      }
    }
    return 0;
  } catch (const std::exception& e) {
    engine::LogError("server: " + (e.what() + engine::Files::WhyNotWritable()));
    return 1;
  }
}
