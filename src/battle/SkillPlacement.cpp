/*
 * Places the effects of skills that act at once, and moves a caster away from its target. The
 * caller supplies the rune values, a way to draw targets and the creation itself through
 * SkillPlacement, so the same rules serve whoever casts; Hero::Cast passes its own. Skills not
 * listed make nothing here.
 */
#include "battle/SkillPlacement.h"

#include <glm/gtc/constants.hpp>

#include "battle/BattleMap.h"
#include "battle/Character.h"
#include "skills/EffectTemplates.h"

void PlaceSkillEffects(SkillID skill, const SkillPlacement& by) {
  const glm::vec3 here = by.caster->Position();
  const glm::quat none{1, 0, 0, 0}, own = by.caster->object->Rotation();
  const GameObject* body = by.caster->GetBodyTransform();
  const glm::quat model = body ? body->Rotation() : own;
  // Takes the rune's value as a chance against a fresh draw. The loops ask once, at their start,
  // so the number of effects is fixed before the first is made.
  const auto lucky = [&by](RuneID rune) { return Random::Value() < by.rune(rune); };

  switch (skill) {
    case SkillID::FrontSpike:
      by.create(here, glm::angleAxis(glm::pi<float>(), glm::vec3(0, 1, 0)) * model, false,
                by.target);
      break;
    case SkillID::Wheelwind:
    case SkillID::Berserk:
      by.create(here, own, true, by.target);
      break;
    case SkillID::Tornado:
      for (int left = lucky(RuneID::skill_magic_skillchain) ? 2 : 1; left > 0; --left)
        by.create(here, own, true, by.anyTarget());
      break;
    case SkillID::ChainLightening:
      for (int left = lucky(RuneID::skill_magic_skillchain) ? 4 : 2; left > 0; --left)
        by.create(here, own, true, by.anyTarget());
      break;
    // Meteor and DivineSword read the target's position, so it must be set.
    case SkillID::Meteor:
      by.create(by.target->Position(), own, true, by.target);
      break;
    case SkillID::DarkBuff:
    case SkillID::DivineBuff:
      by.create(here, none, true, by.caster);
      break;
    case SkillID::DarkOrb:
      // Each orb draws its own spot around the caster, at height 0.
      for (int left = lucky(RuneID::skill_dark_darkorb) ? 2 : 1; left > 0; --left) {
        const glm::vec3 place(here.x + float(Random::Range(-4, 4)), 0,
                              here.z + float(Random::Range(-4, 4)));
        by.create(place, own, false, by.target);
      }
      break;
    case SkillID::Curse:
      by.create(here, none, true, nullptr);
      break;
    case SkillID::DivineSword:
      by.create(by.target->Position(), none, false, by.target);
      break;
    case SkillID::Gate:
      by.create(here, model, false, by.target);
      break;
    default:
      break;
  }
}

// Both flashes are made even without a target, when the caster stays put. With distance 8, a
// caster at x 3 and its target at 0, the move aims at x 11, which then goes through KeepInMap.
void TeleportAway(Character& caster, float distance) {
  const auto flash = [&caster] {
    auto* map = CurrentMap();
    CreateEffect("InGame/SkillEffect/Skill_Teleport", map ? map->SpawnTransform() : nullptr,
                 caster.Position());
  };
  flash();
  if (const Character* from = caster.Target())
    caster.object->SetPosition(
        KeepInMap(caster.Position() + distance * Unit(caster.Position() - from->Position()), true));
  flash();
}
