/*
 * Keeps one controller for the whole program and passes the static calls on to it. Initialize
 * makes the controller the first time, and later calls reuse it. Until then the actions do nothing
 * and the questions answer false.
 */
#include "sdk/CrossPromotionSdk.h"

#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>

#include "sdk/CrossPromotionConfig.h"
#include "sdk/DebugToolView.h"

namespace Orvelle::CrossPromotion {

CrossPromotionCallbacks& CrossPromotionSdk::Callbacks() {
  static CrossPromotionCallbacks callbacks;
  return callbacks;
}

std::unique_ptr<CrossPromotionController>& CrossPromotionSdk::Controller() {
  // Local statics are destroyed in the reverse order of their construction, so touching the
  // callbacks first makes them go last.
  Callbacks();  // is to outlive it
  static std::unique_ptr<CrossPromotionController> controller;
  return controller;
}

// Each call draws a new id and nothing here stores it, so a made-up user lasts no longer than the
// object that holds it.
std::shared_ptr<UserId::IUserInformation> CrossPromotionSdk::NewUser() {
  return std::make_shared<UserId::UserInformation>(
      boost::uuids::to_string(boost::uuids::random_generator()()));
}

void CrossPromotionSdk::Initialize(
    const std::string& adKey, bool debugMode,
    std::shared_ptr<const UserId::IUserInformation> userInformation) {
  // With a controller already there, the arguments are ignored and only its Initialize runs again.
  auto& controller = Controller();
  if (!controller)
    controller = std::make_unique<CrossPromotionController>(
        CrossPromotionConfig::GetUrl(debugMode), adKey,
        userInformation ? std::move(userInformation) : NewUser(), Callbacks());
  controller->Initialize();
}

bool CrossPromotionSdk::IsInitialized() { return Controller() && Controller()->IsInitialized(); }
void CrossPromotionSdk::Load(AdType type) {
  if (Controller()) Controller()->Load(type);
}
bool CrossPromotionSdk::IsLoaded(AdType type) {
  return Controller() && Controller()->IsLoaded(type);
}
// Before Initialize no event is raised either, not even OnFallback.
void CrossPromotionSdk::Show(AdType type) {
  if (Controller()) Controller()->Show(type);
}
bool CrossPromotionSdk::IsShowing(AdType type) {
  return Controller() && Controller()->IsShowing(type);
}
void CrossPromotionSdk::Close(AdType type) {
  if (Controller()) Controller()->Close(type);
}
// Opens only after Initialize. The tool works with a controller of its own, not with this one.
void CrossPromotionSdk::OpenDebugger(const std::string& devKey, const std::string& liveKey) {
  if (Controller()) DebugToolView::Open(devKey, liveKey);
}

}  // namespace Orvelle::CrossPromotion
