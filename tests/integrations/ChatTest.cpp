// The chat manager against the chat of the real server.
#include <gtest/gtest.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>

#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "foundation/settings/Preference.h"
#include "integrations/PhotonChatManager.h"
#include "localserver/LocalServer.h"
#include "network/NetworkManager.h"
#include "network/records/ChatRecords.h"
#include "network/records/LoginRecords.h"
#include "rules/store/DataManager.h"

namespace {

// Sets up a running server on a folder of its own, a player who is logged in there, and the chat
// manager that listens for her. The order matters: the network manager needs the server's address,
// and the chat is created after the login and the user data. The tests read what was said from
// heard.
class ChatTest : public testing::Test {
 protected:
  ChatTest() {
    // A writable array and not a literal, because mkdtemp puts the real name in place of the X's.
    char name[] = "/tmp/chat-XXXXXX";
    folder = mkdtemp(name);
    Settings::Close();
    Files::SetDataFolder(folder);
    // The port is kept, so that a test can bring the server back at the same address.
    port = server.Start({0, folder, ""});
    NetworkManager::host = server.Url();
    network = GameObject::Create("Network")->Add<NetworkManager>();
    bool in = false;
    network->AuthLogin("guest", "guest", [&](NetworkState, auto) {
      // Choosing a server needs the baseUid, which is there once the login has answered; hence the
      // nesting. Both callbacks refer to locals, so the constructor waits for them before it goes
      // on.
      network->SelectServer(network->baseUid, 1, [&](NetworkState, auto) { in = true; });
    });
    EXPECT_TRUE(Until([&] { return in; }));
    auto* data = GameObject::Create("Data")->Add<DataManager>();
    data->user = std::make_shared<UserData>();
    data->user->nickName = "Ann";
    data->isDataLoaded = true;
    chat = GameObject::Create("Chat")->Add<PhotonChatManager>();
    chat->OnGetMessage.Add([this](PhotonChannel channel, const PhotonChatManager::Lines& lines) {
      if (channel != PhotonChannel::PUBLIC) return;
      // Built anew from the whole list each time. A line that leaves the list, as after a ban, so
      // leaves heard too.
      heard.clear();
      for (const auto& line : lines)
        if (line.message->uid > 1000)  // the others are invented, and talk as they like
          heard += line.message->nick + ":" + line.message->msg + " ";
    });
  }
  ~ChatTest() override {
    // The game objects go first, while the settings and the folder that they may use still exist.
    World::Clear();
    Settings::Close();
    std::filesystem::remove_all(folder);
  }

  // Steps network and world in turns until done holds, for at most 20 real seconds. World time is
  // separate from that: each turn moves it by 0.1, however long the turn took. Since done is asked
  // first, a condition that holds already costs no step.
  bool Until(const std::function<bool()>& done) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!done()) {
      if (std::chrono::steady_clock::now() > end) return false;
      Http::PollUntilIdle(0.02);
      World::Step(0.1f);
      World::EndFrame();
    }
    return true;
  }
  // Another player, who isn't polite.
  int Say(const std::string& text) {
    // Bob talks to the server by direct calls to Handle, so no second client is needed. Each call
    // fills this string anew.
    std::string reply;
    const auto ask = [&](const char* path, const std::string& token, const std::string& body) {
      server.Handle(path, token, body, reply);
      return JsonValue::Parse(reply)["data"];
    };
    const auto login = ask("auth/login/v2", "", R"({"auth_platform":"guest","d":"device-bob"})");
    // The login's token only serves to choose a server; the token from that answer is the one that
    // may publish.
    const auto bob = ask("auth/server", login["token"].Text(), R"({"server":1})");
    PhotonChatMessage message;
    message.subType = SubChatType::Message;
    message.lan = Language::EN;
    // An invented uid. The tests expect the line under the uid returned below, so the server must
    // put in the real one.
    message.uid = 1;
    message.msg = text;
    ask("chat/publish", bob["token"].Text(),
        JsonValue::Object().Set("channel", "PUBLIC_EN_S1").Set("message", ToJson(message)).Write());
    return bob["uid"].Int();
  }

  std::string folder, heard;
  LocalServer server;
  int port = 0;
  // Both are components of game objects in the world, so World::Clear disposes of them and not
  // this class.
  NetworkManager* network;
  PhotonChatManager* chat;
};

TEST_F(ChatTest, TalksHearsAndBans) {
  ASSERT_TRUE(Until([&] { return chat->IsConnected(); }));
  chat->SendPublicMessage("hi");
  const std::string own =
      "Hero" + std::to_string(network->uid) + ":hi ";  // as the server knows her
  EXPECT_TRUE(Until([&] { return heard == own; })) << heard;
  const int bob = Say("buy gold");
  EXPECT_TRUE(Until([&] { return heard == own + "Hero" + std::to_string(bob) + ":buy gold "; }))
      << heard;
  // Bob's earlier line must vanish as well, not just his next one: heard goes back to Ann's own
  // line.
  Preference::SavePreference(Pref::CHAT_BAN, std::vector<int>{bob}, 1);
  chat->UpdateBanList();
  Say("really");
  EXPECT_TRUE(Until([&] { return heard == own; })) << heard;
}

TEST_F(ChatTest, OneRefusedChannelLeavesTheOthers) {
  ASSERT_TRUE(Until([&] { return chat->IsConnected(); }));
  std::string answers;
  const auto note = [&](bool joined, const std::string& channel) {
    answers += channel + (joined ? " yes " : " no ");
  };
  // Shows that the public channel works before anything is refused.
  chat->SendPublicMessage("one");
  ASSERT_TRUE(Until([&] { return !heard.empty(); }));
  chat->JoinChannel("VIP_77", note);
  // Waiting for the first answer before asking again fixes the order in which the answers are
  // noted.
  ASSERT_TRUE(Until([&] { return !answers.empty(); }));
  chat->JoinVIPChannel(note);
  // A player gets the VIP channel that carries her own baseUid; the one with a strange number is
  // refused.
  const std::string wanted = "VIP_77 no VIP_" + std::to_string(network->baseUid) + " yes ";
  EXPECT_TRUE(Until([&] { return answers == wanted; })) << answers;
  chat->SendPublicMessage("two");
  EXPECT_TRUE(Until([&] { return heard.find("two") != heard.npos; })) << heard;
}

TEST_F(ChatTest, TooManyLinesAreRefused) {
  ASSERT_TRUE(Until([&] { return chat->IsConnected(); }));
  int refused = 0;
  // Twelve lines at once: ten pass, and the callback is called for the two that don't.
  for (int i = 0; i < 12; ++i) chat->SendPublicMessage("spam", [&] { ++refused; });
  EXPECT_TRUE(Until([&] { return refused == 2; })) << refused;
}

TEST_F(ChatTest, ComesBackAfterTheServer) {
  ASSERT_TRUE(Until([&] { return chat->IsConnected(); }));
  server.Stop();
  bool isRefused = false;  // who waits to join holds the screen
  chat->JoinVIPChannel([&](bool joined, const std::string&) { isRefused = !joined; });
  ASSERT_TRUE(Until([&] { return !chat->IsConnected(); }));
  // The join can't succeed any more, but it must still be answered, with false.
  EXPECT_TRUE(isRefused);
  // The same port and folder keep the address and the accounts valid. Nothing tells the chat to
  // connect again; it must do so by itself.
  server.Start({port, folder, ""});
  EXPECT_TRUE(Until([&] { return chat->IsConnected(); }));
  chat->SendPublicMessage("back");
  EXPECT_TRUE(Until([&] { return heard.find("back") != heard.npos; })) << heard;
}

}  // namespace
