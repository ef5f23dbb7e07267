#pragma once

#include <memory>
#include <set>
#include <vector>

struct RewardData;

// Decides when the legendary companion's package is offered.
struct HeroLegendTracnkingData {
  int64_t lastGachaTime = 0;  // until when it may be offered
  std::set<int> gotPieceList;

  void UpdateRewardHistory(const std::vector<std::shared_ptr<RewardData>>& rewards);
  bool HasInCompletePeice() const;
  bool HasShownToday() const;
  void SetShownToday();
  void ResetHistory() { gotPieceList.clear(); }
};
