#pragma once

#include <memory>

#include "engine/engine.h"

class Character;
struct DamageData;

// Flies after its target, strikes it and is gone.
class Projectile : public Component {
 public:
  void Init(std::shared_ptr<DamageData> damageData, Character* target);
  void Tick() override;

  Ref<Character> target;
  std::shared_ptr<DamageData> damage;
  bool isLive = false;

 protected:
  // True on the frame it arrives. Destroys itself when the target is lost or dead.
  bool FlyToTarget(float speed);
};
