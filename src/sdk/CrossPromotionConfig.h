#pragma once

#include <string>

#include "engine/json/Fields.h"

namespace Orvelle::CrossPromotion {

// The settings of the promotion client.
struct CrossPromotionConfig {
  static constexpr const char* SdkVersion = "1.1.0";

  std::string LiveUrl, DevUrl;
  std::string LiveKey, DevKey;  // the program's, for each of the two
  double NetworkTimeOut = 10;   // seconds

  FIELDS(CrossPromotionConfig, LiveUrl, DevUrl, LiveKey, DevKey, NetworkTimeOut)

  static const CrossPromotionConfig& Get();
  static std::string GetUrl(bool debugMode);
  static const std::string& GetSdkKey(bool debugMode) {
    return debugMode ? Get().DevKey : Get().LiveKey;
  }
};

// What the client does, step by step, for whoever puts advertisements in.
struct CrossPromotionLogHandler {
  static inline bool DebugLog = true;
};
void DebugInfo(const std::string& message);
void DebugError(const std::string& message);

}  // namespace Orvelle::CrossPromotion
