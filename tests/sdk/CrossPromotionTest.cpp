// The maker's advertisements, against the built-in service and what the bake drew.
#include <gtest/gtest.h>
#include <httplib.h>
#include <stdlib.h>

#include <filesystem>
#include <thread>

#include "engine/engine.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/ui/ui.h"
#include "localserver/LocalServer.h"
#include "sdk/CrossPromotionController.h"
#include "sdk/CrossPromotionFullScreenUI.h"
#include "sdk/CrossPromotionSdk.h"
#include "sdk/Host.h"
#include "sdk/OrvelleCrossPromotionAdvertisementsService.h"

namespace {

using namespace Orvelle::CrossPromotion;

// Runs the client against a local server and writes the events it raises into one text, so that a
// test can compare both what happened and in which order. Requests and game time move on only in
// Frames.
class CrossPromotionTest : public testing::Test {
 protected:
  CrossPromotionTest() {
    char name[] = "/tmp/promotions-XXXXXX";
    folder = mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
    for (const AdType type : {AdType::Banner, AdType::Interstitial, AdType::Reward}) {
      auto& events = callbacks.Of(type);
      const std::string kind(EnumName(type));
      // Makes a handler that accepts whatever arguments its event passes. The text is captured by
      // value because the handler is called long after this loop is over.
      const auto hear = [this, kind](const std::string& what) {
        return [this, text = kind + " " + what + "\n"](const auto&...) { heard += text; };
      };
      events.OnLoaded.Add(hear("loaded"));
      events.OnLoadFailed.Add([this, kind](const AdError& error) {
        heard += kind + " failed: " + std::string(EnumName(error.ErrorType)) + "\n";
      });
      events.OnDisplayFinished.Add(hear("finished"));
      events.OnDisplayClosed.Add(hear("closed"));
      events.OnFallback.Add(hear("fallback"));
    }
  }
  ~CrossPromotionTest() override {
    client.reset();
    World::Clear();
    // Gives requests still under way up to a second to end before the folder is removed.
    Http::PollUntilIdle(1);
    Settings::Close();
    std::filesystem::remove_all(folder);
  }

  // Port 0 picks a free one. The port is returned so that a test can stop the server and bring it
  // back at the same address.
  int StartServer(int port = 0) {
    port = server.Start({port, folder + "/server", Files::FindAboveProgram("build/baked")});
    Orvelle::Host::Server = "http://127.0.0.1:" + std::to_string(port);
    return port;
  }
  // Replaces the former client, if there is one. The frame at the end lets the answer to
  // Initialize arrive, so IsInitialized can be asked right after.
  void Connect(const std::string& url) {
    client = std::make_unique<CrossPromotionController>(
        url, "key", std::make_shared<Orvelle::UserId::UserInformation>("user"), callbacks);
    client->Initialize();
    Frames(1);
  }
  // Lets the requests under way finish before each step, so a count of frames means steps of the
  // game and not of waiting. Ten frames of the default length are one second.
  static void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) {
      Http::PollUntilIdle(5);
      World::Step(seconds);
      World::EndFrame();
    }
  }
  // Takes the text and leaves it empty, so each check sees only what happened since the last one.
  std::string Heard() { return std::exchange(heard, {}); }

  std::string folder, heard;
  LocalServer server;
  CrossPromotionCallbacks callbacks;
  std::unique_ptr<CrossPromotionController> client;
};

TEST_F(CrossPromotionTest, ABannerIsLoadedShownAndFollowedByTheNext) {
  StartServer();
  Connect(server.Url() + "v1");
  ASSERT_TRUE(client->IsInitialized());
  client->Load(AdType::Banner);
  client->Load(AdType::Banner);  // one is under way
  Frames(2);
  EXPECT_EQ(Heard(), "Banner loaded\n");
  client->Show(AdType::Banner);
  // A second Show while the banner is up must not raise another event.
  client->Show(AdType::Banner);
  EXPECT_TRUE(client->IsShowing(AdType::Banner));
  EXPECT_EQ(Heard(), "Banner finished\n");
  client->Close(AdType::Banner);
  // Nobody calls Load here: closing a banner sends for the next one by itself.
  Frames(3);
  EXPECT_FALSE(client->IsShowing(AdType::Banner));
  EXPECT_EQ(Heard(), "Banner closed\nBanner loaded\n");
}

TEST_F(CrossPromotionTest, AFullScreenCanBeLeftOnceItMayBeSkippedOrHasEnded) {
  StartServer();
  Connect(server.Url() + "v1");
  for (const AdType type : {AdType::Interstitial, AdType::Reward}) {
    client->Load(type);
    Frames(2);
    client->Show(type);
    EXPECT_EQ(Heard(), std::string(EnumName(type)) + " loaded\n");
    auto* pop = World::FindAll<CrossPromotionFullScreenUI>().at(0);
    // Two seconds in, Hide has to be ignored. The next 40 frames make it six seconds, when an
    // interstitial may be left but a reward may not.
    Frames(20);
    pop->Hide();  // too early
    EXPECT_FALSE(pop->closeObject->ActiveSelf());
    Frames(40);
    pop->Hide();
    if (type == AdType::Reward) {
      EXPECT_EQ(Heard(), "") << "a reward has to be earned";
      // Ten more seconds, after which the reward has ended by itself.
      Frames(100);
    }
    EXPECT_EQ(Heard(), std::string(EnumName(type)) + " finished\n");
    EXPECT_TRUE(pop->closeObject->ActiveSelf());
    // The Hide before only brought the advertisement to its finish; this one closes it, and the
    // next is loaded.
    pop->Hide();
    Frames(5);
    EXPECT_FALSE(client->IsShowing(type));
    EXPECT_EQ(Heard(), std::string(EnumName(type)) + " closed\n" + std::string(EnumName(type)) +
                           " loaded\n");
  }
}

TEST_F(CrossPromotionTest, WithoutTheServiceNothingIsShownAndItIsAskedAgain) {
  // Started only to learn a port and an address, then stopped, so that nobody listens there when
  // the client connects.
  const int port = StartServer();
  const std::string url = server.Url() + "v1";
  server.Stop();
  int failures = 0;
  callbacks.OnInitializeFailed.Add([&](const AdError&) { ++failures; });
  Connect(url);
  client->Load(AdType::Banner);
  Frames(1);
  // Nothing was loaded, so Show raises the fallback event instead of failing silently.
  client->Show(AdType::Banner);
  EXPECT_EQ(failures, 1);
  EXPECT_EQ(Heard(), "Banner failed: NetworkError\nBanner fallback\n");
  StartServer(port);
  // The same client is used again: neither the failed start nor the failed load may keep it from
  // trying once more.
  client->Initialize();
  client->Load(AdType::Banner);
  Frames(2);
  client->Show(AdType::Banner);
  EXPECT_EQ(Heard(), "Banner loaded\nBanner finished\n");
}

// Whatever a service answers, the client says what is wrong and can go on.
TEST_F(CrossPromotionTest, OddAnswersAreFailures) {
  httplib::Server odd;
  odd.set_keep_alive_max_count(1);  // or the stop waits for the client
  std::string reply, session = "[]";
  odd.Get("/session", [&](const httplib::Request&, httplib::Response& response) {
    response.set_content(session, "application/json");
  });
  odd.Get("/request", [&](const httplib::Request&, httplib::Response& response) {
    response.set_content(reply, "application/json");
  });
  // Must be registered last, because httplib takes the first handler that matches. It answers each
  // picture or film with bytes that are neither.
  odd.Get("/.*", [](const httplib::Request&, httplib::Response& response) {
    response.set_content("no picture", "image/png");
  });
  // Bound before the thread starts, so the port is known when the address is put together.
  const std::string url = "http://127.0.0.1:" + std::to_string(odd.bind_to_any_port("127.0.0.1"));
  std::thread thread([&] { odd.listen_after_bind(); });
  Connect(url);
  // The session was a list, which doesn't count as an answer; an empty object is enough for the
  // next client.
  EXPECT_FALSE(client->IsInitialized());
  session = "{}";
  Connect(url);
  EXPECT_TRUE(client->IsInitialized());

  // Writes one slot of a reply. The placement is always "banner", so an advertisement put under
  // "reward" contradicts its slot.
  const auto ad = [&](const std::string& slot, const std::string& kind, const std::string& file) {
    return "\"" + slot + R"(":{"ad_id":1,"placement_type":"banner","resource_type":")" + kind +
           R"(","resource_url":")" + url + "/" + file + "\"}";
  };
  // From nothing at all, through broken or incomplete JSON, to a well-formed reply whose resource
  // is of an unknown kind, can't be read or, with "..", has no file name.
  const std::pair<std::string, std::string> cases[] = {
      {"", "NetworkResultEmpty"},
      {"{\"data\":", "NetworkResultException"},
      {"{}", "NoAdData"},
      {R"({"data":{"banner":{"ad_id":1,"placement_type":"banner"}}})", "NoAdData"},
      {"{\"data\":{" + ad("banner", "image", "a.png") + "," + ad("reward", "image", "b.png") + "}}",
       "NetworkResultException"},
      {"{\"data\":{" + ad("banner", "gif", "a.gif") + "}}", "NotSupportResource"},
      {"{\"data\":{" + ad("banner", "image", "a.png") + "}}", "NoAdResource"},
      {"{\"data\":{" + ad("banner", "video", "a.ogv") + "}}", "NoAdResource"},
      {"{\"data\":{" + ad("banner", "image", "..") + "}}", "NoAdResource"},
  };
  for (const auto& [text, error] : cases) {
    reply = text;
    // One client takes all the cases in turn, so a failure that left it stuck in loading would
    // show in the next case.
    client->Load(AdType::Banner);
    Frames(2);
    EXPECT_EQ(Heard(), "Banner failed: " + error + "\n") << text;
    EXPECT_FALSE(client->IsLoaded(AdType::Banner));
  }
  // The client goes before its server, and the thread is joined after the stop, since destroying a
  // joinable std::thread ends the program.
  client.reset();
  odd.stop();
  thread.join();
}

// The program's own client, as a network: every Show is answered once, and a service that was away
// for a while is asked again.
TEST_F(CrossPromotionTest, ANetworkAnswersEachShowOnce) {
  using Orvelle::Ads::AdType;
  using Orvelle::Ads::OrvelleCrossPromotionAdvertisementsService;
  OrvelleCrossPromotionAdvertisementsService ads("key", false);
  std::string answers;
  // Collects each answer as a piece that ends with a semicolon, so a second answer to the same
  // Show would be seen. Success and canceled together give "shown closed;".
  const auto show = [&](AdType type) {
    ads.Show(
        type,
        [&](bool success, bool canceled, AdType) {
          answers += std::string(success ? "shown" : "none") + (canceled ? " closed;" : ";");
        },
        [&] { answers += "fallback;"; });
  };
  // Before Initialize there is nothing to show, and the fallback comes within the call, without a
  // frame.
  show(AdType::Interstitial);
  EXPECT_EQ(std::exchange(answers, {}), "fallback;");

  const int port = StartServer();
  Orvelle::Host::Server = server.Url().substr(0, server.Url().size() - 1);
  server.Stop();
  ads.Initialize();
  ads.Register(AdType::Interstitial);  // loads by itself
  ads.Register(AdType::Reward);
  // Six seconds in which the attempts to reach the stopped server fail.
  Frames(60);
  EXPECT_FALSE(ads.IsAvailable());
  StartServer(port);
  ads.Initialize();
  ads.LoadAd(AdType::Interstitial);
  Frames(3);
  EXPECT_TRUE(ads.IsAdReady(AdType::Interstitial));
  EXPECT_FALSE(ads.IsAdReady(AdType::Reward));
  // Only the interstitial was asked for again, so the reward falls back. That Show also sends for
  // one, which the cases below need.
  show(AdType::Reward);
  EXPECT_EQ(std::exchange(answers, {}), "fallback;");
  Frames(3);  // it was sent for

  // An interstitial counts as shown even if it is closed after a second. A reward closed that
  // early gives "none"; left to run for 40 seconds it gives "shown" and isn't canceled.
  const struct {
    AdType type;
    float seconds;
    const char* answers;
  } cases[] = {{AdType::Interstitial, 1, "shown closed;"},
               {AdType::Reward, 1, "none closed;"},
               {AdType::Reward, 40, "shown;"}};
  for (const auto& c : cases) {
    ASSERT_TRUE(ads.IsAdReady(c.type));
    show(c.type);
    Frames(int(c.seconds * 10));
    ads.CloseAds(c.type);
    // Time for the close to be answered and the next advertisement to load, which the following
    // case expects to be ready.
    Frames(5);
    EXPECT_EQ(std::exchange(answers, {}), c.answers);
  }
}

}  // namespace
