#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

// Deletes the account for good, once the player has typed its number.
class AccountDeletePop : public UEPopup {
 public:
  static AccountDeletePop* ShowPop();
  void OnClickDelete();

  Ref<InputField> uidText;
  Ref<Text> msgText, numberText;
};
