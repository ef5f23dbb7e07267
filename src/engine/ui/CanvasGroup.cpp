/*
 * Answers for an object by climbing its RectTransform parents, starting with itself, and joining
 * the groups met on the way. Nothing is stored, so a changed group counts at the next question.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(CanvasGroup, Component) {
  BIND_FIELDS(alpha, interactable, blocksRaycasts, ignoreParentGroups)
}

float CanvasGroup::AlphaOf(const GameObject* object) {
  float alpha = 1;
  for (auto* rect = RectTransform::Of(object); rect; rect = rect->Parent())
    if (auto* group = rect->GetParts().group) {
      // A group's own alpha counts before the climb may stop: 0.5 inside 0.5 gives 0.25, but 0.5
      // if the inner one ignores its parents.
      alpha *= group->alpha;
      if (group->ignoreParentGroups) break;
    }
  return alpha;
}

bool CanvasGroup::Interactable(const GameObject* object) {
  for (auto* rect = RectTransform::Of(object); rect; rect = rect->Parent())
    if (auto* group = rect->GetParts().group) {
      if (!group->interactable) return false;
      if (group->ignoreParentGroups) break;
    }
  return true;
}

}  // namespace engine
