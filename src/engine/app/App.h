#pragma once

#include <string>

#include "engine/scene/Event.h"

namespace engine {

// The program's window and its loop.
class App {
 public:
  struct Options {
    std::string title;
    std::string icon;       // a sprite, for the window
    bool headless = false;  // no window and no GL, as fast as it can
    std::string script;     // a file for the play driver
    float speed = 1;        // how fast game time runs
  };

  static bool Start(const Options& options);
  // Frame by frame until Quit, the window's end or the script's. Answers the exit status.
  static int Run();
  static void Stop();

  // After this frame.
  static void Quit(int status = 0);
  static bool Quitting();

  // One whole frame of that many seconds.
  static void Frame(float delta, bool draw);
  static void Draw();

  static void SetFrameRate(int framesPerSecond);
  // Seconds between two pictures while nobody touches the screen; 0 is one in each frame. For
  // saving power while the game runs on.
  static inline double pictureInterval = 0;
  static void SetSpeed(float speed);
  static float FramesPerSecond();  // measured

  // Frames follow each other at once, each standing for a fixed time: headless, or when a script
  // plays with nobody looking.
  static bool Simulated();

  static inline Event<> onQuit;    // the last moment to save
  static inline Event<> onLeave;   // another window is in front; the game goes on
  static inline Event<> onReturn;  // to the window, from a page in the browser for one
};

}  // namespace engine
