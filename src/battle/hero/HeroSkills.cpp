/*
 * Starts the hero's skills and runs their cooldowns. TickSkills cools the four places of the
 * current preset and then tries at most one automatic skill. CastSkill checks cooldown and mana,
 * has ActionSkill find a target, take the mana and begin the cast, and sets the cooldown only if
 * that worked. ActionSkill itself looks at no cooldown.
 */
#include <algorithm>

#include "battle/Battle.h"
#include "battle/hero/Hero.h"
#include "data/records/SkillData.h"
#include "data/spec/NumberConst.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "skills/InGameSkillEffect.h"

namespace {

constexpr float kAfterReset = 0.4f;  // seconds

// What stands in a place of the current preset.
std::shared_ptr<SkillData> SkillAt(int place) {
  // DataManager must exist here. Place id 0 and a skill the player doesn't own both give null.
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
  // Cooling comes before the checks below, so it goes on while he can't attack. The floor of 0
  // matters, because IsReady compares with exactly 0.
  for (int place = 0; place < 4; ++place)
    if (const auto skill = SkillAt(place))
      skill->Cool = std::max(skill->Cool - Clock::smoothDelta, 0.0f);
  const auto& isAuto = fight->autoSkills;
  const bool castsByHimself = std::count(isAuto.begin(), isAuto.end(), true) > 0;
  if (!castsByHimself || !CanAttack() || IsPlayingSkill) return;
  if (fight->autoCastDelay > 0) {
    fight->autoCastDelay -= Clock::smoothDelta;
    return;
  }
  if (IsStun()) return;
  // The lowest ready place wins. A cast that fails ends the search too, but sets no delay, so it
  // is tried again on the next tick.
  for (int place = 0; place < 4; ++place) {
    const auto skill = isAuto[size_t(place)] ? SkillAt(place) : nullptr;
    if (!skill || !IsReady(*skill)) continue;
    if (CastSkill(skill)) fight->autoCastDelay = NumberConst::CHECK_AUTO_SKILL_DELAY_TIME;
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
  // Must follow the line above: a reset turns a Cool of 10 into 0.4, and in the other order the
  // full cooldown would overwrite it.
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
  // A living target that isn't being knocked back is kept; otherwise a new one must be found
  // before any mana is spent.
  if ((!target || target->state == CharacterState::DEAD ||
       target->state == CharacterState::KNOCKBACK) &&
      !FindTarget()) {
    if (!isShowing && animController) {
      StopAllActions();
      StartIdle();
    }
    return false;
  }
  // One running Wheelwind effect blocks the next until it is marked for deletion.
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
    // The table's full cost must be in hand, even where GetSkillMana then takes less.
    if (heroData->curMana < float((*found)->metaData->mana)) return false;
    heroData->curMana -=
        float(DataManager::GetSkillMana(*found, player->GetRuneStatByID(RuneID::all_manaDecrease)));
    Battle::ManaSpent();
  }
  if (skill == SkillID::HolyArrow) IsPlayingSkill = true;
  return Cast(*found, finishCallback);
}
