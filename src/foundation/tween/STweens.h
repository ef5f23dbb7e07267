#pragma once

#include "foundation/tween/STweenBase.h"

namespace engine {
class RectTransform;
class Slider;
}  // namespace engine

// The opacity of a CanvasGroup, or of the picture or text on the object.
class STweenAlpha : public STweenBase<float> {
 public:
  STweenAlpha() { startsAtOnce = true; }
  void UpdateValue(const float& value) override;
  void SetValue(float value) { UpdateValue(value); }
};

class STweenColor : public STweenBase<Color> {
 public:
  STweenColor() { startsAtOnce = true; }
  void UpdateValue(const Color& value) override;
  void SetValue(Color value) { UpdateValue(value); }
};

// The lower edge of a rectangle.
class STweenOffSetMin : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;

 protected:
  float ScaledDelta() const override { return Clock::smoothDelta; }
};

// Positions: of a rectangle from its anchors, of anything else in its parent.
class STweenPosition : public STweenBase<glm::vec3> {
 public:
  void UpdateValue(const glm::vec3& value) override;
};
class STweenPositionX : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;

 protected:
  float ScaledDelta() const override { return Clock::smoothDelta; }
};
class STweenPositionY : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};
class STweenPositionZ : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};

// Degrees about each axis: from 0 to 360 is a full turn.
class STweenRotate : public STweenBase<glm::vec3> {
 public:
  STweenRotate() { startsAtOnce = true; }
  void UpdateValue(const glm::vec3& value) override;
};

class STweenScale : public STweenBase<glm::vec3> {
 public:
  void UpdateValue(const glm::vec3& value) override;
  void Swap() { std::swap(start, end); }
};
class STweenScaleX : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};
class STweenScaleY : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};

// The size of a rectangle.
class STweenSize : public STweenBase<glm::vec2> {
 public:
  void UpdateValue(const glm::vec2& value) override;
};
class STweenSizeX : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};
class STweenSizeY : public STweenBase<float> {
 public:
  void UpdateValue(const float& value) override;
};

class STweenSlide : public STweenBase<float> {
 public:
  STweenSlide() { startsAtOnce = true; }
  void UpdateValue(const float& value) override;
  void SetValue(float value) { UpdateValue(value); }
};
