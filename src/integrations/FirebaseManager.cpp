/*
 * Starts the push service, keeps the token that it answers with, and then waits for the player's
 * data before it subscribes to news and hands the user's id to AppEventManager. The built-in
 * service answers within Start, so its token is there before the wait begins.
 */
#include "integrations/FirebaseManager.h"

#include "engine/storage/Hash.h"
#include "foundation/settings/Preference.h"
#include "integrations/AppEventManager.h"
#include "network/Device.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

class SilentPush : public PushService {
 public:
  void Start(std::function<void(const std::string&)> onStarted) override {
    // Derived from the device's id alone, so the same device gets the same token at each start.
    onStarted(Sha256("push" + DeviceId()));
  }
  void Subscribe(const std::string&, bool) override {}
};

}  // namespace

std::unique_ptr<PushService> MakeSilentPush() { return std::make_unique<SilentPush>(); }

void FirebaseManager::Start() { StartRoutine(StartUp()); }

Routine FirebaseManager::StartUp() {
  const auto keep = Guard(this, [this](const std::string& token) {
    if (!token.empty()) {
      fcmToken = token;
      return;
    }
    // An empty token means failure: fcmToken keeps its initial text, and the routine still goes on
    // to the steps below.
    const std::string fault = "Push messages can't be started.";
    LogError(fault);
    ToastPop::ShowPop(fault, Duration::NORMAL);
  });
  service->Start(keep);
  const auto loaded = [] { return DataManager::Instance() && Data().IsDataLoaded(); };
  co_await WaitUntil(loaded);
  SubscribeNews(Preference::LoadPreference(Pref::USE_PUSH, true));
  if (auto* events = AppEventManager::Instance())
    events->SetUserId(std::to_string(Data().user->uid));
}
