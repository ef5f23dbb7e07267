/*
 * Lists what the shop sells in three tabs and carries out each purchase or free claim. OffersOf
 * turns the purchase records, the day's flags and the player's level into offers, and an offer's
 * kind decides both how ShopTabItem::SetData draws the cell and what OnClickBuy does with a press.
 * Coins are paid with jewels in BuyCoins, some products open a window of their own, and other
 * sales go through BuyProduct, which ends in Deliver. Goods handed out here pass through Grant,
 * which stores, saves and shows them. Cells read the tab's offers by index, so that list and the
 * container have to change together.
 */
#include "tabs/ShopTabContent.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/BuyProduct.h"
#include "dialogs/shop/HeroLegendPackagePop.h"
#include "dialogs/shop/LevelPackage2Pop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/OfferwallManager.h"
#include "integrations/SingularManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

using P = PurchaseProductID;

// Products of which the next is offered once the one before was bought.
struct Chain {
  // OffersOf gets from second to last by adding 1 to the id, while the step from first to second
  // is a jump, so first may have an id anywhere.
  P first, second, last;  // the second to the last follow each other
};
// A product without successors, like gm_egg_set_daily, fills all three fields, and the walk along
// the chain then ends where it starts.
constexpr Chain kDaily[] = {
    {P::gm_package_daily_2, P::gm_package_daily_2_2, P::gm_package_daily_2_5},
    {P::gm_package_daily_3, P::gm_package_daily_3_2, P::gm_package_daily_3_5},
    {P::gm_package_daily_4, P::gm_package_daily_4_2, P::gm_package_daily_4_5},
    {P::gm_grindstone_daily_1, P::gm_grindstone_daily_2, P::gm_grindstone_daily_5},
    {P::gm_mimic_key_daily_1, P::gm_mimic_key_daily_2, P::gm_mimic_key_daily_5},
    {P::gm_heroes_stone_daily_1, P::gm_heroes_stone_daily_2, P::gm_heroes_stone_daily_5},
    {P::gm_heroes_key_daily_1, P::gm_heroes_key_daily_2, P::gm_heroes_key_daily_5},
    {P::gm_maze_key_daily_1, P::gm_maze_key_daily_2, P::gm_maze_key_daily_5},
    {P::gm_random_egg_daily_1, P::gm_random_egg_daily_2, P::gm_random_egg_daily_5},
    {P::gm_egg_set_daily, P::gm_egg_set_daily, P::gm_egg_set_daily},
    {P::gm_egg_pack_daily_1, P::gm_egg_pack_daily_2, P::gm_egg_pack_daily_5}};

// How many days of a subscription are left, and whether today's was taken.
struct Subscription {
  // Pointers to members let the same code serve every subscription, whichever fields of TimeData
  // it uses.
  P id;
  int TimeData::*days;
  bool TimeData::*taken;
};
// The rows must stand in the order of their product ids, because SubscriptionOf uses the distance
// from gm_jewel_daily_1 as the index: gm_jewel_daily_2 is 1 further and gets the second row.
constexpr Subscription kSubscriptions[] = {{P::gm_jewel_daily_1, &TimeData::dJ1, &TimeData::bDJ1},
                                           {P::gm_jewel_daily_2, &TimeData::dJ2, &TimeData::bDJ2},
                                           {P::gm_jewel_daily_3, &TimeData::dJ3, &TimeData::bDJ3}};

// The result can be null for a product without a row. OffersOf leaves such products out, and the
// code that works on an offer relies on that.
const ShopMetaData* RowOf(P id) { return SpecDataManager::Instance()->GetShopData(ToInt(id)); }
const Subscription& SubscriptionOf(P id) {
  return kSubscriptions[ToInt(id) - ToInt(P::gm_jewel_daily_1)];
}

// True while the current guide mission is the one about the shop's ticket and is not done yet. It
// decides the tab that opens, the arrows and the free boost.
bool IsGuided() {
  const auto& mission = Data().user->guideMission;
  return mission && mission->metaData &&
         mission->metaData->type == GuideMissionType::CHECK_SHOP_TICKET && !mission->IsDone();
}

// The goods that the shop hands out itself.
void Grant(RewardList rewards, CurrencyLocation location) {
  // SaveRewards reports which data it touched, and the save adds the user, the day's flags and the
  // purchases. Callers therefore set their flags before they call Grant, so that goods and flags
  // are stored together. The list is moved away only at the end, after its last use.
  const DataType changed = RewardManager::SaveRewards(rewards, location);
  Data().SaveData(changed | DataType::User | DataType::Time | DataType::Purchase);
  GameManager::RefreshUI();
  RewardsPop::ShowPop(std::move(rewards), nullptr);
}

std::shared_ptr<RewardData> Reward(RewardType type, int key, int64_t amount) {
  return std::make_shared<RewardData>(type, key, amount);
}

// Where a product is sold that has a window of its own.
void OpenDialog(P id) {
  // The Royal Club window is the fallback, so a new product of kind Dialog needs a branch of its
  // own above it.
  if (HeroLegendPackagePop::PiecesOf(id) > 0)
    HeroLegendPackagePop::ShowPop(true);
  else if (id == P::gm_package_char_level_1)
    LevelPackagePop::ShowPop();
  else if (id == P::gm_package_char_level_2)
    LevelPackage2Pop::ShowPop();
  else
    RoyalClubPop::ShowPop(true);
}

// The level packages stay until all their jewels were taken.
bool IsLevelPackageListed(P id) {
  // A bought package stays listed with 4 rewards taken and goes with the fifth. One that was not
  // bought waits for its level, and the second also for the purchase of the first.
  const bool isFirst = id == P::gm_package_char_level_1;
  const auto& taken = isFirst ? Data().time->lvPass1Rewarded : Data().time->lvPass2Rewarded;
  if (Data().HasPurchaseRecord(id)) return taken.size() < 5;
  const int level = Data().user->level;
  return isFirst ? level >= NumberConst::LEVEL_PACK_1_LEVEL
                 : level >= NumberConst::LEVEL_PACK_2_LEVEL &&
                       Data().HasPurchaseRecord(P::gm_package_char_level_1);
}

// The mission is reported before Grant, so its progress is already counted when Grant saves and
// refreshes.
void DeliverBoost(RewardList rewards, const ShopMetaData& row) {
  MissionManager::ReportMission(GuideMissionType::CHECK_SHOP_TICKET, 1);
  Grant(std::move(rewards), CurrencyLocation::SHOP);
  // Grant has just opened this window, and the boost's effect waits until it is closed. The hours
  // are copied into the callback, which runs later.
  if (auto* shown = RewardsPop::Instance())
    shown->SetOnCompleteHide([hours = row.total_amount] { RapidPackageEffectPop::ShowPop(hours); });
}

// Runs once a purchase went through. Boosts, subscriptions and the golden package are handed out
// here. For the other kinds the player is only told that the goods went to the mail.
void Deliver(const ShopOffer& offer, PurchaseData& record) {
  const ShopMetaData& row = *RowOf(offer.id);
  RewardList rewards;
  if (row.v_point > 0) rewards.push_back(Reward(RewardType::VPOINT, 0, row.v_point));
  if (offer.kind == ShopOffer::Boost) {
    rewards.push_back(Reward(RewardType::BOOST, row.id, 1));
    return DeliverBoost(std::move(rewards), row);
  }
  if (offer.kind == ShopOffer::Subscription) {
    // The purchase pays the first day at once, so taken is set and six claims remain: 1 + 6 = 7
    // payouts if every one is claimed.
    const Subscription& subscription = SubscriptionOf(offer.id);
    (*Data().time).*subscription.days = 6;
    (*Data().time).*subscription.taken = true;
    rewards.push_back(Reward(RewardType::JEWEL, 0, row.total_amount));
    return Grant(std::move(rewards), CurrencyLocation::SHOP_JEWEL_SUB);
  }
  if (offer.kind == ShopOffer::Golden) {
    // OffersOf asks for this week's record with the same version, so it is stamped before Grant
    // saves the purchases.
    record.v = HeroLegendPackagePop::PackageVersion;
    Append(rewards, {Reward(RewardType::ELIXIR_YELLOW, 0, 1), Reward(RewardType::EGG_GOLD, 0, 1),
                     Reward(RewardType::MIMIC_KEY, 0, 10)});
    if (auto* events = AppEventManager::Instance())
      events->LogGoldenTriplePackPurchase(offer.id, true);
    return Grant(std::move(rewards), CurrencyLocation::GOLDEN_TRIPLE_PACKAGE);
  }
  GameManager::RefreshUI();
  TellSentToMail();
}

// Jewels and room for coins are checked before the question and again after the answer, as both
// can change in between. row is kept by reference until then, so it has to be the row of the spec
// data and not a local copy.
void BuyCoins(const ShopMetaData& row) {
  const auto price = static_cast<int64_t>(row.price);
  if (Data().Jewel() < price) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  if (!Data().HasCoinSpace()) return ToastPop::ShowPop(LanguageID::MSG_GOLD_IS_FULL);
  MessagePop::AskToSpend(price, [&row, price] {
    // The purse may have filled up meanwhile.
    if (Data().Jewel() < price) return;
    if (!Data().HasCoinSpace()) return ToastPop::ShowPop(LanguageID::MSG_GOLD_IS_FULL);
    // Price and coins are both booked before the one save that follows, so neither is stored
    // without the other.
    Data().UseJewel(price, CurrencyLocation::SHOP_COIN);
    Data().AddCoin(row.total_amount, CurrencyLocation::SHOP_COIN, false);
    Data().SaveData(DataType::User | DataType::Quest);
    GameManager::RefreshUI();
    RewardsPop::ShowPop({Reward(RewardType::COIN, 0, row.total_amount)}, nullptr);
  });
}

}  // namespace

// The order of the add calls is the order on the screen. Tab 0 holds the packages, tab 1 the daily
// goods, and any other number gives jewels and coins.
std::vector<ShopOffer> ShopTabContent::OffersOf(int tab) {
  std::vector<ShopOffer> offers;
  // Products without a row, or with show switched off, are dropped here, so the callers below need
  // not check for them.
  auto add = [&offers](P id, ShopOffer::Kind kind = ShopOffer::Parcel, bool isDone = false) {
    if (const auto* row = RowOf(id); row && row->show) offers.push_back({id, kind, isDone});
  };
  const auto& data = Data();
  const TimeData& time = *data.time;
  if (tab == 0) {
    // Both stay with a tick until all of these are sold.
    constexpr P kOnce[] = {P::gm_package_starter, P::gm_package_skillbook, P::gm_package_all_rune,
                           P::gm_package_all_rune_2, P::gm_package_all_rune_3};
    const auto isSold = [&data](P id) { return data.HasPurchaseRecord(id); };
    if (!std::ranges::all_of(kOnce, isSold))
      for (P id : {P::gm_package_starter, P::gm_package_skillbook})
        add(id, ShopOffer::Parcel, isSold(id));
    for (P id : {P::gm_package_starter_2, P::gm_package_treasure})
      if (!isSold(id)) add(id);
    // The rune packages come one at a time: with the first sold, the second is listed and the loop
    // stops there.
    for (P id : {P::gm_package_all_rune, P::gm_package_all_rune_2, P::gm_package_all_rune_3})
      if (!isSold(id)) {
        add(id);
        break;
      }
    for (P id : {P::gm_package_char_level_1, P::gm_package_char_level_2})
      if (IsLevelPackageListed(id)) add(id, ShopOffer::Dialog);
    // The golden package can be bought once a week for each version, and is left out for the rest
    // of the week.
    const bool hasGolden = !data.HasPurchaseRecordThisWeek(P::gm_package_golden_triple,
                                                           HeroLegendPackagePop::PackageVersion);
    const bool hasLegend = data.user->GetCheckBestStage() >= 99;
    if (hasGolden) add(P::gm_package_golden_triple, ShopOffer::Golden);
    if (hasLegend) {
      // Steps 1 to 3 offer their own product. Beyond that the third one stays, marked as done:
      // step 4 gives min(4, 3) = 3 and isDone is true.
      const int step = HeroLegendPackagePop::Step();
      add(HeroLegendPackagePop::ProductOf(std::min(step, 3)), ShopOffer::Dialog, step > 3);
    }
    // A cell that says there is no limited package. It borrows the golden product's id only
    // because an offer needs a row.
    if (!hasGolden && !hasLegend) add(P::gm_package_golden_triple, ShopOffer::Nothing);
    // The grade is compared with a product id: from gm_remove_ad_04 on there is nothing higher to
    // sell. Below the level limit the club is shown, but locked.
    if (data.GetRoyalGrade() < ToInt(P::gm_remove_ad_04))
      add(P::gm_remove_ad_01, data.user->level >= NumberConst::ROYAL_CLUB_LV_LIMIT
                                  ? ShopOffer::Dialog
                                  : ShopOffer::Locked);
  } else if (tab == 1) {
    add(P::gm_package_daily_1, ShopOffer::FreeJewel, time.dailyJ);
    // With more than two days left nobody needs another one, but the guide's lesson has to be
    // taken.
    const bool needsBoost = ServerTime::NowSeconds() + 172800 >= static_cast<double>(time.nRGT);
    // The free boost takes the place of gm_boost_1 and is listed even when enough time is left.
    // The two larger ones still depend on the time.
    if (IsGuided())
      add(P::gm_boost_free, ShopOffer::FreeBoost);
    else if (needsBoost)
      add(P::gm_boost_1, ShopOffer::Boost);
    if (needsBoost)
      for (P id : {P::gm_boost_2, P::gm_boost_3}) add(id, ShopOffer::Boost);
    // A subscription counts as done only while days are left and today's share was taken. After
    // the last claim days is 0, so it can be bought anew even though taken is still set.
    for (const auto& subscription : kSubscriptions)
      add(subscription.id, ShopOffer::Subscription,
          time.*subscription.days > 0 && time.*subscription.taken);
    for (const Chain& chain : kDaily) {
      auto id = chain.first;
      // Skips what was bought today. With gm_grindstone_daily_1 and _2 bought, the walk goes from
      // first to second and then one id further, to the third. It cannot run past last, and if
      // that was bought too, the check below leaves the chain out for today.
      while (data.HasPurchaseRecordToday(id, 0) && id != chain.last)
        id = id == chain.first ? chain.second : static_cast<P>(ToInt(id) + 1);
      if (!data.HasPurchaseRecordToday(id, 0)) add(id);
    }
  } else {
    // The first is the day's free one, unless that was taken already.
    add(P::gm_jewel_1, time.packJ ? ShopOffer::Parcel : ShopOffer::FreeJewel);
    // Both loops count through the ids, so the products between their ends must be numbered
    // without gaps.
    for (int id = ToInt(P::gm_jewel_2); id <= ToInt(P::gm_jewel_6); ++id) add(static_cast<P>(id));
    for (int id = ToInt(P::SHOP_GOLD_1); id <= ToInt(P::SHOP_GOLD_3); ++id)
      add(static_cast<P>(id), ShopOffer::Coins);
    for (P id : {P::gm_gold_1, P::gm_gold_2}) add(id);
  }
  return offers;
}

// Sets each part on or off explicitly, because the same cell is filled again with other offers.
// Later steps override earlier ones: first the product's row, then the legend package's contents,
// then the empty notice.
void ShopTabItem::SetData(const ShopOffer& shown) {
  offer = shown;
  const ShopMetaData& row = *RowOf(offer.id);
  const bool isNothing = offer.kind == ShopOffer::Nothing;
  // A boost is looked up by its row's id instead of a reward key, and a row with amount 0 is shown
  // as 1.
  rewardUI->SetData(Reward(row.reward_type,
                           row.reward_type == RewardType::BOOST ? row.id : row.reward_key,
                           std::max(1, row.total_amount)));
  if (const auto* images = ImageManager::Instance(); images && row.reward_type == RewardType::MANY)
    rewardUI->iconImage->sprite = images->PurchaseIcon(row.icon_name);
  LanguageManager::SetText(nameText.get(), row.GetName());
  LanguageManager::SetText(descText.get(),
                           StringUtil::Format(row.GetDesc(), StringUtil::Grouped(row.total_amount),
                                              StringUtil::Grouped(row.jewel)));
  // Above 0 only for the legend packages, whose text and amount come from their pieces instead of
  // the row.
  const int legend = HeroLegendPackagePop::PiecesOf(offer.id);
  if (legend > 0) {
    LanguageManager::SetText(descText.get(), HeroLegendPackagePop::ContentsOf(offer.id));
    rewardUI->SetData(Reward(row.reward_type, 0, legend));
  }
  if (isNothing) {
    LanguageManager::SetText(nameText.get(), std::string());
    LanguageManager::SetText(descText.get(), LanguageID::MSG_NOT_EXIST_LIMITED_PACKAGE);
  }
  rewardUI->object->SetActive(!isNothing);
  const bool isFree = offer.kind == ShopOffer::FreeJewel || offer.kind == ShopOffer::FreeBoost;
  const bool isClaim =
      offer.kind == ShopOffer::Subscription && (*Data().time).*SubscriptionOf(offer.id).days > 0;
  // The first match wins. Legend packages open a window too, but show their real price instead of
  // the word for opening. For coins the number is in jewels, which is why jewelImage goes on
  // below.
  LanguageManager::SetText(priceText.get(),
                           isFree    ? LanguageManager::GetText(LanguageID::COMMON_FREE)
                           : isClaim ? LanguageManager::GetText(LanguageID::COMMON_CLAIM)
                           : offer.kind == ShopOffer::Dialog && legend == 0
                               ? LanguageManager::GetText(LanguageID::COMMON_OPEN)
                           : offer.kind == ShopOffer::Coins
                               ? StringUtil::Grouped(int64_t(row.price))
                               : PurchaseManager::GetProductPrice(offer.id));
  jewelImage->object->SetActive(offer.kind == ShopOffer::Coins);
  // gm_package_starter_2 names how many times its price it is worth. Other products show
  // bonus_rate, a fraction: 0.2 is passed on as 20.
  const bool isWorthMore = offer.id == P::gm_package_starter_2 && row.value_multi > 1;
  bonusObj->SetActive(row.bonus_rate > 0 || isWorthMore);
  LanguageManager::SetText(
      bonusText.get(),
      isWorthMore ? StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_VALUE_MULTIPLE),
                                       row.value_multi)
                  : "+" + StringUtil::Percent(row.bonus_rate * 100, "0"));
  // The points belong to a payment, so free offers, daily claims and the empty notice do not show
  // them.
  vipObj->SetActive(row.v_point > 0 && !isClaim && !isFree && !isNothing);
  vipText->text = "+" + StringUtil::Grouped(row.v_point);
  const bool isLocked = offer.kind == ShopOffer::Locked;
  lockedText->text =
      isLocked ? LanguageManager::GetLevelText(NumberConst::ROYAL_CLUB_LV_LIMIT) : "";
  buyButtonObj->SetActive(!offer.isDone && !isLocked && !isNothing);
  doneButtonObj->SetActive(offer.isDone);
  redDotObj->SetActive(offer.kind == ShopOffer::FreeJewel && !offer.isDone);
  guideArrowBtnObj->SetActive(offer.kind == ShopOffer::FreeBoost);
}

void ShopTabItem::OnClickBuy() {
  if (offer.kind != ShopOffer::Parcel) PlayClick();
  const ShopMetaData& row = *RowOf(offer.id);
  TimeData& time = *Data().time;
  switch (offer.kind) {
    case ShopOffer::Coins:
      return BuyCoins(row);
    case ShopOffer::Dialog:
      return OpenDialog(offer.id);
    case ShopOffer::FreeJewel:
      // exchange sets the flag and returns its old value, so a second press ends here without
      // goods. The flag is set before Grant, whose save includes it.
      if (std::exchange(offer.id == P::gm_jewel_1 ? time.packJ : time.dailyJ, true)) return;
      Grant({Reward(RewardType::JEWEL, 0, row.total_amount)}, CurrencyLocation::SHOP_DAILY_FREE);
      if (onSold) onSold();
      return;
    case ShopOffer::FreeBoost:
      // The mission may have ended since the cell was drawn, and then the free boost is no longer
      // due.
      if (!IsGuided()) return;
      return DeliverBoost({Reward(RewardType::BOOST, row.id, 1)}, row);
    case ShopOffer::Subscription: {
      const Subscription& subscription = SubscriptionOf(offer.id);
      // Without days left the press buys the subscription. Otherwise it claims today's share,
      // which lowers days, for example from 6 to 5, before Grant saves.
      if (time.*subscription.days < 1) return Buy();
      if (std::exchange(time.*subscription.taken, true)) return;
      --(time.*subscription.days);
      return Grant({Reward(RewardType::JEWEL, 0, row.total_amount)},
                   CurrencyLocation::SHOP_JEWEL_SUB);
    }
    default:
      return Buy();
  }
}

void ShopTabItem::Buy() {
  // Offer and callback are copied, since the purchase ends later and the cell may show another
  // offer by then.
  BuyProduct(offer.id, [bought = offer, sold = onSold](PurchaseData& record) {
    Deliver(bought, record);
    if (sold) sold();
  });
}

void ShopTabContent::OnShow() {
  SingularManager::VisitShop();
  // Called even when the tab stays the same, because this is what fills the list.
  OnClickChangeTab(IsGuided() ? 1 : curTab);
}

void ShopTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void ShopTabContent::UpdateData() {
  offers = OffersOf(curTab);
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  freeJewelRedDot->SetActive(!Data().time->dailyJ);
  freePackRedDot->SetActive(!Data().time->packJ);
  guideArrowBtnObj->SetActive(IsGuided() && curTab != 1);
  offerwallBtnObj->SetActive(OfferwallManager::IsConnected());
  // During a change of tab the container was just cleared, so this is skipped and InitListData
  // fills it afterwards. Otherwise the number of offers may have changed, after a sale for
  // example.
  if (listContainer->Count() > 0) listContainer->Update(static_cast<int>(offers.size()));
}

void ShopTabContent::OnClickOfferwall() {
  PlayClick();
  OfferwallManager::Open();
}

void ShopTabContent::OnClickChangeTab(int tab) {
  if (tab != curTab) PlayClick();
  curTab = tab;
  // Cleared before UpdateData replaces offers, so that cells of the old tab are not filled from
  // the new list. InitListData comes last, as it needs the new count.
  listContainer->ClearList();
  UpdateData();
  listContainer->InitListData(
      itemPrefab, static_cast<int>(offers.size()), 1, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        static_cast<ShopTabItem*>(cell)->SetData(offers[static_cast<size_t>(index)]);
      });
}

UI_CLASS(ShopTabItem, UEListComponent) {
  BIND_FIELDS(rewardUI, nameText, descText, priceText, bonusText, jewelImage, vipText, vipObj,
              buyButtonObj, doneButtonObj, guideArrowBtnObj, bonusObj, lockedText, redDotObj)
  BIND_HANDLERS(OnClickBuy)
}
UI_CLASS(ShopTabContent, TabContent) {
  BIND_FIELDS(tabBtns, freeJewelRedDot, freePackRedDot, guideArrowBtnObj, offerwallBtnObj,
              listScrollRect, listContainer, itemPrefab)
  BIND_HANDLERS(OnClickChangeTab, OnClickOfferwall)
}
