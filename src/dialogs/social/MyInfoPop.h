/*
 * Declares the popup with the player's own figures, of which one is open at a time and reachable
 * through Instance.
 */
#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

class HeroUI;
class SkinUI;

// The player: name, power, level, and which boosts run.
class MyInfoPop : public UEPopup {
 public:
  // Null while none is open, so the result has to be tested.
  static MyInfoPop* Instance() { return instance.get(); }
  static MyInfoPop* ShowPop();

  // Fills in all of the widgets again; may be called repeatedly on an open popup.
  void Init();
  void OnClickNameChange();

  Ref<Text> UserNameText, AttrText, MaxCoinText, levelText, expText;
  Ref<Slider> levelExpImage;
  Ref<HeroUI> heroUI;
  Ref<SkinUI> skinUI;
  Ref<GameObject> GoldOnObj, ExpOnObj, AtkOnObj, DefOnObj, AdOnObj, noneObj;

 private:
  static inline Ref<MyInfoPop> instance;
};
