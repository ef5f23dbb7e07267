#pragma once

#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/core/PoolObject.h"

// The portal where the hero enters and leaves.
class HeroSpawn : public AnimationPoolObject {
 public:
  // Goes back to its pool after `seconds`; 0: never by itself.
  void Init(GameType type, float seconds, bool isDoor);
  void ReturnObject(GameObject* parent = nullptr) override;
  void Tick() override;

  std::vector<Ref<GameObject>> stageObjs, dungeonObjs, challengeObjs;
  float time = 0;
  bool isReturnTime = false;
};
