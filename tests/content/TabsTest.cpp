// The tab screens, pressed by a player of the real tables.
#include <gtest/gtest.h>

#include <algorithm>

#include "../data/TestStores.h"
#include "RealTables.h"
#include "data/records/RebirthShopData.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/AttendancePop.h"
#include "dialogs/growth/HeroesSlotOpenPop.h"
#include "dialogs/growth/MasteryPop.h"
#include "dialogs/growth/QuestPop.h"
#include "dialogs/growth/RefineSelectPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/net/Http.h"
#include "engine/ui/ui.h"
#include "foundation/ui/UEListContainer.h"
#include "hud/UserUI.h"
#include "hud/company/HeroesUI.h"
#include "modes/rebirth/RebirthShopPop.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/Items.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "tabs/ShopTabContent.h"
#include "tabs/TabBtn.h"
#include "tabs/TabUI.h"
#include "tabs/equipment/EquipmentEnhance.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/EquipmentTampering.h"
#include "tabs/equipment/EquipmentUpgrade.h"
#include "tabs/equipment/InvenEquipmentInfo.h"
#include "tabs/equipment/InvenTabContent.h"
#include "tabs/growth/UpgradeTabContent.h"
#include "tabs/party/HeroesItem.h"
#include "tabs/party/PartyDetailHeroes.h"
#include "tabs/party/PartyTabContent.h"
#include "tabs/party/PartyTabHeroes.h"
#include "tabs/skills/RuneChanger.h"
#include "tabs/skills/RuneItem.h"
#include "tabs/skills/RuneTabContent.h"
#include "tabs/skills/SkillItem.h"
#include "tabs/skills/SkillLevelUp.h"
#include "tabs/skills/SkillTabContent.h"

namespace {

using P = PurchaseProductID;

// Plays the tab screens as a rich, advanced player would: a test opens a tab, presses its buttons
// through their OnClick methods and reads the result from the DataManager, the widgets or the
// popups. The canvas and TabUI are built anew for each test, with the player's wealth and progress
// set before the tabs are initialised. Time passes only when Frames is called, so delayed effects
// need enough frames before they are checked. Many tests write fields directly to reach a rare
// state, and then need a refresh or a reopened screen to make it visible.
class TabsTest : public testing::Test {
 protected:
  // The player is set up before TabUI exists, so its first look already finds the contents open.
  // One frame runs between making the tabs and Init.
  TabsTest() : stores(RealTables()), data(*stores.data) {
    data.SetServerData(std::make_shared<LobbyInfo>());
    data.user->guideMission = nullptr;  // all contents are open
    data.user->level = 100;
    data.user->bestStage = 500;
    data.time->bHCut = true;
    data.user->coinN = BigInteger("1000000000000000000000");
    data.user->stone = data.user->jewel = data.user->tear = data.user->sb = 100000000;
    canvas = Canvas::Create("canvas", 0);
    tabs = Template::Instantiate<TabUI>("TabUI", canvas->object);
    Frames(1);
    tabs->Init();
  }
  ~TabsTest() override {
    // Popups go before the canvas, and the closing EndFrame finishes the frame in which the
    // objects were destroyed.
    UEPopup::HideAllForReset();
    World::DestroyNow(canvas->object);
    World::EndFrame();
  }

  // Follows the order of a real frame: step, layout, end. One count is a sixtieth of a second, so
  // Frames(90) is one and a half seconds.
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      World::Step(1 / 60.0f);
      LayoutGroup::Pass();
      World::EndFrame();
    }
  }
  // Pressing the tab that is open closes it, so this must not be called for the current one; close
  // it first to reopen it. The cast is unchecked, so T has to be the content class of that tab or
  // a base of it.
  template <class T>
  T& Open(GameTab tab) {
    tabs->OnClickTab(ToInt(tab));
    Frames(1);
    EXPECT_EQ(tabs->GetCurrentTab(), tab);
    return *static_cast<T*>(tabs->Content(tab));
  }
  // Puts a piece straight into the bag, without the notices and counters of AddEquipment. The row
  // is a table id, while eId tells apart pieces of the same row. The returned pointer shares the
  // piece with the bag, so a test can change it afterwards.
  std::shared_ptr<EquipmentData> Add(int row) {
    auto item = std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(row));
    item->eId = data.GetNextEquipmentId();
    data.equipments.push_back(item);
    return item;
  }

  TestStores stores;
  DataManager& data;
  Canvas* canvas;
  TabUI* tabs;
};

TEST_F(TabsTest, OneScreenIsOpenAndItsButtonClosesIt) {
  Open<TabContent>(GameTab::UPGRADE);
  EXPECT_TRUE(TabContent::HasTabContent());
  Open<TabContent>(GameTab::SKILL);
  // Opening a second tab has to put the first screen away.
  EXPECT_FALSE(tabs->Content(GameTab::UPGRADE)->object->ActiveSelf());
  tabs->OnClickTab(ToInt(GameTab::SKILL));
  EXPECT_FALSE(tabs->HasShowTab());
  EXPECT_FALSE(TabContent::HasTabContent());

  data.user->bestStage = 0;
  // The lock follows the best stage, so the buttons have to be refreshed after the change.
  tabs->Refresh();
  tabs->OnClickTab(ToInt(GameTab::PARTY));
  EXPECT_FALSE(tabs->HasShowTab()) << "it is locked";

  tabs->ShowForestTabBtn(true);
  const auto shown = std::count_if(tabs->buttons.begin(), tabs->buttons.end(),
                                   [](auto& button) { return button->object->ActiveSelf(); });
  EXPECT_EQ(shown, 1);
}

TEST_F(TabsTest, LevelsCostTheSumOfTheirPrices) {
  // The numbers fit a coin price of 10 times the level squared and a stone price of the level plus
  // one. From level 3 two steps cost 90 + 160 = 250 coins and 4 + 5 = 9 stones.
  struct {
    int level, count, coins, stones;
  } cases[] = {{1, 1, 10, 2}, {1, 10, 3850, 65}, {0, 10, 2850, 55}, {3, 2, 250, 9}};
  for (auto& c : cases) {
    // Made anew for each case, since CoinPriceOf can write the count back, as the last part of
    // this test shows.
    UpgradeCount count{c.count, false};
    EXPECT_EQ(UpgradeTabItem::CoinPriceOf(c.level, count, 0), c.coins) << c.level;
    EXPECT_EQ(UpgradeTabItem::StonePriceOf(c.level, count, 0), c.stones) << c.level;
  }
  // With the flag set the purse decides the count. Level 1 costs 10 and level 2 costs 40, so 50
  // coins buy exactly two steps. With 9 coins not even one is affordable, yet the count falls back
  // to 1 and the price of 10 is named.
  UpgradeCount most{1, true};
  EXPECT_EQ(UpgradeTabItem::CoinPriceOf(1, most, 50), 50);
  EXPECT_EQ(most.count, 2);
  EXPECT_EQ(UpgradeTabItem::CoinPriceOf(1, most, 9), 10) << "one is offered in any case";
  EXPECT_EQ(most.count, 1);
  // A gain is what all its steps add, wherever the table's rows end.
  double steps = 0;
  // Twenty single steps, from level 5 up to 24, against one purchase of twenty.
  for (int level = 5; level < 25; ++level)
    steps += UpgradeTabItem::StatGain(UpgradeType::ATK, level, 1);
  EXPECT_DOUBLE_EQ(UpgradeTabItem::StatGain(UpgradeType::ATK, 5, 20), steps);
}

TEST_F(TabsTest, GrowthIsBoughtAndStonesComeBack) {
  auto& growth = *Open<UpgradeTabContent>(GameTab::UPGRADE).growthContent;
  // Copies from before the purchase; the later checks need the difference.
  const BigInteger coins = data.Coin(), attack = data.GetHeroAtk(false);
  LanguageMetaData label;
  label.id = 3262, label.desc = "+{0}";
  // The button's text comes from this label, so the test brings its own pattern and can expect an
  // exact string.
  stores.spec->SetServerLanguageData({label});
  growth.OnClickChangeGoldBase();
  // Closed and opened again: the chosen step of ten has to survive that.
  tabs->OnClickTab(ToInt(GameTab::UPGRADE));
  Open<UpgradeTabContent>(GameTab::UPGRADE);
  EXPECT_EQ(growth.coinCountText->text, "+10") << "it tells what a press buys";
  growth.items[0]->OnClickCoinUp();
  EXPECT_EQ(growth.items[0]->GetCoinLv(), 11);
  // The same ten steps from level 1 as in the price table above.
  EXPECT_EQ(coins - data.Coin(), 3850);
  EXPECT_GT(data.GetHeroAtk(false), attack);
  growth.OnClickResetStoneUpgrade();
  EXPECT_EQ(UEPopup::Opened().size(), 0u) << "there is nothing to give back yet";
  // Stones are spent from level 0: the first step costs 1 and the second 2, which makes the 3 that
  // are missing here and that the refund returns.
  growth.items[1]->OnClickStoneUp();
  growth.items[1]->OnClickStoneUp();
  EXPECT_EQ(data.Stone(), 100000000 - 3);
  EXPECT_EQ(UpgradeTabItem::StoneRefund(growth.items[1]->GetStoneLv()), 3);
  // The same press that did nothing before now has something to return, so it asks in a popup.
  growth.OnClickResetStoneUpgrade();
  EXPECT_EQ(UEPopup::Opened().size(), 1u);
}

TEST_F(TabsTest, ItemsAreWornFedEnhancedAndRerolled) {
  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  const auto worn = ItemWornAt(InvenSlotType::Weapon);
  ASSERT_TRUE(worn);
  // Five copies of the worn weapon's row, two of them made special so that they can't share a
  // stack: three plain ones, one locked, one with options.
  std::vector<std::shared_ptr<EquipmentData>> same;
  for (int i = 0; i < 5; ++i) same.push_back(Add(worn->id));
  same[4]->l = true;
  same[3]->a = {1};

  data.user->eW = data.user->eWs = 0;
  // Fresh ones stand together; a locked one and one with options stand alone.
  const auto list = EquipmentUpgrade::Stack(worn, same);
  EXPECT_EQ(list.size(), 3u);
  EXPECT_EQ(list.front().count, 3);

  inven.ShowEquipments(InvenSlotType::Weapon);
  auto& info = *inven.equipmentInfo;
  info.OnClickUpgradeItem();
  // The first place in the list is the stack of plain pieces, and each press takes one from it.
  info.equipmentUpgrade->Choose(0, 1);
  info.equipmentUpgrade->Choose(0, 1);
  info.equipmentUpgrade->OnClickLvUpItem();
  EXPECT_GT(worn->exp, 0);
  // Compared by pointer, so it is this very piece with options that must still be in the bag, not
  // just an equal one.
  EXPECT_EQ(std::count(data.equipments.begin(), data.equipments.end(), same[3]), 1);
  info.equipmentUpgrade->OnClickClose();

  info.OnClickEnhance();
  // Counted after the feeding, which has already taken pieces away.
  const auto before = data.equipments.size();
  info.equipmentEnhance->OnClickEnhance();
  EXPECT_EQ(data.equipments.size(), before) << "nothing was chosen";

  // Six empty options, with the first one held fast, so that the draw can be judged by which zeros
  // are gone.
  worn->a = {0, 0, 0, 0, 0, 0};
  worn->ls = {1};
  // The weapon comes from the tables, and a row with fewer places gives the reroll nothing to
  // show.
  if (worn->metaData->r_slot > 1) {
    EXPECT_EQ(EquipmentTampering::PriceOf(*worn), 20);
    ASSERT_TRUE(EquipmentTampering::Draw(*worn));
    EXPECT_EQ(worn->a[0], 0) << "locked";
    EXPECT_NE(worn->a[1], 0);
  }

  // The best of each kind, the accessories too.
  const auto& rows = stores.spec->EquipmentNews();
  for (const auto& row : rows)
    if (row.type == EquipmentType::ACC && row.grade >= 4) Add(row.id);
  inven.AutoEquip();
  const auto first = ItemWornAt(InvenSlotType::Acc1), second = ItemWornAt(InvenSlotType::Acc2);
  ASSERT_TRUE(first && second);
  // Two pointers are compared: the same piece must not fill both places, but two pieces of one row
  // may.
  EXPECT_NE(first, second);
  // The row ids are noted before AutoEquip runs again. A second run with nothing new in the bag
  // must not make the two accessories trade places.
  const int chosen[] = {first->id, second->id};
  inven.AutoEquip();
  EXPECT_EQ(ItemWornAt(InvenSlotType::Acc1)->id, chosen[0]) << "they stay";
}

TEST_F(TabsTest, GainsAreSeenAtOnce) {
  auto* bar = Template::Instantiate<UserUI>("UserUI", canvas->object);
  // Emptied before the screen opens, so that the button starts out hidden.
  data.user->coinN = 0;
  auto& growth = *Open<UpgradeTabContent>(GameTab::UPGRADE).growthContent;
  Frames(1);
  EXPECT_FALSE(growth.items[0]->coinUpBtnObj->ActiveSelf());
  data.AddCoin(1000, CurrencyLocation::MONSTER, true);
  // The growth screen is neither reopened nor refreshed by hand; the news has to reach it from the
  // coin bar.
  bar->CoinUpdated();
  EXPECT_TRUE(growth.items[0]->coinUpBtnObj->ActiveSelf());

  auto item = std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(11001));
  data.AddEquipment(item, false, false, CurrencyLocation::MONSTER);
  // The alarm is worked out in a refresh, so one is needed after the bag changes and again after
  // the player has looked.
  tabs->Refresh();
  const auto& alarm = tabs->buttons[static_cast<size_t>(ToInt(GameTab::INVEN))]->alarmObj;
  EXPECT_TRUE(alarm->ActiveSelf());
  Open<InvenTabContent>(GameTab::INVEN);
  // The second press closes the inventory, so the alarm is judged with the screen shut.
  tabs->OnClickTab(ToInt(GameTab::INVEN));
  tabs->Refresh();
  EXPECT_FALSE(alarm->ActiveSelf()) << "it was looked at";
}

TEST_F(TabsTest, FedPiecesCanBeTakenBackOneByOne) {
  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  const auto worn = ItemWornAt(InvenSlotType::Weapon);
  for (int i = 0; i < 3; ++i) Add(worn->id);
  data.user->eW = data.user->eWs = 0;
  inven.ShowEquipments(InvenSlotType::Weapon);
  inven.equipmentInfo->OnClickUpgradeItem();
  auto& feeding = *inven.equipmentInfo->equipmentUpgrade;
  feeding.Choose(0, 1);
  feeding.Choose(0, 1);
  // Two were chosen and one press on the filled place takes one back, so a single piece is used up
  // and the bag shrinks by one.
  feeding.targetItems[0]->OnClickItem();
  const auto before = data.equipments.size();
  feeding.OnClickLvUpItem();
  EXPECT_EQ(data.equipments.size(), before - 1);
}

// Builds a feeding that succeeds only if the automatic filling takes the whole lot, although there
// are fewer places than kinds.
TEST_F(TabsTest, FillingUpReachesTheNextLevelWithMoreKindsThanPlaces) {
  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  const auto worn = ItemWornAt(InvenSlotType::Weapon);
  data.user->eW = data.user->eWs = 0;
  int given = 0;
  size_t kinds = 0;
  for (const auto& row : stores.spec->EquipmentNews()) {
    if (row.type != EquipmentType::WEAPON || row.grade > 3 || row.visible != "Y") continue;
    // Adds one piece of the row and sums what it would give as food.
    given += UpgradeItemData(Add(row.id), 1, false).equipExp;
    ++kinds;
  }
  worn->lv = 100;
  // The weapon is short of the next level by exactly what the pieces give together. If they give
  // 300 and the level needs 1000, it starts at 700, and leaving out one piece would miss the
  // level.
  worn->exp = Items::Level(101)->last * worn->metaData->grade - given;
  inven.ShowEquipments(InvenSlotType::Weapon);
  inven.equipmentInfo->OnClickUpgradeItem();
  auto& feeding = *inven.equipmentInfo->equipmentUpgrade;
  ASSERT_GT(kinds, feeding.targetItems.size());
  feeding.OnClickAutoFill();
  // The last place stands for the kinds that found no place of their own. With 8 kinds and 5
  // places, four hold one each and the last shows 8 - 5 + 1 = +4.
  EXPECT_EQ(feeding.targetItems.back()->countText->text,
            "+" + std::to_string(kinds - feeding.targetItems.size() + 1));
  feeding.OnClickLvUpItem();
  EXPECT_EQ(worn->lv, 101);
}

TEST_F(TabsTest, WhatAnEnhancementUsedUpIsNotOfferedAgain) {
  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  const auto worn = ItemWornAt(InvenSlotType::Weapon);
  // One spare piece: enough for a single enhancement and nothing for a second.
  Add(worn->id);
  inven.ShowEquipments(InvenSlotType::Weapon);
  auto& info = *inven.equipmentInfo;
  info.OnClickEnhance();
  auto& enhancing = *info.equipmentEnhance;
  // The tabs listen to the game's refresh, so a refresh that the enhancement sets off reaches them
  // while the panel is busy.
  GameManager::Refreshed.Add(tabs, [this] { tabs->Refresh(); });
  static_cast<EquipmentItem*>(enhancing.listContainer->ItemOf(0))->OnClickItem();
  enhancing.OnClickEnhance();
  enhancing.OnClickClose();  // before the result
  // The spare is gone, so the panel must not open again, even though it was closed before the
  // result was shown.
  info.OnClickEnhance();
  EXPECT_FALSE(enhancing.object->ActiveSelf()) << "there is no second one any more";
}

TEST_F(TabsTest, TheGuidesHandPointsAtASkillThatCanRise) {
  data.skills[2]->lv = 1;
  // The selected skill is one not yet learned, so a hand that simply stayed with the selection
  // would point at the wrong one.
  data.skills.back()->lv = 0;
  auto& skills = Open<SkillTabContent>(GameTab::SKILL);
  skills.SetSelectedItem(data.skills.back());
  // Closed first, because the guide's choice is made when the screen opens with the mission
  // already set.
  tabs->OnClickTab(ToInt(GameTab::SKILL));
  stores.object->Add<MissionManager>()->CurGuideMission = GuideMissionType::UPGRADE_SKILL;
  Open<SkillTabContent>(GameTab::SKILL);
  EXPECT_TRUE(skills.upgradeArrowGuideObj->ActiveSelf());
  EXPECT_TRUE(skills.skillBtn->ActiveSelf());
}

TEST_F(TabsTest, SkillsRunesAndCompanionsTakeTheirPlaces) {
  // Skills at level 0 are not owned yet; those already higher keep their level.
  for (auto& skill : data.skills) skill->lv = std::max(skill->lv, 1);
  auto& skills = Open<SkillTabContent>(GameTab::SKILL);
  skills.SetSelectedItem(data.skills.back());
  // The places are emptied, so what is found in place 2 later was put there by the presses.
  for (int place = 0; place < 4; ++place) data.SetSkill(place, 0);
  // Equipping takes two presses: this one asks for a place and the slot's own press fills it.
  skills.OnClickEquip();
  skills.slotSelectItems[2]->OnClickItem();
  EXPECT_EQ(data.GetCurrentSkill(2), data.skills.back()->id);
  // This opens the detail view; the raise itself is the button inside it.
  skills.OnClickUpgrade();
  EXPECT_EQ(data.skills.back()->lv, 1) << "it is only looked at";
  skills.skillLevelUp->OnClickUpgrade();
  EXPECT_EQ(data.skills.back()->lv, 2);
  skills.OnClickUnEquip();
  EXPECT_EQ(data.GetCurrentSkill(2), 0);

  for (auto& rune : data.runes) rune->lv = 1;
  auto& runes = Open<RuneTabContent>(GameTab::RUNE);
  // The same rune is put into place 0 and then into place 1. The second press has to move it and
  // not copy it.
  for (int place : {0, 1}) {
    runes.SetSelectedItem(data.runes.front());
    runes.slotSelectItems[static_cast<size_t>(place)]->OnClickItem();
  }
  EXPECT_EQ(data.GetCurrentRune(0), 0) << "a rune has one place";
  EXPECT_EQ(data.GetCurrentRune(1), data.runes.front()->id);

  auto& party = *Open<PartyTabContent>(GameTab::PARTY).heroesContent;
  const auto companion = data.Heroes().front();
  companion->enhance = 0;
  // Just enough pieces for the first star, which turns a companion not yet owned into one that can
  // be placed.
  companion->exp = companion->GetNeedExp();
  party.SetSelectedItem(companion);
  party.OnClickGetHeroes();
  EXPECT_EQ(companion->enhance, 1);
  party.OnClickEquip();
  EXPECT_FALSE(data.IsUsingHeroes(companion->id)) << "the player chooses the place";
  party.slotSelectItemList[1]->OnClickItem();
  EXPECT_EQ(data.GetCurrentHeroes(1), companion->id);
  // Two samples of the price list: the step from level 9 is paid in jewels and the one from level
  // 12 in coins, as the purchases in other tests confirm.
  EXPECT_EQ(PartyDetailHeroes::PriceOf(9).amount, 200);
  EXPECT_EQ(PartyDetailHeroes::PriceOf(12).amount, 12000000);
}

TEST_F(TabsTest, CompanionsRiseStepByStep) {
  auto& party = *Open<PartyTabContent>(GameTab::PARTY).heroesContent;
  const auto companion = data.Heroes().front();
  companion->enhance = 1;
  companion->leaderLevel = 9;
  // No pieces at first, so the star further down can't be had until the test hands them out.
  companion->exp = 0;
  party.SetSelectedItem(companion);
  party.OnClickDetail();
  auto& detail = *party.detailHeroes;

  // The tenth level costs jewels, brings soul stones, and is the last for one star.
  const int64_t jewels = data.Jewel(), stones = data.SoulStone();
  detail.OnClickLevelUp();
  EXPECT_EQ(companion->leaderLevel, 10);
  EXPECT_EQ(data.Jewel(), jewels - 200);
  EXPECT_EQ(data.SoulStone(), stones + 10);
  // A second press at the limit of one star must change nothing.
  detail.OnClickLevelUp();
  EXPECT_EQ(companion->leaderLevel, 10);

  // A star takes pieces and its price; without the pieces nothing is paid.
  data.user->elxG = data.user->elxB = data.user->elxP = data.user->elxY = 1000000;
  const auto* step = stores.spec->GetHeroUpgradeMeta(companion->metaData->grade, 1);
  // The purses are added up, so the test need not know which of them a companion's price is taken
  // from.
  const auto wealth = [this] {
    return data.Jewel() + data.ElixirGray() + data.ElixirBlue() + data.ElixirPurple() +
           data.ElixirYellow();
  };
  const int64_t before = wealth();
  detail.OnClickStarUp();
  EXPECT_EQ(wealth(), before);
  int tries = 0;
  // A try can fail, so the button is pressed until the star comes, with a limit that keeps a
  // broken rule from looping forever. The pieces are set to the need plus 3. Failures cost the
  // price but no pieces, so 3 are left at the end.
  for (companion->exp = step->exp + 3; companion->enhance == 1 && tries < 1000; ++tries)
    detail.OnClickStarUp();
  EXPECT_EQ(companion->enhance, 2);
  EXPECT_EQ(companion->exp, 3);
  // A failed try is paid like a successful one: after four tries, four prices are gone. The price
  // is widened first, so the product can't overflow an int.
  EXPECT_EQ(wealth(), before - int64_t{step->price} * tries);
}

TEST_F(TabsTest, ACompanionsLevelIsSaved) {
  stores.object->Add<NetworkManager>();
  // Without a connection the save can't finish, which keeps the waiting state visible.
  Http::FakeReachable(false);
  auto& party = *Open<PartyTabContent>(GameTab::PARTY).heroesContent;
  const auto companion = data.Heroes().front();
  companion->enhance = 1;
  party.SetSelectedItem(companion);
  party.OnClickDetail();
  // Checked before the press, so that the unsaved state afterwards can only come from the level.
  ASSERT_TRUE(data.IsSaved());
  party.detailHeroes->OnClickLevelUp();
  EXPECT_FALSE(data.IsSaved()) << "it waits for the server";
  // The pretence holds for the whole program, so it is taken back for the tests that follow.
  Http::FakeReachable(std::nullopt);
}

TEST_F(TabsTest, TradedRunesAreThePlayersWhetherHeLooksOrNot) {
  auto& tab = Open<RuneTabContent>(GameTab::RUNE);
  // One number for the runes of grade 2. A level weighs 1000, so the sum grows even when a rise
  // uses up copies: level 1 with 5 copies is 1005, level 2 with none is 2000.
  const auto copies = [this] {
    int sum = 0;
    for (const auto& rune : data.runes)
      if (rune->metaData->grade == 2) sum += rune->lv * 1000 + rune->exp;
    return sum;
  };
  // Exactly the price of one trade, so the purse must be empty afterwards.
  data.user->r = RuneChanger::kPrice;
  tab.OnClickRuneChanger();
  const int before = copies();
  tab.runeChanger->OnClickChange();
  // Counted right after the press, before the pictures have finished: the gain must not depend on
  // the show.
  EXPECT_GT(copies(), before);
  EXPECT_EQ(data.RunePiece(), 0);
  tab.runeChanger->OnClickClose();  // while the pictures still turn
  data.user->r = RuneChanger::kPrice;
  tab.OnClickRuneChanger();
  EXPECT_TRUE(tab.runeChanger->changeBtn->Active()) << "the next one can be traded";
}

TEST_F(TabsTest, ShopOffersOneStepOfEachDailyChain) {
  // Asks for the offers anew at each call, so it sees purchases recorded in between. An offer has
  // to match both in its id and in whether it is done.
  auto has = [](P id, bool isDone) {
    const auto offers = ShopTabContent::OffersOf(1);
    return std::any_of(offers.begin(), offers.end(),
                       [&](auto& offer) { return offer.id == id && offer.isDone == isDone; });
  };
  EXPECT_TRUE(has(P::gm_grindstone_daily_1, false));
  EXPECT_FALSE(has(P::gm_grindstone_daily_2, false));
  // A purchase record alone moves the chain on by one step; no real purchase is needed.
  data.AddPurchaseRecord("gm_grindstone_daily_1");
  EXPECT_FALSE(has(P::gm_grindstone_daily_1, false));
  EXPECT_TRUE(has(P::gm_grindstone_daily_2, false));
  for (int i = 2; i <= 5; ++i) data.AddPurchaseRecord("gm_grindstone_daily_" + std::to_string(i));
  // With the last step bought the chain disappears, neither for sale nor shown as done.
  EXPECT_FALSE(has(P::gm_grindstone_daily_5, false) || has(P::gm_grindstone_daily_5, true));

  Open<ShopTabContent>(GameTab::SHOP);
  std::vector<ShopTabItem*> cells;
  tabs->Content(GameTab::SHOP)->object->CollectInChildren(cells, true);
  ASSERT_FALSE(cells.empty());
}

TEST_F(TabsTest, WhatIsGottenIsPaidFor) {
  // Measures a purse around one press. A positive result was paid, a negative one would be a gain.
  // The purses are turned into BigInteger so that coins and the smaller currencies go through the
  // same helper.
  const auto spent = [](auto purse, auto press) {
    const BigInteger before = purse();
    press();
    return BigInteger(before - purse());
  };
  const auto coins = [this] { return data.Coin(); };

  auto& skills = Open<SkillTabContent>(GameTab::SKILL);
  SkillData& skill = *data.skills.front();
  skills.SetSelectedItem(data.skills.front());
  skills.OnClickUpgrade();
  // Noted before the press, because the need belongs to the level that the press changes.
  const int books = skill.NeedExp(), level = skill.lv;
  EXPECT_EQ(spent([&] { return BigInteger(data.SkillBook()); },
                  [&] { skills.skillLevelUp->OnClickUpgrade(); }),
            books);
  EXPECT_EQ(skill.lv, level + 1);

  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  const auto worn = ItemWornAt(InvenSlotType::Weapon);
  // One copy is fed below, and the rest remain as material for the enhancement.
  for (int i = 0; i < 4; ++i) Add(worn->id);
  inven.ShowEquipments(InvenSlotType::Weapon);
  auto& info = *inven.equipmentInfo;
  info.OnClickUpgradeItem();
  info.equipmentUpgrade->Choose(0, 1);
  EXPECT_GT(spent(coins, [&] { info.equipmentUpgrade->OnClickLvUpItem(); }), 0);
  info.equipmentUpgrade->OnClickClose();

  worn->ef = 100;  // so many failures make it sure
  info.OnClickEnhance();
  std::vector<EquipmentItem*> cells;
  info.equipmentEnhance->listContainer->object->CollectInChildren(cells, false);
  ASSERT_FALSE(cells.empty());
  // An enhancement needs a chosen piece; without one the button does nothing.
  cells.front()->OnClickItem();
  EXPECT_GT(spent([&] { return BigInteger(data.Stone()); },
                  [&] { info.equipmentEnhance->OnClickEnhance(); }),
            0);
  EXPECT_EQ(worn->e, 1);

  const auto& rows = stores.spec->EquipmentNews();
  // The starting weapon may have too few places for options, so the first row with more than one
  // is taken.
  const auto rare = Add(std::ranges::find_if(rows, [](auto& row) { return row.r_slot > 1; })->id);
  info.equipmentTampering->Show(rare);
  EXPECT_EQ(spent([&] { return BigInteger(data.Tear()); },
                  [&] { info.equipmentTampering->OnClickTampering(); }),
            EquipmentTampering::PriceOf(*rare));

  auto& party = *Open<PartyTabContent>(GameTab::PARTY).heroesContent;
  const auto companion = data.Heroes().front();
  companion->enhance = 5;
  // From level 12 the price is in coins, and five stars leave room for the rise.
  companion->leaderLevel = 12;
  party.SetSelectedItem(companion);
  party.OnClickDetail();
  EXPECT_EQ(spent(coins, [&] { party.detailHeroes->OnClickLevelUp(); }), 12000000);
}

TEST_F(TabsTest, ARunOfRerollsThatCantBeginSaysWhy) {
  const auto& options = stores.spec->EquipAdditionals();
  const auto best = std::ranges::find_if(options, [](auto& row) { return row.grade >= 6; });
  const auto& rows = stores.spec->EquipmentNews();
  const auto rare = Add(std::ranges::find_if(rows, [](auto& row) { return row.r_slot > 1; })->id);
  // The piece already carries a top option, so the run first asks whether that may be lost. This
  // puts two messages in a row, and the test has to tell them apart.
  rare->a = {best->id, 0};
  data.user->tear = 0;
  auto& inven = Open<InvenTabContent>(GameTab::INVEN);
  inven.ShowEquipments(InvenSlotType::Weapon);
  auto& panel = *inven.equipmentInfo->equipmentTampering;
  panel.Show(rare);
  panel.OnClickContinueTampering();
  auto* goals = World::FindAll<RefineSelectPop>().front();
  // A run needs a goal, so one is chosen in the first list before starting.
  goals->dropDownOptions[0]->value = 1;
  goals->OnClickStart();
  ASSERT_TRUE(MessagePop::Instance());
  MessagePop::Instance()->OnClickButton2();  // the best option may go
  // Half a second, time enough for the run to begin, find no stones and speak up.
  Frames(30);
  ASSERT_TRUE(MessagePop::Instance());
  // The text is compared as well, since a message that is still the first question would also
  // satisfy the check above.
  EXPECT_EQ(MessagePop::Instance()->messageText->text,
            LanguageManager::GetText(LanguageID::MSG_NO_GRIND_STONE));
}

TEST_F(TabsTest, APlaceThatTheRoadHasOpenedIsntPaid) {
  data.user->heroesKey = 1000;
  data.user->bestStage = 99;
  // The offer is made at stage 99, while the place is still closed, and stays open as the player
  // reaches 100. The press has to look at the stage again and not charge for what is now free.
  auto* offer = HeroesSlotOpenPop::ShowPop(1);
  data.user->bestStage = 100;
  offer->OnClickOpenSlot();
  EXPECT_EQ(data.HeroesKey(), 1000);
}

TEST_F(TabsTest, MissingCoinsCostJewels) {
  const int64_t before = data.Jewel();
  bool isSold = false;
  // The buy button only asks; the second button of the message confirms, and then the callback
  // reports the sale.
  NeedMoreGoldPop::ShowPop(BigInteger("1000000000"), [&](bool) { isSold = true; })->OnClickBuy();
  ASSERT_TRUE(MessagePop::Instance());
  MessagePop::Instance()->OnClickButton2();
  EXPECT_TRUE(isSold);
  EXPECT_LT(data.Jewel(), before);
}

TEST_F(TabsTest, MilestonesArePaidFromTheirPlaceAboveTheList) {
  auto* pop = QuestPop::ShowPop();
  const auto& quests = data.quests;
  const auto quest = std::ranges::find_if(
      quests, [](auto& one) { return one->metaData->qid == QuestID::QUEST_DAILY_DONE_2; });
  ASSERT_NE(quest, quests.end());
  (*quest)->cur = (*quest)->Max();
  // The popup read the quest before it was fulfilled, so it has to look again.
  pop->Refresh();
  const int64_t before = data.MimicKey();
  pop->pinnedItems[1]->OnClickGetReward();
  // A double press: the second must not pay again, so the keys rise by one reward.
  pop->pinnedItems[1]->OnClickGetReward();
  EXPECT_TRUE((*quest)->rewarded);
  EXPECT_EQ(data.MimicKey(), before + (*quest)->metaData->reward_count);

  // A claim in the moment of midnight is yesterday's: today's is still to be had.
  (*quest)->rewarded = false;
  pop->Refresh();
  // The popup is left unrefreshed on purpose, so its button still stands for the quest as it was
  // before the reset.
  QuestManager::ResetQuests(QuestTerm::DAILY);
  pop->pinnedItems[1]->OnClickGetReward();
  EXPECT_FALSE((*quest)->rewarded);
}

TEST_F(TabsTest, WhatIsPressedOutlivesTheNextRefresh) {
  // A Ref turns false once its object is destroyed, so it shows whether the list reuses its cells
  // or makes new ones.
  const Ref<UEListComponent> pressed = QuestPop::ShowPop()->listContainer->ItemOf(0);
  ASSERT_TRUE(pressed);
  Frames(90);  // it is renewed each second
  EXPECT_TRUE(pressed);
}

TEST_F(TabsTest, WhoSellsFromAFullBagGoesOnWhereHeWas) {
  // Held as a Ref, so that a destroyed popup is noticed and not read through a dangling pointer.
  const Ref<AttendancePop> below = AttendancePop::ShowPop();
  NeedMoreInvenPop::ShowPop()->OnClickMove(0);
  Frames(60);
  EXPECT_TRUE(below);
}

TEST_F(TabsTest, AGiftIsTakenOnce) {
  std::vector<AttendancePopItem*> days;
  AttendancePop::ShowPop()->object->CollectInChildren(days, true);
  ASSERT_GT(days.size(), 1u);
  days[0]->OnClickGetReward();
  // The second day is pressed at once after the first and must not count.
  days[1]->OnClickGetReward();
  EXPECT_EQ(data.time->attDay, 1) << "the next one is tomorrow's";

  const auto quest = data.quests.front();
  quest->cur = quest->Max();
  Goal goal = QuestPop::GoalOf(quest, false);
  EXPECT_EQ(goal.state, Goal::Claimable);
  DataType changed{};
  goal.claim(changed);
  // The goal describes the moment it was made, so it is asked for again after the claim.
  EXPECT_EQ(QuestPop::GoalOf(quest, false).state, Goal::Finished);

  auto* shop = RebirthShopPop::ShowPop(true);
  ASSERT_TRUE(shop);
  for (size_t i = 0; i < shop->items.size(); ++i) {
    // The shop's stock is drawn, so the price kinds differ. Cells and stock share their index, and
    // the ones sold for stones are tried.
    if (data.rebirthShop->items[i]->metaData->price_type != PriceType::STONE) continue;
    const int64_t before = data.Stone();
    shop->items[i]->OnClickBuy();
    const int64_t after = data.Stone();
    EXPECT_LT(after, before);
    // The second press on the same cell finds it sold and must leave the stones alone.
    shop->items[i]->OnClickBuy();
    EXPECT_EQ(data.Stone(), after) << "it is sold";
  }
}

TEST_F(TabsTest, MasteriesOpenOneAfterTheOther) {
  data.AddMasteryPoint(1000, true);
  auto* pop = MasteryPop::ShowPop();
  ASSERT_TRUE(pop);
  const auto points = data.MasteryPoint();
  auto second = std::find_if(data.masteries.begin(), data.masteries.end(),
                             [](const auto& mastery) { return mastery->id == 10102; });
  std::vector<MasteryItem*> items;
  pop->object->CollectInChildren(items, true);
  ASSERT_GT(items.size(), 5u);
  // The second mastery waits for the first, which is still at level 0 here.
  EXPECT_FALSE(items[1]->CanMastery());
  // The popup opens with the first mastery selected. Five presses cost one point each and open the
  // second.
  for (int i = 0; i < 5; ++i) pop->OnClickMasteryUpgrade();
  EXPECT_EQ(data.MasteryPoint(), points - 5);
  EXPECT_TRUE(items[1]->CanMastery());
  items[1]->OnClickMasteryItem();
  pop->OnClickMasteryUpgrade();
  EXPECT_EQ((*second)->GetLevel(), 1);
  pop->OnClickResetMastery();
  // Six points were spent, five on the first and one on the second, and the reset returns them in
  // full.
  EXPECT_EQ(data.MasteryPoint(), points);
}

}  // namespace
