// Chat by polling: clients ask every few seconds for what is new in their channels.
#include <algorithm>
#include <array>
#include <cmath>

#include "engine/app/Calendar.h"
#include "engine/ui/text/Font.h"
#include "localserver/Content.h"
#include "localserver/GameServer.h"
#include "localserver/Operators.h"
#include "localserver/Players.h"
#include "localserver/Rivals.h"

namespace localserver {
namespace {

constexpr int kHistory = 50;
constexpr int kVipManager = -99;
constexpr std::size_t kMostBytes = 4000;

// By the number that the game gives each language.
constexpr std::array<std::string_view, 17> kLanguages = {"NONE", "EN", "KR", "TC", "SC", "JP",
                                                         "FR",   "DE", "RU", "ES", "IT", "PT",
                                                         "VN",   "ID", "TH", "TR", "HI"};

// Ids of texts.
constexpr int kSteward = 9620, kStewardSays = 9621, kStewardsLast = 9624;
constexpr int kRivalsSay = 9631, kRivalsLast = 9646;

std::string Any(Call& call, int language, int first, int last) {
  const auto& texts =
      call.server.GetContent().Texts(kLanguages[std::size_t(language)], first, last);
  return texts.empty() ? "" : texts[std::size_t(call.server.Random(0, int(texts.size()) - 1))];
}

struct Channel {
  std::string name, kind;  // SYSTEM, PUBLIC or VIP
  int language = 0;
};

// The channels of a player: all else belongs to others.
Channel Own(Call& call, const std::string& name) {
  const std::string server = "_S" + std::to_string(call.caller.server);
  if (name == "SYSTEM" || name == "SYSTEM" + server) return {name, "SYSTEM"};
  if (name == "VIP_" + std::to_string(call.caller.account)) return {name, "VIP"};
  for (std::size_t i = 1; i < kLanguages.size(); ++i) {
    if (name == "PUBLIC_" + std::string(kLanguages[i]) + server) return {name, "PUBLIC", int(i)};
  }
  throw Refusal(kUnauthorized, "not your channel");
}

void Put(Call& call, const std::string& channel, int sender, const std::string& message) {
  call.db.Execute("INSERT INTO chats(channel,sender,message,time) VALUES(?,?,?,?)", channel, sender,
                  message, call.server.Now());
  call.db.Execute(
      "DELETE FROM chats WHERE channel=?1 AND id<="
      "(SELECT id FROM chats WHERE channel=?1 ORDER BY id DESC LIMIT 1 OFFSET ?2)",
      channel, kHistory);
}

struct Speaker {
  int uid = 0, account = 0;
  std::string name;
  StagePlace place;
};

// What is said, or the news of a find or of a jackpot.
struct Said {
  std::string text, equip, jackpot;
};

std::string Line(Call& call, const Channel& channel, const Speaker& speaker, const Said& said) {
  const bool isVip = channel.kind == "VIP", isNews = channel.kind == "SYSTEM";
  return JsonObject()
      .Add("type", isNews  ? 0
                   : isVip ? 2
                           : 1)
      .Add("subType", !isNews                ? 2
                      : said.jackpot.empty() ? 3
                                             : 4)
      .Add("lan", channel.language)
      .Add("sendTime", call.server.Now())
      .Add("server", call.caller.server)
      .Add("nick", speaker.name)
      .Add("uid", speaker.uid)
      .Add("base_uid", isVip ? speaker.account : 0)
      .Add("best", speaker.place.stage)
      .Add("sRank", speaker.place.rank)
      .Add("msg", said.text)
      .Raw("equip", said.equip.empty() ? "null" : said.equip)
      .Raw("systemMsgJson", said.jackpot.empty() ? "null" : Quoted(said.jackpot))
      .Text();
}

void LetRivalSay(Call& call, const Channel& channel, const Said& said) {
  int uid = 0;
  std::string name;
  {
    auto row = call.db.Run(
        "SELECT uid, nickname FROM players WHERE uid<=? AND server=? ORDER BY RANDOM() LIMIT 1",
        kRivals, call.caller.server);
    if (!row.Next()) return;
    uid = int(row.Int(0));
    name = row.Text(1);
  }
  const StagePlace place{std::max<std::int64_t>(PlaceOnTheRoad(call, uid).stage, RivalStage(uid)),
                         0};
  Put(call, channel.name, uid, Line(call, channel, {uid, 0, name, place}, said));
}

void LetRivalTalk(Call& call, const Channel& channel) {
  const auto wasSaid = [&](const std::string& text) {
    return call.db
        .Run(
            "SELECT 1 FROM (SELECT message FROM chats WHERE channel=? ORDER BY id DESC LIMIT 5)"
            " WHERE instr(message,?)",
            channel.name, Quoted(text))
        .Next();
  };
  std::string text;
  for (int tries = 0; tries < 5 && (text.empty() || wasSaid(text)); ++tries)
    text = Any(call, channel.language, kRivalsSay, kRivalsLast);
  if (!text.empty()) LetRivalSay(call, channel, {.text = text});
}

// Finds below this grade are no news.
constexpr int kRareGrade = 4;

void LetRivalFind(Call& call, const Channel& channel) {
  std::vector<const Json*> rare;
  for (const Json& row : call.server.GetContent().Table("EquipmentNew"))
    if (row["grade"].Int() >= kRareGrade) rare.push_back(&row);
  if (rare.empty()) return;
  const Json& found = *rare[std::size_t(call.server.Random(0, int(rare.size()) - 1))];
  LetRivalSay(call, channel,
              {.equip = JsonObject()
                            .Raw("id", found["id"].raw)
                            .Add("e", std::max(0, call.server.Random(-6, 9)))
                            .Text()});
}

// How long it stays quiet after a line: the same for all who ask, however often they do.
std::int64_t Quiet(std::int64_t line, int least, int mean) {
  const double chance = double(std::uint64_t(line) * 0x9E3779B97F4A7C15 >> 11) / double(1ull << 53);
  return least - std::int64_t(mean * std::log(1 - chance));
}

// Somebody says something when it has been quiet, and the steward answers, in the language that the
// player reads.
void LetOthersTalk(Call& call, const Channel& channel, int language) {
  const std::int64_t now = call.server.Now();
  std::int64_t line = 0, quiet = 0;
  int last = 0;
  {
    auto row =
        call.db.Run("SELECT id, time, sender FROM chats WHERE channel=? ORDER BY id DESC LIMIT 1",
                    channel.name);
    if (row.Next()) {
      line = row.Int(0);
      // What was said by a clock that was ahead is long ago.
      quiet = row.Int(1) > now ? engine::kDay : now - row.Int(1);
      last = int(row.Int(2));
    }
  }
  // Whoever comes first finds that something has been said.
  if (channel.kind == "VIP" && last == call.caller.uid && quiet >= 3) {
    const Speaker steward{kVipManager, kVipManager, Any(call, language, kSteward, kSteward), {}};
    const std::string text = Any(call, language, kStewardSays, kStewardsLast);
    if (!text.empty())
      Put(call, channel.name, kVipManager, Line(call, channel, steward, {.text = text}));
  } else if (channel.kind == "SYSTEM" && channel.name != "SYSTEM") {
    const int finds = line == 0 ? 3 : quiet >= Quiet(line, 90, 120);
    for (int i = 0; i < finds; ++i) LetRivalFind(call, channel);
  } else if (channel.kind == "PUBLIC") {
    const int lines = line == 0 ? 5 : quiet >= Quiet(line, 45, 60);
    for (int i = 0; i < lines; ++i) LetRivalTalk(call, channel);
  }
}

// One line of as many letters as the game lets anybody type.
std::string OneLine(std::string_view text) {
  constexpr int kMostLetters = 100;
  std::string line;
  std::size_t at = 0;
  for (int letters = 0; letters < kMostLetters && at < text.size(); ++letters) {
    const std::size_t from = at;
    const char32_t letter = engine::NextLetter(text, at);
    const bool endsLine =
        letter < 32 || letter == 0x7F || letter == 0x85 || letter == 0x2028 || letter == 0x2029;
    line += endsLine ? " " : text.substr(from, at - from);
  }
  return line;
}

// What the game has to tell by itself: of the find only what is shown, of a jackpot only one that
// was won.
Said News(Call& call, const Channel& channel, const Json& message) {
  if (channel.name == "SYSTEM") {
    auto row = call.db.Run("DELETE FROM tallies WHERE uid=? AND what='won' RETURNING count",
                           call.caller.uid);
    const auto won = ParseJson(message["systemMsgJson"].text, 1);
    if (!won || !row.Next()) throw Refusal(kBadRequest, "no jackpot");
    return {.jackpot = JsonObject()
                           .Add("reward_type", (*won)["reward_type"].Int())
                           .Add("reward_amount", row.Int(0))
                           .Text()};
  }
  constexpr int kMostEnhanced = 100;
  const auto ofEquip = ParseJson(message["equip"].raw, 1);
  const std::int64_t id = ofEquip ? (*ofEquip)["id"].Int() : 0;
  const auto& rows = call.server.GetContent().Table("EquipmentNew");
  if (std::ranges::none_of(rows, [id](const Json& row) {
        return row["id"].Int() == id && row["grade"].Int() >= kRareGrade;
      }))
    throw Refusal(kBadRequest, "no find");
  return {.equip =
              JsonObject().Add("id", id).Add("e", (*ofEquip)["e"].Int(0, 0, kMostEnhanced)).Text()};
}

// {channel, message: the JSON text of a message}. Of that only what is said counts.
std::string Publish(Call& call) {
  constexpr int kLinesAMinute = 10;
  const Channel channel = Own(call, call.body["channel"].text);
  const std::string& text = call.body["message"].text;
  const auto message = ParseJson(text, 1);
  if (text.size() > kMostBytes || !message || !message->IsObject()) {
    throw Refusal(kBadRequest, "not a message");
  }
  Speaker speaker{call.caller.uid, call.caller.account, "", PlaceOnTheRoad(call)};
  {
    auto row = call.db.Run(
        "SELECT nickname, (SELECT COUNT(*) FROM chats WHERE channel=?2 AND sender=?1"
        "  AND time BETWEEN ?3-59 AND ?3)"
        " FROM players WHERE uid=?1",
        call.caller.uid, channel.name, call.server.Now());
    row.Next();
    speaker.name = row.Text(0);
    if (row.Int(1) >= kLinesAMinute) throw Refusal(kConflict, "too much at once");
  }
  const Said said = channel.kind == "SYSTEM" ? News(call, channel, *message)
                                             : Said{.text = OneLine((*message)["msg"].text)};
  Put(call, channel.name, call.caller.uid, Line(call, channel, speaker, said));
  if (channel.kind == "VIP") {
    const auto language = std::size_t((*message)["lan"].Int(0, 0, kLanguages.size() - 1));
    std::string from;
    for (int id : {speaker.account, speaker.uid, call.caller.server})
      from += std::to_string(id) + "/";
    TellOperators("JANDI_URL_VIP", "[" + from + std::string(kLanguages[language]) + "/" +
                                       speaker.name + "] " + said.text);
  }
  return "";
}

// {channels: [{name, last: id of the newest message known}]}. Answers {channels: [{name, messages:
// [{id, sender, message}]}]} with those that have news; `last` 0 gets the history.
std::string Poll(Call& call) {
  // Who plays asks every few seconds: so friends see that he is there.
  call.db.Execute("UPDATE players SET updated=?1 WHERE uid=?2 AND updated<?1-5", call.server.Now(),
                  call.caller.uid);
  std::vector<std::string> channels;
  const auto& all = call.List("channels", 10);
  int language = 1;  // of the public channel; the lounge has none of its own
  for (const Json& asked : all)
    language = std::max(language, Own(call, asked["name"].text).language);
  for (const Json& asked : all) {
    const Channel channel = Own(call, asked["name"].text);
    LetOthersTalk(call, channel, language);
    std::vector<std::string> messages;
    auto row =
        call.db.Run("SELECT id, sender, message FROM chats WHERE channel=? AND id>? ORDER BY id",
                    channel.name, asked["last"].Int(0, 0, INT64_MAX));
    while (row.Next()) {
      messages.push_back(JsonObject()
                             .Add("id", row.Int(0))
                             .Add("sender", row.Text(1))
                             .Add("message", row.Text(2))
                             .Text());
    }
    if (messages.empty()) continue;
    channels.push_back(
        JsonObject().Add("name", channel.name).Raw("messages", JsonList(messages)).Text());
  }
  return JsonObject().Raw("channels", JsonList(channels)).Text();
}

}  // namespace

void AddChat(GameServer& server) {
  using Access = GameServer::Access;
  server.Add("chat/publish", Access::Player, Publish);
  server.Add("chat/poll", Access::Player, Poll);
}

}  // namespace localserver
