#pragma once

#include <functional>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

// The terms of service. With a callback the player has to agree to go on; without one they are only
// shown.
class TermsOfServicePop : public UEPopup {
 public:
  static TermsOfServicePop* ShowPop(std::function<void(bool)> callback = {});

  void OnValueChangeAgree(bool on);
  void OnClickAgree();
  void OnClickPrivacyPolicy();

  Ref<GameObject> contentParent, agreeBtn, agreeDimdBtn, closeBtn, toggleObj;
  Prefab textTemplate;

 private:
  std::function<void(bool)> closeCallback;
};
