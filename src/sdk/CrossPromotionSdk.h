#pragma once

#include <functional>
#include <memory>
#include <string>

#include "sdk/CrossPromotionController.h"

namespace Orvelle::CrossPromotion {

// The program's one client of the promotion service. Before Initialize, and without the service, it
// has nothing to show and says so.
class CrossPromotionSdk {
 public:
  // Set by the game.
  static inline std::string LiveUrl, DevUrl;
  static inline std::function<void(const std::string& address)> OpenPage = [](auto&) {};
  static CrossPromotionCallbacks& Callbacks();

  // Asks again when the service didn't answer; key and mode are those of the first call.
  static void Initialize(const std::string& adKey, bool debugMode);
  static bool IsInitialized();
  static void Load(AdType type);
  static bool IsLoaded(AdType type);
  static void Show(AdType type);
  static bool IsShowing(AdType type);
  static void Close(AdType type);
  static std::string NewUserId();  // random

 private:
  static std::unique_ptr<CrossPromotionController>& Controller();
};

}  // namespace Orvelle::CrossPromotion
