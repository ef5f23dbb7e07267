#pragma once

#include "skills/InGameSkillEffect.h"

// The light around a healed fighter.
class InGameSkillEffectHeal : public InGameSkillEffect {
 public:
  void Tick() override;

  float runningTime = 1;  // left; set it again to go on
};
