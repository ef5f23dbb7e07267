/*
 * Asks the player for a rating and decides how soon to ask again. ReservePopup puts an entry into
 * the main screen's queue of timed offers, ShowPop opens the dialog, and each answer writes the
 * next wait to the user's reviewC and saves it.
 */
#include "dialogs/liveops/RatingPop.h"

#include <algorithm>
#include <limits>

#include "data/records/TimePackage.h"
#include "data/store/DataManager.h"
#include "engine/ui/UiClass.h"
#include "foundation/core/SoundManager.h"
#include "hud/GameUI.h"
#include "server/GameManager.h"
#include "server/NetworkManager.h"

namespace {

constexpr int kFullSetOffer = 3, kRating = 5;  // kinds of offers in the queue
constexpr int kFindsBetween = 10;

void AskAgainAfter(int finds) {
  DataManager::Instance()->GetUserData()->reviewC = finds;
  DataManager::Instance()->SaveData(DataType::User);
}

}  // namespace

void RatingPop::ReservePopup() {
  auto* ui = GameUI::Instance();
  // Nothing is queued while a rating or a full set offer waits already, so the rating is never
  // queued twice.
  if (!ui || std::any_of(ui->timePack.begin(), ui->timePack.end(), [](const auto& pack) {
        return pack->seq == kFullSetOffer || pack->seq == kRating;
      }))
    return;
  auto pack = std::make_shared<TimePackage>();
  pack->id = 0;
  pack->seq = kRating;
  // The end is a point in time in seconds, one minute from now.
  pack->end = static_cast<std::int64_t>(NetworkManager::NowSeconds()) + 60;
  ui->timePack.push_back(std::move(pack));
}

RatingPop* RatingPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RatingPop>();
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // Set on opening, so leaving without an answer also keeps a wait of ten. It is saved only with
  // the next save of the user data.
  DataManager::Instance()->GetUserData()->reviewC = kFindsBetween;
  return pop;
}

void RatingPop::OnClickGood() {
  // The largest int puts the next question out of reach in practice.
  AskAgainAfter(std::numeric_limits<int>::max());
  GameManager::MoveToMarket();
  Hide(DEFAULT_TWEEN_DURATION, true);
}

void RatingPop::OnClickBad() {
  AskAgainAfter(kFindsBetween);
  Hide(DEFAULT_TWEEN_DURATION, true);
}

UI_CLASS(RatingPop, UEPopup) { BIND_HANDLERS(OnClickGood, OnClickBad) }
