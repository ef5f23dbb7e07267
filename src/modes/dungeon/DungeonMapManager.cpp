/*
 * Plays a dungeon from the way in to the payment. SpawnLoop lets the monsters in by groups, and
 * for the dead ones RewardMonsterKillCoin and DropReward add to the sums of this map. Those sums
 * reach the player's data only in ClearMonsterAction, so a dungeon that is left early pays none of
 * them. isMapSettingComplete holds the spawning back while the player is asked about another try,
 * and isCanItem grants that try once. The functions at the end are the ways in, by hand or through
 * the helper.
 */
#include "modes/dungeon/DungeonMapManager.h"

#include <cmath>

#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "engine/math/Rounding.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/ui/UEPopup.h"
#include "hud/GameUI.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameManager.h"
#include "modes/dungeon/DungeonResultPop.h"
#include "modes/dungeon/HealthPop.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/PromotionManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kGroup = 20;  // monsters that may stand at once

// kNone is 0, so a plain test of the value asks whether the monster is a giant.
enum Giant { kNone, kCoinGiant, kJewelGiant };

}  // namespace

DungeonMapManager::DungeonMapManager(DungeonType type, int lv)
    : kind(Dungeon::Of(type)), stageLv(lv), dungeonData(type, lv) {
  mode = {.name = "Dungeon",
          .map = "Dungeon_" + std::string(EnumName(type)),
          .bundle = AssetBundleType::DUNGEON,
          .music = SoundBGM::bgm_dungeon};
  mode.saved |= DataType::Equipment;
}

void DungeonMapManager::Begin() {
  ListUtil::Shuffle(dungeonData.monsterDatas);
  run.target = static_cast<int>(dungeonData.monsterDatas.size());
  StartRoutine(SpawnLoop());
  isMapSettingComplete = true;
  UEPopup::HideAll();
}

void DungeonMapManager::BeforeHero() { PlaySound(SoundFX::sfx_dungeon_enter); }

Gauges DungeonMapManager::GetGauges() const {
  Gauges gauges = MapManager::GetGauges();
  gauges.title = Gauges::Say(LanguageID::COMMON_DUNGEON_LV, stageLv);
  gauges.icon = kind.icon;
  // Each kind of dungeon fills just one of these three sums, so the total is the one that counts
  // here. Jewels are left out.
  gauges.won = "x" + StringUtil::Grouped(BigInteger(accCoin + accExp + accEquipExtract));
  gauges.askExit = LanguageID::MSG_ASK_EXIT_CHALLENGE;
  return gauges;
}

Routine DungeonMapManager::SpawnLoop() {
  const auto heroStands = [] { return HeroStands(); };
  const auto runs = [this] { return isMapSettingComplete; };
  // The monsters are placed away from the hero, so he has to stand first.
  co_await WaitUntil(heroStands);
  monsters.clear();
  const int count = static_cast<int>(dungeonData.monsterDatas.size());
  // -1 matches no monster, so a dungeon without such a giant gets none.
  const int coinAt = dungeonData.coinCount > 0 ? Random::Range(0, count) : -1;
  const int jewelAt = dungeonData.jewelCount > 0 ? Random::Range(0, count) : -1;
  // Rounded up: 50 monsters make 3 groups, and a unit is 50 / 3, rounded to 17. The loop places
  // number 17, counted from 0, and goes on when 17 are dead. An empty list gives a unit of 1,
  // never 0.
  const int groups = (count + kGroup - 1) / kGroup;
  const int unit = groups <= 1 ? std::max(1, count) : RoundToInt(double(count) / groups);
  for (int i = 0; i < count; ++i) {
    // Holds the next monster back while the question about another try is open.
    co_await WaitUntil(runs);
    // A copy, since a giant gets another health and perhaps another id, which must not stay in
    // dungeonData.
    MonsterData entry = dungeonData.monsterDatas[static_cast<size_t>(i)];
    // When both draws hit the same monster, it becomes the jewel giant and there is no coin giant.
    const Giant special = i == jewelAt ? kJewelGiant : i == coinAt ? kCoinGiant : kNone;
    if (special == kJewelGiant) entry.id = 10104;
    if (special) entry.maxHp *= 10;
    Monster* monster = PlaceMonster(entry, RandomPlaceAwayFromHero(), i);
    if (special) monster->object->SetLocalScale(glm::vec3(4));
    monster->IsCoin = special == kCoinGiant;
    monster->IsJewel = special == kJewelGiant;
    const auto groupIsDead = [this, i] { return run.kills >= i; };
    // Monster 0 passes at once, as 0 kills are enough for it.
    if (i % unit == 0) co_await WaitUntil(groupIsDead);
    co_await NextFrame();
  }
}

void DungeonMapManager::RewardMonsterKillCoin(Monster* monster) {
  // The coins grow by a fixed factor for each level. At level 1 the exponent is 0 and the
  // monster's own value stands.
  const BigInteger base = NumberUtil::BigIntMultiply(
      monster->GetMonsterData()->coin,
      std::pow(NumberConst::DUNGEON_COIN_MULTIPLE, static_cast<float>(stageLv - 1)));
  // A monster that is worth no coins ends here, without payment or effect, giant or not.
  if (base == 0) return;
  auto* ui = GameUI::Instance();
  const bool isDouble = Data().IsDoubleCoin();
  if (dungeonData.dType == DungeonType::COIN) {
    if (monster->IsJewel) {
      accJewel += NumberConst::SPECIAL_MONSTER_JEWEL;
    } else {
      // A coin giant's fixed sum replaces the base, and the bonuses then build on one another. A
      // base of 100 with double coins on a hard level is 400; a coin rate of 1.5 makes it 600, and
      // a promotion of 0.1 adds 60 of that, for 660.
      BigInteger amount = monster->IsCoin ? NumberConst::SPECIAL_MONSTER_COIN : base;
      if (isDouble) amount *= 2;
      if (stageLv > NumberConst::DUNGEON_HARD_LV) amount *= 2;
      int64_t coin = RoundToLong(amount.convert_to<float>() * Gains::CoinRate());
      if (const auto* boosts = PromotionManager::Instance())
        coin += RoundToLong(static_cast<float>(coin) * boosts->coinPromotion);
      accCoin += coin;
    }
  }
  // Only the number of coins that fly in the effect, not what is paid.
  const int coins = monster->GetCharacterType() == CharacterType::BOSS ? 10 : 2;
  if (ui)
    ui->ShowCoinAddFx(monster->Position(), ui->DungeonItemPosition(), isDouble ? coins * 2 : coins,
                      false);
}

void DungeonMapManager::DropReward(Monster* monster) {
  auto* ui = GameUI::Instance();
  const MonsterData& data = *monster->GetMonsterData();
  const bool isHard = stageLv > NumberConst::DUNGEON_HARD_LV;
  if (dungeonData.dType == DungeonType::EXP) {
    const float grown = std::pow(NumberConst::DUNGEON_EXP_MULTIPLE, float(stageLv - 1));
    // The level's growth goes in before the general experience bonus, and a hard level doubles the
    // result.
    const int64_t gain = Gains::Exp(RoundToLong(grown * static_cast<float>(data.exp)));
    accExp += isHard ? gain * 2 : gain;
  }
  if (dungeonData.dType != DungeonType::EQUIP) return;
  const float rate = data.dropRate * (1 + StatCalculator::possessedSkinEssenceRateBonus);
  // The first monster asked about drops for sure: exchange answers true once and clears the flag.
  // After that luck decides, and a hard level doubles the chance, say from 0.1 to 0.2.
  const bool drops =
      std::exchange(isFirstKill, false) || (isHard ? rate * 2 : rate) > Random::Value();
  // Adds 1 or 0. It is counted before the picture of the drop is made, so a missing UI or pool
  // costs only the picture.
  accEquipExtract += drops;
  if (!ui || !drops) return;
  auto* pools = ObjectPoolManager::Instance();
  if (!pools) return;
  if (auto* drop = pools->GetObjectFromPool(PoolObjectType::game_equip_drop, monster->Position()))
    drop->Get<InGameDropEquipment>()->SetData(RewardManager::PickEquipmentDungeon(),
                                              ui->DungeonItemPosition(),
                                              monster->GetCharacterType(), RewardType::NONE);
}

std::map<EquipmentType, int> DungeonMapManager::ShareOutExtracts() const {
  std::map<EquipmentType, int> shares;
  // A cleared dungeon pays at least one extract, even if none dropped.
  int left = std::max(1, accEquipExtract);
  if (left <= 5) {  // a small find helps the best of what is worn
    const auto& build = *Data().GetHeroInfoData();
    std::shared_ptr<EquipmentData> best;
    for (const int worn : {build.weapon, build.sub, build.head, build.body, build.gloves,
                           build.shoes, build.acc1, build.acc2})
      for (const auto& item : Data().Equipments())
        if (worn != 0 && item->eId == worn && item->MetaData() &&
            (!best || item->MetaData()->grade > best->MetaData()->grade))
          best = item;
    if (best) {
      const int share = std::min(left, 2);
      shares[best->MetaData()->type] += share;
      left -= share;
    }
  }
  for (; left > 0; --left)
    ++shares[static_cast<EquipmentType>(
        Random::Range(ToInt(EquipmentType::WEAPON), ToInt(EquipmentType::ACC) + 1))];
  return shares;
}

void DungeonMapManager::ClearMonsterAction() {
  auto* game = InGameManager::Instance();
  auto& user = *Data().GetUserData();
  const DungeonType type = dungeonData.dType;
  int& best = user.*kind.best;
  // Must be read before the next line raises best, which refers to the player's own record.
  const bool isNewBest = best < stageLv;
  best = std::max(best, stageLv);
  if (type == DungeonType::EXP) {
    // The 1 is only for show; AddExp gets the true sum.
    DungeonResultPop::ShowPop(type, {}, std::max<int64_t>(1, accExp), 0);
    game->AddExp(accExp);
  } else if (type == DungeonType::EQUIP) {
    RewardList rewards;
    for (const auto& [worn, count] : ShareOutExtracts()) {
      rewards.push_back(std::make_shared<RewardData>(RewardType::EXTRACT, ToInt(worn), count));
      Data().AddExtraction(worn, count);
    }
    DungeonResultPop::ShowPop(type, rewards, 1, 0);
  } else {
    DungeonResultPop::ShowPop(type, {}, ToInt64(accCoin), accJewel);
    // The purse had room when he went in.
    Data().AddCoin(accCoin, CurrencyLocation::COIN_DUNGEON, true);
    Data().AddJewel(accJewel, CurrencyLocation::COIN_DUNGEON);
  }
  // A new best leaves the dungeon open, so the next level can be tried at once. Clearing a level
  // already beaten starts the wait.
  if (!isNewBest) kind.Close();
  QuestManager::ReportQuest(kind.quest, 1, false, true);
  MissionManager::ReportMission(kind.mission, 1);
  using enum DataType;
  // Saved after the payment and the wait are set, and before the map is left.
  Data().SaveData(User | Time | Equipment | Quest);
  game->MoveToLastStage();
  if (auto* bundles = AssetBundleManager::Instance())
    bundles->UnLoadAsset(AssetBundleType::DUNGEON);
}

// The two masteries are shares that add up: 0.1 and 0.15 turn a wait of 3600 seconds into 2700.
// This only changes the record, so the caller has to save DataType::Time.
void Dungeon::Close() const {
  const float saved = Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_dungeonCd) +
                      Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_dungeonCd);
  (*Data().time).*next = static_cast<int64_t>(ServerTime::NowSeconds()) +
                         RoundToInt((1 - saved) * static_cast<float>(wait));
}

void DungeonMapManager::FinishGamePrograss(bool) {
  if (!isMapSettingComplete || GetStageProgressRate() >= 1) return;  // asked already, or paid
  // Stops SpawnLoop and turns away further calls until the question is answered.
  isMapSettingComplete = false;
  auto* game = InGameManager::Instance();
  // The one other try has been used, so the dungeon is left without asking.
  if (!isCanItem) return game->MoveToLastStage();
  HealthPop::ShowPop(Guard(this, [this, game](bool revived) {
    Hero* hero = game->hero.get();
    if (!revived || !hero) return game->MoveToLastStage();
    // Lets the spawning go on, and lets a later fall get past the first test of this method.
    isMapSettingComplete = true;
    hero->heroData->curHp = hero->heroData->maxHp;
    isCanItem = false;
    StartRoutine(hero->Arrive(true));
    // A skill that was still at work may have ended the last monster meanwhile.
    if (GetStageProgressRate() >= 1) game->ClearStage();
  }));
}

// Tests no wait and no level; Join and PlayDungeonAuto look at the wait before they come here.
void InGameManager::PlayDungeon(DungeonType type, int lv) {
  Play<DungeonMapManager>(type, lv);
  QuestManager::ReportQuest(QuestID::TRY_DUNGEON, 1, false, true);
}

void GameManager::PlayDungeonAuto(int type, int lv) {
  auto* battle = InGameManager::Instance();
  // The type comes as a plain number and is about to index the table.
  if (!battle || type < 0 || type >= static_cast<int>(std::size(kDungeons))) return;
  const Dungeon& kind = kDungeons[type];
  if (static_cast<int64_t>(ServerTime::NowSeconds()) <= (*Data().time).*kind.next) return;
  const auto presets = kind.loadout.PutOn();
  // The wait starts on entry here, so it also has to be served for a run that fails.
  kind.Close();
  Data().SaveData(DataType::Npc | DataType::Time);
  battle->PlayDungeon(static_cast<DungeonType>(type), lv);
  AppEventManager::Instance()->LogCommonEvent(kind.event);
}
