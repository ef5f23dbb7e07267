#pragma once

#include <string>

#include "engine/engine.h"

namespace engine {
struct Picture;
}

// Pictures of what the main camera sees, transparent where it sees nothing. For scenes of one's own
// while making the game: put the objects below one of these components and press its key.
struct TransparencyCapture {
  static void captureScreenshot(const std::string& path);
  // From the same view over black and over white.
  static Picture Combine(const Picture& black, const Picture& white);
};

// C: each child alone; S: all that there is now. Into the folder "capture" beside the data folder.
class ScreenShot : public Component {
 public:
  static void LookAt(const GameObject* tf);
  void Tick() override;

 private:
  Routine CaptureChildren();
  Routine CaptureAll();
};

// C: each child from four sides, beside the data folder.
class CaptureBuildingToFile : public Component {
 public:
  void Tick() override;

 private:
  Routine Capture();
};
