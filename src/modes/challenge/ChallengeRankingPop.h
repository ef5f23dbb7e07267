/*
 * Popup with one challenge's ranking list and, bound apart from it, the player's own row; the rows
 * reuse the item of the challenge lobby.
 */
#pragma once

#include "modes/challenge/ChallengePop.h"

// The day's board of a challenge, by itself.
class ChallengeRankingPop : public UEPopup {
 public:
  static ChallengeRankingPop* ShowPop(ChallengeType type);

  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<ChallengeRankingPopItem> myRankingItem;

 private:
  void Init(ChallengeType type);
  void ShowRanking(ChallengeType type, std::shared_ptr<DailyRankingInfo> info);
};
