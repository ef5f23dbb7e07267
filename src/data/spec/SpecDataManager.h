/*
 * Keeps the tables in memory and gives read access to them as whole tables by reference, as single
 * rows by key, and as selections built on request. Table rows sit in one ServerSpecData behind
 * data_, while the private maps hold only pointers into it, or into languages_ for the texts.
 * SetServerSpecData replaces the document and rebuilds its maps; SetServerLanguageData does the
 * same for the texts. Before the first install the tables are empty and lookups give null, so
 * readers who must tell an unloaded store from a missing row ask IsDataLoaded.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/spec/ServerSpecData.h"
#include "foundation/core/GameObjectSingleton.h"

// The installed tables and texts, and what the game asks of them. Rows belong to the store, are
// shared by all readers and never change; a row that isn't there is null.
class SpecDataManager : public GameObjectSingleton<SpecDataManager> {
 public:
  // Neither setter below touches the two version numbers, so installing new data doesn't change
  // them by itself.
  int LangaugeVersion = 0;
  int SpecVersion = 0;

  SpecDataManager();
  // Takes the document by value, and as ServerSpecData can't be copied, callers hand over a
  // temporary or use std::move. Row pointers and table references obtained earlier are dead
  // afterwards, apart from those to language rows.
  void SetServerSpecData(ServerSpecData data);
  // Replaces the texts alone, so earlier pointers from GetLanguageData die while table rows live
  // on. The two installs can come in either order.
  void SetServerLanguageData(std::vector<LanguageMetaData> data);
  // True from the first SetServerSpecData onwards, even if that document was empty; language data
  // has no say in it.
  bool IsDataLoaded() const { return isDataLoaded_; }

  // The getters from here to ComebackEvent return the stored vectors themselves. Rows are in
  // document order, save that Skins is sorted by display_order. Bind the result to a const
  // reference, since storing it by value copies the whole table.
  const std::vector<LanguageMetaData>& Languages() const { return languages_; }
  const std::vector<GameConfigData>& GameConfig() const { return data_->GameConfig; }
  const std::vector<MembershipMetaData>& Memberships() const { return data_->Membership; }
  const std::vector<LevelExpMetaData>& LevelExps() const { return data_->LevelExp; }
  const std::vector<InfoMetaData>& Infos() const { return data_->Info; }
  const std::vector<RaidLevelExpMetaData>& RaidLevelExps() const { return data_->RaidLevelExp; }
  const std::vector<VideoUrlMetaData>& VideoUrls() const { return data_->VideoUrl; }
  const std::vector<EquipmentNewMetaData>& EquipmentNews() const { return data_->EquipmentNew; }
  const std::vector<PassEventMetaData>& PassEvents() const { return data_->PassEvent; }
  const std::vector<EquipmentSetMetaData>& EquipmentSets() const { return data_->EquipmentSet; }
  const std::vector<PassRewardMetaData>& PassRewards() const { return data_->PassReward; }
  const std::vector<CollectionMetaData>& Collections() const { return data_->EquipCollection; }
  const std::vector<NpcMetaData>& Npcs() const { return data_->Npc; }
  const std::vector<EquipAdditionalMetaData>& EquipAdditionals() const {
    return data_->EquipAdditional;
  }
  const std::vector<RaidMetaData>& Raids() const { return data_->Raid; }
  const std::vector<EquipExpMetaData>& EquipExps() const { return data_->EquipExp; }
  const std::vector<RaidRewardMetaData>& RaidRewards() const { return data_->RaidReward; }
  const std::vector<QuestMetaData>& Quests() const { return data_->Quest; }
  const std::vector<MembershipShopMetaData>& MembershipShops() const {
    return data_->MembershipShop;
  }
  const std::vector<AchievementMetaData>& Achievements() const { return data_->Achievement; }
  const std::vector<ServerMetaData>& Servers() const { return data_->Server; }
  const std::vector<SkillMetaData>& Skills() const { return data_->Skill; }
  const std::vector<HeroesMetaData>& HeroesMetas() const { return data_->Heroes; }
  const std::vector<StageMetaData>& Stages() const { return data_->Stage; }
  const std::vector<HeroesUpgradeMetaData>& HeroesUpgrades() const { return data_->HeroesUpgrade; }
  const std::vector<WaveNewMetaData>& NewWaves() const { return data_->WaveNew; }
  const std::vector<HeroesFriendshipMetaData>& HeroesFriendships() const {
    return data_->HeroesFriendship;
  }
  const std::vector<DungeonMetaData>& Dungeons() const { return data_->Dungeon; }
  const std::vector<HeroesMazeMetaData>& GetHeroesMazeMetaData() const { return data_->HeroesMaze; }
  const std::vector<ChallengeWaveMetaData>& ChallengeWaves() const { return data_->ChallengeWave; }
  const std::vector<EventRewardMetaData>& EventRewards() const { return data_->EventReward; }
  const std::vector<ChallengeMetaData>& Challenges() const { return data_->Challenge; }
  const std::vector<CharGrowthMetaData>& CharGrowths() const { return data_->CharGrowth; }
  const std::vector<RuneMetaData>& Runes() const { return data_->Rune; }
  const std::vector<ForestMetaData>& Forests() const { return data_->Forest; }
  const std::vector<MasteryMetaData>& Masteries() const { return data_->Mastery; }
  const std::vector<FrozenMetaData>& Frozens() const { return data_->Frozen; }
  const std::vector<ShopMetaData>& Shops() const { return data_->Shop; }
  const std::vector<SpringMetaData>& Springs() const { return data_->Spring; }
  const std::vector<RebirthShopMetaData>& RebirthShops() const { return data_->RebirthShop; }
  const std::vector<SkinMetaData>& Skins() const { return data_->Skins; }
  const std::vector<RaidShopMetaData>& GetRaidShopMetaData() const { return data_->RaidShop; }
  const std::vector<MimicEquipmentRewardMetaData>& MimicEquipmentRewards() const {
    return data_->MimicEquipmentReward;
  }
  const std::vector<ChestMetaData>& Chests() const { return data_->Chest; }
  const std::vector<BossRewardMetaData>& BossRewards() const { return data_->BossReward; }
  const std::vector<AttendanceData>& Attendances() const { return data_->Attendance; }
  const std::vector<PromotionMetaData>& Promotion() const { return data_->Promotion; }
  const std::vector<GuideMissionMetaData>& GuideMissions() const { return data_->GuideMission; }
  const std::vector<SeasonMetaData>& Season() const { return data_->Season; }
  const std::vector<RankingGroupMetaData>& RankingGroups() const { return data_->RankingGroup; }
  const std::vector<JackPotMetaData>& Jackpots() const { return data_->Jackpot; }
  const std::vector<MimicMetaData>& Mimics() const { return data_->Mimic; }
  const std::vector<StageDropMetaData>& StageDrop() const { return data_->StageDrop; }
  const std::vector<BackStreetMetaData>& GetBackStreetMetaData() const { return data_->BackStreet; }
  const std::vector<RewardInfoMetaData>& RewardInfo() const { return data_->RewardInfo; }
  const std::vector<DialogueMetaData>& Dialogue() const { return data_->Dialogue; }
  const std::vector<ComebackEventMetaData>& ComebackEvent() const { return data_->ComebackEvent; }

  // By id; of several rows the first counts.
  const QuestMetaData* GetQuestData(int id) const { return Find(questRows_, id); }
  const AchievementMetaData* GetAchievementData(int id) const { return Find(achievementRows_, id); }
  const SkillMetaData* GetSkillMetaData(int id) const { return Find(skillRows_, id); }
  const RuneMetaData* GetRuneMetaData(int id) const { return Find(runeRows_, id); }
  const MasteryMetaData* GetMasteryMetaData(int id) const { return Find(masteryRows_, id); }
  const EquipAdditionalMetaData* GetEquipAdditionalMetaData(int id) const {
    return Find(equipAdditionalRows_, id);
  }
  const StageMetaData* GetStageMetaData(int id) const { return Find(stageRows_, id); }
  const EquipmentNewMetaData* GetEquipmentMetaData(int id) const {
    return Find(equipmentNewRows_, id);
  }
  const CollectionMetaData* GetEquipCollectionMetaData(int id) const {
    return Find(equipCollectionRows_, id);
  }
  const ShopMetaData* GetShopData(int id) const { return Find(shopRows_, id); }
  const RebirthShopMetaData* GetRebirthShopData(int id) const { return Find(rebirthShopRows_, id); }
  const ChestMetaData* GetChestMetaData(int id) const { return Find(chestRows_, id); }
  const ChallengeMetaData* GetChallengeMetaData(int id) const { return Find(challengeRows_, id); }
  const GuideMissionMetaData* GetGuideMissionMetaData(int id) const {
    return Find(guideMissionRows_, id);
  }
  const NpcMetaData* GetNpcMetaData(int id) const { return Find(npcRows_, id); }
  const HeroesMetaData* GetHeroesMetaData(int id) const { return Find(heroesRows_, id); }
  const HeroesFriendshipMetaData* GetHeroesFriendshipMetaData(int id) const {
    return Find(heroesFriendshipRows_, id);
  }
  // Shares its name with the getter above that takes no argument and returns the whole table; the
  // id picks a single row.
  const HeroesMazeMetaData* GetHeroesMazeMetaData(int id) const {
    return Find(heroesMazeRows_, id);
  }
  const ForestMetaData* GetForestMetaData(int id) const { return Find(forestRows_, id); }
  const FrozenMetaData* GetFrozenMetaData(int id) const { return Find(frozenRows_, id); }
  const SpringMetaData* GetSpringMetaData(int id) const { return Find(springRows_, id); }
  const PassRewardMetaData* GetPassRewardMetaData(int id) const {
    return Find(passRewardRows_, id);
  }
  const PassEventMetaData* GetPassEventMetaData(int id) const { return Find(passEventRows_, id); }
  const ComebackEventMetaData* GetComebackEventMetaData(int id) const {
    return Find(comebackEventRows_, id);
  }
  const RaidRewardMetaData* GetRaidRewardMetaData(int id) const {
    return Find(raidRewardRows_, id);
  }
  const SkinMetaData* GetSkinMetaData(int skinId) const { return Find(skins_, skinId); }
  const LanguageMetaData* GetLanguageData(int id) const { return Find(languageRows_, id); }

  // Needs an exact match on lv: a level past the last row gives null, not the last row, unlike
  // GetHeroUpgradeMeta.
  const LevelExpMetaData* GetLevelExpMetaData(int lv) const { return Find(levels_, lv); }
  const RaidLevelExpMetaData* GetRaidLevelExpMetaData(int lv) const {
    return Find(raidLevels_, lv);
  }
  // Takes a stage number and finds the row whose range holds it, whereas GetStageMetaData takes a
  // row's id.
  const StageMetaData* GetStageMetaDataByStage(int stage) const;
  const CharGrowthMetaData* GetCharGrowthMetaData(int lv) const;
  const ::RankingReward* GetGroupRewardData(int group, int modeID) const;
  // If several seasons share a content type, the first in the table is given; no date is examined.
  const SeasonMetaData* GetSeasonMetaData(ContentType seasonType) const;
  // Past the last star of a grade, that last one.
  const HeroesUpgradeMetaData* GetHeroUpgradeMeta(int grade, int enhance) const;
  // Null when the UTC time lies within no event, and also exactly at a start or end. The answer
  // can change between two calls, so keep the row if several steps must agree.
  const ComebackEventMetaData* GetCurrentComebackEventData() const;
  // Null for an unknown key, so check before reading; of rows with the same key the first counts.
  const GameConfigData* GetGameConfig(const std::string& configKey) const;

  // The lists from here to GetMyLangaugeVideoList are built by scanning a whole table at each
  // call, so hold on to the result rather than calling again in a loop. The vector belongs to the
  // caller, the rows still to the store. The id is that of the chest, matched against chest_id.
  std::vector<const ChestRewardMetaData*> GetChestRewards(int id) const;
  std::vector<const RebirthShopMetaData*> GetRebirthShopDatasByPriceType(PriceType type) const;
  // A stage can lie in the ranges of several rows, and all of these are returned, in table order.
  std::vector<const WaveNewMetaData*> GetWaveData(int stage) const;
  std::vector<const MimicEquipmentRewardMetaData*> GetMimicEquipmentRewardData(
      int mimicLevel) const;
  std::vector<const PromotionMetaData*> GetPromotionMetaData(int serverId) const;
  std::vector<const DialogueMetaData*> GetDialogueList(DialogueType type) const;
  std::vector<const VideoUrlMetaData*> GetMyLangaugeVideoList() const;

  // Ordered by stage_min, whatever the order in the table. An unknown region gives a shared empty
  // list, so the reference can be used without a check; it holds until the next SetServerSpecData.
  const std::vector<const StageMetaData*>& GetRegionMetaData(int region) const;
  int GetRegionMax() const;  // 0 without stages

  BigInteger GetRaidMonsterHp(int raidIndex, float hpPercent) const;  // 100: all of it
  std::string GetRuneDesc(RuneID id, int lv) const;

 private:
  // One map type for all of them keeps this header quick to compile.
  template <class Row>
  struct Rows {
    // The pointer's type is dropped here and remembered by Row alone. Find must cast back to the
    // type that IndexBy stored; as both take Rows<Row>, the compiler holds them to it.
    std::unordered_map<int, const void*> byKey;
  };

  template <class Row>
  static const Row* Find(const Rows<Row>& rows, int key) {
    const auto found = rows.byKey.find(key);
    return found == rows.byKey.end() ? nullptr : static_cast<const Row*>(found->second);
  }
  template <class Row, class Key>
  static void IndexBy(const std::vector<Row>& rows, Key key, Rows<Row>& index);
  // Has to run after each change of data_ and before the next lookup; a new table map needs its
  // line there, or its lookups find nothing.
  void Index();

  // Filled by the constructor, as the getters dereference it without a check. Const, because the
  // maps hold addresses of its rows.
  std::unique_ptr<const ServerSpecData> data_;
  bool isDataLoaded_ = false;
  std::vector<LanguageMetaData> languages_;
  // Ordered, unlike the other maps, so that the last key is the highest region for GetRegionMax.
  std::map<int, std::vector<const StageMetaData*>> regions_;
  std::unordered_map<std::string, const GameConfigData*> gameConfig_;

  Rows<QuestMetaData> questRows_;
  Rows<AchievementMetaData> achievementRows_;
  Rows<SkillMetaData> skillRows_;
  Rows<RuneMetaData> runeRows_;
  Rows<MasteryMetaData> masteryRows_;
  Rows<EquipAdditionalMetaData> equipAdditionalRows_;
  Rows<StageMetaData> stageRows_;
  Rows<EquipmentNewMetaData> equipmentNewRows_;
  Rows<CollectionMetaData> equipCollectionRows_;
  Rows<ShopMetaData> shopRows_;
  Rows<RebirthShopMetaData> rebirthShopRows_;
  Rows<ChestMetaData> chestRows_;
  Rows<ChallengeMetaData> challengeRows_;
  Rows<GuideMissionMetaData> guideMissionRows_;
  Rows<NpcMetaData> npcRows_;
  Rows<HeroesMetaData> heroesRows_;
  Rows<HeroesFriendshipMetaData> heroesFriendshipRows_;
  Rows<HeroesMazeMetaData> heroesMazeRows_;
  Rows<ForestMetaData> forestRows_;
  Rows<FrozenMetaData> frozenRows_;
  Rows<SpringMetaData> springRows_;
  // Serves GetRaidMonsterHp; no getter hands out a raid by id.
  Rows<RaidMetaData> raids_;
  Rows<PassRewardMetaData> passRewardRows_;
  Rows<PassEventMetaData> passEventRows_;
  Rows<ComebackEventMetaData> comebackEventRows_;
  Rows<RaidRewardMetaData> raidRewardRows_;
  Rows<SkinMetaData> skins_;
  Rows<LanguageMetaData> languageRows_;
  // This map and the next are keyed by lv in place of id.
  Rows<LevelExpMetaData> levels_;
  Rows<RaidLevelExpMetaData> raidLevels_;
};
