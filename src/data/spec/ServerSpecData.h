/*
 * Gathers the game's tables, one vector of rows each, into one movable value.
 * SpecDataManager::SetServerSpecData takes such a value, prepares two of its tables and keeps it
 * as const. The maps it then builds hold pointers to rows inside these vectors, so no vector may
 * grow, shrink or be reordered after that. A new table needs a member and a name in the FIELDS
 * list, and also a map and an IndexBy call in SpecDataManager if it is to be found by key.
 */
#pragma once

#include <vector>

#include "data/spec/EquipmentRows.h"
#include "data/spec/GrowthRows.h"
#include "data/spec/QuestRows.h"
#include "data/spec/ShopRows.h"
#include "data/spec/StageRows.h"

// All tuning of the game in one document; a table that it leaves out is empty.
struct ServerSpecData {
  // Out of line: 58 tables are much to make and unmake in every file.
  ServerSpecData();
  // Declaring the moves takes away the implicit copies, so a document is handed on with std::move
  // and its rows can't be duplicated by accident.
  ServerSpecData(ServerSpecData&&) noexcept;
  ServerSpecData& operator=(ServerSpecData&&) noexcept;
  ~ServerSpecData();

  // Looked up by a string key, unlike the tables that are indexed by a number.
  std::vector<GameConfigData> GameConfig;
  std::vector<LevelExpMetaData> LevelExp;
  std::vector<RaidLevelExpMetaData> RaidLevelExp;
  std::vector<EquipmentNewMetaData> EquipmentNew;
  std::vector<EquipmentSetMetaData> EquipmentSet;
  std::vector<CollectionMetaData> EquipCollection;
  std::vector<EquipAdditionalMetaData> EquipAdditional;
  std::vector<EquipExpMetaData> EquipExp;
  std::vector<QuestMetaData> Quest;
  std::vector<AchievementMetaData> Achievement;
  std::vector<SkillMetaData> Skill;
  std::vector<StageMetaData> Stage;
  std::vector<WaveNewMetaData> WaveNew;
  std::vector<DungeonMetaData> Dungeon;
  std::vector<ChallengeWaveMetaData> ChallengeWave;
  std::vector<ChallengeMetaData> Challenge;
  std::vector<RuneMetaData> Rune;
  std::vector<MasteryMetaData> Mastery;
  std::vector<ShopMetaData> Shop;
  std::vector<RebirthShopMetaData> RebirthShop;
  std::vector<RaidShopMetaData> RaidShop;
  std::vector<ChestMetaData> Chest;
  std::vector<ChestRewardMetaData> ChestReward;
  std::vector<AttendanceData> Attendance;
  std::vector<GuideMissionMetaData> GuideMission;
  // The leading :: is needed because the member has the same name as its row type, and inside the
  // struct the plain name would change its meaning.
  std::vector<::RankingReward> RankingReward;
  std::vector<RankingGroupMetaData> RankingGroup;
  std::vector<MimicMetaData> Mimic;
  std::vector<MembershipMetaData> Membership;
  std::vector<InfoMetaData> Info;
  std::vector<VideoUrlMetaData> VideoUrl;
  std::vector<PassEventMetaData> PassEvent;
  std::vector<PassRewardMetaData> PassReward;
  std::vector<NpcMetaData> Npc;
  std::vector<RaidMetaData> Raid;
  std::vector<RaidRewardMetaData> RaidReward;
  std::vector<MembershipShopMetaData> MembershipShop;
  std::vector<ServerMetaData> Server;
  std::vector<HeroesMetaData> Heroes;
  std::vector<HeroesUpgradeMetaData> HeroesUpgrade;
  std::vector<HeroesFriendshipMetaData> HeroesFriendship;
  std::vector<HeroesMazeMetaData> HeroesMaze;
  std::vector<EventRewardMetaData> EventReward;
  std::vector<CharGrowthMetaData> CharGrowth;
  std::vector<ForestMetaData> Forest;
  std::vector<FrozenMetaData> Frozen;
  std::vector<SpringMetaData> Spring;
  // SetServerSpecData sorts these by display_order before installing them, so their order in the
  // document matters only between equal values.
  std::vector<SkinMetaData> Skins;
  std::vector<MimicEquipmentRewardMetaData> MimicEquipmentReward;
  std::vector<BossRewardMetaData> BossReward;
  std::vector<PromotionMetaData> Promotion;
  std::vector<SeasonMetaData> Season;
  std::vector<JackPotMetaData> Jackpot;
  std::vector<StageDropMetaData> StageDrop;
  std::vector<RewardInfoMetaData> RewardInfo;
  std::vector<BackStreetMetaData> BackStreet;
  std::vector<DialogueMetaData> Dialogue;
  std::vector<ComebackEventMetaData> ComebackEvent;

  // Names the same 58 members in the order they are declared.
  FIELDS(ServerSpecData, GameConfig, LevelExp, RaidLevelExp, EquipmentNew, EquipmentSet,
         EquipCollection, EquipAdditional, EquipExp, Quest, Achievement, Skill, Stage, WaveNew,
         Dungeon, ChallengeWave, Challenge, Rune, Mastery, Shop, RebirthShop, RaidShop, Chest,
         ChestReward, Attendance, GuideMission, RankingReward, RankingGroup, Mimic, Membership,
         Info, VideoUrl, PassEvent, PassReward, Npc, Raid, RaidReward, MembershipShop, Server,
         Heroes, HeroesUpgrade, HeroesFriendship, HeroesMaze, EventReward, CharGrowth, Forest,
         Frozen, Spring, Skins, MimicEquipmentReward, BossReward, Promotion, Season, Jackpot,
         StageDrop, RewardInfo, BackStreet, Dialogue, ComebackEvent)
};
