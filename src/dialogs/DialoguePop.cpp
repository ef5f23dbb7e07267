/*
 * Opens a bubble at a given point and keeps changing its line for as long as it lives. The lines
 * are looked up once at opening; the routine then shuffles and shows them round after round.
 */
#include "dialogs/DialoguePop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/Utils.h"
#include "foundation/tween/STweens.h"

DialoguePop* DialoguePop::ShowPopup(DialogueType type, const glm::vec3& position) {
  const auto rows = SpecDataManager::Instance()->GetDialogueList(type);
  // Without rows nothing may open: ShowTaking would loop on an empty list without ever reaching
  // its wait.
  auto* pop = rows.empty() ? nullptr : GetInstantiateComponent<DialoguePop>();
  if (!pop) return nullptr;
  pop->denyEscapeKey = true;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  auto* canvas = RectTransform::Of(pop->object);
  // Anchored at the canvas's pivot, so that the local point can serve as the anchored position.
  pop->popBody->SetAnchors(canvas->pivot, canvas->pivot);
  pop->popBody->anchoredPosition = canvas->ToLocal(glm::vec2(position));
  for (const auto* row : rows)
    pop->dialogueList.push_back(LanguageManager::GetText(row->dialogue_key));
  pop->StartRoutine(pop->ShowTaking());
  return pop;
}

Routine DialoguePop::ShowTaking() {
  for (;;) {
    // Shuffled anew each round, so each line has its turn before the next round starts.
    Quarnel::Utils::Shuffle(dialogueList);
    for (size_t i = 0; i < dialogueList.size(); ++i) {
      LanguageManager::SetText(descText.get(), dialogueList[i]);
      textBodyTweenAlpha->Begin(0.0f, 1.0f);
      co_await WaitRealSeconds{8};
    }
  }
}

UI_CLASS(DialoguePop, UEPopup) { BIND_FIELDS(descText, textBodyTweenAlpha) }
