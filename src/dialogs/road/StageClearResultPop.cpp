/*
 * Pays for a cleared difficulty and then shows what came. Open draws the chest, adds the boss's
 * item on a first clear, saves, and leaves the dialog inactive until the screen is quiet. Appear
 * then shows it, and Reveal presents the rewards after the opening animation. The saving has to
 * stay ahead of the waiting, since the dialog may be destroyed without being seen.
 */
#include "dialogs/road/StageClearResultPop.h"

#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "hud/SafeUI.h"
#include "hud/company/NpcManager.h"
#include "rules/GameManager.h"
#include "rules/Items.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabContent.h"

namespace {

constexpr int kDifficultyChest = 80401;

// Null without one in the tables.
std::shared_ptr<RewardData> BossItem(int difficulty) {
  const auto* spec = SpecDataManager::Instance();
  // The first row of the difficulty decides: if its equipment isn't in the tables, later rows
  // aren't tried.
  for (const auto& row : spec->BossRewards())
    if (row.difficulty == difficulty) {
      const auto* item = spec->GetEquipmentMetaData(row.equip_id);
      return item ? Items::Reward(*item, false) : nullptr;
    }
  return nullptr;
}

}  // namespace

StageClearResultPop* StageClearResultPop::ShowPop() {
  auto* pop = GetInstantiateComponent<StageClearResultPop>();
  if (pop) pop->Open();
  return pop;
}

void StageClearResultPop::Open() {
  const int stage = Data().user->currentStage;
  if (const auto* row = SpecDataManager::Instance()->GetStageMetaDataByStage(stage))
    LanguageManager::SetText(
        descText.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_CLEAR_DIFFICULTY),
                           row->GetName()));
  rewards = RewardManager::OpenChest(kDifficultyChest, 1, false, true, 0, false);
  const int difficulty = DataManager::GetDifficultyNumber(stage);
  if (!Data().IsFirstClearedDifficulty(difficulty)) {
    // Marked even if the tables hold no item, so the next clear of this difficulty doesn't look
    // for one again.
    Data().SetClearDifficulty(difficulty);
    if (auto item = BossItem(difficulty)) {
      // The item takes the place of the chest's first entry. An empty result gets an entry first,
      // because front() needs one.
      if (rewards.empty()) rewards.emplace_back();
      rewards.front() = item;
    }
  }
  // SaveRewards returns the kinds of data it touched; joined with User they go out in one save.
  Data().SaveData(RewardManager::SaveRewards(rewards, CurrencyLocation::STAGE_CLEAR) |
                  DataType::User);
  FitRows(rewards.size(), 4, 134, 5);
  // Reveal allows it again once the items have been shown.
  canBackgroundClose = false;
  // It is paid already: what the player does meanwhile isn't disturbed.
  object->SetActive(false);
  // Without a game screen the answer is no, so the dialog goes on waiting.
  const auto isQuiet = [] {
    const auto* screen = GameUI::Instance();  // away while a rebirth is shown
    return !HasPopup() && !TabContent::HasTabContent() && screen && screen->Running();
  };
  Run::Wait(isQuiet, Guard(this, [this] { Appear(); }));
}

void StageClearResultPop::Appear() {
  // Tested after the wait, not before it, as the screen may have gone dark meanwhile.
  if (SafeUI::IsDark()) return Destroy(object);  // which sums up what came
  PlaySound(SoundFX::sfx_popup);
  Show(DEFAULT_TWEEN_DURATION, true);
  // A helper that rebirths by itself isn't kept waiting, not even by a paused game.
  if (NpcManager::IsRebirthAuto()) Run::AfterRealtime(10, Guard(this, [this] { OnClickClose(); }));
}

void StageClearResultPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Reveal());
}

Routine StageClearResultPop::Reveal() {
  co_await WaitRealSeconds{0.4f};
  co_await ShowItems(rewards);
  canBackgroundClose = true;
}

void StageClearResultPop::OnClickClose() {
  // The automatic close comes this way too, so the UI is refreshed either way.
  GameManager::RefreshUI();
  UEPopup::OnClickClose();
}

UI_CLASS(StageClearResultPop, RewardListPop) { BIND_FIELDS(descText) }
