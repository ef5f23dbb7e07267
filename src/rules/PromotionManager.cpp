/*
 * Adds up the experience, coin and stone boosts that apply now, and refreshes them about every ten
 * seconds once the spec data is loaded. Each load starts again from zero, so repeated loads don't
 * pile up. The delegate is raised last, so listeners read finished sums.
 */
#include "rules/PromotionManager.h"

#include "data/spec/SpecDataManager.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

namespace {

bool Runs(const PromotionMetaData& row) {
  const DateTime now = NetworkManager::UtcNow();
  // The start is inclusive and the end exclusive: a row ending at noon and another starting at
  // noon never count together.
  return row.state == PromotionState::ON && now >= row.date_start && now < row.date_end;
}

}  // namespace

void PromotionManager::LoadPromotion() {
  expPromotion = coinPromotion = stonePromotion = 0;
  for (const auto* row :
       SpecDataManager::Instance()->GetPromotionMetaData(NetworkManager::Instance()->Server())) {
    if (!Runs(*row)) continue;
    if (row->boost_type == BoostType::EXP) expPromotion += row->boost_multiple;
    if (row->boost_type == BoostType::COIN) coinPromotion += row->boost_multiple;
    if (row->boost_type == BoostType::STONE) stonePromotion += row->boost_multiple;
  }
  const auto* data = DataManager::Instance();
  if (data && data->comebackEvent && data->comebackEvent->IsComebackEvent()) {
    // A comeback event raises all three boosts: 0.5 from rows plus 0.2 here makes 0.7, added and
    // not multiplied.
    const float extra = data->comebackEvent->metaData->buff_multiple;
    expPromotion += extra, coinPromotion += extra, stonePromotion += extra;
  }
  UpdatedPromotionDelegate();
}

void PromotionManager::Tick() {
  timeTicker += Clock::unscaledDelta;
  if (timeTicker < 10) return;
  timeTicker = 0;
  if (SpecDataManager::Loaded() && SpecDataManager::Instance()->IsDataLoaded()) LoadPromotion();
}
