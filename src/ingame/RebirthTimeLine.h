#pragma once

#include <functional>

#include "engine/engine.h"

namespace engine {
class CanvasGroup;
class EffectView;
class ModelView;
class Text;
}  // namespace engine
class Hero;

// The cut-scene of a rebirth: the hero falls, rises again and runs past the skipped stages.
class RebirthTimeLine : public Component {
 public:
  static constexpr float kLength = 14.8f;
  static constexpr float kRising = 6.28f;  // with the second sound

  static RebirthTimeLine* Create();
  void PlayTimeLine(Hero* hero, int start, int jump, std::function<void(bool)> onSkip);
  void OnClickSkip();

  // Set by the template.
  Ref<GameObject> skipBtnObj, runObj;
  Ref<Text> startStageText, targetStageText;
  Ref<ModelView> heroRoot;
  Ref<EffectView> riseFx;
  Ref<CanvasGroup> lightGroup;

 private:
  Routine CountStages(int start, int jump);
  Routine PlayHero();

  std::function<void(bool)> onSkip;
};
