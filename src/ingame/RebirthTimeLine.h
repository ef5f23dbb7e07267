#pragma once

#include <functional>

#include "engine/engine.h"

namespace engine {
class Text;
}
class Hero;

// The cut-scene of a rebirth: the stages that are skipped run past the hero.
class RebirthTimeLine : public Component {
 public:
  static constexpr float kLength = 14.8f;

  static RebirthTimeLine* Create();
  void PlayTimeLine(Hero* hero, int start, int jump, std::function<void(bool)> onSkip);
  void OnClickSkip();

  // Set by the template.
  Ref<GameObject> skipBtnObj;
  Ref<Text> startStageText, targetStageText;

 private:
  Routine CountStages(int start, int jump);

  std::function<void(bool)> onSkip;
};
