/*
 * Opens a timed offer when a new key of two hero reward types turns up, and remembers per server
 * the day it was shown.
 */
#include "data/records/HeroLegendTracnkingData.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "foundation/settings/Preference.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int64_t kOfferSeconds = 300;

int Server() { return NetworkManager::Instance() ? NetworkManager::Instance()->Server() : 0; }

}  // namespace

void HeroLegendTracnkingData::UpdateRewardHistory(
    const std::vector<std::shared_ptr<RewardData>>& rewards) {
  for (const auto& reward : rewards) {
    if (reward->reward_type != RewardType::HEROES_4 && reward->reward_type != RewardType::HEROES_5)
      continue;
    // Holds the end of the window, not the moment of the draw: a new key at second 1000 gives
    // 1300. A key already in the set does not extend it.
    if (gotPieceList.insert(reward->reward_key).second)
      lastGachaTime = static_cast<int64_t>(NetworkManager::NowSeconds()) + kOfferSeconds;
  }
}

bool HeroLegendTracnkingData::HasInCompletePeice() const {
  const auto& heroes = Data().heroes;
  return std::any_of(heroes.begin(), heroes.end(), [](const auto& hero) {
    return hero->metaData && hero->exp < hero->GetNeedExp();
  });
}

bool HeroLegendTracnkingData::HasShownToday() const {
  const auto shown = DateTime::Parse(
      Preference::LoadPreference(Pref::LAST_HERO_PACKAGE_EXPOSE_TIME, "", Server()));
  // Compares UTC days, so a showing at 23:59 no longer counts a minute later. Text that does not
  // parse counts as not shown.
  return shown && shown->Date() == NetworkManager::UtcNow().Date();
}

void HeroLegendTracnkingData::SetShownToday() {
  lastGachaTime = 0;
  Preference::SavePreference(Pref::LAST_HERO_PACKAGE_EXPOSE_TIME, NetworkManager::UtcNow().Text(),
                             Server());
}
