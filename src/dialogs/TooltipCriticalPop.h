#pragma once

#include "dialogs/TooltipPop.h"

// Where the hero's higher tiers of critical hits come from, as it stands when they are opened.
class TooltipSuperCriticalPop : public Tooltip {
 public:
  static TooltipSuperCriticalPop* ShowPopup(const glm::vec3& position);
  Ref<Text> additionalText, friendshipText, masteryText, atkSpeedText, criRateText, damageRedText,
      totalText;
};

class TooltipUltraCriticalPop : public Tooltip {
 public:
  static TooltipUltraCriticalPop* ShowPopup(const glm::vec3& position);
  Ref<Text> superCritText, friendshipText, ultraCritText, totalText;
};

class TooltipHyperCriticalPop : public Tooltip {
 public:
  static TooltipHyperCriticalPop* ShowPopup(const glm::vec3& position);
  Ref<Text> ultraCritText, friendshipText, hyperCritText, totalText;
};
