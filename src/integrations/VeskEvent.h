#pragma once

#include <string>

namespace engine {
class JsonValue;
}

// How far a player came, for the maker's own event service. Each report is sent once, and nobody
// waits for an answer.
class VeskEvent {
 public:
  static void Initialize(const std::string& token, const std::string& uid);
  static void ReportProgress(int step);
  static void ReportAdImpression(const std::string& type);  // rewarded, interstitial
  static void ReportInAppPurchase(const std::string& order_id, const std::string& product_id,
                                  const std::string& currency_code,
                                  const std::string& currency_price, const std::string& receipt);
  static void LogAction(const std::string& actionName, const std::string& actionParam);

 private:
  static void Report(const std::string& eventName, engine::JsonValue eventParams);
};
