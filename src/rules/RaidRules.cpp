/*
 * Answers questions about a raid by joining the server's record of it with the static tables and
 * the player's own data, and reports its start, changes and end to analytics. The lookups hold no
 * state of their own and read the global stores anew on each call. The three log functions gather
 * their shared figures in one struct and stay silent when the raid's index leads to no colour.
 */
#include "rules/RaidRules.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/spec/LanguageID.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "integrations/AppEventManager.h"
#include "network/records/RaidRecords.h"
#include "rules/store/DataManager.h"

namespace RaidRules {

const RaidMetaData& Row(int raidIndex) {
  // Shared by every failed lookup and alive until the program ends, so the returned reference
  // stays valid even for an unknown index.
  static const RaidMetaData none;
  const auto& rows = SpecDataManager::Instance()->Raids();
  const auto row = std::find_if(rows.begin(), rows.end(),
                                [raidIndex](const auto& r) { return r.id == raidIndex; });
  return row == rows.end() ? none : *row;
}

const RaidMetaData* Row(RaidType type, int lv) {
  for (const auto& row : SpecDataManager::Instance()->Raids())
    if (row.raid_type == type && row.lv == lv) return &row;
  return nullptr;
}

BigInteger HpLeft(int raidIndex, float percent) {
  return SpecDataManager::Instance()->GetRaidMonsterHp(raidIndex, percent);
}

std::int64_t SecondsLeft(const RaidEndInfoData& raid) {
  return raid.raid_end - ServerTime::ServerNowSeconds();
}

std::shared_ptr<RaidMemeber> OwnEntry(const RaidEndInfoData& raid) {
  const int uid = Data().user->uid;
  for (const auto& member : raid.join_member)
    if (member->uid == uid) return member;
  return nullptr;
}

int JoinCount(const RaidEndInfoData& raid) {
  const auto entry = OwnEntry(raid);
  return entry ? entry->join_count : 0;
}

int FriendsADay() { return Data().GetIntGameConfig(ConfigType::dailyCanFriendsRaid, 10); }

namespace {

struct Told {  // what all events tell
  std::string colour, level, best, opener, hp, friends, time;
  int runsLeft;

  // The list's size becomes an int before 1 is taken off, so an empty list gives -1 friends
  // instead of a huge unsigned number. A raid past its end reports 0 seconds.
  explicit Told(const RaidEndInfoData& raid)
      : colour(Word(Row(raid.raid_index).raid_type)),
        level(std::to_string(Row(raid.raid_index).lv)),
        best(std::to_string(Data().user->raidLv + 1)),
        opener(std::to_string(raid.uid)),
        hp(HpLeft(raid.raid_index, raid.boss_hp).str()),
        friends(std::to_string(static_cast<int>(raid.join_member.size()) - 1)),
        time(std::to_string(std::max<std::int64_t>(0, SecondsLeft(raid)))),
        runsLeft(NumberConst::RAID_LIMIT_Entrance - 1 - JoinCount(raid)) {}
};

}  // namespace

void LogStart(const RaidEndInfoData& raid) {
  const Told told(raid);
  auto* events = AppEventManager::Instance();
  if (told.colour.empty() || !events) return;
  // The colour's distance from RED is added to the red event, so both enums must list the colours
  // in the same order and with the same spacing. RED itself has distance 0 and gives
  // PLAY_RAID_RED.
  const int event = ToInt(CommonEvent::PLAY_RAID_RED) + ToInt(Row(raid.raid_index).raid_type) -
                    ToInt(RaidType::RED);
  events->LogCommonEvent(static_cast<CommonEvent>(event));
  events->LogRaidStartData(told.colour, told.level, told.best, told.opener, told.opener, told.hp,
                           told.friends, told.time, std::to_string(told.runsLeft),
                           std::to_string(FriendsADay() - Data().user->drc));
}

void LogChange(const std::string& state, const RaidEndInfoData& raid) {
  const Told told(raid);
  if (auto* events = AppEventManager::Instance(); events && !told.colour.empty())
    events->LogRaidSateChangeData(state, told.colour, told.level, told.opener, told.time,
                                  std::to_string(told.runsLeft), told.hp);
}

// The run count logged is the recorded one plus 1: a player without an entry in the raid is logged
// with 1.
void LogEnd(const RaidEndInfoData& raid, const BigInteger& damage) {
  const Told told(raid);
  if (auto* events = AppEventManager::Instance(); events && !told.colour.empty())
    events->LogRaidEndData(told.colour, std::to_string(Row(raid.raid_index).lv + 1), told.best,
                           told.opener, told.opener, told.friends, told.time,
                           std::to_string(JoinCount(raid) + 1), damage.str(), told.hp);
}

// An unlisted type, NONE included, gets the red name, so a caller for whom the difference matters
// must test the type first.
LanguageID Name(RaidType type) {
  switch (type) {
    case RaidType::GREEN:
      return LanguageID::COMMON_DRAGON_GREEN;
    case RaidType::BLUE:
      return LanguageID::COMMON_DRAGON_BLUE;
    case RaidType::GOLD:
      return LanguageID::COMMON_DRAGON_GOLD;
    default:
      return LanguageID::COMMON_DRAGON_RED;
  }
}

std::string Word(RaidType type) {
  std::string word(type == RaidType::NONE ? "" : EnumName(type));
  std::transform(word.begin(), word.end(), word.begin(), ::tolower);
  return word;
}

}  // namespace RaidRules
