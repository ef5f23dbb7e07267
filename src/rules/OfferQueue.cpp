#include "rules/OfferQueue.h"

#include <algorithm>

#include "data/records/TimePackage.h"
#include "foundation/core/ServerTime.h"
#include "rules/store/DataManager.h"

void QueueOffer(QueuedOffer kind, int id) {
  auto* player = DataManager::Instance();
  if (!player) return;
  auto& queue = player->offerQueue;
  const auto waits = [&queue](QueuedOffer other) {
    return std::any_of(queue.begin(), queue.end(), [other](const auto& offer) {
      return offer->seq == static_cast<int>(other);
    });
  };
  const bool sells = kind >= QueuedOffer::Membership && kind <= QueuedOffer::HeroLegend;
  if (waits(kind) || (sells && waits(QueuedOffer::FullSet))) return;
  auto offer = std::make_shared<TimePackage>();
  offer->id = id;
  offer->seq = static_cast<int>(kind);
  offer->end = static_cast<int64_t>(ServerTime::NowSeconds()) + 300;
  queue.push_back(std::move(offer));
}
