#pragma once

#include "engine/audio/Audio.h"
#include "engine/engine.h"

namespace engine {
class CanvasGroup;
}

// The emblem at the very start. A tap or the back key ends it.
class LogoUI : public Component {
 public:
  void Start() override;
  void OnClickSkip() { OnEndLogo(); }
  void OnStartLogo();
  void OnEndLogo();

  Ref<CanvasGroup> logo;
  AudioObjectPtr logoJingle;

 private:
  Routine Play();
  bool ended = false;
};
