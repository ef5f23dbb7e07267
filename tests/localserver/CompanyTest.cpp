// What players share: rankings, friends, raids and the pot.
#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>

#include "ServerTest.h"
#include "engine/app/Calendar.h"
#include "engine/storage/Database.h"

namespace {

using localserver::Json;

// Both players log in from member initialisers, which run as soon as the ServerTest part is
// constructed and before the test body. The server must therefore already answer when the base
// constructor returns. The uids come from the server, so the tests use ann.uid and bob.uid instead
// of fixed numbers.
class CompanyTest : public ServerTest {
 protected:
  Player ann = Login("device-ann"), bob = Login("device-bob");

  // Gives a bare JSON field without braces, because Ask takes the fields of a request as text.
  // Callers add more fields behind it, each addition starting with its own comma.
  std::string Target(const Player& player) {
    return "\"target_uid\":" + std::to_string(player.uid);
  }
  // Ann asks and bob accepts, since the one who asked can't accept. A failed ASSERT leaves this
  // function but not the test that called it.
  void Befriend() {
    ASSERT_EQ(Ask("friends/invite", ann, Target(bob))->code, 200);
    ASSERT_EQ(Ask("friends/accept", bob, Target(ann))->code, 200);
  }
};

TEST_F(CompanyTest, RankingKeepsTheBestScoreOfAnyLength) {
  // The data claims uid 5 on purpose. With update 1 the score is entered, with update 0 the
  // ranking is read.
  const auto post = [&](const char* score, int update) {
    return Ask("rankings/weekly", ann,
               std::string(R"("key":"TrainingCenter","week":0,"data":{"uid":5,"lv":9},"update":)") +
                   std::to_string(update) + ",\"score\":" + score);
  };
  // 23 digits don't fit into 64 bits, so the server has to keep and compare the score as digits.
  // The smaller 12345 that follows must not replace it.
  post("99999999999999999999999", 1);
  post("12345", 1);
  const auto reply = post("0", 0);
  const Json& mine = (*reply)["myInfo"];
  // Compared as raw text, since Int() could not hold the number.
  EXPECT_EQ(mine["score"].raw, "99999999999999999999999");
  EXPECT_EQ(mine["rank"].Int(), 1);
  EXPECT_EQ(mine["data"]["uid"].Int(), ann.uid);  // whatever the profile claims
  EXPECT_EQ((*reply)["rankings"].items.at(0)["uid"].Int(), ann.uid);
  // One player has posted, so a count above 100 shows that the rivals are counted too.
  EXPECT_GT((*reply)["totalUserCount"].Int(), 100);
  // A score is an unsigned number: a sign or quotes around the digits get the request refused with
  // 400.
  EXPECT_EQ(post("-5", 1)->code, 400);
  EXPECT_EQ(post("\"7\"", 1)->code, 400);
}

TEST_F(CompanyTest, LastWeekIsFoundAfterTheWeekChanged) {
  // Starts with a comma because it is joined behind the key.
  const std::string score = R"(,"score":777,"update":1,"week":0,"data":null)";
  ASSERT_EQ(Ask("rankings/weekly", ann, R"("key":"WSR_S1")" + score)->code, 200);
  ASSERT_EQ(Ask("rankings/weekly", ann, R"("key":"Forest_S7_0_3")" + score)->code, 200);
  // Seven full days lead into the next week from whatever weekday the test starts on.
  server.AdvanceClock(7 * 86400);
  // The search looks at the week that has ended, so the 777 must still be there under the same
  // key.
  EXPECT_EQ((*Ask("rankings/weekly/search", ann, R"("key":"WSR_S1")"))["myInfo"]["score"].Int(),
            777);
  // Asked again with the new last rank in the key.
  EXPECT_EQ(
      (*Ask("rankings/weekly/search", ann, R"("key":"Forest_S7_0_12")"))["myInfo"]["score"].Int(),
      777);
  // The plain request reads the new week, in which ann has posted nothing. Her entry is null there
  // and not last week's score.
  EXPECT_EQ((*Ask("rankings/weekly", ann, R"("key":"WSR_S1","update":0,"score":0)"))["myInfo"].type,
            Json::Type::Null);
}

TEST_F(CompanyTest, RivalsDoBetterOnSomeDaysThanOnOthers) {
  const auto scores = [&] {
    // Keyed by uid, so that two days compare by who scored what and not by the order of the list.
    std::map<std::int64_t, std::int64_t> scores;
    const auto list = Ask("rankings/daily", ann, R"("key":"Challenge_TOWER_S1","listing":1)");
    for (const auto& rival : (*list)["rankings"].items)
      scores[rival["uid"].Int()] = rival["score"].Int();
    return scores;
  };
  const auto first = scores();
  // Without this an empty first list would differ from any filled one, and the comparison below
  // would prove nothing.
  ASSERT_GT(first.size(), 20u);
  server.AdvanceClock(86400);
  EXPECT_NE(scores(), first);
}

TEST_F(CompanyTest, ArenaCountsOnlyOfferedFights) {
  const std::string key = R"("key":"PVP_S1")";
  const auto match = Ask("rankings/pvp/match", ann, key);
  const int rival = int((*match)["match1"]["uid"].Int());
  ASSERT_GT(rival, 0);
  // Ann's token with the rival's uid: she asks in her own name about somebody else.
  const auto info = Ask("users/battle/info", Player{ann.token, rival});
  EXPECT_GT((*info)["data"]["hp"].Int(0, 0, INT64_MAX), 0);

  // The score of 999999 is a bait. The points have to come from the server's own count, as the
  // 1010 below shows.
  const std::string fight = key + R"(,"is_win":1,"score":999999,"data":null,"target_uid":)";
  // Bob was not offered to ann by a match, so a win over him is refused.
  EXPECT_EQ(Ask("rankings/pvp/result", ann, fight + std::to_string(bob.uid))->code, 409);
  // The rival was offered, but no time has passed since, so the same request that succeeds after
  // 20 seconds is refused here.
  EXPECT_EQ(Ask("rankings/pvp/result", ann, fight + std::to_string(rival))->code, 409)
      << "won without a fight";
  server.AdvanceClock(20);
  const auto result = Ask("rankings/pvp/result", ann, fight + std::to_string(rival));
  // A newcomer starts at 1000 and a win over this rival gives 10, whatever score the request
  // names.
  EXPECT_EQ((*result)["pvp_info"]["before_score"].Int(), 1000);
  EXPECT_EQ((*result)["pvp_info"]["after_score"].Int(), 1010);
  // The accepted result has used up the offer. A second win needs a new match.
  EXPECT_EQ(Ask("rankings/pvp/result", ann, fight + std::to_string(rival))->code, 409);
}

TEST_F(CompanyTest, FriendsAskAcceptGiveAndPart) {
  // Read from ann's side, so the later checks also show that what bob does reaches her list.
  const auto friends = [this] { return (*Ask("friends/list", ann))["friends"].items.size(); };
  const auto before = friends();
  EXPECT_GT(before, 0u);  // nobody starts alone
  // The codes in this test: 80007 for asking oneself, 80005 where no friendship or request allows
  // the step, 80000 for a request that is already waiting, 80001 when the other one has asked
  // first, and 80006 for a second gift on the same day.
  EXPECT_EQ(Ask("friends/invite", ann, Target(ann))->code, 80007);
  EXPECT_EQ(Ask("friends/gift", ann, Target(bob))->code, 80005);
  ASSERT_EQ(Ask("friends/invite", ann, Target(bob))->code, 200);
  EXPECT_EQ(Ask("friends/invite", ann, Target(bob))->code, 80000);
  EXPECT_EQ(Ask("friends/invite", bob, Target(ann))->code, 80001);
  EXPECT_EQ(Ask("friends/accept", ann, Target(bob))->code, 80005);  // not hers to accept
  ASSERT_EQ(Ask("friends/accept", bob, Target(ann))->code, 200);
  EXPECT_EQ(friends(), before + 1);
  EXPECT_EQ(Ask("friends/gift", ann, Target(bob))->code, 200);
  EXPECT_EQ(Ask("friends/gift", ann, Target(bob))->code, 80006);
  // One mail and not two: the refused second gift must leave nothing in the postbox.
  EXPECT_EQ((*Ask("postbox/list", bob))["list"].items.size(), 1u);
  EXPECT_EQ(Ask("friends/remove", bob, Target(ann))->code, 200);
  // Bob ended the friendship, and it is gone from ann's list as well.
  EXPECT_EQ(friends(), before);
  Befriend();
  // The day's gift is remembered apart from the friendship. Otherwise parting and befriending
  // again would allow one gift after the other.
  EXPECT_EQ(Ask("friends/gift", ann, Target(bob))->code, 80006) << "a new friendship, the same day";
}

TEST_F(CompanyTest, StrangersKeepNobodyFromAsking) {
  // Twenty requests are left unanswered, so that a limit on waiting requests would be met before
  // ann asks.
  for (int i = 0; i < 20; ++i)
    ASSERT_EQ(Ask("friends/invite", Login("stranger-" + std::to_string(i)), Target(bob))->code,
              200);
  ASSERT_EQ(Ask("friends/invite", ann, Target(bob))->code, 200);
  EXPECT_EQ(Ask("friends/refuse", bob, Target(ann))->code, 200);
  EXPECT_EQ(Ask("friends/invite", ann, Target(bob))->code, 80000) << "refused a moment ago";
  // One second more than a day, after which the refusal no longer holds ann back.
  server.AdvanceClock(86401);
  EXPECT_EQ(Ask("friends/invite", ann, Target(bob))->code, 200);
}

// Whatever a player sends about himself, the games of others must be able to read it.
TEST_F(CompanyTest, ProfilesHoldNothingThatOthersCantRead) {
  // The profile travels as the data of a ranking entry and comes back in myInfo, so one request
  // shows what was kept of it.
  const auto profile = [&](const std::string& data) {
    return Ask("rankings/weekly", ann, R"("key":"PVP_S1","update":1,"data":)" + data);
  };
  // Of these fields attr and wRate survive, being numbers under their exact names. An object, a
  // string, a null or a list in place of a number is dropped, and so are Attr and UID, which
  // differ from known names in case alone.
  const auto reply = profile(
      R"({"lv":{},"attr":12,"Attr":"x","UID":1,"h1":"x","w":null,"wRate":0.5,"skills":[1]})");
  // Raw text is compared, so the order counts too: the server's own uid and server come first,
  // then what was kept.
  EXPECT_EQ((*reply)["myInfo"]["data"].raw,
            "{\"uid\":" + std::to_string(ann.uid) + R"(,"server":1,"attr":12,"wRate":0.5})");
  // The content is tiny and valid, but the 20000 spaces count towards the length, so the size is
  // judged before anything is stripped.
  EXPECT_EQ(profile("{\"lv\":1" + std::string(20000, ' ') + "}")->code, 400);

  // Each part is wrong in its own way: names in the wrong case, a null among the heroes, a list as
  // exp, a number in place of the runes list, a boolean as lv and a string in msst. The save still
  // succeeds, because bad parts are left out instead of failing the whole.
  ASSERT_EQ(
      Ask("users/battle/save", ann,
          R"("data":{"hp":5,"Skills":5,"HeroesList":5,"MSST":5,"Nick":"Moss","heroesList":[null,{"id":3,"exp":[]}],"runes":7,)"
          R"("skills":[{"id":1,"isCollectionSkill":true,"IsCollectionSkill":1,"lv":true}],"msst":{"atk":0.5,"x":""}})")
          ->code,
      200);
  // The nick is the server's, not the Moss that was sent. Lists keep their good entries, and an
  // entry keeps its good fields: the hero with id 3 stays without its exp, the skill without its
  // lv.
  EXPECT_EQ((*Ask("users/battle/info", ann))["data"].raw,
            "{\"uid\":" + std::to_string(ann.uid) + R"(,"server":1,"nick":"Hero)" +
                std::to_string(ann.uid) +
                R"(","hp":5,"heroesList":[{"id":3}],)"
                R"("skills":[{"id":1,"isCollectionSkill":true}],"msst":{"atk":0.5}})");
}

TEST_F(CompanyTest, AnOwnRankIsThePlaceInTheList) {
  // Two pairs of equal scores test how ties are ordered. The different lengths catch a comparison
  // as text, which would put 9 above 1000000.
  const char* scores[] = {"987654", "1000000", "987654", "98", "999999", "1000001", "1000000", "9"};
  std::vector<Player> players;
  const auto enter = [&](std::size_t i, const std::string& score) {
    const std::string fields = R"("key":"WSR_S1","update":1,"data":{"lv":1},"score":)" + score;
    ASSERT_EQ(Ask("rankings/weekly", players[i], fields)->code, 200);
  };
  for (const char* score : scores) {
    players.push_back(Login("device-" + std::to_string(players.size())));
    enter(players.size() - 1, score);
  }
  // Player 3 had 98 and now passes 1000001. A rank kept from the first entry would be wrong for
  // him and for those he overtook.
  enter(3, "1000002");  // from behind to the top
  // The ranks below the deleted player have to close up. He is erased here as well, so the loop
  // asks for those who are still there.
  Ask("users/delete", players[4]);
  players.erase(players.begin() + 4);
  for (const Player& player : players) {
    // Without an update the 0 is not entered, so asking does not disturb the ranks that are being
    // checked.
    const auto reply = Ask("rankings/weekly", player, R"("key":"WSR_S1","score":0)");
    const auto& list = (*reply)["rankings"].items;
    const auto found = std::find_if(list.begin(), list.end(), [&](const localserver::Json& entry) {
      return entry["uid"].Int() == player.uid;
    });
    const auto rank = (*reply)["myInfo"]["rank"].Int();
    // The list holds the first 100 places, so whoever is missing from it must have a rank beyond
    // that.
    if (found == list.end()) {
      EXPECT_GT(rank, 100);
    } else {
      // The place in the list counts from 0, the rank from 1.
      EXPECT_EQ(rank, found - list.begin() + 1);
    }
  }
}

TEST_F(CompanyTest, OnlyTheGamesOwnRankingsAreKept) {
  // Several of these are close to good keys, such as WSR_S1_1 beside WSR_S1, so a known beginning
  // is not enough to be accepted.
  for (const char* key : {"x1", "PVP_S99", "WSR_S1_1", "Forest_S77", "Challenge_MINE_S1", ""})
    EXPECT_EQ(Ask("rankings/weekly", ann, "\"key\":\"" + std::string(key) + "\"")->code, 400)
        << key;
  for (const char* key : {"WSR", "WSR_S1", "WSR_DE", "PVP_S1", "TrainingCenter", "Forest_S7_0",
                          "FrozenValley_S51_2", "Spring_S16_0_0_16", "Challenge_TOWER_S1"})
    EXPECT_EQ(Ask("rankings/weekly", ann, "\"key\":\"" + std::string(key) + "\"")->code, 200)
        << key;
}

TEST_F(CompanyTest, NobodyFillsTheServerWithRankings) {
  const auto enter = [&](const Player& player, int room) {
    const std::string key = "\"key\":\"Forest_S7_" + std::to_string(room) + "\"";
    return Ask("rankings/weekly", player, key + R"(,"update":1,"score":5)")->code;
  };
  // Stops at the first refusal, with 100 as a bound in case none comes. Rooms 0 to 49 are made and
  // room 50 is refused, which leaves made at 50.
  int made = 0;
  while (made < 100 && enter(ann, made) == 200) ++made;
  EXPECT_EQ(made, 50);
  // The limit counts new rankings. Posting to one that exists must work even for a player who has
  // used up his share.
  EXPECT_EQ(enter(ann, 0), 200) << "it is there already";
  // The share is counted for each player, so ann's 50 don't stop bob from opening a room of his
  // own.
  EXPECT_EQ(enter(bob, 99), 200);
}

TEST_F(CompanyTest, ManyAccountsCantCloseTheArena) {
  const std::string key = R"("key":"PVP_S1")";
  // The strangers ask for a match without ever having saved a battle, so there is nothing of
  // theirs to fight against.
  const auto crowd = [&](const std::string& name) {
    for (int i = 0; i < 10; ++i)
      Ask("rankings/pvp/match", Login("stranger-" + name + std::to_string(i)), key);
  };
  // One crowd comes before ann and one after her, so that neither older nor newer accounts can
  // crowd out the opponents she is offered.
  crowd("a");
  Ask("rankings/pvp/match", ann, key);
  crowd("b");
  for (int i = 0; i < 5; ++i) {
    const auto match = Ask("rankings/pvp/match", ann, key);
    const Player rival{ann.token, int((*match)["match1"]["uid"].Int())};
    // An opponent without hp could not be fought. Five matches are tried, since one good offer
    // might be luck.
    EXPECT_GT((*Ask("users/battle/info", rival))["data"]["hp"].Int(0, 0, INT64_MAX), 0);
  }
}

TEST_F(CompanyTest, ManyAccountsCantPullAPlayerDown) {
  ASSERT_EQ(Ask("rankings/pvp/match", ann, R"("key":"PVP_S1")")->code, 200);
  for (int i = 0; i < 30; ++i) {
    const Player player = Login("stranger-" + std::to_string(i));
    // The row stands in for an offered match, without which the result would be refused. The
    // Database is a temporary and closes at the end of the statement, before the server handles
    // the result.
    engine::Database(folder + "/server.db")
        .Execute("INSERT INTO duels VALUES(?,?,0)", player.uid, ann.uid);
    const auto won =
        Ask("rankings/pvp/result", player, R"("key":"PVP_S1","is_win":1,)" + Target(ann));
    // Each stranger is new and wins his first fight: 1000 + 10.
    ASSERT_EQ((*won)["pvp_info"]["after_score"].Int(), 1010) << won->text;
  }
  const auto list = Ask("rankings/weekly", ann, R"("key":"PVP_S1")");
  // At 10 points for each of the 30 defeats ann would be down to 700. Her loss has to end at 900.
  EXPECT_EQ((*list)["myInfo"]["score"].Int(), 900);
}

// A score is a damage: the letter of its thousands, three digits, decimals.
TEST_F(CompanyTest, RivalsStrikeAsHardAsTheyAreStrong) {
  const auto list = Ask("rankings/weekly", ann, R"("key":"TrainingCenter")");
  ASSERT_GT((*list)["rankings"].items.size(), 50u);
  for (const auto& rival : (*list)["rankings"].items) {
    const auto score = rival["score"].Int();
    // Up to 100000 the score is the damage itself. Above that the millions are the letter and the
    // rest is the number in thousandths: 65123456 gives 65, an A, and 123.456, so 123.456 *
    // 1000^(65 - 64) = 123456. The @ stands just before A and makes A the first power of 1000.
    const double damage =
        score <= 100000 ? double(score)
                        : double(score % 1000000) / 1000 * std::pow(1000, score / 1000000 - '@');
    const double power = rival["data"]["attr"].Real();
    // A rival's damage has to stay between 0.4 and 1.6 times the strength his profile shows, or
    // the list would contradict itself.
    EXPECT_GT(damage, power * 0.4);
    EXPECT_LT(damage, power * 1.6);
  }
}

// A strong player has somebody to reach for, and a newcomer the same rivals as ever.
TEST_F(CompanyTest, TheBestRivalsKeepUpWithTheStrongestPlayer) {
  // Asks for the same uids in the same order at each call, so that two results can be compared
  // place by place.
  const auto powers = [&] {
    std::vector<double> powers;
    for (int uid = 1; uid <= 200; ++uid)
      powers.push_back((*Ask("users/battle/info", Player{ann.token, uid}))["data"]["attr"].Real());
    return powers;
  };
  const std::pair<const char*, const char*> boards[] = {
      {"rankings/weekly", R"("key":"TrainingCenter","update":1,"score":67138753)"},
      {"rankings/daily", R"("key":"Challenge_TOWER_S1","update":1,"score":105150000)"},
      {"rankings/daily", R"("key":"Challenge_BOSS_S1","update":1,"score":1731982)"}};
  // Taken before ann saves her strength, as the measure of what the rivals are without her.
  const auto before = powers();
  // Must equal the attr in the save below, as the rivals are measured against it.
  constexpr double kPower = 15e12;
  Ask("users/battle/save", ann, R"("data":{"attr":15000000000000,"atk":39000000000,"hp":1})");
  // In the week in which she gets strong the rivals have not followed yet, so she leads each
  // board.
  for (const auto& [path, score] : boards)
    EXPECT_EQ((*Ask(path, ann, score))["myInfo"]["rank"].Int(), 1);

  server.AdvanceClock(7 * 86400);
  for (const auto& [path, score] : boards) {
    // The same score is posted again because the new week starts without it. Now somebody is ahead
    // of her, but she stays among the first 19.
    const auto rank = (*Ask(path, ann, score))["myInfo"]["rank"].Int();
    EXPECT_GT(rank, 1) << path;
    EXPECT_LT(rank, 20) << path;
  }
  int same = 0, stronger = 0;
  const auto after = powers();
  for (std::size_t i = 0; i < after.size(); ++i) {
    // An exact comparison on purpose: a rival who does not follow must keep his strength to the
    // last digit.
    same += after[i] == before[i];
    stronger += after[i] > kPower;
    // Those who follow may pass ann, but by less than 2.5 times, so they remain within reach.
    EXPECT_LT(after[i], kPower * 2.5);
  }
  // At most 30 of the 200 may change for her sake, so a newcomer still meets the rivals he would
  // have met anyway.
  EXPECT_GE(same, 170);
  EXPECT_GT(stronger, 3);
}

// A season's room has another name each week.
TEST_F(CompanyTest, TheBestRivalsKeepUpInTheSeasonsToo) {
  const auto bestRival = [&] {
    // Built anew at each call from the server's clock, since the room's name changes with the
    // week.
    const std::string room = "Forest_S" + std::to_string(engine::WeekNumber(server.Now())) + "_0";
    const auto list = Ask("rankings/season", ann,
                          R"("update":1,"listing":1,"score":765551,"key":")" + room + "\"");
    std::int64_t best = 0;
    // Ann posts 765551 with each call. Counted among the rivals, her own score would decide both
    // checks.
    for (const Json& entry : (*list)["rankings"].items)
      if (entry["uid"].Int() != ann.uid) best = std::max(best, entry["score"].Int());
    return best;
  };
  EXPECT_LT(bestRival(), 500000);
  server.AdvanceClock(7 * 86400);
  EXPECT_GT(bestRival(), 650000);
}

// Some say what nobody can reach: the others' next week goes on as ever.
TEST_F(CompanyTest, NoRivalFollowsAnImpossibleScore) {
  const std::pair<const char*, const char*> boards[] = {
      {"rankings/weekly", "WSR_S1"},
      {"rankings/weekly", "TrainingCenter"},
      {"rankings/daily", "Challenge_TOWER_S1"},
      {"rankings/daily", "Challenge_TREASURE_S1"}};
  // The key comes from the board and the score is passed as text, because 23 digits would not fit
  // into an integer.
  const auto post = [&](const Player& player, const auto& board, const char* score) {
    return Ask(
        board.first, player,
        std::string(R"("update":1,"listing":1,"key":")") + board.second + R"(","score":)" + score);
  };
  // Posted on weekly and daily boards, so that each way of following the strongest player meets a
  // number it can't use.
  for (const auto& board : boards) post(ann, board, "99999999999999999999999");
  server.AdvanceClock(7 * 86400);
  for (const auto& board : boards) {
    // Bob looks at the new period with a small score of his own. The list must be full, and each
    // score in it must still be made of digits.
    const auto list = post(bob, board, "5");
    EXPECT_EQ((*list)["rankings"].items.size(), 100u) << list->text;
    for (const Json& rival : (*list)["rankings"].items)
      EXPECT_FALSE(rival["score"].Digits().empty()) << board.second << rival.raw;
  }
}

// Somebody a thousand times as strong breaks some seventeen chests more in each of his three tries.
TEST_F(CompanyTest, RivalsBreakAsManyChestsAsTheirStrengthAllows) {
  const auto list = Ask("rankings/daily", ann, R"("key":"Challenge_BOSS_S1","listing":1)");
  ASSERT_GT((*list)["rankings"].items.size(), 20u);
  for (const auto& rival : (*list)["rankings"].items) {
    const double power = rival["data"]["attr"].Real();
    // One chest more for each factor of 1.5 in strength: a strength of 1000000 gives 34.1 - 8, so
    // about 26 chests and a score near 782000. The difference of 5 leaves room for good and bad
    // days.
    EXPECT_NEAR(double(rival["score"].Int()) / 30000, std::log(power) / std::log(1.5) - 8, 5)
        << power;
  }
}

TEST_F(CompanyTest, RaidIsFoughtTogetherAndPaidOnce) {
  Befriend();
  ASSERT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":0,"data":{})")->code, 200);
  // One raid of one's own at a time: the second is refused while the first is open.
  EXPECT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":0,"data":{})")->code, 409);
  EXPECT_EQ(Ask("raid/join", bob, Target(ann))->code, 90001);  // private
  ASSERT_EQ(Ask("raid/modify", ann, R"("raid_permit":1)")->code, 200);
  EXPECT_EQ(Ask("raid/end", bob, Target(ann) + R"(,"damage":100,"end_type":1)")->code,
            90001);  // never joined
  ASSERT_EQ(Ask("raid/join", bob, Target(ann))->code, 200);
  // The hp starts at 100, so 37.5 leaves 62.5. Both numbers are exact in binary, which allows
  // EXPECT_EQ on a double.
  const auto hit = Ask("raid/end", bob, Target(ann) + R"(,"damage":37.5,"end_type":0)");
  EXPECT_EQ((*hit)["raid_info"]["boss_hp"].Real(), 62.5);
  const auto listed = [&] { return (*Ask("raid/list", bob))["raid_list"].items.size(); };
  const std::size_t before = listed();
  ASSERT_EQ(Ask("friends/remove", bob, Target(ann))->code, 200);
  EXPECT_EQ(listed(), before - 1) << "nobody could enter it";
  // The owner has to join like anybody else before she can end a run.
  ASSERT_EQ(Ask("raid/join", ann, Target(ann))->code, 200);
  // Far more than the 62.5 that are left. The hp must stop at 0 and not go below.
  const auto last = Ask("raid/end", ann, Target(ann) + R"(,"damage":1e9,"end_type":1)");
  EXPECT_EQ((*last)["raid_info"]["boss_hp"].Real(), 0);
  EXPECT_EQ((*last)["raid_info"]["raid_state"].Int(), 3);

  // Bob is no longer a friend, but he took part and keeps his claim. The first claim pays, and the
  // second gets 90000.
  for (const Player& player : {ann, bob}) {
    const auto list = Ask("raid/list", player);
    ASSERT_EQ((*list)["result_list"].items.size(), 1u);
    const std::string claim = "\"rid\":" + std::string((*list)["result_list"].items[0]["id"].raw);
    EXPECT_EQ(Ask("raid/reward", player, claim)->code, 200);
    EXPECT_EQ(Ask("raid/reward", player, claim)->code, 90000);
  }
}

TEST_F(CompanyTest, WhoFightsBesideTheSlayerIsToldWhatHeDealt) {
  Befriend();
  ASSERT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":1,"data":{})")->code, 200);
  // Both runs must be open before the last blow, so that bob's ends after the raid is already won.
  for (const Player& player : {ann, bob})
    ASSERT_EQ(Ask("raid/join", player, Target(ann))->code, 200);
  ASSERT_EQ(Ask("raid/end", ann, Target(ann) + R"(,"damage":100,"end_type":1)")->code, 200);
  // The hp is at 0 by now, but bob's 62.5 must still be noted under his name, and ann's 100 must
  // not change.
  const auto late = Ask("raid/end", bob, Target(ann) + R"(,"damage":62.5,"end_type":0)");
  for (const Json& member : (*late)["raid_info"]["join_member"].items)
    EXPECT_EQ(member["damage"].raw, member["uid"].Int() == bob.uid ? "[62.5]" : "[100]");
  const auto list = Ask("raid/list", bob);
  for (const Json& title : (*list)["result_list"].items.at(0)["result"].items) {
    // Titles other than type 4 were settled by ann's last blow. Bob's late damage must not move
    // them, or a reward could be paid twice.
    if (title["type"].Int() != 4) {
      EXPECT_EQ(title["uid"].Int(), ann.uid) << "who may have claimed";
    }
  }
}

TEST_F(CompanyTest, WhoLeavesTheGameTakesNoDragonAlong) {
  Befriend();
  ASSERT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":1,"data":{})")->code, 200);
  ASSERT_EQ(Ask("raid/join", bob, Target(ann))->code, 200);
  ASSERT_EQ(Ask("raid/end", bob, Target(ann) + R"(,"damage":40,"end_type":0)")->code, 200);
  // A run ends with raid/end, so bob joins again to be in the middle of one when ann leaves.
  ASSERT_EQ(Ask("raid/join", bob, Target(ann))->code, 200);
  ASSERT_EQ(Ask("users/delete", ann)->code, 200);
  // His run was begun under ann's uid and is still accepted under it: 100 - 40 - 20 = 40.
  const auto hit = Ask("raid/end", bob, Target(ann) + R"(,"damage":20,"end_type":0)");
  EXPECT_EQ((*hit)["raid_info"]["boss_hp"].Real(), 40) << "she left during his run";
  // The raid has passed to bob, so from here on it is found under his own uid.
  ASSERT_EQ(Ask("raid/join", bob, Target(bob))->code, 200);
  const auto last = Ask("raid/end", bob, Target(bob) + R"(,"damage":100,"end_type":1)");
  EXPECT_EQ((*last)["raid_info"]["raid_state"].Int(), 3);
  EXPECT_EQ((*Ask("raid/list", bob))["result_list"].items.size(), 1u);
}

TEST_F(CompanyTest, WhoLeavesTheGameLeavesTheRewardToHelpersWithDragonsOfTheirOwn) {
  Befriend();
  const std::string egg = R"("raid_index":101,"raid_permit":1,"data":{})";
  ASSERT_EQ(Ask("raid/create", ann, egg)->code, 200);
  // With a raid of his own bob can't take over ann's, which sets this case apart from the one
  // before.
  ASSERT_EQ(Ask("raid/create", bob, egg)->code, 200);
  ASSERT_EQ(Ask("raid/join", bob, Target(ann))->code, 200);
  ASSERT_EQ(Ask("raid/end", bob, Target(ann) + R"(,"damage":40,"end_type":0)")->code, 200);
  ASSERT_EQ(Ask("users/delete", ann)->code, 200);
  const auto list = Ask("raid/list", bob);
  ASSERT_EQ((*list)["result_list"].items.size(), 1u);
  // Ann's raid ends as it stands, at 100 - 40 = 60, and goes to bob as a result he can claim,
  // although the boss was not beaten.
  EXPECT_EQ((*list)["result_list"].items[0]["boss_hp"].Real(), 60);
  const std::string claim = "\"rid\":" + std::string((*list)["result_list"].items[0]["id"].raw);
  EXPECT_EQ(Ask("raid/reward", bob, claim)->code, 200);
  EXPECT_EQ(Ask("raid/join", bob, Target(bob))->code, 200) << "his own goes on";
}

// A game that ends between a claim and the save that holds the goods loses nothing, and gains
// nothing when the save came through.
TEST_F(CompanyTest, ClaimsCountOnceASaveHoldsThem) {
  // The coupon puts a mail into the postbox, and the raid below gives a result: two of the three
  // things claimed later.
  ASSERT_EQ(Ask("coupon", ann, R"("code":"tombstone")")->code, 200);
  ASSERT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":0,"data":{})")->code, 200);
  ASSERT_EQ(Ask("raid/join", ann, Target(ann))->code, 200);
  ASSERT_EQ(Ask("raid/end", ann, Target(ann) + R"(,"damage":100,"end_type":1)")->code, 200);
  const auto mails = [&] { return Ask("postbox/list", ann); };
  const auto raids = [&] { return Ask("raid/list", ann); };
  // Copied into strings of their own, because the reply they are read from is gone at the end of
  // the statement. The same two ids serve both rounds of claims.
  const std::string mail((*mails())["list"].items.at(0)["post_id"].raw);
  const std::string raid((*raids())["result_list"].items.at(0)["id"].raw);
  const auto bought = [&] { return (*Ask("users/vip", ann))["vips"].items.size(); };

  std::string receipts;
  const auto claim = [&] {
    // Emptied first, so that the second round sends its own receipts and not those of claims that
    // were taken back.
    receipts.clear();
    for (const auto& [path, what] :
         {std::pair("postbox/rewards", "\"post_ids\":[" + mail + "]"),
          std::pair("raid/reward", "\"rid\":" + raid),
          std::pair("store/buy", std::string(R"("product_id":"gm_boost_1","by_mail":0)"))}) {
      const auto reply = Ask(path, ann, what);
      ASSERT_EQ(reply->code, 200) << path;
      receipts += (receipts.empty() ? "" : ",") + std::string(reply->json["receipt"].raw);
    }
    // Right after the claim the goods count as taken, even though no save holds them yet.
    EXPECT_TRUE((*mails())["list"].items.empty());
    EXPECT_TRUE((*raids())["result_list"].items.empty());
    EXPECT_EQ(bought(), 1u);
  };
  claim();
  // Saves without the receipt were built before.
  ASSERT_EQ(Ask("users/data/save", ann, SaveFields(ann, "user", "{}"))->code, 200);
  ann = Login("device-ann");
  // The new login and the visit to the lobby mark a game that has started again. After them,
  // claims that no save has confirmed are open once more.
  ASSERT_EQ(Ask("users/lobby", ann)->code, 200);
  EXPECT_EQ((*mails())["list"].items.size(), 1u);
  EXPECT_EQ((*raids())["result_list"].items.size(), 1u);
  EXPECT_EQ(bought(), 0u);

  claim();
  // The same save, this time with the receipts of all three claims. That is what makes them final
  // at the next start.
  ASSERT_EQ(Ask("users/data/save", ann,
                SaveFields(ann, "user", "{}") + ",\"receipts\":[" + receipts + "]")
                ->code,
            200);
  ann = Login("device-ann");
  ASSERT_EQ(Ask("users/lobby", ann)->code, 200);
  EXPECT_TRUE((*mails())["list"].items.empty());
  EXPECT_TRUE((*raids())["result_list"].items.empty());
  EXPECT_EQ(bought(), 1u);
}

TEST_F(CompanyTest, RivalsFinishAPublicRaidInTime) {
  ASSERT_EQ(Ask("raid/create", ann, R"("raid_index":101,"raid_permit":1,"data":{})")->code, 200);
  // Nobody in the test strikes a blow. In three hours the rivals have to join and finish the raid
  // by themselves.
  server.AdvanceClock(3 * 3600);
  const auto list = Ask("raid/list", ann);
  ASSERT_EQ((*list)["result_list"].items.size(), 1u) << list->text;
  EXPECT_GT((*list)["result_list"].items[0]["join_count"].Int(), 0);
}

TEST_F(CompanyTest, JackpotPaysHalfOnAHit) {
  const auto state = Ask("jackpot/devote", ann, R"("key":"MINE","amount":100)");
  // At least 1000 were in the pot before ann's 100. More is allowed, so the test does not depend
  // on the exact amount.
  EXPECT_GE((*state)["accumulate"].Int(), 1100);
  // The number that wins is told only with the answer to a draw.
  engine::Database stored(folder + "/server.db");
  // Reads the number straight from the server's database, at each call anew, since a draw changes
  // it.
  const auto winning = [&] {
    auto row = stored.Run("SELECT number FROM jackpots");
    row.Next();
    return int(row.Int(0));
  };
  const auto draw = [&](int code) {
    return Ask("jackpot/result", ann, R"("key":"MINE","data":null,"code":)" + std::to_string(code));
  };
  // The number in the state must not be the one that wins, or asking for the state would give it
  // away.
  EXPECT_NE((*state)["number"].Int(), winning());
  const int missed = winning();
  const auto miss = draw(11110);
  EXPECT_EQ((*miss)["is_success"].raw, "false");
  // The answer to a miss may tell the number, because a new one has been drawn by then, as the
  // next two lines check.
  EXPECT_EQ((*miss)["value"]["number"].Int(), missed);
  const int number = winning();
  EXPECT_NE(number, missed);
  const auto hit = draw(number);
  EXPECT_EQ((*hit)["is_success"].raw, "true");
  // Half of a pot of at least 1100.
  EXPECT_GE((*hit)["give"].Int(), 550);
  EXPECT_EQ((*hit)["prev"].Int(), number);
  // The game ended before it had paid.
  ann = Login("device-ann");
  ASSERT_EQ(Ask("users/lobby", ann)->code, 200);
  const auto mails = Ask("postbox/list", ann);
  ASSERT_EQ((*mails)["list"].items.size(), 1u);
  // The prize comes by mail at the next start, since no save had confirmed it. The amount must be
  // the one the draw promised.
  EXPECT_EQ((*mails)["list"].items[0]["reward_count"].raw, (*hit)["give"].raw);
}

TEST_F(CompanyTest, NobodyFillsTheJackpotAlone) {
  // Ann offers 3000000 in all. The limit of 25000 below shows that most of it is not added to the
  // pot.
  for (int i = 0; i < 300; ++i) Ask("jackpot/devote", ann, R"("key":"MINE","amount":10000)");
  const auto state = Ask("jackpot/state", ann, R"("key":"MINE")");
  EXPECT_LT((*state)["accumulate"].Int(), 25000);
}

class ChatTest : public CompanyTest {
 protected:
  // The message is itself JSON and travels as a string within the request, so Quoted has to escape
  // it. The code alone is returned, which is what the tests compare.
  int Say(const std::string& channel, const std::string& message) {
    return Ask("chat/publish", ann,
               "\"channel\":\"" + channel + "\",\"message\":" + localserver::Quoted(message))
        ->code;
  }
  // All lines of a channel.
  std::vector<std::shared_ptr<Reply>> Lines(const Player& player, const std::string& channels) {
    const auto poll = Ask("chat/poll", player, "\"channels\":[" + channels + "]");
    EXPECT_EQ(poll->code, 200) << poll->text;
    std::vector<std::shared_ptr<Reply>> lines;
    for (const Json& channel : (*poll)["channels"].items)
      for (const Json& line : channel["messages"].items) {
        // The line's text and the JSON parsed from it are kept in one object on the heap, so they
        // live equally long and stay in place when the vector grows.
        lines.push_back(std::make_shared<Reply>());
        lines.back()->text = line["message"].text;
        lines.back()->json = *localserver::ParseJson(lines.back()->text, 3);
        // The sender named outside the message and the uid within it must be the same.
        EXPECT_EQ(line["sender"].text, lines.back()->json["uid"].raw);
      }
    return lines;
  }
};

TEST_F(ChatTest, OnlyWhatIsSaidIsTheSpeakers) {
  // Ann belongs to server 1, so the channel of server 2 is closed to her, as the VIP channel below
  // is to bob.
  EXPECT_EQ(Say("PUBLIC_EN_S2", R"({"msg":"hi"})"), 401);
  EXPECT_EQ(Ask("chat/poll", bob, R"("channels":[{"name":"VIP_1","last":0}])")->code, 401);
  // No jackpot was won, and no such piece exists.
  EXPECT_EQ(Say("SYSTEM", R"({"systemMsgJson":"{\"reward_type\":1,\"reward_amount\":9}"})"), 400);
  EXPECT_EQ(Say("SYSTEM_S1", R"({"equip":{"id":1,"e":2147483647}})"), 400);

  // Nearly each field is a false claim about the speaker. In the raw string the \n stays an
  // escape, so it becomes a line break when the message is parsed.
  ASSERT_EQ(Say("PUBLIC_EN_S1", R"({"uid":1,"nick":"Mossfoot","server":9,"sRank":1,"type":2,)"
                                R"("lan":0,"best":9999,"msg":"a\nb)" +
                                    std::string(3000, 'x') + "\"}"),
            200);
  const auto lines = Lines(bob, R"({"name":"PUBLIC_EN_S1","last":0})");
  ASSERT_EQ(lines.size(), 1u);
  const Json& line = lines[0]->json;
  EXPECT_EQ(line["uid"].Int(), ann.uid);
  EXPECT_EQ(line["nick"].text, "Hero" + std::to_string(ann.uid));
  // The line break has become a space, and the text is cut to 100 characters: 3 for a, space and
  // b, and 97 of the 3000 x.
  EXPECT_EQ(line["msg"].text, "a b" + std::string(97, 'x'));
  for (const auto& [field, value] :
       {std::pair("server", 1), {"type", 1}, {"lan", 1}, {"best", 0}, {"sRank", 0}})
    EXPECT_EQ(line[field].Int(), value) << field;

  // Starts at 1 for the line said above. The loop ends at the first refusal, so ten lines go
  // through before the speaker has to wait.
  int heard = 1;
  while (heard < 30 && Say("PUBLIC_EN_S1", R"({"msg":"buy gold"})") == 200) ++heard;
  EXPECT_EQ(heard, 10);
  server.AdvanceClock(61);
  EXPECT_EQ(Say("PUBLIC_EN_S1", R"({"msg":"buy gold"})"), 200);
}

TEST_F(ChatTest, AClockThatWasAheadSilencesNobody) {
  server.AdvanceClock(7 * 86400);
  // Uses up the ten lines that are allowed at a time, at a moment that will lie in the future once
  // the clock is set back.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(Say("PUBLIC_EN_S1", R"({"msg":"hello"})"), 200);
  server.AdvanceClock(-7 * 86400);
  // Lines dated a week ahead must not count against the speaker, or he would be silent until the
  // clock caught up.
  EXPECT_EQ(Say("PUBLIC_EN_S1", R"({"msg":"hello"})"), 200);
}

// The others speak the language of the channel, as often as it is time, whoever asks how often.
TEST_F(ChatTest, OthersSpeakTheLanguageThatIsRead) {
  // The texts are written while the server is stopped, so that it finds them when it starts with
  // the new folder.
  server.Stop();
  std::filesystem::create_directories(folder + "/baked/texts");
  // The stream is a temporary, so the file is flushed and closed at the end of this statement,
  // before the server starts.
  std::ofstream(folder + "/baked/texts/DE.json")
      << R"([{"id":9620,"desc":"Haushofmeister"},{"id":9622,"desc":"Danke."},)"
      << R"({"id":9633,"desc":"moin"}])";
  server.Start({0, folder, folder + "/baked"});
  const std::string lounge = "VIP_" + (*Ask("users/vip", ann))["base_uid"].text;
  const std::string german = R"({"name":"PUBLIC_DE_S1","last":0})";
  const auto lines = Lines(ann, german);
  // The channel has five lines at the first look, spoken by others, with the text from the German
  // file.
  ASSERT_EQ(lines.size(), 5u);
  for (const auto& line : lines) EXPECT_EQ(line->json["msg"].text, "moin");

  // Forty polls within forty seconds add nothing: it is the clock that makes the others speak, not
  // the asking.
  for (int i = 0; i < 40; ++i) {
    server.AdvanceClock(1);
    EXPECT_EQ(Lines(ann, german).size(), 5u);
  }
  int spoke = 0;
  for (int i = 0; i < 10; ++i) {
    server.AdvanceClock(1000);
    const auto before = Lines(ann, german).size();
    // Adds what is new since the last step, so spoke always equals before - 5: with six lines
    // after the first step it becomes 1.
    spoke += int(before) - 5 - spoke;
    // Asked again at the same moment, the channel must not have grown.
    EXPECT_EQ(Lines(ann, german).size(), before);
  }
  EXPECT_EQ(spoke, 10);

  const auto before = Lines(ann, german).size();
  server.AdvanceClock(-86400);  // it was ahead
  // The last line is now dated a day ahead. The others must speak again at once instead of waiting
  // for that time to come round.
  EXPECT_EQ(Lines(ann, german).size(), before + 1);
}

}  // namespace
