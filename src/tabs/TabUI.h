#pragma once

#include "engine/json/Enum.h"
#include "foundation/core/GameObjectSingleton.h"

ENUM(GameTab, int, NONE = -1, UPGRADE, INVEN, SKILL, SHOP, RUNE, CAMP, PARTY, FOREST, FROZEN,
     SPRING)

// The bar of tabs and the screens behind them.
class TabUI : public GameObjectSingleton<TabUI> {
 public:
  void ShowTabBtnGuide(GameTab tab);
  bool IsInvenShowing() const;
};
