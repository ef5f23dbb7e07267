#pragma once

struct AdRevenue;

// Reports milestones to the attribution service. Here they join the other events.
class SingularManager {
 public:
  static void LoginEvent();
  static void SessionEvent();  // the player is active
  static void ReportLevelUp(int newLevel);
  static void ReportCompleteRewardAd();
  static void ReportLegendPackShow();
  static void ReportEvent15();
  static void ReportEvent20();
  static void ReportEvent30();
  static void D1Event();  // back on the next day
  static void D7Event();
  static void CompletedTutorialEvent();
  static void VisitShop();
  static void ReportAdRevenue(const AdRevenue& revenue);
};
