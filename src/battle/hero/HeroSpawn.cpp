#include "battle/hero/HeroSpawn.h"

void HeroSpawn::Init(GameType type, float seconds, bool isDoor) {
  const auto show = [](const std::vector<Ref<GameObject>>& parts, bool on) {
    for (auto& part : parts)
      if (part) part->SetActive(on);
  };
  show(stageObjs, type == GameType::Stage);
  show(dungeonObjs, type == GameType::Dungeon);
  show(challengeObjs, type == GameType::Challenge);
  if (!isDoor)
    for (auto& part : challengeObjs)
      if (part && part->name == "Door") part->SetActive(false);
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
