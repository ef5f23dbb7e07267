/*
 * Tests the accounts, save games, names, mail, purchases and clock of the local server through its
 * requests. Login gives a player with token and uid, SaveFields writes the fields of a save for
 * that player, and users/lobby tells what the server has kept. Many tests stop the server and
 * start it again on the same folder, so that only what reached the disk counts. Some change the
 * database or its copy by hand in between.
 */
#include <chrono>
#include <fstream>
#include <thread>

#include "ServerTest.h"
#include "engine/storage/Database.h"

namespace {

class AccountsTest : public ServerTest {};

TEST_F(AccountsTest, SaveComesBackByteForByte) {
  const Player player = Login();
  // A new account has the key with null in it.
  EXPECT_TRUE((*Ask("users/lobby", player))["UserData"]["user"].type ==
              localserver::Json::Type::Null);
  // Each part would change if the server parsed and rewrote the text: odd spaces, a number beyond
  // 64 bits, 20.0, an escaped letter, brackets inside a string and deep nesting.
  const std::string user =
      R"({ "coin" :10000000000000000000000000000000000000000 , "rate":20.0,"name":"\u00e9 \"x\" ]}", "deep":[[[[[{"a":[]}]]]]], "level":7})";
  ASSERT_EQ(Ask("users/data/save", player, SaveFields(player, "user", user))->code, 200);
  ASSERT_EQ(Ask("users/data/save", player, SaveFields(player, "runes", "[ ]"))->code, 200);

  // After the restart nothing can come from memory.
  server.Stop();
  server.Start({0, folder, ""});
  const auto lobby = Ask("users/lobby", Login());
  EXPECT_EQ((*lobby)["UserData"]["user"].raw, user);
  EXPECT_EQ((*lobby)["UserData"]["runes"].raw, "[ ]");
}

TEST_F(AccountsTest, OvertakenSaveChangesNothing) {
  const Player player = Login();
  ASSERT_EQ(Ask("users/data/save", player, SaveFields(player, "user", R"({"n":2})", 2))->code, 200);
  // The last argument orders the saves of a session. This one is older than what is stored, yet it
  // is answered with 200 too, so only the lobby shows that it was dropped.
  EXPECT_EQ(Ask("users/data/save", player, SaveFields(player, "user", R"({"n":1})", 1))->code, 200);
  EXPECT_EQ((*Ask("users/lobby", player))["UserData"]["user"].raw, R"({"n":2})");
  // A new session counts from the start again.
  const Player again = Login();
  // 1 is lower than the 2 of the earlier session, but counts as new in this one.
  ASSERT_EQ(Ask("users/data/save", again, SaveFields(again, "user", R"({"n":3})", 1))->code, 200);
  EXPECT_EQ((*Ask("users/lobby", again))["UserData"]["user"].raw, R"({"n":3})");
}

TEST_F(AccountsTest, RefusesWhoeverCantProveIt) {
  const Player ann = Login("device-ann"), bob = Login("device-bob");
  ASSERT_NE(ann.uid, bob.uid);
  const Player thief{bob.token, ann.uid};
  // 401 stands for a caller who isn't proven, 400 for a body that can't be taken and 404 for
  // something that doesn't exist. These bodies carry their own braces, while the requests made
  // with a Player pass bare fields.
  const struct {
    const char* path;
    std::string token, body;
    int code;
  } cases[] = {
      {"users/lobby", "", "{}", 401},
      {"users/lobby", "0123", "{}", 401},
      {"users/lobby", "' OR 1=1 --", "{}", 401},
      {"users/lobby", bob.token, "{\"uid\":" + std::to_string(ann.uid) + "}", 401},
      {"users/data/save", bob.token, "{" + SaveFields(ann, "user", "{}") + "}", 401},
      {"users/data/save", ann.token, "{" + SaveFields(ann, "x'); DROP TABLE saves;--", "{}") + "}",
       400},
      {"users/data/save", ann.token, "{" + SaveFields(ann, "user", "null") + "}", 400},
      {"users/data/save", ann.token,
       "{" + SaveFields(ann, "user", "[\"" + std::string(1 << 20, 'x') + "\"]") + "}", 400},
      {"auth/server", "", R"({"server":1})", 401},
      {"auth/server", ann.token, R"({"server":-4})", 404},
      {"auth/login/v2", "", R"({"auth_id":"guest","auth_platform":"guest"})", 400},
      {"users/nickname/save", ann.token, R"({"nickname":"a\u0000b"})", 400},
      {"../../etc/passwd", "", "{}", 404},
  };
  for (const auto& c : cases)
    EXPECT_EQ(Ask(c.path, c.token, c.body)->code, c.code) << c.path << c.body;

  // A social id is no proof either: the account stays with the device that made it.
  const std::string social = R"({"auth_id":"42","auth_platform":"facebook","d":"device-)";
  // The text above breaks off inside the device name, and each call completes it. So the same
  // social id comes from two devices, and only the first may have the account.
  EXPECT_EQ(Ask("auth/login/v2", "", social + "ann\"}")->code, 200);
  EXPECT_EQ(Ask("auth/login/v2", "", social + "bob\"}")->code, 401);
  // Neither login has ended the session that Ann's own device had before.
  EXPECT_EQ(Ask("users/lobby", ann)->code, 200);
}

TEST_F(AccountsTest, TheDiskIsKeptForThoseWhoPlay) {
  const Player ann = Login("device-ann");
  // About 614 thousand characters. One such save is accepted, but a second one under another key
  // is refused, so the limit holds for the player's saves together.
  const std::string most = "[\"" + std::string(600 << 10, 'x') + "\"]";
  EXPECT_EQ(Ask("users/data/save", ann, SaveFields(ann, "user", most))->code, 200);
  EXPECT_EQ(Ask("users/data/save", ann, SaveFields(ann, "hero", most))->code, 400);
  // The refusal leaves the account usable: a small save still fits.
  EXPECT_EQ(Ask("users/data/save", ann, SaveFields(ann, "hero", "{}"))->code, 200);

  // Asks for 2^60 bytes to stay free, more than the disk can offer, so the server takes it for
  // full. Known players still get in; a new device is told isFull and gets no account.
  server.Start({.dataFolder = folder, .keptFree = 1ull << 60});
  EXPECT_EQ(Login("device-ann").uid, ann.uid);
  const auto newcomer =
      Ask("auth/login/v2", "", R"({"auth_id":"guest","auth_platform":"guest","d":"device-bob"})");
  EXPECT_EQ((*newcomer)["isFull"].Int(), 1);
}

// Who stops at the terms is asked again.
TEST_F(AccountsTest, TermsStandUntilAServerIsChosen) {
  // Goes only as far as the first step of a login and chooses no server.
  const auto agrees = [&] {
    const auto login =
        Ask("auth/login/v2", "", R"({"auth_id":"guest","auth_platform":"guest","d":"device-ann"})");
    return (*login)["isTermsAgree"].Int();
  };
  EXPECT_EQ(agrees(), 0);
  // Asked a second time because the first request alone must not count as consent.
  EXPECT_EQ(agrees(), 0);
  Login("device-ann");
  EXPECT_EQ(agrees(), 1);
}

TEST_F(AccountsTest, LaterLoginEndsTheEarlierSession) {
  // Declared in this order, so first is the login that second overtakes.
  const Player first = Login(), second = Login();
  EXPECT_EQ(first.uid, second.uid);
  EXPECT_EQ(Ask("users/data/save", first, SaveFields(first, "user", "{}"))->code, 70000);
  EXPECT_EQ(Ask("users/data/save", second, SaveFields(second, "user", "{}"))->code, 200);
}

TEST_F(AccountsTest, NamesAreUnique) {
  const Player ann = Login("device-ann"), bob = Login("device-bob");
  EXPECT_EQ(Ask("users/nickname/save", ann, R"("nickname":"Ann")")->code, 200);
  // Upper and lower case make no difference between names.
  EXPECT_EQ(Ask("users/nickname/save", bob, R"("nickname":"ANN")")->code, 409);
  // 21 characters are too many.
  EXPECT_EQ(Ask("users/nickname/save", bob, R"("nickname":"123456789012345678901")")->code, 400);
  // What looks like another's name, or like none.
  for (const char* name : {"An\u200Bn", "\u00A0", "Ann\u3000", "A\u202En", "a\nb", "Ann "})
    EXPECT_EQ(Ask("users/nickname/save", bob, "\"nickname\":" + localserver::Quoted(name))->code,
              400)
        << name;
  // A zero width joiner between Devanagari letters belongs to the writing itself, so invisible
  // characters aren't refused everywhere.
  EXPECT_EQ(Ask("users/nickname/save", bob, "\"nickname\":\"\u0915\u094D\u200D\u0937\"")->code,
            200);
  // The name that somebody else begins with.
  const auto first = [](int uid) { return R"("nickname":"hero)" + std::to_string(uid) + "\""; };
  // The next uid has no account yet, but its first name is already kept for it; Bob's own is free
  // to him.
  EXPECT_EQ(Ask("users/nickname/save", bob, first(bob.uid + 1))->code, 409);
  EXPECT_EQ(Ask("users/nickname/save", bob, first(bob.uid))->code, 200);
  // It may be taken from earlier days.
  engine::Database(folder + "/server.db")
      .Execute("UPDATE players SET nickname=? WHERE uid=?", "hero" + std::to_string(bob.uid + 1),
               ann.uid);
  // Ann now holds the name that the next account would begin with. The login must still make a new
  // account.
  EXPECT_GT(Login("device-eve").uid, bob.uid);
}

// All save games are in one file.
TEST_F(AccountsTest, DamagedSaveGamesComeBackFromTheirCopy) {
  // The damage is done between stop and start, when the server no longer works with the file.
  const auto restart = [this](const std::function<void(const std::string&)>& damage) {
    server.Stop();
    damage(folder + "/server.db");
    server.Start({0, folder, ""});
  };
  const auto await = [](const std::string& file) {
    // Waits up to 6000 * 10 milliseconds, a minute, since the copy may appear some time after the
    // start. The ASSERT leaves only this lambda and not the test.
    for (int i = 0; i < 6000 && !std::filesystem::exists(file); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(std::filesystem::exists(file));
  };
  const Player player = Login();
  const std::string good = R"({"level":7})";
  ASSERT_EQ(Ask("users/data/save", player, SaveFields(player, "user", good))->code, 200);
  // A restart without damage, after which the first copy is made. The flag must stay false here,
  // or it would say nothing in the loop below.
  restart([](const std::string&) {});
  await(folder + "/server.db.copy");
  EXPECT_FALSE(server.CopyUsed());

  const std::function<void(const std::string&)> faults[] = {
      [](const std::string& file) {
        std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
      },
      [](const std::string& file) { std::filesystem::resize_file(file, 0); },
      [](const std::string& file) { std::filesystem::remove(file); },
      [](const std::string& file) {
        // Opened for reading and writing, the file isn't cut: the first 100 bytes are replaced and
        // the length stays.
        std::fstream(file, std::ios::in | std::ios::out) << std::string(100, 'x');
      }};
  // Half a file, an empty one, none, and one with a broken beginning. Each round starts from what
  // the last repair left, so the copy must stay good through all four.
  for (const auto& fault : faults) {
    restart(fault);
    EXPECT_TRUE(server.CopyUsed());
    EXPECT_EQ((*Ask("users/lobby", Login()))["UserData"]["user"].raw, good);
  }

  const auto stain = [](const char* text) {
    // The database itself stays sound; only the text of the saves is changed, so opening the file
    // shows nothing wrong.
    return [text](const std::string& file) {
      engine::Database(file).Execute("UPDATE saves SET data=?", text);
    };
  };
  // Broken JSON, which the server can notice without help from the game.
  restart(stain("{\"lev"));
  EXPECT_EQ((*Ask("users/lobby", Login()))["UserData"]["user"].raw, good);
  restart(stain(R"({"level":{}})"));  // only the game can tell
  const Player again = Login();
  // The game names the keys it couldn't use, and the server answers with the copy's version of
  // them.
  EXPECT_EQ((*Ask("users/lobby", again, R"("unreadable":["user"])"))["UserData"]["user"].raw, good);

  restart([](const std::string& file) {
    std::filesystem::remove(file + ".copy");
    engine::Database(file).Execute("UPDATE saves SET data='{'");
  });
  const auto refused = Ask("users/lobby", Login());
  // The answer has to be an error that names the key; null would look like a player without a
  // save.
  EXPECT_EQ(refused->code, 70010) << "a new game would replace what may yet be saved";
  EXPECT_EQ(refused->json["msg"].text, "user");
  server.Stop();
  // Both copies must go, or the server could still repair the shortened file from one of them.
  for (const char* copy : {".copy", ".copy2"})
    std::filesystem::remove(folder + "/server.db" + copy);
  std::filesystem::resize_file(folder + "/server.db", 5000);
  // With nothing to restore from, the start must fail instead of going on with an empty database.
  EXPECT_THROW(server.Start({0, folder, ""}), std::runtime_error);
}

// A clock that was ahead leaves a copy that stays younger than any other.
TEST_F(AccountsTest, CopiesGoOnAfterAWrongClock) {
  const Player player = Login();
  ASSERT_EQ(Ask("users/data/save", player, SaveFields(player, "user", "{}"))->code, 200);
  server.Stop();
  const std::string copy = folder + "/server.db.copy";
  std::ofstream(copy) << "old";
  const auto now = std::filesystem::file_time_type::clock::now();
  // About 290 days ahead. Compared by age alone, this copy would look fresh for all that time,
  // although it holds just the word old.
  std::filesystem::last_write_time(copy, now + std::chrono::hours(7000));
  server.Start({0, folder, ""});
  const auto isNew = [&] {
    // The file may be missing for a moment while it is replaced. With an error code that reads as
    // not new yet, where the plain call would throw.
    std::error_code error;
    const auto time = std::filesystem::last_write_time(copy, error);
    return !error && time < now + std::chrono::hours(1);
  };
  for (int i = 0; i < 2000 && !isNew(); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(isNew());
}

TEST_F(AccountsTest, ClockMovesAndStaysMoved) {
  const auto before = server.Now();
  server.AdvanceClock(86400);
  server.Stop();
  server.Start({0, folder, ""});
  // One day was added before the restart. At least that much is asked for, because real time goes
  // on as well.
  EXPECT_GE((*Ask("time", "", "{}"))["serverTime"].Int(0, 0, INT64_MAX), before + 86400);
}

TEST_F(AccountsTest, MailIsClaimedOnceByItsOwner) {
  const Player ann = Login("device-ann"), bob = Login("device-bob");
  // With by_mail the goods go to the postbox, where they wait to be claimed.
  ASSERT_EQ(Ask("store/buy", ann, R"("product_id":"gm_jewel_1","by_mail":1)")->code, 200);
  const auto list = Ask("postbox/list", ann);
  ASSERT_EQ((*list)["list"].items.size(), 1u);
  // A reference into the answer, which list keeps alive.
  const auto& mail = (*list)["list"].items[0];
  EXPECT_EQ(mail["product_id"].text, "gm_jewel_1");
  const std::string id = "\"post_id\":" + std::string(mail["post_id"].raw);
  // For Bob the mail doesn't exist, and his attempt must not use it up: Ann can still claim it,
  // once.
  EXPECT_EQ(Ask("postbox/reward", bob, id)->code, 404);
  EXPECT_EQ(Ask("postbox/reward", ann, id)->code, 200);
  EXPECT_EQ(Ask("postbox/reward", ann, id)->code, 404);
  EXPECT_EQ(Ask("coupon", ann, R"("code":"gravenmire")")->code, 200);
  // The case of the code is ignored, so this is the same coupon a second time.
  EXPECT_EQ(Ask("coupon", ann, R"("code":"Gravenmire")")->code, 409);
}

// The game may never hear of a purchase whose goods are in the mail already.
TEST_F(AccountsTest, APurchaseWhoseAnswerIsLostIsMadeOnceAndRemembered) {
  Player ann = Login();
  // Saves the same old list with one purchase each time, as a game would that never heard of the
  // later one. More fields can be appended through more.
  const auto save = [&](const std::string& more) {
    const std::string old = R"([{"id":"gm_jewel_1","time":"2026-01-01T00:00:00Z","v":0}])";
    return Ask("users/data/save", ann, SaveFields(ann, "purchases", old) + more)->code;
  };
  ASSERT_EQ(save(""), 200);
  // Ends at the order's value, which the callers append.
  const std::string buy = R"("product_id":"gm_vip_3","version":2,"by_mail":1,"order":)";
  // The same order sent twice gives the same receipt and a single mail, so a repeated request
  // doesn't buy twice.
  const auto first = Ask("store/buy", ann, buy + "1"), again = Ask("store/buy", ann, buy + "1");
  EXPECT_EQ(first->json["receipt"].raw, again->json["receipt"].raw);
  EXPECT_EQ((*Ask("postbox/list", ann))["list"].items.size(), 1u);

  // The save knows one purchase; the server adds the one it remembers, which makes two. The second
  // turn shows that another login doesn't add it a third time.
  for (int start = 0; start < 2; ++start) {  // and only once
    ann = Login();
    const auto lobby = Ask("users/lobby", ann);
    const auto& known = (*lobby)["UserData"]["purchases"].items;
    ASSERT_EQ(known.size(), 2u) << lobby->text;
    EXPECT_EQ(known[1]["id"].text, "gm_vip_3");
    EXPECT_EQ(known[1]["v"].Int(), 2);
  }
  // What the game has saved itself isn't added.
  const auto heard = Ask("store/buy", ann, buy + "1");
  // The receipt that comes with the save tells the server that the game knows of the purchase. The
  // saved list then comes back as it is, with one entry.
  ASSERT_EQ(save(",\"receipts\":[" + std::string(heard->json["receipt"].raw) + "]"), 200);
  ann = Login();
  EXPECT_EQ((*Ask("users/lobby", ann))["UserData"]["purchases"].items.size(), 1u);

  // Who has found the goods in the mail and buys again gets more.
  const auto open = [&] {
    // Claims all mails in the box with one request and returns how many there were before.
    std::string ids;
    const auto mails = Ask("postbox/list", ann);
    for (const auto& mail : (*mails)["list"].items)
      ids += (ids.empty() ? "" : ",") + std::string(mail["post_id"].raw);
    Ask("postbox/rewards", ann, "\"post_ids\":[" + ids + "]");
    return (*mails)["list"].items.size();
  };
  // Empties the box first, so that each purchase below can be counted by itself.
  open();
  for (int i = 0; i < 2; ++i) {
    // Order 1 again, but its goods have been taken from the mail by now, so it counts as a new
    // purchase and brings one more mail.
    Ask("store/buy", ann, buy + "1");
    EXPECT_EQ(open(), 1u);
  }
}

TEST_F(AccountsTest, AWrongClockTakesNoMail) {
  const Player ann = Login();
  ASSERT_EQ(Ask("coupon", ann, R"("code":"gravenmire")")->code, 200);
  // Seventy days, in seconds.
  const std::int64_t ahead = 70 * 86400;
  server.AdvanceClock(ahead);
  // Twice the server is used and started again under the wrong clock, which gives it occasion to
  // remove what looks old.
  for (int start = 0; start < 2; ++start) {
    Ask("rankings/weekly", Login(), R"("key":"WSR_S1","update":1,"score":5)");
    server.Stop();
    server.Start({0, folder, ""});
  }
  server.AdvanceClock(-ahead);
  // Once the clock is right again, the coupon's mail must still be in the box.
  EXPECT_EQ((*Ask("postbox/list", Login()))["list"].items.size(), 1u);
}

}  // namespace
