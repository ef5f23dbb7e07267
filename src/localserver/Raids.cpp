/*
 * Runs the raids, in which several players wear down one dragon, and a jackpot that all pay into;
 * both live in the database. A raid is opened by Create, or by an invented friend while somebody
 * lists; Enter spends an entry and marks a run as under way, End needs that mark and takes the
 * damage off, and Claim hands out the reward once the dragon is dead or the time is over. Nothing
 * runs in the background: List makes up for the rivals' hits and closes what is out of time, and
 * LoadPot adds what the pot has gained since it was last asked for.
 */
#include <algorithm>

#include "localserver/Content.h"
#include "localserver/GameServer.h"
#include "localserver/Players.h"
#include "localserver/Rivals.h"

namespace localserver {
namespace {

constexpr std::int64_t kLasts = 2 * 3600;
// A rival stops after the free entries, a player may go on to the fourth.
constexpr int kFreeEntries = 3, kMostEntries = 4;  // the last one costs jewels

// The queries spell these values out as bare numbers, so a change here has to be made there too. A
// raid given up is left out wherever they ask for states 2 and 3, which are those with a reward.
enum State { kRunning = 1, kTimeOver = 2, kKilled = 3, kGivenUp = 4 };
enum Title { kOpener = 1, kMostDamage = 2, kLastHit = 3, kMember = 4 };
enum RaidCode { kGone = 90000, kClosed = 90001, kNoEntryLeft = 90008 };

// Load reads the columns by their place, so the order here and there must agree. The join finds a
// raid only while its owner has a row among the players.
constexpr const char* kRaid =
    "SELECT r.id, r.owner, p.nickname, r.raid_index, r.state, r.lv, r.permit, r.start, r.end, r.hp,"
    " r.last_hit, r.helped FROM raids r JOIN players p ON p.uid=r.owner WHERE r.id=?";

// A copy of the row as it was when loaded; later changes don't show in it. `hp` is a percentage
// that starts at 100, `lastHit` is a uid, and `helped` is the time up to which the rivals' hits
// have been dealt with.
struct Raid {
  int id = 0, owner = 0;
  std::string nickname;
  int index = 0, state = 0, lv = 0, permit = 0;
  std::int64_t start = 0, end = 0;
  double hp = 0;
  int lastHit = 0;
  std::int64_t helped = 0;
};

Raid Load(Call& call, int id) {
  auto row = call.db.Run(kRaid, id);
  if (!row.Next()) throw Refusal(kGone, "no such raid");
  return {int(row.Int(0)), int(row.Int(1)), row.Text(2),      int(row.Int(3)),
          int(row.Int(4)), int(row.Int(5)), int(row.Int(6)),  row.Int(7),
          row.Int(8),      row.Real(9),     int(row.Int(10)), row.Int(11)};
}

// Gives 0 if there is none. The end is tested as well as the state, because a raid whose time is
// over keeps state 1 until somebody lists raids.
int RunningOf(Call& call, int owner) {
  auto row = call.db.Run("SELECT id FROM raids WHERE owner=? AND state=1 AND end>?", owner,
                         call.server.Now());
  return row.Next() ? int(row.Int(0)) : 0;
}

// Who is a member already keeps his row, with his entries and damage. Membership alone is no
// entry: those are counted in `joined`.
void Join(Call& call, int raid, int uid) {
  call.db.Execute("INSERT OR IGNORE INTO raid_members(raid,uid) VALUES(?,?)", raid, uid);
}

// Several may fight at once, each against the dragon as it was when he came: told is what he dealt,
// and the titles go by what he took off.
void Hit(Call& call, const Raid& raid, int uid, double dealt, bool counts = true) {
  dealt = std::clamp(dealt, 0.0, 100.0);
  // With 3 left and 5 dealt, the list of hits gets 5, while the total and the dragon's health
  // change by 3. A run that doesn't count is still listed and ended, but changes neither.
  const double damage = counts ? std::min(dealt, raid.hp) : 0;
  // A tiny remainder from the arithmetic with fractions counts as nothing, or the dragon would
  // live on with a health that shows as zero.
  const double left = raid.hp - damage < 0.001 ? 0 : raid.hp - damage;
  // The hits are kept as a text with commas, such as 5,2.5, which Members only has to put in
  // brackets to get a JSON list.
  const std::string text = JsonNumber(dealt);
  call.db.Execute(
      "UPDATE raid_members SET fighting=0, total=total+?, damage=damage||iif(damage='','',',')||?"
      " WHERE raid=? AND uid=?",
      damage, text, raid.id, uid);
  // The health is written as worked out from `raid`, not subtracted in the database, so `raid` has
  // to be loaded just before. The last hit changes only if something was taken off.
  call.db.Execute(
      "UPDATE raids SET hp=?, last_hit=iif(?,?,last_hit), state=iif(?,3,state) WHERE id=?", left,
      damage > 0, uid, left <= 0, raid.id);
}

// Rivals join public raids: about one hit every two minutes.
void LetRivalsFight(Call& call, int id) {
  constexpr std::int64_t pause = 120;
  const std::int64_t now = call.server.Now();
  for (;;) {
    // Loaded anew each time, since a hit changes the health and may end the raid.
    const Raid raid = Load(call, id);
    // One hit is due for every 120 seconds since `helped`, up to now or the raid's end. If 300
    // seconds have passed, those at 120 and 240 are dealt, and the one at 360 has to wait.
    if (raid.state != kRunning || !raid.permit || raid.helped + pause > std::min(now, raid.end))
      return;
    // Moved on before anything can skip the hit. Otherwise a turn that falls to the owner would
    // come up again without the time advancing.
    call.db.Execute("UPDATE raids SET helped=? WHERE id=?", raid.helped + pause, id);
    // The same five come back, until each has used up the entries.
    const int rival = 1 + (id * 31 + call.server.Random(0, 4) * 37) % kRivals;
    if (rival == raid.owner) continue;
    Join(call, id, rival);
    // No row changes once the rival has used up his entries; his turn then passes without a hit.
    if (call.db.Execute(
            "UPDATE raid_members SET joined=joined+1 WHERE raid=? AND uid=? AND joined<?", id,
            rival, kFreeEntries)) {
      // Takes off 1 to 6 percent. Five rivals with three entries each reach 90 at most, so a raid
      // isn't won by them alone.
      Hit(call, raid, rival, call.server.Random(100, 600) / 100.0);
    }
  }
}

int Open(Call& call, int owner, int index, bool permit, std::int64_t start) {
  const auto& rows = call.server.GetContent().Table("Raid");
  const auto row =
      std::find_if(rows.begin(), rows.end(), [&](const Json& r) { return r["id"].Int() == index; });
  // If the table is empty there is nothing to check against: any positive index is taken, at level
  // 1.
  if (index <= 0 || (row == rows.end() && !rows.empty())) throw Refusal(kBadRequest, "no such egg");
  call.db.Execute(
      "INSERT INTO raids(owner,raid_index,lv,permit,state,start,end,hp,helped) "
      "VALUES(?,?,?,?,1,?,?,100,?)",
      owner, index, rows.empty() ? 1 : (*row)["lv"].Int(), permit, start, start + kLasts, start);
  // Read before Join, which inserts a row of its own.
  const int id = int(call.db.LastId());
  Join(call, id, owner);
  return id;
}

// Friends open raids of their own, mostly of a level that suits them.
void LetFriendsOpen(Call& call) {
  const auto& rows = call.server.GetContent().Table("Raid");
  if (rows.empty()) return;
  std::vector<int> idle;
  int running = 0;
  {
    // Uids up to kRivals belong to the invented players. A friend counts as busy until his raid's
    // end time, even if the dragon is dead before.
    auto row = call.db.Run(
        "SELECT f.friend, EXISTS(SELECT 1 FROM raids r WHERE r.owner=f.friend AND r.end>?) FROM "
        "friends f"
        " WHERE f.uid=? AND f.accepted=1 AND f.friend<=?",
        call.server.Now(), call.caller.uid, kRivals);
    while (row.Next()) {
      if (row.Int(1)) {
        ++running;
      } else {
        idle.push_back(int(row.Int(0)));
      }
    }
  }
  // Stops at two raids of friends, and otherwise opens one in about a third of the calls.
  if (running >= 2 || idle.empty() || call.server.Random(1, 3) != 1) return;
  const int friendUid = idle[call.server.Random(0, int(idle.size()) - 1)];
  // A strength of 0.5 gives level 11.
  const int lv = 1 + int(RivalStrength(friendUid) * 20);
  std::vector<int> eggs;
  for (const Json& row : rows) {
    if (row["lv"].Int() == lv) eggs.push_back(int(row["id"].Int()));
  }
  // If the table has no raid of exactly this level, none is opened this time.
  if (!eggs.empty()) {
    Open(call, friendUid, eggs[call.server.Random(0, int(eggs.size()) - 1)], true,
         call.server.Now());
  }
}

std::string Members(Call& call, int id) {
  std::vector<std::string> members;
  auto row = call.db.Run(
      "SELECT m.uid, p.nickname, m.joined, m.damage FROM raid_members m JOIN players p ON "
      "p.uid=m.uid"
      " WHERE m.raid=? ORDER BY m.total DESC",
      id);
  while (row.Next()) {
    const int joined = int(row.Int(2));
    // Who has entered twice gets a `jewel_count` of 0 and a `max_count` of 3; after the fourth
    // entry they are 1 and 4.
    members.push_back(JsonObject()
                          .Add("uid", row.Int(0))
                          .Add("nickname", row.Text(1))
                          .Add("join_count", joined)
                          .Add("jewel_count", std::max(0, joined - kFreeEntries))
                          .Add("max_count", std::max(kFreeEntries, joined))
                          .Raw("damage", "[" + row.Text(3) + "]")
                          .Text());
  }
  return JsonList(members);
}

// Loads the raid itself, so that a caller who has just changed it answers with the new state.
std::string Info(Call& call, int id) {
  const Raid raid = Load(call, id);
  return JsonObject()
      .Add("id", raid.id)
      .Add("uid", raid.owner)
      .Add("nickname", raid.nickname)
      .Add("raid_index", raid.index)
      .Add("raid_state", raid.state)
      .Add("raid_lv", raid.lv)
      .Add("raid_permit", raid.permit)
      .Add("raid_start", raid.start)
      .Add("raid_end", raid.end)
      .Add("boss_hp", raid.hp)
      .Add("boss_hp_max", 100)
      .Raw("join_member", Members(call, id))
      .Text();
}

// One player can hold several titles and gets an entry for each.
std::string Titles(Call& call, const Raid& raid) {
  std::vector<std::string> titles;
  int best = 0;
  auto row = call.db.Run(
      "SELECT m.uid, p.nickname, CAST(m.total AS INTEGER), m.joined FROM raid_members m"
      " JOIN players p ON p.uid=m.uid WHERE m.raid=? ORDER BY m.total DESC, m.uid",
      raid.id);
  while (row.Next()) {
    const int uid = int(row.Int(0));
    const bool fought = row.Int(3) > 0;
    // The rows come by falling total, so the first who fought has dealt the most; equal totals go
    // to the lower uid. An owner who never entered is passed over.
    if (!best && fought) best = uid;
    const std::pair<Title, bool> held[] = {{kOpener, uid == raid.owner},
                                           {kMostDamage, uid == best},
                                           {kLastHit, raid.state == kKilled && uid == raid.lastHit},
                                           {kMember, fought}};
    for (const auto& [title, holds] : held) {
      if (!holds) continue;
      // Of those who fought, who asks stands first: the game shows one name.
      const bool isFirst = title == kMember && uid == call.caller.uid;
      titles.insert(isFirst ? titles.begin() : titles.end(),
                    JsonObject()
                        .Add("type", int(title))
                        .Add("uid", uid)
                        .Add("nickname", row.Text(1))
                        .Raw("damage", "[" + row.Text(2) + "]")
                        .Text());
    }
  }
  return JsonList(titles);
}

// Reads the query to its end before anything else happens, because List changes raids while it
// goes through the ids.
std::vector<int> Ids(engine::Database::Query row) {
  std::vector<int> ids;
  while (row.Next()) ids.push_back(int(row.Int(0)));
  return ids;
}

std::string List(Call& call) {
  const int me = call.caller.uid;
  // Comes before the query, so that a raid opened just now is in the list.
  LetFriendsOpen(call);
  const auto visible =
      Ids(call.db.Run("SELECT id, start FROM raids WHERE owner=?1 AND state=1"
                      " UNION SELECT r.id, r.start FROM friends f JOIN raids r ON r.owner=f.friend"
                      " WHERE f.uid=?1 AND f.accepted=1 AND r.permit=1 AND r.state=1 ORDER BY 2",
                      me));
  for (int id : visible) LetRivalsFight(call, id);
  // Has to follow the rivals' hits. LetRivalsFight leaves a raid alone once it isn't running, and
  // the hits due before its end would be lost.
  call.db.Execute("UPDATE raids SET state=2 WHERE state=1 AND end<=?", call.server.Now());

  std::vector<std::string> running, ended;
  for (int id : visible) {
    // Asked again, as the steps above may have ended a raid that was still running when it was
    // selected.
    if (Load(call, id).state == kRunning) running.push_back(Info(call, id));
  }
  // The conditions are those of Claim, so what is listed as ended can be claimed. An owner is
  // included even if he never fought.
  for (int id : Ids(call.db.Run(
           "SELECT r.id FROM raids r JOIN raid_members m ON m.raid=r.id WHERE r.state IN (2,3)"
           " AND m.uid=?1 AND m.claimed=0 AND (m.joined>0 OR r.owner=?1) ORDER BY r.end",
           me))) {
    const Raid raid = Load(call, id);
    auto count = call.db.Run("SELECT COUNT(*) FROM raid_members WHERE raid=? AND joined>0", id);
    count.Next();
    ended.push_back(JsonObject()
                        .Add("id", raid.id)
                        .Add("uid", raid.owner)
                        .Add("nickname", raid.nickname)
                        .Add("raid_state", raid.state)
                        .Add("raid_index", raid.index)
                        .Add("raid_lv", raid.lv)
                        .Add("join_count", count.Int(0))
                        .Add("raid_start", raid.start)
                        .Add("raid_end", raid.end)
                        .Add("boss_hp", raid.hp)
                        .Raw("result", Titles(call, raid))
                        .Text());
  }
  return JsonObject()
      .Raw("result_list", JsonList(ended))
      .Raw("raid_list", JsonList(running))
      .Text();
}

std::string Create(Call& call) {
  if (RunningOf(call, call.caller.uid)) throw Refusal(kConflict, "one is running");
  Open(call, call.caller.uid, int(call.body["raid_index"].Int()),
       call.body["raid_permit"].Int() != 0, call.server.Now());
  return "";
}

std::string Enter(Call& call) {
  const int me = call.caller.uid, owner = int(call.body["target_uid"].Int());
  const int id = RunningOf(call, owner);
  if (!id) throw Refusal(kGone, "over");
  const bool isFriend =
      call.db.Run("SELECT 1 FROM friends WHERE uid=? AND friend=? AND accepted=1", me, owner)
          .Next();
  // The owner may enter his own raid even when it is closed to others; anyone else has to be an
  // accepted friend and needs the permit.
  if (owner != me && (!isFriend || !Load(call, id).permit))
    throw Refusal(kClosed, "not open to you");
  Join(call, id, me);
  // The limit is tested in the update itself: if no row changes, all entries are used. The entry
  // is spent here, whether or not the run is ever ended.
  if (!call.db.Execute(
          "UPDATE raid_members SET joined=joined+1, fighting=1 WHERE raid=? AND uid=? AND joined<?",
          id, me, kMostEntries)) {
    throw Refusal(kNoEntryLeft, "no entry left");
  }
  return "";
}

// Takes the run's damage off. It may end after the raid has: then it takes nothing off. Whose raid
// it was when it began may have left the game meanwhile.
std::string End(Call& call) {
  const int me = call.caller.uid;
  int id = 0;
  {
    // The newest run under way counts. The owner must be the one named, unless that player no
    // longer exists: then any raid with a run of the caller will do.
    auto row = call.db.Run(
        "SELECT r.id FROM raids r JOIN raid_members m ON m.raid=r.id WHERE m.uid=?2 AND "
        "m.fighting=1"
        " AND (r.owner=?1 OR NOT EXISTS(SELECT 1 FROM players WHERE uid=?1))"
        " ORDER BY r.id DESC LIMIT 1",
        call.body["target_uid"].Int(), me);
    // Hit clears the mark, so a second report of the same run is refused here.
    if (!row.Next()) throw Refusal(kClosed, "no run under way");
    id = int(row.Int(0));
  }
  const Raid raid = Load(call, id);
  const bool counts = raid.state == kRunning && raid.end > call.server.Now();
  Hit(call, raid, me, call.body["damage"].Real(), counts);
  return JsonObject().Raw("raid_info", Info(call, id)).Text();
}

std::string Claim(Call& call) {
  // Tests and marks in one statement, so a reward can be claimed once: the second time no row
  // changes.
  if (!call.db.Execute(
          "UPDATE raid_members SET claimed=1 WHERE raid=?1 AND uid=?2 AND claimed=0 AND EXISTS"
          "(SELECT 1 FROM raids r WHERE r.id=?1 AND r.state IN (2,3) AND (joined>0 OR r.owner=?2))",
          call.body["rid"].Int(), call.caller.uid)) {
    throw Refusal(kGone, "nothing to claim");
  }
  Lend(call, Goods::Raid, {call.body["rid"].Int()});
  return "";
}

int Own(Call& call) {
  const int id = RunningOf(call, call.caller.uid);
  if (!id) throw Refusal(kGone, "no raid of yours");
  return id;
}

std::string Modify(Call& call) {
  // Restarts the rivals' clock. After an hour behind closed doors 30 hits would otherwise fall due
  // at once.
  call.db.Execute("UPDATE raids SET permit=?, helped=? WHERE id=?",
                  call.body["raid_permit"].Int() != 0, call.server.Now(), Own(call));
  return "";
}

std::string GiveUp(Call& call) {
  const int id = Own(call);
  // This state earns no reward for anyone, the other members included.
  call.db.Execute("UPDATE raids SET state=? WHERE id=?", int(kGivenUp), id);
  return JsonObject().Raw("raid_info", Info(call, id)).Text();
}

// The pot: what all runs have paid in, and a number of five digits from 1 to 9 that nobody knows
// before it is drawn. Shown is the one drawn last.

int DrawNumber(Call& call) {
  int number = 0;
  // Drawn digit by digit to keep zeros out, which leaves 9 to the power of 5, or 59049, possible
  // numbers.
  for (int i = 0; i < 5; ++i) number = number * 10 + call.server.Random(1, 9);
  return number;
}

constexpr int kDrawsADay = 200;

// `number` is the one to be guessed and stays on the server until it is drawn; `shown` is the
// previous one, which clients may see.
struct Pot {
  int number = 0, shown = 0;
  std::int64_t amount = 0;
};

// Also creates the pot, with 1000 coins, when it is first asked for. After that it grows by a coin
// for each full minute, so 150 seconds add 2. Under a minute the row isn't touched: moving its
// time on at every request would keep a pot that is asked for often from growing.
Pot LoadPot(Call& call) {
  if (call.body["key"].text != "MINE") throw Refusal(kNotFound, "no such jackpot");
  const std::int64_t now = call.server.Now();
  call.db.Execute("INSERT OR IGNORE INTO jackpots VALUES('MINE',?,1000,?)", DrawNumber(call), now);
  // The rivals pay in too, a little every minute.
  call.db.Execute(
      "UPDATE jackpots SET pot=min(1000000000,pot+(?1-updated)/60), updated=?1 WHERE "
      "?1-updated>=60",
      now);
  // Until something has been drawn, 77777 is shown.
  auto row = call.db.Run(
      "SELECT number, IFNULL((SELECT value FROM meta WHERE key='drawn'),77777), pot FROM jackpots"
      " WHERE key='MINE'");
  row.Next();
  return {int(row.Int(0)), int(row.Int(1)), row.Int(2)};
}

std::string PotInfo(Call& call) {
  const Pot pot = LoadPot(call);
  return JsonObject()
      .Add("number", pot.shown)
      .Add("accumulate", pot.amount)
      .Raw("list", "[]")
      .Text();
}

// A hundredth of the chests that a run has broken, before each draw: a few coins.
std::string PayIn(Call& call) {
  constexpr int kMostPaid = 100;
  // Called for its effects: it refuses a wrong key and makes sure that there is a pot to pay into.
  // Past the daily limit nothing is added, but the answer still tells the pot.
  LoadPot(call);
  if (TimesToday(call, "devote") <= kDrawsADay)
    call.db.Execute("UPDATE jackpots SET pot=min(1000000000,pot+?)",
                    call.body["amount"].Int(0, 0, kMostPaid));
  return PotInfo(call);
}

std::string Draw(Call& call) {
  const Pot pot = LoadPot(call);
  const std::int64_t code = call.body["code"].Int();
  // Past the daily limit a draw still takes place and changes the number, but it can't win.
  const bool counts = TimesToday(call, "draw") <= kDrawsADay, won = counts && code == pot.number;
  // A win takes half of the pot, rounded down: 500 of 1001.
  const std::int64_t paid = won ? pot.amount / 2 : 0;
  // A new number is set after every draw, won or not, since the answer gives the old one away.
  call.db.Execute("UPDATE jackpots SET pot=pot-?, number=?", paid, DrawNumber(call));
  call.db.Execute("INSERT OR REPLACE INTO meta VALUES('drawn',?)", pot.number);
  if (won) {
    Lend(call, Goods::Jackpot, {paid});
    // The news of it will be believed.
    call.db.Execute("INSERT OR REPLACE INTO tallies VALUES(?,'won',?,?)", call.caller.uid,
                    Today(call), paid);
  }
  // PotInfo loads the pot again, so `value` already has the reduced amount and shows the number
  // just drawn.
  return JsonObject()
      .Add("is_success", won)
      .Add("prev", pot.number)
      .Add("give", paid)
      .Add("code", code)
      .Add("receipt", call.receipt)
      .Raw("value", PotInfo(call))
      .Text();
}

}  // namespace

void AddRaids(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("raid/list", Access::Player, List);
  server.Add("raid/create", Access::Player, Create);
  server.Add("raid/join", Access::Player, Enter);
  server.Add("raid/end", Access::Player, End);
  server.Add("raid/reward", Access::Player, Claim);
  server.Add("raid/modify", Access::Player, Modify);
  server.Add("raid/giveup", Access::Player, GiveUp);
  server.Add("jackpot/state", Access::Player, PotInfo);
  server.Add("jackpot/devote", Access::Player, PayIn);
  server.Add("jackpot/result", Access::Player, Draw);
}

}  // namespace localserver
