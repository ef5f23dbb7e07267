/*
 * Turns the window's events into calls on widgets and into values the game can ask for. Handle and
 * the functions that imitate a player only append to a queue. Update empties it once a frame: it
 * first clears what held for the frame before, then runs the events in order through the pointers,
 * the focused field or the last selectable. What Touches, Wheel, Pinch and KeyPressed tell thus
 * holds from one Update to the next. All of it lies in one static State.
 */
#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/input/Pointers.h"
#include "engine/render/Gpu.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"

namespace engine {

namespace {

struct Happened {
  enum Kind { Down, Move, Up, Wheel, Key, KeyUp, Text, Compose } kind;
  int id = 0;  // of the pointer, or the key
  glm::vec2 at{0}, amount{0};
  int modifiers = 0;
  std::string text;
};

// Pressed keys, wheel, pinch and back last one frame; fingers, touches still down, the composition
// and the count of blocks outlast it.
struct State {
  std::vector<Happened> queue;
  std::vector<Input::Touch> touches;
  std::map<int64_t, int> fingers;  // SDL's number to ours
  std::set<int> pressed;
  Pointers pointers;
  glm::vec2 wheel{0};
  float pinch = 0;
  bool composing = false;  // an input method puts letters together
  bool back = false;
  int blocked = 0;
};

State& S() {
  static State state;
  return state;
}

// In a window of 800 x 600 drawn at 1600 x 1200 pixels, the mouse at (100, 50) is on pixel (200,
// 100).
glm::vec2 FromWindow(float x, float y) {
  glm::vec2 pixels(x, y);
  int width = 0, height = 0;
  if (auto* window = Gpu::Window()) SDL_GetWindowSize(window, &width, &height);
  if (width > 0 && height > 0) pixels *= glm::vec2(Gpu::Size()) / glm::vec2(width, height);
  return Screen::FromPixels(pixels);
}

// Gives the lowest free number, so a lone finger is 0 like the mouse: with 0 and 1 down and 0
// lifted, the next finger is 0 again.
int FingerNumber(int64_t finger) {
  auto& fingers = S().fingers;
  if (auto known = fingers.find(finger); known != fingers.end()) return known->second;
  int number = 0;
  while (std::any_of(fingers.begin(), fingers.end(), [&](auto& f) { return f.second == number; }))
    ++number;
  return fingers[finger] = number;
}

// An ended touch stays listed until the next Update, while its number may already be in use again.
Input::Touch* FindTouch(int id) {
  for (auto& touch : S().touches)
    if (touch.id == id && !touch.ended) return &touch;
  return nullptr;
}

// Zero unless exactly two touches are down outside of the UI, which Run takes as no pinch.
float Spread() {
  std::vector<glm::vec2> places;
  for (auto& touch : S().touches)
    if (!touch.ended && !touch.overUi) places.push_back(touch.position);
  return places.size() == 2 ? glm::length(places[0] - places[1]) : 0;
}

// A focused field gets every key but Escape and Back. Those only leave the field, so it takes a
// second press to go back in the game.
void KeyDown(const Happened& event) {
  auto& s = S();
  s.pressed.insert(event.id);
  auto* field = InputField::Focused();
  if (event.id == SDLK_ESCAPE || event.id == SDLK_AC_BACK) {
    if (field)
      field->Unfocus();
    else
      s.back = true;
    return;
  }
  if (field)
    return field->TypeKey(event.id, event.modifiers & KMOD_SHIFT, event.modifiers & KMOD_CTRL);
  glm::vec2 way(float(event.id == SDLK_RIGHT) - float(event.id == SDLK_LEFT),
                float(event.id == SDLK_UP) - float(event.id == SDLK_DOWN));
  if (way != glm::vec2(0) && Selectable::Last()) Selectable::Last()->OnMove(way);
}

void Run(const Happened& event) {
  auto& s = S();
  switch (event.kind) {
    case Happened::Down:
      // No touch is made while blocked, so the matching Up finds none and reaches no widget
      // either.
      if (s.blocked) return;
      if (!FindTouch(event.id)) s.touches.push_back({event.id, event.at, {0, 0}, event.at, true});
      s.pointers.Down(event.id, event.at);
      if (auto* touch = FindTouch(event.id)) touch->overUi = s.pointers.OverUi(event.id);
      return;
    case Happened::Move: {
      float before = Spread();
      if (auto* touch = FindTouch(event.id)) {
        touch->delta += event.at - touch->position;
        touch->position = event.at;
      }
      // Two fingers going from 100 apart to 130 add 30; the moves of a frame add up.
      if (before > 0) s.pinch += Spread() - before;
      if (!s.blocked) s.pointers.Move(event.id, event.at);
      return;
    }
    case Happened::Up:
      // Not held back by a block: a widget pressed before it still gets its release.
      if (auto* touch = FindTouch(event.id)) {
        touch->position = event.at;
        touch->ended = true;
        s.pointers.Up(event.id, event.at);
      }
      return;
    case Happened::Wheel:
      // Over a widget the wheel is the widget's: the camera keeps its distance.
      if (!s.blocked && !s.pointers.Scroll(event.at, event.amount)) s.wheel += event.amount;
      return;
    case Happened::Key:
      return KeyDown(event);
    case Happened::KeyUp:
      return;
    case Happened::Text:
      s.composing = false;
      if (auto* field = InputField::Focused()) field->TypeText(event.text);
      return;
    case Happened::Compose:
      s.composing = !event.text.empty();
      if (auto* field = InputField::Focused()) field->ShowComposition(event.text);
      return;
  }
}

}  // namespace

void Input::Handle(const SDL_Event& e) {
  auto& queue = S().queue;
  switch (e.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // SDL also makes mouse events out of touches; taken as well, a finger would press twice.
      if (e.button.which != SDL_TOUCH_MOUSEID && e.button.button == SDL_BUTTON_LEFT)
        queue.push_back({e.type == SDL_MOUSEBUTTONDOWN ? Happened::Down : Happened::Up, 0,
                         FromWindow(float(e.button.x), float(e.button.y))});
      break;
    case SDL_MOUSEMOTION:
      if (e.motion.which != SDL_TOUCH_MOUSEID)
        queue.push_back({Happened::Move, 0, FromWindow(float(e.motion.x), float(e.motion.y))});
      break;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      queue.push_back({Happened::Wheel,
                       0,
                       FromWindow(float(x), float(y)),
                       {e.wheel.preciseX, e.wheel.preciseY}});
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      glm::vec2 pixels = glm::vec2(e.tfinger.x, e.tfinger.y) * glm::vec2(Gpu::Size());
      auto kind = e.type == SDL_FINGERDOWN ? Happened::Down
                  : e.type == SDL_FINGERUP ? Happened::Up
                                           : Happened::Move;
      // The number is asked for before the finger is forgotten, or its Up could come under another
      // one.
      queue.push_back({kind, FingerNumber(e.tfinger.fingerId), Screen::FromPixels(pixels)});
      if (e.type == SDL_FINGERUP) S().fingers.erase(e.tfinger.fingerId);
      break;
    }
    case SDL_KEYDOWN:
      queue.push_back({Happened::Key, e.key.keysym.sym, {}, {}, e.key.keysym.mod});
      break;
    case SDL_KEYUP:
      queue.push_back({Happened::KeyUp, e.key.keysym.sym});
      break;
    case SDL_TEXTINPUT:
      queue.push_back({Happened::Text, 0, {}, {}, 0, e.text.text});
      break;
    case SDL_TEXTEDITING:
      queue.push_back({Happened::Compose, 0, {}, {}, 0, e.edit.text});
      break;
    case SDL_TEXTEDITING_EXT:  // a long one
      queue.push_back({Happened::Compose, 0, {}, {}, 0, e.editExt.text});
      // The long text belongs to the receiver, and the queue has its own copy by now.
      SDL_free(e.editExt.text);
      break;
    default:
      break;
  }
}

void Input::Update() {
  auto& s = S();
  std::erase_if(s.touches, [](auto& touch) { return touch.ended; });
  for (auto& touch : s.touches) touch.began = false, touch.delta = {0, 0};
  s.pressed.clear();
  s.wheel = {0, 0};
  s.pinch = 0;
  s.back = false;
  // Taken out first: what widgets add while they are told, such as a press by PressObject, waits
  // for the next Update.
  auto queue = std::move(s.queue);
  s.queue.clear();
  for (auto event = queue.begin(); event != queue.end(); ++event) {
    if (event->kind == Happened::Key && s.composing && InputField::Focused()) {
      // A key that ends a composition is told before the letters that come of it. Without letters
      // it was meant for the input method.
      auto text =
          std::find_if(event, queue.end(), [](auto& e) { return e.kind == Happened::Text; });
      if (text == queue.end()) continue;
      // Key, Compose, Text becomes Text, Key, Compose: the text runs now and ends the composition,
      // so the key comes next and passes the test above. The iterators stay good, as the local
      // queue keeps its size.
      std::rotate(event, text, text + 1);
    }
    Run(*event);
  }
  if (!s.blocked) s.pointers.Rest();
}

void Input::Reset() { S() = State(); }

const std::vector<Input::Touch>& Input::Touches() { return S().touches; }
float Input::Pinch() { return S().pinch; }
glm::vec2 Input::Wheel() { return S().wheel; }
bool Input::TakeBack() { return std::exchange(S().back, false); }
bool Input::KeyPressed(int key) { return S().pressed.contains(key); }
// Two that block need two that let go; a false too many leaves the count at 0.
void Input::Block(bool block) { S().blocked = std::max(0, S().blocked + (block ? 1 : -1)); }

void Input::PointerDown(glm::vec2 at, int id) { S().queue.push_back({Happened::Down, id, at}); }
void Input::PointerMove(glm::vec2 at, int id) { S().queue.push_back({Happened::Move, id, at}); }
void Input::PointerUp(glm::vec2 at, int id) { S().queue.push_back({Happened::Up, id, at}); }
void Input::Key(int key) {
  S().queue.push_back({Happened::Key, key});
  S().queue.push_back({Happened::KeyUp, key});
}
void Input::Type(std::string_view text) {
  S().queue.push_back({Happened::Text, 0, {}, {}, 0, std::string(text)});
}
void Input::Scroll(glm::vec2 amount, glm::vec2 at) {
  S().queue.push_back({Happened::Wheel, 0, at, amount});
}

}  // namespace engine
