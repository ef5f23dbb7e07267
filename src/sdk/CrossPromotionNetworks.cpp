#include "sdk/CrossPromotionNetworks.h"

#include <SDL2/SDL_platform.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <stdexcept>

#include "engine/app/Version.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/ui/Screen.h"

namespace Orvelle::CrossPromotion {
namespace {

using namespace engine;

constexpr double kTimeOut = 10;  // seconds

template <class E>
E FromWire(const JsonValue& text) {
  for (const EnumMember& member : EnumMembers<E>()) {
    std::string name(member.name);
    name[0] = char(std::tolower(name[0]));
    if (name == text.Text()) return E(member.value);
  }
  return E::None;
}

std::string ToWire(AdType type) {
  std::string name(EnumName(type));
  name[0] = char(std::tolower(name[0]));
  return name;
}

std::string Query(std::string url, const std::vector<std::pair<std::string, std::string>>& all) {
  char before = '?';
  for (const auto& [key, value] : all) {
    url += before + key + "=" + Http::UrlEncode(value);
    before = '&';
  }
  return url;
}

AdInfo ReadAd(const JsonValue& data) {
  return {.Id = data["ad_id"].Int(),
          .DestinationName = data["destination_app_name"].Text(),
          .LandingType = data["landing_type"].Text(),
          .LadingDestination = data["landing_destination"].Text(),
          .ImpressionPostbackUrl = data["impression_postback"].Text(),
          .PlacementType = FromWire<AdType>(data["placement_type"]),
          .SkippableTime = data["skippable_after"].Int(),
          .StartAsMute = data["start_as_muted"].Int() == 1,
          .ResourceType = FromWire<AdResourceType>(data["resource_type"]),
          .ResourceUrl = data["resource_url"].Text()};
}

void Get(const std::string& url, std::function<void(const std::string&)> success, OnAdError error) {
  Http::Send({.url = url, .timeoutSeconds = kTimeOut}, [success, error](const HttpReply& reply) {
    if (reply.Ok()) return success(reply.body);
    const std::string why = reply.error.empty() ? std::to_string(reply.status) : reply.error;
    error({AdErrorType::NetworkError, "Error: " + why + " / Message: " + reply.body});
  });
}

void GetJson(const std::string& url, std::function<void(const JsonValue&)> success,
             OnAdError error) {
  const auto read = [success, error](const std::string& text) {
    if (text.empty()) return error({AdErrorType::NetworkResultEmpty, "The result is empty."});
    JsonError problem;
    const JsonValue json = JsonValue::Parse(text, &problem);
    if (!problem) return success(json);
    error({AdErrorType::NetworkResultException,
           "Exception occured during parsing / " + problem.Text()});
  };
  Get(url, read, error);
}

void Put(const std::string& url, const JsonValue& body) {
  Http::Send({.method = "PUT",
              .url = url,
              .headers = {{"Content-Type", "application/json"}},
              .body = body.Write(),
              .timeoutSeconds = kTimeOut},
             [](const HttpReply&) {});
}

}  // namespace

CrossPromotionNetworks::Parameters CrossPromotionNetworks::Common() const {
  static const Parameters device = [] {
    const std::time_t now = std::time(nullptr);
    const long offset = std::localtime(&now)->tm_gmtoff;
    return Parameters{{"device_model", "PC"},
                      {"os_version", SDL_GetPlatform()},
                      {"app_version", kAppVersion},
                      {"sdk_version", "1.1.0"},
                      {"screen_width", std::to_string(Screen::Viewport().z)},
                      {"screen_height", std::to_string(Screen::Viewport().w)},
                      {"timezone_offset_minutes", std::to_string(std::lrint(offset / 60.0))}};
  }();
  Parameters parameters = device;
  parameters.push_back({"key", adKey_});
  parameters.push_back({"user_id", userId_});
  return parameters;
}

void CrossPromotionNetworks::SendSession(std::function<void(const AdPlacementRatio&)> success,
                                         OnAdError error) const {
  const auto read = [success](const JsonValue& json) {
    const JsonValue& data = json["data"];
    success({data["banner_placement_ratio"].Int(), data["interstitial_placement_ratio"].Int(),
             data["reward_placement_ratio"].Int()});
  };
  GetJson(Query(url_ + "/session", Common()), read, error);
}

void CrossPromotionNetworks::SendRequest(
    AdType type, std::function<void(const std::map<AdType, AdInfo>&)> success,
    OnAdError error) const {
  const auto read = [success, error](const JsonValue& json) {
    std::map<AdType, AdInfo> ads;
    for (const char* slot : {"banner", "interstitial", "reward"}) {
      const AdInfo ad = ReadAd(json["data"][slot]);
      if (ad.ResourceUrl.empty() && ad.LadingDestination.empty()) continue;
      if (!ads.emplace(ad.PlacementType, ad).second)
        return error({AdErrorType::NetworkResultException,
                      "Exception occured during parsing / two advertisements for one placement"});
    }
    success(ads);
  };
  Parameters parameters = Common();
  parameters.push_back({"ad_type", ToWire(type)});
  GetJson(Query(url_ + "/request", parameters), read, error);
}

void CrossPromotionNetworks::SendDownload(const std::string& url,
                                          std::function<void(const std::string&)> success,
                                          OnAdError error) {
  Get(url, std::move(success), std::move(error));
}

void CrossPromotionNetworks::Log(const std::string& logType, const AdInfo& ad) const {
  JsonValue body = JsonValue::Object();
  for (const auto& [key, value] : Common()) body.Set(key, value);
  Put(url_ + "/" + logType, body.Set("ad_id", std::to_string(ad.Id)));
}

void CrossPromotionNetworks::LogPostback(const std::string& url) {
  Put(url + "/", JsonValue::Object());
}

}  // namespace Orvelle::CrossPromotion
