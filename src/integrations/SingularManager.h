#pragma once

// Reports to the attribution service.
class SingularManager {
 public:
  static void SessionEvent();  // the player is active
  static void ReportLevelUp(int newLevel);
};
