// Offers wait in a queue and open one at a time, when nothing else is on the screen.
#include <algorithm>

#include "data/records/ComebackEventData.h"
#include "data/records/SettingData.h"
#include "data/records/TimeData.h"
#include "data/records/TimePackage.h"
#include "data/records/UserData.h"
#include "data/spec/EquipmentRows.h"
#include "data/spec/SpecDataManager.h"
#include "data/store/DataManager.h"
#include "dialogs/liveops/EventComebackAttendancePop.h"
#include "dialogs/liveops/MembershipIAPPop.h"
#include "dialogs/liveops/RatingPop.h"
#include "foundation/core/NotBuilt.h"
#include "hud/GameUI.h"
#include "server/NetworkManager.h"

namespace {

// The numbers are compared with the seq of a TimePackage, and DispatchOffer treats Membership to
// HeroLegend as a range. A new kind inside that range is told once as well, and it moves the
// numbers of those after it.
enum Offer {
  Equipment,
  Equipment2,
  Revenge,
  FullSet,
  Membership,
  Rating,
  RoyalClub,
  HeroLegend,
  ComebackAttendance,
  ReturnJourney
};

constexpr int kComebackAttendance = 1002;
constexpr int kRoyalClubLevel = 50;

// Only items of the two best grades have an offer.
void OfferEquipment(const TimePackage& offer) {
  // An id without a row is passed over in silence.
  const auto* row = SpecDataManager::Instance()->GetEquipmentMetaData(offer.id);
  if (row && row->grade >= 4) NotBuilt("offers a package of that item");
}

void OfferAttendance() {
  const auto& data = *DataManager::Instance();
  const auto& event = data.comebackEvent;
  // Becomes the highest day of the set. If that is 7, an attDate of 6 still opens the popup and 7
  // no longer does. Without any rows it stays 0.
  int last = 0;
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == kComebackAttendance) last = std::max(last, row.day);
  if (event && !event->isAttRewarded && event->IsComebackEvent() && !data.ValidateComebackUser() &&
      event->attDate < last)
    EventComebackAttendancePop::ShowPop();
}

}  // namespace

// Takes the oldest offer and opens it. The queue must not be empty.
void GameUI::DispatchOffer() {
  // A shared pointer of its own keeps the offer alive after it leaves the queue and perhaps the
  // saved list too. Erasing there compares pointers, so only this very offer goes.
  const auto offer = timePack.front();
  timePack.erase(timePack.begin());
  // From here on they are told once; the others stay in the list of offers until they run out.
  if (offer->seq >= Membership && offer->seq <= HeroLegend)
    std::erase(DataManager::Instance()->time->tp, offer);
  switch (offer->seq) {
    case Equipment:
    case Equipment2:
      return OfferEquipment(*offer);
    case Revenge:
      return NotBuilt("offers help after a defeat");
    case FullSet:
      return NotBuilt("offers the rest of a set");
    case Membership:
      MembershipIAPPop::ShowPop();
      return;
    case Rating:
      RatingPop::ShowPop();
      return;
    case RoyalClub:
      return NotBuilt("offers the royal club");
    case HeroLegend:
      return NotBuilt("offers legendary companions");
    case ComebackAttendance:
      return OfferAttendance();
    case ReturnJourney:
      return NotBuilt("opens the return journey");
    // An unknown seq is dropped, as it has already left the queue.
    default:
      return;
  }
}

// Looks first whether the running time has ended, and only otherwise at the number of videos
// watched. It doesn't raise that number itself.
void GameUI::CompleteRewardedAD() {
  auto& data = *DataManager::Instance();
  const auto reserve = [this](int id) {
    // An offer for a full set that still waits keeps this one out of the queue.
    const bool fullSet = std::any_of(timePack.begin(), timePack.end(),
                                     [](const auto& offer) { return offer->seq == FullSet; });
    if (fullSet) return;
    auto offer = std::make_shared<TimePackage>();
    offer->id = id;
    offer->seq = RoyalClub;
    // Runs for 300 seconds from now. The offer goes into the queue only, not into the saved list.
    offer->end = int64_t(NetworkManager::NowSeconds()) + 300;
    timePack.push_back(std::move(offer));
  };
  auto& ends = data.time->nRCT;
  auto& watched = data.settingData->adVCnt;
  // Zero means that no time is running. Once the end has passed, both the time and the count start
  // again from zero, and the return skips the milestones.
  if (ends != 0 && ends < int64_t(NetworkManager::NowSeconds())) {
    ends = 0;
    watched = 0;
    reserve(1);  // it has run out
    data.SaveData(DataType::Time | DataType::Setting);
    return;
  }
  constexpr int kMilestones[] = {10, 20, 40, 60, 100, 200, 300};
  // Only an exact count matches: 20 videos reserve an offer and 21 don't. The player must also
  // have reached level 50.
  if (data.user->level >= kRoyalClubLevel &&
      std::find(std::begin(kMilestones), std::end(kMilestones), watched) != std::end(kMilestones))
    reserve(0);
}
