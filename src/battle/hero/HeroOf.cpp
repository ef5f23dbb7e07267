/*
 * Gives a fighter on either base, Character or Monster, a hero's record, mana and skills. Cast
 * hands a skill to the clones first, then carries it out in one of three ways: a dash that
 * DashStep finishes over later ticks, a leap that runs as a routine, or effects placed at once.
 * currentSkillData holds the skill while it lasts and is cleared by whichever of these ends it.
 * The effects made on the way are kept in skillFxList, so that they can be returned when the
 * fighter is destroyed.
 */
#include "battle/hero/HeroOf.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/SkillPlacement.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/SkillData.h"
#include "data/spec/NumberConst.h"
#include "foundation/text/NumberUtil.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffect.h"

template <class Fighter>
void HeroOf<Fighter>::SetHeroRecord(std::shared_ptr<HeroData> data) {
  // The base gets the same record, so that both sides see one set of numbers. Assigning heroData
  // alone would part them.
  heroData = std::move(data);
  this->SetRecord(heroData);
}

template <class Fighter>
std::shared_ptr<HeroData> HeroOf<Fighter>::CloneRecord(const HeroData& source, float more) const {
  auto data = std::make_shared<HeroData>();
  // `more` is a share on top: 0.5 gives one and a half times the attack.
  data->atk = more != 0 ? NumberUtil::BigIntMultiply(source.atk, 1 + more) : source.atk;
  // What the source has left becomes the clone's full measure: 300 of 1000 makes 300 of 300.
  data->maxHp = data->curHp = source.curHp;
  data->heal = source.heal;
  data->def = source.def;
  data->speed = NumberConst::DEFAULT_MOVE_SPEED * 0.8f;
  data->criPower = source.criPower;
  data->criRate = source.criRate;
  data->superCriRate = source.superCriRate;
  data->ultraCriRate = source.ultraCriRate;
  data->atkDelay = 0.5f;
  data->damageRed = source.damageRed;
  data->range = this->attackRange + 2;
  data->maxMana = source.maxMana;
  data->curMana = source.curMana;
  data->manaHeal = source.manaHeal;
  return data;
}

template <class Fighter>
int HeroOf<Fighter>::Mana() const {
  // Rounded down, so 9.9 shows as 9 and never promises mana that isn't there yet.
  return heroData ? int(std::floor(heroData->curMana)) : 0;
}
template <class Fighter>
float HeroOf<Fighter>::ManaRate() const {
  return heroData && heroData->maxMana > 0 ? heroData->curMana / heroData->maxMana : 0;
}
template <class Fighter>
void HeroOf<Fighter>::GainMana(float amount) {
  // Needs a record, and caps only at the top.
  heroData->curMana = std::min(heroData->maxMana, heroData->curMana + amount);
}

template <class Fighter>
void HeroOf<Fighter>::OnDestroy() {
  // The list is taken out first: an effect that strikes itself off skillFxList on its return can't
  // disturb the loop.
  const auto effects = std::move(this->skillFxList);
  for (auto& effect : effects)
    if (effect) effect->ForceReturnObject();
  shadowHeros.clear();
}

template <class Fighter>
Routine HeroOf<Fighter>::PlayRun() {
  this->isRunLock = true;
  this->state = CharacterState::RUN;
  const auto* player = DataManager::Instance();
  co_await this->animController->PlayAnim(AnimState::RUN,
                                          player ? float(player->GetHeroAtkSpeed(1, true)) : 1);
}

template <class Fighter>
InGameSkillEffect* HeroOf<Fighter>::CreateSkillEffect(const std::shared_ptr<SkillData>& skill,
                                                      const glm::vec3& place,
                                                      const glm::quat& rotation, bool isFollow,
                                                      Character* at, const char* kind) {
  auto* map = CurrentMap();
  auto* effect =
      CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_" + skill->GetObjectID() + kind,
                                      map ? map->SpawnTransform() : nullptr, place, rotation);
  if (!effect) return nullptr;
  effect->Init(isFollow, this, at, heroData, skill);
  // Being in this list lets OnDestroy return the effect and TakeOverSkinData pass it on.
  this->skillFxList.push_back(effect);
  return effect;
}

// The skill's own step. The lock stays for those that end later.
template <class Fighter>
bool HeroOf<Fighter>::Cast(std::shared_ptr<SkillData> data,
                           const std::function<void(InGameSkillEffect*)>& finishCallback) {
  currentSkillData = std::move(data);
  const auto clones = shadowHeros;  // a clone's cast may end and change the list
  for (auto& clone : clones)
    if (clone) clone->ActionSkill(currentSkillData->id, true);
  this->LookAt();
  const CharacterType kind = this->GetCharacterType();
  // Looks a rune up for the caster's own kind, so that the other side doesn't draw on the
  // player's.
  const auto rune = [kind](RuneID id) {
    return DataManager::Instance()->GetRuneStatByID(ToInt(id), kind);
  };
  const auto skill = static_cast<SkillID>(currentSkillData->id);
  switch (skill) {
    case SkillID::Stomp:
    case SkillID::Lightening:
      if (this->state != CharacterState::ATK &&
          !(this->state == CharacterState::RUN && skill == SkillID::Stomp)) {
        this->StopAllActions();
        // The attack that was just stopped can't release its lock any more.
        this->isAttackLock = false;
        this->StartRoutine(PlayRun());
      }
      // Returns with currentSkillData still set: DashStep needs it in the coming ticks. If a blow
      // was under way, it wasn't cut short, and the dash has no run started here.
      return true;
    case SkillID::HolyArrow:
      this->StartRoutine(PlayHolyArrow(currentSkillData));
      return true;
    case SkillID::DarkShadow: {
      const float second = rune(RuneID::skill_dark_darkshoadow);
      // The first clone comes for certain; the rune is the chance of a second at his other side.
      CastDarkShadow(0);
      if (Random::Value() < second) CastDarkShadow(1);
      break;
    }
    case SkillID::FrontSpike:
      // Swings as well, and then places its effect like the skills below.
      this->StartRoutine(this->PlayAttack());
      [[fallthrough]];
    default: {
      InGameSkillEffect* last = nullptr;
      PlaceSkillEffects(
          skill, {this, this->target.get(), rune,
                  [kind]() -> Character* {
                    // The other side goes for the player.
                    if (kind == CharacterType::OTHER_HEROES || kind == CharacterType::HERO_PVP)
                      return Battle::PlayersHero();
                    return Battle::Now()->FindRandomTarget();
                  },
                  [this, &last](auto& place, auto& rotation, bool isFollow, Character* at) {
                    return last =
                               CreateSkillEffect(currentSkillData, place, rotation, isFollow, at);
                  }});
      // Berserk reports when its effect ends. The others, and a Berserk without an effect, report
      // at once and with none.
      if (skill == SkillID::Berserk && last)
        last->FinishDelegate = finishCallback;
      else if (finishCallback)
        finishCallback(nullptr);
      break;
    }
  }
  // These skills are done when their effects stand; left set, the skill would count as still being
  // cast.
  currentSkillData = nullptr;
  return true;
}

template <class Fighter>
void HeroOf<Fighter>::CastDarkShadow(int index) {
  // The first clone stands 8 units behind him as seen from the target, the second 8 units to his
  // left.
  const glm::vec3 way = index == 0 ? Unit(this->Position() - this->target->Position())
                                   : -Unit(this->object->Rotation() * glm::vec3(1, 0, 0));
  auto* effect = CreateSkillEffect(currentSkillData, this->Position() + way * 8.0f,
                                   this->object->Rotation(), false, this, cloneKind);
  auto* clone = effect ? effect->template Get<HeroOf>() : nullptr;
  if (!clone) return;
  InitClone(*clone, currentSkillData->ColDamageRate());
  if (!isShadow) shadowHeros.push_back(clone);  // clones of clones would multiply for ever
}

template <class Fighter>
void HeroOf<Fighter>::DashStep(std::shared_ptr<SkillData>& skill, float stompSpeed) {
  const auto id = static_cast<SkillID>(skill->id);
  if (id != SkillID::Stomp && id != SkillID::Lightening) return;
  // The target is gone: the run ends and the skill is dropped without its effect.
  if (!this->target) {
    this->EndRun();
    skill = nullptr;
    return;
  }
  // Until he arrives the skill stays set and the next tick goes on. The caller's own pointer is
  // cleared through the reference at the end.
  if (!this->DashTo(DashGoal(), heroData->speed * (id == SkillID::Stomp ? stompSpeed : 8))) return;
  this->EndRun();
  CreateSkillEffect(skill, this->Position(), this->object->Rotation(), false, this->target.get());
  skill = nullptr;
}

// Takes the skill by value, so that the routine keeps it alive across the wait whatever becomes of
// currentSkillData.
template <class Fighter>
Routine HeroOf<Fighter>::PlayHolyArrow(std::shared_ptr<SkillData> skill) {
  TeleportAway(*this, leapDistance);
  // Holds off Hero::Tick during the leap, so he neither walks nor begins something else until it
  // is cleared below.
  this->isForceMove = true;
  this->StartRoutine(this->PlayAttack());
  currentSkillData = skill;
  CreateSkillEffect(skill, this->Position(), (this->body ? this->body : this->object)->Rotation(),
                    false, this->target.get());
  co_await WaitSeconds{leapSeconds};
  this->isForceMove = false;
  currentSkillData = nullptr;
  this->IsPlayingSkill = false;
}

// The bodies are in this file alone, so each base needs its line here, or its users won't link.
template class HeroOf<Character>;
template class HeroOf<Monster>;
