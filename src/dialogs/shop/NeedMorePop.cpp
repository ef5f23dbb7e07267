/*
 * Opens a prompt when something has run out and leads the player to where more can be had. Each
 * kind of shortage is a fixed record with texts and up to three routes; Open shows the routes that
 * are available now, and OnClickMove closes what the route asks for and then follows it. For some
 * kinds the matching goods of the day are sold inside the prompt. Gold has a popup of its own,
 * which takes jewels after a question and then hands control to the caller's callback.
 */
#include "dialogs/shop/NeedMorePop.h"

#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/EventPop.h"
#include "dialogs/growth/AchievementPop.h"
#include "dialogs/growth/EquipSellPop.h"
#include "dialogs/shop/MembershipPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "integrations/OfferwallManager.h"
#include "modes/challenge/ChallengePop.h"
#include "modes/dungeon/DungeonPop.h"
#include "modes/maze/MazePop.h"
#include "modes/minigames/MiniGameBackStreetPop.h"
#include "modes/rebirth/RebirthPop.h"
#include "modes/seasons/SeasonPop.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"
#include "tabs/ShopTabContent.h"
#include "tabs/TabUI.h"

namespace {

// What has to be gone before the route is followed: all tabs and popups, this prompt alone, or
// nothing.
enum class Closes { All, Prompt, Nothing };

// A way to what is missing.
struct Route {
  // Without isOpen the route is always offered; without go the slot is empty. Both are plain
  // function pointers, so the helpers below take their stage, tab or page as template arguments,
  // as a capture would not fit.
  LanguageID name{};
  bool (*isOpen)() = nullptr;
  void (*go)() = nullptr;
  Closes closes = Closes::All;
};

template <GuideMissionType mission>
bool Knows() {
  return MissionManager::CanUseContents(mission);
}
// The best stage is compared with a configured one, and reaching exactly that stage is enough.
template <ConfigType stage, int otherwise>
bool Reached() {
  return Data().user->GetCheckBestStage() >= Data().GetFloatGameConfig(stage, otherwise);
}
template <GameTab tab>
void GoToTab() {
  if (auto* tabs = TabUI::Instance()) tabs->ShowTab(tab);
}
// Also false while there is no TabUI, so the shop isn't offered when it can't be reached.
bool ShopIsOpen() {
  const auto* tabs = TabUI::Instance();
  return tabs && tabs->CanShowShop();
}

template <int page>
void GoToShop() {
  auto* tabs = TabUI::Instance();
  if (!tabs) return;
  // The tab is shown first and its page is chosen afterwards. If the content isn't a
  // ShopTabContent, the player just stays on the tab.
  tabs->ShowTab(GameTab::SHOP);
  if (auto* shop = dynamic_cast<ShopTabContent*>(tabs->Content(GameTab::SHOP)))
    shop->OnClickChangeTab(page);
}

constexpr Route kShop{LanguageID::COMMON_MOVE_TO_SHOP, ShopIsOpen, GoToShop<1>};  // the day's goods
constexpr Route kPurses{LanguageID::COMMON_MOVE_TO_SHOP, ShopIsOpen, GoToShop<2>};
// Closes the prompt alone, so the selling popup opens over whatever was there before.
constexpr Route kSell{LanguageID::COMMON_SELL, nullptr, [] { EquipSellPop::ShowPop(); },
                      Closes::Prompt};
constexpr Route kInventory{LanguageID::COMMON_MOVE, nullptr, GoToTab<GameTab::INVEN>};
constexpr Route kMembership{LanguageID::COMMON_VIP, Knows<GuideMissionType::KILL_MINIONS>,
                            [] { MembershipPop::ShowPop(); }};
constexpr Route kAchievements{LanguageID::COMMON_ACHIEVMENT,
                              Knows<GuideMissionType::GET_QUEST_REWARD>,
                              [] { AchievementPop::ShowPop(); }};
// Leaves the prompt and all else open beneath the offerwall.
constexpr Route kOfferwall{static_cast<LanguageID>(3288), OfferwallManager::IsConnected,
                           OfferwallManager::Open, Closes::Nothing};
constexpr Route kMaze{LanguageID::COMMON_MAZE, Reached<ConfigType::content_release_maze, 99>,
                      [] { MazePop::ShowPop(); }};
// EventPop is opened first, so that it lies beneath the game's popup.
constexpr Route kBackStreet{LanguageID::COMMON_BACK_STREET,
                            Reached<ConfigType::content_release_backstreet, 249>, [] {
                              EventPop::ShowPop({});
                              MiniGameBackStreetPop::ShowPop();
                            }};
template <int firstDay>
bool SeasonRuns() {
  constexpr int kSeasons = 199;
  return Data().user->GetCheckBestStage() >= kSeasons &&
         GameManager::CanPlayWeeklyRankingContents(firstDay);
}
// The stones are in its gifts.
void ShowSeasonPass(GameType type) {
  // The season's popup may fail to open; the pass is then skipped.
  if (auto* season = SeasonPop::ShowPop(type)) season->OnClickPass();
}
constexpr Route kForest{LanguageID::COMMON_FOREST, SeasonRuns<1>,
                        [] { ShowSeasonPass(GameType::Forest); }};
constexpr Route kFrozen{LanguageID::COMMON_FROZEN_VALLEY, SeasonRuns<4>,
                        [] { ShowSeasonPass(GameType::Frozen); }};
constexpr Route kMineBoss{LanguageID::CHALLENGE_BOSS_TITLE,
                          Knows<GuideMissionType::TRY_CHALLENGE_BOSS>,
                          [] { ChallengePop::ShowPop(ChallengeType::BOSS); }};
// The achievements are opened first and the rebirth popup on top of them.
constexpr Route kRebirth{LanguageID::COMMON_REBIRTH, nullptr, [] {
                           AchievementPop::ShowPop();
                           RebirthPop::ShowPop();
                         }};

}  // namespace

// Describes one kind of shortage. Fields left out keep their defaults, which mean no tip, no
// route, no state line and nothing sold on the spot.
struct NeedMorePop::Kind {
  const char* icon;
  LanguageID title, message;
  LanguageID tip{};  // 0: there is none
  Route routes[3]{};
  std::string (*state)() = nullptr;     // how it stands now
  RewardType goods = RewardType::NONE;  // of the day, sold on the spot
};

NeedMorePop* NeedMorePop::Open(const Kind& what) {
  auto* pop = GetInstantiateComponent<NeedMorePop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // Only the address is kept and OnClickMove reads it later, so a Kind must live as long as the
  // popup. NEED_MORE makes each one static for this reason.
  pop->kind = &what;
  pop->iconImage->sprite = what.icon;
  LanguageManager::SetText(pop->titleText.get(), what.title);
  LanguageManager::SetText(pop->messageText.get(), what.message);
  // The state is worked out at each opening and put on a line above the tip. When both are empty,
  // the body gives up the 90 units of the text.
  const std::string state = what.state ? what.state() + "\n" : "";
  const std::string tip = state + LanguageManager::GetText(what.tip);
  LanguageManager::SetText(pop->tipText.get(), tip);
  if (tip.empty()) pop->popBody->sizeDelta.y -= 90;
  // Cards are added before the routes are counted, so the sizes build on each other: each card
  // makes the body taller, and a missing row of buttons takes 110 off again.
  if (what.goods != RewardType::NONE) pop->Sell(what.goods);
  bool hasRoute = false;
  // The buttons and routes are paired by index. There may be at most three buttons, as a Kind has
  // three routes, and each needs a text of the same index.
  for (size_t i = 0; i < pop->moveObjs.size(); ++i) {
    const Route& route = what.routes[i];
    // Asked once, at opening. A route that opens up later appears the next time the prompt is
    // shown.
    const bool isShown = route.go && (!route.isOpen || route.isOpen());
    pop->moveObjs[i]->SetActive(isShown);
    if (isShown) LanguageManager::SetText(pop->moveTexts[i].get(), route.name);
    hasRoute |= isShown;
  }
  if (!hasRoute) {
    pop->popBody->sizeDelta.y -= 110;
    RectTransform::Of(pop->cardRoot.get())->anchoredPosition.y -= 110;
  }
  return pop;
}

// Puts a card into the prompt for each offer of shop page 1 that gives the missing goods.
// Subscriptions and offers already used up are passed over, and more than one card may fit.
void NeedMorePop::Sell(RewardType goods) {
  for (const ShopOffer& offer : ShopTabContent::OffersOf(1)) {
    const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(offer.id));
    if (row->reward_type != goods || offer.kind == ShopOffer::Subscription || offer.isDone)
      continue;
    auto* cell = cardPrefab.Instantiate<ShopTabItem>(cardRoot.get());
    cell->SetData(offer);
    // A sale ends the shortage, so the prompt closes itself; the guard ties the callback to this
    // popup.
    cell->onSold = Guard(this, [this] { Hide(); });
    popBody->sizeDelta.x = 700;
    // Grows with each card by its height and a gap of 10, while the width is simply set to the
    // same 700 again.
    popBody->sizeDelta.y += cell->Get<RectTransform>()->sizeDelta.y + 10;
  }
}

void NeedMorePop::OnClickMove(int route) {
  PlayClick();
  // Stops a second click from following a route after the first has already closed the prompt.
  if (!showing) return;
  // The route lies in the static Kind, not in the popup, and can still be used after Hide.
  const Route& way = kind->routes[route];
  if (way.closes == Closes::Prompt) Hide();
  if (way.closes == Closes::All) {
    // Closing comes before going. The other way round, the tab or popup just opened would be
    // closed as well.
    if (auto* tabs = TabUI::Instance()) tabs->CloseAllTab();
    HideAll();
  }
  way.go();
}

// Defines ShowPop for one kind. The record is built on the first call and shared by later ones, so
// anything that changes has to come from a function, as the state does.
#define NEED_MORE(Name, ...)                          \
  NeedMorePop* Name::ShowPop() {                      \
    static const NeedMorePop::Kind kind{__VA_ARGS__}; \
    return NeedMorePop::Open(kind);                   \
  }
NEED_MORE(NeedMoreJewelPop, "currency_JEWEL", LanguageID::COMMON_JEWEL,
          LanguageID::MSG_NOT_ENOUGH_JEWEL, {}, {kPurses, kAchievements, kOfferwall}, nullptr,
          RewardType::JEWEL)
NEED_MORE(NeedMoreSkillBookPop, "currency_SkillBook", LanguageID::COMMON_SKILLBOOK,
          LanguageID::MSG_NOT_ENOUGH_SKILLBOOK, {}, {kShop, kMembership}, nullptr,
          RewardType::SKILLBOOK)
NEED_MORE(NeedMoreSoulStone, "currency_SOUL_STONE", LanguageID::COMMON_SOULSTONE,
          LanguageID::MSG_NOT_ENOUGH_SOUL_STONE, LanguageID::MSG_HOW_TO_GET_SOUL_STONE,
          {kForest, kFrozen})
NEED_MORE(NeedMoreEgg, "reward_EGG_RANDOM", LanguageID::COMMON_RANDOM_EGG,
          LanguageID::MSG_NOT_ENOUGH_EGG, {}, {kShop})
NEED_MORE(NeedMoreElixir, "Elixir_1", LanguageID::COMMON_ELIXIR, LanguageID::MSG_NOT_ENOUGH_ELIXIR,
          LanguageID::MSG_NOT_ENOUGH_ELIXIR_DESC, {kMaze, kBackStreet})
NEED_MORE(NeedMoreGridingStonePop, "currency_Tear", LanguageID::COMMON_GRIND_STONE,
          LanguageID::MSG_NOT_ENOUGH_GRIND_STONE, LanguageID::MSG_TIP_GET_GRIND_STONE, {kMineBoss})
NEED_MORE(NeedMoreRebirthStonePop, "currency_STONE", LanguageID::COMMON_STONE,
          LanguageID::MSG_NO_STONE, LanguageID::MSG_TIP_GET_STONE, {kAchievements, kRebirth})
NEED_MORE(NeedMoreInvenPop, "reward_EQUIP", LanguageID::TAB_INVEN, LanguageID::MSG_INVENTORY_FULL,
          LanguageID::MSG_INVENTORY_TIP, {kSell, kInventory, kMembership}, [] {
            return std::to_string(Data().equipments.size()) + " / " +
                   std::to_string(Data().GetIvenMax());
          })

NeedMoreGoldPop* NeedMoreGoldPop::ShowPop(const BigInteger& requirePrice,
                                          std::function<void(bool)> onBuyJewel) {
  auto* pop = GetInstantiateComponent<NeedMoreGoldPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->onBuyJewel = std::move(onBuyJewel);
  // The shop button is set once here, while the dungeon button is set anew in each Tick.
  pop->moveToShopObj->SetActive(ShopIsOpen());
  const BigInteger jewels = requirePrice / NumberConst::EQUIP_UPGRADE_REQUIRE_JEWEL;
  // The sum is cut to what an int64_t can hold, since a BigInteger may be far larger. The text
  // shows the full number, and OnClickBuy finds the cut one too high for any smaller stock of
  // jewels.
  pop->jewelAmount = jewels > INT64_MAX ? INT64_MAX : jewels.convert_to<int64_t>();
  pop->coimAmountText->text = "x" + StringUtil::BigIntToShortString(requirePrice);
  pop->buyPriceText->text = StringUtil::BigIntToShortString(jewels);
  pop->shopTabItemCoin->SetData({PurchaseProductID::gm_gold_1});
  return pop;
}

void NeedMoreGoldPop::OnClickBuy() {
  PlayClick();
  // Too few jewels turn one shortage into another: this popup goes and the prompt for jewels takes
  // its place, without a question.
  if (jewelAmount > Data().Jewel()) {
    Hide();
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::AskToSpend(jewelAmount, Guard(this, [this] { Buy(); }));
}

void NeedMoreGoldPop::Tick() {
  UEPopup::Tick();
  moveToDungeonObj->SetActive(Knows<GuideMissionType::CLEAR_COIN_DUNGEON>());
  // Seconds until the time in nextCoinDGT. Once it has passed the button shows the dungeon's name
  // in place of the countdown.
  const auto left = Data().time->nextCoinDGT - static_cast<int64_t>(ServerTime::NowSeconds());
  LanguageManager::SetText(timeText.get(),
                           left < 0 ? LanguageManager::GetText(LanguageID::COMMON_DUNGEON)
                                    : LanguageManager::GetLeftTimeString(left));
}

void NeedMoreGoldPop::OnClickMoveToShop() {
  PlayClick();
  if (!showing) return;
  if (auto* tabs = TabUI::Instance()) tabs->CloseAllTab();
  HideAll();
  // Follows the route directly without asking isOpen, because the button was only shown if the
  // shop was open. The tabs are closed first, or the shop would be closed again.
  kPurses.go();
}

void NeedMoreGoldPop::OnClickCoinDungeon() {
  PlayClick();
  if (!showing) return;
  // Hides this popup alone, where the way to the shop hides all of them.
  Hide();
  if (auto* tabs = TabUI::Instance()) tabs->CloseAllTab();
  DungeonPop::ShowPop(DungeonType::COIN);
}

void NeedMoreGoldPop::Buy() {
  // Asked again after the question: the popup may have been closed or the jewels spent in the
  // meantime. As Hide follows the payment, this also keeps a second consent from paying twice.
  if (!showing || jewelAmount > Data().Jewel()) return;
  Data().UseJewel(jewelAmount, CurrencyLocation::SHOP_COIN);
  Data().SaveData(DataType::User);
  GameManager::RefreshUI();
  Hide();
  // Comes last, when the jewels are gone and saved and the popup is hidden. No gold is added here;
  // the callback has to carry out what the jewels were paid for.
  if (onBuyJewel) onBuyJewel(true);
}

// titleText and popBody, which Open also uses, belong to UEPopup and are therefore not listed.
UI_CLASS(NeedMorePop, UEPopup) {
  BIND_FIELDS(iconImage, messageText, tipText, moveObjs, moveTexts, cardRoot, cardPrefab)
  BIND_HANDLERS(OnClickMove)
}
UI_CLASS(NeedMoreGoldPop, UEPopup) {
  BIND_FIELDS(coimAmountText, buyPriceText, timeText, moveToDungeonObj, moveToShopObj,
              shopTabItemCoin)
  BIND_HANDLERS(OnClickBuy, OnClickCoinDungeon, OnClickMoveToShop)
}
