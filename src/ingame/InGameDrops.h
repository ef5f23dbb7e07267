#pragma once

#include <array>
#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/core/PoolObject.h"

struct EquipmentData;

// What bursts out of a monster, lies for a moment, and flies to its counter on the screen.
class InGameDrop : public PoolObject {
 public:
  int grade = 0;
  CharacterType cType = CharacterType::NORMAL;
  std::optional<glm::vec3> targetPos;  // none: the usual counter

 protected:
  void Burst(float radius, float duration, float finishAfter);
  virtual void FlyToCounter() = 0;

 private:
  Routine PlayBurst(glm::vec3 from, glm::vec3 to, float duration);
  Routine FinishAfter(float seconds);
};

class InGameDropEquipment : public InGameDrop {
 public:
  void SetData(std::shared_ptr<EquipmentData> data, std::optional<glm::vec3> targetPos,
               CharacterType cType, RewardType rewardType);

  std::array<Ref<GameObject>, 7> looks;  // by the kind of equipment
  Ref<GameObject> spiritObj;
  std::array<Ref<GameObject>, 5> gradeFx;  // by grade
  std::shared_ptr<EquipmentData> data;
  RewardType rewardType = RewardType::NONE;

 protected:
  void FlyToCounter() override;
};

class InGameDropSoul : public InGameDrop {
 public:
  void SetData(std::optional<glm::vec3> targetPos, CharacterType cType);

  Ref<GameObject> normalObj, bossObj;

 protected:
  void FlyToCounter() override;
};
