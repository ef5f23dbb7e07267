/*
 * Shows how far this life has come and leads the player into a manual rebirth. The path runs from
 * RebirthPop through the choice of difficulty to InGameManager, which does the work once the map
 * is ready. A second popup lists the worlds with their multipliers and ticks off those reached,
 * following the current stage while it is open.
 */
#include "modes/rebirth/RebirthPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/StringUtil.h"
#include "hud/ButtonUI.h"
#include "ingame/InGameManager.h"
#include "modes/rebirth/SelectDifficultyPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

bool HasMap() {
  const auto* game = InGameManager::Instance();
  return game && game->mapManager && game->mapManager->isMapSettingComplete;
}

}  // namespace

RebirthPop* RebirthPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RebirthPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  const int walked = Data().user->curAccStage, needed = NumberConst::CAN_REBIRTH_STAGE;
  pop->rebirthStoneText->text = StringUtil::Grouped(Data().Stone());
  pop->curStageText->text =
      Data().GetStageText(Data().user->currentStage, true, false, false, true);
  pop->bestText->text =
      Data().GetStageText(Data().user->GetCheckBestStage(), true, false, false, true);
  // Both are whole numbers, so without the conversion the bar would stay at 0 until the goal. With
  // 15 of 20 walked it stands at 0.75; beyond the goal the ratio passes 1.
  pop->gageSlider->value = float(walked) / float(needed);
  pop->gageText->text = std::to_string(walked) + "/" + std::to_string(needed);
  return pop;
}

void RebirthPop::OnClickRebirth() {
  PlayClick();
  // Stages walked in this life count, not the best stage, and a rebirth sets them back to 0.
  if (Data().user->curAccStage < NumberConst::CAN_REBIRTH_STAGE) {
    ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::REBIRTH_ABLE_TEXT),
                           Data().GetStageText(NumberConst::CAN_REBIRTH_STAGE, false)));
    return;
  }
  SelectDifficultyPop::ShowPop(Guard(this, [this](WorldDifficulty difficulty) {
    // A hero who has just fallen stands up first.
    Run::Wait(HasMap, Guard(this, [this, difficulty] {
                // The last argument asks for new goods in the rebirth shop; the helper's rebirth
                // passes false.
                InGameManager::Instance()->ActionRebirth(ToInt(difficulty), true);
                Hide();
              }));
  }));
}

void RebirthPop::OnClickRebirthInfo() { RebirthInfoPop::ShowPop(); }

void RebirthPop::OnClickShop() {
  if (auto* buttons = ButtonUI::Instance()) buttons->OnClickRebirthShop();
}

void RebirthItem::SetData(int stage) {
  const int world = DataManager::GetWorldNumber(stage);
  // Counted in tenths to keep floats out of the text: world 3 gives 15, shown as "x1.5", and world
  // 1 gives 5, shown as "x0.5".
  const int tenths = world * 5;
  LanguageManager::SetText(
      stageText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_STAGE_NUM), world));
  multipleText->text = "x" + std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
  const bool reached = Data().user->currentStage >= stage;
  checkboxImage->SetActive(reached);
  dimmedImage->SetActive(!reached);
}

RebirthInfoPop* RebirthInfoPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RebirthInfoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

// The fight goes on behind it.
void RebirthInfoPop::Tick() {
  UEPopup::Tick();
  const int current = Data().user->currentStage;
  // Stores the new stage and compares the old one in a single step, so the list is filled again
  // only after a change. The initial -1 makes the first tick fill it.
  if (std::exchange(shownStage, current) == current) return;
  int stage = 0;
  // The sum runs on from item to item: the first gets one REBIRTH_STAGE, the second two, and so
  // on, so the order of the list matters.
  for (auto& item : rebirthItemList) item->SetData(stage += NumberConst::REBIRTH_STAGE);
}

UI_CLASS(RebirthPop, UEPopup) {
  BIND_FIELDS(rebirthStoneText, curStageText, bestText, gageText, gageSlider)
  BIND_HANDLERS(OnClickRebirth, OnClickRebirthInfo, OnClickShop)
}
UI_CLASS(RebirthItem, Component) {
  BIND_FIELDS(stageText, multipleText, checkboxImage, dimmedImage)
}
UI_CLASS(RebirthInfoPop, UEPopup) { BIND_FIELDS(rebirthItemList) }
