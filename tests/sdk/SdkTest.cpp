/*
 * Checks the services that the game's sdk offers: the manager that creates and ends them, the
 * event bus, two advertisement networks used as one, and the analytics queue. The first three are
 * driven directly and leave a trace in a text or a counter, which is compared with the expected
 * order. The analytics tests use a folder and a local server, and stop, replace and restart that
 * server to see which events are kept. There too, requests and time move on only in Frames.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "localserver/LocalServer.h"
#include "sdk/Advertisements.h"
#include "sdk/GameEventBus.h"
#include "sdk/Manager.h"
#include "sdk/OrvelleAnalytics.h"

namespace {

using namespace Orvelle;

struct Counter {
  virtual ~Counter() = default;
  std::string heard;
};
// Adds a word for each stage of its life, so one text shows both which stages were reached and in
// what order.
struct Clockwork : Counter, IPreInitializable, IInitializable, ITick, IDisposable {
  explicit Clockwork(std::string name) { heard = std::move(name); }
  void PreInitialize() override { heard += " pre"; }
  void Initialize() override { heard += " init"; }
  void Tick() override { heard += " tick"; }
  void Dispose() override { heard += " gone"; }
};
struct Sleeper {
  static inline int made = 0;
  Sleeper() { ++made; }
};
// DeclareManagers says what to create; the component that declares the services also ends them
// when it is destroyed.
struct Services : ManagerSystemComponent {
  void DeclareManagers() override {
    Register<Clockwork, Counter>(std::string("first"));
    // Counter is already taken by the first registration, which wins; the test hears "first" and
    // never "second".
    Register<Clockwork, Counter>(std::string("second")).SetLazy(true);  // too late
    Register<Sleeper>().SetLazy(true);
  }
};

TEST(SdkTest, ServicesLiveWithTheirComponent) {
  auto* services = GameObject::Create("Services")->Add<Services>();
  const auto counter = Manager::Instance().Get<Counter>();
  ASSERT_TRUE(counter);
  World::Step(0.1f);
  EXPECT_EQ(counter->heard, "first pre init tick");
  // A lazy service doesn't exist until the first Get. The second Get has to return the same one,
  // so made stays at 1.
  EXPECT_FALSE(Manager::Instance().Has<Sleeper>());
  const auto sleeper = Manager::Instance().Get<Sleeper>();
  EXPECT_EQ(Manager::Instance().Get<Sleeper>(), sleeper);
  EXPECT_EQ(Sleeper::made, 1);
  // The shared pointer above keeps the counter itself alive, so its last word can still be read
  // after the manager has let go of it.
  Destroy(services->object);
  World::EndFrame();
  EXPECT_EQ(counter->heard, "first pre init tick gone");
  EXPECT_FALSE(Manager::Instance().Get<Counter>());
  World::Clear();
}

TEST(SdkTest, EventsReachEachHandlerOfTheirTypeOnce) {
  GameEvent::GameEventManager bus;
  std::string heard;
  const auto make = [&](char name) {
    return std::make_shared<const std::function<void(const int&)>>(
        [&heard, name](const int&) { heard += name; });
  };
  const auto first = make('a'), second = make('b');
  // Registering the first handler again doesn't double it but moves it behind the second. Handlers
  // run in order, hence "ba" and not "ab" or "aba".
  for (const auto& handler : {first, second, first}) bus.RegisterEvent<int>(handler);
  bus.Fire(5);
  EXPECT_EQ(heard, "ba");
  // An event of another type, so no handler for int hears it.
  bus.Fire(std::string("5"));
  bus.UnregisterEvent<int>(second);
  bus.Fire(5);
  EXPECT_EQ(heard, "baa");
}

TEST(SdkTest, WhatOneNetworkDeclinesTheOtherShows) {
  using namespace Ads;
  auto own = std::make_shared<MockUpAdvertisementService>();
  auto other = std::make_shared<MockUpAdvertisementService>();
  CombinedAdvertisementsService both(own, other);
  std::string answers;
  const auto show = [&](AdType type) {
    answers.clear();
    both.Show(type, [&](bool success, bool, AdType) { answers += success ? "shown " : "none "; });
    return answers;
  };
  EXPECT_EQ(show(AdType::Interstitial), "none ");
  // An empty place registers nothing, so the request is still declined.
  both.Register(AdType::Interstitial, "");
  EXPECT_EQ(show(AdType::Interstitial), "none ") << "there is no place for it";
  both.Register(AdType::Interstitial, "a");
  EXPECT_EQ(show(AdType::Interstitial), "shown ");
}

class AnalyticsTest : public testing::Test {
 protected:
  struct Client : Analytics::OrvelleAnalyticsManager {
    explicit Client(const std::string& url)
        : OrvelleAnalyticsManager(std::make_shared<UserId::UserInformation>("", "device")) {
      SetConfig({.URL = url, .APIKey = "k"});
    }
  };
  AnalyticsTest() {
    char name[] = "/tmp/analytics-XXXXXX";
    folder = mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
  }
  ~AnalyticsTest() override {
    World::Clear();
    Settings::Close();
    std::filesystem::remove_all(folder);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      Http::PollUntilIdle(0.05);
      World::Step(0.1f);
      World::EndFrame();
    }
  }
  std::string folder;
};

TEST_F(AnalyticsTest, WaitsForTheServiceAcrossARestart) {
  using namespace Analytics;
  LocalServer server;
  const int port = server.Start({0, folder + "/server", ""});
  const std::string url = server.Url() + "gravenmire/events";
  server.Stop();
  {
    Client client(url);
    // The file is there before Initialize and before a single frame.
    EXPECT_TRUE(Files::Exists(OrvelleAnalyticsManager::kBackupFile)) << "a stop now loses nothing";
    client.Initialize();
    client.LogEvent("level_start", {{{"level", 3}, {"share", 0.1234565}, {"by", "Ann"}}});
    Frames(5);
    EXPECT_EQ(client.Waiting(), 3u);  // registered, session_start, level_start
  }
  // The JSON starts after the first three bytes of the file.
  const auto kept = JsonValue::Parse(Files::Read(OrvelleAnalyticsManager::kBackupFile)->substr(3));
  ASSERT_EQ(kept.Size(), 3u);
  EXPECT_EQ(kept[0]["EventData"]["ev_name"].Text(), "registered");
  EXPECT_EQ(kept[2]["Index"].Int(), 3);
  // Numbers and texts have a field each, and the other one is null. The share is cut to six
  // decimals: 0.1234565 becomes 0.123456.
  EXPECT_EQ(kept[2]["EventData"].Write(),
            R"({"ev_name":"level_start","user_id":null,"p_user_id":"device","params":[)"
            R"({"key":"level","string_value":null,"numeric_value":3.0},)"
            R"({"key":"share","string_value":null,"numeric_value":0.123456},)"
            R"({"key":"by","string_value":"Ann","numeric_value":null}]})");

  {  // Somebody else answers there: 404 is no reason to forget them.
    // Takes over the port of the stopped server, so the address answers but the path is unknown
    // there. The client has read the three events from the file and must keep them.
    LocalServer other;
    other.Start({port, folder + "/other", ""});
    Client client(other.Url() + "nowhere");
    Frames(3);
    EXPECT_EQ(client.Waiting(), 3u);
  }
  Client client(url);
  server.Start({port, folder + "/server", ""});
  // Up to 20 seconds of game time, since the client chooses when to try again.
  for (int i = 0; i < 200 && client.Waiting() > 0; ++i) Frames(1);
  EXPECT_EQ(client.Waiting(), 0u);
}

}  // namespace
