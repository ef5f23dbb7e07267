#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// The player: name, power, level, and which boosts run.
class MyInfoPop : public UEPopup {
 public:
  static MyInfoPop* Instance() { return instance.get(); }
  static MyInfoPop* ShowPop();

  void Init();
  void OnClickNameChange();

  Ref<Text> UserNameText, AttrText, MaxCoinText, levelText, expText;
  Ref<Slider> levelExpImage;
  Ref<GameObject> GoldOnObj, ExpOnObj, AtkOnObj, DefOnObj, AdOnObj;

 private:
  static inline Ref<MyInfoPop> instance;
};
