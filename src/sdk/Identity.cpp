/*
 * Answers who plays and on what device from the values in Host and the system's locale. Host has
 * to be filled first: the ids are copied when an object is made, while the bundle name is read at
 * each call. The callbacks here run before the method that takes them returns.
 */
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
  const std::string locale = engine::SystemLocale();
  // Without an underscore find gives npos, and substr then keeps the whole text: both "en_US" and
  // "en" give "en".
  return locale.substr(0, locale.find('_'));
}
std::string Language::DefaultLanguageCode::GetCountryCode() const {
  const std::string locale = engine::SystemLocale();
  const size_t end = locale.find('_');
  return end != locale.npos ? locale.substr(end + 1) : Quarnel::Utils::GetCountryCode();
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

namespace {

constexpr std::array<std::string_view, 7> kNames = {
    "example.gravenmire",   "example.mimic-and-sons", "example.owl-post",   "example.piggy-parade",
    "example.lantern-lane", "example.soup-of-doom",   "example.moth-and-co"};

}  // namespace

std::string_view ATT::AppIndexByBundleName::BundleName(int index) {
  // Counts from 1, so 1 is the first name. For 0 the cast wraps to a huge number, and at() throws
  // as it does for 8.
  return kNames.at(static_cast<size_t>(index - 1));
}
std::string ATT::AppIndexByBundleName::GetAppIndex() {
  const auto found = std::find(kNames.begin(), kNames.end(), Host::BundleName);
  // The inverse of BundleName: the third name gives "3".
  return found == kNames.end() ? "" : std::to_string(found - kNames.begin() + 1);
}

}  // namespace Orvelle
