// The client against the real server on this machine.
#include <gtest/gtest.h>
#include <httplib.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "data/spec/StringConst.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "localserver/LocalServer.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "network/records/LoginRecords.h"
#include "network/records/MailRecords.h"
#include "network/records/RaidRecords.h"
#include "network/records/RankingRecords.h"
#include "rules/store/DataManager.h"

namespace {

// Holds a client and a server in one process, with one temporary folder for the files of both. The
// client is a component in the World, so its answers need frames: tests start a request and let
// Finish run frames until a callback has set their flag.
class NetworkManagerTest : public testing::Test {
 protected:
  NetworkManagerTest() {
    char name[] = "/tmp/client-XXXXXX";
    folder = mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
    server.Start({0, folder, ""});
    // Start has to come first, since the address isn't known before. The host is static, so each
    // test sets it anew.
    NetworkManager::host = server.Url();
    network = GameObject::Create("Network")->Add<NetworkManager>();
  }
  // The client goes before the server it talks to, and the settings are closed before their folder
  // is removed. The clock's gap is static and would carry one test's shifted time into the next.
  ~NetworkManagerTest() override {
    World::Clear();
    server.Stop();
    Settings::Close();
    NetworkManager::gapSecond = 0;
    std::filesystem::remove_all(folder);
  }

  // Runs frames until the exchange has ended.
  void Finish(const bool& done) {
    // Real time, not game time, limits the wait. The flag is taken by reference, so the loop sees
    // it change when a callback runs inside the poll or the step.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!done && std::chrono::steady_clock::now() < end) {
      Http::PollUntilIdle(0.02);
      World::Step(0.02f);
      World::EndFrame();
    }
    ASSERT_TRUE(done) << "no answer";
  }
  void Login() {
    bool done = false;
    network->AuthLogin("guest", "guest", [&](NetworkState state, auto) {
      ASSERT_EQ(state, NetworkState::NORMAL);
      // Choosing a server needs the uid from the login, so it starts inside the login's callback.
      // The flag is set only if player info arrives; a refusal shows as "no answer" after 20
      // seconds.
      network->SelectServer(network->baseUid, 1,
                            [&](NetworkState, auto info) { done = info != nullptr; });
    });
    Finish(done);
  }
  SaveList Jewels(std::int64_t jewel) {
    auto user = std::make_shared<UserData>();
    user->jewel = jewel;
    // A one and 40 zeros, 41 digits, far beyond 64 bits. The lobby must give it back with the same
    // length.
    user->coinN = BigInteger("10000000000000000000000000000000000000000");
    return {
        std::make_shared<SaveDataRequest<std::shared_ptr<UserData>>>(network->uid, "user", user)};
  }

  std::string folder;
  LocalServer server;
  NetworkManager* network;
};

TEST_F(NetworkManagerTest, SavesInOrderAndReadsBack) {
  Login();
  EXPECT_GT(network->uid, 0);
  EXPECT_EQ(network->server, 1);

  std::vector<std::pair<NetworkState, int>> answers;
  bool done = false;
  const auto note = [&](NetworkState state, int code) { answers.push_back({state, code}); };
  network->SaveDataAll(Jewels(1), note);
  network->SaveDataAll(Jewels(2), note);
  network->SaveDataAll(Jewels(2), [&](NetworkState state, int code) {  // waits for the one before
    note(state, code);
    done = true;
  });
  // None of the three has been answered inside its call, though the third has the same content as
  // the second: that one isn't yet known to be saved.
  EXPECT_TRUE(answers.empty());
  Finish(done);
  const std::pair saved(NetworkState::NORMAL, 200);
  EXPECT_EQ(answers, (std::vector{saved, saved, saved}));
  // The same content once more, but now it is known to be saved. The answer comes inside the call,
  // without a frame, and has code 0 because no server was asked.
  network->SaveDataAll(Jewels(2), note);
  EXPECT_EQ(answers.back(), std::pair(NetworkState::DUPLICATED, 0));

  done = false;
  network->LobbyInfo([&](NetworkState, std::shared_ptr<LobbyInfo> lobby) {
    done = true;
    ASSERT_TRUE(lobby && lobby->UserData && lobby->UserData->user);
    EXPECT_EQ(lobby->UserData->user->jewel, 2);
    EXPECT_EQ(lobby->UserData->user->coinN.str().size(), 41u);
    // This category was never saved, so it comes back as null rather than as an empty object.
    EXPECT_FALSE(lobby->UserData->time);
  });
  Finish(done);
}

TEST_F(NetworkManagerTest, FailedSaveIsSentAgain) {
  Login();
  server.Stop();
  bool done = false;
  const auto expect = [&](NetworkState state, int code) {
    return [&done, state, code](NetworkState s, int c) {
      done = true;
      EXPECT_EQ(s, state);
      EXPECT_EQ(c, code);
    };
  };
  // The failed content must not be remembered as saved, or the same save below would be answered
  // as DUPLICATED.
  network->SaveDataAll(Jewels(1), expect(NetworkState::ERROR, 0));
  Finish(done);
  // The same folder, so the restarted server still accepts the client's login. The port may be
  // another, hence the new host.
  server.Start({0, folder, ""});
  NetworkManager::host = server.Url();
  done = false;
  network->SaveDataAll(Jewels(1), expect(NetworkState::NORMAL, 200));
  Finish(done);
  // Another login takes over: the code reaches the caller.
  auto* other = GameObject::Create("Other")->Add<NetworkManager>();
  done = false;
  other->AuthLogin("guest", "guest", [&](NetworkState, auto) {
    other->SelectServer(0, 1, [&](NetworkState, auto) { done = true; });
  });
  Finish(done);
  done = false;
  // The exchange itself worked, so the state is NORMAL and the refusal is in the code alone. A
  // caller has to look at both.
  network->SaveDataAll(Jewels(3), expect(NetworkState::NORMAL, Duplicated_Device_ID));
  Finish(done);
}

// All that a claim's callback saves goes out as one, with the receipt.
TEST_F(NetworkManagerTest, ClaimedGoodsAndTheirReceiptAreOneSave) {
  Login();
  auto* data = GameObject::Create("Data")->Add<DataManager>();
  data->user = std::make_shared<UserData>();
  data->time = std::make_shared<TimeData>();
  const auto wait = [&](auto ask) {
    bool done = false;
    // Takes whatever follows the state, so that one helper fits callbacks with different
    // arguments.
    ask([&](NetworkState state, auto&&...) {
      EXPECT_EQ(state, NetworkState::NORMAL);
      done = true;
    });
    Finish(done);
  };
  std::shared_ptr<PostBoxInfo> box;
  const auto look = [&] {
    bool done = false;
    network->GetPostBox([&](NetworkState, auto found) {
      box = found;
      done = true;
    });
    Finish(done);
    // 99 stands for no answer, so a failed request can't pass for the empty box expected at the
    // end.
    return box ? box->list.size() : 99;
  };
  wait([&](auto done) { network->UseCoupon("GRAVENMIRE", done); });
  ASSERT_EQ(look(), 1u);

  int saved = 0;
  bool paid = false;
  const auto claim = [&] {
    network->GetPostBoxReward(box->list[0]->post_id, [&](NetworkState state, auto) {
      ASSERT_EQ(state, NetworkState::NORMAL);
      data->user->jewel += 1000;
      data->SaveData(DataType::User, [&](bool ok) { saved += ok; });
      // Inside the callback a save is only noted. Sending starts after the callback has returned,
      // when both categories and the receipt can go together; sent at once, the jewels could be
      // stored without the receipt.
      EXPECT_FALSE(network->IsSaving()) << "half of it would go out";
      data->SaveData(DataType::Time, [&](bool ok) { saved += ok; });
      paid = true;
    });
    paid = false;
    Finish(paid);
  };
  claim();
  // The callback is over, so the joint save must be under way by now.
  EXPECT_TRUE(network->IsSaving());
  const auto done = [&] { return saved == 2; };
  // At most 500 turns of about 20 ms, some ten seconds.
  for (int i = 0; i < 500 && !done(); ++i) {
    Http::PollUntilIdle(0.02);
    World::Step(0.02f);
  }
  EXPECT_TRUE(done());
  std::int64_t jewel = 0;
  // A new login and a lobby request read what the server has stored, not what the client still
  // holds: the 1000 jewels are there and the mail is gone, so it can't be claimed twice.
  Login();
  wait([&](auto answer) {
    network->LobbyInfo([&, answer](NetworkState state, std::shared_ptr<LobbyInfo> lobby) {
      jewel = lobby->UserData->user->jewel;
      answer(state);
    });
  });
  EXPECT_EQ(jewel, 1000);
  EXPECT_EQ(look(), 0u);
}

// A machine that wakes up has its network a moment later; new days and weeks don't wait for it.
TEST_F(NetworkManagerTest, NothingWaitsForAClockThatCantBeAsked) {
  GameObject::Create("Data")->Add<DataManager>()->isDataLoaded = true;
  // Set as if a refresh were under way. Coming back from a pause without a network must clear it,
  // or whatever waits for the clock would wait on. The empty value then lifts the pretence for the
  // tests that follow.
  network->isTimeRefreshing = true;
  Http::FakeReachable(false);
  network->OnPause(false);
  Http::FakeReachable({});
  EXPECT_FALSE(network->IsTimeRefreshing());
}

TEST_F(NetworkManagerTest, PagesThatButtonsOpenAreThere) {
  for (const char* page :
       {StringConst::MARKET_URL, StringConst::OFFICIAL_FB_URL, StringConst::OFFICIAL_CAFE_URL,
        StringConst::OFFICIAL_DISCORD_URL, StringConst::TERMS_OF_SERVICE_URL,
        StringConst::PRIVACY_POLICY, StringConst::DELETE_ACCOUNT_URL}) {
    HttpReply reply;
    // The constants are paths behind the server's address. The heading is checked too, as a good
    // status alone could come with an empty page.
    Http::Get(server.Url() + page, [&](const HttpReply& r) { reply = r; });
    Http::PollUntilIdle(10);
    EXPECT_TRUE(reply.Ok()) << page;
    EXPECT_NE(reply.body.find("<h1>"), reply.body.npos) << page;
  }
}

TEST_F(NetworkManagerTest, RivalsAreWholePlayers) {
  Login();
  bool done = false;
  network->GetPvpMatch("PVP", [&](NetworkState, std::shared_ptr<PvpMatchData> match) {
    ASSERT_TRUE(match && match->match1);
    // The rival's uid is a full player's: the same request that loads any remote hero must find
    // it, under the name that the match showed. The inner callback holds on to the match, which it
    // still reads when its answer comes.
    network->LoadRemoteHeroData(match->match1->uid, [&, match](NetworkState state, auto reply) {
      done = true;
      ASSERT_EQ(state, NetworkState::NORMAL);
      const auto& hero = reply->data->data;
      EXPECT_GT(hero->hp, 0);
      EXPECT_EQ(hero->nick, match->match1->nickName);
      EXPECT_TRUE(hero->msst);
    });
  });
  Finish(done);
}

TEST_F(NetworkManagerTest, RefusalKeepsItsListAndCodesComeFromTheirOwnService) {
  // Plays two parts: the service for codes, found through PROMOTION_URL, and later the game
  // server, once the host points to it.
  httplib::Server other;
  other.Post("/codes/promotion/get", [](const httplib::Request&, httplib::Response& reply) {
    reply.set_content(R"({"code":200,"data":{"code":"ABC"}})", "application/json");
  });
  other.Post(".*/raid/list", [](const httplib::Request&, httplib::Response& reply) {
    // The code is 500 though the HTTP status is 200, and a list comes with it. The client has to
    // report ERROR and still hand the list over.
    reply.set_content(R"({"code":500,"data":{"raid_list":[{}]}})", "application/json");
  });
  const std::string url = "http://127.0.0.1:" + std::to_string(other.bind_to_any_port("127.0.0.1"));
  std::thread thread([&] { other.listen_after_bind(); });
  setenv("PROMOTION_URL", (url + "/codes/").c_str(), 1);

  std::string code;
  // The host is still the fixture's server here, so "ABC" can have come only from the address in
  // the variable.
  network->GetCrossPromotionCode("game", [&](NetworkState, auto reply) {
    if (reply && reply->data) code = reply->data->code;
  });
  Http::PollUntilIdle(10);
  World::Step(0.02f);
  NetworkManager::host = url;
  bool done = false;
  network->GetRaidList([&](NetworkState state, auto list) {
    done = true;
    EXPECT_EQ(state, NetworkState::ERROR);
    EXPECT_TRUE(list && list->raid_list.size() == 1);
  });
  Finish(done);
  EXPECT_EQ(code, "ABC");

  // The variable belongs to the whole process and would lead later tests to a server that is gone.
  unsetenv("PROMOTION_URL");
  other.stop();
  thread.join();
}

TEST_F(NetworkManagerTest, ClockFollowsTheServer) {
  const double year1 = NetworkManager::NowSeconds();
  // 62135596800 is the number of seconds from the start of year 1 to 1970: 719162 days of 86400.
  // One clock counts from each; the tolerance covers whole-second rounding and the moment between
  // the two calls.
  EXPECT_NEAR(year1 - double(NetworkManager::ServerNowSeconds().value), 62135596800.0, 1.1);
  const std::int64_t device = std::int64_t(Clock::Wall());
  // The server is one day ahead of the device, so the client's time must jump by 86400 seconds
  // while the device's clock stays as it is.
  NetworkManager::SetServerTime(device + 86400);
  EXPECT_NEAR(NetworkManager::NowSeconds() - year1, 86400, 2);
  // From midnight to midnight, so exactly one day at whatever hour the test runs.
  EXPECT_EQ(NetworkManager::Tommorrow() - NetworkManager::UtcNow().Date(), 86400);
}

}  // namespace
