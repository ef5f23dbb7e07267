#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/json/Enum.h"

ENUM(GameTab, int, NONE = -1, UPGRADE, INVEN, SKILL, SHOP, RUNE, CAMP, PARTY, FOREST, FROZEN,
     SPRING)

// Base of the tab screens, and of the panels that open inside one. The back key closes the one that
// was opened last, unless a dialog is open.
class TabContent : public Component {
 public:
  static bool HasTabContent() { return !tabContentQueue.empty(); }

  virtual void Init() {}     // once, by the bar
  virtual void Refresh() {}  // after every change, also while hidden
  void ShowHide(bool isOn);
  virtual void OnClickClose();

  void Tick() override;
  void OnDestroy() override;

  Event<int> closeDelegate;  // panels have none and hide themselves
  GameTab tab = GameTab::NONE;

 protected:
  virtual void OnShow() {}
  virtual void OnHide() {}

 private:
  static inline std::vector<TabContent*> tabContentQueue;  // open ones, the last on top
};
