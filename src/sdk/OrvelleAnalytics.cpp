/*
 * Queues events, keeps the queue in a file and sends it in order, one request at a time. SetConfig
 * opens the way: it restores what the last run left, then starts sending. LogEvent adds to the
 * end, and SendNext works on the front, which leaves the queue only when the service has taken or
 * refused it. Callbacks that may come late hold a weak pointer to alive_ and do nothing once the
 * manager is gone.
 */
#include "sdk/OrvelleAnalytics.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "sdk/AssetManager.h"
#include "sdk/Host.h"

namespace Orvelle::Analytics {
namespace {

using engine::Files;
using engine::Http;
using engine::HttpReply;
using engine::Settings;

constexpr const char* kRegistered = "orvelle_app_event_registered_event";
constexpr double kDecimals = 1e6;
constexpr std::size_t kMostWaiting = 5000;  // of a device that has been offline for long
constexpr std::size_t kLong = 200;
constexpr float kLongestPause = 60;
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
constexpr const char* kNoConfig =
    "[OrvelleAnalyticsManager.%s] Config file is not loaded properly.";

std::optional<std::string> OrNone(const std::string& text) {
  return text.empty() ? std::nullopt : std::optional(text);
}

}  // namespace

EventParam::EventParam(std::string key, double value)
    : key(std::move(key)), numeric_value(std::nearbyint(value * kDecimals) / kDecimals) {}

OrvelleAnalyticsManager::~OrvelleAnalyticsManager() {
  if (keeping_) keeping_->Abort();
  // Without complete settings the file was never read, and writing the empty queue would wipe the
  // events that wait in it.
  if (config_.IsComplete()) Keep();
}

void OrvelleAnalyticsManager::LoadConfig(const std::string& configFileName,
                                         const std::function<void()>& loadedCallback) {
  AssetManagement::ResourcesAssetManager().LoadAsset<OrvelleAnalyticsConfig>(
      configFileName, {}, [this](const auto& config) {
        // Empty settings stand for a missing file: SetConfig then logs the error and sends
        // nothing.
        if (!config) return SetConfig({});
        config->URL = Host::Url(config->URL);
        SetConfig(*config);
      });
  if (loadedCallback) loadedCallback();
}

void OrvelleAnalyticsManager::SetConfig(OrvelleAnalyticsConfig config) {
  config_ = std::move(config);
  if (!config_.IsComplete()) return engine::LogError(kNoConfig, "Initialize");
  // Has to come before anything is queued, so that older events go first and the numbering goes on
  // from theirs.
  Restore();
  if (config_.SendRegisteredEvent && Settings::GetInt(kRegistered) != 1) {
    Queue({"registered", std::nullopt, OrNone(userInformation_->PUserId()),
           std::vector<EventParam>()});
    // If the program ends between these two steps, the event is queued once more at the next
    // start; the other way round it could be lost.
    Keep();  // before it counts as sent
    Settings::SetInt(kRegistered, 1);
  }
  SendNext();
}

void OrvelleAnalyticsManager::Restore() {
  std::string file = Files::Read(kBackupFile).value_or("[]");
  if (file.starts_with(kByteOrderMark)) file.erase(0, kByteOrderMark.size());
  std::vector<AppEventSend> kept;
  if (engine::FromJson(file, kept)) {
    engine::LogError("the events that wait can't be read");
    kept.clear();
  }
  for (AppEventSend& event : kept) {
    // The highest number counts, wherever it stands: after 3, 7 and 5 the next event gets 8.
    eventIndex_ = std::max(eventIndex_, event.Index);
    queue_.push_back(std::move(event));
  }
}

void OrvelleAnalyticsManager::Initialize() {
  if (!config_.IsComplete()) return engine::LogError(kNoConfig, "Initialize");
  // Without a user id the session is reported only if the settings say that the id doesn't matter.
  if (config_.SendSessionStartEvent &&
      (config_.IgnoreUserIdForSessionStartEvent || userInformation_->IsUserIdValid()))
    LogEvent("session_start");
}

void OrvelleAnalyticsManager::LogEvent(const std::string& eventName,
                                       std::optional<std::vector<EventParam>> eventParams) {
  if (!config_.IsComplete()) return engine::LogError(kNoConfig, "LogEvent");
  if (eventName.empty())
    return engine::LogError("[OrvelleAnalyticsManager.SendEvent] EventName is Empty!");
  Queue({eventName, OrNone(userInformation_->UserId()), OrNone(userInformation_->PUserId()),
         std::move(eventParams)});
  SendNext();
}

void OrvelleAnalyticsManager::Queue(AppEventData event) {
  // Starts again at 1 after INT_MAX, as adding to that would overflow.
  eventIndex_ = eventIndex_ == INT_MAX ? 1 : eventIndex_ + 1;
  // Copied before the event is moved from, since both go into the same entry.
  auto params = event.params;
  queue_.push_back({eventIndex_, std::move(event), std::move(params)});
  if (queue_.size() > kMostWaiting) {
    engine::LogWarning("too many events wait; an old one is dropped");
    // The second one goes, not the first: the first may be on its way, and its reply removes
    // whatever is at the front.
    queue_.erase(queue_.begin() + 1);
  }
  KeepSoon();
}

void OrvelleAnalyticsManager::SendNext() {
  if (isSending_ || queue_.empty()) return;
  // Stays set during the pause after a failure too, so new events can't start a second request or
  // cut the pause short.
  isSending_ = true;
  const auto next = [this, alive = std::weak_ptr<int>(alive_)] {
    if (alive.expired()) return;
    isSending_ = false;
    SendNext();
  };
  Http::Put(config_.URL, engine::ToJson(queue_.front().EventData),
            [this, next, alive = std::weak_ptr<int>(alive_)](const HttpReply& reply) {
              if (alive.expired()) return;
              // What it can't read now it can't read later. All else may be the service's fault.
              const bool refused =
                  reply.status == 400 || reply.status == 413 || reply.status == 422;
              if (refused) engine::LogError("an event was refused: " + reply.body);
              if (!reply.Ok() && !refused) {
                // The event stays at the front and is tried again after 1, 2, 3 and so on up to
                // 60; a delivery or a refusal sets the count back.
                Run::AfterRealtime(std::min(float(++retryCount_), kLongestPause), next);
                return;
              }
              retryCount_ = 0;
              queue_.pop_front();
              // Until the file is written it still holds the event just removed, so a sudden end
              // here means that it is sent twice.
              KeepSoon();
              next();
            },
            {{"Content-Type", "application/json"}, {"x-api-key", config_.APIKey}});
}

// Events come in bursts; the file is written once a frame. A long one takes its time.
void OrvelleAnalyticsManager::KeepSoon() {
  // One planned write is enough, as Keep writes the queue as it is when it runs.
  if (keeping_ && !keeping_->IsDone()) return;
  const auto keep = [this, alive = std::weak_ptr<int>(alive_)] {
    if (!alive.expired()) Keep();
  };
  // With 199 events the write comes in the next frame, with 200 it waits longer, so that a big
  // file isn't written every frame.
  keeping_ = queue_.size() < kLong ? Run::NextFrame(keep) : Run::AfterRealtime(1, keep);
}

void OrvelleAnalyticsManager::Keep() {
  Files::Write(kBackupFile, std::string(kByteOrderMark) + engine::ToJson(std::vector<AppEventSend>(
                                                              queue_.begin(), queue_.end())));
}

}  // namespace Orvelle::Analytics
