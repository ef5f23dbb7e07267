#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/json/Enum.h"
#include "engine/scene/Event.h"

// What a rewarded video is watched for.
ENUM(RewardVideoType, int, UNKNWON, DUNGEON, CHALLENGE, COIN_BONUS, CAMP_TOKEN_EQUIP,
     CAMP_TOKEN_DUNGEON, CAMP_TOKEN_REBIRTH, MIMIC, MIMIC_HERO, REBIRTH_SHOP, REST_COIN, FREE,
     ADD_PICK, ADD_FOREST_AUTO, ADD_FROZEN_AUTO, ADD_SPRING_AUTO, RAID_SHOP, QUEST, FRIEND_HERO)

// What a shown video earned, in US dollars.
struct AdRevenue {
  double amount = 0;
  std::string network, unit, placement;
};

// Where videos come from. Each call is answered exactly once.
class VideoService {
 public:
  using Answer = std::function<void(bool)>;

  virtual ~VideoService() = default;
  virtual void Load(Answer onLoaded) = 0;
  virtual bool IsReady() const = 0;
  virtual void Show(bool muted, Answer onClosed) = 0;  // true: watched to the end

  engine::Event<const AdRevenue&> OnRevenuePaid;
};

// This trial has no videos to show: each counts as watched after a moment.
std::unique_ptr<VideoService> MakeTrialVideos();

// Rewarded videos, one loaded ahead. Members of the royal club get every reward without one.
class MaxMediationManager {
 public:
  static inline engine::Event<> CompleteRewarded;  // watched and paid; not for those who skip them

  static void SetService(std::unique_ptr<VideoService> service);
  // Whether one can be shown now. If not, one is sent for.
  static bool CheckRewardBasedVideo();
  // Answers exactly once; a second call answers the one that still waits with false.
  static void PlayReward(RewardVideoType type, std::function<void(bool)> onCallback);
  static bool IsPlaying();

 private:
  static void LoadRewardedAd();
};
