/*
 * Shows a challenge's daily ranking by itself. Opening it sends the player's current record to the
 * server and asks for the list in the same request; the answer comes back in a callback, which
 * fills the player's own row and then the list.
 */
#include "modes/challenge/ChallengeRankingPop.h"

#include "data/records/TimeData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/ui/UEListContainer.h"
#include "modes/challenge/ChallengeMapManager.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/store/DataManager.h"

ChallengeRankingPop* ChallengeRankingPop::ShowPop(ChallengeType type) {
  auto* pop = GetInstantiateComponent<ChallengeRankingPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->Init(type);
  return pop;
}

void ChallengeRankingPop::Init(ChallengeType type) {
  const auto record = Data().GetChallengeDataByType(type);
  // Without a record there is nothing to send: the popup stays open, but with neither title nor
  // rows.
  if (!record) return;
  LanguageManager::SetText(titleText.get(), record->ChallengeName());
  LoadingPop::ShowPop();
  NetworkManager::Instance()->UpdateDailyRanking(
      ChallengeMapManager::RankingKey(type), record->GetRecord(), Data().time->latLogin, true,
      Data().GetRankInfo(),
      [pop = Ref<ChallengeRankingPop>(this), type](NetworkState state, const auto& info) {
        // The loading popup goes first, whatever the state, so that a failed request can't leave
        // it up. The Ref is tested because this popup may be gone by the time of the answer.
        LoadingPop::HidePop();
        if (pop && state == NetworkState::NORMAL && info) pop->ShowRanking(type, info);
      });
}

void ChallengeRankingPop::ShowRanking(ChallengeType type, std::shared_ptr<DailyRankingInfo> info) {
  if (info->myInfo) {
    // The player's own row takes the local rank info in place of what the answer carried.
    info->myInfo->data = Data().GetRankInfo();
    myRankingItem->type = type;
    myRankingItem->SetData(info->myInfo);
  }
  // The row callback holds a share of info, so the entries outlive this call for cells that are
  // filled later.
  listContainer->InitListData(itemPrefab, int(info->rankings.size()), 1, 20, listScrollRect.get(),
                              [type, info](int index, UEListComponent* cell) {
                                auto* row = static_cast<ChallengeRankingPopItem*>(cell);
                                row->type = type;
                                row->SetData(info->rankings[size_t(index)]);
                              });
}

UI_CLASS(ChallengeRankingPop, UEPopup) {
  BIND_FIELDS(listScrollRect, listContainer, itemPrefab, myRankingItem)
}
