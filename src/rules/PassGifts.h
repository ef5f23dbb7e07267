#pragma once

#include "data/records/progress/PassEventData.h"
#include "rules/RewardManager.h"

// The rows of a pass: what all get, and what the two paid ones add.
enum class PassTrack { Free, Vip, VVip };
inline constexpr PassTrack kPassTracks[] = {PassTrack::Free, PassTrack::Vip, PassTrack::VVip};

// What a step holds in one row, and whether it was taken.
std::shared_ptr<RewardData> GiftOf(const PassRewardData& step, PassTrack track);
bool& IsTaken(PassRewardData& step, PassTrack track);

// Whether these points have reached something that can still be taken.
bool HasGifts(const PassEventData& pass, int64_t points);

// Take what a step still holds for who has bought these rows, or all that these points have reached
// in a pass. Whoever takes it pays it.
RewardList TakeGifts(PassRewardData& step, bool vip, bool vvip);
RewardList TakeReached(PassEventData& pass, int64_t points);
