/*
 * Holds what several handlers share about players: profiles that others may read, daily counts,
 * and the record of goods handed out. Lend notes goods in claims and leaves a receipt in the call;
 * the game confirms it through Settle, which deletes the claim. What is still there when TakeBack
 * runs is undone or made good, kind by kind. The day of the counts follows the server's clock.
 */
#include "localserver/Players.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Calendar.h"
#include "engine/math/DateTime.h"

namespace localserver {
namespace {

constexpr std::size_t kMostBytes = 16 << 10, kMostDigits = 1000;

// Digits is empty for fractions, negative numbers and what isn't a number. Those go through Real,
// where the infinite fallback makes a value of another kind fail isfinite. Long whole numbers
// never become a double here; only their length is limited.
bool IsNumber(const Json& value) {
  const auto digits = value.Digits();
  return digits.empty() ? std::isfinite(value.Real(HUGE_VAL)) : digits.size() <= kMostDigits;
}

// The fields of profiles, of snapshots and of what those hold. The game takes names in any letter
// case: any other could stand for one of them.
constexpr std::string_view kFields[] = {"lv",
                                        "attr",
                                        "h",
                                        "w",
                                        "s",
                                        "b",
                                        "g",
                                        "ss",
                                        "a1",
                                        "a2",
                                        "h1",
                                        "h2",
                                        "h3",
                                        "h4",
                                        "h5",
                                        "h6",
                                        "wRate",
                                        "skinId",
                                        "f_a",
                                        "f_m",
                                        "f_s",
                                        "fz_a",
                                        "fz_s",
                                        "fz_d",
                                        "s_a",
                                        "s_t",
                                        "s_s",
                                        "atk",
                                        "def",
                                        "hp",
                                        "heal",
                                        "mana",
                                        "manaHeal",
                                        "aSpeed",
                                        "speed",
                                        "criPower",
                                        "criRate",
                                        "superCriRate",
                                        "ultraCriRate",
                                        "hyperCriRate",
                                        "bossAtkRate",
                                        "avoidHitRate",
                                        "dr",
                                        "id",
                                        "exp",
                                        "cool",
                                        "typeDRate",
                                        "enhance",
                                        "leaderLevel",
                                        "atkSpeed",
                                        "atkRange",
                                        "mvSpeed",
                                        "atkBoss",
                                        "atkSkill",
                                        "rdcCT",
                                        "extSlot"};

// What others' games can read: numbers, flags, and one level down the lists and the record of a
// snapshot. A single value of another kind would cost them the whole answer that holds it.
void AddReadable(const Json& record, JsonObject& into, bool withParts = false) {
  // Leaves withParts false for the inner call, so lists and records within a part are dropped and
  // the recursion ends after one level.
  const auto part = [](const Json& value) {
    JsonObject text;
    AddReadable(value, text);
    return text.Text();
  };
  for (const auto& [name, value] : record.members) {
    if (name == "skills" || name == "runes" || name == "heroesList") {
      // Without withParts these names are skipped altogether, and so is a value that isn't a list.
      // Items that aren't objects are left out, so the later ones move up.
      if (!withParts || !value.IsArray()) continue;
      std::vector<std::string> items;
      for (const Json& item : value.items)
        if (item.IsObject()) items.push_back(part(item));
      into.Raw(name, JsonList(items));
    } else if (name == "msst") {
      if (withParts && value.IsObject()) into.Raw(name, part(value));
    } else if (name == "isCollectionSkill"
                   ? value.type == Json::Type::Bool
                   : std::ranges::find(kFields, name) != std::end(kFields) && IsNumber(value)) {
      // Copies the text as it came, so that a long number loses no digits.
      into.Raw(name, value.raw);
    }
  }
}

}  // namespace

// Who is speaking comes from the call, not from the profile: uid and server aren't in kFields, so
// a profile can't bring its own. An empty nameField leaves out the name and also the lists and the
// record.
std::string SignedBy(Call& call, const Json& profile, const char* nameField) {
  if (!profile.IsObject()) return "null";
  // Measured on the text as received, 16384 bytes at most, before it is parsed again.
  if (profile.raw.size() > kMostBytes) throw Refusal(kBadRequest, "too large a profile");
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", call.caller.uid);
  row.Next();
  JsonObject text;
  text.Add("uid", call.caller.uid).Add("server", call.caller.server);
  if (*nameField) text.Add(nameField, row.Text(0));
  // Parsed again from its text, because the value at hand may have been read less deeply and would
  // then lack the parts. Three levels reach the profile, a list in it and the records of that
  // list.
  AddReadable(*ParseJson(profile.raw, 3), text, *nameField != 0);
  return text.Text();
}

// Counts this call and answers the new total. The first call inserts 1, another on the same day
// adds one, and the first on a different day starts again at 1: after 3 calls today the next gives
// 4, tomorrow's first gives 1. A uid of 0 stands for the caller.
int TimesToday(Call& call, std::string_view what, int uid) {
  auto row = call.db.Run(
      "INSERT INTO tallies VALUES(?1,?2,?3,1) ON CONFLICT DO UPDATE SET"
      " count=iif(day=excluded.day,count+1,1), day=excluded.day RETURNING count",
      uid ? uid : call.caller.uid, what, Today(call));
  row.Next();
  return int(row.Int(0));
}

int Today(Call& call) { return engine::DateTime::FromUnixSeconds(call.server.Now()).DateNumber(); }

// What the numbers mean depends on the kind: ids of mails for Mail, an amount for Jackpot, four
// fixed places for Parcel. They are stored as a JSON list, which TakeBack takes apart in SQL. A
// call has room for one receipt, so a second Lend would replace the first one's.
void Lend(Call& call, Goods goods, const std::vector<std::int64_t>& ids) {
  if (ids.empty()) return;
  std::vector<std::string> list;
  for (std::int64_t id : ids) list.push_back(std::to_string(id));
  call.db.Execute("INSERT INTO claims(uid,kind,things) VALUES(?,?,?)", call.caller.uid, int(goods),
                  JsonList(list));
  call.receipt = call.db.LastId();
}

void Settle(Call& call) {
  for (const Json& receipt : call.List("receipts", 10000)) {
    // The uid keeps a player from settling somebody else's claim. The range is widened because Int
    // otherwise stops at 32 bits; a receipt that isn't a fitting number becomes 0.
    call.db.Execute("DELETE FROM claims WHERE id=? AND uid=?", receipt.Int(0, 0, INT64_MAX),
                    call.caller.uid);
  }
}

void TakeBack(Call& call) {
  const int me = call.caller.uid;
  const std::int64_t tomorrow = call.server.Now() + engine::kDay;
  // A mail may have run out while it was claimed, so it gets at least another day; a later expiry
  // stays.
  call.db.Execute(
      "UPDATE mails SET claimed=0, expire=max(expire,?2) WHERE uid=?1 AND id IN"
      " (SELECT j.value FROM claims c, json_each(c.things) j WHERE c.uid=?1 AND c.kind=?3)",
      me, tomorrow, int(Goods::Mail));
  call.db.Execute(
      "UPDATE raid_members SET claimed=0 WHERE uid=?1 AND raid IN"
      " (SELECT j.value FROM claims c, json_each(c.things) j WHERE c.uid=?1 AND c.kind=?2)",
      me, int(Goods::Raid));
  // Nothing was charged.
  call.db.Execute(
      "DELETE FROM purchases WHERE uid=?1 AND rowid IN"
      " (SELECT j.value FROM claims c, json_each(c.things) j WHERE c.uid=?1 AND c.kind=?2)",
      me, int(Goods::Purchase));
  // Sold once isn't sold again, also when the game never heard of it.
  std::vector<std::string> parcels;
  {
    // Place 0 of a parcel is the purchase's rowid, place 1 the version. The rows are gathered
    // first, so that the query is over before saves are changed.
    auto row = call.db.Run(
        "SELECT p.product, p.time, json_extract(c.things,'$[1]') FROM claims c JOIN purchases p"
        " ON p.rowid=json_extract(c.things,'$[0]') WHERE c.uid=? AND c.kind=? ORDER BY c.id",
        me, int(Goods::Parcel));
    while (row.Next())
      parcels.push_back(JsonObject()
                            .Add("id", row.Text(0))
                            .Add("time", engine::DateTime::FromUnixSeconds(row.Int(1)).Text())
                            .Add("v", row.Int(2))
                            .Text());
  }
  // '$[#]' appends to the end of the list, and json(?) makes the record an object there instead of
  // a string. A save that isn't valid JSON is left alone.
  for (const std::string& record : parcels)
    call.db.Execute(
        "UPDATE saves SET data=json_insert(data,'$[#]',json(?))"
        " WHERE uid=? AND category='purchases' AND json_valid(data)",
        record, me);
  std::vector<std::int64_t> jackpots;
  {
    auto row = call.db.Run(
        "SELECT j.value FROM claims c, json_each(c.things) j WHERE c.uid=?1 AND c.kind=?2", me,
        int(Goods::Jackpot));
    while (row.Next()) jackpots.push_back(row.Int(0));
  }
  // Here the claim's numbers are the amounts themselves, so each is sent again as a mail of its
  // own.
  for (std::int64_t amount : jackpots) SendMail(call, me, "Jackpot", "", "TEAR", 0, amount);
  // Has to be last, since each step above finds its goods through these rows.
  call.db.Execute("DELETE FROM claims WHERE uid=?", me);
}

}  // namespace localserver
