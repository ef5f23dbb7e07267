#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/template/Prefab.h"

namespace engine {

class Text;

// One of several texts. The open list is made of `itemPrefab`, whose first Text shows the option.
class Dropdown : public Selectable {
 public:
  std::vector<std::string> options;
  int value = 0;  // setting it tells nobody
  Ref<Text> caption;
  Prefab itemPrefab;
  float itemHeight = 56;
  int mostShown = 6;  // more of them scroll
  Event<int> onValueChanged;

  void Set(int index);  // tells, when it changes
  void Show();
  void Hide();
  bool IsShown() const { return bool(list_); }

  void OnPointerClick(const PointerEvent& event) override;
  void OnDisable() override;
  void LateTick() override;

 private:
  Ref<GameObject> list_;
};

}  // namespace engine
