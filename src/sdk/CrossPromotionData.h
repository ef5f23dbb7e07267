#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/json/Fields.h"

namespace engine {
struct Picture;
}

namespace Orvelle::CrossPromotion {

// The names, in small letters, are those of the service.
ENUM(AdType, int, None, Banner, Interstitial, Reward)
ENUM(AdResourceType, int, None, Image, Video)
ENUM(AdErrorType, int, NetworkError, NetworkResultEmpty, NetworkResultException, NoAdData,
     NoAdResource, NotSupportResource, ResourceNotPrepared, TimeOutVideoPrepare)

struct AdInfo {
  int Id = 0;
  std::string DestinationName, LandingType, LadingDestination, ImpressionPostbackUrl;
  AdType PlacementType = AdType::None;
  int SkippableTime = 0;  // seconds
  bool StartAsMute = false;
  AdResourceType ResourceType = AdResourceType::None;
  std::string ResourceUrl;

  FIELDS(AdInfo, Id, DestinationName, LandingType, LadingDestination, ImpressionPostbackUrl,
         PlacementType, SkippableTime, StartAsMute, ResourceType, ResourceUrl)
};

// How many of a hundred shows each placement gets.
struct AdPlacementRatio {
  int BannerRatio = 0, InterstitialRatio = 0, RewardRatio = 0;

  int Of(AdType type) const {
    return type == AdType::Banner         ? BannerRatio
           : type == AdType::Interstitial ? InterstitialRatio
           : type == AdType::Reward       ? RewardRatio
                                          : 0;
  }
};

struct AdError {
  AdErrorType ErrorType = AdErrorType::NetworkError;
  std::string Message;

  FIELDS(AdError, ErrorType, Message)
};
using OnAdError = std::function<void(const AdError&)>;

// What an advertisement shows: one of the two.
struct AdResource {
  std::shared_ptr<const engine::Picture> picture;
  std::string film;  // the file's bytes
};

}  // namespace Orvelle::CrossPromotion
