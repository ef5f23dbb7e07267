/*
 * Tells the story behind one season. The game type picks a fixed set of title, story, task and
 * picture, which fills the popup before it opens.
 */
#include "modes/seasons/SeasonStoryPop.h"

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"

// Returns null when the popup can't be made, so callers must check before using it.
SeasonStoryPop* SeasonStoryPop::ShowPop(GameType type) {
  auto* pop = GetInstantiateComponent<SeasonStoryPop>();
  if (!pop) return nullptr;
  using enum LanguageID;
  struct Story {
    LanguageID title, story, task;
    const char* picture;
  };
  static constexpr Story kForest = {COMMON_FOREST_EVENT, MSG_FOREST_STORY_DESC, MSG_FOREST_POPUP,
                                    "menu_forest"};
  static constexpr Story kFrozen = {COMMON_FROZEN_VALLEY_EVENT, MSG_FROZEN_STORY_DESC,
                                    MSG_FROZEN_POP, "menu_frozen"};
  static constexpr Story kSpring = {COMMON_SPRING_ELEMENTAL_EVENT, MSG_SPRING_STORY_DESC,
                                    MSG_SPRING_POP, "menu_spring"};
  // Types other than Frozen and Spring fall through to the forest. The sets are static, so the
  // reference stays valid.
  const Story& told = type == GameType::Frozen   ? kFrozen
                      : type == GameType::Spring ? kSpring
                                                 : kForest;
  LanguageManager::SetText(pop->titleText.get(), told.title);
  LanguageManager::SetText(pop->storyText.get(), told.story);
  LanguageManager::SetText(pop->taskText.get(), told.task);
  pop->pictureImage->sprite = told.picture;
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Puts the scroll view at its top, so that reading begins with the first line.
  pop->scrollView->SetVerticalNormalizedPosition(1);
  return pop;
}

UI_CLASS(SeasonStoryPop, UEPopup) { BIND_FIELDS(storyText, taskText, pictureImage, scrollView) }
