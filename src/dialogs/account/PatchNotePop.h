#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
class Toggle;
}  // namespace engine

// What is new in this version.
class PatchNotePop : public UEPopup {
 public:
  static PatchNotePop* ShowPop();
  // At the login: from the second start on, until the player has had enough of this version's.
  static void ShowWhenNew();

  void OnClickClose() override;
  void OnCompleteHide() override;

  Ref<ScrollRect> scrollRect;
  Ref<Text> contentText;
  Ref<Toggle> stopShowToggle;
};
