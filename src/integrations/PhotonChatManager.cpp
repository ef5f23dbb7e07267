/*
 * Keeps the player's chat running: it connects once the player has a name, joins the channels,
 * passes readable lines to the listeners and signs what is sent. Tick drives it all, as the
 * ChatService reports back only from inside its Service call. Changed channels are gathered in
 * updatedChannel and delivered together every half second. The set of channels outlives a lost
 * connection, so OnConnected can join them again, while callers waiting to join are refused as
 * soon as the connection goes.
 */
#include "integrations/PhotonChatManager.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "engine/json/Json.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "network/NetworkManager.h"
#include "network/records/ChatRecords.h"
#include "network/records/MailRecords.h"
#include "network/records/RankingRecords.h"
#include "rules/LogToJandi.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kDeliverySeconds = 0.5f;
constexpr int kLongestPause = 30;
constexpr const char* kVipManager = "-99";

int Server() { return NetworkManager::Instance()->Server(); }
// Stored for each server separately; without a stored choice the chat is on.
bool IsSwitchedOn() { return Preference::LoadPreference(Pref::SHOW_CHAT, 1, Server()) != 0; }

}  // namespace

// Language and server are both part of the name: Korean on server 3 gives "PUBLIC_KR_S3". Deliver
// relies on the prefix, so the two must be changed together.
std::string PhotonChatManager::PublicChannel() {
  return "PUBLIC_" + std::string(EnumName(LanguageManager::CurrentLanguage())) + "_S" +
         std::to_string(Server());
}
std::string PhotonChatManager::SystemChannel() { return "SYSTEM_S" + std::to_string(Server()); }
std::string PhotonChatManager::VIPChannel() {
  return "VIP_" + std::to_string(NetworkManager::Instance()->BaseUID());
}

void PhotonChatManager::Start() { StartRoutine(StartUp()); }

Routine PhotonChatManager::StartUp() {
  // A name is required because Sign puts it into every message.
  const auto named = [] {
    const auto* data = DataManager::Instance();
    return data && data->IsDataLoaded() && !std::string(data->user->nickName).empty();
  };
  co_await WaitUntil(named);
  UpdateBanList();
  ReConnect();
}

void PhotonChatManager::CreateChatClient() {
  chatClient = MakeServerChat(*this);
  chatClient->Connect();
}

void PhotonChatManager::Disconnect() {
  if (chatClient) chatClient->Disconnect();
  chatClient = nullptr;
  isConnected = false;
  // The service doesn't report a disconnect that was asked for, so those waiting are refused here.
  // isConnected is already false, so one who tries to join again from the callback is refused at
  // once.
  RefuseWaiting();
}

// Who waits to join holds all touches off, and the server may be away for long.
void PhotonChatManager::RefuseWaiting() {
  // The map is emptied first, so callbacks may change it without disturbing the loop.
  for (const auto& [channel, callback] : std::exchange(subscribeChangedCallback, {}))
    callback(false, channel);
}

void PhotonChatManager::ReConnect() {
  const auto* data = DataManager::Instance();
  // Does nothing while a client exists, so repeated calls don't open a second connection.
  if (!chatClient && data && data->IsDataLoaded() && IsSwitchedOn()) CreateChatClient();
}

void PhotonChatManager::OnPause(bool paused) {
  if (!chatClient) return;
  if (paused) {
    // The client object is kept, unlike in Disconnect, so coming back only needs another Connect.
    chatClient->Disconnect();
    isConnected = false;
  } else {
    chatClient->Connect();
  }
}

void PhotonChatManager::Tick() {
  if (chatClient && !isResting) {
    // Zero means that no retry is due. It is cleared before connecting, so one disconnect leads to
    // one attempt.
    if (nextTry > 0 && Clock::unscaledTime >= nextTry) {
      nextTry = 0;
      chatClient->Connect();
    }
    if (reader) chatClient->Hurry();
    chatClient->Service();
  }
  upateChannelTicker += Clock::delta;
  if (upateChannelTicker <= kDeliverySeconds) return;
  upateChannelTicker = 0;
  // The list is swapped out first; a channel added during delivery waits for the next round.
  for (const std::string& channel : std::exchange(updatedChannel, {}))
    PostProcessGetMessages(channel);
}

void PhotonChatManager::OnConnected() {
  failures = 0;
  isConnected = true;
  channels.insert({SystemChannel(), PublicChannel(), GlobalChannel()});
  // Includes channels joined before the connection was lost, not just the three standard ones.
  for (const std::string& channel : channels) chatClient->Subscribe(channel);
  chatClient->SetOnlineStatus(ChatService::kOnline, "");
}

void PhotonChatManager::OnDisconnected() {
  isConnected = false;
  RefuseWaiting();
  // Waits 1, 2, 4, 8 and 16 seconds, then 30 each time, until OnConnected resets the count. The
  // inner limit of 10 keeps the shift within an int however long the server is away.
  nextTry = Clock::unscaledTime + std::min(1 << std::min(failures++, 10), kLongestPause);
}

void PhotonChatManager::JoinChannel(const std::string& channelName, Joined callback) {
  if (!chatClient || !isConnected) {
    if (callback) callback(false, channelName);
    return;
  }
  // A cache means the channel is joined already, so the answer is immediate. While somebody still
  // waits for it, the answer is left to OnSubscribed.
  if (chatClient->Cache(channelName) && !subscribeChangedCallback.contains(channelName)) {
    if (callback) callback(true, channelName);
    return;
  }
  if (callback) subscribeChangedCallback.try_emplace(channelName, std::move(callback));
  chatClient->Subscribe(channelName);
  channels.insert(channelName);
}

void PhotonChatManager::LeaveChannel(const std::string& channelName) {
  if (chatClient) chatClient->Unsubscribe(channelName);
  channels.erase(channelName);
  // Extracting removes the entry before the call, so the callback is free to join again.
  if (auto waiting = subscribeChangedCallback.extract(channelName))
    waiting.mapped()(false, channelName);
}

void PhotonChatManager::OnSubscribed(const std::string& channel, bool joined) {
  // Forgotten, or every new connection would ask for the refused channel again.
  if (!joined) channels.erase(channel);
  if (auto waiting = subscribeChangedCallback.extract(channel)) waiting.mapped()(joined, channel);
  if (joined) Deliver(channel, GetChannelChat(channel));  // an empty one too
}

PhotonChatManager::Lines PhotonChatManager::GetChannelChat(const std::string& channelName) const {
  Lines lines;
  const auto* cache = chatClient ? chatClient->Cache(channelName) : nullptr;
  if (!cache) return lines;
  for (const ChatLine& line : *cache) {
    auto message = std::make_shared<PhotonChatMessage>();
    // One unreadable line is logged and skipped; the rest of the channel is still shown.
    if (const JsonError error = FromJson(line.message, *message)) {
      LogError("a chat message can't be read: " + error.Text());
      continue;
    }
    // Nobody speaks for another.
    if (std::to_string(message->uid) != line.sender) continue;
    const bool forAll = message->lan == Language::NONE;
    // With Korean set, a line marked KR passes unless its sender is banned, and one marked JP is
    // left out. A line with NONE passes in any language, even from a banned sender.
    if (!forAll &&
        (message->lan != LanguageManager::CurrentLanguage() || IsBannedUser(message->uid)))
      continue;
    lines.push_back({channelName, line.sender, std::move(message)});
  }
  return lines;
}

void PhotonChatManager::PostProcessGetMessages(const std::string& channelName) {
  const Lines lines = GetChannelChat(channelName);
  // Nothing is told when no line is left, whereas OnSubscribed delivers an empty list as well.
  if (!lines.empty()) Deliver(channelName, lines);
}

void PhotonChatManager::Deliver(const std::string& channelName, const Lines& lines) {
  if (channelName.starts_with("SYSTEM"))
    OnGetMessage(PhotonChannel::SYSTEM, lines);
  else if (channelName.starts_with("PUBLIC"))
    OnGetMessage(PhotonChannel::PUBLIC, lines);
  else if (channelName.starts_with("VIP"))
    OnGetVIPMessage(PhotonChannel::VIP, lines);
}

void PhotonChatManager::AddFriend(int uid) {
  if (chatClient) chatClient->AddFriend(std::to_string(uid));
}
void PhotonChatManager::RemoveFriend(int uid) {
  if (chatClient) chatClient->RemoveFriend(std::to_string(uid));
}

// The manager of the lounge learns who has come.
void PhotonChatManager::OnStatusUpdate(const std::string& user, int status,
                                       const std::string& message) {
  if (user == kVipManager && status == ChatService::kOnline) {
    const auto* network = NetworkManager::Instance();
    const JsonValue me = JsonValue::Object()
                             .Set("lan", ToInt(LanguageManager::CurrentLanguage()))
                             .Set("base_uid", network->BaseUID())
                             .Set("uid", network->UID())
                             .Set("server", network->Server())
                             .Set("nickName", std::string(Data().user->nickName));
    // The details travel as the player's own status text, and only once the manager is seen
    // online.
    chatClient->SetOnlineStatus(ChatService::kOnline, me.Write());
  }
  OnUserStateChange(user, status, message);
}

void PhotonChatManager::UpdateBanList() {
  const auto list = Preference::LoadPreference(Pref::CHAT_BAN, std::vector<int>(), Server());
  chatBanList = {list.begin(), list.end()};
  // Queued as if it had new lines, so the next delivery filters the channel by the new list.
  updatedChannel.insert(PublicChannel());
}

// Fills in who speaks and when, by the server's clock. The uid matters most: GetChannelChat drops
// a line whose uid differs from its sender. A player without a ranking gets rank 0.
void PhotonChatManager::Sign(PhotonChatMessage& message) {
  message.sendTime = double(NetworkManager::ServerNowSeconds().value);
  message.server = Server();
  message.nick = std::string(Data().user->nickName);
  message.uid = NetworkManager::Instance()->UID();
  message.best = Data().user->GetCheckBestStage();
  message.sRank = Data().myRanking ? Data().myRanking->rank : 0;
}

void PhotonChatManager::Send(const std::string& channelName, PhotonChatMessage message,
                             std::function<void()> onRefused) {
  Sign(message);
  // Callers check isConnected first, which is what guarantees a client here.
  chatClient->Publish(channelName, ToJson(message), std::move(onRefused));
}

// Only builds and signs the text; sending it is up to the caller.
std::string PhotonChatManager::CreateNoticeSystemMessageJsonStr(const std::string& msg) {
  PhotonChatMessage message;
  message.type = PhotonChatDataType::SYSTEM;
  message.subType = SubChatType::Notice;
  message.msg = msg;
  Sign(message);
  return ToJson(message);
}

std::string PhotonChatManager::MessageToString(const PhotonChatMessage& message) {
  const std::string sender = message.nick + "(" + Data().GetStageText(message.best) + ")";
  if (!message.equip) return sender + " " + message.msg;
  // Must come before metaData is read. If there is still no row, the item can't be named and only
  // the sender is returned.
  message.equip->UpdateSpecData();
  const auto* row = message.equip->metaData;
  if (!row) return sender;
  const std::string item =
      "[" + LanguageManager::GetGradeString(row->grade) + "-" + row->GetName() + "]";
  const auto text =
      message.equip->e > 0 ? LanguageID::CHAT_MSG_EQUIP_ENHANCE : LanguageID::CHAT_MSG_EQUIP;
  return "[" + LanguageManager::GetText(LanguageID::CHAT_SYSTEM) + "] " +
         StringUtil::Format(LanguageManager::GetText(text), sender, item, message.equip->e);
}

bool PhotonChatManager::SendPublicMessage(const std::string& msg, std::function<void()> onRefused) {
  // False means that nothing was sent, and onRefused isn't called. True means only that the
  // message was handed over; a refusal comes later through onRefused.
  if (!isConnected) return false;
  PhotonChatMessage message;
  message.subType = SubChatType::Message;
  message.lan = LanguageManager::CurrentLanguage();
  message.msg = msg;
  Send(PublicChannel(), std::move(message), std::move(onRefused));
  return true;
}

bool PhotonChatManager::SendVIPMessage(const std::string& msg, std::function<void()> onRefused) {
  if (!isConnected) return false;
  PhotonChatMessage message;
  message.type = PhotonChatDataType::VIP;
  message.subType = SubChatType::Message;
  message.lan = LanguageManager::CurrentLanguage();  // for who reads it on the server
  // The same id that VIPChannel puts into the channel's name.
  message.base_uid = NetworkManager::Instance()->BaseUID();
  message.msg = msg;
  Send(VIPChannel(), std::move(message), std::move(onRefused));
  LogToJandi::SendVIPMessage(msg);
  return true;
}

void PhotonChatManager::SendSystemMessage(const std::shared_ptr<EquipmentData>& data) {
  if (!isConnected || !data) return;
  PhotonChatMessage message;
  message.type = PhotonChatDataType::SYSTEM;
  message.subType = SubChatType::GetEquipment;
  message.equip = data;
  Send(SystemChannel(), std::move(message));
}

void PhotonChatManager::SendSystemMineJackpotMessage(const std::shared_ptr<RewardData>& data) {
  if (!isConnected || !data) return;
  PhotonChatMessage message;
  message.type = PhotonChatDataType::SYSTEM;
  message.subType = SubChatType::MineJackpot;
  // The reward is packed as JSON text inside the message, which is JSON itself, so a reader has to
  // parse twice. It goes to the global channel, not to the server's system channel.
  message.systemMsgJson = ToJson(*data);
  Send(GlobalChannel(), std::move(message));
}
