#pragma once

#include "hud/company/HeroUI.h"

class UETabButton;

// A companion's figure, as large as its frame allows.
class HeroesUI : public FigureUI {
 public:
  // isDefaultScale: small ones are shown as small as they are.
  void SetData(int id, bool isDefaultScale);
  void OnClickModel(int form);  // 1: the first; of companions that change their shape

  Ref<GameObject> btnRoot;
  Ref<UETabButton> tabBtn1, tabBtn2;
  int heroId = -1;

 private:
  void ShowForm(const std::string& figure);
  bool isDefaultScale = false;
};
