/*
 * Asks for a rating and keeps in reviewC how many finds have to pass before the next request.
 * ReservePopup only queues the dialog; ShowPop opens it.
 */
#include "dialogs/account/RatingPop.h"

#include <limits>

#include "engine/ui/template/UiClass.h"
#include "foundation/core/SoundManager.h"
#include "rules/GameManager.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kFindsBetween = 10;

void AskAgainAfter(int finds) {
  Data().GetUserData()->reviewC = finds;
  Data().SaveData(DataType::User);
}

}  // namespace

void RatingPop::ReservePopup() { QueueOffer(QueuedOffer::Rating); }

RatingPop* RatingPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RatingPop>();
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // Set on opening but not saved here, so closing without an answer also leaves the wait at ten.
  Data().GetUserData()->reviewC = kFindsBetween;
  return pop;
}

void RatingPop::OnClickGood() {
  // The largest int stands for not asking again, and it is saved before the player is taken to the
  // market.
  AskAgainAfter(std::numeric_limits<int>::max());
  GameManager::MoveToMarket();
  Hide(DEFAULT_TWEEN_DURATION, true);
}

void RatingPop::OnClickBad() {
  AskAgainAfter(kFindsBetween);
  Hide(DEFAULT_TWEEN_DURATION, true);
}

UI_CLASS(RatingPop, UEPopup) { BIND_HANDLERS(OnClickGood, OnClickBad) }
