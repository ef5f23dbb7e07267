/*
 * Casts the hero's skills. ActionSkill checks whether a cast is possible, takes the mana, sets
 * currentSkillData and passes the skill to the clones before Cast carries it out. currentSkillData
 * is both the skill the effects are made from and the lock that refuses a second cast. Skills that
 * act at once release it at the end of Cast; Stomp and Lightening keep it until DashStep arrives
 * or loses its target, HolyArrow until PlayHolyArrow has waited.
 */
#include <algorithm>

#include "battle/Hero.h"
#include "battle/HeroPartner.h"
#include "battle/SkillPlacement.h"
#include "data/records/SkillData.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffect.h"

// Returns false when nothing was cast. A free cast skips the mana check and the payment; that is
// how clones copy the hero.
bool Hero::ActionSkill(int skillID, bool isFree,
                       std::function<void(InGameSkillEffect*)> finishCallback) {
  const auto skill = static_cast<SkillID>(skillID);
  auto* player = DataManager::Instance();
  if (!player || !heroData || (isShowing && skill != SkillID::DivineBuff) ||
      state == CharacterState::DEAD || currentSkillData)
    return false;
  // A target that is dead or being knocked back is replaced through FindTarget; only if that fails
  // is the cast given up.
  if ((!target || target->state == CharacterState::DEAD ||
       target->state == CharacterState::KNOCKBACK) &&
      !FindTarget()) {
    if (!isShowing && animController) {
      StopAllActions();
      StartIdle();
    }
    return false;
  }
  // One Wheelwind at a time: an effect of it in the list that is not marked needDelete refuses the
  // cast.
  if (skill == SkillID::Wheelwind)
    for (auto& effect : skillFxList)
      if (effect && !effect->needDelete && effect->skillData && effect->skillData->id == skillID)
        return false;
  if (player->GetRuneStatByID(RuneID::skill_normal_bloodsucking) != 0 &&
      DataManager::GetSkillTypeByID(skillID) == SkillType::NORMAL)
    normalUniqueRuneTime = 3;

  const auto found = std::find_if(player->skills.begin(), player->skills.end(),
                                  [skillID](auto& owned) { return owned->id == skillID; });
  if (found == player->skills.end() || !(*found)->metaData) return false;
  if (!isFree) {
    if (heroData->curMana < float((*found)->metaData->mana)) return false;
    heroData->curMana -=
        float(DataManager::GetSkillMana(*found, player->GetRuneStatByID(RuneID::all_manaDecrease)));
    if (auto* bar = SkillUI::Instance()) bar->ShowMpFx();
  }
  currentSkillData = *found;
  const auto clones = shadowHeros;  // a clone's cast may end and change the list
  for (auto& clone : clones)
    if (clone) clone->ActionSkill(skillID, true);
  LookAt();
  return Cast(finishCallback);
}

// Reads currentSkillData for the name and the data, so it has to be called while the lock is held.
// Returns null when the effect could not be made; nothing is listed then.
InGameSkillEffect* Hero::CreateSkillEffect(const glm::vec3& place, const glm::quat& rotation,
                                           bool isFollow, Character* at) {
  auto* map = CurrentMap();
  auto* effect =
      CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_" + currentSkillData->GetObjectID(),
                                      map ? map->SpawnTransform() : nullptr, place, rotation);
  if (!effect) return nullptr;
  effect->Init(isFollow, this, at, heroData, currentSkillData);
  skillFxList.push_back(effect);
  return effect;
}

// The skill's own step. The lock stays for those that end later.
bool Hero::Cast(const std::function<void(InGameSkillEffect*)>& finishCallback) {
  const auto skill = static_cast<SkillID>(currentSkillData->id);
  switch (skill) {
    case SkillID::Stomp:
    case SkillID::Lightening:
      if (state != CharacterState::ATK &&
          !(state == CharacterState::RUN && skill == SkillID::Stomp)) {
        StopAllActions();
        isAttackLock = false;
        StartRoutine(PlayRun());
      }
      return true;
    case SkillID::HolyArrow:
      IsPlayingSkill = true;
      StartRoutine(PlayHolyArrow(currentSkillData));
      return true;
    case SkillID::DarkShadow: {
      // The rune's value is the chance of a second clone, which gets the other index and so
      // another place.
      const float second = DataManager::Instance()->GetRuneStatByID(RuneID::skill_dark_darkshoadow);
      CastDarkShadow(0);
      if (Random::Value() < second) CastDarkShadow(1);
      break;
    }
    case SkillID::FrontSpike:
      StartRoutine(PlayAttack());
      [[fallthrough]];
    default: {
      InGameSkillEffect* last = nullptr;
      PlaceSkillEffects(skill,
                        {this, target.get(),
                         [](RuneID rune) { return DataManager::Instance()->GetRuneStatByID(rune); },
                         [this]() -> Character* {
                           auto* game = InGameManager::Instance();
                           // A rival's companion goes for the player.
                           if (GetCharacterType() == CharacterType::OTHER_HEROES)
                             return game->hero.get();
                           return game->FindRandomTarget();
                         },
                         [this, &last](auto& place, auto& rotation, bool isFollow, Character* at) {
                           return last = CreateSkillEffect(place, rotation, isFollow, at);
                         }});
      // Only Berserk hands the callback on to its effect. For the other skills placed here it is
      // called at once with null, as it is for Berserk when there is no effect to carry it.
      if (skill == SkillID::Berserk && last)
        last->FinishDelegate = finishCallback;
      else if (finishCallback)
        finishCallback(nullptr);
      break;
    }
  }
  currentSkillData = nullptr;
  return true;
}

void Hero::CastDarkShadow(int index) {
  // The first clone appears 8 units from the hero, straight away from the target, which must be
  // set; the second appears 8 units along his own negative x axis.
  const glm::vec3 way = index == 0 ? Unit(Position() - target->Position())
                                   : -Unit(object->Rotation() * glm::vec3(1, 0, 0));
  auto* map = CurrentMap();
  auto* effect = CreateEffect<InGameSkillEffect>(
      "InGame/SkillEffect/Skill_" + currentSkillData->GetObjectID(),
      map ? map->SpawnTransform() : nullptr, Position() + way * 8.0f, object->Rotation());
  if (!effect) return;
  if (auto* clone = effect->Get<HeroShadow>()) {
    clone->CopyHero(heroData.get(), currentSkillData->ColDamageRate());
    if (!isShadow) shadowHeros.push_back(clone);  // clones of clones would multiply for ever
  }
  effect->Init(false, this, this, heroData, currentSkillData);
  skillFxList.push_back(effect);
}

void Hero::DashStep() {
  const auto skill = static_cast<SkillID>(currentSkillData->id);
  if (skill != SkillID::Stomp && skill != SkillID::Lightening) return;
  // With the target gone the dash ends without an effect and the lock is released, or no further
  // skill could be cast. Lightening also has its cooldown reset.
  if (!target) {
    if (skill == SkillID::Lightening)
      if (auto* bar = SkillUI::Instance()) bar->ResetCoolDownBySkillID(currentSkillData->id);
    EndRun();
    currentSkillData = nullptr;
    return;
  }
  // Stops short of the target on the line between them: with the target at x 10, the hero at 0 and
  // ranges of 1 and 2.6, the goal is x 6.4.
  const glm::vec3 goal = target->Position() + Unit(Position() - target->Position()) *
                                                  (target->characterRange + attackRange);
  if (!DashTo(goal, heroData->speed * (skill == SkillID::Stomp ? 4 : 8))) return;
  EndRun();
  CreateSkillEffect(Position(), object->Rotation(), false, target.get());
  currentSkillData = nullptr;
}

// The skill is taken by value so that the coroutine's frame keeps it alive across the wait.
Routine Hero::PlayHolyArrow(std::shared_ptr<SkillData> skill) {
  auto* map = CurrentMap();
  GameObject* parent = map ? map->SpawnTransform() : nullptr;
  CreateEffect("InGame/SkillEffect/Skill_Teleport", parent, Position());
  // Without a target the way is zero, so the hero is not moved away before he shoots.
  const glm::vec3 away = target ? Unit(Position() - target->Position()) : glm::vec3(0);
  object->SetPosition(KeepInMap(Position() + away * 8.0f, true));
  isForceMove = true;
  StartRoutine(PlayAttack());
  CreateEffect("InGame/SkillEffect/Skill_Teleport", parent, Position());
  // Set again after the attack has been started, since CreateSkillEffect reads it.
  currentSkillData = skill;
  CreateSkillEffect(Position(), body ? body->Rotation() : object->Rotation(), false, target.get());
  co_await WaitSeconds{0.6};
  isForceMove = false;
  currentSkillData = nullptr;
  IsPlayingSkill = false;
}
