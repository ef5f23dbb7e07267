#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "sdk/CrossPromotionData.h"
#include "sdk/Identity.h"
#include "sdk/ServerNetwork.h"

namespace Orvelle::CrossPromotion {

// What is asked of the promotion service, and told to it.
class CrossPromotionNetworks {
 public:
  CrossPromotionNetworks(std::string url, std::string adKey,
                         std::shared_ptr<const UserId::IUserInformation> userInformation)
      : url_(std::move(url)),
        adKey_(std::move(adKey)),
        userInformation_(std::move(userInformation)) {}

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
  ServerNetwork::Parameters Common() const;

  std::string url_, adKey_;
  std::shared_ptr<const UserId::IUserInformation> userInformation_;
};

}  // namespace Orvelle::CrossPromotion
