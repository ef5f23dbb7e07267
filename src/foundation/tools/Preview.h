#pragma once

#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/template/Prefab.h"

namespace engine {
class Animator;
class Canvas;
class RectTransform;
}  // namespace engine

// Small components for looking at figures and trying layouts while making the game. No screen of
// the game has them.

// A button for each clip, in three columns; a press plays it.
class HeroPreviewUI : public Component {
 public:
  Ref<Animator> previewAnim;
  Prefab prefabButton;
  std::string replaceName;  // left out of the labels
  std::vector<std::string> line1_anims, line2_anims, line3_anims;

  void Start() override;
};

// Turns round the middle of the scene with the pointer; the right button looks closer.
class CameraRotate : public Component {
 public:
  Ref<GameObject> cam;  // its own object when it is empty
  glm::vec2 rotationVelocity{0};
  int zoom = 22, normal = 40;  // degrees seen
  float smooth = 5;
  glm::vec3 pivot{0, 1, 0};
  bool clickingButton = false;  // the pointer is busy elsewhere
  bool isZoomed = false;

  void Start() override;
  void Tick() override;

 private:
  bool wasPressed = false;  // the right button
};

// Moves a part of the interface along with the pointer.
class Drag : public Component, public DragHandler {
 public:
  Ref<RectTransform> targetTransform;
  Ref<Canvas> canvas;  // without one it stays

  void OnDrag(const PointerEvent& event) override;
};

class DragBone : public Drag {
 public:
  bool isCollision = false;

  void Init(Canvas* on) { canvas = on; }
};
