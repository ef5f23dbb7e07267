/*
 * Answers the requests about friends: the list, invitations and their answers, gifts, the search
 * for other players, and the snapshots kept for battles. A row of the table friends belongs to the
 * one who asked, and its `accepted` runs through State; once accepted, a second row under the
 * other player mirrors it. Handlers check first and write afterwards, which holds because
 * GameServer runs each request alone and in one transaction, and a Refusal rolls back what was
 * written before it. AddFriends ties the handlers to their paths.
 */
#include <algorithm>

#include "engine/app/Calendar.h"
#include "localserver/GameServer.h"
#include "localserver/Players.h"
#include "localserver/Rivals.h"

namespace localserver {
namespace {

// kMostRequests limits both directions: what one player may have sent, and what may lie waiting
// for one player.
constexpr int kMostFriends = 20, kMostRequests = 20, kGiftsADay = 20;
constexpr std::int64_t kRivalThinks = 20;  // seconds until a rival answers a request

constexpr std::int64_t kQuiet = 45;  // a game that runs says nothing for so long at most

// Of the row under the one who asked.
enum State { kAsked = 0, kFriends = 1, kRefused = 2 };

enum FriendCode {
  kAlreadyRequested = 80000,
  kRequestedMe = 80001,
  kRequestsFull = 80002,
  kTheirListFull = 80003,
  kMyListFull = 80004,
  kNotAvailable = 80005,
  kNoGift = 80006,
  kMyself = 80007,
  kTooManyGifts = 80009,
};

// An aggregate without GROUP BY yields one row even when nothing matches, so the result of Next
// needs no check. The statement must have one placeholder, for the uid.
int Count(Call& call, const char* sql, int uid) {
  auto row = call.db.Run(sql, uid);
  row.Next();
  return int(row.Int(0));
}
int Friends(Call& call, int uid) {
  return Count(call, "SELECT COUNT(*) FROM friends WHERE uid=? AND accepted=1", uid);
}
// gifts holds one row for a pair, with the day of the latest gift, so the rows of today are as
// many as the friends who got something today.
int GiftsToday(Call& call) {
  auto row =
      call.db.Run("SELECT COUNT(*) FROM gifts WHERE uid=? AND day=?", call.caller.uid, Today(call));
  row.Next();
  return int(row.Int(0));
}

// A request lies under the one who sent it; a friendship under both.
bool Has(Call& call, int uid, int other, State state) {
  // Looks only at the row under `uid`. To learn whether the other one has asked, call it with the
  // two swapped.
  return call.db
      .Run("SELECT 1 FROM friends WHERE uid=? AND friend=? AND accepted=?", uid, other, int(state))
      .Next();
}

// Writes the row under each of the two. A request or refusal already there becomes a friendship by
// the conflict clause, with a new time. No limit is checked here: that is left to the callers.
void Befriend(Call& call, int a, int b) {
  for (const auto& [one, other] : {std::pair(a, b), std::pair(b, a)}) {
    call.db.Execute(
        "INSERT INTO friends(uid,friend,accepted,time) VALUES(?,?,1,?)"
        " ON CONFLICT DO UPDATE SET accepted=1, time=excluded.time",
        one, other, call.server.Now());
  }
}

// Rivals accept what they were asked a while ago, and ask now and then themselves.
void LetRivalsAnswer(Call& call) {
  const std::int64_t now = call.server.Now();
  // Collected first, so that the query is over before Befriend writes to the table it reads.
  std::vector<int> asked;
  {
    auto row = call.db.Run(
        "SELECT friend FROM friends WHERE uid=? AND accepted=0 AND friend<=? AND time<=?",
        call.caller.uid, kRivals, now - kRivalThinks);
    while (row.Next()) asked.push_back(int(row.Int(0)));
  }
  // Counted anew for each, as each friendship takes a place: with 19 friends and two answers due,
  // the first makes 20 and the second stays a request until there is room.
  for (int uid : asked) {
    if (Friends(call, call.caller.uid) < kMostFriends) Befriend(call, call.caller.uid, uid);
  }
  const int requests =
      Count(call, "SELECT COUNT(*) FROM friends WHERE friend=? AND accepted=0", call.caller.uid);
  // With fewer than two requests waiting, one call in five draws a rival of the caller's server.
  // If that one already has a row towards the caller, as a friend, a request or a refusal, IGNORE
  // leaves it as it was and nobody asks this time.
  if (requests < 2 && call.server.Random(1, 5) == 1) {
    call.db.Execute(
        "INSERT OR IGNORE INTO friends(uid,friend,accepted,time) SELECT uid,?1,0,?2 FROM players"
        " WHERE uid<=?3 AND server=?4 ORDER BY RANDOM() LIMIT 1",
        call.caller.uid, now, kRivals, call.caller.server);
  }
}

// The invented players are about: each was seen within the last hours.
std::int64_t LastSeen(Call& call, int uid, std::int64_t updated) {
  const std::int64_t now = call.server.Now();
  // The age lies between 0 and 29999 seconds and changes with the hour, not with each call. For
  // uid 10 at the time 3600000 it is (9770 + 131000) % 30000 = 20770 seconds, and an hour later
  // 20901.
  if (uid <= kRivals) return now - (uid * 977 + now / 3600 * 131) % 30000;
  // Someone heard of less than 45 seconds ago counts as present now; from 45 on the true time is
  // told.
  return updated > now - kQuiet ? now : updated;
}

// Reads the columns 0 to 4 in the order of PERSON, so the two change together. A query may add its
// own from 5 on, as List does.
JsonObject Person(Call& call, engine::Database::Query& row) {
  JsonObject person;
  person.Add("uid", row.Int(0))
      .Add("level", row.Int(1))
      .Add("server", row.Int(2))
      .Add("nickname", row.Text(3))
      .Add("updated", LastSeen(call, int(row.Int(0)), row.Int(4)));
  return person;
}

// A macro, so that the compiler joins it with the literals that follow. The statement must call
// the table of players p.
#define PERSON "SELECT p.uid, p.level, p.server, p.nickname, p.updated"

std::string People(Call& call, engine::Database::Query row) {
  std::vector<std::string> people;
  while (row.Next()) people.push_back(Person(call, row).Text());
  return JsonList(people);
}

// Rivals answer first, so what they accept or ask shows in this very reply.
std::string List(Call& call) {
  LetRivalsAnswer(call);
  const int me = call.caller.uid, today = Today(call);
  std::vector<std::string> friends;
  {
    auto row = call.db.Run(PERSON
                           ", IFNULL(g.day,0) FROM friends f JOIN players p ON p.uid=f.friend"
                           " LEFT JOIN gifts g ON g.uid=f.uid AND g.friend=f.friend"
                           " WHERE f.uid=? AND f.accepted=1 ORDER BY p.level DESC, p.uid",
                           me);
    while (row.Next()) {
      // A friend who never got a gift has no row in gifts and comes with day 0. Once one is sent
      // today, gift_send falls to 0 while send_count becomes 1.
      const bool sent = row.Int(5) == today;
      friends.push_back(Person(call, row)
                            .Add("point", 0)
                            .Add("gift_send", int(!sent))
                            .Add("send_count", int(sent))
                            .Add("date_key", today)
                            .Add("sended", sent)
                            .Text());
    }
  }
  // Requests to the caller are rows under others, the caller's own lie under the caller. Refused
  // ones appear in neither list: for the one who asked, the request just vanishes, though Invite
  // still knows of it.
  return JsonObject()
      .Raw("friends", JsonList(friends))
      .Raw("friends_request",
           People(call, call.db.Run(PERSON " FROM friends f JOIN players p ON p.uid=f.uid"
                                           " WHERE f.friend=? AND f.accepted=0 ORDER BY f.time",
                                    me)))
      .Raw("my_request",
           People(call, call.db.Run(PERSON " FROM friends f JOIN players p ON p.uid=f.friend"
                                           " WHERE f.uid=? AND f.accepted=0 ORDER BY f.time",
                                    me)))
      .Add("send_count", GiftsToday(call))
      .Add("date_key", today)
      .Text();
}

// Checks the player that a request is about; the handlers use the uid only after this, so no row
// is written for oneself or for a player who doesn't exist.
int Target(Call& call) {
  const int uid = int(call.body["target_uid"].Int());
  if (uid == call.caller.uid) throw Refusal(kMyself, "that's you");
  if (!call.db.Run("SELECT 1 FROM players WHERE uid=?", uid).Next()) {
    throw Refusal(kNotAvailable, "no such player");
  }
  return uid;
}

std::string Invite(Call& call) {
  const int me = call.caller.uid, other = Target(call);
  // Who was refused waits a day.
  call.db.Execute("DELETE FROM friends WHERE uid=? AND friend=? AND accepted=? AND time<=?", me,
                  other, int(kRefused), call.server.Now() - engine::kDay);
  // Any row that is left blocks a new request, including a refusal less than a day old. It also
  // makes sure that the plain INSERT below meets no row of this pair.
  for (State state : {kAsked, kFriends, kRefused})
    if (Has(call, me, other, state)) throw Refusal(kAlreadyRequested, "already asked");
  // Two requests that cross would leave a row in each direction; the caller is told to accept the
  // one that is there.
  if (Has(call, other, me, kAsked)) throw Refusal(kRequestedMe, "has asked you");
  // Both lists need room already now, and Accept checks again, since either can fill up while the
  // request waits.
  if (Friends(call, me) >= kMostFriends) throw Refusal(kMyListFull, "your list is full");
  if (Friends(call, other) >= kMostFriends) throw Refusal(kTheirListFull, "their list is full");
  if (Count(call, "SELECT COUNT(*) FROM friends WHERE uid=? AND accepted=0", me) >= kMostRequests)
    throw Refusal(kRequestsFull, "too many requests");
  // The oldest requests give way, or a few strangers could keep everybody else out.
  call.db.Execute(
      "DELETE FROM friends WHERE friend=?1 AND accepted=0 AND uid NOT IN"
      " (SELECT uid FROM friends WHERE friend=?1 AND accepted=0 ORDER BY time DESC, uid LIMIT ?2)",
      other, kMostRequests - 1);
  // The deletion left the other player at most the 19 newest requests, so this one makes 20 at
  // most.
  call.db.Execute("INSERT INTO friends(uid,friend,accepted,time) VALUES(?,?,0,?)", me, other,
                  call.server.Now());
  return "";
}

std::string Accept(Call& call) {
  const int me = call.caller.uid, other = Target(call);
  // The request lies under the one who sent it, hence the other player comes first.
  if (!Has(call, other, me, kAsked)) throw Refusal(kNotAvailable, "no request");
  if (Friends(call, me) >= kMostFriends) throw Refusal(kMyListFull, "your list is full");
  if (Friends(call, other) >= kMostFriends) throw Refusal(kTheirListFull, "their list is full");
  Befriend(call, me, other);
  return "";
}

std::string Refuse(Call& call) {
  // The row is kept and gets the time of the refusal, from which the day of waiting in Invite is
  // counted. Its uid is the one who asked, its friend the caller. No changed row means that there
  // was no open request.
  if (!call.db.Execute(
          "UPDATE friends SET accepted=?, time=? WHERE uid=? AND friend=? AND accepted=0",
          int(kRefused), call.server.Now(), Target(call), call.caller.uid)) {
    throw Refusal(kNotAvailable, "no request");
  }
  return "";
}

// Ends a friendship, or takes back a request.
std::string Drop(Call& call, State state) {
  const int me = call.caller.uid, other = Target(call);
  // The state is part of the condition, so cancelling can't end a friendship, and neither call can
  // clear away a refusal to ask again sooner.
  if (!call.db.Execute("DELETE FROM friends WHERE uid=? AND friend=? AND accepted=?", me, other,
                       int(state))) {
    throw Refusal(kNotAvailable, "nothing to end");
  }
  // A friendship has its second row under the other player. With a request there is none to
  // remove, and what the other one has asked stays.
  if (state == kFriends) call.db.Execute("DELETE FROM friends WHERE uid=? AND friend=?", other, me);
  return "";
}

std::string Gift(Call& call) {
  const int me = call.caller.uid, other = Target(call);
  if (!Has(call, me, other, kFriends)) throw Refusal(kNotAvailable, "not a friend");
  if (GiftsToday(call) >= kGiftsADay) throw Refusal(kTooManyGifts, "enough for today");
  // One row a pair: a first gift inserts it, a later day overwrites the day, and on the same day
  // the WHERE leaves it unchanged, which is how a second gift is noticed.
  if (!call.db.Execute("INSERT INTO gifts VALUES(?,?,?) ON CONFLICT DO UPDATE SET day=excluded.day"
                       " WHERE day<>excluded.day",
                       me, other, Today(call))) {
    throw Refusal(kNoGift, "already sent today");
  }
  // A rival returns the favour.
  const int from = other <= kRivals ? other : me, to = other <= kRivals ? me : other;
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", from);
  row.Next();
  SendMail(call, to, "Gift", row.Text(0), "JEWEL", 0, 10);
  return "";
}

// Ten of those around a player chosen at random: to shuffle all of them takes too long.
std::string Recommend(Call& call) {
  const int last = Count(call, "SELECT MAX(uid) FROM players WHERE uid>=?", 0);
  // An even chance decides between the range of the rivals and the uids from there to the last, so
  // neither group crowds out the other by its number. Random needs its bounds in order, so `last`
  // must not be below kRivals.
  const int middle =
      call.server.Random(0, 1) ? call.server.Random(1, kRivals) : call.server.Random(kRivals, last);
// Breaks off after q.uid: each use adds the comparison, the order, the limit and the closing
// bracket. Whoever has a row with the caller in either direction, whatever its state, is no
// stranger.
#define STRANGERS                                                              \
  "(SELECT uid FROM players q WHERE q.uid<>?1 AND q.server=?2"                 \
  " AND NOT EXISTS(SELECT 1 FROM friends f WHERE f.uid=?1 AND f.friend=q.uid)" \
  " AND NOT EXISTS(SELECT 1 FROM friends f WHERE f.uid=q.uid AND f.friend=?1) AND q.uid"
  // Up to 20 strangers from the middle upwards and 20 below it, and of these at most 40 the outer
  // query draws ten. Near an end of the uids one side gives fewer.
  return JsonObject()
      .Raw("recommend_friends",
           People(call, call.db.Run(PERSON " FROM players p WHERE p.uid IN " STRANGERS
                                           ">=?3 ORDER BY q.uid LIMIT 20) OR p.uid IN " STRANGERS
                                           "<?3 ORDER BY q.uid DESC LIMIT 20)"
                                           " ORDER BY RANDOM() LIMIT 10",
                                    call.caller.uid, call.caller.server, middle)))
      .Text();
#undef STRANGERS
}

std::string Find(Call& call) {
  const std::string& name = call.body["nickname"].text;
  // The size is in bytes, so a name in a script of three bytes a letter may have 26 of them.
  if (name.empty() || name.size() > 80) throw Refusal(kNotFound, "no name");
  if (call.db.Run("SELECT 1 FROM players WHERE uid=? AND nickname=?", call.caller.uid, name)
          .Next()) {
    throw Refusal(kMyself, "that's you");
  }
  // Finds names by their beginning: 1114111 is U+10FFFF, the last code point, so the range for
  // "Ann" takes in "Ann" and "Anna" but not "An" or "Bob". Unlike with LIKE, a % or _ in the name
  // stands for itself.
  return JsonObject()
      .Raw("find_list", People(call, call.db.Run(PERSON " FROM players p WHERE p.nickname>=?1"
                                                        " AND p.nickname<?1||char(1114111)"
                                                        " AND p.uid<>?2 AND p.server=?3"
                                                        " ORDER BY p.nickname LIMIT 20",
                                                 name, call.caller.uid, call.caller.server)))
      .Text();
}

std::string KeepSnapshot(Call& call) {
  if (!call.body["data"].IsObject()) throw Refusal(kBadRequest, "no snapshot");
  call.db.Execute("UPDATE players SET snapshot=? WHERE uid=?",
                  SignedBy(call, call.body["data"], "nick"), call.caller.uid);
  return "";
}

// An unknown uid gives an empty text, for which Handle sends no data at all. The stored text goes
// out as it is, so it must be JSON.
std::string Snapshot(Call& call, std::int64_t uid) {
  auto row = call.db.Run("SELECT snapshot FROM players WHERE uid=?", uid);
  return row.Next() ? JsonObject().Raw("data", row.Text(0)).Text() : "";
}

std::string Snapshots(Call& call) {
  std::vector<std::string> list;
  // Unknown uids are skipped, so the list may be shorter than the one asked for, and places in the
  // two don't correspond.
  for (const Json& uid : call.List("uids", 100)) {
    const std::string snapshot = Snapshot(call, uid.Int());
    if (!snapshot.empty()) list.push_back(snapshot);
  }
  return JsonList(list);
}

}  // namespace

// Up to three rivals of the server become friends at once, without a request; fewer when it has
// fewer. The limit of friends isn't looked at.
void GiveFriends(Call& call, int uid, int server) {
  std::vector<int> rivals;
  {
    auto row =
        call.db.Run("SELECT uid FROM players WHERE uid<=? AND server=? ORDER BY RANDOM() LIMIT 3",
                    kRivals, server);
    while (row.Next()) rivals.push_back(int(row.Int(0)));
  }
  for (int rival : rivals) Befriend(call, uid, rival);
}

void AddFriends(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("friends/list", Access::Player, List);
  server.Add("friends/invite", Access::Player, Invite);
  server.Add("friends/accept", Access::Player, Accept);
  server.Add("friends/refuse", Access::Player, Refuse);
  server.Add("friends/cancel", Access::Player, [](Call& call) { return Drop(call, kAsked); });
  server.Add("friends/remove", Access::Player, [](Call& call) { return Drop(call, kFriends); });
  server.Add("friends/gift", Access::Player, Gift);
  server.Add("friends/recommend", Access::Player, Recommend);
  server.Add("friends/find", Access::Player, Find);
  server.Add("users/battle/save", Access::Player, KeepSnapshot);
  // Lookup, because `uid` names somebody else here: with Player, Authorize would refuse any but
  // the caller's own. The next path gets by with Player, as its list is called `uids`.
  server.Add("users/battle/info", Access::Lookup,
             [](Call& call) { return Snapshot(call, call.body["uid"].Int()); });
  server.Add("users/battle/infos", Access::Player, Snapshots);
}

}  // namespace localserver
