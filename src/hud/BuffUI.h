#pragma once

#include "engine/engine.h"

namespace engine {
class Text;
}

// The boosts that run, with the time they have left.
class BuffUI : public Component {
 public:
  void OnClickBuff();
  void UpdateBuff();
  void Tick() override;

  Ref<GameObject> coinBuffObj, expBuffObj, atkBuffObj, defBuffObj, adBuffObj;
  Ref<Text> coinBuffTimeText, expBuffTimeText, atkBuffTimeText, defBuffTimeText, adBuffTimeText;

 private:
  float checkTime = 0;
};
