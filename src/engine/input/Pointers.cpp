/*
 * Makes enter, exit, press, click and drag calls out of bare pointer positions. A pointer's id
 * leads to its State, which Down fills, Move may turn from a press into a drag, and Up settles.
 * The receiver is the nearest object with a running handler, at or above what PickAt hits. Since a
 * widget may destroy objects while it is told, Tell holds the components as Refs and tests each
 * one before its call.
 */
#include "engine/input/Pointers.h"

#include "engine/app/Log.h"
#include "engine/input/Pick.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/InputField.h"

namespace engine {

namespace {

constexpr float kDragDistance = 12;

template <class Handler>
GameObject* HandlerAbove(GameObject* object) {
  for (; object; object = object->Parent())
    for (auto* component : object->Components())
      if (component->Running() && dynamic_cast<Handler*>(component)) return object;
  return nullptr;
}

// Each handler of the object, whatever the ones before did to it.
template <class Handler, class F>
void Tell(const Ref<GameObject>& object, F call) {
  if (!object) return;
  std::vector<Ref<Component>> components;
  for (auto* component : object->Components())
    if (dynamic_cast<Handler*>(component)) components.emplace_back(component);
  for (auto& component : components) {
    if (!component) continue;
    // Noted beforehand, as the object may be gone when the error is logged.
    std::string place = component->object->Path();
    try {
      call(*dynamic_cast<Handler*>(component.get()));
    } catch (const std::exception& error) {
      LogError("input on %s failed: %s", place.c_str(), error.what());
    }
  }
}

}  // namespace

void Pointers::Hover(State& state, GameObject* over) {
  auto* target = HandlerAbove<PointerHandler>(over);
  // The target is the handler's object, so going from a button's label to its edge is no exit.
  if (state.hovered == target) return;
  auto old = std::exchange(state.hovered, Ref<GameObject>(target));
  Tell<PointerHandler>(old, [&](auto& handler) { handler.OnPointerExit(state.event); });
  Tell<PointerHandler>(state.hovered, [&](auto& handler) { handler.OnPointerEnter(state.event); });
}

void Pointers::Down(int id, glm::vec2 at) {
  State& state = pointers_[id];
  auto* hit = PickAt(at);
  // True for a graphic without a handler too, so a bare panel also counts as UI.
  state.overUi = hit != nullptr;
  state.event = {id, at, {0, 0}, at, false, true, hit};
  if (auto* field = InputField::Focused())
    if (HandlerAbove<PointerHandler>(hit) != field->object) field->Unfocus();
  Hover(state, hit);
  state.pressed = HandlerAbove<PointerHandler>(hit);
  state.dragged = nullptr;
  Tell<PointerHandler>(state.pressed, [&](auto& handler) { handler.OnPointerDown(state.event); });
}

void Pointers::Move(int id, glm::vec2 at) {
  State& state = pointers_[id];
  state.event.delta = at - state.event.position;
  state.event.position = at;
  bool isDown = state.event.clickable || state.event.dragging || state.pressed;
  if (!state.event.dragging) Hover(state, PickAt(at));
  if (!isDown) return;
  glm::vec2 way = at - state.event.pressPosition;
  // A move to (9, 7) from the press is 11.4 long and no drag yet, (9, 9) is 12.7. If no handler
  // wants it, the next move asks again.
  if (!state.event.dragging && glm::length(way) > kDragDistance) {
    GameObject* target = HandlerAbove<DragHandler>(state.event.pressed.get());
    while (target) {
      bool wanted = false;
      // A handler can refuse because of the direction, and then the next one above is asked.
      Tell<DragHandler>(target, [&](auto& handler) { wanted |= handler.WantsDrag(way); });
      if (wanted) break;
      target = HandlerAbove<DragHandler>(target->Parent());
    }
    if (target) {
      state.event.dragging = true;
      state.dragged = target;
      if (state.pressed != target) {  // the press was the start of the drag, no click
        state.event.clickable = false;
        auto pressed = std::exchange(state.pressed, nullptr);
        Hover(state, nullptr);
        Tell<PointerHandler>(pressed, [&](auto& handler) { handler.OnPointerUp(state.event); });
      }
      Tell<DragHandler>(state.dragged, [&](auto& handler) { handler.OnBeginDrag(state.event); });
    }
  }
  if (state.event.dragging)
    Tell<DragHandler>(state.dragged, [&](auto& handler) { handler.OnDrag(state.event); });
}

void Pointers::Rest() {
  // Widgets can move under a pointer that rests; during a drag the hover stays as it was.
  for (auto& [id, state] : pointers_)
    if (state.pressed && !state.event.dragging) Hover(state, PickAt(state.event.position));
}

void Pointers::Up(int id, glm::vec2 at) {
  State& state = pointers_[id];
  state.event.position = at;
  auto pressed = std::exchange(state.pressed, nullptr);
  auto dragged = std::exchange(state.dragged, nullptr);
  // Decided before anyone is told, since OnPointerUp may hide or move the object.
  bool clicks =
      state.event.clickable && pressed && HandlerAbove<PointerHandler>(PickAt(at)) == pressed.get();
  Tell<PointerHandler>(pressed, [&](auto& handler) { handler.OnPointerUp(state.event); });
  if (clicks)
    Tell<PointerHandler>(pressed, [&](auto& handler) { handler.OnPointerClick(state.event); });
  Tell<DragHandler>(dragged, [&](auto& handler) { handler.OnEndDrag(state.event); });
  // Cleared last, so that the handlers above still see whether it was a drag.
  state.event.dragging = state.event.clickable = false;
  state.event.pressed = nullptr;
  state.overUi = false;
}

bool Pointers::Scroll(glm::vec2 at, glm::vec2 amount) {
  auto* hit = PickAt(at);
  for (auto* target = HandlerAbove<DragHandler>(hit); target;
       target = HandlerAbove<DragHandler>(target->Parent())) {
    bool moved = false;
    Tell<DragHandler>(target, [&](auto& handler) { moved |= handler.OnScroll(amount); });
    // The first that moved keeps the wheel; one that didn't leaves it to the next above.
    if (moved) break;
  }
  // True even if nothing moved, so Input doesn't count the wheel as meant for the game.
  return hit != nullptr;
}

bool Pointers::OverUi(int id) const {
  auto found = pointers_.find(id);
  return found != pointers_.end() && found->second.overUi;
}

}  // namespace engine
