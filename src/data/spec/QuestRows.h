/*
 * Declares plain table rows for missions, rankings, servers and other game data, with no logic of
 * their own. Each row takes its id from GameMetaData, and those with texts also take the name and
 * description keys from LocalizedMetaData. FIELDS_OF lists the members whose names serve as
 * document keys, and NAMED_FIELDS repeats enum members from that list.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "data/spec/MetaData.h"

// Quests, rankings, servers, settings and lines.

struct GameConfigData : GameMetaData {
  std::string key, value;

  FIELDS_OF(GameConfigData, GameMetaData, key, value)
};

struct QuestMetaData : LocalizedMetaData {
  QuestTerm term{};
  QuestType type{};
  // Starts as 0, for which QuestID has no member; its first is 10001.
  QuestID qid{};
  // 64 bits wide, as is reward_count; the same two fields in AchievementMetaData are int and end
  // at 2147483647.
  int64_t value = 0;
  int target_key = 0;  // the event day from which it counts
  int step_key = 0;    // place in the returning player's chain, from 1
  int set_id = 0;
  RewardType reward_type{};
  int reward_key = 0;
  int64_t reward_count = 0;

  // A renamed member changes its key in the document, so the tables must change with it.
  FIELDS_OF(QuestMetaData, LocalizedMetaData, term, type, qid, value, target_key, step_key, set_id,
            reward_type, reward_key, reward_count)
  NAMED_FIELDS(term, type, qid, reward_type)
};

struct AchievementMetaData : LocalizedMetaData {
  AchievementTerm term{};
  AchievementType type{};
  QuestID qid{};
  int target_key = 0, value = 0, set_id = 0;
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0;

  FIELDS_OF(AchievementMetaData, LocalizedMetaData, term, type, qid, target_key, value, set_id,
            reward_type, reward_key, reward_count)
  NAMED_FIELDS(term, type, qid, reward_type)
};

struct GuideMissionMetaData : LocalizedMetaData {
  int value = 0;  // the target
  // Starts as NONE, unlike the quest and achievement terms, whose zero is a real one: DAILY and
  // COMBAT.
  GuideMissionType type{};
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0;

  FIELDS_OF(GuideMissionMetaData, LocalizedMetaData, value, type, reward_type, reward_key,
            reward_count)
  NAMED_FIELDS(type, reward_type)
};

struct RankingReward : GameMetaData {
  int mode_id = 0, group_key = 0;
  RewardType reward_type{};
  int reward_key = 0;
  int64_t reward_amount = 0;

  FIELDS_OF(RankingReward, GameMetaData, mode_id, group_key, reward_type, reward_key, reward_amount)
  NAMED_FIELDS(reward_type)
};

struct RankingGroupMetaData : GameMetaData {
  int mode_id = 0;  // a ChallengeType, 10001 arena, 20001 forest, 20002 frozen valley, 20003 spring
  int ranking_min = 0;
  // With 4 here, place 3 can still be in the group and place 4 is not.
  int ranking_max = 0;  // exclusive
  int ranking_group = 0;

  FIELDS_OF(RankingGroupMetaData, GameMetaData, mode_id, ranking_min, ranking_max, ranking_group)
};

struct InfoMetaData : LocalizedMetaData {
  bool is_category = false;
  int display = 0;

  FIELDS_OF(InfoMetaData, LocalizedMetaData, is_category, display)
};

struct NpcMetaData : LocalizedMetaData {
  NpcType type{};
  int unlock_level = 0;
  // Zero is TIME, so an unset price type can't be told from one that was set to TIME.
  PriceType price_type{};
  int price = 0, value = 0, value_ad = 0, value_all = 0, ad_cool_sec = 0, talk_01 = 0, talk_02 = 0,
      talk_03 = 0, talk_04 = 0, talk_05 = 0;

  FIELDS_OF(NpcMetaData, LocalizedMetaData, type, unlock_level, price_type, price, value, value_ad,
            value_all, ad_cool_sec, talk_01, talk_02, talk_03, talk_04, talk_05)
  NAMED_FIELDS(type)
};

struct ServerMetaData : LocalizedMetaData {
  int index = 0;
  bool open = false, show = false, is_new = false, recommend = false;
  // Starts as none, which is kept apart from LOW.
  Traffic traffic{};

  FIELDS_OF(ServerMetaData, LocalizedMetaData, index, open, show, is_new, recommend, traffic)
  NAMED_FIELDS(traffic)
};

struct RewardInfoMetaData : LocalizedMetaData {
  RewardType reward_type{};
  int infoshow = 0;

  FIELDS_OF(RewardInfoMetaData, LocalizedMetaData, reward_type, infoshow)
  NAMED_FIELDS(reward_type)
};

struct DialogueMetaData : LocalizedMetaData {
  DialogueType type{};
  int dialogue_key = 0;

  FIELDS_OF(DialogueMetaData, LocalizedMetaData, type, dialogue_key)
  NAMED_FIELDS(type)
};
