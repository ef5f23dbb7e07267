#pragma once

#include <vector>

#include "engine/engine.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// How a duel goes: who has dealt what share of all damage.
class PvpStageUI : public Component {
 public:
  void Tick() override;

  Ref<Slider> hpRateSlider;
  Ref<Text> timeText, ownNameText, otherNameText, ownDamageText, otherDamageText;
  std::vector<Ref<GameObject>> countDownObjList;

 private:
  float velocity = 0;
};
