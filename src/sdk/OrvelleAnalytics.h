#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/Fields.h"
#include "foundation/scheduling/Run.h"
#include "sdk/Identity.h"

namespace Orvelle::Analytics {

// Where events go, and which of its own the client sends.
struct OrvelleAnalyticsConfig {
  std::string URL, APIKey;
  bool SendSessionStartEvent = true;
  bool IgnoreUserIdForSessionStartEvent = true;
  bool SendRegisteredEvent = true;  // once in an installation

  bool IsComplete() const { return !URL.empty() && !APIKey.empty(); }
  FIELDS(OrvelleAnalyticsConfig, URL, APIKey, SendSessionStartEvent,
         IgnoreUserIdForSessionStartEvent, SendRegisteredEvent)
};

// A text or a number.
struct EventParam {
  std::string key;
  std::optional<std::string> string_value;
  std::optional<double> numeric_value;

  EventParam() = default;
  EventParam(std::string key, std::string text)
      : key(std::move(key)), string_value(std::move(text)) {}
  EventParam(std::string key, const char* text) : EventParam(std::move(key), std::string(text)) {}
  template <std::integral I>
  EventParam(std::string key, I value) : key(std::move(key)), numeric_value(double(value)) {}
  EventParam(std::string key, double value);  // to six decimals

  FIELDS(EventParam, key, string_value, numeric_value)
};

struct AppEventData {
  std::string ev_name;
  std::optional<std::string> user_id, p_user_id;
  std::optional<std::vector<EventParam>> params;

  FIELDS(AppEventData, ev_name, user_id, p_user_id, params)
};

struct AppEventSend {
  int Index = 0;
  AppEventData EventData;
  std::optional<std::vector<Analytics::EventParam>> EventParam;  // those of the data once more

  FIELDS(AppEventSend, Index, EventData, EventParam)
};

// Delivers events one after another, each at least once: what is still to go waits in a file.
class OrvelleAnalyticsManager {
 public:
  static constexpr const char* kBackupFile = "AppEventRestore.json";

  explicit OrvelleAnalyticsManager(std::shared_ptr<UserId::IUserInformation> userInformation)
      : userInformation_(std::move(userInformation)) {}
  ~OrvelleAnalyticsManager();
  OrvelleAnalyticsManager(const OrvelleAnalyticsManager&) = delete;

  // Until it has settings, events are dropped. With them it goes on where the last run ended.
  void LoadConfig(const std::string& configFileName, const std::function<void()>& loadedCallback);
  void SetConfig(OrvelleAnalyticsConfig config);
  void Initialize();  // the session begins
  void LogEvent(const std::string& eventName,
                std::optional<std::vector<EventParam>> eventParams = std::nullopt);
  UserId::IUserInformation& UserInformation() { return *userInformation_; }
  std::size_t Waiting() const { return queue_.size(); }

 private:
  void Restore();
  void Queue(AppEventData event);
  void SendNext();
  void KeepSoon();
  void Keep();

  OrvelleAnalyticsConfig config_;
  std::shared_ptr<UserId::IUserInformation> userInformation_;
  std::deque<AppEventSend> queue_;  // the first one is on its way
  int eventIndex_ = 0, retryCount_ = 0;
  bool isSending_ = false;
  Run::Handle keeping_;
  std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace Orvelle::Analytics
