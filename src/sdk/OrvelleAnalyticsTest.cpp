/*
 * Serves an analytics client for a test user and sends it a short series of events. The client has
 * to be served before StartTest looks for it, and needs complete settings, without which it logs
 * errors and drops the events.
 */
#include "sdk/OrvelleAnalyticsTest.h"

#include "engine/ui/template/UiClass.h"
#include "sdk/AppEventConst.h"
#include "sdk/Host.h"
#include "sdk/OrvelleAnalytics.h"

namespace Orvelle::Analytics {

void AnalyticsTestPersistentManagerComponent::Awake() {
  object->persistent = true;
  ManagerSystemComponent::Awake();
}

void AnalyticsTestPersistentManagerComponent::DeclareManagers() {
  RegisterInstance<OrvelleAnalyticsManager>(std::make_shared<OrvelleAnalyticsManager>(
      std::make_shared<UserId::UserInformation>("TestUser", Host::DeviceId)));
}

void OrvelleAnalyticsTest::StartTest() {
  if (const auto client = Manager::Instance().Get<OrvelleAnalyticsManager>()) {
    // The client has none of the roles that ManagerSystemComponent calls, so the session has to be
    // begun by hand.
    client->Initialize();
    StartRoutine(Test());
  }
}

engine::Routine OrvelleAnalyticsTest::Test() {
  // The routine holds its own shared pointer, which keeps the client alive through the waits.
  const auto client = Manager::Instance().Get<OrvelleAnalyticsManager>();
  co_await engine::WaitSeconds(1);
  client->LogEvent(AppEventConst::LevelStart, std::vector{EventParam("Param1", "LvStart")});
  co_await engine::WaitSeconds(1.5f);
  client->LogEvent(AppEventConst::LevelClear,
                   std::vector{EventParam("ClearType", "Best"), EventParam("Score", 10000)});
  // Follows the event above without a wait, so the queue has to hold it until its turn comes.
  client->LogEvent(AppEventConst::Purchase, std::vector{EventParam("Item1", 3.99)});
  co_await engine::WaitSeconds(1.5f);
}

UI_CLASS(AnalyticsTestPersistentManagerComponent, engine::Component) {}
UI_CLASS(OrvelleAnalyticsTest, engine::Component) { BIND_HANDLERS(StartTest) }

}  // namespace Orvelle::Analytics
