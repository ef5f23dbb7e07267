#include "localserver/Players.h"

#include "engine/app/Calendar.h"

namespace localserver {

std::string SignedBy(Call& call, const Json& profile, const char* nameField) {
  if (!profile.IsObject()) return "null";
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", call.caller.uid);
  row.Next();
  JsonObject text;
  text.Add("uid", call.caller.uid).Add("server", call.caller.server);
  if (*nameField) text.Add(nameField, row.Text(0));
  for (const auto& [name, value] : profile.members) {
    if (name != "uid" && name != "server" && name != nameField) text.Raw(name, value.raw);
  }
  return text.Text();
}

void Lend(Call& call, Goods goods, const std::vector<std::int64_t>& ids) {
  if (ids.empty()) return;
  std::vector<std::string> list;
  for (std::int64_t id : ids) list.push_back(std::to_string(id));
  call.db.Execute("INSERT INTO claims(uid,kind,things) VALUES(?,?,?)", call.caller.uid, int(goods),
                  JsonList(list));
  call.receipt = call.db.LastId();
}

void Settle(Call& call) {
  for (const Json& receipt : call.body["receipts"].items) {
    call.db.Execute("DELETE FROM claims WHERE id=? AND uid=?", receipt.Int(0, 0, INT64_MAX),
                    call.caller.uid);
  }
}

void TakeBack(Call& call) {
  const int me = call.caller.uid;
  const std::int64_t tomorrow = call.server.Now() + engine::kDay;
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
  std::vector<std::int64_t> jackpots;
  {
    auto row = call.db.Run(
        "SELECT j.value FROM claims c, json_each(c.things) j WHERE c.uid=?1 AND c.kind=?2", me,
        int(Goods::Jackpot));
    while (row.Next()) jackpots.push_back(row.Int(0));
  }
  for (std::int64_t amount : jackpots) SendMail(call, me, "Jackpot", "", "TEAR", 0, amount);
  call.db.Execute("DELETE FROM claims WHERE uid=?", me);
}

}  // namespace localserver
