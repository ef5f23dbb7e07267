/*
 * Plays the forest, frozen and spring modes of the seasons in a simulated game, and checks the
 * bonus sums of the season result on their own. Enter starts a mode through a pointer to one of
 * the game manager's play methods and waits for the matching map manager. The tests then give
 * waves, tower, monsters or spirits known values, and either call a method and look at once, or
 * step the world until a state is reached. Some change the hero's saved data as well, which the
 * modes read.
 */
#include "BattleWorld.h"
#include "battle/FrozenTower.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "battle/monsters/MonsterSpring.h"
#include "battle/monsters/SpiritCharacterSpring.h"
#include "modes/seasons/ForestMapManager.h"
#include "modes/seasons/FrozenMapManager.h"
#include "modes/seasons/SeasonResultPop.h"
#include "modes/seasons/SpringMapManager.h"
#include "network/NetworkManager.h"

namespace {

struct SeasonTest : testing::Test {
  BattleWorld world{230};
  InGameManager* game = world.game;

  template <class Map>
  Map* Enter(void (InGameManager::*play)(int)) {
    // The game must be ready before a mode is asked for. A wait that fails is recorded but doesn't
    // return early, so the result may be null.
    EXPECT_TRUE(world.Until([&] { return world.Ready(); }));
    (game->*play)(1);
    EXPECT_TRUE(
        world.Until([&] { return dynamic_cast<Map*>(game->mapManager.get()) && world.Ready(); }));
    return dynamic_cast<Map*>(game->mapManager.get());
  }
};

TEST_F(SeasonTest, AForestWaveFillsTheClockUpToTheFirstOnesTime) {
  auto* map = Enter<ForestMapManager>(&InGameManager::PlayForest);
  const float whole = map->maxTime;
  map->leftTime = 1;
  // The higher ceiling leaves room to see the sum: 1 second left plus the first wave's whole time.
  map->maxTime = whole + 10;
  map->BeginWave(2);
  EXPECT_EQ(map->leftTime, 1 + whole);
  // With the old ceiling back, the clock already stands at 1 + whole and must be cut down to
  // whole.
  map->maxTime = whole;
  map->BeginWave(3);
  EXPECT_EQ(map->leftTime, whole);
}

TEST_F(SeasonTest, OverkillDoesntScoreInTheForest) {
  auto* map = Enter<ForestMapManager>(&InGameManager::PlayForest);
  map->forestData->totalAllHp = 1000;
  map->wave.damage = 0;
  MonsterData felled;
  // Fifty below zero means that 50 of the 150 hit nobody, so 100 count.
  felled.curHp = -50;
  map->AddDamage(150, &felled);
  EXPECT_EQ(map->wave.damage, 100);
  // 100 of 1000 hit points is a tenth, and a tenth of the scale of 10000 is 1000.
  EXPECT_EQ(map->wave.score, 1000);
  // Without a monster there is no overkill to take off. The sum is then far above the total, and
  // the score stops at 9999.
  map->AddDamage(5000, nullptr);
  EXPECT_EQ(map->wave.score, 9999);
}

TEST_F(SeasonTest, WhoLeavesAfterTheGiantsFallStartsNoOtherWave) {
  NetworkManager::host = "http://127.0.0.1:9";  // nobody answers
  world.stores->object->Add<NetworkManager>();
  // Held as a Ref, so that the check further down can tell whether the map still exists.
  const Ref<ForestMapManager> map = Enter<ForestMapManager>(&InGameManager::PlayForest);
  // Enough kills to bring the boss at once; the wait also lets its entrance finish.
  map->run.kills = 1000;
  ASSERT_TRUE(world.Until([&] { return map->bossMonster && !map->bossMonster->isShowing; }, 20));
  map->bossMonster->ForceDie();
  // The player leaves right after the boss falls, before a next wave can begin. In the second that
  // follows, the wave number must stay at 1.
  map->FinishGamePrograss(true);
  world.Run(1);
  ASSERT_TRUE(map);
  EXPECT_EQ(map->waveLv, 1);
  EXPECT_FALSE(map->isMapSettingComplete);
}

TEST_F(SeasonTest, TheTowerGrowsWithoutMendingItselfAndItsFallEndsTheRun) {
  // Set before entering, as the tower takes its size from it: 20 gives 6 hit points, 40 gives 7.
  world.stores->data->hero->frozen_3 = 20;
  auto* map = Enter<FrozenMapManager>(&InGameManager::PlayFrozen);
  FrozenTower& tower = *map->frozenTower;
  EXPECT_FLOAT_EQ(tower.maxTowerHp, 6);
  tower.currentTowerHp = 3;
  world.stores->data->hero->frozen_3 = 40;
  map->UpdateForestTowerHp();
  EXPECT_FLOAT_EQ(tower.maxTowerHp, 7);
  // The maximum grew by 1, and the current value grows by that same 1, from 3 to 4. It isn't
  // filled up to 7.
  EXPECT_FLOAT_EQ(tower.currentTowerHp, 4);
  map->isForceFinish = map->isFinish = true;  // without a server there is no result to wait for
  auto blow = std::make_shared<DamageData>();
  // More than the 4 points left, so the tower must stop at 0 and not go below.
  blow->damage = 10;
  EXPECT_TRUE(tower.Hit({blow}));
  EXPECT_EQ(tower.currentTowerHp, 0);
  EXPECT_EQ(tower.GetState(), CharacterState::DEAD);
}

TEST_F(SeasonTest, WhoTurnsBackBeforeTheValleyTakesNoLentCompanionAlong) {
  ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
  game->FrozenFriendHero = world.stores->data->Heroes().front();
  game->PlayFrozen(1);
  // Long enough to begin loading, too short to arrive. The companion must be given back on this
  // path too, not just at the end of a run.
  world.Run(0.1);  // amid its loading
  game->MoveToLastStage();
  ASSERT_TRUE(world.Until([&] { return world.Ready() && game->mode.isHome; }));
  EXPECT_FALSE(game->FrozenFriendHero);
}

TEST_F(SeasonTest, AMonsterOfTheValleyComesAgainAsIfItWereNew) {
  auto* map = Enter<FrozenMapManager>(&InGameManager::PlayFrozen);
  ASSERT_TRUE(world.Until([&] { return !map->monsters.empty() && !map->monsters[0]->isShowing; }));
  // The reference outlives the death because the monster is pooled: the same object is switched
  // off and later sent out again.
  Monster& monster = *map->monsters[0];
  // These flags and the single hit point are marks of the old life, and each of them must be gone
  // when the monster returns.
  monster.isMoveLock = monster.isAttachedCurse = monster.IsPlayerTarget = true;
  monster.data->curHp = 1;
  monster.ForceDie();
  // The two waits need this order. The monster is seen in the pool first, so that the second wait
  // can't be met by its earlier life.
  ASSERT_TRUE(world.Until([&] { return monster.isPooled; }, 10));
  EXPECT_FALSE(monster.object->Active());
  ASSERT_TRUE(world.Until([&] { return !monster.isPooled && !monster.isShowing; }));
  EXPECT_TRUE(monster.body->Active());
  EXPECT_NE(monster.state, CharacterState::DEAD);
  EXPECT_EQ(monster.HpRate(), 1);
  EXPECT_FALSE(monster.isMoveLock || monster.isAttachedCurse || monster.IsPlayerTarget);
}

TEST_F(SeasonTest, FiveSpiritsBecomeOneAndTheMergeGoesOn) {
  auto* map = Enter<SpringMapManager>(&InGameManager::PlaySpring);
  using enum SpringCharacterID;
  // Four of the second tier wait for a fifth, which the merge below is to bring.
  for (int i = 0; i < 4; ++i) map->MakeSpirit(TIER2, {float(i), 0, 3});
  for (int i = 0; i < 5; ++i) {
    // Checked before each new spirit: with fewer than five of the first tier nothing merges, and
    // the number just grows.
    EXPECT_EQ(map->spiritCharacters.size(), size_t(4 + i));
    map->MakeSpirit(TIER1, {float(i), 0, 0});
    map->CheckMerge(TIER1);
  }
  EXPECT_EQ(map->spiritCharacters.size(), 4u);  // the five are on their way
  // The five make one of TIER2, the fifth of its kind. That must start a second merge without
  // another CheckMerge from here, and leave a single TIER3.
  ASSERT_TRUE(world.Until([&] {
    return map->spiritCharacters.size() == 1 && map->spiritCharacters[0]->Tier() == TIER3;
  }));
}

TEST_F(SeasonTest, ABudTakesOneFromTheHeroAndAllFromASpirit) {
  auto* map = Enter<SpringMapManager>(&InGameManager::PlaySpring);
  ASSERT_TRUE(world.Until([&] { return !map->monsters.empty(); }));
  Monster& bud = *map->monsters.front();
  // Round numbers, so that the loss can be read off directly.
  bud.data->curHp = bud.data->maxHp = 100;
  auto blow = std::make_shared<DamageData>(Ref<Character>(game->hero));
  // However hard the hero hits, the bud loses 1, from 100 to 99.
  blow->damage = 1000000;
  EXPECT_FALSE(bud.Hit({blow}));
  EXPECT_EQ(bud.data->curHp, 99);
  map->MakeSpirit(SpringCharacterID::TIER4, {0, 0, 0});
  auto strike = std::make_shared<DamageData>(Ref<Character>(map->spiritCharacters.front()));
  strike->realDamage = SpiritCharacterSpring::DamageOf(SpringCharacterID::TIER4);
  EXPECT_EQ(strike->realDamage, 126);  // the level adds a hundredth
  // Remembered because the run may have kills already; only the difference counts.
  const int killed = map->run.kills;
  EXPECT_FALSE(bud.Hit({strike}));
  // 126 against the 99 left ends at 0, not at -27.
  EXPECT_EQ(bud.data->curHp, 0);
  EXPECT_EQ(map->run.kills, killed + 1);
}

TEST(SeasonResultTest, LevelAndPassRaiseTheRewardInSinglePrecision) {
  struct Case {
    int reward;
    float level, pass;
    int ofLevel, ofPass;
  };
  // Halves go to the even neighbour: 1.5 becomes 2, 2.5 becomes 2 and 3.5 becomes 4. For 30 at 5 *
  // 0.01f, exact arithmetic would give 1.5 and so 2; the expected 1 shows that the float product
  // falls just short. The pass applies to the reward with the level's bonus in it: (100 + 25) * 2
  // = 250.
  for (const Case& c : {Case{3, 0.5f, 0, 2, 0}, Case{5, 0.5f, 0, 2, 0}, Case{7, 0.5f, 0, 4, 0},
                        Case{30, 5 * 0.01f, 0, 1, 0}, Case{100, 0.25f, 2, 25, 250}}) {
    const auto bonus = SeasonResultPop::BonusOf(c.reward, c.level, c.pass);
    EXPECT_EQ(bonus.ofLevel, c.ofLevel) << c.reward;
    EXPECT_EQ(bonus.ofPass, c.ofPass) << c.reward;
  }
}

}  // namespace
