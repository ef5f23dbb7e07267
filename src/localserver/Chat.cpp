// Chat by polling: clients ask every second or so for what is new in their channels.
#include <algorithm>
#include <array>

#include "localserver/Content.h"
#include "localserver/GameServer.h"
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

constexpr const char* kEnglish[] = {
    "finally past the marsh boss, that took all evening",
    "does anyone keep a spare slot for the healer?",
    "rebirth now or push ten more stages?",
    "always rebirth, the stones pay for it",
    "my raid is open, red egg, come in",
    "three chests and nothing but hats",
    "the frozen towers are worth the trouble this week",
    "good morning everyone",
    "who else is stuck at the second gate",
    "level your runes before the boss tower, trust me",
    "ha, beaten by one point in the arena",
    "that bear with the pan is stronger than he looks",
    "gifts sent, check your mail",
    "how much defence do you have there?",
    "i let it run over night and woke up rich",
    "gg",
};
constexpr const char* kKorean[] = {
    "드디어 늪 보스 잡았다",      "환생 지금 할까요?",      "환생은 빠를수록 좋아요",
    "레이드 열었어요, 오세요",    "상자에서 모자만 나와요", "좋은 아침이에요",
    "친구 선물 보냈습니다",       "이번 주 숲 어때요?",     "아레나 1점 차로 졌네요",
    "자는 동안 돈 많이 벌었어요",
};
constexpr const char* kManager[] = {
    "Welcome to the lounge! How can I help?",
    "I have passed that on, thank you.",
    "Have a look at your mail box now and then, there may be something in it.",
    "Good question. Most of us save the jewels for companions.",
};

template <std::size_t N>
const char* Any(Call& call, const char* const (&lines)[N]) {
  return lines[call.server.Random(0, int(N) - 1)];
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

// With `equip` it is the news of a find.
std::string Line(Call& call, const Channel& channel, int uid, std::string_view nick,
                 std::string_view text, const std::string& equip = "null") {
  const bool vip = channel.kind == "VIP", news = equip != "null";
  return JsonObject()
      .Add("type", news  ? 0
                   : vip ? 2
                         : 1)
      .Add("subType", news ? 3 : 2)
      .Add("lan", channel.language)
      .Add("sendTime", call.server.Now())
      .Add("server", call.caller.server)
      .Add("nick", nick)
      .Add("uid", uid)
      .Add("base_uid", vip ? uid : 0)
      .Add("best", uid > 0 ? RivalStage(uid) : 0)
      .Add("sRank", 0)
      .Add("msg", text)
      .Raw("equip", equip)
      .Raw("systemMsgJson", "null")
      .Text();
}

void LetRivalTalk(Call& call, const Channel& channel) {
  const int uid = call.server.Random(1, kRivals);
  std::string name;
  {
    auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", uid);
    if (!row.Next()) return;
    name = row.Text(0);
  }
  const bool korean = kLanguages[std::size_t(channel.language)] == "KR";
  const char* text = korean ? Any(call, kKorean) : Any(call, kEnglish);
  Put(call, channel.name, uid, Line(call, channel, uid, name, text));
}

void LetRivalFind(Call& call, const Channel& channel) {
  std::vector<const Json*> rare;
  for (const Json& row : call.server.GetContent().Table("EquipmentNew"))
    if (row["grade"].Int() >= 4) rare.push_back(&row);
  const int uid = call.server.Random(1, kRivals);
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", uid);
  if (rare.empty() || !row.Next()) return;
  const std::string name = row.Text(0);
  const std::string found =
      JsonObject()
          .Raw("id", (*rare[std::size_t(call.server.Random(0, int(rare.size()) - 1))])["id"].raw)
          .Add("e", std::max(0, call.server.Random(-6, 9)))
          .Text();
  Put(call, channel.name, uid, Line(call, channel, uid, name, "", found));
}

// Somebody says something when it has been quiet, and the manager answers.
void LetOthersTalk(Call& call, const Channel& channel) {
  const std::int64_t now = call.server.Now();
  std::int64_t quiet = 1000000;
  int last = 0;
  {
    auto row = call.db.Run(
        "SELECT time, sender FROM chats WHERE channel=? ORDER BY id DESC LIMIT 1", channel.name);
    if (row.Next()) {
      quiet = now - row.Int(0);
      last = int(row.Int(1));
    }
  }
  if (channel.kind == "VIP" && last == call.caller.uid && quiet >= 3) {
    Put(call, channel.name, kVipManager,
        Line(call, channel, kVipManager, "Steward", Any(call, kManager)));
  } else if (channel.kind == "SYSTEM" && channel.name != "SYSTEM" && quiet >= 90) {
    const int finds = last == 0 ? 3 : call.server.Random(1, 60) == 1 ? 1 : 0;
    for (int i = 0; i < finds; ++i) LetRivalFind(call, channel);
  } else if (channel.kind == "PUBLIC" && quiet >= 45) {
    // Whoever comes first finds that something has been said.
    const int lines = last == 0 ? 5 : call.server.Random(1, 30) == 1 ? 1 : 0;
    for (int i = 0; i < lines; ++i) LetRivalTalk(call, channel);
  }
}

// {channel, message: the JSON text of a message}. Who wrote it is set here.
std::string Publish(Call& call) {
  const Channel channel = Own(call, call.body["channel"].text);
  const std::string& text = call.body["message"].text;
  const auto message = ParseJson(text, 1);
  if (text.size() > kMostBytes || !message || !message->IsObject()) {
    throw Refusal(kBadRequest, "not a message");
  }
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", call.caller.uid);
  row.Next();
  JsonObject stamped;
  for (const auto& [name, value] : message->members) {
    if (name == "uid") {
      stamped.Add(name, call.caller.uid);
    } else if (name == "server") {
      stamped.Add(name, call.caller.server);
    } else if (name == "nick") {
      stamped.Add(name, row.Text(0));
    } else if (name == "base_uid") {
      stamped.Add(name, channel.kind == "VIP" ? call.caller.account : 0);
    } else if (name == "sendTime") {
      stamped.Add(name, call.server.Now());
    } else {
      stamped.Raw(name, value.raw);
    }
  }
  Put(call, channel.name, call.caller.uid, stamped.Text());
  return "";
}

// {channels: [{name, last: id of the newest message known}]}. Answers {channels: [{name, messages:
// [{id, sender, message}]}]} with those that have news; `last` 0 gets the history.
std::string Poll(Call& call) {
  // Who plays asks every second: so friends see that he is there.
  call.db.Execute("UPDATE players SET updated=?1 WHERE uid=?2 AND updated<?1-5", call.server.Now(),
                  call.caller.uid);
  std::vector<std::string> channels;
  for (const Json& asked : call.List("channels")) {
    const Channel channel = Own(call, asked["name"].text);
    if (channels.size() == 10) break;
    LetOthersTalk(call, channel);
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
