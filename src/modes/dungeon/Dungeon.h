/*
 * Keeps what sets the three dungeons apart in one table, so that the code that plays, pays and
 * lists them can share its steps. A row doesn't hold a player's progress: it names the fields of
 * UserData and TimeData where that progress is, and the caller applies them to the current
 * records. Of finds the row of a type, and Close sets the time from which that dungeon is open
 * again.
 */
#pragma once

#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/Kinds.h"
#include "data/spec/LanguageID.h"
#include "data/spec/NumberConst.h"
#include "foundation/settings/Pref.h"
#include "integrations/AppEventManager.h"
#include "rules/Loadout.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"

// What the three dungeons differ in.
struct Dungeon {
  // The type is used as an index without a check, so it must be one of the three; NONE has no row.
  static const Dungeon& Of(DungeonType type);

  GuideMissionType mission;  // opens it, and counts what was cleared
  QuestID quest;
  LanguageID title, desc, hardBonus;
  const char* icon;
  // A pointer to a member: user.*kind.best is user.dCoin for the coin dungeon and user.dExp for
  // the experience one.
  int UserData::*best;
  // In seconds of the server's clock. The dungeon still counts as closed in that very second and
  // opens in the one after it.
  int64_t TimeData::*next;  // when it may be entered again
  // Seconds, before the masteries shorten them.
  int wait;
  Loadout loadout;
  // Logged on entry, whether the player goes in or the helper does.
  CommonEvent event;

  // Closes it for its time, less what the masteries save.
  void Close() const;
};

// The order of the rows is the order of DungeonType: coin, equipment, experience. Of, the tabs of
// DungeonPop and PlayDungeonAuto all index by it, so a row that moves would give a dungeon the
// records and waits of another. The values in a row follow the order of the fields above.
inline constexpr Dungeon kDungeons[] = {{GuideMissionType::CLEAR_COIN_DUNGEON,
                                         QuestID::CLEAR_COIN_DUNGEON,
                                         LanguageID::COMMON_DUNGEON_TITLE_COIN,
                                         LanguageID::MSG_DESC_DUNGEON_GOLD,
                                         LanguageID::MSG_DUNGEON_GOLD_HARD_BONUS,
                                         "currency_COIN",
                                         &UserData::dCoin,
                                         &TimeData::nextCoinDGT,
                                         NumberConst::DUNGEON_COIN_TIME,
                                         {Pref::DG_1_SKLL, Pref::DG_1_RUNE, Pref::DG_1_HEROES},
                                         CommonEvent::PLAY_DUNGEON_COIN},
                                        {GuideMissionType::CLEAR_EQUIP_DUNGEON,
                                         QuestID::CLEAR_EQUIP_DUNGEON,
                                         LanguageID::COMMON_DUNGEON_TITLE_EQUIP,
                                         LanguageID::MSG_DESC_DUNGEON_EQUIP,
                                         LanguageID::MSG_DUNGEON_ESSENCE_HARD_BONUS,
                                         "reward_EXTRACT",
                                         &UserData::dEquip,
                                         &TimeData::nextEquipDGT,
                                         NumberConst::DUNGEON_EQUIP_TIME,
                                         {Pref::DG_2_SKLL, Pref::DG_2_RUNE, Pref::DG_2_HEROES},
                                         CommonEvent::PLAY_DUNGEON_EQUIP},
                                        {GuideMissionType::CLEAR_EXP_DUNGEON,
                                         QuestID::CLEAR_EXP_DUNGEON,
                                         LanguageID::COMMON_DUNGEON_TITLE_EXP,
                                         LanguageID::MSG_DESC_DUNGEON_EXP,
                                         LanguageID::MSG_DUNGEON_EXP_HARD_BONUS,
                                         "reward_EXP",
                                         &UserData::dExp,
                                         &TimeData::nextExpDGT,
                                         NumberConst::DUNGEON_EXP_TIME,
                                         {Pref::DG_3_SKLL, Pref::DG_3_RUNE, Pref::DG_3_HEROES},
                                         CommonEvent::PLAY_DUNGEON_EXP}};

// Stands below the table because it reads it, and the table can't be built until the struct is
// complete.
inline const Dungeon& Dungeon::Of(DungeonType type) { return kDungeons[ToInt(type)]; }
