#pragma once

#include "foundation/core/GameObjectSingleton.h"

// Shakes the battle's camera when heavy hits land.
class CameraManager : public GameObjectSingleton<CameraManager> {
 public:
  void SetCameraObj(GameObject* camera, float multiple);  // when a map starts
  void Shake(float amount, float duration);               // a weaker one doesn't interrupt

 private:
  Routine PlayShake(float strength, float duration);

  float priorAmount = 0;
  bool isShaking = false;
  Ref<GameObject> cameraTransform;
  glm::vec3 originPos{0};  // within the camera's parent
  float shakeMultiple = 1;
  RoutineHandle shake;
};
