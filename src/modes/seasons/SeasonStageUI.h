#pragma once

#include "engine/engine.h"

namespace engine {
class Slider;
class Text;
class Toggle;
}  // namespace engine

// How a run of the forest, the frozen valley or the spring garden goes.
class SeasonStageUI : public Component {
 public:
  void OnClickExit();
  void OnClickGuide();
  void OnClickAuto(bool isOn);  // the next run starts by itself
  void Tick() override;

  Ref<Text> levelText, timeText, autoLeftText;
  Ref<Slider> stageProgressSlider, timeProgressSlider;
  Ref<Toggle> autoToggle;
  Ref<GameObject> guideBtnObj;

 private:
  float velocity = 0;
  int shownSecond = -1;
};
