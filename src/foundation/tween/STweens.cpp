/*
 * Applies tweened values to objects and registers the tween classes for use in templates.
 * STweenBase runs the clock and calls UpdateValue at each running tick, on Restore, and at the
 * start for classes that set startsAtOnce; the functions here write that value to the component or
 * transform. Where the component they need isn't there, nothing is written. The single-axis
 * versions read the current vector and change one part, so tweens of different axes can run on one
 * object together.
 */
#include "foundation/tween/STweens.h"

#include "engine/math/Rotation.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/ui.h"
#include "foundation/core/Debug.h"

void STweenGroup::Begin() {
  // Walks a copy, so a tween that changes the list while it starts doesn't disturb the loop. Empty
  // references are skipped.
  for (auto& tween : std::vector(stweens))
    if (tween) tween->Begin();
}
void STweenGroup::Restore() {
  for (auto& tween : std::vector(stweens))
    if (tween) tween->Restore();
}

namespace {

// One axis of the place in the parent, or from the anchors.
void MoveAxis(GameObject* object, int axis, float value) {
  // A rectangle is placed from its anchors, so it takes precedence over the plain local position.
  if (auto* rect = RectTransform::Of(object)) {
    glm::vec3 position = rect->AnchoredPosition3D();
    position[axis] = value;
    rect->SetAnchoredPosition3D(position);
  } else {
    glm::vec3 position = object->LocalPosition();
    position[axis] = value;
    object->SetLocalPosition(position);
  }
}

void ScaleAxis(GameObject* object, int axis, float value) {
  glm::vec3 scale = object->LocalScale();
  scale[axis] = value;
  object->SetLocalScale(scale);
}

// Logs at each call without a rectangle, which for a running tween means every tick; the callers
// then skip the write.
RectTransform* NeedRect(GameObject* object) {
  auto* rect = RectTransform::Of(object);
  if (!rect) Debug::LogError("STWeenSizeX must with RectTransform component");
  return rect;
}

}  // namespace

// A group on the object wins over its graphic. The graphic's rendererAlpha is written rather than
// its color, so this and STweenColor don't overwrite each other.
void STweenAlpha::UpdateValue(const float& value) {
  if (auto* group = object->Get<CanvasGroup>())
    group->alpha = value;
  else if (auto* graphic = object->Get<Graphic>())
    graphic->rendererAlpha = value;
}

// Replaces the whole color, alpha included.
void STweenColor::UpdateValue(const Color& value) {
  if (auto* graphic = object->Get<Graphic>())
    graphic->color = value;
  else if (auto* sprite = object->Get<SpriteRenderer>())
    sprite->color = value;
}

void STweenOffSetMin::UpdateValue(const float& value) {
  if (auto* rect = RectTransform::Of(object)) rect->SetOffsetMin({rect->OffsetMin().x, value});
}

void STweenPosition::UpdateValue(const glm::vec3& value) {
  if (auto* rect = RectTransform::Of(object))
    rect->SetAnchoredPosition3D(value);
  else
    object->SetLocalPosition(value);
}
void STweenPositionX::UpdateValue(const float& value) { MoveAxis(object, 0, value); }
void STweenPositionY::UpdateValue(const float& value) { MoveAxis(object, 1, value); }
void STweenPositionZ::UpdateValue(const float& value) { MoveAxis(object, 2, value); }

// The angles are interpolated before they become a rotation. That is why 0 to 360 turns all the
// way round, though both ends are the same rotation.
void STweenRotate::UpdateValue(const glm::vec3& value) { object->SetLocalRotation(Euler(value)); }

void STweenScale::UpdateValue(const glm::vec3& value) { object->SetLocalScale(value); }
void STweenScaleX::UpdateValue(const float& value) { ScaleAxis(object, 0, value); }
void STweenScaleY::UpdateValue(const float& value) { ScaleAxis(object, 1, value); }

void STweenSize::UpdateValue(const glm::vec2& value) {
  if (auto* rect = NeedRect(object)) rect->sizeDelta = value;
}
void STweenSizeX::UpdateValue(const float& value) {
  if (auto* rect = NeedRect(object)) rect->sizeDelta.x = value;
}
void STweenSizeY::UpdateValue(const float& value) {
  if (auto* rect = NeedRect(object)) rect->sizeDelta.y = value;
}

void STweenSlide::UpdateValue(const float& value) {
  if (auto* slider = object->Get<Slider>()) slider->value = value;
}

// Lists the fields of STweenBase once for all its concrete classes, so a new field for templates
// has to be added here. Begin is overloaded, and the cast picks the one without arguments as the
// handler. startsAtOnce isn't bound: the constructors decide it.
#define TWEEN_CLASS(Type)                                                                         \
  UI_CLASS(Type, STween) {                                                                        \
    BIND_FIELDS(loopType, loopCount, duration, delay, start, end, easingType, restoreBeforeStart, \
                unscaledTime, playOnStart, inActiveOnComplete, useCurve, animCurve,               \
                onCompleteEvent, beginWith)                                                       \
    ui.AddHandler("Begin", static_cast<void (Type::*)()>(&Type::Begin));                          \
  }

// Has nothing to bind, but the classes below name it as their parent.
UI_CLASS(STween, Component) {}
UI_CLASS(STweenGroup, STween) {
  BIND_FIELDS(stweens)
  BIND_HANDLERS(Begin)
}
// A new concrete tween needs its own line here to get these bindings.
TWEEN_CLASS(STweenAlpha)
TWEEN_CLASS(STweenColor)
TWEEN_CLASS(STweenOffSetMin)
TWEEN_CLASS(STweenPosition)
TWEEN_CLASS(STweenPositionX)
TWEEN_CLASS(STweenPositionY)
TWEEN_CLASS(STweenPositionZ)
TWEEN_CLASS(STweenRotate)
TWEEN_CLASS(STweenScale)
TWEEN_CLASS(STweenScaleX)
TWEEN_CLASS(STweenScaleY)
TWEEN_CLASS(STweenSize)
TWEEN_CLASS(STweenSizeX)
TWEEN_CLASS(STweenSizeY)
TWEEN_CLASS(STweenSlide)
