/*
 * Gives each test a running server on a temporary folder and helpers that put requests straight
 * into its Handle method. Login takes the two steps a client takes and returns the token and uid
 * that the other helpers need. Ask wraps fields into a body and parses the answer, and SaveFields
 * builds the fields of a save. When the test ends, the server stops before its folder is removed.
 */
#pragma once

#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "localserver/Json.h"
#include "localserver/LocalServer.h"

// A server with a folder of its own, asked without the network.
class ServerTest : public testing::Test {
 protected:
  struct Reply {
    std::string text;
    localserver::Json json;  // points into text
    int code = 0;
    // Looks inside "data"; the code beside it is read by Ask.
    const localserver::Json& operator[](const char* key) const { return json["data"][key]; }
  };
  struct Player {
    std::string token;
    int uid = 0;
  };

  ServerTest() {
    char name[] = "/tmp/server-XXXXXX";
    folder = mkdtemp(name);
    server.Start({0, folder, ""});
  }
  ~ServerTest() override {
    server.Stop();
    std::filesystem::remove_all(folder);
  }

  std::shared_ptr<Reply> Ask(const std::string& path, const std::string& token,
                             const std::string& body) {
    // The reply is on the heap from the start because json points into text: moving a short string
    // would move its characters and leave json pointing at the old place.
    auto reply = std::make_shared<Reply>();
    server.Handle(path, token, body, reply->text);
    auto json = localserver::ParseJson(reply->text, 20);
    EXPECT_TRUE(json) << path << ": " << reply->text;
    if (json) reply->json = std::move(*json);
    reply->code = int(reply->json["code"].Int());
    return reply;
  }
  std::shared_ptr<Reply> Ask(const std::string& path, const Player& player,
                             const std::string& fields = "") {
    // The comma depends on the fields: uid 1001 alone gives {"uid":1001}, with fields
    // {"uid":1001,"seq":0}.
    return Ask(
        path, player.token,
        "{\"uid\":" + std::to_string(player.uid) + (fields.empty() ? "" : ",") + fields + "}");
  }

  Player Login(const std::string& device = "device-one", int number = 1) {
    const auto login =
        Ask("auth/login/v2", "",
            R"({"uid":0,"auth_id":"guest","auth_platform":"guest","d":")" + device + "\"}");
    // The first token serves just to choose a server; the answer to that carries the player's own
    // token and uid.
    const auto chosen =
        Ask("auth/server", (*login)["token"].text, "{\"server\":" + std::to_string(number) + "}");
    EXPECT_EQ(chosen->code, 200) << chosen->text;
    return {(*chosen)["token"].text, int((*chosen)["uid"].Int())};
  }
  static std::string SaveFields(const Player& player, const std::string& category,
                                const std::string& data, int seq = 0) {
    // No outer braces, because Ask puts the fields behind the uid.
    return "\"seq\":" + std::to_string(seq) +
           ",\"data_list\":[{\"uid\":" + std::to_string(player.uid) + ",\"category\":\"" +
           category + "\",\"data\":" + data + "}]";
  }

  std::string folder;
  LocalServer server;
};
