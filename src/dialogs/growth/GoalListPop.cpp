/*
 * Runs a tabbed list of goals that derived windows supply through GoalsOf. Refresh is the centre:
 * it fetches the goals, puts pinned ones last, and updates rows, tabs, red dots and the
 * receive-all button. Tick repeats it about once a second, and claims end with it. Cells keep only
 * an index into goals, so a press acts on the goal that is there at that moment. Claims run the
 * goal's closure, save what it marked as changed, and then show the rewards.
 */
#include "dialogs/growth/GoalListPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/GameUI.h"
#include "hud/RewardUI.h"
#include "hud/Shown.h"
#include "rules/GameManager.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

namespace {

bool HasClaimable(const std::vector<Goal>& goals) {
  return std::any_of(goals.begin(), goals.end(),
                     [](const Goal& goal) { return goal.state == Goal::Claimable; });
}

// Claimable and bonus goals come first, then running and locked ones, then finished ones. Pinned
// goals must end up last, because Refresh splits the list at that point.
int OrderOf(const Goal& goal) {
  const Goal::State state = goal.state;
  if (goal.isPinned) return 3;
  return state == Goal::Running || state == Goal::Locked ? 1 : state == Goal::Finished ? 2 : 0;
}

}  // namespace

void GoalItem::SetData(const Goal& goal, bool isHinted) {
  rewardUI->SetData(goal.reward);
  LanguageManager::SetText(titleText.get(), goal.title);
  if (descText) {
    LanguageManager::SetText(descText.get(), goal.desc);
    // Without a description the title may take its room as well.
    titleText->maxLines = goal.desc.empty() ? 2 : 1;
    RectTransform::Of(titleText->object)->SetHeight(goal.desc.empty() ? 70 : 32);
  }
  // Divided as doubles to keep large counters exact enough, and capped at full: 50 of 200 gives
  // 0.25. A target of 0 shows a full bar.
  progressSlider->value =
      goal.target > 0 ? std::min(1.0f, float(double(goal.current) / double(goal.target))) : 1;
  progressText->text = StringUtil::BigIntToShortString(std::min(goal.current, goal.target)) +
                       " / " + StringUtil::BigIntToShortString(goal.target);
  getBtnObj->SetActive(goal.state == Goal::Claimable);
  SetShown(getAdBtnObj, goal.state == Goal::Bonus);
  if (adImage)
    adImage->sprite = Data().GetRoyalGrade() != 0 ? "glyph_queen-crown" : "glyph_clapperboard";
  SetShown(getBtnDisObj, goal.state == Goal::Running);
  doneObj->SetActive(goal.state == Goal::Finished);
  SetShown(lockedObj, goal.state == Goal::Locked);
  progressSlider->object->SetActive(goal.state != Goal::Locked);
  SetShown(guideObj, isHinted && goal.state == Goal::Claimable);
}

void GoalListPop::Open(bool usingScaleAnim) {
  PlaySound(SoundFX::sfx_popup);
  Show(DEFAULT_TWEEN_DURATION, usingScaleAnim);
  OnClickTab(0);
}

void GoalListPop::OnClickTab(int tab) {
  if (tab != curTab) PlayClick();
  curTab = tab;
  // Empty goals tell Refresh to leave the list container alone, as InitListData sets it up for the
  // new tab right after.
  goals.clear();
  Refresh();
  listContainer->InitListData(itemPrefab, static_cast<int>(listed), 1, 12, listScrollRect.get(),
                              [this](int index, UEListComponent* cell) {
                                Fill(*static_cast<GoalItem*>(cell), static_cast<size_t>(index));
                              });
}

void GoalListPop::Fill(GoalItem& item, size_t index) {
  item.SetData(goals[index], index == 0 && IsHinted());
  item.onGet = [this, index] { Claim(index); };
  item.onWatch = [this, index] {
    // Copied first, since the call may lead to a Refresh that replaces goals and the closure in
    // it.
    const auto watch = goals[index].watch;
    watch();
  };
}

// The fight goes on behind it.
void GoalListPop::Tick() {
  UEPopup::Tick();
  // Refresh sets the count back to 0, so one made for another reason also puts off the next.
  if ((sinceRefresh += Clock::unscaledDelta) >= 1) Refresh();
}

void GoalListPop::Refresh() {
  sinceRefresh = 0;
  const bool isOpen = !goals.empty();
  goals = GoalsOf(curTab);
  if (!KeepsOrder())
    std::stable_sort(goals.begin(), goals.end(),
                     [](const Goal& a, const Goal& b) { return OrderOf(a) < OrderOf(b); });
  // Splits goals in two: with 10 goals of which 2 are pinned, the list shows 0 to 7 and the pinned
  // items take 8 and 9. Pinned items left over are hidden.
  listed = static_cast<size_t>(std::ranges::count(goals, false, &Goal::isPinned));
  for (size_t i = 0; i < pinnedItems.size(); ++i) {
    const bool isThere = listed + i < goals.size();
    pinnedItems[i]->object->SetActive(isThere);
    if (isThere) Fill(*pinnedItems[i], listed + i);
  }
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  for (size_t tab = 0; tab < redDots.size(); ++tab)
    redDots[tab]->SetActive(HasClaimable(GoalsOf(static_cast<int>(tab))));
  receiveAllBtn->SetActive(HasClaimable(goals));
  const float foot = receiveAllBtn->ActiveSelf() ? 0 : footRoom;
  auto* room = listScrollRect->Get<RectTransform>();
  // While the button is hidden the list grows into its place. Only the difference from last time
  // is applied, so repeated refreshes don't add up. With a footRoom of 100 the height gains 100
  // and the centre drops by 50, which keeps the top edge still for a middle pivot.
  room->sizeDelta.y += foot - usedFoot;
  room->anchoredPosition.y -= (foot - usedFoot) / 2;
  usedFoot = foot;
  if (isOpen) listContainer->Update(static_cast<int>(listed));
}

void GoalListPop::Claim(size_t index) {
  PlayClick();
  if (goals[index].state != Goal::Claimable) return;
  // Copied for the same reason as watch: goals may be replaced while the closure runs.
  const auto claim = goals[index].claim;
  const bool isPinned = goals[index].isPinned;
  auto* cell = isPinned ? pinnedItems[index - listed].get()
                        : dynamic_cast<GoalItem*>(listContainer->ItemOf(static_cast<int>(index)));
  DataType changed = DataType::Quest;
  const auto rewards = claim(changed);
  Data().SaveData(changed);
  // Told before the refresh, while the cell still stands for the claimed goal. A row without a
  // cell shows nothing.
  if (cell) Tell(rewards, *cell->rewardUI, isPinned || IsTold());
  GameManager::RefreshUI();
  Refresh();
}

void GoalListPop::Tell(const Goal::Rewards& rewards, const RewardUI& from, bool inWindow) {
  auto* ui = GameUI::Instance();
  // Without the game UI there is nowhere for rewards to fly, so the window takes over.
  if (inWindow || !ui) {
    RewardsPop::ShowPop(rewards, nullptr);
    return;
  }
  const glm::vec3 place(RectTransform::Of(from.object)->WorldRect().Center(), 0);
  for (const auto& reward : rewards) {
    if (reward->reward_type == RewardType::JEWEL)
      ui->ShowJewelAddFx(5, place, true);
    else
      ui->ShowRewardFx(RewardKind::Icon(*reward), place);
  }
}

void GoalListPop::OnClickReceiveAll() {
  PlayClick();
  Goal::Rewards all;
  DataType changed = DataType::Quest;
  // Walks a copy, so a claim that changes goals can't upset the loop. All claims share one save
  // and one window, and bonus goals are left out.
  for (const Goal& goal : std::vector(goals)) {
    if (goal.state != Goal::Claimable) continue;
    AddAlike(all, goal.claim(changed));
  }
  Data().SaveData(changed);
  GameManager::RefreshUI();
  Refresh();
  if (!all.empty()) RewardsPop::ShowPop(std::move(all), nullptr);
}

UI_CLASS(GoalItem, UEListComponent) {
  BIND_FIELDS(rewardUI, adImage, titleText, descText, progressText, progressSlider, getBtnObj,
              getAdBtnObj, getBtnDisObj, doneObj, guideObj, lockedObj)
  BIND_HANDLERS(OnClickGetReward, OnClickGetReawrdAd)
}
UI_CLASS(GoalListPop, UEPopup) {
  BIND_FIELDS(tabBtns, redDots, listScrollRect, listContainer, itemPrefab, pinnedItems,
              receiveAllBtn)
  BIND_HANDLERS(OnClickTab, OnClickReceiveAll)
}
