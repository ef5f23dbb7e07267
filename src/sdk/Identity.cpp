#include "sdk/Identity.h"

#include <algorithm>
#include <array>

#include "engine/app/Device.h"
#include "engine/app/Log.h"
#include "foundation/core/Utils.h"
#include "sdk/Host.h"

namespace Orvelle {

UserId::DefaultUserInformation::DefaultUserInformation()
    : UserInformation(Host::DeviceId, Host::DeviceId) {}

std::string Language::DefaultLanguageCode::GetLanguageCode() const {
  return engine::SystemLocale().substr(0, 2);
}
std::string Language::DefaultLanguageCode::GetCountryCode() const {
  const std::string locale = engine::SystemLocale();
  return locale.size() >= 5 ? locale.substr(3, 2) : Quarnel::Utils::GetCountryCode();
}
std::string Language::DefaultLanguageCode::GetLanguageAndCountryCode() const {
  return GetLanguageCode() + "-" + GetCountryCode();
}

void DefaultAdvertisementIdentifier::GetAdId(const AdIdCallback& callback) {
  if (callback) callback(Host::DeviceId, true);
}

void ATT::MockUpAppTrackingTransparencyManager::Initialize(const std::function<void()>& callback) {
  if (callback) callback();
}
void ATT::MockUpAppTrackingTransparencyManager::Request(const std::function<void()>& callback) {
  engine::LogInfo("Request App Tracking Transparency (ATT)");
  if (callback) callback();
}

std::string ATT::AppIndexByBundleName::GetAppIndex() {
  static constexpr std::array<std::string_view, 4> kNames = {
      "example.gravenmire", "example.mimic-and-sons", "example.owl-post", "example.piggy-parade"};
  const auto found = std::find(kNames.begin(), kNames.end(), Host::BundleName);
  return found == kNames.end() ? "" : std::to_string(found - kNames.begin() + 1);
}

}  // namespace Orvelle
