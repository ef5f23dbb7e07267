#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "sdk/CrossPromotionData.h"

namespace Orvelle::CrossPromotion {

// What is asked of the promotion service, and told to it.
class CrossPromotionNetworks {
 public:
  CrossPromotionNetworks(std::string url, std::string adKey, std::string userId)
      : url_(std::move(url)), adKey_(std::move(adKey)), userId_(std::move(userId)) {}

  void SendSession(std::function<void(const AdPlacementRatio&)> success, OnAdError error) const;
  // Answers what the service has, by placement: maybe nothing, maybe more than was asked for.
  void SendRequest(AdType type, std::function<void(const std::map<AdType, AdInfo>&)> success,
                   OnAdError error) const;
  static void SendDownload(const std::string& url, std::function<void(const std::string&)> success,
                           OnAdError error);
  // loaded, impression, skip, finish or click. Nobody waits for an answer.
  void Log(const std::string& logType, const AdInfo& ad) const;
  static void LogPostback(const std::string& url);

 private:
  using Parameters = std::vector<std::pair<std::string, std::string>>;
  Parameters Common() const;

  std::string url_, adKey_, userId_;
};

}  // namespace Orvelle::CrossPromotion
