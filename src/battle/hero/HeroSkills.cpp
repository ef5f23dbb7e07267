#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/SkillPlacement.h"
#include "battle/companions/HeroPartner.h"
#include "battle/hero/Hero.h"
#include "data/records/SkillData.h"
#include "data/spec/NumberConst.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffect.h"

namespace {

constexpr float kAfterReset = 0.4f;  // seconds

// What stands in a place of the current preset.
std::shared_ptr<SkillData> SkillAt(int place) {
  const auto& player = *DataManager::Instance();
  const int id = player.GetCurrentSkill(place);
  const auto found = std::find_if(player.skills.begin(), player.skills.end(),
                                  [id](auto& owned) { return owned->id == id; });
  return id == 0 || found == player.skills.end() ? nullptr : *found;
}

}  // namespace

void Hero::TickSkills() {
  const auto* player = DataManager::Instance();
  auto* fight = Battle::Now();
  if (!player || !player->hero || !fight) return;
  for (int place = 0; place < 4; ++place)
    if (const auto skill = SkillAt(place))
      skill->Cool = std::max(skill->Cool - Clock::smoothDelta, 0.0f);
  if (!CanAttack() || IsPlayingSkill) return;
  if (autoCastDelay > 0) {
    autoCastDelay -= Clock::smoothDelta;
    return;
  }
  if (IsStun()) return;
  for (int place = 0; place < 4; ++place) {
    const auto skill = fight->autoSkills[size_t(place)] ? SkillAt(place) : nullptr;
    if (!skill || !IsReady(*skill)) continue;
    if (CastSkill(skill)) autoCastDelay = NumberConst::CHECK_AUTO_SKILL_DELAY_TIME;
    return;
  }
}

bool Hero::IsReady(const SkillData& skill) const {
  return skill.Cool == 0 && Mana() >= skill.metaData->mana;
}

bool Hero::CastSkill(const std::shared_ptr<SkillData>& skill) {
  if (!IsReady(*skill) || !ActionSkill(skill->id, false)) return false;
  const auto* player = DataManager::Instance();
  QuestManager::ReportQuest(QuestID::USE_SKILL, 1, false, true);
  skill->Cool = skill->metaData->cool * player->GetCooldownBuffBySkillID(skill);
  if (player->GetSkillResetRate() > Random::Value()) ResetCoolDown(skill->id);
  Battle::SkillCast(skill->id);
  return true;
}

void Hero::ResetCoolDown(int skillID) {
  for (int place = 0; place < 4; ++place)
    if (const auto skill = SkillAt(place); skill && skill->id == skillID) skill->Cool = kAfterReset;
}

bool Hero::ActionSkill(int skillID, bool isFree,
                       std::function<void(InGameSkillEffect*)> finishCallback) {
  const auto skill = static_cast<SkillID>(skillID);
  auto* player = DataManager::Instance();
  if (!player || !heroData || (isShowing && skill != SkillID::DivineBuff) ||
      state == CharacterState::DEAD || currentSkillData)
    return false;
  if ((!target || target->state == CharacterState::DEAD ||
       target->state == CharacterState::KNOCKBACK) &&
      !FindTarget()) {
    if (!isShowing && animController) {
      StopAllActions();
      StartIdle();
    }
    return false;
  }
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
    Battle::ManaSpent();
  }
  currentSkillData = *found;
  const auto clones = shadowHeros;  // a clone's cast may end and change the list
  for (auto& clone : clones)
    if (clone) clone->ActionSkill(skillID, true);
  LookAt();
  return Cast(finishCallback);
}

InGameSkillEffect* Hero::CreateSkillEffect(const std::shared_ptr<SkillData>& skill,
                                           const glm::vec3& place, const glm::quat& rotation,
                                           bool isFollow, Character* at) {
  auto* map = CurrentMap();
  auto* effect =
      CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_" + skill->GetObjectID(),
                                      map ? map->SpawnTransform() : nullptr, place, rotation);
  if (!effect) return nullptr;
  effect->Init(isFollow, this, at, heroData, skill);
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
      PlaceSkillEffects(
          skill, {this, target.get(),
                  [](RuneID rune) { return DataManager::Instance()->GetRuneStatByID(rune); },
                  [this]() -> Character* {
                    // A rival's companion goes for the player.
                    if (GetCharacterType() == CharacterType::OTHER_HEROES)
                      return Battle::PlayersHero();
                    return Battle::Now()->FindRandomTarget();
                  },
                  [this, &last](auto& place, auto& rotation, bool isFollow, Character* at) {
                    return last =
                               CreateSkillEffect(currentSkillData, place, rotation, isFollow, at);
                  }});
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

void Hero::DashStep(std::shared_ptr<SkillData>& skill, float stompSpeed) {
  const auto id = static_cast<SkillID>(skill->id);
  if (id != SkillID::Stomp && id != SkillID::Lightening) return;
  if (!target) {
    if (id == SkillID::Lightening) ResetCoolDown(skill->id);
    EndRun();
    skill = nullptr;
    return;
  }
  const glm::vec3 goal = target->Position() + Unit(Position() - target->Position()) *
                                                  (target->characterRange + attackRange);
  if (!DashTo(goal, heroData->speed * (id == SkillID::Stomp ? stompSpeed : 8))) return;
  EndRun();
  CreateSkillEffect(skill, Position(), object->Rotation(), false, target.get());
  skill = nullptr;
}

Routine Hero::PlayHolyArrow(std::shared_ptr<SkillData> skill) {
  TeleportAway(*this, 8);
  isForceMove = true;
  StartRoutine(PlayAttack());
  currentSkillData = skill;
  CreateSkillEffect(skill, Position(), body ? body->Rotation() : object->Rotation(), false,
                    target.get());
  co_await WaitSeconds{0.6};
  isForceMove = false;
  currentSkillData = nullptr;
  IsPlayingSkill = false;
}
