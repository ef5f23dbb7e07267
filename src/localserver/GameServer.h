#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/storage/Database.h"
#include "localserver/Json.h"

namespace localserver {

class Content;
class Copies;

enum Code {
  kOk = 200,
  kBadRequest = 400,
  kUnauthorized = 401,
  kNotFound = 404,
  kConflict = 409,
  kOtherDevice = 70000,
  kDamagedSave = 70010,  // the message names the category
};

// Ends a request with a code that the client acts on, and rolls back what it changed.
struct Refusal : std::runtime_error {
  Refusal(int code, const std::string& message) : std::runtime_error(message), code(code) {}
  int code;
};

struct Answer {
  int status = 200;
  std::string body;
};

// Who asks, as the token proves it. Never taken from the body.
struct Caller {
  std::int64_t session = 0;
  int account = 0;
  int uid = 0;  // 0 before a server is chosen
  int server = 0;
};

class GameServer;

struct Call {
  GameServer& server;
  engine::Database& db;
  const Json& body;
  Caller caller;
  std::int64_t receipt = 0;  // of what this request hands out

  // The elements of a list that the body holds; a longer one would keep all others waiting.
  const std::vector<Json>& List(std::string_view name, std::size_t most = 200) const {
    const auto& items = body[name].items;
    if (items.size() > most) throw Refusal(kBadRequest, "too many");
    return items;
  }
};

// What the endpoints do, without the network: one request at a time, each in one transaction.
class GameServer {
 public:
  GameServer(const std::string& databasePath, const Content& content,
             const Copies* copies = nullptr, std::uint64_t keptFree = 0);

  Answer Handle(std::string_view path, std::string_view token, std::string_view body);

  // Seconds since 1970 by the program's own clock, so that a game played fast and its server agree,
  // moved by AdvanceClock. That shift outlives a restart, as the dates in the save games do.
  std::int64_t Now() const;
  void AdvanceClock(std::int64_t seconds);

  const Content& GetContent() const { return content_; }
  const Copies* GetCopies() const { return copies_; }
  // Whether the disk has room for another hero, without taking it from those who play.
  bool HasRoom() const;
  int Random(int least, int most);
  static std::string Secret();  // 32 random hex digits of the system's generator

  // Answers the text of `data`, or an empty text when there is none.
  using Endpoint = std::function<std::string(Call&)>;
  // Lookup: by a player, about the one whose uid the request names.
  enum class Access { Anyone, Account, Player, Lookup };
  void Add(const char* path, Access access, Endpoint endpoint);

 private:
  Caller Authorize(std::string_view token, Access access, std::int64_t claimed, bool isSave);

  struct Route {
    Access access;
    Endpoint endpoint;
  };

  std::mutex mutex_;
  engine::Database db_;
  const Content& content_;
  const Copies* copies_;
  const std::string databasePath_;
  const std::uint64_t keptFree_;
  std::map<std::string, Route, std::less<>> routes_;
  std::atomic<std::int64_t> clockShift_ = 0;
  std::mt19937_64 random_;
};

// Each file of endpoints adds its own.
void AddAccounts(GameServer& server);
void AddRankings(GameServer& server);
void AddFriends(GameServer& server);
void AddRaids(GameServer& server);
void AddMail(GameServer& server);
void AddChat(GameServer& server);

}  // namespace localserver
