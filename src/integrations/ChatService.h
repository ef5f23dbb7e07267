#pragma once

#include <memory>
#include <string>
#include <vector>

struct ChatLine;

// Told only from inside ChatService::Service.
class ChatListener {
 public:
  virtual ~ChatListener() = default;
  virtual void OnConnected() = 0;
  virtual void OnDisconnected() = 0;  // not after Disconnect
  virtual void OnSubscribed(const std::string& channel, bool joined) = 0;
  virtual void OnGetMessages(const std::string& channel) = 0;  // its cache has grown
  virtual void OnStatusUpdate(const std::string& user, int status, const std::string& message) = 0;
};

// The connection to a chat. It keeps the newest lines of each channel that it listens to.
class ChatService {
 public:
  static constexpr int kOffline = 0, kOnline = 2;

  virtual ~ChatService() = default;
  virtual void Connect() = 0;
  virtual void Disconnect() = 0;
  virtual void Service() = 0;  // each frame
  virtual void Hurry() = 0;    // somebody reads: what is new should be there soon

  virtual void Subscribe(const std::string& channel) = 0;
  virtual void Unsubscribe(const std::string& channel) = 0;
  virtual void Publish(const std::string& channel, const std::string& message,
                       std::function<void()> onRefused) = 0;
  virtual const std::vector<ChatLine>* Cache(
      const std::string& channel) const = 0;  // null: unknown

  virtual void AddFriend(const std::string& user) = 0;  // whose status is told from now on
  virtual void RemoveFriend(const std::string& user) = 0;
  virtual void SetOnlineStatus(int status, const std::string& message) = 0;
};

// The chat of the game server, asked every few seconds.
std::unique_ptr<ChatService> MakeServerChat(ChatListener& listener);
