#pragma once

#include <functional>

#include "engine/engine.h"

namespace engine {
class Text;
}

// A region of a hundred stages.
class SelectRegionBtn : public Component {
 public:
  void SetRegionId(int id, std::function<void(int)> selectCallback);
  void Refresh();  // locked until the player gets there
  void SetSelect(bool select);
  void OnClickSelect();

  Ref<Text> nameText;
  Ref<GameObject> selectedObj, disabledObj;

 private:
  int regionId = 0;
  std::function<void(int)> callback;
};
