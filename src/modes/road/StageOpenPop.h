#pragma once

#include <string>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// The banner of the stage that begins.
class StageOpenPop : public UEPopup {
 public:
  static void ShowPop(const std::string& text, float seconds, bool isJump);
  static void HidePop();
  static bool IsShown() { return bool(instance); }
  void OnClickSkip();

  void OnEnable() override {}  // doesn't count as open
  void OnDisable() override {}
  void Tick() override {}

  Ref<Text> messageText;
  bool canClose = false;    // by a tap, before its time
  Ref<GameObject> jumpObj;  // stages were skipped

 private:
  Routine Play(float seconds);
  static inline Ref<StageOpenPop> instance;
};
