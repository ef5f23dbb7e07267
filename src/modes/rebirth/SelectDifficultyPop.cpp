/*
 * Lets the player pick a difficulty for the next run and passes it to the caller's callback.
 * ShowPop works out the highest one allowed, and both the buttons and the click handler keep to
 * it.
 */
#include "modes/rebirth/SelectDifficultyPop.h"

#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "rules/store/DataManager.h"

SelectDifficultyPop* SelectDifficultyPop::ShowPop(Chosen onDifficulty) {
  auto* pop = GetInstantiateComponent<SelectDifficultyPop>();
  if (!pop) return nullptr;
  pop->onDifficulty = std::move(onDifficulty);
  PlaySound(SoundFX::sfx_popup);
  pop->difficulty =
      DataManager::GetDifficultyNumber(Data().user->currentStage - NumberConst::CAN_REBIRTH_STAGE);
  for (size_t i = 0; i < pop->buttons.size(); ++i) {
    // Buttons count from 0 and difficulties from 1: a highest difficulty of 2 opens buttons 0 and
    // 1.
    pop->buttons[i]->interactable = int(i) < pop->difficulty;
    auto* name = pop->buttons[i]->object->GetInChildren<Text>();
    name->text = std::to_string(i * 100 + 1) + " - " + name->text;  // its first stage
  }
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void SelectDifficultyPop::OnClickDifficulty(int number) {
  // The test of showing keeps a click on a closing popup from choosing twice.
  if (difficulty < number || !showing) return;
  PlayClick();
  if (onDifficulty) onDifficulty(static_cast<WorldDifficulty>(number));
  Hide();
}

UI_CLASS(SelectDifficultyPop, UEPopup) {
  BIND_FIELDS(buttons)
  BIND_HANDLERS(OnClickDifficulty)
}
