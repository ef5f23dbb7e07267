/*
 * Takes a request from its path, token and JSON body to the answer, without any network. The
 * constructor prepares the database and lets each group of endpoints add its routes; Handle then
 * finds the route, parses, and under one lock and in one transaction checks the caller and runs
 * the endpoint. The database, the random numbers and the shift of the clock are shared by all
 * endpoints.
 */
#include "localserver/GameServer.h"

#include <sys/random.h>

#include <algorithm>
#include <filesystem>

#include "engine/app/Calendar.h"
#include "engine/app/Log.h"
#include "engine/scene/Clock.h"
#include "localserver/Rivals.h"
#include "localserver/Schema.h"

namespace localserver {
namespace {

constexpr int kMostValues = 50000;  // of a request, without what is only passed on

// What nobody will ask for again. A clock that is far ahead makes nothing old: the last score is
// today's.
void CleanUp(engine::Database& db, std::int64_t now) {
  if (auto row = db.Run("SELECT MAX(updated) FROM scores"); row.Next())
    now = std::min(now, row.Int(0));
  // Thirty days: scores go after 180, raids 30 after their end. Of unclaimed mails OFFSET 300
  // finds the 301st newest, so 300 stay however old; with fewer the subquery is NULL and deletes
  // none.
  const std::int64_t month = 30 * engine::kDay;
  db.Execute("DELETE FROM scores WHERE updated<?", now - 6 * month);
  db.Execute("DELETE FROM raids WHERE end<?", now - month);
  // What nobody took comes back into the box with the right clock; far more than the box shows
  // aren't kept.
  db.Execute(
      "DELETE FROM mails WHERE expire<?1 AND (claimed=1 OR id<=(SELECT id FROM mails m"
      " WHERE m.uid=mails.uid AND m.claimed=0 ORDER BY id DESC LIMIT 1 OFFSET 300))",
      now - month);
}

}  // namespace

GameServer::GameServer(const std::string& databasePath, const Content& content,
                       const Copies* copies, std::uint64_t keptFree)
    : db_(databasePath),
      content_(content),
      copies_(copies),
      databasePath_(databasePath),
      keptFree_(keptFree),
      random_(std::random_device{}()) {
  db_.ExecuteScript(kSchema);
  {
    // Must come before the first use of Now below, or rivals and cleaning up would go by the
    // unshifted clock.
    auto row = db_.Run("SELECT value FROM meta WHERE key='clockShift'");
    if (row.Next()) clockShift_ = row.Int(0);
  }
  MakeRivals(db_, content_, Now());
  CleanUp(db_, Now());
  AddAccounts(*this);
  AddRankings(*this);
  AddFriends(*this);
  AddRaids(*this);
  AddMail(*this);
  AddChat(*this);
}

// A path added twice keeps the later endpoint. Takes no lock, and Handle searches the routes
// before it locks, so all must be added before the first request.
void GameServer::Add(const char* path, Access access, Endpoint endpoint) {
  routes_[path] = {access, std::move(endpoint)};
}

Answer GameServer::Handle(std::string_view path, std::string_view token, std::string_view body) {
  const auto route = routes_.find(path);
  if (route == routes_.end()) return {404, R"({"code":404,"msg":"no such endpoint"})"};
  // Deep enough to reach the categories of a save; what lies below is only passed on.
  const auto json = ParseJson(body, 3, kMostValues);
  if (!json || !json->IsObject()) return {400, R"({"code":400,"msg":"not a JSON object"})"};

  // Parsing is done by now, so a large body doesn't hold up the others. The values still point
  // into `body`, which has to last until the endpoint is through.
  std::lock_guard lock(mutex_);
  JsonObject reply;
  try {
    std::string data;
    std::int64_t receipt = 0;
    db_.Transaction([&] {
      const auto& [access, endpoint] = route->second;
      const Caller caller =
          Authorize(token, access, (*json)["uid"].Int(), path == "users/data/save");
      Call call{*this, db_, *json, caller};
      data = endpoint(call);
      receipt = call.receipt;
    });
    // Reached only once the transaction is over, so success is never reported for changes that
    // were rolled back.
    reply.Add("code", int(kOk)).Add("msg", "");
    if (receipt) reply.Add("receipt", receipt);
    if (!data.empty()) reply.Raw("data", data);
  } catch (const Refusal& refusal) {
    // A refusal is still HTTP status 200; the client finds its code in the body.
    reply.Add("code", refusal.code).Add("msg", refusal.what());
  } catch (const std::exception& e) {
    engine::LogError("server, %s: %s", route->first.c_str(), e.what());
    return {500, R"({"code":500,"msg":"internal error"})"};
  }
  return {200, reply.Text()};
}

Caller GameServer::Authorize(std::string_view token, Access access, std::int64_t claimed,
                             bool isSave) {
  if (access == Access::Anyone) return {};
  // A session without a player gets uid 0, and its own id in place of the player's session.
  auto row = db_.Run(
      "SELECT s.id, s.account, IFNULL(s.uid,0), IFNULL(p.server,0), IFNULL(p.session,s.id)"
      " FROM sessions s LEFT JOIN players p ON p.uid=s.uid WHERE s.token=?",
      token);
  if (!row.Next()) throw Refusal(kUnauthorized, "unknown token");
  const Caller caller{row.Int(0), int(row.Int(1)), int(row.Int(2)), int(row.Int(3))};
  if (access == Access::Account) return caller;
  if (caller.uid == 0) throw Refusal(kUnauthorized, "no server chosen");
  // A request may leave out its uid, which arrives as 0. One that names another player is refused,
  // except with Lookup.
  if (access == Access::Player && claimed != 0 && claimed != caller.uid) {
    throw Refusal(kUnauthorized, "another's id");
  }
  // The player's row names the one session that may play; any older token fails here.
  if (row.Int(4) != caller.session) {
    throw Refusal(isSave ? kOtherDevice : kUnauthorized, "logged in elsewhere since");
  }
  return caller;
}

std::int64_t GameServer::Now() const {
  return static_cast<std::int64_t>(engine::Clock::Wall()) + clockShift_;
}

void GameServer::AdvanceClock(std::int64_t seconds) {
  // Endpoints run with this mutex held, and it can't be locked twice: never call this from one of
  // them.
  std::lock_guard lock(mutex_);
  clockShift_ += seconds;
  db_.Execute("INSERT OR REPLACE INTO meta VALUES('clockShift',?)", clockShift_.load());
}

bool GameServer::HasRoom() const {
  std::error_code error;
  const auto size = std::filesystem::file_size(databasePath_, error);
  // With 1000 to be kept free and a database of 200, 1600 must be available. A disk that can't be
  // asked counts as having room.
  const auto free = std::filesystem::space(databasePath_, error).available;
  // What the players add is written three times, the copies included, and a copy grows beside the
  // one that it replaces.
  return error || free >= keptFree_ + 3 * size;
}

int GameServer::Random(int least, int most) {
  // Both ends are included. The generator has no lock of its own, so call this from endpoints,
  // where mutex_ is held.
  return std::uniform_int_distribution<int>(least, most)(random_);
}

std::string GameServer::Secret() {
  unsigned char bytes[16];
  // Not from random_: the numbers of a Mersenne Twister can be foretold from enough earlier ones.
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) {
    throw std::runtime_error("no random numbers");
  }
  std::string text;
  for (unsigned char byte : bytes) {
    // The upper half first: 0xA7 becomes "a7".
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

}  // namespace localserver
