#include <algorithm>
#include <charconv>
#include <cmath>
#include <regex>

#include "engine/app/Calendar.h"
#include "engine/math/DateTime.h"
#include "localserver/Content.h"
#include "localserver/GameServer.h"
#include "localserver/Players.h"
#include "localserver/Rivals.h"

namespace localserver {
namespace {

using engine::kDay;

constexpr int kRoomSize = 50;  // players in a room of a season
constexpr int kListed = 100;   // entries of a list
constexpr int kArenaStart = 1000, kArenaStake = 10;
// More than the free tickets of a day and those that somebody would buy. A duel is longer, also in
// a game that runs fast.
constexpr int kDuelsADay = 150, kShortestWin = 3;
// Others can't pull a player down further than this in a day, with however many accounts.
constexpr int kDefeatsADay = 10;
// Boards that nobody has looked at before. A game asks for a dozen a week.
constexpr int kNewBoardsADay = 50;

// Of the text "Forest_S12_3" its first word, "Forest".
std::string_view Mode(std::string_view key) { return key.substr(0, key.find('_')); }

bool IsSeason(std::string_view key) {
  const auto mode = Mode(key);
  return mode == "Forest" || mode == "FrozenValley" || mode == "Spring";
}

// The rankings that the game has. Any other would be one more board to keep, with rivals on it.
std::string CheckedKey(Call& call) {
  static const std::regex known(
      "(?:(?:WSR|WWR|PVP|Challenge_(?:TREASURE|TOWER|BOSS))(?:_S(\\d{1,3}))?|WSR_[A-Z]{0,4}"
      "|TrainingCenter|(?:Forest|FrozenValley|Spring)_S(\\d{1,2})(?:_\\d{1,3}){0,3})");
  const std::string& key = call.body["key"].text;
  std::smatch parts;
  const bool isKnown = key.size() < 40 && std::regex_match(key, parts, known) &&
                       (!parts[1].matched || call.server.GetContent().HasServer(stoi(parts[1]))) &&
                       (!parts[2].matched || stoi(parts[2]) <= 54);
  if (!isKnown) throw Refusal(kBadRequest, "no such ranking");
  return key;
}

// A board is a key within a period. The rooms of a season carry their week in the key, and weeks
// have the same numbers next year: such a room is the same until it has been left for long.
std::int64_t Period(Call& call, const std::string& key, int weeksAgo = 0) {
  const std::int64_t now = call.server.Now();
  if (!IsSeason(key)) return engine::WeekStart(now) - weeksAgo * 7 * kDay;
  auto row = call.db.Run("SELECT MAX(period) FROM scores WHERE board=?", key);
  const std::int64_t latest = row.Next() && !row.IsNull(0) ? row.Int(0) : 0;
  return latest > now - 90 * kDay ? latest : engine::WeekStart(now);
}

struct Board {
  std::string key;
  std::int64_t period;
};

void SetScore(Call& call, const Board& board, int uid, std::string_view digits, bool keepBest) {
  while (digits.size() > 1 && digits.front() == '0') digits.remove_prefix(1);
  // Longer numbers are larger, and those of one length sort as texts do.
  call.db.Execute(
      "INSERT INTO scores VALUES(?,?,?,?,?,?) ON CONFLICT DO "
      "UPDATE SET digits=excluded.digits, score=excluded.score, updated=excluded.updated "
      "WHERE NOT ? OR (excluded.digits,excluded.score)>(digits,score)",
      board.key, board.period, uid, int(digits.size()), digits, call.server.Now(), keepBest);
}

void EnterArena(Call& call, const Board& board) {
  const std::string start = std::to_string(kArenaStart);
  call.db.Execute("INSERT OR IGNORE INTO scores VALUES(?,?,?,?,?,?)", board.key, board.period,
                  call.caller.uid, int(start.size()), start, call.server.Now());
}

// As the game packs a damage: the letter of its thousands, three digits, decimals.
std::int64_t Packed(double damage) {
  if (damage <= 100000) return std::int64_t(damage);
  char unit = '@';
  for (; damage >= 1000; damage /= 1000) ++unit;
  return unit * 1000000LL + std::int64_t(damage * 1000);
}

double Unpacked(std::int64_t score) {
  if (score <= 100000) return double(score);
  constexpr std::int64_t kMostThousands = 20;  // nobody gets there, but some may say so
  const auto thousands = std::min(score / 1000000 - '@', kMostThousands);
  return double(score % 1000000) / 1000 * std::pow(1000, thousands);
}

// What a damage breaks out of the ore heart: chests, each half as hard again as the one before, and
// four digits of the next.
std::int64_t OreScore(double damage) {
  const auto hardness = [](int chest) { return 100 * chest * std::pow(1.5, chest); };
  int chests = 0;
  for (; damage >= hardness(chests + 1); ++chests) damage -= hardness(chests + 1);
  return chests * 10000LL + std::int64_t(damage / hardness(chests + 1) * 9999);
}

// With a `pace` above 1 he keeps up with the players.
std::int64_t RivalScore(std::string_view key, int uid, double power, unsigned seed, double pace) {
  const double strength = RivalStrength(uid);
  const int chance = int((unsigned(uid) * 2654435761u ^ seed * 40503u) >> 16 & 1023);
  const auto mode = Mode(key);
  constexpr std::int64_t kLastStage = 999;
  if (mode == "WSR") return std::min(std::int64_t(RivalStage(uid) * pace), kLastStage);
  if (mode == "PVP") return kArenaStart + int((strength - 0.5) * 40) * kArenaStake;
  // A player deals about his power in a second.
  if (mode == "TrainingCenter") return Packed(power * pace * (0.5 + chance / 1023.0));
  if (IsSeason(key)) {
    const double waves = 1 + int(strength * (mode == "Spring" ? 25 : 40)) + chance % 5;
    return std::int64_t(waves * pace) * 10000 + chance * 9;
  }
  if (key.starts_with("Challenge_TOWER")) {
    return std::int64_t((1 + strength * 40 + chance % 4) * pace) * 1000000 + chance % 15 * 10000 +
           chance * 9;
  }
  if (key.starts_with("Challenge_BOSS"))
    return std::int64_t(double(3 * OreScore(power * (150 + chance * 0.2))) * pace);
  if (key.starts_with("Challenge_TREASURE")) {
    // Fifteen monsters a wave; a wave is worth three stages of the road, from the tenth on nine.
    const int stage = int(RivalStage(uid) * pace);
    return std::int64_t(stage < 30 ? stage / 3 : 10 + (stage - 30) / 9) * 15 + chance % 15;
  }
  return std::int64_t(5 + strength * 80) + chance % 10;
}

// Of "Forest_S12_3" the 12.
int SeasonWeek(std::string_view key) {
  const auto at = key.find("_S");
  int week = 0;
  if (at != key.npos) std::from_chars(key.data() + at + 2, key.data() + key.size(), week);
  return week;
}

// How many times further than the best rival the players got on this board before.
double AheadOfRivals(Call& call, const Board& board, std::int64_t bestRival) {
  if (Mode(board.key) == "PVP") return 1;
  // A season's rooms have other names each week: "Forest_S12_3" is followed by "Forest_S13_1".
  const std::string boards = IsSeason(board.key) ? std::string(Mode(board.key)) + "_S*" : board.key;
  auto row = call.db.Run(
      "SELECT score FROM scores WHERE board GLOB ? AND period<=? AND uid>?"
      " ORDER BY digits DESC, score DESC LIMIT 1",
      boards, board.period, kRivals);
  if (!row.Next()) return 1;
  if (board.key == "TrainingCenter") return Unpacked(row.Int(0)) / Unpacked(bestRival);
  constexpr double kMost = 100;  // what is further is no true score
  return std::min(double(row.Int(0)) / double(bestRival), kMost);
}

// The first who looks at a board finds the rivals there already.
void SeatRivals(Call& call, const Board& board) {
  if (call.db
          .Run("SELECT 1 FROM scores WHERE board=? AND period=? LIMIT 1", board.key, board.period)
          .Next()) {
    return;
  }
  // The rooms of other weeks stay empty.
  const int away = std::abs(SeasonWeek(board.key) - engine::WeekNumber(call.server.Now()));
  const bool staysEmpty = IsSeason(board.key) && away > 1 && away < 51;
  unsigned seed = unsigned(board.period);
  for (unsigned char c : board.key) seed = seed * 31 + c;
  const auto mode = Mode(board.key);
  const auto underscore = board.key.rfind('_');
  const std::string last = underscore == board.key.npos ? "" : board.key.substr(underscore + 1);
  int server = 0;
  if (last.starts_with('S')) std::from_chars(last.data() + 1, last.data() + last.size(), server);

  const Content& content = call.server.GetContent();
  std::vector<int> seated;
  auto row =
      call.db.Run("SELECT uid, server, country FROM players WHERE uid<=? ORDER BY uid", kRivals);
  while (!staysEmpty && row.Next()) {
    const int uid = int(row.Int(0));
    if (IsSeason(board.key)) {
      if ((unsigned(uid) * 7919u + seed) % 8 != 0) continue;  // half a room
    } else if (mode == "WSR" && !server && !last.empty()) {
      if (row.Text(2) != last) continue;
    } else if (server && row.Int(1) != server) {
      continue;
    }
    seated.push_back(uid);
  }
  const bool isKept = !seated.empty() || call.body["update"].Int();
  if (isKept && TimesToday(call, "board") > kNewBoardsADay)
    throw Refusal(kConflict, "enough for today");
  if (seated.empty()) return;
  MakeRivals(call.db, content, call.server.Now());
  const auto score = [&](int uid, double pace) {
    return RivalScore(board.key, uid, RivalPower(content, uid), seed, pace);
  };
  std::int64_t best = 1;
  for (int uid : seated) best = std::max(best, score(uid, 1));
  const double ahead = AheadOfRivals(call, board, best);
  const double lead = Mode(board.key) == "TrainingCenter" ? 2 : 1.05;
  for (int uid : seated)
    SetScore(call, board, uid, std::to_string(score(uid, RivalPace(uid, ahead, lead))), true);
}

struct Entry {
  int uid;
  std::string json;
};

// Of a row with uid, name, score and profile.
Entry EntryOf(const engine::Database::Query& row, int rank) {
  return {int(row.Int(0)), JsonObject()
                               .Add("uid", row.Int(0))
                               .Add("rank", rank)
                               .Add("nickName", row.Text(1))
                               .Raw("score", row.Text(2))
                               .Raw("data", row.Text(3))
                               .Text()};
}

// `most` entries from the rank `first` on.
std::vector<Entry> Standing(Call& call, const Board& board, int first, int most) {
  std::vector<Entry> entries;
  auto row = call.db.Run(
      "SELECT s.uid, p.nickname, s.score, p.info FROM"
      " (SELECT uid, score FROM scores WHERE board=? AND period=?"
      "  ORDER BY digits DESC, score DESC, updated, uid LIMIT ? OFFSET ?) s"
      " CROSS JOIN players p ON p.uid=s.uid",
      board.key, board.period, most, first - 1);
  while (row.Next()) entries.push_back(EntryOf(row, first + int(entries.size())));
  return entries;
}

// 0 for who isn't on the board. Adds up the crowds above his own, and who is ahead in that.
int RankOf(Call& call, const Board& board, int uid) {
  auto row = call.db.Run(
      "SELECT 1+(SELECT IFNULL(SUM(players),0) FROM crowds WHERE board=m.board AND period=m.period"
      "  AND part>m.digits*100+substr(m.score,1,2))"
      " +(SELECT COUNT(*) FROM scores s WHERE s.board=m.board AND s.period=m.period"
      "  AND s.digits=m.digits AND s.score>m.score AND s.score<substr(m.score,1,2)||':')"
      " +(SELECT COUNT(*) FROM scores s WHERE s.board=m.board AND s.period=m.period"
      "  AND s.digits=m.digits AND s.score=m.score AND (s.updated,s.uid)<(m.updated,m.uid))"
      " FROM scores m WHERE m.board=? AND m.period=? AND m.uid=?",
      board.key, board.period, uid);
  return row.Next() ? int(row.Int(0)) : 0;
}

int PlayersOn(Call& call, const std::string& key, std::int64_t period) {
  auto row = call.db.Run("SELECT IFNULL(SUM(players),0) FROM crowds WHERE board=? AND period=?",
                         key, period);
  row.Next();
  return int(row.Int(0));
}

std::string Listing(Call& call, const Board& board, bool withList = true) {
  std::vector<std::string> list;
  if (withList)
    for (Entry& entry : Standing(call, board, 1, kListed)) list.push_back(std::move(entry.json));
  std::string mine = "null";
  if (const int rank = RankOf(call, board, call.caller.uid)) {
    auto row = call.db.Run(
        "SELECT s.uid, p.nickname, s.score, p.info FROM scores s JOIN players p ON p.uid=s.uid"
        " WHERE s.board=? AND s.period=? AND s.uid=?",
        board.key, board.period, call.caller.uid);
    if (row.Next()) mine = EntryOf(row, rank).json;
  }
  return JsonObject()
      .Raw("myInfo", mine)
      .Add("weekNumber", engine::WeekNumber(call.server.Now()))
      .Add("totalUserCount", PlayersOn(call, board.key, board.period))
      .Raw("rankings", JsonList(list))
      .Text();
}

void KeepProfile(Call& call) {
  if (call.body["data"].IsObject()) {
    call.db.Execute("UPDATE players SET info=? WHERE uid=?", SignedBy(call, call.body["data"]),
                    call.caller.uid);
  }
}

std::string_view ClaimedScore(Call& call) {
  const std::string_view digits = call.body["score"].Digits();
  if (digits.empty() || digits.size() > 1000) throw Refusal(kBadRequest, "no score");
  return digits;
}

std::string Weekly(Call& call) {
  const std::string key = CheckedKey(call);
  const Board board{key, Period(call, key)};
  KeepProfile(call);
  SeatRivals(call, board);
  if (call.body["update"].Int()) {
    // Fights alone move the arena's points; whoever enters gets the same start.
    if (Mode(key) == "PVP") {
      EnterArena(call, board);
    } else {
      SetScore(call, board, call.caller.uid, ClaimedScore(call), true);
    }
  }
  return Listing(call, board);
}

std::string LastWeek(Call& call) {
  std::string key = CheckedKey(call);
  std::int64_t period = Period(call, key, 1);
  if (IsSeason(key)) {
    // The key also holds the player's last rank, which changes with the very answer: the entry is
    // looked for in the whole week of the mode.
    const std::string week = key.substr(0, key.find('_', key.find('_') + 1)) + "_";
    auto row = call.db.Run(
        "SELECT board, period FROM scores WHERE uid=? AND substr(board,1,?)=?"
        " ORDER BY board=? DESC, period DESC LIMIT 1",
        call.caller.uid, int(week.size()), week, key);
    if (row.Next()) {
      key = row.Text(0);
      period = row.Int(1);
    }
  }
  return Listing(call, {key, period});
}

std::string Week(Call& call, int settledOn) {
  const std::int64_t now = call.server.Now();
  return JsonObject()
      .Add("weekNumber", engine::RankingWeek(now, settledOn))
      .Add("dateNumber", engine::DateTime::FromUnixSeconds(now).DateNumber())
      .Text();
}

std::string Daily(Call& call) {
  const std::string key = CheckedKey(call);
  const int today = engine::DateTime::FromUnixSeconds(call.server.Now()).DateNumber();
  const int day = int(call.body["day"].Int(today));
  const Board board{key, day};
  KeepProfile(call);
  if (day == today) {
    SeatRivals(call, board);
    if (call.body["update"].Int()) SetScore(call, board, call.caller.uid, ClaimedScore(call), true);
  }
  return Listing(call, board, call.body["listing"].Int() != 0);
}

std::string Yesterday(Call& call) {
  const std::string key = CheckedKey(call);
  return Listing(call,
                 {key, engine::DateTime::FromUnixSeconds(call.server.Now() - kDay).DateNumber()});
}

// Rooms fill one after another; the last one told has space.
std::string Sections(Call& call) {
  const std::string key = CheckedKey(call);
  const std::string section = std::to_string(call.body["section"].Int(0, 0, 1000));
  const int weekNumber = SeasonWeek(key);

  std::vector<std::string> counts;
  while (counts.size() < 1000) {
    const std::string room = std::to_string(counts.size());
    std::string name = key + "_" + room;
    if (call.body["multiple"].raw == "true") {
      if (Mode(key) == "Spring" && weekNumber >= 16) {
        name = key + "_" + section + "_" + room + "_" + std::to_string(weekNumber);
      } else if (section != "0") {
        name += "_" + section;
      }
    }
    const int players = PlayersOn(call, name, Period(call, name));
    counts.push_back(std::to_string(players));
    if (players < kRoomSize) break;
  }
  return JsonObject().Raw("countList", JsonList(counts)).Add("max", kRoomSize).Text();
}

Board Arena(Call& call) {
  const std::string key = CheckedKey(call);
  if (Mode(key) != "PVP") throw Refusal(kBadRequest, "no arena");
  const Board board{key, Period(call, key)};
  SeatRivals(call, board);
  EnterArena(call, board);
  return board;
}

// An invented rival of about the player's score: whoever else stands around him may show nothing,
// or can't be beaten.
Entry RivalNear(Call& call, const Board& board) {
  auto row = call.db.Run(
      "SELECT s.uid, p.nickname, s.score, p.info FROM scores s JOIN players p ON p.uid=s.uid"
      " WHERE s.board=?1 AND s.period=?2 AND s.uid<=?3 ORDER BY abs(s.score-(SELECT score FROM"
      " scores WHERE board=?1 AND period=?2 AND uid=?4)) LIMIT 1 OFFSET ?5",
      board.key, board.period, kRivals, call.caller.uid, call.server.Random(0, 5));
  return row.Next() ? EntryOf(row, RankOf(call, board, int(row.Int(0)))) : Entry{};
}

std::string Match(Call& call) {
  const Board board = Arena(call);
  constexpr int kReach = 8;
  const int rank = RankOf(call, board, call.caller.uid), first = std::max(1, rank - kReach);
  auto near = Standing(call, board, first, rank + kReach - first + 1);
  JsonObject data;
  data.Add("week", engine::WeekNumber(call.server.Now())).Add("myRank", rank);
  call.db.Execute("DELETE FROM duels WHERE uid=?", call.caller.uid);
  Entry opponent = RivalNear(call, board);
  for (int i = 1; i <= 3; ++i) {
    if (opponent.uid)
      call.db.Execute("INSERT INTO duels VALUES(?,?,?)", call.caller.uid, opponent.uid,
                      call.server.Now());
    data.Raw("match" + std::to_string(i), opponent.uid ? opponent.json : "null");
    std::erase_if(near, [&](const Entry& entry) {
      return entry.uid == call.caller.uid || entry.uid == opponent.uid;
    });
    opponent = near.empty() ? Entry{} : near[call.server.Random(0, int(near.size()) - 1)];
  }
  return data.Text();
}

std::string Result(Call& call) {
  const Board board = Arena(call);
  const int target = int(call.body["target_uid"].Int());
  const bool won = call.body["is_win"].Int() != 0;
  if (!call.db.Execute("DELETE FROM duels WHERE uid=? AND target=? AND offered<=?", call.caller.uid,
                       target, call.server.Now() - (won ? kShortestWin : 0))) {
    throw Refusal(kConflict, "not an offered opponent");
  }
  if (TimesToday(call, "duel") > kDuelsADay) throw Refusal(kConflict, "enough for today");
  KeepProfile(call);
  struct Place {
    int rank = 0;
    std::int64_t score = 0;
  };
  const auto place = [&](int uid) {
    auto row = call.db.Run("SELECT score FROM scores WHERE board=? AND period=? AND uid=?",
                           board.key, board.period, uid);
    return row.Next() ? Place{RankOf(call, board, uid), row.Int(0)} : Place();
  };
  const int uids[] = {call.caller.uid, target};
  const Place before[] = {place(uids[0]), place(uids[1])};
  const bool isSpared = won && TimesToday(call, "defeat", target) > kDefeatsADay;
  for (int i : {0, 1}) {
    if (i == 1 && isSpared) continue;
    const std::int64_t change = won == (i == 0) ? kArenaStake : -kArenaStake;
    SetScore(call, board, uids[i],
             std::to_string(std::max<std::int64_t>(0, before[i].score + change)), false);
  }
  JsonObject data;
  for (int i : {0, 1}) {
    const Place after = place(uids[i]);
    data.Raw(i == 0 ? "pvp_info" : "pvp_target_info", JsonObject()
                                                          .Add("is_win", int(won == (i == 0)))
                                                          .Add("after_rank", after.rank)
                                                          .Add("before_rank", before[i].rank)
                                                          .Add("after_score", after.score)
                                                          .Add("before_score", before[i].score)
                                                          .Text());
  }
  return data.Text();
}

}  // namespace

StagePlace PlaceOnTheRoad(Call& call, int uid) {
  if (!uid) uid = call.caller.uid;
  const std::string key = "WSR_S" + std::to_string(call.caller.server);
  const Board board{key, Period(call, key)};
  auto row = call.db.Run("SELECT score FROM scores WHERE board=? AND period=? AND uid=?", key,
                         board.period, uid);
  return row.Next() ? StagePlace{row.Int(0), RankOf(call, board, uid)} : StagePlace();
}

void AddRankings(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("rankings/weekly", Access::Player, Weekly);
  server.Add("rankings/season", Access::Player, Weekly);
  server.Add("rankings/weekly/search", Access::Player, LastWeek);
  server.Add("rankings/weekly/number", Access::Player, [](Call& call) { return Week(call, 0); });
  server.Add("rankings/weekly/custom/number", Access::Player,
             [](Call& call) { return Week(call, int(call.body["day"].Int(0, 0, 6))); });
  server.Add("rankings/weekly/section_info", Access::Player, Sections);
  server.Add("rankings/daily", Access::Player, Daily);
  server.Add("rankings/daily/search", Access::Player, Yesterday);
  server.Add("rankings/pvp/match", Access::Player, Match);
  server.Add("rankings/pvp/result", Access::Player, Result);
}

}  // namespace localserver
