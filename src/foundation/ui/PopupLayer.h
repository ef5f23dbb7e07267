#pragma once

namespace engine {
class GameObject;
}

// The canvases above the screens, made when they are first needed and gone with their scene. What
// opens later is drawn above what opened before.
struct PopupLayer {
  enum Layer { Dialogs = 1000, Gains = 1900, Toasts = 2000, Loading = 3000, Transition = 4000 };
  static engine::GameObject* Of(Layer layer);
  static bool TakeBack();  // the back key, unless the game waits for an answer
};
