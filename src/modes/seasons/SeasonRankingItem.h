#pragma once

#include "modes/RankingRow.h"

struct SeasonMode;

// A player in the ranking of a season: how many waves he held, and the week's reward for his rank.
class SeasonRankingItem : public RankingRow {
 public:
  void SetMode(const SeasonMode& season) { mode = &season; }
  void SetData(const std::shared_ptr<UserRankingData>& entry) override;
  void OnClickSeasonRank();

  Ref<Text> rateText, serverText;
  Ref<RewardUI> rewardUI;

 private:
  const SeasonMode* mode = nullptr;
};
