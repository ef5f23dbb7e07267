#pragma once

#include <optional>
#include <vector>

#include "engine/engine.h"
#include "engine/json/Enum.h"

namespace engine {
class Camera;
}
class Character;

ENUM(FollowType, int, Immediately, Smooth)
ENUM(FollowPosition, int, TOP, CENTER)

// Keeps its object at an offset from the hero: the battle's cameras and the light at the hero.
class HeroFollower : public Component {
 public:
  static constexpr float DefaultPOV = 32, DefaultRotateX = 48, DefaultRotateY = 18;  // degrees
  static constexpr float ZoomSpeedTouch = 0.1f, ZoomSpeedMouse = 2;
  static inline std::vector<HeroFollower*> followers;

  // A camera that goes with the hero. `pitch` is what it looks down by; at `yaw` 0 it looks
  // straight along the stages' way, and at a place `ahead` of him. Its rig keeps the
  // measures that tabs and zoom work with.
  static GameObject* MakeCamera(const char* name, GameObject* parent, float distance, float pitch,
                                float yaw = 0, float ahead = 1.5f);

  static inline Event<> Zoomed;  // by the player

  // Of all followers.
  static void Init();  // to the hero at once, except in a duel
  static void ForcedMove(const glm::vec3& position);
  static void OnOff(bool on);  // their cameras
  static void SetPositionAll(FollowPosition pos);
  static void FlyIn();  // to the hero, over the land that lies before him

  void FitToHero();
  void ForcedMoveTo(const glm::vec3& position);
  void OnOffCamera(bool on);
  void SetPosition(FollowPosition pos);  // TOP: room for an open tab below
  void SetOffset(const glm::vec3& value) { offset = value; }
  void SetCameraFollowerType(float characterSpeed);  // keeps up with a hero that runs
  void SetPvpCameraSetting(float speed) { maxSmoothSpeed = speed; }
  void SetPvpCameraSetting(float speed, const glm::quat& rotation, const glm::vec3& position);
  void InitFov();
  void ZoomCamera(float offset, float speed);

  void Awake() override;
  void Start() override;
  void Tick() override;
  void LateTick() override;
  void OnDestroy() override;

  FollowType type = FollowType::Immediately;
  glm::vec3 offset{0};
  std::optional<glm::vec3> middle;  // of a place that is fought for: kept in view, too
  float maxSmoothSpeed = 2;
  std::vector<Ref<Camera>> cams;
  float contentMaxZoom = 45;
  glm::quat targetRotation{1, 0, 0, 0};
  FollowPosition fPos = FollowPosition::CENTER;

 private:
  Character* hero() const;
  glm::vec3 Goal(const Character& followed);
  void Tilt(float more);
  glm::vec3 Flight() const;

  glm::vec3 velocity{0};
  float rootCameraMagnitute = 0;
  float back_ = 0;     // how far it draws back for a boss, from 0 to 1
  glm::vec3 lean_{0};  // toward it
  float flight_ = 0;   // what is left of the way to the hero, from 1 to 0
};
