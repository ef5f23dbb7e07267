#pragma once

#include <functional>
#include <string>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// Has the player copy a number, which a robot wouldn't. Tells onComplete only of a success.
class AntimacroPop : public UEPopup {
 public:
  static AntimacroPop* ShowPop(std::function<void(bool)> onComplete);
  void OnClickNumber(int number);

  Ref<Text> numText, inputText;

 private:
  void HandleInput();

  std::function<void(bool)> onComplete;
  std::string inputStr;
};
