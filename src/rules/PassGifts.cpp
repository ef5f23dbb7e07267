#include "rules/PassGifts.h"

#include <algorithm>

namespace {

// Where a row of gifts stands in the tables and in the player's record.
struct Columns {
  RewardType PassRewardMetaData::*type;
  int PassRewardMetaData::*key;
  int PassRewardMetaData::*count;
  bool PassRewardData::*taken;
};
const Columns& Of(PassTrack track) {
  using Row = PassRewardMetaData;
  static constexpr Columns kColumns[] = {
      {&Row::n_reward_type, &Row::n_reward_key, &Row::n_reward_count, &PassRewardData::nR},
      {&Row::v_reward_type, &Row::v_reward_key, &Row::v_reward_count, &PassRewardData::vR},
      {&Row::vv_reward_type, &Row::vv_reward_key, &Row::vv_reward_count, &PassRewardData::vvR}};
  return kColumns[static_cast<int>(track)];
}

}  // namespace

std::shared_ptr<RewardData> GiftOf(const PassRewardData& step, PassTrack track) {
  const auto& columns = Of(track);
  const PassRewardMetaData& row = *step.metaData;
  return std::make_shared<RewardData>(row.*columns.type, row.*columns.key, row.*columns.count);
}

bool& IsTaken(PassRewardData& step, PassTrack track) { return step.*Of(track).taken; }

bool HasGifts(const PassEventData& pass, int64_t points) {
  return std::any_of(pass.passRewards.begin(), pass.passRewards.end(), [&](const auto& step) {
    return step->metaData && step->metaData->value <= points &&
           (!step->nR || (pass.vip && !step->vR) || (pass.vvip && !step->vvR));
  });
}

RewardList TakeGifts(PassRewardData& step, bool vip, bool vvip) {
  RewardList gifts;
  for (PassTrack track : kPassTracks) {
    bool& taken = IsTaken(step, track);
    if (taken || (track == PassTrack::Vip && !vip) || (track == PassTrack::VVip && !vvip)) continue;
    taken = true;
    Append(gifts, RewardManager::GetReward(GiftOf(step, track)));
  }
  return gifts;
}

RewardList TakeReached(PassEventData& pass, int64_t points) {
  RewardList all;
  for (const auto& step : pass.passRewards)
    if (step->metaData && step->metaData->value <= points)
      Append(all, TakeGifts(*step, pass.vip, pass.vvip));
  return all;
}
