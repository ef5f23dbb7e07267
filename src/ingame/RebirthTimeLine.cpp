/*
 * Plays the rebirth scene as two routines that PlayTimeLine starts together: one takes the hero
 * through his animations while a light brightens, the other counts up the stage text. Neither
 * waits for the other, so they stay in step only through their fixed waits, and a time changed in
 * one may need a change in the other. The skip callback is kept until a click uses it up.
 */
#include "ingame/RebirthTimeLine.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "engine/anim/Animator.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ModelView.h"
#include "engine/ui/ui.h"
#include "foundation/ui/PopupLayer.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"

RebirthTimeLine* RebirthTimeLine::Create() {
  return Template::Instantiate<RebirthTimeLine>("RebirthTimeLine",
                                                PopupLayer::Of(PopupLayer::Dialogs));
}

void RebirthTimeLine::PlayTimeLine(Hero*, int start, int jump, std::function<void(bool)> skip) {
  onSkip = std::move(skip);
  startStageText->text = DataManager::Instance()->GetStageText(start, true);
  skipBtnObj->SetActive(DataManager::Instance()->GetUserData()->rebirth > 0);
  StartRoutine(CountStages(start, jump));
  StartRoutine(PlayHero());
}

Routine RebirthTimeLine::PlayHero() {
  lightGroup->alpha = 0;
  const Ref<GameObject> figure = CreateHeroFigure(heroRoot->Stage());
  const auto play = [&figure](const char* state) {
    if (auto* animator = figure ? figure->Get<Animator>() : nullptr) animator->SetTrigger(state);
  };
  co_await WaitSeconds{1.2f};
  play("DEAD");
  // The light grows until he stands up in it.
  for (float at = 2.4f; at < kRising; at += Clock::delta) {
    lightGroup->alpha = std::clamp((at - 2.4f) / (kRising - 2.4f), 0.0f, 1.0f);
    co_await NextFrame();
  }
  riseFx->Play();
  play("WIN");
  co_await WaitSeconds{1.2f};
  runObj->SetActive(true);
  heroRoot->Turn(180);  // away, along the road
  play("MOVE");
}

Routine RebirthTimeLine::CountStages(int start, int jump) {
  co_await WaitSeconds{7.5};
  // The stages share 5.5 s between them: start 100 and jump 10 show stages 100 to 109 for 0.55 s
  // each. The target `start + jump` itself is not shown.
  const float step = 5.5f / static_cast<float>(jump);
  for (int i = 0; i < jump; ++i) {
    targetStageText->text = DataManager::Instance()->GetStageText(start + i, true);
    co_await WaitSeconds{step};
  }
}

void RebirthTimeLine::OnClickSkip() {
  // Emptied before the call, so a second click finds nothing to run.
  const auto skip = std::exchange(onSkip, {});
  if (skip) skip(true);
}

UI_CLASS(RebirthTimeLine, Component) {
  BIND_FIELDS(skipBtnObj, runObj, startStageText, targetStageText, heroRoot, riseFx, lightGroup)
  BIND_HANDLERS(OnClickSkip)
}
