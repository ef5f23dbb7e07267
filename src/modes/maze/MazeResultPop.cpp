/*
 * Draws, pays and shows the winnings for one or more clears of a level. ShowPop credits and saves
 * everything before it makes the popup, so the winnings don't hang on it being seen. The popup
 * can't be closed by button or background until Reveal has run through the list; Hide then calls
 * onFinish, and OnCompleteHide opens MazePop again unless all popups were being closed at once.
 */
#include "modes/maze/MazeResultPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/progress/PassEventData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "modes/maze/EventMazePassPop.h"
#include "modes/maze/MazePop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

template <class Kind>
using Tally = std::vector<std::pair<Kind, int>>;  // in the order in which they came

// So many draws, by weight, with the drawn ones back in the pot.
template <class Kind>
Tally<Kind> Draw(std::initializer_list<std::pair<Kind, int>> weights, int count) {
  Tally<Kind> drawn;
  std::vector<Kind> pool;
  // Each kind goes in weight times: weights 3 and 1 make a pool of four, from which the first is
  // drawn three times in four. Empty kinds and negative weights add nothing, and an empty pool
  // gives an empty result.
  for (const auto& [kind, weight] : weights)
    if (kind != Kind{}) pool.insert(pool.end(), size_t(std::max(0, weight)), kind);
  for (int i = 0; i < count && !pool.empty(); ++i) {
    const Kind kind = Quarnel::Utils::RandomPick(pool);
    const auto same = std::find_if(drawn.begin(), drawn.end(),
                                   [kind](const auto& entry) { return entry.first == kind; });
    // Equal draws share one entry: 5, 9, 5 comes out as 5 twice and 9 once.
    if (same == drawn.end())
      drawn.emplace_back(kind, 1);
    else
      ++same->second;
  }
  return drawn;
}

}  // namespace

MazeResultPop* MazeResultPop::ShowPop(const HeroesMazeMetaData* row, int clearCount,
                                      std::function<void(bool)> onFinish) {
  const HeroesMazeMetaData& r = *row;
  const auto heroes = Draw<int>({{r.h_1_id, r.h_1_w},
                                 {r.h_2_id, r.h_2_w},
                                 {r.h_3_id, r.h_3_w},
                                 {r.h_4_id, r.h_4_w},
                                 {r.h_5_id, r.h_5_w}},
                                clearCount * r.h_count);
  const auto elixirs = Draw<RewardType>(
      {{r.rw_1, r.rw_1_w}, {r.rw_2, r.rw_2_w}, {r.rw_3, r.rw_3_w}}, clearCount * r.rw_count);
  RewardList won;
  for (const auto& [id, count] : heroes)
    won.push_back(std::make_shared<RewardData>(RewardType::HEROES, id, count));
  for (const auto& [kind, count] : elixirs)
    won.push_back(std::make_shared<RewardData>(kind, 0, count));
  // Points go by the number of hero draws, not by clears: 3 clears at an h_count of 5 give 15.
  if (const auto pass = EventMazePassPop::Pass()) pass->point += clearCount * r.h_count;
  // The keys are the player's own, whatever was drawn.
  const DataType changed = RewardManager::SaveRewards(won, CurrencyLocation::MAZE_HEROES);
  // User and Quest also carry what a caller left unsaved, such as the keys spent and the quest
  // reported in MazeKeyPop.
  Data().SaveData(changed | DataType::PassEvent | DataType::User | DataType::Quest);
  GameManager::RefreshUI();

  auto* pop = GetInstantiateComponent<MazeResultPop>();
  if (!pop) {
    // A won fight relies on this call to go home, so it is made even without a popup.
    if (onFinish) onFinish(true);
    return nullptr;
  }
  PlaySound(SoundFX::sfx_popup);
  pop->onFinish = std::move(onFinish);
  pop->FitRows(won.size(), 4, 134, 5);
  // The move empties won, so its size has to be read before this.
  pop->rewards = std::move(won);
  pop->closeBtnObj->SetActive(false);
  pop->canBackgroundClose = false;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void MazeResultPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Reveal());
}

Routine MazeResultPop::Reveal() {
  co_await ShowItems(rewards);
  closeBtnObj->SetActive(true);
  canBackgroundClose = true;
}

void MazeResultPop::Hide(float tweenDuration, bool usingScaleAnim) {
  if (!showing) return;
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  isFollowed = !HidingAll();
  GameManager::RefreshUI();
  // Emptied before the call, so onFinish runs once even if it leads back into Hide.
  if (const auto finish = std::exchange(onFinish, {})) finish(true);
}

void MazeResultPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  if (isFollowed) MazePop::ShowPop();
}

UI_CLASS(MazeResultPop, RewardListPop) { BIND_FIELDS(closeBtnObj) }
