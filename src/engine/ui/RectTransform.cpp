/*
 * Turns anchors, pivot and offsets into a local position and a size, and answers questions about
 * them in local or screen space. Place does the sums for one object, and Settle runs it from the
 * topmost rect down to this one. WorldCorners, ToLocal and ToScreen settle first, so the matrices
 * they read match the fields as they are now. Place also takes over a position that was set on the
 * object directly, which it notices by comparing with what it wrote last.
 */
#include "engine/ui/RectTransform.h"

#include <typeinfo>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/draw/Graphic.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(RectTransform, Component) {
  BIND_FIELDS(anchorMin, anchorMax, pivot, anchoredPosition, anchoredZ, sizeDelta)
}

// The class is final, so comparing the exact type is enough to find it.
RectTransform* RectTransform::Of(const GameObject* object) {
  if (!object) return nullptr;
  for (auto* component : object->Components())
    if (typeid(*component) == typeid(RectTransform)) return static_cast<RectTransform*>(component);
  return nullptr;
}

RectTransform* RectTransform::Create(std::string name, GameObject* parent, bool active) {
  auto* rect = GameObject::Create(std::move(name), parent, active)->Add<RectTransform>();
  rect->Fill();
  return rect;
}

RectTransform* RectTransform::Parent() const { return Of(object->Parent()); }

void RectTransform::Fill() {
  anchorMin = {0, 0}, anchorMax = {1, 1};
  anchoredPosition = sizeDelta = {0, 0};
}

void RectTransform::SetOffsetMin(glm::vec2 value) {
  // The other corner is read first, since both writes below change it. With pivot 0.5, size 100
  // and position 0 it is at 50; a new minimum of -30 gives size 80 and position 10, and 10 + 40 is
  // 50 again.
  glm::vec2 max = OffsetMax();
  sizeDelta = max - value;
  anchoredPosition = value + sizeDelta * pivot;
}

void RectTransform::SetOffsetMax(glm::vec2 value) {
  glm::vec2 min = OffsetMin();
  sizeDelta = value - min;
  anchoredPosition = min + sizeDelta * pivot;
}

void RectTransform::SetSize(glm::vec2 size) {
  auto* parent = Parent();
  glm::vec2 room = parent ? parent->Size() : Screen::Size();
  // With anchors from 0 to 1 in a room of 720, a size of 500 needs a sizeDelta of -220.
  sizeDelta = size - (anchorMax - anchorMin) * room;
}
void RectTransform::SetHeight(float height) { SetSize({Size().x, height}); }

glm::vec2 RectTransform::Place(const RectTransform* parent, glm::vec2 parentSize) {
  glm::vec2 parentPivot = parent ? parent->pivot : glm::vec2(0);
  glm::vec2 span = (anchorMax - anchorMin) * parentSize;
  // Where the pivot lies, seen from the parent's pivot, while anchoredPosition is 0. A parent 200
  // wide with its pivot in the middle, anchors 0 to 1 and an own pivot of 0 give -100.
  glm::vec2 held = (anchorMin - parentPivot) * parentSize + pivot * span;
  if (parent) held += parent->contentShift;
  // The object was moved from outside and the field was not, so the field follows. When both have
  // changed, the field wins.
  if (object->LocalPosition() != placed_ && anchoredPosition == placedAnchored_) {
    anchoredPosition = glm::vec2(object->LocalPosition()) - held;
    anchoredZ = object->LocalPosition().z;
  }
  glm::vec3 place(held + anchoredPosition, anchoredZ);
  if (place != object->LocalPosition()) object->SetLocalPosition(place);
  placed_ = place;
  placedAnchored_ = anchoredPosition;
  return span + sizeDelta;
}

glm::vec2 RectTransform::Settle() const {
  auto* parent = Parent();
  // The parent comes first, for its size and place go into this one's. The climb ends at the first
  // object whose parent has no RectTransform.
  glm::vec2 room = parent ? parent->Settle() : Screen::Size();
  return const_cast<RectTransform*>(this)->Place(parent, room);
}

glm::vec2 RectTransform::WantedSize() {
  for (int axis = 0; axis < 2; ++axis)
    if (sizeDelta[axis] != laid_[axis]) {
      laid_[axis] = sizeDelta[axis];
      wanted_[axis] = sizeDelta[axis] > 0 ? sizeDelta[axis] : -1;
    }
  return wanted_;
}

glm::vec2 RectTransform::Size() const {
  // The parent's size would be multiplied by 0 here, so the climb can stop.
  if (anchorMin == anchorMax) return sizeDelta;
  auto* parent = Parent();
  return (anchorMax - anchorMin) * (parent ? parent->Size() : Screen::Size()) + sizeDelta;
}

Rect RectTransform::GetRect() const {
  glm::vec2 size = Size();
  return Rect::FromSize(-pivot * size, size);
}

void RectTransform::WorldCorners(glm::vec3 corners[4]) const {
  glm::vec2 size = Settle();
  glm::vec2 min = -pivot * size, max = min + size;
  const glm::mat4& matrix = object->WorldMatrix();
  const glm::vec2 local[4] = {min, {min.x, max.y}, max, {max.x, min.y}};
  for (int i = 0; i < 4; ++i) corners[i] = glm::vec3(matrix * glm::vec4(local[i], 0, 1));
}

Rect RectTransform::WorldRect() const {
  glm::vec3 corners[4];
  WorldCorners(corners);
  Rect box{glm::vec2(corners[0]), glm::vec2(corners[0])};
  for (auto& corner : corners) {
    box.min = glm::min(box.min, glm::vec2(corner));
    box.max = glm::max(box.max, glm::vec2(corner));
  }
  return box;
}

glm::vec2 RectTransform::ToLocal(glm::vec2 screen) const {
  Settle();
  // Only the plane matters: a flattened object (scale 0) has no inside.
  const glm::mat4& m = object->WorldMatrix();
  glm::mat2 plane{glm::vec2(m[0]), glm::vec2(m[1])};
  // The plane cannot be inverted, so the answer is a point far outside of ordinary rectangles, and
  // Contains says false.
  if (std::abs(glm::determinant(plane)) < 1e-9f) return glm::vec2(1e9f);
  return glm::inverse(plane) * (screen - glm::vec2(m[3]));
}

glm::vec2 RectTransform::ToScreen(glm::vec2 local) const {
  Settle();
  return glm::vec2(object->WorldMatrix() * glm::vec4(local, 0, 1));
}

const RectTransform::Parts& RectTransform::GetParts() const {
  auto& all = object->Components();
  // Drawing and input ask often, so the lookups are repeated only when the count or the last
  // component has changed.
  if (all.size() != partCount_ || all.back() != lastPart_) {
    partCount_ = all.size();
    lastPart_ = all.back();
    parts_ = {
        object->Get<Graphic>(),          object->Get<CanvasGroup>(), object->Get<Mask>(),
        object->Get<Canvas>(),           object->Get<LayoutGroup>(), object->Get<LayoutElement>(),
        object->Get<ContentSizeFitter>()};
  }
  return parts_;
}

}  // namespace engine
