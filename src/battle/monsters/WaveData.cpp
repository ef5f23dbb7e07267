/*
 * Builds the spawn list of one stage from the spec tables. The constructor picks the wave rows and
 * the drop row that cover the stage, then makes one boss or a shuffled run of normal monsters.
 * AddMonster turns each picked row into a MonsterData with its values grown to the stage. If no
 * wave row fits, monsterDatas stays empty although targetWaveCount may be set.
 */
#include "battle/monsters/WaveData.h"

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/NumberUtil.h"
#include "rules/store/DataManager.h"

using NumberUtil::BigIntMultiply;

WaveData::WaveData(int stageNumber, bool isBossStage) {
  const auto& tables = *SpecDataManager::Instance();
  // The division is whole: stage 12 adds spawn_increase_cnt twice, stages 1 to 4 not at all.
  // Without a row the count stays 0.
  if (const auto* row = tables.GetStageMetaDataByStage(stageNumber))
    targetWaveCount = row->target_spawn_cnt + stageNumber / 5 * row->spawn_increase_cnt;

  const auto kind = isBossStage ? CharacterType::BOSS : CharacterType::NORMAL;
  // stage_max is exclusive. For normal waves 0 means without end; a boss row with 0 never matches.
  // The pointers kept are to the table's own rows, so they last only as long as the tables do.
  for (const auto& row : tables.NewWaves())
    if (row.cType == kind && row.stage_min <= stageNumber &&
        (stageNumber < row.stage_max || (!isBossStage && row.stage_max == 0)))
      metaDatas.push_back(&row);
  const StageDropMetaData* drop = nullptr;
  // The first fitting row wins. Here a stage_max of 0 is not open-ended, so drop can stay null.
  for (const auto& row : tables.StageDrop())
    if (!drop && row.cType == kind && row.stage_min <= stageNumber && stageNumber < row.stage_max)
      drop = &row;
  if (metaDatas.empty()) return;

  if (isBossStage) {
    AddMonster(stageNumber, *Quarnel::Utils::RandomPick(metaDatas), drop);
    return;
  }
  const int count = NumberConst::MONSTER_LOOP_COUNT;
  // Each row enters the pool in proportion to its spawn_rate: a share of 30 and a rate of 2 give
  // 60 copies. With more rows than count the share is 0 and the pool stays empty, hence the check
  // before the modulo below.
  const int share = count / static_cast<int>(metaDatas.size());
  std::vector<const WaveNewMetaData*> pool;
  for (const auto* row : metaDatas)
    for (int i = 0; i < share * row->spawn_rate; ++i) pool.push_back(row);
  if (pool.empty()) return;
  Quarnel::Utils::Shuffle(pool);
  for (size_t i = 0; i < static_cast<size_t>(count); ++i)  // a short pool goes round
    AddMonster(stageNumber, *pool[i % pool.size()], drop);
}

void WaveData::AddMonster(int stageNumber, const WaveNewMetaData& row,
                          const StageDropMetaData* drop) {
  // Stands in for a missing drop row so that the fields below can be read without null checks.
  static const StageDropMetaData nothing;
  if (!drop) drop = &nothing;
  // Counted from the wave row's stage_min, for the drop values too. Stage 14 with stage_min 10
  // gives 4, so an atk of 100 with atk_inc 0.1 becomes 100 + 40 = 140.
  const float d = static_cast<float>(stageNumber - row.stage_min);
  const float up = std::max(0.0f, d);
  // Each stage adds a share of the first one's value.
  const auto grown = [d](auto base, float growth) {
    return base + RoundToLong(growth * (static_cast<float>(base) * d));
  };

  MonsterData m;
  m.id = row.monster_id;
  m.atk = row.atk + BigIntMultiply(row.atk, row.atk_inc * up);
  m.speed = row.speed;
  m.maxHp = m.curHp = row.maxHp + BigIntMultiply(row.maxHp, row.maxHp_inc * up);
  m.atkDelay = row.atkDelay;
  m.criRate = row.cri_rate;
  m.criPower = row.cri_power;
  m.exp = grown(drop->exp, drop->exp_inc);
  m.dropCount = static_cast<int>(grown(drop->essence, drop->essence_inc));
  m.dropRate = drop->essence_drop + drop->essence_drop_inc * (drop->essence_drop * d);
  // The VIP bonus multiplies only the essence rate, after its growth; stoneDropRate below goes
  // without it.
  if (const auto* player = DataManager::Instance())
    m.dropRate *= 1 + player->GetCurVipData().item_drop_rate;
  m.cType = row.cType;
  m.name_key = row.name_key;
  m.coin = drop->coin + BigIntMultiply(drop->coin, drop->coin_inc * up);
  m.stone = drop->stone + RoundToLong(drop->stone_inc * d * static_cast<float>(drop->stone));
  m.stoneDropRate = drop->stone_drop + drop->stone_drop_inc * (drop->stone_drop * d);
  m.rageTime = row.rage_time;
  monsterDatas.push_back(std::move(m));
}
