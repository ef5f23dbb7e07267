/*
 * A portal given a time counts it down and returns to its pool; one given 0 stands for two
 * seconds, sinks and hides its parts.
 */
#include "battle/hero/HeroSpawn.h"

namespace {

constexpr float kStands = 2, kGone = 2.7f;  // seconds
constexpr float kDeep = 7;

}  // namespace

void HeroSpawn::Init(const std::string& mode, float seconds, bool isDoor) {
  for (auto& [shownIn, part] : looks)
    if (part) part->SetActive(shownIn == mode && (isDoor || part->name != "Door"));
  Sink(0);
  time = seconds;
  isReturnTime = seconds != 0;
}

void HeroSpawn::ReturnObject(GameObject*) {
  StopAllRoutines();
  isReturnTime = false;
  AnimationPoolObject::ReturnObject();
}

void HeroSpawn::Sink(float seconds) {
  sinking = seconds;
  for (auto& [mode, part] : looks) {
    if (!part) continue;
    // At 2.35 seconds smoothstep gives 0.5, so the part is 3.5 down; up to 2 seconds it stays at
    // 0.
    part->SetLocalPosition({0, -kDeep * glm::smoothstep(kStands, kGone, seconds), 0});
    if (seconds >= kGone) part->SetActive(false);
  }
}

void HeroSpawn::Tick() {
  if (!isReturnTime) {  // he is out, and the fight needs the room
    if (sinking < kGone) Sink(sinking + Clock::delta);
    return;
  }
  if (time > 0)
    time -= Clock::delta;
  else
    ReturnObject();
}
