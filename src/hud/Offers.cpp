// Offers wait in a queue and open one at a time, in a quiet moment on the road.
#include <algorithm>

#include "data/records/SettingData.h"
#include "data/records/TimeData.h"
#include "data/records/TimePackage.h"
#include "data/records/UserData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/PurchaseProductID.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/account/RatingPop.h"
#include "dialogs/events/EventComebackAttendancePop.h"
#include "dialogs/events/EventPop.h"
#include "dialogs/events/ReturnJourneyPop.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/HeroLegendPackagePop.h"
#include "dialogs/shop/LevelPackagePop.h"
#include "dialogs/shop/MembershipIAPPop.h"
#include "dialogs/shop/Packages.h"
#include "foundation/core/ServerTime.h"
#include "foundation/ui/UEPopup.h"
#include "hud/BeginerUI.h"
#include "hud/ButtonUI.h"
#include "hud/GameUI.h"
#include "hud/SafeUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"
#include "tabs/TabContent.h"

namespace {

using Q = QueuedOffer;

// Picks the attendance rows that OfferAttendance looks through for the last day.
constexpr int kComebackAttendance = 1002;
// The count has to pass this number, not just reach it: with 5, the sixth quiet call of
// CheckOffers in a row is the first that may open an offer.
constexpr int kQuietSeconds = 5;
// Below this level no milestone of watched ads reserves the club's dialog.
constexpr int kRoyalClubLevel = 50;

// The grade is the distance of the product from gm_remove_ad_01, so the product ids must follow
// one another in the order of the names. A distance of 0 gives NORMAL and 3 gives DIA; anything
// outside 0 to 3 gives an empty name.
std::string RoyalGradeName(int product) {
  constexpr const char* kNames[] = {"NORMAL", "GOLD", "PLATINUM", "DIA"};
  const int grade = product - ToInt(PurchaseProductID::gm_remove_ad_01);
  return grade >= 0 && grade < int(std::size(kNames)) ? kNames[grade] : "";
}

// Conditions are tested when the offer's turn comes, since it may have waited a while. The highest
// day of the set is the limit: if that is 7, an attDate of 6 still opens the dialog and 7 does
// not.
void OfferAttendance() {
  const auto& event = Data().comebackEvent;
  int last = 0;
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == kComebackAttendance) last = std::max(last, row.day);
  if (event && !event->isAttRewarded && event->IsComebackEvent() &&
      !Data().ValidateComebackUser() && event->attDate < last)
    EventComebackAttendancePop::ShowPop();
}

}  // namespace

// Each call adds at most one to the quiet count, and a single call that is not quiet puts it back
// to 0. At most one thing is opened per call: rewards left over from passes go first and need no
// waiting, offers come after them.
void GameUI::CheckOffers() {
  const auto* game = InGameManager::Instance();
  const auto* guide = BeginerUI::Instance();
  const auto* buttons = ButtonUI::Instance();
  // On the way into another mode the road's map is no longer complete.
  const bool isQuiet = game && game->mode.isHome && game->mapManager &&
                       game->mapManager->isMapSettingComplete && !game->mapManager->run.isBoss &&
                       !UEPopup::HasPopup() && !TabContent::HasTabContent() &&
                       !(guide && guide->IsShown()) && !(buttons && buttons->IsMenuOpen());
  auto& data = Data();
  if (isQuiet) data.RenewPasses();  // no run counts for one, and none is on sale
  // The power-saving screen stays dark; what waits comes after it.
  const bool canShow = isQuiet && !SafeUI::IsDark();
  quietSeconds = canShow ? quietSeconds + 1 : 0;
  if (canShow && !data.leftInPasses.empty()) {
    RewardList shown;
    // The exchange empties the stored list while taking it, so the next call can't show the same
    // rewards again.
    AddAlike(shown, std::exchange(data.leftInPasses, {}));
    RewardsPop::ShowPop(std::move(shown), nullptr);
    return;
  }
  // If the offer taken here opens nothing, the quiet count stays above the limit and the next
  // quiet call goes straight on to the following one.
  if (quietSeconds > kQuietSeconds && !data.offerQueue.empty()) DispatchOffer();
}

// Needs a queue with something in it, as front() on an empty one is undefined; CheckOffers tests
// that before calling.
void GameUI::DispatchOffer() {
  auto& queue = Data().offerQueue;
  const auto offer = queue.front();
  // Taken out before its dialog is chosen, so an offer whose conditions no longer hold is dropped
  // rather than tried again.
  queue.erase(queue.begin());
  // From here on they are told once; the others stay in the list of offers until they run out.
  const auto kind = static_cast<QueuedOffer>(offer->seq);
  // The range test relies on the order of the enum: a kind placed between Membership and
  // HeroLegend is removed from the list as well.
  if (kind >= Q::Membership && kind <= Q::HeroLegend) std::erase(Data().time->tp, offer);
  auto* events = AppEventManager::Instance();
  switch (kind) {
    case Q::Equipment:
    case Q::Equipment2:
    case Q::Revenge:
    case Q::FullSet:
      TimePackagePop::ShowPop(offer, true);
      return;
    case Q::Membership:
      MembershipIAPPop::ShowPop();
      return;
    case Q::Rating:
      RatingPop::ShowPop();
      return;
    case Q::RoyalClub:
      // An id of 1 logs the grade held before, read from the user's rc; other ids log how many ads
      // were watched.
      if (events && offer->id == 1)
        events->LogShowRoyalClupPopByExpired(RoyalGradeName(Data().user->rc));
      else if (events)
        events->LogShowRoyalClupPop(Data().settingData->adVCnt);
      RoyalClubPop::ShowPop(false);
      return;
    case Q::HeroLegend:
      HeroLegendPackagePop::ShowPop();
      return;
    case Q::ComebackAttendance:
      return OfferAttendance();
    case Q::ReturnJourney:
      // The event may have ended while the offer waited; then neither dialog opens.
      if (const auto& event = Data().comebackEvent; !event || !event->IsComebackEvent()) return;
      EventPop::ShowPop(GameEventType::NONE);
      ReturnJourneyPop::ShowPop(true);
      return;
    case Q::Level:
      LevelPackagePop::ShowPop();
      return;
    case Q::Event:
      // For this kind the id of the offer is the type of the event to open.
      EventPop::ShowPop(static_cast<GameEventType>(offer->id));
      return;
  }
}

// Settles one of two cases. A term that has run out clears its end and the ad count, saves both
// and reserves the dialog with 1. Otherwise a count standing exactly on a milestone reserves it
// with 0: 20 does, 21 does not.
void GameUI::CompleteRewardedAD() {
  auto& ends = Data().time->nRCT;
  auto& watched = Data().settingData->adVCnt;
  // An end of 0 means that no term is running, and clearing it below keeps the same expiry from
  // being handled twice.
  if (ends != 0 && ends < int64_t(ServerTime::NowSeconds())) {
    ends = 0;
    watched = 0;
    RoyalClubPop::ReservePop(1);
    Data().SaveData(DataType::Time | DataType::Setting);
    return;
  }
  constexpr int kMilestones[] = {10, 20, 40, 60, 100, 200, 300};
  if (Data().user->level >= kRoyalClubLevel &&
      std::find(std::begin(kMilestones), std::end(kMilestones), watched) != std::end(kMilestones))
    RoyalClubPop::ReservePop(0);
}
