#pragma once

#include <string>

#include "engine/engine.h"

// Changes the scene behind a fade to a colour and back. Each one owns its canvas; a new one takes
// over from where the last one stands. Runs in unscaled time.
class Transition : public Component {
 public:
  // `onLoad` runs behind the full cover, in the frame that ends the old scene.
  static void LoadLevel(const std::string& level, float duration = 0.2f,
                        Color fadeColor = {0, 0, 0, 1}, std::function<void()> onLoad = {});
  static bool IsRunning() { return static_cast<bool>(current); }

 private:
  Routine Fade(std::string level, float half, float from, std::function<void()> onLoad);
  float alpha = 0;
  static inline Ref<Transition> current;
};
