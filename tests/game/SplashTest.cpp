// The start against a server whose lobby answers badly.
#include <gtest/gtest.h>
#include <httplib.h>
#include <stdlib.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <thread>

#include "data/spec/ServerSpecData.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "foundation/core/ServerTime.h"
#include "foundation/services/AssetBundleManager.h"
#include "game/Game.h"
#include "game/SplashUI.h"
#include "localserver/LocalServer.h"
#include "notices/MessagePop.h"
#include "rules/store/DataManager.h"

namespace {

// One row for each table.
std::string Tables() {
  std::string text = R"({"Server":[{"id":1,"index":1,"open":true,"show":true,"recommend":true}])";
  // Takes the table names from the field list of ServerSpecData, so a new table gets its row
  // without a change here.
  for (const Field& table : ServerSpecData::Fields().fields)
    if (table.name != "Server") text += ",\"" + std::string(table.name) + "\":[{}]";
  return text + "}";
}

// One bad answer of the lobby. The status is that of HTTP; a refusal can also come with 200 and
// have its own code in the body.
struct Fault {
  const char* name;
  int status;
  const char* body;
  // How often the lobby must have been asked, so that a start that stops earlier can't pass
  // unnoticed. It is 0 where the tables are already at fault.
  int leastLobbies = 1;
  std::string tables = Tables();
};

class SplashTest : public testing::TestWithParam<Fault> {
 protected:
  SplashTest() {
    // mkdtemp writes the final name into this buffer, so it has to be a writable array and not a
    // literal.
    char name[] = "/tmp/splash-XXXXXX";
    folder = mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
    real.Start({0, folder, ""});
    // Answers all downloads: paths with "-spec-" get the tables of the case, the others a minimal
    // list of texts.
    front.Get(".*", [](const httplib::Request& request, httplib::Response& reply) {
      const bool isTexts = request.path.find("-spec-") == request.path.npos;
      reply.set_content(isTexts ? R"([{"id":1001,"desc":"OK"}])" : GetParam().tables,
                        "application/json");
    });
    front.set_keep_alive_max_count(1);  // a kept connection would hold up the end
    front.Post(".*", [this](const httplib::Request& request, httplib::Response& reply) {
      // sizeof counts the terminating zero of the literal, hence the -1: "/gravenmire/users/lobby"
      // becomes "users/lobby".
      const std::string api = request.path.substr(sizeof("/gravenmire/") - 1);
      saves += api == "users/data/save";
      // Just the lobby is faked. Other calls go on to the real local server with their token and
      // body, so the start gets as far as it would in the game.
      if (api == "users/lobby") {
        ++lobbies;
        reply.status = GetParam().status;
        reply.set_content(GetParam().body, "application/json");
        return;
      }
      std::string answer, token = request.get_header_value("Authorization");
      if (!token.empty()) token.erase(0, sizeof("Bearer ") - 1);
      reply.status = real.Handle(api, token, request.body, answer);
      reply.set_content(answer, "application/json");
    });
    // The port is bound before the thread starts, as its number is needed for the address below.
    // The system picks a free one.
    const int port = front.bind_to_any_port("127.0.0.1");
    listening = std::thread([this] { front.listen_after_bind(); });
    while (!front.is_running()) std::this_thread::yield();
    SplashUI::byItself = true;
    Game::Start("http://127.0.0.1:" + std::to_string(port));
    while (!AssetBundleManager::Instance()) World::EndFrame();
    AssetBundleManager::Instance()->defaultPreloadAsset.clear();  // nothing is to be seen here
  }
  ~SplashTest() override {
    // The order matters: first the world that sends requests, then the front server and its
    // thread, and last the real server, which the front's handlers call.
    World::Clear();
    SplashUI::byItself = false;
    front.stop();
    listening.join();
    real.Stop();
    Settings::Close();
    // Static values outlive the test and would leak into the next one.
    ServerTime::gapSecond = 0;
    std::filesystem::remove_all(folder);
  }

  std::string folder;
  LocalServer real;
  httplib::Server front;
  std::thread listening;
  // Atomic because the server's threads count while the test thread reads.
  std::atomic<int> saves = 0, lobbies = 0;
};

// None of them may pass for a new player: its first save would replace the one that is stored.
TEST_P(SplashTest, NeverMakesANewPlayerOfAFailure) {
  // The time limit keeps a start that shows no message from hanging the test; the check below then
  // reports it.
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!MessagePop::Instance() && std::chrono::steady_clock::now() < end) {
    // Network answers and game frames have to advance in turn, since the start waits for the one
    // within the other.
    Http::PollUntilIdle(0.02);
    World::Step(0.02f);
    World::EndFrame();
  }
  EXPECT_GE(lobbies, GetParam().leastLobbies);
  EXPECT_TRUE(MessagePop::Instance()) << "the player isn't told what to do";
  EXPECT_FALSE(DataManager::Instance()->IsDataLoaded());
  // Counted at the front server, so a save sent by any part of the start would show up.
  EXPECT_EQ(saves, 0);
}

// Each fault becomes a test of its own. Its name serves as the test's name and so must be unique
// and consist of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    Lobby, SplashTest,
    testing::Values(
        Fault{"ServerError", 500, ""},
        Fault{"Refusal", 200, R"({"code":401,"msg":"","data":null})"},
        Fault{"RefusalWithEmptyData", 200, R"({"code":500,"msg":"","data":{"UserData":{}}})"},
        Fault{"NoSaveGame", 200, R"({"code":200,"msg":"","data":{}})"},
        Fault{"CutOff", 200, R"({"code":200,"msg":"","data":{"UserData":{"user":{"level":7)"},
        Fault{"PartsWithoutPlayer", 200,
              R"({"code":200,"msg":"","data":{"UserData":{"time":{"accPT":5},"equipments":[]}}})"},
        Fault{"UnreadablePlayer", 200,
              R"({"code":200,"msg":"","data":{"UserData":{"user":{"level":"seven"}}}})"},
        // They would cost the hero all that they don't know.
        Fault{"TablesWithHoles", 200, "", 0, R"({"Server":[{"id":1,"index":1}]})"}),
    [](const auto& info) { return info.param.name; });

}  // namespace
