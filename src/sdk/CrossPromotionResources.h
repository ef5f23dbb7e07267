#pragma once

#include <functional>
#include <map>
#include <string>

#include "sdk/CrossPromotionData.h"

namespace Orvelle::CrossPromotion {

// The pictures and films that are ready to be shown, by the id of their advertisement. Their files
// are kept for this run only.
class CrossPromotionResources {
 public:
  CrossPromotionResources() { ClearAllResources(); }

  const AdResource* GetResource(const AdInfo& ad) const;
  void LoadResource(const AdInfo& ad, std::function<void()> loaded, OnAdError failed);
  void RemoveResource(const AdInfo& ad);
  void ClearAllResources();

 private:
  void Prepare(const AdInfo& ad, const std::string& bytes, const std::function<void()>& loaded,
               const OnAdError& failed);

  std::map<int, AdResource> loadedResources_;
  std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace Orvelle::CrossPromotion
