#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class RectTransform;

// The root of a screen, as large as the Screen. Canvases are drawn by their order, equal ones as
// they stand in the scene; the top-most gets input first. Inside another canvas it lifts its part
// of the tree to an order of its own.
class Canvas : public Component {
 public:
  int sortOrder = 0;
  bool blocksRaycasts = true;  // false: looked through by all input

  static Canvas* Create(std::string name, int sortOrder);
  RectTransform* Rect() const;
  bool IsRoot() const;

  // All that are shown now, lowest first.
  static const std::vector<Canvas*>& Sorted();

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
