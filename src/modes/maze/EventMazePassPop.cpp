/*
 * Runs the maze pass of the current season and the one left from the season before. Both find
 * their record by type in the stored passes and hand it to the shared PassPop with the products
 * and a refresh callback. The current one renews an ended season before it opens and closes itself
 * when the season ends; the old one measures progress by another counter and offers nothing new.
 */
#include "modes/maze/EventMazePassPop.h"

#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "rules/store/DataManager.h"

namespace {

// Entries without metaData are passed over, so a result that isn't null can have its metaData read
// unchecked.
std::shared_ptr<PassEventData> Find(PassEventType type) {
  for (const auto& pass : Data().passEvents)
    if (pass->metaData && pass->metaData->type == type) return pass;
  return nullptr;
}

}  // namespace

std::shared_ptr<PassEventData> EventMazePassPop::Pass() {
  return Find(PassEventType::EVENT_MAZE_S2);
}

void EventMazePassPop::Renew() {
  const auto pass = Pass();
  if (!pass || pass->metaData->end < ServerTime::UtcNow()) Data().ResetMazePassEvent();
}

bool EventMazePassPop::HasReward() {
  const auto pass = Pass();
  return pass && HasGifts(*pass, pass->point);
}

EventMazePassPop* EventMazePassPop::ShowPop(OnRefresh onRefresh) {
  Renew();
  // Read after Renew, which may have changed the stored pass.
  const auto pass = Pass();
  auto* pop = pass ? GetInstantiateComponent<EventMazePassPop>() : nullptr;
  if (!pop) return nullptr;
  PassKind kind{PurchaseProductID::gm_maze_pass_vip, PurchaseProductID::gm_maze_pass_vvip,
                CurrencyLocation::EVENT_MAZE, CurrencyLocation::EVENT_MAZE};
  // The season may have turned while the store was asked.
  kind.onBought = [](PurchaseProductID product) {
    // Looks the pass up again rather than keeping the one from ShowPop, so the purchase marks the
    // season that runs now.
    Renew();
    if (const auto now = Pass())
      (product == PurchaseProductID::gm_maze_pass_vip ? now->vip : now->vvip) = true;
  };
  pop->Open(kind, pass, std::move(onRefresh));
  LanguageManager::SetText(
      pop->noteText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_USE_PERIOD_TIME),
                         LocalTime(pass->metaData->end)));
  return pop;
}

// Nobody buys a row of a season that has gone by.
void EventMazePassPop::Tick() {
  PassPop::Tick();
  const auto pass = Pass();
  if (showing && (!pass || pass->metaData->end < ServerTime::UtcNow())) Hide();
}

int64_t EventMazePassPop::Progress() const {
  const auto pass = Pass();
  return pass ? pass->point : 0;
}

// With both rows bought the caller adds them up: 2 + 6 = 8 keys a day.
int EventMazePassPop::DailyKeys(PassTrack track) {
  return track == PassTrack::Vip ? 2 : track == PassTrack::VVip ? 6 : 0;
}

std::string EventMazePassPop::NoteOf(PassTrack track) const {
  const auto pass = Pass();
  // Any track but Vip is read as VVip here.
  const bool isBought = pass && (track == PassTrack::Vip ? pass->vip : pass->vvip);
  return StringUtil::Format(
      LanguageManager::GetText(isBought ? LanguageID::MSG_MAZE_EVENT_PASS_DAILY_TORCH
                                        : LanguageID::MSG_MAZE_PASS_DESC),
      DailyKeys(track));
}

// Measured by user->maze, not by the pass's own points. It has to match Progress below, or the
// button and the rows would disagree.
bool EventMazePassOldPop::HasReward() {
  const auto pass = Find(PassEventType::EVENT_MAZE);
  return pass && HasGifts(*pass, Data().user->maze);
}

EventMazePassOldPop* EventMazePassOldPop::ShowPop(OnRefresh onRefresh) {
  const auto pass = Find(PassEventType::EVENT_MAZE);
  auto* pop = pass ? GetInstantiateComponent<EventMazePassOldPop>() : nullptr;
  // Nothing is sold any more: what was bought shows as bought.
  if (pop)
    pop->Open({pass->vip ? PurchaseProductID::gm_maze_pass_vip : PurchaseProductID::none,
               pass->vvip ? PurchaseProductID::gm_maze_pass_vvip : PurchaseProductID::none,
               CurrencyLocation::EVENT_MAZE, CurrencyLocation::EVENT_MAZE},
              pass, std::move(onRefresh));
  return pop;
}

int64_t EventMazePassOldPop::Progress() const { return Data().user->maze; }

UI_CLASS(EventMazePassPop, PassPop) {}
UI_CLASS(EventMazePassOldPop, PassPop) {}
