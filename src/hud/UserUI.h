#pragma once

#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// The player's name, level, strength and balances along the upper edge.
class UserUI : public GameObjectSingleton<UserUI> {
 public:
  Event<> CoinUpdated, JewelUpdated, StoneUpdated;  // flying gains have landed

  void Init() { Refresh(); }
  void Refresh();
  void UpdateCurrency();
  void UpdateMenu();
  bool IsRightMenuShowing() const;
  bool OpenLeftMenu();  // false: it was open
  void ShowGuide();     // points at the button that opens the right menu

  void OnClickMyInfo();
  void OnClickRewardTotalInfo();
  void OnClickShowMenu();
  void OnClickHideMenu();
  void CloseRightMenu();
  void OnClickShowLeftMenu();
  void OnClickHideLeftMenu();

  void Start() override;
  void Tick() override;

  Ref<Slider> levelExpSlider;
  Ref<Image> portraitImage;
  Ref<Text> nameText, levelText, coinText, jewelText, stoneText, attrText, vipText;
  Ref<GameObject> menuRoot;  // the menus' buttons; they give way to an open tab
  Ref<GameObject> coinFullObj, showMenuObj, hideMenuObj, showLeftMenuObj, hideLeftMenuObj,
      menuRedDotObj, menuLeftRedDotObj, showArrowGuideObj;

 private:
  float velocity = 0;
  int lastLv = 0;
};
