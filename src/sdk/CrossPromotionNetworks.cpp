/*
 * Turns the client's questions into GET requests and the JSON replies into AdPlacementRatio and
 * AdInfo, and reports events by PUT requests. SendSession and SendRequest share GetJson, which
 * sorts failures into AdError and leaves the reading of a good reply to a function given by the
 * caller. That function calls success itself, so exactly one of success and error follows from a
 * reply. Downloads go past GetJson because their answer is bytes, and the reports through Tell
 * only reach the log.
 */
#include "sdk/CrossPromotionNetworks.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "engine/app/Device.h"
#include "engine/app/Log.h"
#include "engine/app/Version.h"
#include "engine/json/Json.h"
#include "engine/ui/Screen.h"
#include "sdk/CrossPromotionConfig.h"
#include "sdk/Host.h"

namespace Orvelle::CrossPromotion {
namespace {

using namespace engine;

// Compares the text with each member's name after making its first letter small: "interstitial"
// gives Interstitial. Unknown text gives None instead of an error, so E must have a None.
template <class E>
E FromWire(const JsonValue& text) {
  for (const EnumMember& member : EnumMembers<E>()) {
    std::string name(member.name);
    name[0] = char(std::tolower(name[0]));
    if (name == text.Text()) return E(member.value);
  }
  return E::None;
}

// The reverse of FromWire: Reward becomes "reward".
std::string ToWire(AdType type) {
  std::string name(EnumName(type));
  name[0] = char(std::tolower(name[0]));
  return name;
}

// Nothing is rejected here. An unknown placement or resource type becomes None, and it is for the
// callers to deal with that.
AdInfo ReadAd(const JsonValue& data) {
  return {.Id = data["ad_id"].Int(),
          .DestinationName = data["destination_app_name"].Text(),
          .LandingType = data["landing_type"].Text(),
          .LadingDestination = Host::Url(data["landing_destination"].Text()),
          .ImpressionPostbackUrl = data["impression_postback"].Text(),
          .PlacementType = FromWire<AdType>(data["placement_type"]),
          .SkippableTime = data["skippable_after"].Int(),
          .StartAsMute = data["start_as_muted"].Int() == 1,
          .ResourceType = FromWire<AdResourceType>(data["resource_type"]),
          .ResourceUrl = Host::Url(data["resource_url"].Text())};
}

double TimeOut() { return CrossPromotionConfig::Get().NetworkTimeOut; }

AdError NetworkError(const std::string& error, const std::string& message) {
  return {AdErrorType::NetworkError, "Error: " + error + " / Message: " + message};
}

// `protocol` is its name in the log. `read` answers what makes the reply unreadable, if anything.
void GetJson(const std::string& protocol, const std::string& url,
             const ServerNetwork::Parameters& parameters,
             std::function<std::string(const JsonValue&)> read, OnAdError error) {
  // The bracket stays open on purpose of the log lines below, which close it after adding
  // ".OnSuccess" or ".OnError".
  const std::string name = "[OrvelleCrossPromotion." + protocol;
  const auto done = [=](const std::string& text) {
    DebugInfo(name + ".OnSuccess] " + text);
    // Told apart from broken JSON, so the caller can distinguish a silent service from an
    // unreadable one.
    if (text.empty()) return error({AdErrorType::NetworkResultEmpty, "The result is empty."});
    JsonError problem;
    const JsonValue json = JsonValue::Parse(text, &problem);
    // A reply that doesn't parse never reaches `read`. Otherwise an empty string from `read` means
    // that it has already called success, so it must not give a reason after that, or both
    // callbacks would run.
    const std::string why = problem ? problem.Text() : read(json);
    if (why.empty()) return;
    LogError(name + ".OnSuccess] parsing error / Result: " + text);
    LogError(name + ".OnSuccess] " + why);
    error({AdErrorType::NetworkResultException, "Exception occured during parsing / " + why});
  };
  const auto fail = [=](const std::string& why, const std::string& body) {
    const AdError told = NetworkError(why, body);
    DebugError(name + ".OnError] " + told.Message);
    error(told);
  };
  ServerNetwork::GetRequest(url, parameters, TimeOut(), done, fail);
}

// The log type is the last part of the path, as in "/click". Both outcomes are only logged, so a
// lost report is neither repeated nor told to the caller.
void Tell(const std::string& url, const std::string& logType,
          const ServerNetwork::Parameters& parameters) {
  const std::string name = "[OrvelleCrossPromotion.AnalyticsProtocol." + logType + "] ";
  ServerNetwork::PutRequest(
      url + "/" + logType, parameters, TimeOut(),
      [name](const std::string& body) { DebugInfo(name + body); },
      [name](const std::string& error, const std::string& body) {
        DebugInfo(name + NetworkError(error, body).Message);
      });
}

}  // namespace

ServerNetwork::Parameters CrossPromotionNetworks::Common() const {
  // Gathered at the first call and shared by all instances for the rest of the run, so a later
  // change of screen size or time zone isn't sent. The key and the user differ between instances
  // and are therefore added to a copy each time.
  static const ServerNetwork::Parameters device = [] {
    const std::time_t now = std::time(nullptr);
    // Seconds east of UTC, sent as whole minutes: 19800 becomes 330, and zones west of it are
    // negative.
    const long offset = std::localtime(&now)->tm_gmtoff;
    return ServerNetwork::Parameters{
        {"device_model", DeviceModel()},
        {"os_version", DeviceSystem()},
        {"app_version", kAppVersion},
        {"sdk_version", CrossPromotionConfig::SdkVersion},
        {"screen_width", std::to_string(Screen::Viewport().z)},
        {"screen_height", std::to_string(Screen::Viewport().w)},
        {"timezone_offset_minutes", std::to_string(std::lrint(offset / 60.0))}};
  }();
  ServerNetwork::Parameters parameters = device;
  parameters.push_back({"key", adKey_});
  parameters.push_back({"user_id", userInformation_->UserId()});
  return parameters;
}

void CrossPromotionNetworks::SendSession(std::function<void(const AdPlacementRatio&)> success,
                                         OnAdError error) const {
  const auto read = [success](const JsonValue& json) -> std::string {
    if (!json.IsObject()) return "it is no object";
    const JsonValue& data = json["data"];
    // Missing data is logged but is no error: the ratios are still read from it and success is
    // called.
    if (data.IsNull())
      DebugError("[OrvelleCrossPromotion.AdPlacementRatio] SessionResultData is null.");
    success({data["banner_placement_ratio"].Int(), data["interstitial_placement_ratio"].Int(),
             data["reward_placement_ratio"].Int()});
    return "";
  };
  GetJson("SessionProtocol", url_ + "/session", Common(), read, error);
}

void CrossPromotionNetworks::SendRequest(
    AdType type, std::function<void(const std::map<AdType, AdInfo>&)> success,
    OnAdError error) const {
  const auto read = [success](const JsonValue& json) -> std::string {
    std::map<AdType, AdInfo> ads;
    for (const char* slot : {"banner", "interstitial", "reward"}) {
      // The slot only says where to look; the map's key is the placement that the advertisement
      // names itself.
      const AdInfo ad = ReadAd(json["data"][slot]);
      // An advertisement with neither a resource nor a landing address counts as an empty slot.
      if (ad.ResourceUrl.empty() && ad.LadingDestination.empty()) continue;
      // If the slots "banner" and "reward" both say "banner", the whole reply is refused. So are
      // two with unknown placements, since both become None.
      if (!ads.emplace(ad.PlacementType, ad).second) return "two advertisements for one placement";
    }
    // Called once, after all slots are read, so a refused reply hands out nothing. The map may be
    // empty.
    success(ads);
    return "";
  };
  ServerNetwork::Parameters parameters = Common();
  parameters.push_back({"ad_type", ToWire(type)});
  GetJson("RequestProtocol", url_ + "/request", parameters, read, error);
}

void CrossPromotionNetworks::SendDownload(const std::string& url,
                                          std::function<void(const std::string&)> success,
                                          OnAdError error) {
  // Only for the log: "a/b.mp4" gives "b.mp4". Without a slash, rfind gives npos, adding 1 wraps
  // to 0, and the whole text stays.
  const std::string name = url.substr(url.rfind('/') + 1);
  const auto done = [name, success](const std::string& bytes) {
    DebugInfo("[OrvelleCrossPromotion.DownloadProtocol.OnSuccess] " + name);
    success(bytes);
  };
  const auto fail = [error](const std::string& why, const std::string&) {
    const AdError told = NetworkError(why, "");  // a file's answer is no message
    DebugError("[OrvelleCrossPromotion.DownloadProtocol.OnError] " + told.Message);
    error(told);
  };
  // The resource's address is asked as it stands, without the device, key and user that go to the
  // service.
  ServerNetwork::GetRequest(url, {}, TimeOut(), done, fail);
}

void CrossPromotionNetworks::Log(const std::string& logType, const AdInfo& ad) const {
  ServerNetwork::Parameters parameters = Common();
  parameters.push_back({"ad_id", std::to_string(ad.Id)});
  Tell(url_, logType, parameters);
}

void CrossPromotionNetworks::LogPostback(const std::string& url) { Tell(url, "", {}); }

}  // namespace Orvelle::CrossPromotion
