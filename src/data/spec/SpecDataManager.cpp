/*
 * Installs the tables and the language texts and answers lookups over them. SetServerSpecData
 * prepares the rows while they can still be changed, moves them into data_, and then has Index
 * rebuild the maps and region lists, which point into data_. A lookup by a mapped key goes through
 * those maps, while conditions such as a range, a time or a shared group are met by scanning a
 * table in order. Installing again destroys the old rows, so pointers handed out earlier must not
 * be kept.
 */
#include "data/spec/SpecDataManager.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"

namespace {

// Scans in table order, so the earliest match wins; the result points into rows and lives only as
// long as they do.
template <class Row, class Match>
const Row* First(const std::vector<Row>& rows, Match match) {
  const auto found = std::find_if(rows.begin(), rows.end(), match);
  return found == rows.end() ? nullptr : &*found;
}

template <class Row, class Match>
std::vector<const Row*> All(const std::vector<Row>& rows, Match match) {
  std::vector<const Row*> found;
  for (const Row& row : rows)
    if (match(row)) found.push_back(&row);
  return found;
}

}  // namespace

// Key is left open because a pointer to an inherited member, such as &ShopMetaData::id, has the
// base type in its own type. emplace doesn't replace an entry, so of two rows with id 7 the
// earlier one is kept.
template <class Row, class Key>
void SpecDataManager::IndexBy(const std::vector<Row>& rows, Key key, Rows<Row>& index) {
  index.byKey.clear();
  index.byKey.reserve(rows.size());
  for (const Row& row : rows) index.byKey.emplace(row.*key, &row);
}

// Starts with an empty document, so the table getters can dereference data_ before anything is
// installed.
SpecDataManager::SpecDataManager() : data_(std::make_unique<ServerSpecData>()) {}

void SpecDataManager::SetServerSpecData(ServerSpecData data) {
  for (SkinMetaData& skin : data.Skins) skin.UpdateList();
  // Must come before Index, which stores addresses of skins; sorting later would leave the map
  // pointing at the wrong rows. Ties keep their document order.
  std::stable_sort(data.Skins.begin(), data.Skins.end(),
                   [](const SkinMetaData& a, const SkinMetaData& b) {
                     return a.display_order < b.display_order;
                   });
  for (MimicMetaData& mimic : data.Mimic) mimic.UpdateList();

  // Frees the previous document, which leaves the table maps with dead pointers until Index has
  // run.
  data_ = std::make_unique<const ServerSpecData>(std::move(data));
  isDataLoaded_ = true;
  Index();
}

void SpecDataManager::SetServerLanguageData(std::vector<LanguageMetaData> data) {
  languages_ = std::move(data);
  IndexBy(languages_, &LanguageMetaData::id, languageRows_);
}

void SpecDataManager::Index() {
  IndexBy(data_->Quest, &QuestMetaData::id, questRows_);
  IndexBy(data_->Achievement, &AchievementMetaData::id, achievementRows_);
  IndexBy(data_->Skill, &SkillMetaData::id, skillRows_);
  IndexBy(data_->Rune, &RuneMetaData::id, runeRows_);
  IndexBy(data_->Mastery, &MasteryMetaData::id, masteryRows_);
  IndexBy(data_->EquipAdditional, &EquipAdditionalMetaData::id, equipAdditionalRows_);
  IndexBy(data_->Stage, &StageMetaData::id, stageRows_);
  IndexBy(data_->EquipmentNew, &EquipmentNewMetaData::id, equipmentNewRows_);
  IndexBy(data_->EquipCollection, &CollectionMetaData::id, equipCollectionRows_);
  IndexBy(data_->Shop, &ShopMetaData::id, shopRows_);
  IndexBy(data_->RebirthShop, &RebirthShopMetaData::id, rebirthShopRows_);
  IndexBy(data_->Chest, &ChestMetaData::id, chestRows_);
  IndexBy(data_->Challenge, &ChallengeMetaData::id, challengeRows_);
  IndexBy(data_->GuideMission, &GuideMissionMetaData::id, guideMissionRows_);
  IndexBy(data_->Npc, &NpcMetaData::id, npcRows_);
  IndexBy(data_->Heroes, &HeroesMetaData::id, heroesRows_);
  IndexBy(data_->HeroesFriendship, &HeroesFriendshipMetaData::id, heroesFriendshipRows_);
  IndexBy(data_->HeroesMaze, &HeroesMazeMetaData::id, heroesMazeRows_);
  IndexBy(data_->Forest, &ForestMetaData::id, forestRows_);
  IndexBy(data_->Frozen, &FrozenMetaData::id, frozenRows_);
  IndexBy(data_->Spring, &SpringMetaData::id, springRows_);
  IndexBy(data_->Raid, &RaidMetaData::id, raids_);
  IndexBy(data_->PassReward, &PassRewardMetaData::id, passRewardRows_);
  IndexBy(data_->PassEvent, &PassEventMetaData::id, passEventRows_);
  IndexBy(data_->ComebackEvent, &ComebackEventMetaData::id, comebackEventRows_);
  IndexBy(data_->RaidReward, &RaidRewardMetaData::id, raidRewardRows_);
  IndexBy(data_->Skins, &SkinMetaData::id, skins_);
  IndexBy(data_->LevelExp, &LevelExpMetaData::lv, levels_);
  IndexBy(data_->RaidLevelExp, &RaidLevelExpMetaData::lv, raidLevels_);

  gameConfig_.clear();
  for (const GameConfigData& row : data_->GameConfig) gameConfig_.emplace(row.key, &row);

  // The region lists hold pointers, so sorting them by stage_min leaves data_->Stage in its own
  // order.
  regions_.clear();
  for (const StageMetaData& row : data_->Stage) regions_[row.region].push_back(&row);
  for (auto& [region, stages] : regions_)
    std::stable_sort(
        stages.begin(), stages.end(),
        [](const StageMetaData* a, const StageMetaData* b) { return a->stage_min < b->stage_min; });
}

// Ranges are half-open: a row with stage_min 1 and stage_max 101 covers stages 1 to 100, and stage
// 101 belongs to a row that starts there.
const StageMetaData* SpecDataManager::GetStageMetaDataByStage(int stage) const {
  return First(data_->Stage,
               [&](auto& row) { return row.stage_min <= stage && stage < row.stage_max; });
}

const CharGrowthMetaData* SpecDataManager::GetCharGrowthMetaData(int lv) const {
  return First(data_->CharGrowth, [&](auto& row) { return row.lv_min <= lv && lv < row.lv_max; });
}

const RankingReward* SpecDataManager::GetGroupRewardData(int group, int modeID) const {
  return First(data_->RankingReward,
               [&](auto& row) { return row.group_key == group && row.mode_id == modeID; });
}

const SeasonMetaData* SpecDataManager::GetSeasonMetaData(ContentType seasonType) const {
  return First(data_->Season, [&](auto& row) { return row.content_type == seasonType; });
}

// Gives the exact row if there is one, else the row of that grade with the highest enhance. With
// rows 0 to 5, asking for 3 gives 3 and asking for 8 gives 5; a gap in the rows also leads to the
// highest. Null means that the grade has no rows.
const HeroesUpgradeMetaData* SpecDataManager::GetHeroUpgradeMeta(int grade, int enhance) const {
  const HeroesUpgradeMetaData* top = nullptr;
  for (const HeroesUpgradeMetaData& row : data_->HeroesUpgrade) {
    if (row.grade != grade) continue;
    if (row.enhance == enhance) return &row;
    if (!top || row.enhance > top->enhance) top = &row;
  }
  return top;
}

const ComebackEventMetaData* SpecDataManager::GetCurrentComebackEventData() const {
  const DateTime now = ServerTime::UtcNow();
  return First(data_->ComebackEvent, [&](auto& row) { return row.start < now && now < row.end; });
}

const GameConfigData* SpecDataManager::GetGameConfig(const std::string& configKey) const {
  const auto found = gameConfig_.find(configKey);
  return found == gameConfig_.end() ? nullptr : found->second;
}

std::vector<const ChestRewardMetaData*> SpecDataManager::GetChestRewards(int id) const {
  return All(data_->ChestReward, [&](auto& row) { return row.chest_id == id; });
}

std::vector<const RebirthShopMetaData*> SpecDataManager::GetRebirthShopDatasByPriceType(
    PriceType type) const {
  return All(data_->RebirthShop, [&](auto& row) { return row.price_type == type; });
}

std::vector<const WaveNewMetaData*> SpecDataManager::GetWaveData(int stage) const {
  return All(data_->WaveNew,
             [&](auto& row) { return row.stage_min <= stage && stage < row.stage_max; });
}

std::vector<const MimicEquipmentRewardMetaData*> SpecDataManager::GetMimicEquipmentRewardData(
    int mimicLevel) const {
  return All(data_->MimicEquipmentReward, [&](auto& row) { return row.mimic_level == mimicLevel; });
}

std::vector<const PromotionMetaData*> SpecDataManager::GetPromotionMetaData(int serverId) const {
  return All(data_->Promotion, [&](auto& row) { return row.target_server == serverId; });
}

std::vector<const DialogueMetaData*> SpecDataManager::GetDialogueList(DialogueType type) const {
  return All(data_->Dialogue, [&](auto& row) { return row.type == type; });
}

// Tests only the address for the current language; the caller must then read that same field, as
// the other may be empty.
std::vector<const VideoUrlMetaData*> SpecDataManager::GetMyLangaugeVideoList() const {
  const bool korean = LanguageManager::CurrentLanguage() == Language::KR;
  return All(data_->VideoUrl, [&](auto& row) { return !(korean ? row.url : row.url_en).empty(); });
}

const std::vector<const StageMetaData*>& SpecDataManager::GetRegionMetaData(int region) const {
  // Lives as long as the program, so an unknown region can return a reference too.
  static const std::vector<const StageMetaData*> none;
  const auto found = regions_.find(region);
  return found == regions_.end() ? none : found->second;
}

int SpecDataManager::GetRegionMax() const {
  return regions_.empty() ? 0 : regions_.rbegin()->first;
}

// The percentage is applied first and the 100 divided out afterwards: maxHp 2000 at 50 gives
// 100000 / 100 = 1000. raidIndex is matched against the row's id, not its position; an unknown one
// gives a default BigInteger.
BigInteger SpecDataManager::GetRaidMonsterHp(int raidIndex, float hpPercent) const {
  const RaidMetaData* row = Find(raids_, raidIndex);
  return row ? BigInteger(NumberUtil::BigIntMultiply(row->maxHp, hpPercent) / 100) : BigInteger();
}

// The first level has the bare base_rate and each further one adds inc_rate: base 5 and inc 0.5 at
// lv 11 give 5 + 0.5 * 10 = 10. Levels below 1 count as 1, and an unknown rune gives an empty
// text.
std::string SpecDataManager::GetRuneDesc(RuneID id, int lv) const {
  const RuneMetaData* row = GetRuneMetaData(static_cast<int>(id));
  if (!row) return {};
  const float rate = row->base_rate + row->inc_rate * static_cast<float>(std::max(lv - 1, 0));
  return row->DescAt(rate);
}
