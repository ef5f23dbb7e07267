#pragma once

#include <vector>

#include "foundation/core/GameObjectSingleton.h"
#include "tabs/TabContent.h"

class TabBtn;

// The bar of tabs along the lower edge of the main screen, and the screens that it opens: one at a
// time, over the battle.
class TabUI : public GameObjectSingleton<TabUI> {
 public:
  void Init();     // once, by the main screen
  void Refresh();  // after every change that a screen shows
  void OnClickTab(int index);
  void ShowTab(GameTab tab);  // whether it is locked or not
  void ResetTab();            // none open, the camera back in the middle
  void CloseAllTab();
  GameTab GetCurrentTab() const { return curTab; }
  void UpdateInvenStat();
  void ShowTabBtnGuide(GameTab tab);  // points at this one only
  // True: only that season's tab stands in the bar.
  void ShowForestTabBtn(bool isOn);
  void ShowFrozenTabBtn(bool isOn);
  void ShowSpringTabBtn(bool isOn);

  bool CanShowShop() const { return !IsLocked(GameTab::SHOP); }
  bool CanShowRune() const { return !IsLocked(GameTab::RUNE); }
  bool IsShowShopContents() const { return IsShowing(GameTab::SHOP); }
  bool IsInvenShowing() const { return IsShowing(GameTab::INVEN); }
  bool HasShowTab() const { return curTab != GameTab::NONE; }
  TabContent* Content(GameTab tab) const;  // null for a screen that isn't there yet

  void Start() override;

  // By GameTab.
  std::vector<Ref<TabContent>> contents;
  std::vector<Ref<TabBtn>> buttons;
  GameTab curTab = GameTab::NONE;

 private:
  TabBtn* Button(GameTab tab) const;
  bool IsLocked(GameTab tab) const;
  bool IsShowing(GameTab tab) const;
  bool SayWhyLocked(GameTab tab) const;  // true: it is locked
  void ShowSeason(GameTab season, bool isOn);
  void UpdateTabs();
  void UpdateAlarms();
  void UpdateGuide();
  Routine SetTexts();

  GameTab guidedTab = GameTab::NONE;  // the hand points at it
};
