#pragma once

#include "engine/ui/RawImage.h"

namespace engine {

class Camera;

// Shows models from the front inside the interface: each view has a small stage of its own out of
// the world's sight, a camera before it and a texture as sharp as the screen. Nothing is drawn
// while nobody sees it.
class ModelView : public RawImage {
 public:
  float viewHeight = 4.4f;  // of what is seen, in the world's units
  float lift = 0;           // raises the camera over the stage's ground
  float tilt = 8;           // degrees that it looks down
  float interval = 0;       // seconds between two pictures, for lists with many views

  // Put models here: what has no rotation faces the viewer. It turns, hides and goes with the view.
  GameObject* Stage();
  void Clear();  // an empty stage
  void Turn(float degrees);

  void OnDisable() override;
  void OnEnable() override;
  void OnDestroy() override;
  void LateTick() override;
  void Paint(Painter& painter) override;

 protected:
  virtual void Aim(Camera& camera);

  Ref<GameObject> root_, stage_;
  Ref<Camera> camera_;

 private:
  int64_t painted_ = -1;
  double next_ = 0;
};

}  // namespace engine
