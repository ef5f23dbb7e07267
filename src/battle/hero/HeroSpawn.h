#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/core/PoolObject.h"

// The portal where the hero enters and leaves.
class HeroSpawn : public AnimationPoolObject {
 public:
  // Goes back to its pool after `seconds`; 0: never by itself.
  void Init(const std::string& mode, float seconds, bool isDoor);
  void ReturnObject(GameObject* parent = nullptr) override;
  void Tick() override;

  std::vector<std::pair<std::string, Ref<GameObject>>> looks;  // by mode; others have none
  float time = 0;
  bool isReturnTime = false;

 private:
  void Sink(float seconds);

  float sinking = 0;  // since it opened
};
