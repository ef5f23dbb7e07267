/*
 * Handles the mailbox, coupons, invitation codes, the trial shop, the VIP entry and player
 * reports. AddMail registers the handlers by path; they work on the call's database and answer
 * JSON or an empty string, or throw a Refusal. Coupons, codes and purchases by mail hand out
 * nothing directly: SendMail stores a row that the player claims later. Claimed mails and
 * purchases are noted with Lend, so that they can still be taken back until the game confirms
 * them.
 */
#include <algorithm>

#include "engine/app/Calendar.h"
#include "engine/app/Log.h"
#include "engine/math/DateTime.h"
#include "localserver/GameServer.h"
#include "localserver/Operators.h"
#include "localserver/Players.h"

namespace localserver {
namespace {

struct Coupon {
  std::string_view code, reward;
  int key;
  std::int64_t count;
};
// The codes stand in capitals because UseCoupon turns what was typed into capitals before it
// compares.
constexpr Coupon kCoupons[] = {
    {"GRAVENMIRE", "JEWEL", 0, 1000},
    {"TOMBSTONE", "MIMIC_KEY", 0, 10},
    {"WISPLIGHT", "HEROES_KEY", 0, 10},
};

std::string MailList(Call& call) {
  std::vector<std::string> mails;
  const std::int64_t now = call.server.Now();
  // Newest first. A mail whose expire equals the present second is already left out, here as in
  // Claim and HasMail.
  auto row = call.db.Run(
      "SELECT id,title,text,reward,key,count,product,start,expire FROM mails"
      " WHERE uid=? AND claimed=0 AND expire>? ORDER BY id DESC LIMIT 200",
      call.caller.uid, now);
  while (row.Next()) {
    mails.push_back(JsonObject()
                        .Add("post_id", row.Int(0))
                        .Add("sender_uid", 0)
                        .Add("sender_nickname", "Gravenmire")
                        .Add("reward_type", row.Text(3))
                        .Add("product_id", row.Text(6))
                        .Add("product_key", 0)
                        .Add("reward_id", row.Int(4))
                        .Add("title", row.Text(1))
                        .Add("desc", row.Text(2))
                        .Add("reward_count", row.Int(5))
                        .Add("expire_time", row.Int(8))
                        .Add("start_time", row.Int(7))
                        .Add("received", false)
                        .Text());
  }
  return JsonObject().Raw("list", JsonList(mails)).Text();
}

// Checks and marks in one statement, so that a mail can't be claimed twice: the second time
// claimed is 1, no row changes and the answer is false. The uid keeps players to their own mails.
bool Claim(Call& call, std::int64_t id) {
  return call.db.Execute(
             "UPDATE mails SET claimed=1 WHERE id=? AND uid=? AND claimed=0 AND expire>?", id,
             call.caller.uid, call.server.Now()) > 0;
}

std::string ClaimOne(Call& call) {
  const std::int64_t id = call.body["post_id"].Int();
  if (!Claim(call, id)) throw Refusal(kNotFound, "no such mail");
  Lend(call, Goods::Mail, {id});
  return JsonObject().Add("post_id", id).Text();
}

// Ids that can't be claimed are passed over instead of refusing the whole call, and an id named
// twice counts once, since its second Claim fails. With nothing claimed Lend does nothing. The
// reply is the list of what is still waiting.
std::string ClaimAll(Call& call) {
  std::vector<std::int64_t> claimed;
  for (const Json& id : call.List("post_ids"))
    if (Claim(call, id.Int())) claimed.push_back(id.Int());
  Lend(call, Goods::Mail, claimed);
  return MailList(call);
}

// Rests on used_codes holding a pair of code and account only once: the ignored insert changes no
// row, which is taken as used before. It counts by account, so a second player of the same account
// is refused too.
void UseOnce(Call& call, std::string_view code) {
  if (!call.db.Execute("INSERT OR IGNORE INTO used_codes VALUES(?,?)", code, call.caller.account)) {
    throw Refusal(kConflict, "already used");
  }
}

std::string UseCoupon(Call& call) {
  std::string code = call.body["code"].text;
  // Only a to z are changed, whatever the locale: "wisplight" finds WISPLIGHT.
  std::transform(code.begin(), code.end(), code.begin(),
                 [](char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; });
  const auto coupon = std::find_if(std::begin(kCoupons), std::end(kCoupons),
                                   [&](const Coupon& c) { return c.code == code; });
  if (coupon == std::end(kCoupons)) throw Refusal(kNotFound, "no such coupon");
  // Has to come before SendMail, as its Refusal is what stops a second reward.
  UseOnce(call, code);
  SendMail(call, call.caller.uid, "Coupon", code, coupon->reward, coupon->key, coupon->count);
  return "";
}

std::string CodeReply(const std::string& code, bool received) {
  return JsonObject().Add("code", code).Add("received", received).Text();
}

// The flag tells whether anyone has redeemed the code, not whether the caller has. Without a code
// for this target the reply holds an empty one and false.
std::string GetCode(Call& call) {
  auto row = call.db.Run(
      "SELECT code, EXISTS(SELECT 1 FROM used_codes u WHERE u.code=c.code) FROM codes c"
      " WHERE target=? AND account=?",
      call.body["target"].text, call.caller.account);
  return row.Next() ? CodeReply(row.Text(0), row.Int(1) != 0) : CodeReply("", false);
}

std::string MakeCode(Call& call) {
  const std::string& target = call.body["target"].text;
  if (target.empty() || target.size() > 60) throw Refusal(kBadRequest, "no target");
  // When the insert is ignored because a code is already stored for this target and account, the
  // new one is dropped, and GetCode reads back the one that counts.
  call.db.Execute("INSERT OR IGNORE INTO codes VALUES(?,?,?)", GameServer::Secret().substr(0, 10),
                  target, call.caller.account);
  return GetCode(call);
}

// One's own code is refused just like an unknown one. The reward goes to whoever redeems; the
// code's owner only sees the flag of GetCode change.
std::string RedeemCode(Call& call) {
  const std::string& code = call.body["code"].text;
  {
    auto row = call.db.Run("SELECT account FROM codes WHERE code=?", code);
    if (!row.Next() || row.Int(0) == call.caller.account) throw Refusal(kNotFound, "no such code");
  }
  UseOnce(call, code);
  SendMail(call, call.caller.uid, "Invitation", code, "JEWEL", 0, 500);
  return "";
}

// The trial shop: each purchase goes through at once and nothing is charged.
std::string Buy(Call& call) {
  const std::string& product = call.body["product_id"].text;
  // True for an empty text as well, so emptiness is checked separately below.
  const bool plain = std::all_of(product.begin(), product.end(), [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
  });
  if (product.empty() || product.size() > 80 || !plain) throw Refusal(kBadRequest, "no product");
  const bool byMail = call.body["by_mail"].Int() != 0;
  // The same order comes again when its answer was lost on the way. Who has taken its goods
  // from the mail buys once more.
  const std::int64_t order = call.body["order"].Int();
  if (byMail && order) {
    // A parcel's things are the four numbers that Lend gets below: purchase, version, order, mail.
    // With [12,3,77,40], order 77 finds its claim as long as mail 40 is unclaimed; the call then
    // answers that claim's receipt again and stores nothing new.
    auto row = call.db.Run(
        "SELECT c.id FROM claims c JOIN mails m ON m.id=json_extract(c.things,'$[3]')"
        " WHERE c.uid=? AND c.kind=? AND json_extract(c.things,'$[2]')=? AND m.claimed=0",
        call.caller.uid, int(Goods::Parcel), order);
    if (row.Next()) {
      call.receipt = row.Int(0);
      return "";
    }
  }
  call.db.Execute("INSERT INTO purchases VALUES(?,?,?,?)", call.caller.account, call.caller.uid,
                  product, call.server.Now());
  // Read before SendMail, which inserts a row itself; the LastId further down is the mail's.
  const std::int64_t purchase = call.db.LastId();
  if (byMail) {
    SendMail(call, call.caller.uid, "Purchase", "", "SHOP", 0, 1, product);
    // The order of these four is fixed: the query above and TakeBack pick them by position.
    Lend(call, Goods::Parcel, {purchase, call.body["version"].Int(), order, call.db.LastId()});
  } else {
    Lend(call, Goods::Purchase, {purchase});
  }
  return "";
}

// Only the caller's own entry: it carries a key that opens the VIP gifts.
std::string VipList(Call& call) {
  const std::int64_t now = call.server.Now();
  const std::int64_t week = engine::WeekStart(now);
  std::vector<std::string> vips;
  // Counts from the start of last week, so this week's purchases and last week's both weigh.
  auto row = call.db.Run(
      "SELECT a.vip_key, COUNT(*), MAX(p.time) FROM purchases p JOIN accounts a ON a.id=p.account"
      " WHERE p.account=? AND p.time>=?",
      call.caller.account, week - 7 * engine::kDay);
  // An aggregate without GROUP BY gives a row even when nothing matches, so the count decides
  // whether there is an entry.
  if (row.Next() && row.Int(1) > 0) {
    vips.push_back(JsonObject()
                       .Add("rank", 1)
                       .Add("base_uid", call.caller.account)
                       .Add("secret_key", row.Text(0))
                       .Add("weight", row.Int(1))
                       .Add("state", 0)
                       .Add("last_updated", engine::DateTime::FromUnixSeconds(row.Int(2)).Text())
                       .Text());
  }
  return JsonObject().Add("week", engine::WeekNumber(now)).Raw("vips", JsonList(vips)).Text();
}

// Whoever keeps the server reads them in its log, and where the webhook leads.
std::string Report(Call& call) {
  constexpr int kReportsADay = 20;
  constexpr std::size_t kMostBytes = 500;
  // The count includes this call: the 20th report of a day passes, the 21st is refused.
  if (TimesToday(call, "report") > kReportsADay) throw Refusal(kConflict, "enough for today");
  const std::string text = call.body["text"].text.substr(0, kMostBytes);
  engine::LogInfo("server: player %d reports: %s", call.caller.uid, Quoted(text).c_str());
  auto row = call.db.Run(
      "SELECT nickname, (SELECT COUNT(*) FROM purchases WHERE account=?) FROM players WHERE uid=?",
      call.caller.account, call.caller.uid);
  row.Next();
  // Only queues the note. Player 7, named Hero, with 3 purchases and the text "hi" gives
  // "[7]Hero(3)hi".
  TellOperators("JANDI_URL", "[" + std::to_string(call.caller.uid) + "]" + row.Text(0) + "(" +
                                 std::to_string(row.Int(1)) + ")" + text);
  return "";
}

}  // namespace

bool HasMail(Call& call) {
  return call.db
      .Run("SELECT 1 FROM mails WHERE uid=? AND claimed=0 AND expire>? LIMIT 1", call.caller.uid,
           call.server.Now())
      .Next();
}

// The mail can be claimed from now on, for 30 days, or for 3650 when it holds a product. The
// column claimed isn't named, so a new row relies on the table's default for it.
void SendMail(Call& call, int uid, std::string_view title, std::string_view text,
              std::string_view reward, int key, std::int64_t count, std::string_view product) {
  // What was bought waits as long as it takes.
  const std::int64_t now = call.server.Now();
  const std::int64_t days = product.empty() ? 30 : 3650;
  call.db.Execute(
      "INSERT INTO mails(uid,title,text,reward,key,count,product,start,expire)"
      " VALUES(?,?,?,?,?,?,?,?,?)",
      uid, title, text, reward, key, count, product, now, now + days * engine::kDay);
}

void AddMail(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("postbox/list", Access::Player, MailList);
  server.Add("postbox/reward", Access::Player, ClaimOne);
  server.Add("postbox/rewards", Access::Player, ClaimAll);
  server.Add("coupon", Access::Player, UseCoupon);
  server.Add("promotion/get", Access::Player, GetCode);
  server.Add("promotion/gen", Access::Player, MakeCode);
  server.Add("promotion", Access::Player, RedeemCode);
  server.Add("store/buy", Access::Player, Buy);
  server.Add("users/vip", Access::Player, VipList);
  server.Add("reports", Access::Player, Report);
  // What only somebody's statistics would want to know is heard and forgotten.
  const auto forget = [](Call&) { return std::string(); };
  server.Add("logs/custom", Access::Player, forget);
  server.Add("events", Access::Anyone, forget);
  server.Add("index.php", Access::Anyone, forget);
}

}  // namespace localserver
