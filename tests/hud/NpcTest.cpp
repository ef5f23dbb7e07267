/*
 * Checks the helper that feeds spare equipment or essences to the worn weapon for coins and a
 * ticket. A small table of its own and hand-set records take the place of the real figures, so
 * each price can be worked out. A test adds pieces, calls Check for one round of the manager, and
 * compares weapon, coins, ticket and what is left.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "data/spec/NumberConst.h"
#include "hud/company/NpcManager.h"
#include "ingame/InGameManager.h"

namespace {

constexpr std::string_view kTables = R"({
  "EquipExp":[{"lv":1,"last":0,"exp":30,"value":10},{"lv":2,"last":30,"exp":999999,"value":99}],
  "EquipmentNew":[{"id":1,"type":"WEAPON","grade":3},{"id":2,"type":"WEAPON","grade":2}],
  "Mastery":[{"id":40106,"base_rate":0.1}],
  "Membership":[{"id":1}],
  "Npc":[{"id":1,"type":"EQUIPMENT"}]})";

class NpcTest : public testing::Test {
 protected:
  NpcTest() : stores(kTables), data(*stores.data) {
    const auto& spec = *stores.spec;
    npc = std::make_shared<NpcData>(&spec.Npcs()[0]);
    data.settingData = std::make_shared<SettingData>();
    npc->on = true, npc->ticket = 1, npc->grades = {2, 10}, npc->slots = {0};
    data.npc = {npc};
    target = Add(1);
    data.hero->weapon = target->eId;
    data.user->coinN = 100000;
    auto* game = stores.object->Add<InGameManager>();
    game->mode = {};
    game->mapManager = stores.object->Add<MapManager>();
    game->mapManager->isMapSettingComplete = true;
    manager = stores.object->Add<NpcManager>();
  }
  // Numbers follow the order of adding, so the worn target is 1 and the pieces of a test start at
  // 2.
  std::shared_ptr<EquipmentData> Add(int row) {
    data.equipments.push_back(
        std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(row)));
    data.equipments.back()->eId = static_cast<int>(data.equipments.size());
    return data.equipments.back();
  }
  // Forces one round without waiting. That accTime is back at 0 shows that the round really came
  // due.
  void Check() {
    manager->accTime = 5;
    manager->Tick();
    EXPECT_EQ(manager->accTime, 0);
  }

  TestStores stores;
  DataManager& data;
  std::shared_ptr<NpcData> npc;
  std::shared_ptr<EquipmentData> target;
  NpcManager* manager;
};

TEST_F(NpcTest, FeedsWhatItMayAndPays) {
  const auto locked = Add(2), used = Add(2);
  Add(2);
  // Locked or already improved pieces are spared, so just the third one is eaten: 20 experience
  // for 9 * 20 * 50 = 9000 coins.
  locked->l = true;
  used->exp = 1;
  Check();
  EXPECT_EQ(data.user->coinN, 100000 - 9 * 20 * 50);
  EXPECT_EQ(target->exp, 20);
  EXPECT_EQ(npc->ticket, 0);
  EXPECT_EQ(data.equipments.size(), 3u);
  Check();  // no ticket is left
  EXPECT_EQ(target->exp, 20);

  // With nothing left to feed, essences do; masteries make it cheaper.
  npc->ticket = 1;
  data.user->eW = 1, data.user->eWs = 1;
  data.masteries = {std::make_shared<MasteryData>(&stores.spec->Masteries()[0])};
  data.masteries[0]->level = {1, 0, 0, 0, 0};
  Check();
  // The essence adds 25 to the earlier 20. One mastery level at 0.1 lowers the factor 50 to 45, so
  // this round costs 9 * 25 * 45 = 10125.
  EXPECT_EQ(target->exp, 45);
  EXPECT_EQ(data.user->eWs, 0);
  EXPECT_EQ(data.user->eW, 1);
  EXPECT_EQ(data.user->coinN, 100000 - 9000 - 9 * 25 * 45);
}

TEST_F(NpcTest, KeepsWhatItCannotAfford) {
  Add(2);
  // One coin short of the 9000 that the piece would cost. A refused round must leave the ticket
  // and the essence too.
  data.user->coinN = 8999;
  data.user->eWs = 1;
  Check();
  EXPECT_EQ(data.equipments.size(), 2u);
  EXPECT_EQ(data.user->eWs, 1);
  EXPECT_EQ(data.user->coinN, 8999);
  EXPECT_EQ(npc->ticket, 1);
}

TEST_F(NpcTest, FeedsNothingThatCannotGrow) {
  Add(2);
  // At the highest level experience would be lost, so nothing is spent.
  target->lv = NumberConst::MAX_EQUIP_LV;
  Check();
  EXPECT_EQ(data.equipments.size(), 2u);
  EXPECT_EQ(data.user->coinN, 100000);
  EXPECT_EQ(npc->ticket, 1);
}

}  // namespace
