/*
 * Answers the requests about accounts: login, choice of a server, loading and saving a player's
 * data, renaming and deletion. Login gives out a token that belongs to an account only;
 * SelectServer then finds or creates the player on that server and gives out a second token, bound
 * to him, for the requests that need a player. The handlers keep their state in the database and
 * return the reply as text, or throw a Refusal. AddAccounts registers each with the access that it
 * requires.
 */
#include <algorithm>
#include <array>
#include <map>

#include "engine/app/Log.h"
#include "engine/ui/text/Font.h"
#include "localserver/Content.h"
#include "localserver/Copies.h"
#include "localserver/GameServer.h"
#include "localserver/Players.h"

namespace localserver {
namespace {

// Save accepts no other names. The size has to match the list: a larger number would leave empty
// names at the end, and an empty category would then pass.
constexpr std::array<std::string_view, 20> kCategories = {
    "user",        "time",      "hero",       "quests",     "purchases",        "equipments",
    "skills",      "masteries", "runes",      "challenges", "achievements",     "collections",
    "rebirthshop", "npc",       "passEvents", "heroes",     "heroesFriendship", "skins",
    "setting",     "comeback"};

constexpr int kMostSaved = 1 << 20;  // of a hero; the largest, with a full bag, have 650 KB

std::string Version(Call& call) {
  const Content& content = call.server.GetContent();
  return JsonObject()
      .Add("status", 0)
      .Add("spec_version", content.SpecVersion())
      .Add("app_version", 0)
      .Add("language_version", content.TextVersion())
      .Add("isBannedMsg", "")
      .Add("isBannedExpired", 0)
      .Text();
}

std::string Config(Call&) {
  constexpr std::pair<const char*, const char*> values[] = {
      {"bonus_coin_term", "600"},
      {"use_recharge_stone", "1"},
      {"challenge_get_rune_count", "10"},
      {"forest_boss_multiple", "10"},
  };
  // The ids follow the order of the table, from 1 for bonus_coin_term to 4 for
  // forest_boss_multiple, so a row put in between renumbers those after it.
  std::vector<std::string> rows;
  for (const auto& [key, value] : values) {
    rows.push_back(JsonObject()
                       .Add("id", int(rows.size()) + 1)
                       .Add("key", key)
                       .Add("value", value)
                       .Add("filter", "")
                       .Add("type", "")
                       .Text());
  }
  return JsonObject().Raw("config", JsonList(rows)).Text();
}

// A uid of 0 means that no server is chosen yet: the session's uid stays NULL, by which Login
// later finds and deletes it. Otherwise the player's row is pointed at the new session, and its
// fresh time puts him first in LoginInfo.
std::string StartSession(Call& call, int account, std::int64_t uid) {
  const std::string token = GameServer::Secret();
  if (uid) {
    call.db.Execute("INSERT INTO sessions(token,account,uid) VALUES(?,?,?)", token, account, uid);
    call.db.Execute("UPDATE players SET session=?, updated=? WHERE uid=?", call.db.LastId(),
                    call.server.Now(), uid);
  } else {
    call.db.Execute("INSERT INTO sessions(token,account) VALUES(?,?)", token, account);
  }
  return token;
}

// `uid` is only echoed: Login passes the account's id there, SelectServer the player's. The list
// of players runs from the latest active to the oldest, and `isNickname` is set as soon as one of
// them has chosen a name.
std::string LoginInfo(Call& call, int account, int uid, const std::string& token, bool isNew) {
  std::vector<std::string> players;
  bool named = false;
  auto row = call.db.Run(
      "SELECT uid, server, nickname, named, info FROM players WHERE account=? ORDER BY updated "
      "DESC",
      account);
  while (row.Next()) {
    const std::string profile = JsonObject()
                                    .Add("uid", row.Int(0))
                                    .Add("nickname", row.Text(2))
                                    .Raw("data", row.Text(4))
                                    .Text();
    // The list is still empty at the first row, so the latest active player alone gets is_base 1.
    // His info goes in unquoted and must be JSON already.
    players.push_back(JsonObject()
                          .Add("server", row.Int(1))
                          .Add("uid", row.Int(0))
                          .Add("is_base", int(players.empty()))
                          .Raw("profile_info", profile)
                          .Text());
    named |= row.Int(3) != 0;
  }
  return JsonObject()
      .Add("isTermsAgree", int(!players.empty()))  // a server is chosen only after them
      .Add("isNew", int(isNew))
      .Add("isNickname", int(named))
      .Add("uid", uid)
      .Add("isBanned", 0)
      .Add("token", token)
      .Raw("uid_info", JsonList(players))
      .Text();
}

// No provider vouches for a login here. An account therefore belongs to the device that made it:
// `d` is a secret that only this device keeps.
std::string Login(Call& call) {
  const std::string& device = call.body["d"].text;
  const std::string& platform = call.body["auth_platform"].text;
  if (device.size() < 8 || device.size() > 200) throw Refusal(kBadRequest, "no device");
  if (platform.empty() || platform.size() > 40) throw Refusal(kBadRequest, "no platform");
  // A guest has no id but the device's secret itself, so for him both columns hold the same text.
  const std::string& id = platform == "guest" ? device : call.body["auth_id"].text;
  if (id.empty() || id.size() > 200) throw Refusal(kBadRequest, "no id");

  std::int64_t account = 0;
  {
    auto row =
        call.db.Run("SELECT id, secret FROM accounts WHERE platform=? AND auth_id=?", platform, id);
    if (row.Next()) {
      account = row.Int(0);
      if (row.Text(1) != device) throw Refusal(kUnauthorized, "account of another device");
    }
  }
  const bool isNew = account == 0;
  // Only a new account is turned away for lack of room, and with an ordinary reply instead of a
  // Refusal. Known accounts still get in.
  if (isNew && !call.server.HasRoom()) return JsonObject().Add("isFull", 1).Text();
  if (isNew) {
    call.db.Execute("INSERT INTO accounts(platform,auth_id,secret,vip_key) VALUES(?,?,?,?)",
                    platform, id, device, GameServer::Secret());
    account = call.db.LastId();
  }
  // Tokens of logins that never chose a server are of no more use.
  call.db.Execute("DELETE FROM sessions WHERE account=? AND uid IS NULL", account);
  const std::string token = StartSession(call, int(account), 0);
  return LoginInfo(call, int(account), int(account), token, isNew);
}

// Whoever has no name of his own yet is called Hero and his uid.
std::string FirstName(Call& call, std::int64_t uid) {
  // Player 7 becomes Hero7, or Hero7-2, Hero7-3 and so on if that is taken.
  const std::string usual = "Hero" + std::to_string(uid);
  std::string name = usual;
  for (int i = 2; call.db.Run("SELECT 1 FROM players WHERE nickname=?", name).Next(); ++i)
    name = usual + "-" + std::to_string(i);
  return name;
}

// Keeps the names that FirstName gives out for those they are meant for. For player 7, "HERO12"
// and "Hero07" belong to another, while "Hero7", "Hero" and "Hero7-2" don't count. Setting bit 32
// turns a capital ASCII letter into a small one.
bool IsFirstNameOfAnother(std::string_view name, int uid) {
  constexpr std::string_view hero = "hero";
  const bool starts = name.size() > hero.size() &&
                      std::equal(hero.begin(), hero.end(), name.begin(),
                                 [](char wanted, char c) { return wanted == (c | 32); });
  if (!starts) return false;
  name.remove_prefix(hero.size());
  return name.find_first_not_of("0123456789") == name.npos && name != std::to_string(uid);
}

std::string SelectServer(Call& call) {
  const int server = int(call.body["server"].Int());
  if (!call.server.GetContent().HasServer(server)) throw Refusal(kNotFound, "no such server");
  std::int64_t uid = 0;
  {
    auto row = call.db.Run("SELECT uid FROM players WHERE account=? AND server=?",
                           call.caller.account, server);
    if (row.Next()) uid = row.Int(0);
  }
  const bool isNew = uid == 0;
  if (isNew && !call.server.HasRoom()) throw Refusal(kConflict, "the disk is nearly full");
  if (isNew) {
    call.db.Execute("INSERT INTO players(account,server) VALUES(?,?)", call.caller.account, server);
    uid = call.db.LastId();
    // The usual name contains the uid, which is known only after the insert, so it takes a second
    // statement.
    call.db.Execute("UPDATE players SET nickname=? WHERE uid=?", FirstName(call, uid), uid);
    GiveFriends(call, int(uid), server);
  }
  // Only the last few tokens are kept: an old one still has to learn that it is outdated.
  call.db.Execute(
      "DELETE FROM sessions WHERE uid=? AND id NOT IN"
      " (SELECT id FROM sessions WHERE uid=? ORDER BY id DESC LIMIT 10)",
      uid, uid);
  // The new token comes after the clearing, so up to eleven remain: ten older ones and this.
  const std::string token = StartSession(call, call.caller.account, uid);
  return LoginInfo(call, call.caller.account, int(uid), token, isNew);
}

// Gives the text of a category from the copies, to stand in for a damaged one. With no copies
// kept, or none that fits, it throws and the whole Lobby request fails, naming the category.
std::string Earlier(Call& call, const std::string& category, const std::string& damaged) {
  const Copies* copies = call.server.GetCopies();
  auto text = copies ? copies->Earlier(call.caller.uid, category, damaged) : std::nullopt;
  engine::LogError("server: the %s of player %d are damaged%s", category.c_str(), call.caller.uid,
                   text ? ", those of a copy are used" : "");
  // Without them the game would take the player for one who has none, and save that.
  if (!text) throw Refusal(kDamagedSave, category);
  return *text;
}

// `unreadable` lists the categories that the game couldn't read the last time it asked.
std::string Lobby(Call& call) {
  TakeBack(call);
  // All rows are read before any is looked at, so the query is over when the loop below writes to
  // the same table.
  std::map<std::string, std::string> saves;
  {
    auto row = call.db.Run("SELECT category, data FROM saves WHERE uid=?", call.caller.uid);
    while (row.Next()) saves[row.Text(0)] = row.Text(1);
  }
  JsonObject data;
  for (auto& [category, text] : saves) {
    const auto& unreadable = call.List("unreadable");
    // Text that isn't JSON is replaced in the database at once. What parses here but was
    // unreadable to the game is replaced only in the reply.
    if (!ParseJson(text, 0)) {
      text = Earlier(call, category, text);
      call.db.Execute("UPDATE saves SET data=? WHERE uid=? AND category=?", text, call.caller.uid,
                      category);
    } else if (std::any_of(unreadable.begin(), unreadable.end(),
                           [&](const Json& name) { return name.text == category; })) {
      text = Earlier(call, category, text);  // stored once the game has read and saved it
    }
    data.Raw(category, text);
  }
  auto player = call.db.Run("SELECT nickname, country FROM players WHERE uid=?", call.caller.uid);
  player.Next();
  return JsonObject()
      .Raw("UserData", data.Text())
      .Add("nickname", player.Text(0))
      .Add("region", player.Text(1))
      .Add("existsPost", int(HasMail(call)))
      .Text();
}

std::string Save(Call& call) {
  const auto& list = call.List("data_list");
  if (list.empty()) throw Refusal(kBadRequest, "no data");
  // Counts up within a session. A request that was overtaken on its way must not bring back what
  // a later one replaced.
  const std::int64_t number = call.body["seq"].Int(0, 0, INT64_MAX);
  for (const Json& item : list) {
    const std::string& category = item["category"].text;
    const Json& data = item["data"];
    if (item["uid"].Int(-1) != call.caller.uid) throw Refusal(kUnauthorized, "another's data");
    if (std::find(kCategories.begin(), kCategories.end(), category) == kCategories.end()) {
      throw Refusal(kBadRequest, "unknown category");
    }
    if (!data.IsObject() && !data.IsArray()) throw Refusal(kBadRequest, "no data in " + category);
    // Session and number are compared as a pair, the session first. With (5,8) stored, a late
    // (5,7) or (4,99) changes nothing, while (5,9) and (6,0) replace it. An equal pair writes
    // again, so a repeated request ends the same. An overtaken item is skipped without a Refusal.
    call.db.Execute(
        "INSERT INTO saves VALUES(?,?,?,?,?) ON CONFLICT(uid,category) DO UPDATE SET"
        " session=excluded.session, number=excluded.number, data=excluded.data"
        " WHERE (excluded.session,excluded.number)>=(session,number)",
        call.caller.uid, category, call.caller.session, number, data.raw);
    // Level and country are also kept in the player's own row, from which Lobby reads the country
    // as the region.
    if (category == "user") {
      const auto user = ParseJson(data.raw, 1);
      call.db.Execute("UPDATE players SET level=?, country=? WHERE uid=?",
                      (*user)["level"].Int(1, 1), (*user)["country"].text.substr(0, 8),
                      call.caller.uid);
    }
  }
  {
    // Summed after the writes, so a replaced category counts with its new size only, and
    // categories that weren't sent count too. The cast makes LENGTH count bytes; of a text it
    // would count characters.
    auto row = call.db.Run("SELECT SUM(LENGTH(CAST(data AS BLOB))) FROM saves WHERE uid=?",
                           call.caller.uid);
    if (row.Next() && row.Int(0) > kMostSaved) throw Refusal(kBadRequest, "too much");
  }
  Settle(call);
  call.db.Execute("UPDATE players SET updated=? WHERE uid=?", call.server.Now(), call.caller.uid);
  return "";
}

// Signs that show as nothing or as a blank: with one of them anybody could bear another's name.
bool IsUnseen(char32_t letter) {
  // Both ends belong to a range, and a single sign is a range from itself to itself.
  constexpr std::pair<char32_t, char32_t> kUnseen[] = {
      {0, 0x1F},          {0x7F, 0xA0},       {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},
      {0x115F, 0x1160},   {0x1680, 0x1680},   {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F},
      {0x2028, 0x202F},   {0x205F, 0x206F},   {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
      {0xE000, 0xF8FF},   {0xFE00, 0xFE0F},   {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFF},
      {0x1D173, 0x1D17A}, {0xE0000, 0x10FFFF}};
  return std::ranges::any_of(kUnseen, [letter](const auto& range) {
    return letter >= range.first && letter <= range.second;
  });
}

// Counts code points, not bytes: twenty Korean letters take 60 bytes and still pass. Blanks are
// allowed inside a name but not at its ends.
bool IsName(std::string_view name) {
  int letters = 0;
  char32_t before = 0;
  for (std::size_t at = 0; at < name.size(); ++letters) {
    const char32_t letter = engine::NextLetter(name, at);
    // Between letters of India the joiners shape what is seen.
    const bool isJoiner =
        (letter == 0x200C || letter == 0x200D) && before >= 0x900 && before < 0xE00;
    if (IsUnseen(letter) && !isJoiner) return false;
    before = letter;
  }
  // The count is tested first, because front and back may not be called on an empty name.
  return letters >= 1 && letters <= 20 && name.front() != ' ' && name.back() != ' ';
}

std::string ChangeNickname(Call& call) {
  const std::string& name = call.body["nickname"].text;
  if (!IsName(name)) throw Refusal(kBadRequest, "not a name");
  // The player's own row is left out, so he may send the name he already bears.
  if (IsFirstNameOfAnother(name, call.caller.uid) ||
      call.db.Run("SELECT 1 FROM players WHERE nickname=? AND uid<>?", name, call.caller.uid)
          .Next()) {
    throw Refusal(kConflict, "taken");
  }
  call.db.Execute("UPDATE players SET nickname=?, named=1 WHERE uid=?", name, call.caller.uid);
  return "";
}

std::string Delete(Call& call) {
  // His dragons go to who fought most against them, and only without one they go with him. Nobody
  // has two that run: where all have one already, the fight is over.
  const std::string his = " WHERE owner IN (SELECT uid FROM players WHERE account=?1)";
  // Finds who may take over a raid: members who joined it and belong to another account. For a
  // raid that still runs, those who own a running one themselves are left out.
  const std::string helpers =
      "SELECT m.uid FROM raid_members m JOIN players p ON p.uid=m.uid"
      " WHERE m.raid=raids.id AND m.joined>0 AND p.account<>?1 AND (raids.state<>1 OR NOT EXISTS"
      "(SELECT 1 FROM raids o WHERE o.owner=m.uid AND o.state=1 AND o.end>?2))";
  // Ends the running raids that no helper is free to take. min keeps an end that has already
  // passed.
  const std::string end = "UPDATE raids SET state=2, end=min(end,?2)" + his +
                          " AND state=1 AND NOT EXISTS(" + helpers + ")";
  // OR IGNORE leaves a raid with its old owner where the change would break a constraint.
  const std::string passOn =
      "UPDATE OR IGNORE raids SET owner=(" + helpers + " ORDER BY m.total DESC LIMIT 1)" + his;
  const std::int64_t now = call.server.Now();
  // Ending comes before passing on: once a raid is in state 2, helpers with a running raid of
  // their own qualify too. Both come before the account is deleted, because they find the raids
  // through its players.
  call.db.Execute(end.c_str(), call.caller.account, now);
  call.db.Execute(passOn.c_str(), call.caller.account, now);
  call.db.Execute("DELETE FROM accounts WHERE id=?", call.caller.account);
  return "";
}

}  // namespace

// Choosing a server asks only for an account, since the token from Login has no player yet.
// users/refresh does no more than renew the time by which LoginInfo sorts the players.
void AddAccounts(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("version", Access::Anyone, Version);
  server.Add("config", Access::Anyone, Config);
  server.Add("time", Access::Anyone,
             [](Call& call) { return JsonObject().Add("serverTime", call.server.Now()).Text(); });
  server.Add("auth/login/v2", Access::Anyone, Login);
  server.Add("auth/server", Access::Account, SelectServer);
  server.Add("users/refresh", Access::Player, [](Call& call) {
    call.db.Execute("UPDATE players SET updated=? WHERE uid=?", call.server.Now(), call.caller.uid);
    return std::string();
  });
  server.Add("users/lobby", Access::Player, Lobby);
  server.Add("users/data/save", Access::Player, Save);
  server.Add("users/nickname/save", Access::Player, ChangeNickname);
  server.Add("users/delete", Access::Player, Delete);
}

}  // namespace localserver
