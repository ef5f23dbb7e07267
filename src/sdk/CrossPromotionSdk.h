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
  static inline std::function<void(const std::string& address)> OpenPage = [](auto&) {};
  static CrossPromotionCallbacks& Callbacks();

  // Asks again when the service didn't answer; all else is as in the first call. Without a user it
  // makes up one.
  static void Initialize(const std::string& adKey, bool debugMode,
                         std::shared_ptr<const UserId::IUserInformation> userInformation = {});
  static bool IsInitialized();
  static void Load(AdType type);
  static bool IsLoaded(AdType type);
  static void Show(AdType type);
  static bool IsShowing(AdType type);
  static void Close(AdType type);
  // The tool that tries the client on the test and the live service.
  static void OpenDebugger(const std::string& devKey, const std::string& liveKey);
  static std::shared_ptr<UserId::IUserInformation> NewUser();  // with a random id

 private:
  static std::unique_ptr<CrossPromotionController>& Controller();
};

}  // namespace Orvelle::CrossPromotion
