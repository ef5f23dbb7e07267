#pragma once

#include "engine/json/Enum.h"
#include "foundation/core/GameObjectSingleton.h"

class HeroFollower;

ENUM(GameTab, int, NONE = -1, UPGRADE, INVEN, SKILL, SHOP, RUNE, CAMP, PARTY, FOREST, FROZEN,
     SPRING)

// The bar of tabs along the lower edge of the main screen.
class TabUI : public GameObjectSingleton<TabUI> {
 public:
  void Init();
  void Refresh();
  void CloseAllTab();
  void ResetTab();  // none open, the camera back in the middle
  // True: only that season's tab stands in the bar.
  void ShowForestTabBtn(bool show);
  void ShowFrozenTabBtn(bool show);
  void ShowSpringTabBtn(bool show);
  void UpdateInvenStat();
  void ShowTabBtnGuide(GameTab tab);
  bool IsInvenShowing() const;

  Ref<HeroFollower> heroFollower;
  GameTab curTab = GameTab::NONE;
};
