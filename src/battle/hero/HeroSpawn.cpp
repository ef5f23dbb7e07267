#include "battle/hero/HeroSpawn.h"

void HeroSpawn::Init(const std::string& mode, float seconds, bool isDoor) {
  for (auto& [shownIn, part] : looks)
    if (part) part->SetActive(shownIn == mode && (isDoor || part->name != "Door"));
  time = seconds;
  isReturnTime = seconds != 0;
}

void HeroSpawn::ReturnObject(GameObject*) {
  StopAllRoutines();
  isReturnTime = false;
  AnimationPoolObject::ReturnObject();
}

void HeroSpawn::Tick() {
  if (!isReturnTime) return;
  if (time > 0)
    time -= Clock::delta;
  else
    ReturnObject();
}
