#pragma once

#include <map>

#include "engine/ui/PointerEvent.h"

namespace engine {

// Tells widgets what pointers do to them.
class Pointers {
 public:
  void Down(int id, glm::vec2 at);
  void Move(int id, glm::vec2 at);
  void Up(int id, glm::vec2 at);
  // Each frame: what opens over a held widget takes the pointer from it.
  void Rest();
  // True when something below the pointer took it.
  bool Scroll(glm::vec2 at, glm::vec2 amount);
  void Clear() { pointers_.clear(); }
  bool OverUi(int id) const;

 private:
  struct State {
    PointerEvent event;
    Ref<GameObject> hovered, pressed, dragged;
    bool overUi = false;
  };
  void Hover(State& state, GameObject* over);

  std::map<int, State> pointers_;
};

}  // namespace engine
