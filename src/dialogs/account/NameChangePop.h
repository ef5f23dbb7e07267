#pragma once

#include <functional>
#include <string>

#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

class HeroUI;

// The hero's name: free and unavoidable at first, later for jewels.
class NameChangePop : public UEPopup {
 public:
  static constexpr int JEWEL_PRICE = 500;

  static NameChangePop* ShowPop(std::function<void()> changed, bool canCancel);
  void OnClickChange();

  Ref<InputField> nameTxet;
  Ref<Text> msgText, saveJewelText;
  Ref<HeroUI> heroUI;  // who is to be named
  Ref<GameObject> closeBtnObj, freeBtnObj, jewelBtnObj;

 private:
  void Send(const std::string& name);

  std::function<void()> changed;
  bool isFree = false;
};
