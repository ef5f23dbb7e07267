#pragma once

#include "dialogs/shop/PassPop.h"

struct ComebackEventData;
struct QuestData;

// The pass of a returning player: each step is reached with a quest of the journey.
class ReturnJourneyPassPop : public PassPop {
 public:
  static ReturnJourneyPassPop* ShowPop(bool fromAutoShow, OnRefresh onRefresh);

 private:
  int64_t Progress() const override;
  bool IsReached(const PassRewardData& step) const override;
  std::string NameOf(const PassRewardData& step) const override;
  void OnClaimed(const PassRewardData& step) override;
  std::shared_ptr<QuestData> QuestOf(const PassRewardData& step) const;

  std::shared_ptr<ComebackEventData> eventData;
  bool openFromAuto = false;
};
