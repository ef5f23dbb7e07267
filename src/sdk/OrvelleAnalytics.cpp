#include "sdk/OrvelleAnalytics.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace Orvelle::Analytics {
namespace {

using engine::Files;
using engine::Http;
using engine::HttpReply;
using engine::Settings;

constexpr const char* kRegistered = "orvelle_app_event_registered_event";
constexpr double kDecimals = 1e6;
constexpr std::size_t kMostWaiting = 5000;  // of a device that has been offline for long
constexpr float kLongestPause = 60;

std::optional<std::string> OrNone(const std::string& text) {
  return text.empty() ? std::nullopt : std::optional(text);
}

}  // namespace

EventParam::EventParam(std::string key, double value)
    : key(std::move(key)), numeric_value(std::nearbyint(value * kDecimals) / kDecimals) {}

OrvelleAnalyticsManager::OrvelleAnalyticsManager(OrvelleAnalyticsConfig config,
                                                 std::string deviceId)
    : config_(std::move(config)), deviceId_(std::move(deviceId)) {
  std::vector<AppEventSend> kept;
  const auto file = Files::Read(kBackupFile);
  if (file && engine::FromJson(*file, kept)) {
    engine::LogError("the events that wait can't be read");
    kept.clear();
  }
  for (AppEventSend& event : kept) {
    eventIndex_ = std::max(eventIndex_, event.Index);
    queue_.push_back(std::move(event));
  }
  if (config_.SendRegisteredEvent && Settings::GetInt(kRegistered) != 1) {
    Queue({"registered", std::nullopt, OrNone(deviceId_), std::vector<EventParam>()});
    Settings::SetInt(kRegistered, 1);
  }
  SendNext();
}

OrvelleAnalyticsManager::~OrvelleAnalyticsManager() {
  if (keeping_) keeping_->Abort();
  Keep();
}

void OrvelleAnalyticsManager::Initialize() {
  if (config_.SendSessionStartEvent &&
      (config_.IgnoreUserIdForSessionStartEvent || !userId_.empty()))
    LogEvent("session_start");
}

void OrvelleAnalyticsManager::LogEvent(const std::string& eventName,
                                       std::optional<std::vector<EventParam>> eventParams) {
  if (eventName.empty()) return engine::LogError("an event without a name");
  Queue({eventName, OrNone(userId_), OrNone(deviceId_), std::move(eventParams)});
  SendNext();
}

void OrvelleAnalyticsManager::Queue(AppEventData event) {
  eventIndex_ = eventIndex_ == INT_MAX ? 1 : eventIndex_ + 1;
  queue_.push_back({eventIndex_, std::move(event)});
  if (queue_.size() > kMostWaiting) queue_.erase(queue_.begin() + 1);
  KeepSoon();
}

void OrvelleAnalyticsManager::SendNext() {
  if (isSending_ || queue_.empty()) return;
  isSending_ = true;
  const auto next = [this, alive = std::weak_ptr<int>(alive_)] {
    if (alive.expired()) return;
    isSending_ = false;
    SendNext();
  };
  Http::Put(config_.URL, engine::ToJson(queue_.front().EventData),
            [this, next, alive = std::weak_ptr<int>(alive_)](const HttpReply& reply) {
              if (alive.expired()) return;
              // What the service won't take now it won't take later.
              const bool refused = reply.status >= 400 && reply.status < 500 && reply.status != 429;
              if (!reply.Ok() && !refused) {
                Run::AfterRealtime(std::min(float(++retryCount_), kLongestPause), next);
                return;
              }
              retryCount_ = 0;
              queue_.pop_front();
              KeepSoon();
              next();
            },
            {{"Content-Type", "application/json"}, {"x-api-key", config_.APIKey}});
}

// Events come in bursts; the file is written once for each.
void OrvelleAnalyticsManager::KeepSoon() {
  if (keeping_ && !keeping_->IsDone()) return;
  keeping_ = Run::AfterRealtime(1, [this, alive = std::weak_ptr<int>(alive_)] {
    if (!alive.expired()) Keep();
  });
}

void OrvelleAnalyticsManager::Keep() {
  Files::Write(kBackupFile,
               engine::ToJson(std::vector<AppEventSend>(queue_.begin(), queue_.end())));
}

}  // namespace Orvelle::Analytics
