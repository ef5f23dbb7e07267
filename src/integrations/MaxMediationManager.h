#pragma once

#include <functional>

#include "engine/json/Enum.h"
#include "engine/scene/Event.h"

// What a rewarded video is watched for.
ENUM(RewardVideoType, int, UNKNWON, DUNGEON, CHALLENGE, COIN_BONUS, CAMP_TOKEN_EQUIP,
     CAMP_TOKEN_DUNGEON, CAMP_TOKEN_REBIRTH, MIMIC, MIMIC_HERO, REBIRTH_SHOP, REST_COIN, FREE,
     ADD_PICK, ADD_FOREST_AUTO, ADD_FROZEN_AUTO, ADD_SPRING_AUTO, RAID_SHOP, QUEST, FRIEND_HERO)

// Rewarded videos. This trial has none to show: each counts as watched after a moment.
class MaxMediationManager {
 public:
  static inline engine::Event<> CompleteRewarded;  // watched and paid; not for those who skip them

  static bool CheckRewardBasedVideo() { return true; }
  static void PlayReward(RewardVideoType type, std::function<void(bool)> onCallback);
};
