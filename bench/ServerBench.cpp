// The built-in server with few players and with many: what one asks for mustn't cost more because
// there are others.
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <filesystem>
#include <map>
#include <memory>

#include "engine/storage/Database.h"
#include "localserver/Json.h"
#include "localserver/LocalServer.h"

namespace {

// `fields` is the inside of a JSON object, without braces or a leading comma; Ask puts it behind
// the uid.
struct Request {
  const char *path, *fields;
};
constexpr Request kRequests[] = {
    {"users/refresh", ""},
    {"users/lobby", ""},
    {"users/data/save", R"("data_list":[{"uid":1001,"category":"user","data":{"level":7}}])"},
    {"users/vip", ""},
    {"users/battle/infos", R"("uids":[2001,2002,2003,2004,2005])"},
    {"rankings/weekly", R"("key":"WSR_S1","score":50,"update":1,"data":{"lv":7})"},
    {"rankings/weekly/search", R"("key":"WSR_S1")"},
    {"rankings/daily", R"("key":"Challenge_TOWER_S1","score":50,"update":1,"listing":1)"},
    {"rankings/pvp/match", R"("key":"PVP_S1")"},
    {"friends/list", ""},
    {"friends/recommend", ""},
    {"friends/find", R"("nickname":"Player 20")"},
    {"raid/list", ""},
    {"postbox/list", ""},
    {"chat/poll", R"("channels":[{"name":"PUBLIC_EN_S1","last":0}])"},
};

struct Server {
  explicit Server(int players) {
    char name[] = "/tmp/server-bench-XXXXXX";
    // mkdtemp writes the chosen name over the X's, which is why `name` is an array of its own and
    // not a pointer to a literal.
    folder = mkdtemp(name);
    server.Start({0, folder, ""});
    // Token sends the member `token` along: the login goes out with an empty one, the choice of a
    // server with the login's, and the requests with the one that this second reply brings.
    token = Token("auth/login/v2", R"({"auth_platform":"guest","d":"device-one"})");
    token = Token("auth/server", R"({"server":1})");
    // The rankings are opened by whoever asks first.
    for (const Request& request : kRequests) Ask(request);
    // Must follow the requests above: the scores are filled in for the boards already found in the
    // table, and with no board there the join would add no row.
    Fill(players);
  }
  ~Server() {
    // The server stops first, so that it no longer works on files in the folder that is then
    // removed.
    server.Stop();
    std::filesystem::remove_all(folder);
  }

  // Gives the length of the reply, or 0 when it doesn't begin with code 200. Looking at the
  // beginning alone keeps the parsing of replies out of the measured time.
  int Ask(const Request& request) {
    std::string reply;
    const std::string fields = request.fields;
    server.Handle(request.path, token,
                  R"({"uid":1001)" + (fields.empty() ? "}" : "," + fields + "}"), reply);
    return reply.starts_with(R"({"code":200)") ? int(reply.size()) : 0;
  }

 private:
  std::string Token(const char* path, const std::string& body) {
    std::string reply;
    server.Handle(path, token, body, reply);
    return localserver::ParseJson(reply, 5).value()["data"]["token"].text;
  }

  // Everybody has a place on each board, fifteen friends, and five raids behind him.
  void Fill(int players) {
    engine::Database db(folder + "/server.db");
    const std::string all =
        "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<" +
        std::to_string(players) + ") ";
    // `n` counts from 1 to `players`, so a SELECT from it adds one row for each new player and one
    // statement fills a table.
    const auto fill = [&](const std::string& into, const std::string& from) {
      db.ExecuteScript(("INSERT INTO " + into + " " + all + from).c_str());
    };
    db.Transaction([&] {
      // The uids begin at 2001, clear of the asking player's 1001, and take in the five that
      // users/battle/infos asks for.
      fill("accounts", "SELECT 2000+i,'guest','a'||i,'s'||i,'v'||i FROM n");
      fill("players(uid,account,server,nickname,level,info,snapshot)",
           R"(SELECT 2000+i,2000+i,1,'Player '||i,i%200,'{"lv":5}','{"hp":5}' FROM n)");
      fill("scores",
           "SELECT b.board,b.period,2000+i,3,100+i%900,i FROM n,"
           "(SELECT DISTINCT board,period FROM scores) b");
      // Friends are the next fifteen players, wrapping at the end: of 100, number 100 gets 2001 to
      // 2015. With more than fifteen players nobody becomes his own friend.
      fill("friends(uid,friend,accepted,time)",
           "SELECT 2000+i,2001+(i-1+k.value)%(SELECT MAX(i) FROM n),1,i FROM n,"
           "json_each('[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15]') k");
      fill("friends(uid,friend,accepted,time)", "SELECT 1001,2000+i,1,i FROM n WHERE i<=15");
      fill("raids(owner,raid_index,lv,permit,state,start,end,hp,helped)",
           "SELECT 2000+i,1,1,1,2,1,2,0,0 FROM n,json_each('[1,2,3,4,5]')");
      // The raids got their ids from the database, so they are read back from the table to enter
      // each owner as a member.
      db.ExecuteScript("INSERT INTO raid_members(raid,uid,claimed) SELECT id,owner,1 FROM raids");
    });
  }

  std::string folder, token;
  LocalServer server;
};

void Answer(benchmark::State& state, const Request& request) {
  // The library may call this several times for one benchmark, so the filled servers are kept by
  // player count, and all requests share them. What one request writes is there for the next. They
  // go, with their folders, when the program ends.
  static std::map<std::int64_t, std::unique_ptr<Server>> servers;
  auto& server = servers[state.range(0)];
  if (!server) server = std::make_unique<Server>(int(state.range(0)));
  int bytes = 0;
  for (auto _ : state) bytes = server->Ask(request);
  if (!bytes) state.SkipWithError("refused");
  state.counters["bytes"] = bytes;
}

// Runs while globals are initialised, so the benchmarks are known before main looks for them. The
// lambdas may hold references because kRequests lives as long as the program.
const bool registered = [] {
  for (const Request& request : kRequests)
    benchmark::RegisterBenchmark((std::string("Server/") + request.path).c_str(),
                                 [&request](benchmark::State& state) { Answer(state, request); })
        ->Arg(100)
        ->Arg(10000)
        ->UseRealTime()
        ->Unit(benchmark::kMillisecond);
  return true;
}();

}  // namespace
