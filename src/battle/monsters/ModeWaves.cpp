/*
 * Turns rows of the spec tables into ready monster records, one constructor for each side mode.
 * Most pick their row by level or wave, build records with MakeMonster and then overwrite what the
 * mode does differently, such as drop rate, rewards or boss rank. Forest, frozen, maze and spring
 * keep a pointer to their row and answer later questions from it, so the tables must outlive them.
 */
#include "battle/monsters/ModeWaves.h"

#include <cmath>

#include "data/spec/LanguageID.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Random.h"
#include "rules/store/DataManager.h"

namespace {

const SpecDataManager& Tables() { return *SpecDataManager::Instance(); }

// What all side modes give their monsters.
MonsterData MakeMonster(int id, int seq, const BigInteger& atk, const BigInteger& maxHp,
                        float speed, float atkDelay) {
  MonsterData m;
  m.id = id;
  m.seq = seq;
  m.atk = atk;
  m.maxHp = m.curHp = maxHp;
  m.speed = speed;
  m.atkDelay = atkDelay;
  m.criPower = 2;
  m.criRate = 0.2f;
  m.cType = CharacterType::NORMAL;
  return m;
}

// Changes the record it is given and returns that same one, so the result must be used while the
// argument lives.
MonsterData& Boss(MonsterData& m, int name) {
  m.cType = CharacterType::BOSS;
  m.name_key = name;
  return m;
}

template <class Row>
const Row& RowOrLast(const std::vector<Row>& rows, int id) {
  // Static, because callers keep the address of what is returned, even when the table is empty.
  static const Row nothing{};
  const Row* last = nullptr;
  // The rows needn't be sorted. With ids 1 to 50, wave 60 gets row 50, and so does any id missing
  // in between.
  for (const Row& row : rows) {
    if (row.id == id) return row;
    if (!last || row.id > last->id) last = &row;
  }
  return last ? *last : nothing;
}

// Either neighbour, so often that the mean is `value`.
int RoundByChance(float value) {
  // For 0.6 the roll lies between 0 and 1: it reaches 0.6 in four cases of ten and gives 0,
  // otherwise 1, which makes 0.6 on average.
  const int up = static_cast<int>(std::ceil(value));
  return value <= Random::Range(static_cast<float>(up - 1), static_cast<float>(up)) ? up - 1 : up;
}

}  // namespace

ChallengeWaveData::ChallengeWaveData(ChallengeType modeType, int level) : modeType(modeType) {
  // A wave may have several rows, so the mode's last wave is found first and then all its rows are
  // taken. If that is 30, level 45 uses the rows of wave 30.
  int last = 0;
  for (const auto& row : Tables().ChallengeWaves())
    if (row.mode_id == ToInt(modeType)) last = std::max(last, row.wave);
  for (const auto& row : Tables().ChallengeWaves()) {
    if (row.mode_id != ToInt(modeType) || row.wave != std::min(level, last)) continue;
    metaDatas.push_back(&row);
    for (int i = 0; i < row.count; ++i) {
      int id = row.cType == CharacterType::BOSS ? 20101 : 10201, seq = i;
      if (modeType == ChallengeType::BOSS) id = 20501;
      // The real level goes into seq, not the capped one: the third monster of a row at level 12
      // gets 12002, so seq differs from level to level.
      if (modeType == ChallengeType::TREASURE)
        id = 10401 + Random::Range(0, 3), seq = i + level * 1000;
      MonsterData m = MakeMonster(id, seq, row.atk, row.maxHp, 4, 1);
      m.cType = row.cType;
      m.name_key = row.name_key;
      m.rageTime = row.rage_time;
      m.dropRate = 1;
      monsterDatas.push_back(std::move(m));
    }
  }
}

DungeonData::DungeonData(DungeonType dType, int level) : dType(dType) {
  if (dType == DungeonType::COIN && level > NumberConst::DUNGEON_HARD_LV) {
    // Ten levels above the limit give 1.0 coin monsters and 0.2 jewel monsters, the latter being
    // one in a fifth of the runs. Elsewhere both counts stay 0.
    const auto above = static_cast<float>(level - NumberConst::DUNGEON_HARD_LV);
    coinCount = RoundByChance(above * 0.05f + 0.5f);
    jewelCount = RoundByChance(above * 0.01f + 0.1f);
  }
  // Only an exact level matches here; one without a row leaves the list empty.
  for (const auto& row : Tables().Dungeons()) {
    if (row.dType != dType || row.lv != level) continue;
    for (int i = 0; i < row.count; ++i) {
      int id = 0;
      if (dType == DungeonType::COIN) id = 10101 + Random::Range(0, 3);
      if (dType == DungeonType::EQUIP) id = 10501 + Random::Range(0, 2);
      if (dType == DungeonType::EXP) id = 10301;
      MonsterData m = MakeMonster(id, 0, row.atk, row.maxHp, 3, 1);
      m.dropRate = row.drop_rate;
      m.coin = row.coin;
      m.exp = row.exp;
      monsterDatas.push_back(std::move(m));
    }
  }
}

ForestData::ForestData(int wave) : metaData(&RowOrLast(Tables().Forests(), wave)) {
  // Everything is added through here so that totalAllHp includes the boss: ten monsters of 100 and
  // a boss multiple of 5 make 1500.
  const auto add = [this](MonsterData m) {
    m.dropRate = metaData->drop_rate;
    totalAllHp += m.maxHp;
    monsterDatas.push_back(std::move(m));
  };
  for (int i = 0; i < metaData->count; ++i)
    add(MakeMonster(metaData->asset_id, i, 0, metaData->maxHp, 0, 30));
  const auto* player = DataManager::Instance();
  // Without a player, or with a setting below 1, the boss still gets the HP of one ordinary
  // monster.
  const int multiple = player ? player->GetIntConfig(ConfigType::forest_boss_multiple) : 0;
  MonsterData boss =
      MakeMonster(60201, metaData->count + 1, 0, metaData->maxHp * std::max(1, multiple), 0, 0);
  add(Boss(boss, ToInt(LanguageID::COMMON_FOREST_GIANT)));
}
float ForestData::WaveTime() const { return metaData->time; }
int ForestData::ClearReward() const { return metaData->clear_rwd_cnt; }
int ForestData::BossReward() const { return metaData->boss_rwd_cnt; }
int ForestData::NormalReward() const { return metaData->rwd_cnt; }

FrozenData::FrozenData(int wave) : metaData(&RowOrLast(Tables().Frozens(), wave)) {
  // The reference points into the vector and holds only until the next add.
  const auto add = [this](int id, int seq) -> MonsterData& {
    MonsterData m = MakeMonster(id, seq, metaData->atk, metaData->maxHp, id == 70102 ? 15 : 5, 0);
    m.dropRate = 1;
    return monsterDatas.emplace_back(std::move(m));
  };
  // A boss wave has the boss alone and sets only bossReward; the other waves set only
  // normalReward.
  if (metaData->isBossStage) {
    Boss(add(70201, 1), ToInt(LanguageID::COMMON_BOSS_FROZEN_VALLEY));
    bossReward = metaData->boss_rwd_cnt;
    return;
  }
  normalReward = metaData->rwd_cnt;
  // Each kind counts seq from 0 again, so seq is unique only together with the id.
  for (int i = 0; i < metaData->mon_normal_cnt; ++i) add(70101, i);
  for (int i = 0; i < metaData->mon_range_cnt; ++i) add(70103, i);
  for (int i = 0; i < metaData->mon_speed_cnt; ++i) add(70102, i);
}
float FrozenData::WaveTime() const { return metaData->time; }
int FrozenData::ClearReward() const { return metaData->clear_rwd_cnt; }
bool FrozenData::IsBossStage() const { return metaData->isBossStage; }

HeroesMazeData::HeroesMazeData(int level)
    : mazeMetaData(&RowOrLast(Tables().GetHeroesMazeMetaData(), level)) {
  const auto& row = *mazeMetaData;
  for (int i = 0; i < row.count; ++i)
    monsterDatas.push_back(MakeMonster(50001, i, row.atk, row.maxHp, 3, 0));
  // The others have seq 0 to count - 1, so count + 1 can't meet one of them.
  MonsterData boss =
      MakeMonster(50002, row.count + 1, row.atk, row.maxHp * NumberConst::MAZE_BOSS_MULTIPLE, 3, 0);
  monsterDatas.push_back(Boss(boss, 0));
}

RaidData::RaidData(RaidType raid_type, int lv) : lv(lv), raid_type(raid_type) {
  for (const auto& row : Tables().Raids()) {
    if (row.raid_type != raid_type || row.lv != lv) continue;
    MonsterData m = MakeMonster(row.monster_id, 0, row.atk, row.maxHp, row.speed, row.atkDelay);
    m.def = row.def;
    // A row with 1.2 is cut to 0.9, so the resistance never reaches the whole.
    m.damageRed = std::min(0.9f, row.damage_resist);
    m.criRate = row.cri_rate;
    m.criPower = row.cri_power;
    m.cType = row.cType;
    m.name_key = row.name_key;
    monsterDatas.push_back(std::move(m));
    maxHp = row.maxHp;
    attr_recmd = row.attr_recmd;
  }
}

// Members are set up in the order the struct declares them; metaData must stay ahead of the two
// counts that read it.
SpringData::SpringData(int wave)
    : metaData(&RowOrLast(Tables().Springs(), wave)),
      bossReward(metaData->boss_rwd_cnt),
      activeMonster(metaData->activeMonster_cnt) {
  monsterData.id = 7;
  monsterData.cType = CharacterType::MONSTER_SPRING;
  monsterData.dropRate = 1;
  monsterData.maxHp = monsterData.curHp = metaData->maxHp;
  monsterData.name_key = ToInt(LanguageID::COMMON_SPRING_BLOSSOM);
}
float SpringData::WaveTime() const { return metaData->time; }
int SpringData::ClearReward() const { return metaData->clear_rwd_cnt; }
BigInteger SpringData::MaxHp() const { return metaData->maxHp; }

std::optional<SpringCharacterID> SpringData::IncreaseSpiritCharacterID(SpringCharacterID id,
                                                                       int increaseIndex) {
  // TIER4 and 1 give TIER5; TIER4 and 2 go past the end and give nothing.
  const int next = ToInt(id) + increaseIndex;
  if (next > ToInt(SpringCharacterID::TIER5)) return {};
  return static_cast<SpringCharacterID>(next);
}
