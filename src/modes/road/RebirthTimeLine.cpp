/*
 * Plays the rebirth cut-scene with two routines that run side by side. One moves the hero figure,
 * the camera and the light from night to day and then into an endless run; the other counts the
 * skipped stages on screen. They meet in GoTo, which changes the land and sets its clocks back to
 * zero, while the run loop moves those clocks on. The skip callback waits in a member until the
 * button hands it over.
 */
#include "modes/road/RebirthTimeLine.h"

#include <algorithm>
#include <cmath>

#include "battle/PlaceUI.h"
#include "engine/anim/Animator.h"
#include "engine/render/Mood.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/EffectView.h"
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
  startStageText->text = Data().GetStageText(start, true);
  skipBtnObj->SetActive(Data().GetUserData()->rebirth > 0);
  // No world is set yet, so this first call brings up the land at once, without a flash. It comes
  // before PlayHero, which needs the place to be there.
  GoTo(start);
  StartRoutine(CountStages(start, jump));
  StartRoutine(PlayHero());
}

Routine RebirthTimeLine::PlayHero() {
  const Ref<GameObject> figure = place->AddHero({0, 0, 0}, 0, "LOSE");
  const auto play = [&figure](const char* state) {
    if (auto* animator = figure ? figure->Get<Animator>() : nullptr) animator->SetTrigger(state);
  };
  // Copied before the first darkening. Each call of light reckons from this copy, so repeated
  // calls don't darken an already dark mood.
  const Mood day = *place->mood;
  const auto light = [this, &day](float part) {
    Mood& mood = *place->mood;
    mood.key =
        day.key * glm::mix(glm::vec3(0.16f, 0.2f, 0.42f), glm::vec3(1.1f, 1.05f, 0.9f), part);
    mood.sky = day.sky * glm::mix(glm::vec3(0.25f, 0.3f, 0.55f), glm::vec3(1), part);
    mood.fog = glm::mix(glm::vec3(0.1f, 0.09f, 0.22f), day.fog, part);
    mood.tint = day.tint * glm::mix(glm::vec3(0.3f, 0.34f, 0.6f), glm::vec3(1), part);
  };
  light(0);
  place->LookFrom({2, 2.4f, -13}, {0, 1.6f, 0});
  place->LookFrom({0.6f, 2.2f, -11}, {0, 1.4f, 0}, 2);
  co_await WaitSeconds{1.2f};
  play("DEAD");
  co_await WaitSeconds{1.2f};
  // It dawns until he stands up in the light.
  Ref<ParticleSystem> dawn = place->AddEffect("effects/Dawn", {0, 0, 1.4f});
  place->LookFrom({0, 9, -9}, {0, 0.6f, 1}, 3.6f);
  // Two waits of 1.2 seconds have passed, hence the start at 2.4. The light climbs to 0.6 by
  // kRising: at 4.34, halfway, it is 0.3. The jump from there to 1 happens under the flash.
  for (float at = 2.4f; at < kRising; at += Clock::delta) {
    light(0.6f * std::clamp((at - 2.4f) / (kRising - 2.4f), 0.0f, 1.0f));
    co_await NextFrame();
  }
  light(1);
  StartRoutine(Flash());
  riseFx->Play();
  play("WIN");
  place->LookFrom({0, 1, -10}, {0, 1.9f, 0});
  place->LookFrom({0, 1.2f, -13}, {0, 1.9f, 0}, 1.2f);
  co_await WaitSeconds{1.2f};
  dawn->Stop();
  play("RUN");
  place->AddEffect("effects/Dash", {0, 0, 0});
  place->LookFrom({3.2f, 2.6f, -13}, {0, 1.7f, 0}, 1.5f);
  for (;; land += Clock::delta, sinceWorld += Clock::delta) {
    // The ground slides from -30 to 25 and starts over every 55 units, about 3.9 seconds: land 2
    // gives -2, land 4 gives -29.
    place->MoveLand(std::fmod(land * 14, 55.0f) - 30);
    co_await NextFrame();
  }
}

Routine RebirthTimeLine::Flash() {
  for (flash->alpha = 1; flash->alpha > 0; flash->alpha -= Clock::delta * 2) co_await NextFrame();
  // The fade takes half a second and may overshoot below zero.
  flash->alpha = 0;
}

void RebirthTimeLine::GoTo(int stage) {
  constexpr float kLeast = 0.7f;  // seconds in one, however many there are
  const int next = DataManager::GetWorldNumber(stage);
  // A world that comes too soon is passed over, and the next counted stage asks again. As kLeast
  // outlasts a flash, two land changes never fade at the same time.
  if (next == world || (world != 0 && sinceWorld < kLeast)) return;
  if (world != 0) StartRoutine(Flash());
  world = next;
  land = sinceWorld = 0;
  place->SetPlace(next, DataManager::GetDifficultyNumber(stage));
}

Routine RebirthTimeLine::CountStages(int start, int jump) {
  co_await WaitSeconds{7.5};
  // All steps share 5.5 seconds, so a jump of 11 shows each stage for half a second. The last
  // number shown is start + jump - 1.
  const float step = 5.5f / static_cast<float>(jump);
  for (int i = 0; i < jump; ++i) {
    targetStageText->text = Data().GetStageText(start + i, true);
    GoTo(start + i);
    co_await WaitSeconds{step};
  }
}

void RebirthTimeLine::OnClickSkip() {
  // Emptied before the call, so a second tap finds nothing to run.
  const auto skip = std::exchange(onSkip, {});
  if (skip) skip(true);
}

UI_CLASS(RebirthTimeLine, Component) {
  BIND_FIELDS(skipBtnObj, startStageText, targetStageText, place, riseFx, flash)
  BIND_HANDLERS(OnClickSkip)
}
