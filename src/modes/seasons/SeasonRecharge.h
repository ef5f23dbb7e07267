#pragma once

#include "engine/engine.h"

namespace engine {
class Text;
}
struct SeasonMode;

// More runs that start by themselves: for a video once a day, or for jewels.
class SeasonRecharge : public Component {
 public:
  void SetMode(const SeasonMode& season) { mode = &season; }
  void Show();
  void OnClickAd();
  void OnClickBuy(int count, int jewels);
  void OnClickClose();

  Ref<Text> countText;
  Ref<GameObject> adBtnObj;

 private:
  void UpdateData();

  const SeasonMode* mode = nullptr;
};
