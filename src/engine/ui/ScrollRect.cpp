/*
 * Scrolls a content behind a window by changing its anchoredPosition. Drags and the wheel move it
 * at once; LateTick does what takes time, which is the way back from past an end and the run after
 * a drag, and then updates the thumb and reports changes. Excess is the measure they share: added
 * to the position, it puts the content back within its bounds. Bounds are measured anew each time,
 * so a content that changes its size needs no notice.
 */
#include "engine/ui/ScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Clock.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(ScrollRect, Component) {
  BIND_FIELDS(horizontal, vertical, elastic, elasticity, inertia, deceleration, wheelStep, viewport,
              content, thumb, onValueChanged)
}

namespace {

// The content's box as its window sees it.
Rect Inside(const RectTransform* window, const RectTransform* content) {
  glm::vec3 corners[4];
  content->WorldCorners(corners);
  // Starts inside out, so that the first corner sets both ends. Going through screen units takes
  // in the scale and turn of both rects.
  Rect box{glm::vec2(1e9f), glm::vec2(-1e9f)};
  for (auto& corner : corners) {
    glm::vec2 at = window->ToLocal(glm::vec2(corner));
    box.min = glm::min(box.min, at);
    box.max = glm::max(box.max, at);
  }
  return box;
}

}  // namespace

void ScrollRect::Awake() {
  if (!content)
    for (auto* child : object->Children())
      if (!content) content = RectTransform::Of(child);
}

RectTransform* ScrollRect::Viewport() const {
  return viewport ? viewport.get() : RectTransform::Of(object);
}

glm::vec2 ScrollRect::Excess() const {
  // A dialog that is only opening is still too small to measure in.
  if (!content || std::abs(Viewport()->object->WorldMatrix()[1][1]) < 0.05f) return {0, 0};
  Rect window = Viewport()->GetRect(), inside = Inside(Viewport(), content.get());
  glm::vec2 excess(0);
  // Above 0: it has to go right or up to be back.
  if (horizontal) {
    if (inside.min.x > window.min.x || inside.Width() <= window.Width())
      excess.x = window.min.x - inside.min.x;
    else if (inside.max.x < window.max.x)
      excess.x = window.max.x - inside.max.x;
  }
  if (vertical) {
    // Content that is no taller than the window is held at its top: a window from 0 to 100 and
    // content from 0 to 60 give 40. Taller content only has to leave no gap at either end.
    if (inside.max.y < window.max.y || inside.Height() <= window.Height())
      excess.y = window.max.y - inside.max.y;
    else if (inside.min.y > window.min.y)
      excess.y = window.min.y - inside.min.y;
  }
  return excess;
}

void ScrollRect::Move(glm::vec2 by) {
  if (!content) return;
  // A direction that is switched off counts as 0 and stays where it is.
  content->anchoredPosition += by * glm::vec2(horizontal, vertical);
}

glm::vec2 ScrollRect::NormalizedPosition() const {
  if (!content) return {0, 1};
  Rect window = Viewport()->GetRect(), inside = Inside(Viewport(), content.get());
  glm::vec2 hidden = inside.Size() - window.Size();
  // Where nothing is hidden the answer is left and top, as it is without content.
  return {hidden.x > 0 ? (window.min.x - inside.min.x) / hidden.x : 0,
          hidden.y > 0 ? (window.min.y - inside.min.y) / hidden.y : 1};
}

void ScrollRect::SetNormalizedPosition(glm::vec2 position) {
  if (!content) return;
  Rect window = Viewport()->GetRect(), inside = Inside(Viewport(), content.get());
  glm::vec2 hidden = glm::max(inside.Size() - window.Size(), 0.0f);
  // A window from 0 to 100 and content 300 high hide 200. Position 1 then wants the lower edge at
  // -200, which brings the top edge to 100.
  glm::vec2 wanted = window.min - position * hidden;
  for (int axis = 0; axis < 2; ++axis)
    if (hidden[axis] > 0) content->anchoredPosition[axis] += wanted[axis] - inside.min[axis];
  velocity_ = {0, 0};
}
void ScrollRect::SetVerticalNormalizedPosition(float position) {
  SetNormalizedPosition({NormalizedPosition().x, position});
}

void ScrollRect::Reveal(const RectTransform* child) {
  Rect window = Viewport()->GetRect(), inside = Inside(Viewport(), child);
  glm::vec2 by(0);
  for (int axis = 0; axis < 2; ++axis) {
    if (inside.max[axis] > window.max[axis]) by[axis] = window.max[axis] - inside.max[axis];
    // This counts the move chosen above, so for a child larger than the window the left or lower
    // end wins.
    if (inside.min[axis] + by[axis] < window.min[axis])
      by[axis] = window.min[axis] - inside.min[axis];
  }
  Move(by);
  velocity_ = {0, 0};
}

void ScrollRect::OnDisable() {
  // Left set, it would keep LateTick from bringing the content back after the object is enabled
  // again.
  dragging_ = false;
  velocity_ = {0, 0};
}

bool ScrollRect::WantsDrag(glm::vec2 way) const {
  if (!Running()) return false;
  return std::abs(way.x) > std::abs(way.y) ? horizontal : vertical;
}

void ScrollRect::OnBeginDrag(const PointerEvent&) {
  dragging_ = true;
  velocity_ = {0, 0};
}

void ScrollRect::OnDrag(const PointerEvent& event) {
  if (!dragging_ || !Running() || !content) return;
  // The pointer moves in screen units, the content in those of its window: at scale 2, a delta of
  // 10 moves it by 5. The lower limit keeps a flattened window from dividing by 0.
  glm::vec2 scale = glm::max(glm::abs(glm::vec2(Viewport()->object->WorldMatrix()[0][0],
                                                Viewport()->object->WorldMatrix()[1][1])),
                             0.01f);
  glm::vec2 by = event.delta / scale * glm::vec2(horizontal, vertical);
  glm::vec2 excess = Excess(), room = Viewport()->Size();
  for (int axis = 0; axis < 2; ++axis) {
    // Within the bounds, or on the way back to them, the content follows the pointer fully.
    if (excess[axis] == 0 || excess[axis] * by[axis] > 0) continue;
    if (!elastic)
      by[axis] = 0;
    else
      by[axis] *=
          std::max(0.0f, 1 - std::abs(excess[axis]) * 2 / std::max(room[axis], 1.0f)) * 0.6f;
  }
  Move(by);
  if (!elastic) Move(Excess());
  float time = std::max(Clock::unscaledDelta, 0.001f);
  // Blended, so that one uneven event does not decide the speed after letting go. At 0.02 seconds
  // the newest one counts 0.4.
  velocity_ = glm::mix(velocity_, by / time, std::min(1.0f, time * 20));
}

void ScrollRect::OnEndDrag(const PointerEvent&) { dragging_ = false; }

bool ScrollRect::OnScroll(glm::vec2 amount) {
  if (!Running() || !content) return false;
  glm::vec2 before = content->anchoredPosition;
  Move({amount.x * wheelStep, -amount.y * wheelStep});
  Move(Excess());
  velocity_ = {0, 0};
  // Compared after the bounds were applied, so a move that they undid does not count.
  return content->anchoredPosition != before;
}

void ScrollRect::LateTick() {
  if (!content) return;
  float time = Clock::unscaledDelta;
  if (!dragging_ && time > 0) {
    glm::vec2 excess = Excess();
    for (int axis = 0; axis < 2; ++axis) {
      if (!(axis ? vertical : horizontal)) continue;
      float& speed = velocity_[axis];
      if (std::abs(excess[axis]) > 0.01f) {
        speed = 0;
        // Takes the same share in the same time at any frame rate: with elasticity 0.1, a frame of
        // 0.02 seconds goes about 0.18 of the way. As this never quite arrives, the last half unit
        // is taken at once.
        float back = elastic ? 1 - std::exp(-time / std::max(elasticity, 0.001f)) : 1;
        content->anchoredPosition[axis] +=
            std::abs(excess[axis]) < 0.5f ? excess[axis] : excess[axis] * back;
      } else if (speed != 0) {
        speed = inertia ? speed * std::pow(deceleration, time) : 0;
        if (std::abs(speed) < 4) speed = 0;
        content->anchoredPosition[axis] += speed * time;
      }
    }
  }
  if (thumb && thumb->Parent()) {
    int axis = vertical ? 1 : 0;
    float all = Inside(Viewport(), content.get()).Size()[axis], seen = Viewport()->Size()[axis];
    float part = all > seen ? std::max(seen / all, 0.08f) : 1;
    // The thumb's start runs over what its own length leaves free. With 250 of 1000 seen its part
    // is 0.25, and at position 1 it reaches from 0.75 to 1.
    float at = std::clamp(NormalizedPosition()[axis], 0.0f, 1.0f) * (1 - part);
    thumb->anchorMin[axis] = at;
    thumb->anchorMax[axis] = at + part;
    thumb->object->SetActive(part < 1);
  }
  if (content->anchoredPosition != last_) {
    // last_ starts at 1e9, so the first pass only notes the position and reports nothing.
    bool first = last_.x > 1e8f;
    last_ = content->anchoredPosition;
    if (!first) onValueChanged(NormalizedPosition());
  }
}

}  // namespace engine
