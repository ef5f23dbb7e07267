#include "rules/OfferQueue.h"

#include <algorithm>

#include "data/records/TimePackage.h"
#include "foundation/core/ServerTime.h"
#include "rules/store/DataManager.h"

void QueueOffer(QueuedOffer kind, int id) {
  auto* player = DataManager::Instance();
  if (!player) return;
  auto& queue = player->offerQueue;
  const auto waits = [&queue](QueuedOffer other, int otherId) {
    return std::any_of(queue.begin(), queue.end(), [=](const auto& offer) {
      return offer->seq == static_cast<int>(other) && (otherId < 0 || offer->id == otherId);
    });
  };
  const bool sells = kind >= QueuedOffer::Membership && kind <= QueuedOffer::HeroLegend;
  // A second reason to join the club is told as well.
  const bool isTold = kind != QueuedOffer::RoyalClub && waits(kind, id);
  if (isTold || (sells && waits(QueuedOffer::FullSet, -1))) return;
  auto offer = std::make_shared<TimePackage>();
  offer->id = id;
  offer->seq = static_cast<int>(kind);
  offer->end =
      static_cast<int64_t>(ServerTime::NowSeconds()) + (kind == QueuedOffer::Rating ? 60 : 300);
  queue.push_back(std::move(offer));
}
