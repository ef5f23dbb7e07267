#pragma once

#include <functional>
#include <string>

#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

// The hero's name: free and unavoidable at first, later for jewels.
class NameChangePop : public UEPopup {
 public:
  static constexpr int JEWEL_PRICE = 500;

  static NameChangePop* ShowPop(std::function<void()> changed, bool canCancel);
  void OnClickChange();

  Ref<InputField> nameTxet;
  Ref<Text> msgText, saveJewelText;
  Ref<GameObject> closeBtnObj, freeBtnObj, jewelBtnObj;

 private:
  void Send(const std::string& name);

  std::function<void()> changed;
  bool isFree = false;
};
