/*
 * Holds one table row for each challenge, so that maps, dialog and start code read their
 * differences from here. Code that knows the type gets its row through Challenge::Of; ChallengePop
 * also walks the table by tab number.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "data/spec/LanguageID.h"
#include "foundation/settings/Pref.h"
#include "integrations/AppEventManager.h"
#include "rules/Loadout.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"

// What the three challenges differ in, as their tabs stand.
struct Challenge {
  static const Challenge& Of(ChallengeType type);

  ChallengeType type;
  int chest;
  GuideMissionType mission;
  QuestID quest;  // counts the tries
  LanguageID title;
  const char* icon;
  Loadout loadout;
  CommonEvent event;
};

// The order is that of the tabs: ChallengePop uses curTab as an index here, and its PaySwept keeps
// a list of quest reports in the same order, so a moved row has to move there too. The CH_ numbers
// don't follow it: the first tab saves its loadout under CH_3, the last under CH_1.
inline constexpr Challenge kChallenges[] = {{ChallengeType::TREASURE,
                                             80101,
                                             GuideMissionType::TRY_CHALLENGE_TREASURE,
                                             QuestID::SUDDENDEATH_TRYCOUNT,
                                             LanguageID::CHALLENGE_TREASURE_TITLE,
                                             "menu_treasure",
                                             {Pref::CH_3_SKLL, Pref::CH_3_RUNE, Pref::CH_3_HEROES},
                                             CommonEvent::PLAY_CHALLENGE_RUNE},
                                            {ChallengeType::BOSS,
                                             80103,
                                             GuideMissionType::TRY_CHALLENGE_BOSS,
                                             QuestID::BOSS_TRYCOUNT,
                                             LanguageID::CHALLENGE_BOSS_TITLE,
                                             "menu_boss",
                                             {Pref::CH_2_SKLL, Pref::CH_2_RUNE, Pref::CH_2_HEROES},
                                             CommonEvent::PLAY_CHALLENGE_STONE},
                                            {ChallengeType::TOWER,
                                             80102,
                                             GuideMissionType::TRY_CHALLENGE_TOWER,
                                             QuestID::TOWER_TRYCOUNT,
                                             LanguageID::CHALLENGE_TOWER_TITLE,
                                             "menu_tower",
                                             {Pref::CH_1_SKLL, Pref::CH_1_RUNE, Pref::CH_1_HEROES},
                                             CommonEvent::PLAY_CHALLENGE_SKELETON}};

// Stands below the table because it walks it. An unknown type gets the first row, so there is
// always a reference, and as the table lives as long as the program, a map may keep it.
inline const Challenge& Challenge::Of(ChallengeType type) {
  for (const Challenge& row : kChallenges)
    if (row.type == type) return row;
  return kChallenges[0];
}
