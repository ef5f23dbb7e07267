// The player's store against the real server on this machine.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <stdlib.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "../../data/TestStores.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "localserver/LocalServer.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "network/records/MailRecords.h"

// The child game gets this environment, which is how the SAVING_FOLDER set with setenv reaches it.
extern char** environ;

namespace {

class SavingTest : public testing::Test {
 protected:
  SavingTest() {
    char name[] = "/tmp/saving-XXXXXX";
    const char* given = getenv("SAVING_FOLDER");
    // A given folder belongs to the test that started this process and already holds a save.
    // Otherwise mkdtemp makes a new one and writes its final name into the array.
    folder = given ? given : mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
    StartServer();
  }
  ~SavingTest() override {
    // The stores go before the world they were used with, and the folder goes last, after the
    // server that keeps its data there has stopped. A game ended by SIGKILL never gets here, so
    // its folder is still there for the next round.
    stores.reset();
    World::Clear();
    server.Stop();
    Settings::Close();
    std::filesystem::remove_all(folder);
  }

  // Turns network and world together until done, for at most 30 real seconds. The frame is the
  // game time of one turn; a tiny one lets answers in while the game's timers hardly move. The
  // ASSERT leaves only this function, so the caller goes on after a timeout.
  void Finish(const std::function<bool()>& done, float frame = 0.1f) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!done() && std::chrono::steady_clock::now() < end) {
      Http::PollUntilIdle(0.01);
      World::Step(frame);
      World::EndFrame();
    }
    ASSERT_TRUE(done()) << "no answer";
  }
  // A start of the game: new managers, login, the save game installed.
  void Login() {
    stores.reset();
    World::Clear();
    network = GameObject::Create("Network")->Add<NetworkManager>();
    stores = std::make_unique<TestStores>(R"({"Quest":[{"id":1,"value":5}],"Mastery":[{"id":10101}],
        "Heroes":[{"id":30001}],"EquipmentNew":[{"id":13003,"type":"WEAPON","grade":1}]})");
    // Each request starts in the answer to the one before: account, server, then save game. It is
    // the same guest every time, so a second Login reads what the first one saved.
    network->AuthLogin("guest", "guest", [&](NetworkState, auto) {
      network->SelectServer(network->baseUid, 1, [&](NetworkState, auto) {
        network->LobbyInfo([&](NetworkState state, std::shared_ptr<LobbyInfo> lobby) {
          ASSERT_EQ(state, NetworkState::NORMAL);
          stores->data->SetServerData(lobby);
        });
      });
    });
    Finish([&] { return stores->data->IsDataLoaded(); });
  }
  std::function<void(bool)> Note() {
    return [this](bool saved) { answers.push_back(saved); };
  }
  const std::vector<std::shared_ptr<PostBoxData>>& Mails() {
    // Emptied first, or Finish would be content with an older answer. The list that is returned
    // lives in box, so the next call replaces it.
    box = nullptr;
    network->GetPostBox([&](NetworkState, auto found) { box = found; });
    Finish([&] { return box != nullptr; });
    return box->list;
  }
  // Leaves one mail waiting and box filled, which the claims below need for box->list[0].
  void GetMail() {
    bool done = false;
    network->UseCoupon("GRAVENMIRE", [&](NetworkState, bool) { done = true; });
    Finish([&] { return done; });
    ASSERT_EQ(Mails().size(), 1u);
  }
  void StartServer() {
    // Port 0 lets the system choose, so a restart may come up elsewhere and the host is set anew.
    // The folder stays the same, and with it what was stored.
    server.Start({0, folder, ""});
    NetworkManager::host = server.Url();
  }

  std::string folder;
  LocalServer server;
  NetworkManager* network = nullptr;
  std::unique_ptr<TestStores> stores;
  std::vector<bool> answers;
  std::shared_ptr<PostBoxInfo> box;
};

TEST_F(SavingTest, WhatWasSavedIsThereAtTheNextLogin) {
  Login();
  DataManager* data = stores->data;
  data->AddCoin(BigInteger("98765432109876543210"), CurrencyLocation::MAIL, true);
  data->hero->atkLvSeq = 12;
  data->quests[0]->cur = 3;
  data->heroes[0]->exp = 8;
  data->AddPurchaseRecord("gm_jewel_1");
  data->SaveData(DataType::ALL, Note());
  data->SaveData(DataType::ALL, Note());  // the same again
  Finish([&] { return answers.size() == 2; });
  EXPECT_THAT(answers, testing::ElementsAre(true, true));
  data->SaveData(DataType::ALL, Note());
  // There is no Finish before this line: with nothing changed since the last confirmed save, the
  // answer has to come within the call.
  EXPECT_EQ(answers.size(), 3u) << "known to be saved";
  // Written out now because Login destroys these stores. The pointer data is stale after it and is
  // fetched again.
  const std::string user = ToJson(data->user), time = ToJson(data->time), hero = ToJson(data->hero),
                    items = ToJson(data->equipments), quests = ToJson(data->quests),
                    companions = ToJson(data->heroes), bought = ToJson(data->purchases);

  Login();
  data = stores->data;
  EXPECT_EQ(ToJson(data->user), user);
  EXPECT_EQ(ToJson(data->time), time);
  EXPECT_EQ(ToJson(data->hero), hero);
  EXPECT_EQ(ToJson(data->equipments), items);
  EXPECT_EQ(ToJson(data->quests), quests);
  EXPECT_EQ(ToJson(data->heroes), companions);
  EXPECT_EQ(ToJson(data->purchases), bought);
}

// What is put aside to try out the balance must never reach the save game.
TEST_F(SavingTest, LevelsPutAsideAreNotSaved) {
  Login();
  int restarts = 0;
  stores->data->RolledBack.Add([&] { ++restarts; });
  stores->data->hero->atkLvSeq = 12;
  stores->data->SaveData(DataType::ALL, Note());
  // Each call switches: the first puts 12 aside and leaves 1, the second brings 12 back, the third
  // puts it aside again. RolledBack is raised both times that are counted.
  stores->data->RollBackGoldStat();
  EXPECT_EQ(stores->data->hero->atkLvSeq, 1);
  // Asked for while the hero stands at level 1. If the live value were written, the next login
  // could find 1 instead of 12.
  stores->data->SaveData(DataType::ALL, Note());
  Finish([&] { return answers.size() == 2; });
  stores->data->RollBackGoldStat();
  EXPECT_EQ(stores->data->hero->atkLvSeq, 12);
  EXPECT_EQ(restarts, 2);
  stores->data->RollBackGoldStat();

  Login();
  EXPECT_EQ(stores->data->hero->atkLvSeq, 12);
}

TEST_F(SavingTest, WhoSavesNothingIsAnsweredToo) {
  Login();
  stores->data->SaveTogether([&] { stores->data->SaveData({}, Note()); });
  Finish([&] { return answers.size() == 1; });
  EXPECT_TRUE(answers[0]);
}

TEST_F(SavingTest, ServerThatComesBackGetsTheLatestState) {
  Login();
  bool settled = false;
  stores->data->SaveData(DataType::ALL, [&](bool saved) { settled = saved; });
  Finish([&] { return settled; });
  Http::FakeReachable(true);
  server.Stop();
  stores->data->user->jewel = 10;
  stores->data->SaveData(DataType::User, Note());
  // Two seconds of game time, turned by hand because no answer may come yet and Finish would fail
  // without one.
  for (int i = 0; i < 20; ++i) {
    Http::PollUntilIdle(0.01);
    World::Step(0.1f);
    World::EndFrame();
  }
  EXPECT_TRUE(answers.empty());
  // Changed while the save asked for at 10 is still waiting. No second SaveData is made, so a
  // single answer follows.
  stores->data->user->jewel = 20;
  StartServer();
  Finish([&] { return !answers.empty(); });
  EXPECT_THAT(answers, testing::ElementsAre(true));

  // One that stays away: the caller is told once, and the change travels with the next save.
  server.Stop();
  stores->data->user->jewel = 30;
  stores->data->SaveData(DataType::User, Note());
  Finish([&] { return answers.size() == 2; });
  EXPECT_FALSE(answers[1]);
  StartServer();
  // Asks for Time alone. The 30 jewels arrive only if the User change that failed is still
  // remembered as unsaved.
  stores->data->SaveData(DataType::Time, Note());
  Finish([&] { return answers.size() == 3; });
  EXPECT_TRUE(answers[2]);
  Http::FakeReachable(std::nullopt);
  Login();
  EXPECT_EQ(stores->data->Jewel(), 30);
}

// A save that fails waits for its next try; another may overtake it, and the game end before.
TEST_F(SavingTest, ClaimedGoodsAreNotHandedOutAgain) {
  Login();
  GetMail();
  Http::FakeReachable(true);
  // When this runs the claim has been answered, but the save it asks for meets a server that is
  // gone.
  network->GetPostBoxReward(box->list[0]->post_id, [&](NetworkState, auto) {
    stores->data->user->jewel = 1000;
    stores->data->SaveData(DataType::User);
    server.Stop();
  });
  Finish([&] { return stores->data->IsServerAway(); });
  StartServer();
  stores->data->SaveData(DataType::User, Note());
  Finish([&] { return answers.size() == 1; });
  Http::FakeReachable(std::nullopt);
  Login();
  EXPECT_EQ(stores->data->Jewel(), 1000);
  EXPECT_EQ(Mails().size(), 0u);
}

// The network goes down in the moment of a claim, while an earlier save waits for its next try.
// That one may be the last before the game ends.
TEST_F(SavingTest, ClaimedGoodsAreNotLostToAnEarlierSave) {
  Login();
  GetMail();
  Http::FakeReachable(true);
  server.Stop();
  stores->data->SaveData(DataType::Time, Note());
  Finish([&] { return stores->data->IsServerAway(); });
  StartServer();
  bool isClaimed = false;
  network->GetPostBoxReward(box->list[0]->post_id, [&](NetworkState, auto) {
    // The save of the claimed jewels starts without a network and has no callback. The test then
    // waits only for the answer to the earlier Time save and logs in, so the jewels must have
    // arrived by then.
    Http::FakeReachable(false);
    stores->data->user->jewel = 1000;
    stores->data->SaveData(DataType::User);
    isClaimed = true;
  });
  // A thousand turns of this length make only 0.1 seconds of game time.
  Finish([&] { return isClaimed; }, 0.0001f);  // before the next try
  Http::FakeReachable(true);
  Finish([&] { return !answers.empty(); });
  Http::FakeReachable(std::nullopt);
  Login();
  EXPECT_EQ(stores->data->Jewel(), 1000);
  EXPECT_EQ(Mails().size(), 0u);
}

TEST_F(SavingTest, AnotherDeviceEndsSavingHere) {
  Login();
  auto* other = GameObject::Create("Other")->Add<NetworkManager>();
  bool chosen = false;
  other->AuthLogin("guest", "guest", [&](NetworkState, auto) {
    other->SelectServer(0, 1, [&](NetworkState, auto) { chosen = true; });
  });
  Finish([&] { return chosen; });
  stores->data->user->jewel = 99;
  stores->data->SaveData(DataType::User, Note());
  Finish([&] { return !answers.empty(); });
  EXPECT_THAT(answers, testing::ElementsAre(false));

  // A login that the server no longer knows is no matter of waiting either.
  bool deleted = false;
  other->AccountDelete([&](NetworkState, bool done) { deleted = done; });
  Finish([&] { return deleted; });
  // A refused save has to be answered within five game seconds, instead of being tried again as
  // for a server that is away.
  const double asked = Clock::unscaledTime;
  stores->data->user->jewel = 100;
  stores->data->SaveData(DataType::User, Note());
  Finish([&] { return answers.size() == 2; });
  EXPECT_FALSE(answers[1]);
  EXPECT_LT(Clock::unscaledTime - asked, 5);
}

// Not a test: the game that the next one kills. It tells the number that it found, then each one
// that was saved.
TEST_F(SavingTest, DISABLED_PlayUntilKilled) {
  Login();
  DataManager* data = stores->data;
  std::ofstream told(folder + "/told", std::ios::app);
  // Jewels, quest and hero are always set to the same number and saved in one call, so a
  // difference here means that only part of a save arrived.
  const bool whole = data->quests[0]->cur == data->Jewel() && data->heroes[0]->exp == data->Jewel();
  told << (whole ? "found " : "half ") << data->Jewel() << std::endl;
  for (;;) {
    const int64_t number = ++data->user->jewel;
    data->quests[0]->cur = data->heroes[0]->exp = static_cast<int>(number);
    bool answered = false;
    data->SaveData(DataType::User | DataType::Quest | DataType::Heroes, [&](bool saved) {
      answered = true;
      // Written only after the server's answer, and std::endl flushes it, so a kill cannot take
      // back a number that was told.
      if (saved) told << "saved " << number << std::endl;
    });
    Finish([&] { return answered; });
  }
}

TEST_F(SavingTest, GameKilledAtAnyMomentKeepsWhatWasSaved) {
  server.Stop();
  std::filesystem::remove_all(folder + "/told");
  setenv("SAVING_FOLDER", folder.c_str(), 1);
  const char* arguments[] = {"game", "--gtest_filter=*PlayUntilKilled",
                             "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
  std::mt19937 random(11);
  auto lines = [&] {
    std::ifstream file(folder + "/told");
    std::vector<std::string> all;
    for (std::string line; std::getline(file, line);) all.push_back(line);
    return all;
  };
  size_t heard = 0;
  for (int round = 0; round < 15; ++round) {
    pid_t child = 0;
    // Runs this same program again as a process of its own, with the filter that picks the game
    // above.
    ASSERT_EQ(posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(arguments),
                          environ),
              0);
    // Waits up to 30 seconds for a new line. The first one is told after the login, so the kill
    // falls into the saving that follows, up to 150 milliseconds later.
    for (int i = 0; i < 3000 && lines().size() == heard; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::this_thread::sleep_for(std::chrono::microseconds(random() % 150000));
    kill(child, SIGKILL);
    // Waits until the child is really gone, so that no line is added after the count and two games
    // never share the folder.
    waitpid(child, nullptr, 0);
    ASSERT_GT(lines().size(), heard) << "the game didn't start";
    heard = lines().size();
  }
  unsetenv("SAVING_FOLDER");

  int64_t saved = 0, saves = 0;
  for (const std::string& line : lines()) {
    const int64_t number = std::stoll(line.substr(line.find(' ')));
    EXPECT_FALSE(line.starts_with("half")) << line;
    if (line.starts_with("found")) {
      // More than was told is fine: the kill may fall between the server's storing and the
      // telling. After "saved 41" the next game may find 42, but not 40.
      EXPECT_GE(number, saved);
    }
    saves += line.starts_with("saved");
    saved = number;
  }
  // More saves than rounds, or the kills would have proved little.
  EXPECT_GT(saves, 15);
}

}  // namespace
