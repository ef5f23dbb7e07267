#include <algorithm>

#include "engine/app/Calendar.h"
#include "engine/math/DateTime.h"
#include "localserver/GameServer.h"
#include "localserver/Players.h"
#include "localserver/Rivals.h"

namespace localserver {
namespace {

constexpr int kMostFriends = 20, kMostRequests = 20, kGiftsADay = 20;
constexpr std::int64_t kRivalThinks = 20;  // seconds until a rival answers a request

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

int Count(Call& call, const char* sql, int uid) {
  auto row = call.db.Run(sql, uid);
  row.Next();
  return int(row.Int(0));
}
int Friends(Call& call, int uid) {
  return Count(call, "SELECT COUNT(*) FROM friends WHERE uid=? AND accepted=1", uid);
}
int GiftsToday(Call& call) {
  auto row = call.db.Run("SELECT COUNT(*) FROM friends WHERE uid=? AND gift_day=?", call.caller.uid,
                         engine::DateTime::FromUnixSeconds(call.server.Now()).DateNumber());
  row.Next();
  return int(row.Int(0));
}

// A request lies under the one who sent it; a friendship under both.
bool Has(Call& call, int uid, int other, bool accepted) {
  return call.db
      .Run("SELECT 1 FROM friends WHERE uid=? AND friend=? AND accepted=?", uid, other, accepted)
      .Next();
}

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
  std::vector<int> asked;
  {
    auto row = call.db.Run(
        "SELECT friend FROM friends WHERE uid=? AND accepted=0 AND friend<=? AND time<=?",
        call.caller.uid, kRivals, now - kRivalThinks);
    while (row.Next()) asked.push_back(int(row.Int(0)));
  }
  for (int uid : asked) {
    if (Friends(call, call.caller.uid) < kMostFriends) Befriend(call, call.caller.uid, uid);
  }
  const int requests =
      Count(call, "SELECT COUNT(*) FROM friends WHERE friend=? AND accepted=0", call.caller.uid);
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
  return uid <= kRivals ? now - (uid * 977 + now / 3600 * 131) % 30000 : updated;
}

JsonObject Person(Call& call, engine::Database::Query& row) {
  JsonObject person;
  person.Add("uid", row.Int(0))
      .Add("level", row.Int(1))
      .Add("server", row.Int(2))
      .Add("nickname", row.Text(3))
      .Add("updated", LastSeen(call, int(row.Int(0)), row.Int(4)));
  return person;
}

#define PERSON "SELECT p.uid, p.level, p.server, p.nickname, p.updated"

std::string People(Call& call, engine::Database::Query row) {
  std::vector<std::string> people;
  while (row.Next()) people.push_back(Person(call, row).Text());
  return JsonList(people);
}

std::string List(Call& call) {
  LetRivalsAnswer(call);
  const int me = call.caller.uid,
            today = engine::DateTime::FromUnixSeconds(call.server.Now()).DateNumber();
  std::vector<std::string> friends;
  {
    auto row = call.db.Run(PERSON
                           ", f.gift_day FROM friends f JOIN players p ON p.uid=f.friend"
                           " WHERE f.uid=? AND f.accepted=1 ORDER BY p.level DESC, p.uid",
                           me);
    while (row.Next()) {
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
  if (Has(call, me, other, true) || Has(call, me, other, false))
    throw Refusal(kAlreadyRequested, "already asked");
  if (Has(call, other, me, false)) throw Refusal(kRequestedMe, "has asked you");
  if (Friends(call, me) >= kMostFriends) throw Refusal(kMyListFull, "your list is full");
  if (Friends(call, other) >= kMostFriends) throw Refusal(kTheirListFull, "their list is full");
  if (Count(call, "SELECT COUNT(*) FROM friends WHERE friend=? AND accepted=0", other) >=
          kMostRequests ||
      Count(call, "SELECT COUNT(*) FROM friends WHERE uid=? AND accepted=0", me) >= kMostRequests) {
    throw Refusal(kRequestsFull, "too many requests");
  }
  call.db.Execute("INSERT INTO friends(uid,friend,accepted,time) VALUES(?,?,0,?)", me, other,
                  call.server.Now());
  return "";
}

std::string Accept(Call& call) {
  const int me = call.caller.uid, other = Target(call);
  if (!Has(call, other, me, false)) throw Refusal(kNotAvailable, "no request");
  if (Friends(call, me) >= kMostFriends) throw Refusal(kMyListFull, "your list is full");
  if (Friends(call, other) >= kMostFriends) throw Refusal(kTheirListFull, "their list is full");
  Befriend(call, me, other);
  return "";
}

std::string Drop(Call& call, bool mine, bool accepted) {
  const int me = call.caller.uid, other = Target(call);
  const int from = mine ? me : other, to = mine ? other : me;
  if (!call.db.Execute("DELETE FROM friends WHERE uid=? AND friend=? AND accepted=?", from, to,
                       accepted)) {
    throw Refusal(kNotAvailable, "nothing to end");
  }
  if (accepted) call.db.Execute("DELETE FROM friends WHERE uid=? AND friend=?", to, from);
  return "";
}

std::string Gift(Call& call) {
  const int me = call.caller.uid, other = Target(call),
            today = engine::DateTime::FromUnixSeconds(call.server.Now()).DateNumber();
  if (!Has(call, me, other, true)) throw Refusal(kNotAvailable, "not a friend");
  if (GiftsToday(call) >= kGiftsADay) throw Refusal(kTooManyGifts, "enough for today");
  if (!call.db.Execute("UPDATE friends SET gift_day=? WHERE uid=? AND friend=? AND gift_day<>?",
                       today, me, other, today)) {
    throw Refusal(kNoGift, "already sent today");
  }
  // A rival returns the favour.
  const int from = other <= kRivals ? other : me, to = other <= kRivals ? me : other;
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", from);
  row.Next();
  SendMail(call, to, "Gift", row.Text(0), "JEWEL", 0, 10);
  return "";
}

std::string Recommend(Call& call) {
  return JsonObject()
      .Raw("recommend_friends",
           People(call, call.db.Run(
                            PERSON
                            " FROM players p WHERE p.uid<>?1 AND p.server=?2"
                            " AND NOT EXISTS(SELECT 1 FROM friends f"
                            " WHERE (f.uid=?1 AND f.friend=p.uid) OR (f.uid=p.uid AND f.friend=?1))"
                            " ORDER BY RANDOM() LIMIT 10",
                            call.caller.uid, call.caller.server)))
      .Text();
}

std::string Find(Call& call) {
  const std::string& name = call.body["nickname"].text;
  if (name.empty() || name.size() > 80) throw Refusal(kNotFound, "no name");
  if (call.db.Run("SELECT 1 FROM players WHERE uid=? AND nickname=?", call.caller.uid, name)
          .Next()) {
    throw Refusal(kMyself, "that's you");
  }
  return JsonObject()
      .Raw("find_list",
           People(call, call.db.Run(PERSON " FROM players p WHERE substr(p.nickname,1,length(?1))"
                                           "=?1 COLLATE NOCASE AND p.uid<>?2 AND p.server=?3"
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

std::string Snapshot(Call& call, std::int64_t uid) {
  auto row = call.db.Run("SELECT snapshot FROM players WHERE uid=?", uid);
  return row.Next() ? JsonObject().Raw("data", row.Text(0)).Text() : "";
}

std::string Snapshots(Call& call) {
  std::vector<std::string> list;
  for (const Json& uid : call.body["uids"].items) {
    if (list.size() == 100) break;
    const std::string snapshot = Snapshot(call, uid.Int());
    if (!snapshot.empty()) list.push_back(snapshot);
  }
  return JsonList(list);
}

}  // namespace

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
  server.Add("friends/refuse", Access::Player, [](Call& call) { return Drop(call, false, false); });
  server.Add("friends/cancel", Access::Player, [](Call& call) { return Drop(call, true, false); });
  server.Add("friends/remove", Access::Player, [](Call& call) { return Drop(call, true, true); });
  server.Add("friends/gift", Access::Player, Gift);
  server.Add("friends/recommend", Access::Player, Recommend);
  server.Add("friends/find", Access::Player, Find);
  server.Add("users/battle/save", Access::Player, KeepSnapshot);
  server.Add("users/battle/info", Access::Lookup,
             [](Call& call) { return Snapshot(call, call.body["uid"].Int()); });
  server.Add("users/battle/infos", Access::Player, Snapshots);
}

}  // namespace localserver
