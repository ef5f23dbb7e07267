/*
 * Loads the promotion settings once, picks the live or development address from them, and lets
 * debug messages through while DebugLog is set.
 */
#include "sdk/CrossPromotionConfig.h"

#include "engine/app/Log.h"
#include "sdk/AssetManager.h"
#include "sdk/Host.h"

namespace Orvelle::CrossPromotion {

const CrossPromotionConfig& CrossPromotionConfig::Get() {
  // LoadAsset runs its callback before it returns, so loaded can be captured by reference. A
  // failed load leaves the defaults, such as a timeout of 10 seconds, for the whole run.
  static const CrossPromotionConfig config = [] {
    CrossPromotionConfig loaded;
    AssetManagement::ResourcesAssetManager().LoadAsset<CrossPromotionConfig>(
        "OrvelleCrossPromotionConfig", {}, [&](const auto& asset) {
          if (asset) loaded = *asset;
        });
    return loaded;
  }();
  return config;
}

std::string CrossPromotionConfig::GetUrl(bool debugMode) {
  return Host::Url(debugMode ? Get().DevUrl : Get().LiveUrl);
}

void DebugInfo(const std::string& message) {
  if (CrossPromotionLogHandler::DebugLog) engine::LogInfo(message);
}
void DebugError(const std::string& message) {
  if (CrossPromotionLogHandler::DebugLog) engine::LogError(message);
}

}  // namespace Orvelle::CrossPromotion
