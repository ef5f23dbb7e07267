/*
 * Raises the player's level and raid level from gathered experience and refills raid stamina.
 * Experience is a running total that isn't reduced on a new level, so the thresholds in the level
 * tables are compared with the whole sum. Raid stamina goes through FillStamina, which caps it at
 * the player's level.
 */
#include <algorithm>

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/SingularManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

void FillStamina(DataManager& data, int stamina) {
  UserData& user = *data.user;
  user.raidstamina = std::min(user.raidstamina + stamina, user.level);
  data.RaidStaminaValueChanged();
}

}  // namespace

// True when at least one level was gained; otherwise nothing is saved here. Rewards add up over
// the levels passed: from 19 to 21 the books are 10 and 10, and level 20 brings MASTERY_10_VALUE.
// The stamina is filled after the level has risen, so the new cap applies.
bool DataManager::AddExp(int64_t exp, bool) {
  const auto& spec = *SpecDataManager::Instance();
  user->exp += exp;
  ExpValueChanged(exp);

  const int before = user->level;
  int mastery = 0, books = 0;
  for (const auto* row = spec.GetLevelExpMetaData(before); row && user->exp >= row->exp;) {
    row = spec.GetLevelExpMetaData(row->lv + 1);
    if (!row) break;  // the last level goes on collecting
    user->level = row->lv;
    mastery += row->lv % 10 == 0 ? NumberConst::MASTERY_10_VALUE : NumberConst::MASTERY_NOR_VALUE;
    books += row->lv / 2;
    // Runs inside the loop, after user->level is set, because it looks for a skill of exactly that
    // level. A single call at the end would miss the levels jumped over.
    CheckUnlockSkill();
  }
  if (user->level == before) return false;

  PlaySound(SoundFX::sfx_levelup);
  const int jewels = RewardManager::LvUpJewelReward * (user->level - before);
  AddJewel(jewels, CurrencyLocation::LV_UP);
  AddMasteryPoint(mastery, true);
  AddSkillBook(books, CurrencyLocation::LV_UP);
  FillStamina(*this, user->level);
  LeveledUp({before, user->level, jewels, books, mastery});
  SingularManager::ReportLevelUp(user->level);
  if (auto* events = AppEventManager::Instance()) events->LogLvUpEvent(user->level);
  SaveData(DataType::User | DataType::Hero | DataType::Quest | DataType::Skill);
  return true;
}

// True when a skill belongs to the current level, even if it found no free place. It goes to the
// first of four places that holds 0, unless the preset has it already.
bool DataManager::CheckUnlockSkill() {
  const auto skill = std::find_if(skills.begin(), skills.end(), [&](const auto& record) {
    return record->metaData && record->metaData->unlock_lv == user->level;
  });
  if (skill == skills.end()) return false;
  if ((*skill)->lv == 0) (*skill)->lv = 1;
  if (IsUsingSkill((*skill)->id)) return true;
  for (int place = 0; place < 4; ++place) {
    if (GetCurrentSkill(place) != 0) continue;
    SetSkill(place, (*skill)->id);
    break;
  }
  return true;
}

void DataManager::AddRaidStamina(int stamina) {
  FillStamina(*this, stamina);
  SaveData(DataType::User);
}

// The first call fills the stamina and starts the clock. Later ones give one point per full
// interval: with 600 seconds each and 1500 gone by, 2 points come and 300 seconds stay on the
// clock.
void DataManager::CheckRaidStamina(int64_t staminaChargeTime) {
  const auto now = static_cast<int64_t>(ServerTime::NowSeconds());
  int64_t charged = user->level;
  if (time->restRaidStaminaT == 0) {
    time->restRaidStaminaT = now;
  } else {
    charged = (now - time->restRaidStaminaT) / std::max<int64_t>(staminaChargeTime, 1);
    if (charged < 1) return;
    time->restRaidStaminaT += charged * staminaChargeTime;  // the begun interval goes on
  }
  FillStamina(*this, static_cast<int>(std::min<int64_t>(charged, user->level)));
  SaveData(DataType::User | DataType::Time);
}

bool DataManager::AddRaidExp(int64_t exp) {
  const auto& spec = *SpecDataManager::Instance();
  user->raidExp += exp;
  RaidExpValueChanged(exp);
  const int before = user->changedRaidLv;
  for (const auto* row = spec.GetRaidLevelExpMetaData(before); row && user->raidExp >= row->exp;) {
    row = spec.GetRaidLevelExpMetaData(row->lv + 1);
    if (row) user->changedRaidLv = row->lv;
  }
  if (user->changedRaidLv == before) return false;
  SaveData(DataType::User);
  return true;
}
