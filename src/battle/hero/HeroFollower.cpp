/*
 * Keeps cameras and other objects at an offset from the player's hero. Each follower enters a
 * shared list in Awake and leaves it in OnDestroy, and the static functions pass their call on to
 * that list. Every late tick Goal finds the place, Flight adds what is left of an approach, and
 * the object goes there at once or smoothly. Zooming changes the view angle and saves it, and
 * InitFov brings the saved angle back to the cameras.
 */
#include "battle/hero/HeroFollower.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "engine/input/Input.h"
#include "engine/math/SmoothDamp.h"
#include "engine/render/Camera.h"
#include "foundation/settings/Preference.h"
#include "rules/MissionManager.h"

namespace {

constexpr float kLeastZoom = 15, kMostZoom = 40;
constexpr float kDrawnBack = 0.2f, kDrawnBackAboveTab = 0.55f;

// The running map, when it has a camera that stands still: nobody else reads the fingers there.
BattleMap* ZoomedMap() {
  const auto* game = Battle::Now();
  BattleMap* map = game ? game->Map() : nullptr;
  return map && map->cameraZoomTransform && map->mapCamera ? map : nullptr;
}

}  // namespace

GameObject* HeroFollower::MakeCamera(const char* name, GameObject* parent, float distance,
                                     float pitch, float yaw, float ahead) {
  auto* rig = GameObject::Create(name, parent);
  auto* follower = rig->Add<HeroFollower>();
  auto* view = GameObject::Create("Camera", rig);
  auto* camera = view->Add<Camera>();
  camera->farPlane = 220;
  // Must be set before SetPosition, which leaves the rig untilted when there is no camera.
  follower->cams = {camera};
  follower->type = FollowType::Smooth;
  follower->maxSmoothSpeed = 90;
  follower->SetPosition(FollowPosition::CENTER);
  follower->targetRotation = rig->Rotation();
  // Set after the rig was tilted, so that the view ends up at this pitch and yaw and the tilt
  // isn't added to it.
  view->SetRotation(glm::quat(glm::radians(glm::vec3(pitch, yaw, 0))));
  // Back along the line of sight by the distance, then forward over the ground, so the picture
  // centres on a place before the hero.
  follower->offset = view->Forward() * -distance +
                     glm::quat(glm::radians(glm::vec3(0, yaw, 0))) * glm::vec3(0, 0, ahead);
  return rig;
}

void HeroFollower::Awake() { followers.push_back(this); }
void HeroFollower::OnDestroy() { std::erase(followers, this); }
void HeroFollower::Start() { InitFov(); }

void HeroFollower::Init() {
  // A duel sets speed, rotation and offset through SetPvpCameraSetting, so nothing is reset there.
  if (Battle::Mode().isDuel) return;
  for (auto* follower : followers) {
    follower->FitToHero();
    follower->InitFov();  // another camera may have been zoomed
  }
}
void HeroFollower::ForcedMove(const glm::vec3& position) {
  for (auto* follower : followers) follower->ForcedMoveTo(position);
}
void HeroFollower::OnOff(bool on) {
  for (auto* follower : followers) follower->OnOffCamera(on);
}
void HeroFollower::SetPositionAll(FollowPosition pos) {
  for (auto* follower : followers) follower->SetPosition(pos);
}

void HeroFollower::FlyIn() {
  for (auto* follower : followers)
    if (!follower->cams.empty()) {
      follower->flight_ = 1;
      // Tilts the rig for the start of the flight at once, not just in the next LateTick.
      follower->SetPosition(follower->fPos);
    }
}
glm::vec3 HeroFollower::Flight() const {
  // Added to the goal: the whole (0, -8, 26) at the start, (0, -4, 13) halfway, nothing at the
  // end. The smooth step makes it set off and arrive gently.
  return glm::vec3(0, -8, 26) * glm::smoothstep(0.0f, 1.0f, flight_);
}

Character* HeroFollower::hero() const {
  Hero* hero = Battle::PlayersHero();
  // A hero without a transform to follow counts as none, so callers may use that transform
  // unchecked.
  return hero && hero->GetFollowingTransform() ? hero : nullptr;
}

void HeroFollower::FitToHero() {
  // The speed SmoothDamp has kept would otherwise carry the camera past its new place.
  velocity = glm::vec3(0);
  if (const Character* followed = hero())
    object->SetPosition(followed->GetFollowingTransform()->Position() + offset);
}
void HeroFollower::ForcedMoveTo(const glm::vec3& position) {
  velocity = glm::vec3(0);
  object->SetPosition(position + offset + Flight());
}
void HeroFollower::OnOffCamera(bool on) {
  for (auto& camera : cams)
    if (camera) camera->SetEnabled(on);
}

void HeroFollower::Tilt(float more) {
  // The turn about the upright axis comes first and the tilt is about the turned axis, so the
  // horizon stays level.
  object->SetLocalRotation(glm::quat(glm::radians(glm::vec3(0, DefaultRotateY, 0))) *
                           glm::quat(glm::radians(glm::vec3(DefaultRotateX + more, 0, 0))));
}

void HeroFollower::SetPosition(FollowPosition pos) {
  fPos = pos;
  if (cams.empty() || !cams.front()) return;
  const float flying = 27 * glm::smoothstep(0.0f, 1.0f, flight_);  // the skyline is seen then
  // At a view angle of 32, TOP looks down by 6.4 degrees more. A flight begins 27 degrees flatter:
  // 48 becomes 21.
  Tilt((pos == FollowPosition::TOP ? cams.front()->fieldOfView / 5 : 0) - flying);
}

void HeroFollower::SetCameraFollowerType(float characterSpeed) {
  if (const Character* followed = hero()) {
    const float distance = glm::distance(followed->Position(), object->Position());
    // Far off, the speed is scaled up: 10 at a distance of 200 counts as 50 and allows 450. Near
    // by, a speed of 5 gives 45 and is lifted to 70.
    if (distance > 100) characterSpeed *= 1000 / distance;
  }
  maxSmoothSpeed = std::max(70.0f, characterSpeed * 9);
}

void HeroFollower::SetPvpCameraSetting(float speed, const glm::quat& rotation,
                                       const glm::vec3& position) {
  maxSmoothSpeed = speed;
  // A rotation close to none and an offset close to zero mean that the present value stays.
  if (std::abs(rotation.w) <= 0.999999f) targetRotation = rotation;
  if (glm::dot(position, position) >= 1e-10f) offset = position;
}

void HeroFollower::InitFov() {
  if (Battle::Mode().isDuel) return;
  rootCameraMagnitute = 0;
  const float fov = Preference::LoadPreference(Pref::FOV, DefaultPOV);
  for (auto& camera : cams)
    if (camera) camera->fieldOfView = fov;
}

void HeroFollower::Tick() {
  // A follower without cameras, such as a light, reads the fingers only for a map that has a zoom
  // of its own.
  if (cams.empty() && !ZoomedMap()) return;
  ZoomCamera(Input::Pinch(), ZoomSpeedTouch);
  ZoomCamera(Input::Wheel().y, ZoomSpeedMouse);
}

void HeroFollower::ZoomCamera(float by, float speed) {
  // A duel keeps its view, and without any movement nothing is saved or reported.
  if (by == 0 || Battle::Mode().isDuel) return;
  for (auto& camera : cams)
    if (camera)
      camera->fieldOfView = std::clamp(camera->fieldOfView - by * speed, kLeastZoom, kMostZoom);
  if (const BattleMap* map = ZoomedMap()) {
    const glm::vec3 from = map->cameraZoomTransform->Position();
    const glm::vec3 way = from - map->mapCamera->object->Position();
    // The point's distance from the origin, 45 at most by default: from 20, one notch of the wheel
    // at speed 2 leads to 21.
    rootCameraMagnitute = std::clamp(glm::length(from) + by * speed * 0.5f, 0.0f, contentMaxZoom);
    map->cameraZoomTransform->SetPosition(Unit(way) * rootCameraMagnitute);
  }
  if (!cams.empty() && cams.front()) {
    const float fov = cams.front()->fieldOfView;
    Preference::SavePreference(Pref::FOV, fov);
    // The tilt for TOP depends on the view angle and has to follow each zoom.
    if (fPos == FollowPosition::TOP) Tilt(fov * 0.25f);
  }
  MissionManager::ReportMission(GuideMissionType::PINCH_ZOOM, 1);
  Zoomed();
}

// A boss fight is seen from further off, with both of them in view.
glm::vec3 HeroFollower::Goal(const Character& followed) {
  glm::vec3 place = followed.GetFollowingTransform()->Position();
  // Looks at the point halfway between the hero and the contested place.
  if (middle) place = glm::mix(*middle, place, 0.5f);
  if (cams.empty()) return place + offset;
  const BattleMap* map = CurrentMap();
  const Character* boss = map ? map->bossMonster.get() : nullptr;
  const bool isNear = boss && !Battle::Mode().isMarch && boss->state != CharacterState::DEAD &&
                      glm::distance(boss->Position(), followed.Position()) < 30;
  // Leans two fifths of the way to the boss, cut to a length of 3, or doubled and cut to 4 above a
  // tab. A boss 20 away gives 8, so 3; above a tab 16, so 4.
  glm::vec3 lean = isNear ? (boss->Position() - followed.Position()) * 0.4f : glm::vec3(0);
  lean.y = 0;
  // The chat and the skills are below him; with a tab open, the heading is close above the boss.
  const bool isAboveTab = fPos == FollowPosition::TOP;
  const float most = isAboveTab ? 4.0f : 3.0f;
  if (isAboveTab) lean *= 2;
  // A lean of zero never exceeds the limit, so there is no division by zero.
  if (const float length = glm::length(lean); length > most) lean *= most / length;
  // Eases in by a share of what is missing, 0.05 at a frame of 0.02 seconds. The cap keeps a long
  // frame from overshooting.
  const float part = std::min(1.0f, 2.5f * Clock::delta);
  back_ += ((isNear ? 1 : 0) - back_) * part;
  lean_ += (lean - lean_) * part;
  return place + lean_ + offset * (1 + (isAboveTab ? kDrawnBackAboveTab : kDrawnBack) * back_);
}

void HeroFollower::LateTick() {
  const Character* followed = hero();
  if (!followed) return;
  if (flight_ > 0) {
    constexpr float kFlight = 2.2f;  // seconds
    flight_ = std::max(flight_ - Clock::delta / kFlight, 0.0f);
    // The tilt depends on flight_, too, and is set again with each step of it.
    SetPosition(fPos);
  }
  const glm::vec3 goal = Goal(*followed) + Flight();
  if (type == FollowType::Immediately) {
    object->SetPosition(goal);
    return;
  }
  // Who dashes off doesn't leave the picture.
  const float speed = std::max(maxSmoothSpeed, 12 * glm::distance(goal, object->Position()));
  // The limit grows with the lag: 10 units behind allow 120 and beat the 90 of MakeCamera, while
  // at 5 units the 90 holds. velocity carries over from frame to frame.
  object->SetPosition(SmoothDamp(object->Position(), goal, velocity, speed, Clock::delta));
  // Only a duel turns the object here; in other modes Tilt sets its rotation.
  if (Battle::Mode().isDuel)
    object->SetRotation(
        glm::slerp(object->Rotation(), targetRotation, std::min(1.0f, Clock::delta)));
}
