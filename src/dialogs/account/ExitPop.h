#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// Asks whether to leave the game.
class ExitPop : public UEPopup {
 public:
  static ExitPop* ShowPopup();
  static ExitPop* ShowPopupWithCrossPromotion();

  void OnClickButton1();  // stay
  void OnClickButton2();  // leave, once the last save is answered
  void OnClickCrossPromotion();

  Ref<Text> messageText, button1Text, button2Text;

 private:
  static ExitPop* ShowFrom(const std::string& path);
};
