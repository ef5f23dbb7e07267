#pragma once

#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

namespace engine {

// What the player does, in screen units. The frame loop hands over the window's events and then
// calls Update, which tells the widgets.
class Input {
 public:
  struct Touch {
    int id = 0;  // 0 is the mouse or the first finger
    glm::vec2 position{0}, delta{0}, start{0};
    bool began = false, ended = false;  // in this frame
    bool overUi = false;                // it started on a widget
  };

  static void Handle(const SDL_Event& event);
  static void Update();
  static void Reset();

  static const std::vector<Touch>& Touches();
  // Both outside of the UI, and of this frame: how far two fingers went apart, and the wheel's
  // steps.
  static float Pinch();
  static glm::vec2 Wheel();
  // The back key, which is Escape too. Whoever acts on it takes it away from the others.
  static bool TakeBack();
  static bool KeyPressed(int sdlKey);
  // A loading overlay or a cut-scene holds all pointers off; each true wants its false.
  static void Block(bool block);

  // As if the player did it, from the next Update on: for the play driver and tests.
  static void PointerDown(glm::vec2 at, int id = 0);
  static void PointerMove(glm::vec2 at, int id = 0);
  static void PointerUp(glm::vec2 at, int id = 0);
  static void Key(int sdlKey);
  static void Type(std::string_view text);
  static void Scroll(glm::vec2 amount, glm::vec2 at);
};

}  // namespace engine
