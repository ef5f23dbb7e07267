#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "foundation/core/GameObjectSingleton.h"
#include "integrations/ChatService.h"

enum class PhotonChannel : int;
struct EquipmentData;
struct PhotonChatData;
struct PhotonChatMessage;
struct RewardData;

// The chat: the public channel of the player's language, the news of the server, and the news of
// all servers. What a channel delivers is always all that is held of it, the banned left out.
class PhotonChatManager : public GameObjectSingleton<PhotonChatManager>, private ChatListener {
 public:
  using Lines = std::vector<PhotonChatData>;
  using Joined = std::function<void(bool joined, const std::string& channel)>;

  Event<PhotonChannel, const Lines&> OnGetMessage, OnGetVIPMessage;
  Event<const std::string&, int, const std::string&> OnUserStateChange;  // user, status, message

  static inline bool isResting = false;  // nobody looks: nothing is asked for

  Ref<Component> reader;  // a dialog that shows the chat, while one is open

  bool IsConnected() const { return isConnected; }
  void Disconnect();
  void ReConnect();

  // False when nobody can be reached; the server may still refuse what was sent.
  bool SendPublicMessage(const std::string& msg, std::function<void()> onRefused = {});
  bool SendVIPMessage(const std::string& msg, std::function<void()> onRefused = {});
  void SendSystemMessage(const std::shared_ptr<EquipmentData>& data);          // a find
  void SendSystemMineJackpotMessage(const std::shared_ptr<RewardData>& data);  // a win

  static std::string CreateNoticeSystemMessageJsonStr(const std::string& msg);
  static std::string MessageToString(const PhotonChatMessage& message);  // in one line

  static std::string PublicChannel();
  static std::string SystemChannel();  // of this server
  static std::string GlobalChannel() { return "SYSTEM"; }
  static std::string VIPChannel();
  void JoinChannel(const std::string& channelName, Joined callback);
  void JoinVIPChannel(Joined callback) { JoinChannel(VIPChannel(), std::move(callback)); }
  void LeaveChannel(const std::string& channelName);
  void LeaveVIPChannel() { LeaveChannel(VIPChannel()); }
  Lines GetChannelChat(const std::string& channelName) const;

  void AddFriend(int uid);
  void RemoveFriend(int uid);

  // Whom the player doesn't want to hear. The list is a setting; after a change it is read again.
  bool IsBannedUser(int uid) const { return chatBanList.contains(uid); }
  void UpdateBanList();

  void Start() override;
  void Tick() override;
  void OnPause(bool paused) override;

 private:
  Routine StartUp();
  void CreateChatClient();
  void RefuseWaiting();
  static void Sign(PhotonChatMessage& message);
  void Send(const std::string& channelName, PhotonChatMessage message,
            std::function<void()> onRefused = {});
  void PostProcessGetMessages(const std::string& channelName);
  void Deliver(const std::string& channelName, const Lines& lines);

  void OnConnected() override;
  void OnDisconnected() override;
  void OnSubscribed(const std::string& channel, bool joined) override;
  void OnGetMessages(const std::string& channel) override { updatedChannel.insert(channel); }
  void OnStatusUpdate(const std::string& user, int status, const std::string& message) override;

  bool isConnected = false;
  std::unique_ptr<ChatService> chatClient;  // null while the chat is off
  std::set<std::string> channels;           // listened to after each connection
  std::map<std::string, Joined> subscribeChangedCallback;
  std::set<int> chatBanList;
  std::set<std::string> updatedChannel;  // with news since the last delivery
  float upateChannelTicker = 0;
  int failures = 0;  // in a row
  double nextTry = 0;
};
