#pragma once

#include "skills/InGameSkillEffect.h"

// The light around a healed fighter.
class InGameSkillEffectHeal : public InGameSkillEffect {
 public:
  void Tick() override;

  void SetEffectRunningTime(float time) { runningTime = time; }

  float runningTime = 1;  // left; set it again to go on
};

// The mark of a curse that is only looked at.
class InGameSkillEffectCurseAttached : public InGameSkillEffectHeal {};
