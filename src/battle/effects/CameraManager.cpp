/*
 * Shakes a camera around its resting place. SetCameraObj has to come first, because it records
 * that place and Shake does nothing without a camera.
 */
#include "battle/effects/CameraManager.h"

#include <glm/gtc/constants.hpp>

#include "battle/Battle.h"
#include "battle/BattleMap.h"

void CameraManager::SetCameraObj(GameObject* camera, float multiple) {
  StopRoutine(shake);
  // The old camera is put back before it is let go, or it would keep its last offset.
  if (isShaking && cameraTransform) cameraTransform->SetLocalPosition(originPos);
  isShaking = false;
  shakeMultiple = multiple;
  cameraTransform = camera;
  if (camera) originPos = camera->LocalPosition();
}

void CameraManager::Shake(float amount, float duration) {
  // A weaker or equal shake doesn't interrupt one that is running; a stronger one replaces it.
  if (!cameraTransform || (isShaking && priorAmount >= amount)) return;
  StopRoutine(shake);
  cameraTransform->SetLocalPosition(originPos);
  priorAmount = amount;
  shake = StartRoutine(PlayShake(amount * 1.5f, duration));
}

Routine CameraManager::PlayShake(float strength, float duration) {
  isShaking = true;
  const auto paused = [] {
    const auto* game = Battle::Now();
    return game && game->isPause;
  };
  for (float timer = 0; timer <= duration && cameraTransform; timer += Clock::delta) {
    const float angle = Random::Range(0.0f, 2 * glm::pi<float>());
    // The square root spreads the points evenly over the disc; a plain random radius would crowd
    // them at the centre.
    const float radius = std::sqrt(Random::Value()) * strength * shakeMultiple;
    cameraTransform->SetLocalPosition(
        originPos + glm::vec3(std::cos(angle) * radius, std::sin(angle) * radius, 0));
    co_await NextFrame();
    co_await WaitWhile(paused);
  }
  if (cameraTransform) cameraTransform->SetLocalPosition(originPos);
  isShaking = false;
}
