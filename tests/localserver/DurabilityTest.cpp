// A server process that is killed again and again loses nothing that it has acknowledged.
#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <random>
#include <thread>

#include "ServerTest.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"

// Runs a second copy of the test binary as a server, kills it with SIGKILL in the midst of saves
// and starts it again on the same folder. The folder's path goes down to the child in
// SERVE_FOLDER, and the port comes back in a file inside it. Each round logs in, compares the
// stored number with what was sent and acknowledged, then saves without pause until a thread kills
// the server. The counters run on across the rounds.
extern char** environ;

namespace {

using engine::Files;
using engine::Http;
using engine::HttpReply;
using localserver::ParseJson;

// Not a test: what the child process runs.
TEST(ServerProcess, DISABLED_Serve) {
  const std::string folder = getenv("SERVE_FOLDER");
  LocalServer server;
  const int port = server.Start({0, folder, ""});
  // Written after Start has returned, because Launch takes the file's existence as the sign that
  // it can connect.
  ASSERT_TRUE(Files::Write(folder + "/port", std::to_string(port)));
  for (;;) pause();
}

class DurabilityTest : public testing::Test {
 protected:
  DurabilityTest() {
    char name[] = "/tmp/durability-XXXXXX";
    folder = mkdtemp(name);
    setenv("SERVE_FOLDER", folder.c_str(), 1);
  }
  ~DurabilityTest() override {
    Kill();
    std::filesystem::remove_all(folder);
  }

  void Launch() {
    // A port file left by the killed child would end the wait below at once, with the old port.
    Files::Remove(folder + "/port");
    // The filter keeps the child from running DurabilityTest itself and spawning children of its
    // own.
    const char* arguments[] = {"server", "--gtest_filter=ServerProcess.*",
                               "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, 1, "/dev/null", O_WRONLY, 0);
    ASSERT_EQ(posix_spawn(&child, "/proc/self/exe", &actions, nullptr,
                          const_cast<char**>(arguments), environ),
              0);
    posix_spawn_file_actions_destroy(&actions);
    for (int i = 0; i < 60000 && !Files::Exists(folder + "/port"); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(Files::Exists(folder + "/port"));
    url = "http://127.0.0.1:" + Files::Read(folder + "/port").value_or("0") + "/gravenmire/";
  }
  void Kill() {
    // kill() with pid 0 would hit the test's own process group.
    if (child <= 0) return;
    kill(child, SIGKILL);
    // Until it is reaped here the dead child keeps its pid, so a second SIGKILL after the killer's
    // can't reach a stranger.
    waitpid(child, nullptr, 0);
    child = 0;
  }

  HttpReply Ask(const std::string& path, const std::string& token, const std::string& body) {
    HttpReply reply;
    Http::Post(url + path, body, [&](const HttpReply& r) { reply = r; },
               {{"Authorization", "Bearer " + token}});
    Http::PollUntilIdle(10);
    return reply;
  }

  std::string folder, url;
  pid_t child = 0;
};

TEST_F(DurabilityTest, KilledAtAnyMomentItKeepsWhatItAcknowledged) {
  std::mt19937 random(7);
  int sent = 0, acknowledged = 0;
  for (int round = 0; round <= 50; ++round) {
    ASSERT_NO_FATAL_FAILURE(Launch());
    const HttpReply login =
        Ask("auth/login/v2", "", R"({"auth_platform":"guest","d":"device-one"})");
    const std::string loginToken = (*ParseJson(login.body, 3))["data"]["token"].text;
    const HttpReply chosen = Ask("auth/server", loginToken, R"({"server":1})");
    const auto player = ParseJson(chosen.body, 3);
    ASSERT_TRUE(player) << login.error << chosen.error;
    const std::string token = (*player)["data"]["token"].text;
    const std::string uid((*player)["data"]["uid"].raw);

    const HttpReply lobby = Ask("users/lobby", token, "{}");
    const auto data = ParseJson(lobby.body, 6);
    ASSERT_TRUE(data) << lobby.error;
    const auto& saved = (*data)["data"]["UserData"];
    const int number = int(saved["user"]["number"].Int());
    // The last save may be stored though its answer was lost: with 12 sent and 11 acknowledged, 11
    // and 12 pass and 10 fails.
    ASSERT_GE(number, acknowledged) << "round " << round;
    ASSERT_LE(number, sent);
    if (number) {
      // The length follows from the number, so a torn or mixed record shows: 12 gives 11724, 21
      // gives 20517 % 20000 = 517.
      EXPECT_EQ(saved["user"]["filler"].text, std::string(std::size_t(number * 977 % 20000), 'x'));
      EXPECT_EQ(saved["time"]["number"].Int(), number) << "half a batch";
    }

    // Somewhere within the next saves, however slow the machine is today.
    std::atomic<int> started = 0;
    // With saves = 2 the killer wakes when the third save has begun, then waits up to 20 ms. Both
    // numbers are drawn on the main thread, so the generator isn't shared.
    std::thread killer([&, saves = int(random() % 6), delay = random() % 20000] {
      while (started <= saves) std::this_thread::yield();
      std::this_thread::sleep_for(std::chrono::microseconds(delay));
      kill(child, SIGKILL);
    });
    for (;;) {
      const std::string text = std::to_string(++sent);
      ++started;
      const std::string filler(std::size_t(sent * 977 % 20000), 'x');
      const auto item = [&](const char* category, const std::string& value) {
        return "{\"uid\":" + uid + ",\"category\":\"" + category + "\",\"data\":" + value + "}";
      };
      const HttpReply reply =
          Ask("users/data/save", token,
              "{\"seq\":" + text + ",\"data_list\":[" +
                  item("user", "{\"number\":" + text + ",\"filler\":\"" + filler + "\"}") + "," +
                  item("time", "{\"number\":" + text + "}") + "]}");
      if (!reply.Ok()) {
        EXPECT_EQ(reply.status, 0) << "refused, not killed";
        // Releases a killer that still waits for more saves than were begun; join would hang
        // otherwise.
        started = 1000;
        break;
      }
      EXPECT_EQ((*ParseJson(reply.body, 1))["code"].Int(), 200) << reply.body;
      acknowledged = sent;
    }
    // Join comes before Kill, which sets child to 0: a late kill from the thread would then go to
    // the whole process group.
    killer.join();
    Kill();
  }
  EXPECT_GT(acknowledged, 50);
}

}  // namespace
