/*
 * Runs one rewarded video at a time and brings its result back to whoever asked for it. PlayReward
 * stores the callback in waiting, together with the DataManager of that moment, and Answer is the
 * one place that takes it out again. Loading goes its own way, guarded by isLoading and repeated
 * after failures with growing pauses. All state is kept in this file's globals, so SetService has
 * to settle it before another service takes over.
 */
#include "integrations/MaxMediationManager.h"

#include <algorithm>
#include <cmath>

#include "data/records/SettingData.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "integrations/AppEventManager.h"
#include "integrations/SingularManager.h"
#include "rules/store/DataManager.h"

namespace {

class TrialVideos : public VideoService {
 public:
  void Load(Answer onLoaded) override { onLoaded(true); }
  bool IsReady() const override { return true; }
  void Show(bool, Answer onClosed) override {
    Run::AfterRealtime(0.6f, [onClosed = std::move(onClosed)] { onClosed(true); });
  }
};

std::shared_ptr<VideoService> service = MakeTrialVideos();
std::function<void(bool)> waiting;
Ref<DataManager> viewer;
int shown = 0;  // tells a late answer from the one that is waited for
int retryAttempt = 0;
bool isLoading = false;

void Answer(bool rewarded) {
  // Has to be asked before the exchange, because IsPlaying looks at waiting.
  const bool isWaitedFor = MaxMediationManager::IsPlaying();
  // Taken out before it is called, so the callback may start the next video itself.
  const auto callback = std::exchange(waiting, {});
  if (!isWaitedFor) return;
  const auto* data = DataManager::Instance();
  // Counted ahead of the callback, which therefore sees the new number.
  if (rewarded && data && data->settingData) ++data->settingData->adVCnt;
  callback(rewarded);
  if (!rewarded) return;
  MaxMediationManager::CompleteRewarded();
  SingularManager::ReportCompleteRewardAd();
}

}  // namespace

std::unique_ptr<VideoService> MakeTrialVideos() { return std::make_unique<TrialVideos>(); }

void MaxMediationManager::SetService(std::unique_ptr<VideoService> other) {
  // Whoever waits for a video of the old service is refused now.
  Answer(false);
  service = std::move(other);
  service->OnRevenuePaid.Add(SingularManager::ReportAdRevenue);
  retryAttempt = 0;
  // A load still under way belongs to the old service and its answer will be ignored, so the flag
  // must be cleared here or nothing would be loaded again.
  isLoading = false;
}

// A restart takes whoever waited for it along.
bool MaxMediationManager::IsPlaying() { return waiting && viewer == DataManager::Instance(); }

bool MaxMediationManager::CheckRewardBasedVideo() {
  const auto* data = DataManager::Instance();
  if ((data && data->GetRoyalGrade() != 0) || service->IsReady()) return true;
  LoadRewardedAd();
  return false;
}

void MaxMediationManager::LoadRewardedAd() {
  // The flag is set before Load is called, because a service may answer from within that call, as
  // TrialVideos does.
  if (std::exchange(isLoading, true)) return;
  service->Load([from = std::weak_ptr(service)](bool loaded) {
    // An answer from a service that has been replaced must not touch the state of the new one.
    if (from.lock() != service) return;
    isLoading = false;
    retryAttempt = loaded ? 0 : retryAttempt + 1;
    // The pause doubles with each failure in a row: 2 seconds after the first, 4 after the second,
    // up to 64 from the sixth on.
    if (!loaded) Run::AfterRealtime(std::exp2(float(std::min(retryAttempt, 6))), LoadRewardedAd);
  });
}

void MaxMediationManager::PlayReward(RewardVideoType type, std::function<void(bool)> onCallback) {
  const auto* data = DataManager::Instance();
  if (data && data->GetRoyalGrade() != 0) return onCallback(true);
  if (auto* events = AppEventManager::Instance()) events->LogRewardAdImpression(type);
  // Refuses an earlier caller before its place is taken.
  Answer(false);
  waiting = std::move(onCallback);
  viewer = DataManager::Instance();
  const bool muted = Preference::LoadPreference(Pref::BGM_V, 0.8f) == 0;
  service->Show(muted, [number = ++shown](bool rewarded) {
    // If video 1 closes after video 2 was started, its number 1 no longer equals shown, which is
    // 2, and the result is dropped.
    if (number == shown) Answer(rewarded);
    if (!service->IsReady()) LoadRewardedAd();
  });
}
