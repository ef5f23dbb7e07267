#pragma once

#include "sdk/Manager.h"

namespace Orvelle::Analytics {

// Serves an analytics client of its own, for trying the service in a scene made for that.
class AnalyticsTestPersistentManagerComponent : public ManagerSystemComponent {
 public:
  void Awake() override;

 protected:
  void DeclareManagers() override;
};

// Sends that client a few events, as a game would.
class OrvelleAnalyticsTest : public engine::Component {
 public:
  void StartTest();

 private:
  engine::Routine Test();
};

}  // namespace Orvelle::Analytics
