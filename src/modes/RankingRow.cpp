/*
 * Fills the rows of ranking lists from a player's entry. The base row shows or hides itself and
 * writes the parts that its template has; the arena and training rows call it first and then add
 * their own. The entry is kept, so that a press can open the player's details.
 */
#include "modes/RankingRow.h"

#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/social/UserInfoPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "hud/company/HeroUI.h"
#include "network/records/RankingRecords.h"
#include "rules/store/DataManager.h"

void ShowMedal(const Ref<Image>& medal, int rank) {
  // For rank 4 or 0 the medal goes dark and keeps its old sprite, since no sprite is looked up for
  // such a rank.
  medal->object->SetActive(rank >= 1 && rank <= 3);
  if (medal->object->ActiveSelf()) medal->sprite = "medal_" + std::to_string(rank);
}

void RankingRow::SetData(const std::shared_ptr<UserRankingData>& entry) {
  data = entry;
  // An entry without player data hides the row just as null does.
  object->SetActive(entry && entry->data);
  if (!entry || !entry->data) return;
  const int rank = entry->rank;
  const Ref<Image>* medals[] = {&rank1Img, &rank2Img, &rank3Img};
  // At most one medal is lit: rank 2 lights the second, and rank 4 none.
  for (int i = 0; i < 3; ++i)
    if (*medals[i]) (*medals[i])->object->SetActive(rank == i + 1);
  if (rankingText) {
    rankingText->text = std::to_string(rank);
    // The number stands in where no medal can: from rank 4 on, or at every rank if the template
    // has no first medal.
    rankingText->object->SetActive(rank > 3 || !rank1Img);
  }
  if (lvText) lvText->text = LanguageManager::GetLevelText(entry->data->lv);
  if (nameText) nameText->text = entry->nickName;
  if (attrText) attrText->text = StringUtil::BigIntToShortString(entry->data->attr);
  if (scoreText) scoreText->text = StringUtil::Grouped(entry->score);
}

void RankingRow::OnClickRankingItem() {
  PlayClick();
  UserInfoPop::ShowPop(data);
}

void PvpRankingPopItem::SetData(const std::shared_ptr<UserRankingData>& entry) {
  RankingRow::SetData(entry);
  // The base has only hidden the row and returned, so the entry must be checked again before it is
  // read.
  if (!entry || !entry->data) return;
  if (rewardUI) rewardUI->SetData(Data().GetPVPRewardData(entry->rank));
  if (heroUI || skinUI) ShowPlayer(heroUI, skinUI, *entry);
}

void TrainingRankingPopItem::SetData(const std::shared_ptr<UserRankingData>& entry) {
  RankingRow::SetData(entry);
  if (!entry || !entry->data) return;
  rateText->text = NumberUtil::RecordLongToBigIntString(entry->score);
  for (const auto& row : SpecDataManager::Instance()->Servers())
    if (row.index == entry->data->server) serverText->text = row.GetName();
}

UI_CLASS(RankingRow, UEListComponent) {
  BIND_FIELDS(rank1Img, rank2Img, rank3Img, rankingText, lvText, nameText, attrText, scoreText)
  BIND_HANDLERS(OnClickRankingItem)
}
UI_CLASS(PvpRankingPopItem, RankingRow) { BIND_FIELDS(rewardUI, heroUI, skinUI) }
UI_CLASS(TrainingRankingPopItem, RankingRow) { BIND_FIELDS(rateText, serverText) }
