/*
 * Reveals rewards one after another, then replays or uncovers the best with a beat of their own.
 * Open stores the list and locks the dialog, OnCompleteShow starts Reveal once the opening is
 * over, and Reveal unlocks the dialog after ShowItems has ended. The rewards are only displayed
 * here, and the shared records are not changed.
 */
#include "dialogs/growth/RewardsPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/text/Capitals.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/tween/STweens.h"
#include "hud/RewardUI.h"
#include "hud/SafeUI.h"
#include "rules/GameManager.h"

namespace {

constexpr size_t kMostEffects = 35;  // of a long list only the last ones have theirs

bool IsTopEquipment(const RewardData& reward) {
  return reward.reward_type == RewardType::EQUIP_4 || reward.reward_type == RewardType::EQUIP_5;
}
bool IsTopHero(const RewardData& reward) {
  return reward.reward_type == RewardType::HEROES_4 || reward.reward_type == RewardType::HEROES_5;
}
// The companion's grade is the key without its last four digits: 40000 to 49999 give 4.
bool IsLegendCompanion(const RewardData& reward) {
  return reward.reward_type == RewardType::HEROES && reward.reward_key / 10000 == 4;
}

}  // namespace

void RewardsPopItem::SetData(const std::shared_ptr<RewardData>& reward) {
  data = reward;
  rewardUI->SetData(reward);
  rewardUI->object->SetActive(false);
  // An item may lack a cover, so hiddenObj is tested wherever it is used.
  if (hiddenObj) hiddenObj->SetActive(false);
}

// May be called again on an item that is already seen: it then just replays the tween and the
// effect, which the beat for legendary companions relies on.
void RewardsPopItem::Show(bool showFx) {
  rewardUI->object->SetActive(true);
  if (hiddenObj) hiddenObj->SetActive(false);
  if (!showFx) return;
  if (showTween) showTween->Begin();
  auto& effect = IsTopEquipment(*data) || IsTopHero(*data) ? fxLegend : fx;
  if (effect) effect->Play();
}

void RewardsPopItem::ShowHidden() {
  if (hiddenObj) hiddenObj->SetActive(true);
}
bool RewardsPopItem::IsShowHidden() const { return hiddenObj && hiddenObj->ActiveSelf(); }

bool RewardListPop::IsCovered(const RewardData& reward) const { return IsTopEquipment(reward); }

// The list is taken by value because the routine is suspended between items and must own what it
// walks through.
Routine RewardListPop::ShowItems(std::vector<std::shared_ptr<RewardData>> rewards) {
  PlaySound(SoundFX::sfx_reward);
  bool hasCovered = false, hasLegend = false;
  size_t left = rewards.size();
  for (auto& reward : rewards) {
    // Counts down what is left, this item included. Of 40 rewards the first 5 start at 40 to 36
    // and get no effect, the other 35 do.
    const bool hasFx = left-- <= kMostEffects;
    auto* item = itemPrefab.Instantiate<RewardsPopItem>(itemTransform.get());
    item->SetData(reward);
    rewardItems.push_back(item);
    if (IsCovered(*reward)) {
      item->ShowHidden();
      hasCovered = true;
    } else {
      item->Show(hasFx);
    }
    hasLegend |= IsLegendCompanion(*reward);
    if (!isAtOnce) co_await WaitEndOfFrame();
  }
  // Shows again, with effects, the items that the test accepts. The limit on effects doesn't apply
  // here.
  auto beat = [this](auto takes) {
    PlaySound(SoundFX::sfx_reward);
    for (auto& item : rewardItems)
      if (item && takes(*item->Data())) item->Show(true);
  };
  // Covered items are opened together, a second after the last item has appeared.
  if (hasCovered) {
    co_await WaitRealSeconds{1};
    beat([this](const RewardData& reward) { return IsCovered(reward); });
  }
  // These companions were shown in the first pass already, so this beat only repeats their
  // effects. It comes after the covers are gone.
  if (hasLegend) {
    co_await WaitRealSeconds{1};
    beat(IsLegendCompanion);
  }
  co_await WaitRealSeconds{0.1f};
  // A draw or a video may have turned the music down.
  if (auto* sounds = SoundManager::Instance(); sounds && !SafeUI::IsDark()) sounds->UnPauseBGM();
  co_await WaitRealSeconds{0.1f};
}

void RewardListPop::FitRows(size_t count, int columns, float rowHeight, int mostRows) {
  // Rounds up to full rows: 9 rewards in 4 columns need 3. An empty list counts as one row, and
  // beyond mostRows the body stops growing.
  const int rows = std::clamp((static_cast<int>(count) + columns - 1) / columns, 1, mostRows);
  // The body's own height already holds one row, so 3 rows of 134 add 268. The height is added to,
  // so a second call on the same dialog would add it again.
  popBody->sizeDelta.y += static_cast<float>(rows - 1) * rowHeight;
}

RewardsPop* RewardsPop::ShowPop(std::vector<std::shared_ptr<RewardData>> rewards,
                                const NullableString& msg) {
  auto* pop = GetInstantiateComponent<RewardsPop>();
  if (!pop) return nullptr;
  pop->FitRows(rewards.size(), 4, 134, 5);
  pop->Open(std::move(rewards), msg);
  return pop;
}

void RewardsPop::Open(std::vector<std::shared_ptr<RewardData>> list, const NullableString& msg) {
  instance = this;
  Show(DEFAULT_TWEEN_DURATION, false);
  // Stays locked until Reveal has shown everything; the close button is hidden for the same time.
  canBackgroundClose = false;
  LanguageManager::SetText(
      msgText.get(), Capitals(msg.IsNull() ? LanguageManager::GetText(LanguageID::MSG_GET_REWARD)
                                           : static_cast<const std::string&>(msg)));
  // Must be in place before OnCompleteShow runs, since Reveal reads the list from the member.
  rewards = std::move(list);
  closeBtnObj->SetActive(false);
}

RewardsCollectionBonusPop* RewardsCollectionBonusPop::ShowPop(
    std::vector<std::shared_ptr<RewardData>> rewards, const NullableString& msg) {
  auto* pop = GetInstantiateComponent<RewardsCollectionBonusPop>();
  // Unlike RewardsPop::ShowPop it doesn't call FitRows, so the body keeps its height however long
  // the list is.
  if (pop) pop->Open(std::move(rewards), msg);
  return pop;
}

void RewardsPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Reveal());
}

Routine RewardsPop::Reveal() {
  co_await WaitRealSeconds{0.1f};
  co_await ShowItems(rewards);
  closeBtnObj->SetActive(true);
  canBackgroundClose = true;
}

void RewardsPop::OnClickClose() {
  PlayClick();
  UEPopup::OnClickClose();
}

// Ignores both arguments and closes with the default tween. A repeated call does nothing, so the
// main UI is refreshed once for each closing.
void RewardsPop::Hide(float, bool) {
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  GameManager::RefreshUI();
}

UI_CLASS(RewardsPopItem, Component) { BIND_FIELDS(rewardUI, hiddenObj, fx, fxLegend, showTween) }
UI_CLASS(RewardListPop, UEPopup) { BIND_FIELDS(itemTransform, itemPrefab, isAtOnce) }
UI_CLASS(RewardsPop, RewardListPop) { BIND_FIELDS(msgText, closeBtnObj) }
UI_CLASS(RewardsCollectionBonusPop, RewardsPop) {}
