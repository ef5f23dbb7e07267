#pragma once

#include <functional>

#include "engine/engine.h"

namespace engine {
class CanvasGroup;
class EffectView;
class Text;
}  // namespace engine
class Hero;
class PlaceUI;

// The cut-scene of a rebirth: the hero falls, rises again and runs through the
// worlds that he skips.
class RebirthTimeLine : public Component {
 public:
  static constexpr float kLength = 14.8f;
  static constexpr float kRising = 6.28f;  // with the second sound

  static RebirthTimeLine* Create();
  void PlayTimeLine(Hero* hero, int start, int jump, std::function<void(bool)> onSkip);
  void OnClickSkip();

  // Set by the template.
  Ref<GameObject> skipBtnObj;
  Ref<Text> startStageText, targetStageText;
  Ref<PlaceUI> place;
  Ref<EffectView> riseFx;
  Ref<CanvasGroup> flash;

 private:
  Routine CountStages(int start, int jump);
  Routine PlayHero();
  Routine Flash();
  // The land that he runs through; the next one comes with a flash.
  void GoTo(int stage);

  std::function<void(bool)> onSkip;
  int world = 0;
  float land = 0, sinceWorld = 0;  // how far he is into it
};
