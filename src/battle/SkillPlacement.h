#pragma once

#include <functional>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "data/spec/Kinds.h"

class Character;
class InGameSkillEffect;

// Who casts a skill: the player's hero or another player's.
struct SkillPlacement {
  Character* caster;
  Character* target;
  std::function<float(RuneID)> rune;
  std::function<Character*()> anyTarget;  // drawn anew for each effect
  std::function<InGameSkillEffect*(const glm::vec3& place, const glm::quat& rotation, bool isFollow,
                                   Character* at)>
      create;
};

// Makes the effects of a skill that acts at once. Dashes, jumps and clones are the caster's own
// affair.
void PlaceSkillEffects(SkillID skill, const SkillPlacement& by);

// Takes the caster so far away from its target, with a flash at both ends.
void TeleportAway(Character& caster, float distance);
