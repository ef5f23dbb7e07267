// Dialogs that pay: the collection book, passes and shops, by the real tables.
#include <gtest/gtest.h>
#include <httplib.h>

#include <algorithm>
#include <thread>

#include "../data/TestStores.h"
#include "RealTables.h"
#include "data/records/CollectionData.h"
#include "data/records/RebirthShopData.h"
#include "data/records/progress/AchievementData.h"
#include "data/records/progress/PassEventData.h"
#include "dialogs/account/AntimacroPop.h"
#include "dialogs/collection/CollectionParts.h"
#include "dialogs/collection/CollectionPop.h"
#include "dialogs/growth/AchievementPop.h"
#include "dialogs/growth/ExtractPop.h"
#include "dialogs/shop/MembershipShopPop.h"
#include "dialogs/shop/StagePassPop.h"
#include "dialogs/social/BoneEditPop.h"
#include "dialogs/social/MailBoxPop.h"
#include "engine/net/Http.h"
#include "engine/ui/ui.h"
#include "hud/RewardUI.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "modes/raid/RaidRewardPop.h"
#include "modes/rebirth/RebirthShopPop.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "network/records/RaidRecords.h"
#include "rules/Items.h"
#include "rules/RaidRules.h"
#include "tabs/CampTabContent.h"
#include "tabs/ShopTabContent.h"

namespace {

// Each test starts from the real tables and an empty lobby, as a player who has just logged in.
// Popups are part of the world and outlive a test, so the destructor hides them and ends the frame
// before the stores go.
class OffersTest : public testing::Test {
 protected:
  OffersTest() : stores(RealTables()), data(*stores.data) {
    data.SetServerData(std::make_shared<LobbyInfo>());
  }
  ~OffersTest() override {
    UEPopup::HideAllForReset();
    World::EndFrame();
  }
  int64_t ItemsOfSet(int set) const {
    return std::count_if(data.equipments.begin(), data.equipments.end(),
                         [set](const auto& item) { return item->metaData->set_id == set; });
  }
  // The result isn't compared with the end, so the type asked for must be among the current
  // passes.
  std::shared_ptr<PassEventData> passOf(PassEventType type) const {
    return *std::find_if(data.passEvents.begin(), data.passEvents.end(),
                         [type](const auto& pass) { return pass->metaData->type == type; });
  }
  // Logs the same player in again: what he has goes into a fresh lobby, which is then read as if
  // it came from the server. Only what is listed here is carried over, so a test that needs more
  // has to add it.
  void StartAgain() {
    auto lobby = std::make_shared<LobbyInfo>();
    lobby->UserData = std::make_shared<UserServerData>();
    auto& save = *lobby->UserData;
    save.user = data.user, save.time = data.time, save.hero = data.hero;
    save.quests = data.quests, save.passEvents = data.passEvents, save.skins = data.skins;
    data.SetServerData(lobby);
  }
  TestStores stores;
  DataManager& data;
};

TEST_F(OffersTest, PassPaysEachGiftOnce) {
  const auto pass =
      *std::find_if(data.passEvents.begin(), data.passEvents.end(),
                    [](const auto& p) { return p->metaData->type == PassEventType::EVENT_ST; });
  // Exactly the points of the second step, so steps 0 and 1 are reached and step 2 is not.
  pass->point = pass->passRewards[1]->metaData->value;
  const int64_t jewels = data.Jewel(), keys = data.MimicKey();
  auto* pop = StagePassPop::ShowPop();
  ASSERT_TRUE(pop);
  pop->OnClickReceiveAll();
  const int64_t gain = data.Jewel() - jewels;
  EXPECT_EQ(gain, pass->passRewards[0]->metaData->n_reward_count * 2) << "two steps are reached";
  EXPECT_EQ(data.MimicKey(), keys) << "the paid row isn't bought";
  pop->OnClickReceiveAll();
  // The second press finds both gifts taken and adds nothing.
  EXPECT_EQ(data.Jewel() - jewels, gain);

  // Bought only after the free gifts were taken: the paid row must still pay for the steps already
  // reached.
  pass->vip = true;
  pop->OnClickReceiveAll();
  EXPECT_GT(data.MimicKey(), keys) << "what was reached before can still be taken";
  EXPECT_FALSE(pass->passRewards[2]->nR);
}

TEST_F(OffersTest, APressPaysForTheFeatsWhatItShows) {
  const auto claims = std::ranges::find(data.achievements, QuestID::COMBAT_DONE,
                                        [](const auto& one) { return one->metaData->qid; });
  ASSERT_NE(claims, data.achievements.end());
  (*claims)->current = 3 * (*claims)->Max();
  // The feat stands at three times its goal, so the popup has to add up several claims and not
  // show just one.
  auto* pop = AchievementPop::ShowPop();
  ASSERT_TRUE(pop);
  // Read before the press, since the popup may show the next claim afterwards.
  const int64_t shown = pop->progressRewardUI->Data()->reward_amount, jewels = data.Jewel();
  pop->OnClickGetProgress();
  EXPECT_EQ(data.Jewel() - jewels, shown);
}

TEST_F(OffersTest, PassesBeginAnewAndKeepWhatWasBought) {
  const auto forest = passOf(PassEventType::FOREST);
  // Sets both, the bought pass and the first free gift as taken, so that the reset has one thing
  // to keep and one to clear.
  forest->vip = forest->passRewards[0]->nR = true;
  data.ResetForestPassEvent();
  // The pass is looked up again each time, because the reset may put another object in the place
  // of the old one.
  EXPECT_TRUE(passOf(PassEventType::FOREST)->vip);
  EXPECT_FALSE(passOf(PassEventType::FOREST)->passRewards[0]->nR);

  // Away while one week gave way to the next.
  const auto week = passOf(PassEventType::EVENT_7);
  const int set = week->metaData->set_id;
  // One id lower makes the stored pass last week's.
  --week->id;
  for (const auto& quest : data.quests) quest->rewarded = true;
  // On login the old pass gives way to the current one, and the quests that belong to its set
  // begin anew. Quests of other sets stay rewarded.
  StartAgain();
  EXPECT_NE(passOf(PassEventType::EVENT_7)->id, week->id);
  for (const auto& quest : data.quests)
    EXPECT_EQ(quest->rewarded, quest->metaData->set_id != set) << quest->id;
}

TEST_F(OffersTest, APassThatEndsPaysOnceWhatItHadReached) {
  // All balances at once, so that a payment in the wrong currency is noticed as well as a missing
  // one.
  const auto balances = [this] {
    std::map<RewardType, int64_t> held{
        {RewardType::JEWEL, data.Jewel()},          {RewardType::HEROES_KEY, data.HeroesKey()},
        {RewardType::MIMIC_KEY, data.MimicKey()},   {RewardType::SKILLBOOK, data.SkillBook()},
        {RewardType::SOUL_STONE, data.SoulStone()}, {RewardType::TEAR, data.Tear()},
        {RewardType::MAZE_KEY, data.MazeKey()},     {RewardType::RAID_TOKEN, data.RaidToken()}};
    for (const auto& skin : data.skins) held[RewardType::SKIN_PIECE] += skin->count;
    return held;
  };
  for (auto type : {PassEventType::EVENT_7, PassEventType::EVENT_MAZE_S2, PassEventType::RAID})
    for (const bool isRestart : {true, false}) {
      const auto pass = passOf(type);
      --pass->id;  // the one before
      pass->UpdateSpecData();
      // Only this row is bought. Nothing is owed from the vip row, and the free row is open to
      // everybody.
      pass->vvip = true;
      // The raid pass takes its points from the token count, so both get the value of the fifth
      // step; steps 0 to 4 are reached.
      pass->point = int(data.user->raidAccToken = pass->passRewards[4]->metaData->value);
      pass->passRewards[0]->nR = true;
      auto owed = balances();
      for (size_t i = 0; i < 5; ++i) {
        const PassRewardMetaData& step = *pass->passRewards[i]->metaData;
        // The first free gift was marked as taken above, so only its bought counterpart is still
        // owed.
        if (i > 0) owed[step.n_reward_type] += step.n_reward_count;
        owed[step.vv_reward_type] += step.vv_reward_count;
      }
      // The second time the old pass is already gone, and nothing more may be paid.
      for (int again = 0; again < 2; ++again) {
        // A pass can end while the game runs or while the player is away, and both ways have to
        // pay the same.
        isRestart ? StartAgain() : data.RenewPasses();
        EXPECT_EQ(balances(), owed) << EnumName(type) << (isRestart ? ", restarted" : ", running");
      }
      EXPECT_NE(passOf(type), pass);
      // Takes the list and leaves an empty one, so that the next round can't pass on what this one
      // left.
      EXPECT_FALSE(std::exchange(data.leftInPasses, {}).empty());
    }
}

TEST_F(OffersTest, AReturnJourneyPaysOnceWhatItHadReached) {
  for (const bool returnsAgain : {false, true}) {
    data.SetComebackData(&stores.spec->ComebackEvent()[0]);
    const auto journey = data.comebackEvent;
    journey->vvip = true;
    // The quest of the day is done, which makes the first step reached.
    journey->curQuestData->cur = journey->curQuestData->Max();
    const PassRewardMetaData& step = *journey->passRewards[0]->metaData;
    // The test measures HeroesKey below, so it only makes sense while the step pays in that
    // currency.
    ASSERT_EQ(step.vv_reward_type, RewardType::HEROES_KEY);
    const int64_t jewels = data.Jewel(), keys = data.HeroesKey();
    data.RenewPasses();
    EXPECT_EQ(data.HeroesKey(), keys) << "it still runs";
    // A moment long past: the journey is over from here on.
    journey->endTime = 1;
    for (int again = 0; again < 2; ++again) {
      // The journey is settled either by the renewal or by the arrival of the next journey. The
      // second round repeats the call and must add nothing.
      returnsAgain ? data.SetComebackData(&stores.spec->ComebackEvent()[1]) : data.RenewPasses();
      EXPECT_EQ(data.Jewel() - jewels, step.n_reward_count) << returnsAgain;
      EXPECT_EQ(data.HeroesKey() - keys, step.vv_reward_count) << returnsAgain;
    }
    EXPECT_FALSE(std::exchange(data.leftInPasses, {}).empty());
  }
}

TEST_F(OffersTest, FullRowOfASetIsWorthAPieceOfTheNext) {
  auto& set = *CollectionOf(10001);
  for (const auto* row : PiecesOfSet(10001)) {
    // The level stays 0 as long as one piece is missing, however often the others are there. With
    // the last piece each has been counted twice, and the level jumps to 2.
    EXPECT_EQ(set.Lv(), 0);
    auto item = std::make_shared<EquipmentData>(row);
    item->e = 1;  // counts twice
    data.CollectEquipItem(item);
  }
  EXPECT_EQ(set.Lv(), 2);
  EXPECT_TRUE(CanTakeCollectionSkill(set));
  auto* book = CollectionPop::ShowPop(10001);
  ASSERT_TRUE(book);
  // Each merge uses up one of the two full rows and gives one piece of the next set, so two of
  // them make two pieces.
  book->OnClickMerge();
  book->OnClickMerge();
  EXPECT_EQ(set.rCount, 2);
  EXPECT_EQ(ItemsOfSet(10002), 2);
}

TEST_F(OffersTest, PricesAndAmountsAreRounded) {
  auto item = std::make_shared<EquipmentData>(PiecesOfSet(10001)[0]);
  item->lv = 50;
  EXPECT_EQ(ExtractPop::GetExtractItemCount(*item), 0) << "not analysed";
  item->ext = 0.5f;
  const int half = ExtractPop::GetExtractItemCount(*item);
  item->ext = 1;
  EXPECT_GT(half, 0);
  // Each amount is rounded by itself, so twice the half may differ by one from the whole.
  EXPECT_NEAR(ExtractPop::GetExtractItemCount(*item), half * 2, 1);

  MembershipShopMetaData row;
  row.price = 105;
  // Up to grade 4 the full price, then 10, 15 and 20 per cent off, with fractions cut: 105 * 0.9 =
  // 94.5 gives 94 and 105 * 0.85 = 89.25 gives 89.
  const std::pair<int, int> grades[] = {{4, 105}, {5, 94}, {10, 89}, {15, 84}};
  for (const auto& [grade, price] : grades)
    EXPECT_EQ(MembershipShopPopItem::PriceOf(row, grade), price) << grade;

  RebirthShopMetaData goods;
  RebirthShopItem offer(&goods);
  // The discount only holds for stones, and fractions are cut again: 25 * 0.9 = 22.5 gives 22. A
  // price in jewels stays as listed.
  const std::tuple<PriceType, int, float, int> prices[] = {{PriceType::STONE, 1000, 0.15f, 850},
                                                           {PriceType::STONE, 25, 0.1f, 22},
                                                           {PriceType::JEWEL, 300, 0.15f, 300}};
  for (const auto& [type, listed, discount, paid] : prices) {
    goods.price_type = type;
    offer.price = listed;
    EXPECT_EQ(RebirthShopPopItem::PriceOf(offer, discount), paid) << listed;
  }
}

// The server takes 1 MB of a hero.
TEST_F(OffersTest, WhoHasEverythingCanStillSave) {
  data.AddPurchaseRecord("gm_package_starter_1");
  for (int i = 0; i < 20000; ++i) data.AddPurchaseRecord("gm_package_daily_2");
  EXPECT_TRUE(data.HasPurchaseRecord("gm_package_starter_1", 0)) << "can be had once";
  data.user->vPoint = INT32_MAX;
  while (data.HasInvenSpace()) {
    auto item = Items::Make(stores.spec->EquipmentNews().back(), 200);
    // The widest numbers and full lists, so that each item takes about as much text as it ever
    // can.
    item->eId = item->exp = INT32_MAX;
    item->a = item->b = item->c = item->ls = item->ls2 = item->ls3 = std::vector<int>(6, 1234567);
    data.equipments.push_back(item);
  }
  // Makes sure that the bag really was large; with a few items the limit below would prove
  // nothing.
  EXPECT_GT(data.equipments.size(), 600u);
  // The two longest lists together. Their limit leaves about 300000 bytes of the server's 1 MB for
  // the rest of the hero.
  EXPECT_LT(ToJson(data.purchases).size() + ToJson(data.equipments).size(), 700000u);
}

TEST_F(OffersTest, TakingOneFreeGiftLeavesTheOther) {
  // An offer that is missing from the page, has another kind or is already done isn't free.
  const auto isFree = [](int page, PurchaseProductID id) {
    const auto offers = ShopTabContent::OffersOf(page);
    const auto offer = std::ranges::find(offers, id, &ShopOffer::id);
    return offer != offers.end() && offer->kind == ShopOffer::FreeJewel && !offer->isDone;
  };
  // Each flag belongs to one gift: dailyJ to the one on page 1, packJ to the one on page 2.
  // Setting one must not close the other.
  for (const auto& [daily, pack] : {std::pair(false, false), {true, false}, {false, true}}) {
    data.time->dailyJ = daily;
    data.time->packJ = pack;
    EXPECT_EQ(isFree(1, PurchaseProductID::gm_package_daily_1), !daily);
    EXPECT_EQ(isFree(2, PurchaseProductID::gm_jewel_1), !pack);
  }
}

TEST_F(OffersTest, HelperDoesNotRebirthTooEarly) {
  EXPECT_EQ(CampTabContent::TargetStage(1, 2, 5), 20);
  EXPECT_EQ(CampTabContent::TargetStage(1, 3, 2), 21);
  EXPECT_EQ(CampTabContent::TargetStage(2, 1, 5), 104);
}

TEST_F(OffersTest, MailsPayWhatWasShownAndOnlyOnceAnswered) {
  httplib::Server server;
  // Each connection ends after one request, so none is left open when the server is stopped.
  server.set_keep_alive_max_count(1);
  int claims = 0;
  const auto answer = [&](const std::string& api, const std::function<std::string()>& text) {
    // The text is made for each request and not once, which lets the answer to a claim depend on
    // how many came before.
    server.Post(".*" + api, [text](const httplib::Request&, httplib::Response& reply) {
      reply.set_content(text(), "application/json");
    });
  };
  answer("postbox/list", [] {
    return R"({"code":200,"data":{"list":[{"post_id":1,"reward_type":"jewel","reward_count":5}]}})";
  });
  // The first claim fails and the second succeeds.
  answer("postbox/rewards",
         [&] { return ++claims == 1 ? R"({"code":500})" : R"({"code":200,"data":{"list":[]}})"; });
  // The port is bound before the thread starts, so its number is known here and requests can
  // already queue. The old host is kept and put back at the end.
  const std::string host =
      std::exchange(NetworkManager::host,
                    "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")));
  std::thread thread([&] { server.listen_after_bind(); });
  auto* network = GameObject::Create("Network")->Add<NetworkManager>();
  // Lets answers arrive and then moves the world on, several times over, because one answer may
  // set off the next request.
  const auto settle = [] {
    for (int i = 0; i < 30; ++i) {
      Http::PollUntilIdle(0.02);
      World::Step(0.02f);
      World::EndFrame();
    }
  };
  const int64_t jewels = data.Jewel();
  // The first round meets the failing answer and pays nothing, the second pays the 5 jewels of the
  // mail.
  for (const int64_t gain : {0, 5}) {
    const Ref<MailBoxPop> box = MailBoxPop::ShowPop();
    settle();
    ASSERT_EQ(data.MailList().size(), 1u);
    box->OnClickAll();
    // The payment must come from what was claimed with the click, not from the list as it stands
    // when the answer arrives.
    data.MailList().clear();  // looked for anew meanwhile
    settle();
    EXPECT_EQ(data.Jewel() - jewels, gain);
    // After a failed claim the box closes, which the Ref shows; after a good one it stays open.
    EXPECT_EQ(bool(box), gain > 0) << "what wasn't answered can't be asked for again";
    UEPopup::HideAllForReset();
    World::EndFrame();
  }
  World::DestroyNow(network->object);
  NetworkManager::host = host;
  server.stop();
  // A std::thread must be joined before it goes out of scope, or the program is ended. Stopping
  // the server first lets it return.
  thread.join();
}

TEST_F(OffersTest, ABeatenDragonOpensTheNextLevels) {
  constexpr int kBeaten = 3, kEscaped = 2;
  // The player is 7; the case with owner 8 is somebody else's dragon and opens nothing.
  data.user->uid = 7;
  struct {
    int owner, state, lv, open, then;
  } cases[] = {{7, kBeaten, 1, 0, 3},   {7, kBeaten, 4, 3, 6}, {7, kEscaped, 4, 3, 3},
               {8, kBeaten, 4, 3, 3},   {7, kBeaten, 2, 3, 3}, {7, kBeaten, 28, 27, 28},
               {7, kBeaten, 29, 28, 28}};
  // A beaten dragon of his own that lies above what is open raises raidLv by three, 0 to 3 and 3
  // to 6, but not past 28. One that escaped or lies within the open levels changes nothing.
  for (const auto& c : cases) {
    data.user->raidLv = c.open;
    RaidResultData raid;
    raid.uid = c.owner;
    raid.raid_state = c.state;
    raid.raid_index = RaidRules::Row(RaidType::RED, c.lv)->id;
    RaidRewardPop::Pay(raid);
    EXPECT_EQ(data.user->raidLv, c.then) << c.lv << " of " << c.open;
  }
}

TEST_F(OffersTest, TheTowerPaysForEachFloor) {
  // The payment happens as the popup is shown, so the difference around ShowPop is what the floors
  // were worth.
  const auto booksFor = [this](int floors) {
    const int64_t before = data.SkillBook();
    ChallengeTowerResultPop::ShowPop(1000000, floors, false, 0, {});
    return data.SkillBook() - before;
  };
  const int64_t one = booksFor(1);
  // Without this check a tower that pays nothing would pass the next one, as 20 * 0 = 0.
  EXPECT_GT(one, 0);
  EXPECT_EQ(booksFor(20), 20 * one);
}

TEST_F(OffersTest, BonesFillTheBoard) {
  auto* pop = BoneEditPop::ShowPop();
  ASSERT_TRUE(pop);
  // Layout has to run after each step, or the places read below would be those of the frame
  // before.
  const auto frame = [] {
    World::Step(1 / 60.0f);
    LayoutGroup::Pass();
  };
  // A second for the popup to open and the pieces to come to rest before anything is measured.
  for (int i = 0; i < 60; ++i) frame();
  // Moves a bone so that its first cell comes to lie near the middle of the slot, lets go and
  // tells whether it stayed there.
  const auto drag = [&](size_t bone, size_t slot) {
    auto& piece = *pop->boneMoveItemList[bone];
    PointerEvent event;
    piece.OnPointerDown(event);
    const auto* first = RectTransform::Of(piece.boneCenterObj.get());
    // Let go about 11 beside the middle on purpose: the bone has to snap into the slot, which the
    // distance below 1 proves.
    event.delta = pop->Slots()[slot]->Center() - first->WorldRect().Center() + glm::vec2(9, -7);
    piece.OnDrag(event);
    // Asked while the bone is still held, because letting go clears the marks.
    const bool isBlocked = std::any_of(pop->Slots().begin(), pop->Slots().end(),
                                       [](const auto& place) { return place->IsBlocked(); });
    piece.OnEndDrag(event);
    frame();
    const float distance = glm::distance(pop->Slots()[slot]->Center(), first->WorldRect().Center());
    EXPECT_EQ(isBlocked, distance > 1) << "what is refused goes home, bone " << bone;
    return distance < 1;
  };
  EXPECT_TRUE(drag(0, 0));
  EXPECT_FALSE(drag(1, 0)) << "another lies there";
  EXPECT_FALSE(drag(1, 4)) << "a place beside the board";
  EXPECT_TRUE(drag(1, 5));
  EXPECT_TRUE(drag(2, 8));
  EXPECT_FALSE(pop->CompleteObj->ActiveSelf());
  EXPECT_TRUE(drag(3, 10));
  EXPECT_TRUE(pop->CompleteObj->ActiveSelf());
  pop->OnClickLeftBoard();
  EXPECT_TRUE(pop->CompleteObj->ActiveSelf()) << "there is no board before the first";
  // The cells of all bones together. On the solved boards as many slots must be lit, so the pieces
  // fill each board exactly.
  int length = 0;
  for (const auto& bone : pop->boneMoveItemList) length += bone->length;
  for (const char* page : {"2/3", "3/3"}) {
    pop->OnClickRightBoard();
    // The next boards aren't solved yet, so the sign of the first must not stay on.
    EXPECT_FALSE(pop->CompleteObj->ActiveSelf());
    EXPECT_EQ(pop->pageText->text, page);
    EXPECT_EQ(std::ranges::count_if(pop->Slots(), [](const auto& slot) { return slot->IsOn(); }),
              length)
        << "no bone is left over";
  }
}

TEST_F(OffersTest, HumanCopiesTheNumber) {
  bool isHuman = false;
  auto* pop = AntimacroPop::ShowPop([&](bool yes) { isHuman = yes; });
  ASSERT_TRUE(pop);
  const auto type = [&](const std::string& digits) {
    for (char digit : digits) pop->OnClickNumber(digit - '0');
    // The check takes a moment after the last digit; one second of frames lets it finish.
    for (int i = 0; i < 60; ++i) World::Step(1 / 60.0f);
  };
  const std::string number = pop->numText->text;
  ASSERT_EQ(number.size(), 3u);
  // Certainly wrong, because already the first digit differs: 123 against a number that starts
  // with 9, 987 against all others.
  type(number[0] == '9' ? "123" : "987");
  EXPECT_FALSE(isHuman);
  EXPECT_EQ(pop->numText->text, number) << "he may try again";
  type(number + "5");  // the fourth comes while the number is being checked
  EXPECT_TRUE(isHuman);
}

}  // namespace
