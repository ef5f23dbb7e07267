/*
 * Makes timed offers and decides which of them wait to be opened. Each way in picks a product and
 * lets Put add the offer to the saved list, then places it in offerQueue by a rule of its own. The
 * list and the queue share the same offer objects. OfferItemPackage leaves saving and the UI
 * refresh to its caller, while the other two do both themselves.
 */
#include "rules/store/ItemOffers.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int64_t kOfferSeconds = 6 * 3600;
constexpr int kFullSet = static_cast<int>(ItemOffer::FullSet);

// The new offer on the player's list, or null when it is there already or its product isn't sold.
std::shared_ptr<TimePackage> Put(ItemOffer kind, int id, int product) {
  auto& offers = Data().time->tp;
  const int seq = static_cast<int>(kind);
  const auto* shop = SpecDataManager::Instance()->GetShopData(product);
  // The end isn't looked at, so an offer that has run out blocks a new one of its kind and id
  // while it stands on the list.
  const bool isThere = std::any_of(offers.begin(), offers.end(), [&](const auto& offer) {
    return offer->id == id && offer->seq == seq;
  });
  if (isThere || !shop || !shop->show) return nullptr;
  auto offer = std::make_shared<TimePackage>();
  offer->id = id;
  offer->seq = seq;
  offer->end = static_cast<int64_t>(ServerTime::NowSeconds()) + kOfferSeconds;
  offer->pid = shop->pid;
  offers.push_back(offer);
  return offer;
}

}  // namespace

bool OfferItemPackage(const EquipmentData& item, ItemOffer kind) {
  const EquipmentNewMetaData& row = *item.metaData;
  const auto offer =
      Put(kind, item.id, kind == ItemOffer::Enhanced ? row.package_2_id : row.package_id);
  if (!offer) return false;
  auto& queue = Data().offerQueue;
  // An item's offer joins an empty queue or follows a single offer that isn't a full set.
  // Otherwise it stays on the list alone, and the answer is still true, as there is something to
  // save.
  if (queue.empty() || (queue.size() == 1 && queue[0]->seq != kFullSet)) queue.push_back(offer);
  return true;
}

// A new set clears the queue unless a set with a higher id waits there: of the new sets 3, 5 and
// 4, the 5 ends up queued alone.
void OfferFullSet(const RewardList& drawn) {
  bool isNew = false;
  for (const auto& reward : drawn) {
    if (reward->reward_type != RewardType::EQUIP_4) continue;
    const auto* row = SpecDataManager::Instance()->GetEquipmentMetaData(reward->reward_key);
    const auto offer = row ? Put(ItemOffer::FullSet, row->set_id, row->package_3_id) : nullptr;
    if (!offer) continue;
    isNew = true;
    // The best set alone comes next; the others stay on the list.
    auto& queue = Data().offerQueue;
    if (std::none_of(queue.begin(), queue.end(), [&](const auto& waiting) {
          return waiting->seq == kFullSet && waiting->id > offer->id;
        }))
      queue = {offer};
  }
  if (!isNew) return;
  Data().SaveData(DataType::Time);
  GameManager::RefreshUI();
}

void OfferRevenge(int stage) {
  using enum PurchaseProductID;
  static constexpr struct {
    int below;  // the first stage of the next one
    PurchaseProductID product;
  } kOffers[] = {{109, none},
                 {210, gm_package_revenge_01},
                 {310, gm_package_revenge_02},
                 {410, gm_package_revenge_03},
                 {510, gm_package_revenge_04},
                 {610, gm_package_revenge_05}};
  const auto* row = std::find_if(std::begin(kOffers), std::end(kOffers),
                                 [stage](const auto& offer) { return stage < offer.below; });
  if (row == std::end(kOffers) || row->product == none) return;
  const auto offer = Put(ItemOffer::Revenge, row->below, ToInt(row->product));
  if (!offer) return;
  Data().SaveData(DataType::Time);
  GameManager::RefreshUI();
  Data().offerQueue.push_back(offer);
}
