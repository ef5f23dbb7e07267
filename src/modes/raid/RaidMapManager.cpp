/*
 * Runs one fight against a raid dragon, from spawning it to reporting the result. Begin puts the
 * dragon on the map with the hit points the server has left it, AddDamage sums what is dealt, and
 * Tick runs the clock down. The fight ends through FinishGamePrograss or ClearMonsterAction, and
 * isFinish lets just the first of them through to ResultRecord. That sends the damage as a
 * percentage of full hit points, and OnResult leaves the raid, or offers to send again if nothing
 * came back.
 */
#include "modes/raid/RaidMapManager.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterRaid.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "ingame/InGameManager.h"
#include "modes/raid/RaidResultPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"

namespace {

const RaidMetaData& RowOf(const RaidInfoData& info) { return RaidRules::Row(info.raid_index); }

MonsterRaid* CreateDragon(RaidType type, const std::string& figure, GameObject* parent,
                          const glm::vec3& place) {
  switch (type) {
    case RaidType::RED:
      return CreateFighter<MonsterRaidRed>(figure, parent, place);
    case RaidType::GREEN:
      return CreateFighter<MonsterRaidGreen>(figure, parent, place);
    case RaidType::BLUE:
      return CreateFighter<MonsterRaidBlue>(figure, parent, place);
    case RaidType::GOLD:
      return CreateFighter<MonsterRaidGold>(figure, parent, place);
    default:
      return CreateFighter<MonsterRaid>(figure, parent, place);
  }
}

}  // namespace

void RaidMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  firstPositionCenter = AddPlace(object, "First", facts["first"]);
}

// The row is read through the member data, since info is already moved from. This relies on data
// being declared before raidData in the class, and on info not being null.
RaidMapManager::RaidMapManager(std::shared_ptr<RaidInfoData> info)
    : data(std::move(info)), raidData(RowOf(*data).raid_type, RowOf(*data).lv) {
  mode = {.name = "Raid",
          .map = "Raid_" + std::string(EnumName(raidData.raid_type)),
          .panel = "RaidPanel",
          .bundle = AssetBundleType::RAID,
          .music = SoundBGM::bgm_raid};
  mode.saved |= DataType::Equipment;
}

// The flag is raised last, so Tick doesn't take time off the clock before the dragon stands there.
// Only the gold dragon's map has the hero walk in, and only if its place was found.
void RaidMapManager::Begin() {
  run.target = 1;
  SpawnDragon();
  if (raidData.raid_type == RaidType::GOLD && firstPositionCenter)
    StartRoutine(WalkHero(firstPositionCenter));
  isMapSettingComplete = true;
}

Gauges RaidMapManager::GetGauges() const {
  Gauges gauges = MapManager::GetGauges();
  if (bossMonster) gauges.title = LanguageManager::GetText(bossMonster->GetMonsterData()->name_key);
  gauges.askExit = LanguageID::MSG_ASK_EXIT_RAID;
  return gauges;
}

// Without a BOSS entry nothing is spawned and bossMonster stays null, which the other methods
// check for. The dragon gets its own copy of the record, so the fight doesn't alter raidData. Its
// current hit points are set after InitData, so that the server's remainder is what counts.
void RaidMapManager::SpawnDragon() {
  const auto& all = raidData.monsterDatas;
  const auto found = std::find_if(all.begin(), all.end(), [](const MonsterData& entry) {
    return entry.cType == CharacterType::BOSS;
  });
  if (found == all.end()) return;
  auto* dragon = CreateDragon(raidData.raid_type, "Mon_" + std::to_string(found->id),
                              SpawnTransform(), BossSpawnPos());
  bossMonster = dragon;
  auto record = std::make_shared<MonsterData>(*found);
  dragon->InitData(record, BossSpawnPos(), 0);
  record->curHp = RaidRules::HpLeft(data->raid_index, data->boss_hp);
  monsters.push_back(dragon);
}

// Falls from 1 to 0 as the time runs out: with half of it left the rate is 0.5.
float RaidMapManager::GetStageTimeProgressRate() const {
  return bossMonster ? std::min(1.0f, limitTime / NumberConst::RAID_LIMIT_TIME) : 0;
}

std::string RaidMapManager::GetLeftBossTimeText() const {
  return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_REMAIN_TIME),
                            LanguageManager::GetLeftTimeString(static_cast<int64_t>(limitTime)));
}

// The weaker the dragon is, the harder its scales.
void RaidMapManager::AddDamage(const BigInteger& damage, const MonsterData*) {
  // The reduction follows the share of hit points lost, up to 7% for each raid level and 99% at
  // most. At level 5 the cap is 0.35: a dragon with 80% left gets 0.2, one with 30% left gets 0.35
  // and not 0.7. At level 15 the product is 1.05, so 0.99 holds. The outer max keeps a reduction
  // that is already higher.
  if (isFinish || !bossMonster) return;
  totalDamage += damage;
  MonsterData& boss = *bossMonster->GetMonsterData();
  const float lost = 1 - NumberUtil::BigIntDivideByFloat(boss.curHp, boss.maxHp);
  const float most = std::min(0.99f, static_cast<float>(raidData.lv) * 0.07f);
  boss.damageRed = std::max(boss.damageRed, decltype(boss.damageRed)(std::min(most, lost)));
}

void RaidMapManager::Tick() {
  if (isFinish || !isMapSettingComplete) return;
  limitTime -= Clock::delta;
  if (limitTime < 0) FinishGamePrograss(false);
}

void RaidMapManager::FinishGamePrograss(bool) {
  // The exchange makes a second end of the same fight do nothing, so the result isn't sent twice.
  if (std::exchange(isFinish, true)) return;
  isMapSettingComplete = false;
  endType = bossMonster && bossMonster->GetCurHP() <= 0;  // it may have fallen in the last second
  ResultRecord();
}

void RaidMapManager::ClearMonsterAction() {
  if (std::exchange(isFinish, true)) return;
  endType = true;
  ResultRecord();
}

void RaidMapManager::ResultRecord() {
  LoadingPop::ShowPop();
  // A total of 250 against 1000 gives 25, and a total at or over the maximum stays at 100. If a
  // small share comes out as 0, it is worked out from the other side, as 100 less the share not
  // dealt; with no damage at all that is 0 too. A retry sends the same rate, because AddDamage
  // stops counting once isFinish is set.
  const BigInteger maxHp = RowOf(*data).maxHp;
  float rate = 100;
  if (totalDamage < maxHp) {
    rate = NumberUtil::BigIntDivideByFloat(totalDamage, maxHp) * 100;
    if (rate == 0) rate = 100 - NumberUtil::BigIntDivideByFloat(maxHp - totalDamage, maxHp) * 100;
  }
  // The overlay is hidden before the map is checked, so it goes even when the map is no longer
  // there.
  NetworkManager::Instance()->EndRaid(
      Data().user->uid, data->uid, rate, endType,
      [map = Ref<RaidMapManager>(this)](NetworkState state, const auto& reply) {
        LoadingPop::HidePop();
        if (map) map->OnResult(state, reply);
      });
}

void RaidMapManager::OnResult(NetworkState state,
                              const std::shared_ptr<DataResponse<RaidEndData>>& reply) {
  if (state == NetworkState::NORMAL && reply && reply->data && reply->data->raid_info) {
    RaidRules::LogEnd(*data, totalDamage);
    const auto info = reply->data->raid_info;
    ExitRaid();
    RaidResultPop::ShowPop(info);
    return;
  }
  // An open message is closed first, and the same answer is handled again 0.05 seconds later,
  // until no other message is in the way.
  if (auto* asked = MessagePop::Instance()) {  // one question at a time, and this one matters
    asked->Hide(0, false);
    Run::AfterRealtime(0.05f, Guard(this, [=, this] { OnResult(state, reply); }));
    return;
  }
  const auto leave = Guard(this, [this] { ExitRaid(); });
  if (reply && reply->code != 0) {  // the server refuses: the raid is over
    MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_RAID_ALREADY_FINISHED),
                        LanguageManager::GetConfirmText(), leave, nullptr, {}, false);
    return;
  }
  // Nothing came through: the damage isn't lost before the player gives it up.
  MessagePop::ShowPop(LanguageManager::GetTryAgainText(),
                      LanguageManager::GetText(LanguageID::COMMON_NO), leave,
                      LanguageManager::GetText(LanguageID::COMMON_YES),
                      Guard(this, [this] { ResultRecord(); }), false);
}

// All ways out of the raid end here: a recorded result, a refusal by the server, and a player who
// gives the damage up.
void RaidMapManager::ExitRaid() {
  Data().SaveData(DataType::User);
  InGameManager::Instance()->MoveToLastStage();
}

// The type isn't used here, as the map reads it from the raid's row.
void InGameManager::PlayRaid(std::shared_ptr<RaidInfoData> data, RaidType) {
  Play<RaidMapManager>(std::move(data));
}
