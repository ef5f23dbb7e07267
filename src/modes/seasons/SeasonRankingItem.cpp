/*
 * Fills one row of a season's ranking and adds season levels to the profile opened from it.
 * SetMode has to come before SetData and before a click, because both read the season through the
 * stored pointer.
 */
#include "modes/seasons/SeasonRankingItem.h"

#include "data/records/RewardData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/social/UserInfoPop.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "network/records/RankingRecords.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

void SeasonRankingItem::SetData(const std::shared_ptr<UserRankingData>& entry) {
  RankingRow::SetData(entry);
  if (!entry || !entry->data) return;
  // The score holds the wave above the last four digits: 120345 is wave 12 and 345 hundredths,
  // shown as 3.45 percent. At wave 0 the rate is shown as 0.
  const int64_t wave = entry->score / 10000;
  scoreText->text = std::to_string(wave);
  rateText->text = StringUtil::Percent(wave == 0 ? 0 : double(entry->score % 10000) / 100);
  // Cells are reused, so an unknown server must not leave the former row's name.
  serverText->text = "";
  for (const auto& row : SpecDataManager::Instance()->Servers())
    if (row.index == entry->data->server) serverText->text = row.GetName();
  rewardUI->SetData((Data().*mode->rankReward)(entry->rank));
}

void SeasonRankingItem::OnClickSeasonRank() {
  // Noted before the click opens the profile: levels are added only to one that this click has
  // opened.
  const bool isNew = !UserInfoPop::Instance;
  OnClickRankingItem();
  if (!isNew || !UserInfoPop::Instance) return;
  std::vector<std::pair<const char*, int>> levels;
  for (const int i : mode->profileOrder)
    levels.emplace_back(mode->levelIcons[i], (*data->data).*mode->profileLevels[i]);
  UserInfoPop::Instance->ShowLevels(levels);
}

UI_CLASS(SeasonRankingItem, RankingRow) {
  BIND_FIELDS(rateText, serverText, rewardUI)
  BIND_HANDLERS(OnClickSeasonRank)
}
