/*
 * Turns products and the player's timed records into offers for the one OfferPop window.
 * SellByMail serves the goods that come by mail and only tells the buyer so, while OfferOf and the
 * memberships list their goods and pay them on the spot. Each ShowPop hands the window a maker of
 * offers, which it calls again after a purchase. What a purchase does lies in the onBought of each
 * offer, so these callbacks own copies of all they need.
 */
#include "dialogs/shop/Packages.h"

#include <algorithm>

#include "data/records/CollectionData.h"
#include "data/records/NpcData.h"
#include "data/records/PurchaseData.h"
#include "data/records/SettingData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/OfferPop.h"
#include "dialogs/shop/PackageListPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "integrations/SingularManager.h"
#include "rules/OfferQueue.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

using P = PurchaseProductID;
using R = RewardType;

std::shared_ptr<RewardData> Reward(R type, int key, int64_t amount, bool fromIAP = false) {
  return std::make_shared<RewardData>(type, key, amount, fromIAP);
}

// Products whose goods come by mail, the first of which names the window.
OfferPop* SellByMail(std::vector<P> products, OnPackageBought isBuy) {
  // Only the first product decides whether the window opens; without its row the caller gets null.
  const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(products[0]));
  if (!row) return nullptr;
  return OfferPop::Open({LanguageManager::GetText(LanguageID::COMMON_SPECIAL_OFFER), {}},
                        [products, isBuy] {
                          // The list is built inside the maker, which outlives this call, so
                          // products and isBuy are captured by copy.
                          std::vector<Offer> offers;
                          for (P product : products) {
                            Offer offer = OfferPop::ForRow(ToInt(product), {});
                            offer.goods = PurchaseManager::GetPurchaseReward(product);
                            // Nothing is paid here, since the mail brings the goods; paying them
                            // too would give them twice.
                            offer.onBought = [isBuy](PurchaseData&) {
                              TellSentToMail();
                              if (isBuy) isBuy(true);
                            };
                            offers.push_back(std::move(offer));
                          }
                          return offers;
                        });
}

// What a single item's package adds to the item.
struct ItemGoods {
  int items, extracts, tears, stones;
  int64_t coins;
};
ItemGoods GoodsOf(int grade, bool isSecond) {
  // Grade 5 multiplies by ten and a second package by two, but the item count only follows the
  // second. A second package of grade 5 has times = 20: 2 items, 400 extracts, 2000 tears, 10000
  // stones and 200000000 coins.
  const int times = (isSecond ? 2 : 1) * (grade == 5 ? 10 : 1);
  return {isSecond ? 2 : 1, 20 * times, 100 * times, 500 * times, int64_t{10000000} * times};
}

// A bought offer has run out everywhere.
OnBought PayOnce(const std::shared_ptr<TimePackage>& data, RewardList goods,
                 CurrencyLocation location) {
  // The callback shares the record, so it can still be changed if the player's list has let go of
  // it.
  return [data, goods = std::move(goods), location](PurchaseData& record) {
    // Must come before InitList below, which keeps offers by their end; otherwise the bought one
    // would be listed again.
    data->end = 0;
    std::erase(Data().offerQueue, data);  // it needn't open by itself any more
    RewardList concrete;
    for (const auto& reward : goods) {
      // One gift can become several here, so the mark is set on the results, which are what is
      // paid.
      const auto rewards = RewardManager::GetReward(reward);
      for (const auto& one : rewards) one->fromIAP = true;
      Append(concrete, rewards);
    }
    // The end cleared above belongs to the time record, hence DataType::Time beside the purchase.
    PayRewards(concrete, location, DataType::Time | DataType::Purchase);
    if (auto* list = PackageListPop::Instance()) list->InitList();
    const int stage = Data().user->currentStage;
    auto* events = AppEventManager::Instance();
    if (events && location == CurrencyLocation::REVENGE_PACK)
      events->LogBuyRevengePackage(record.id, stage);
    if (events && data->seq == static_cast<int>(QueuedOffer::FullSet))
      events->LogBuyLegendFullSetPackage(record.id, stage);
  };
}

std::string EventNameOf(int setId) {
  constexpr const char* kNames[] = {"crusader", "dwarf", "death",   "black",
                                    "white",    "abyss", "valhalla"};
  // Set 10003 gives "crusader" and 10009 gives "valhalla"; an id outside that range gives an empty
  // name.
  const int at = setId - 10003;
  return at >= 0 && at < int(std::size(kNames)) ? kNames[at] : "";
}

// The one offer of a record, without a product when its rows are missing.
Offer OfferOf(const std::shared_ptr<TimePackage>& data) {
  const auto& spec = *SpecDataManager::Instance();
  const auto kind = static_cast<QueuedOffer>(data->seq);
  Offer offer;
  if (kind == QueuedOffer::Equipment || kind == QueuedOffer::Equipment2) {
    const auto* item = spec.GetEquipmentMetaData(data->id);
    // An item that is unknown or below grade 4 isn't sold. The offer returned has an empty
    // product, which TimePackagePop::ShowPop takes as nothing to show.
    if (!item || item->grade < 4) return offer;
    const bool isSecond = kind == QueuedOffer::Equipment2;
    const auto goods = GoodsOf(item->grade, isSecond);
    offer = OfferPop::ForRow(
        isSecond ? item->package_2_id : item->package_id,
        {Reward(R::EQUIP, item->id, goods.items),
         Reward(R::EXTRACT, ToInt(item->type), goods.extracts), Reward(R::TEAR, 0, goods.tears),
         Reward(R::STONE, 0, goods.stones), Reward(R::COIN, 0, goods.coins)});
    // Name and callback are set after ForRow, whose result replaces the whole offer.
    offer.name = item->GetName();
    offer.onBought = PayOnce(data, offer.goods, CurrencyLocation::LEGEND_PACK);
    return offer;
  }
  const auto& shops = spec.Shops();
  const auto row = std::find_if(shops.begin(), shops.end(), [&](const auto& shop) {
    return shop.pid == static_cast<const std::string&>(data->pid);
  });
  if (row == shops.end()) return offer;
  RewardList goods;
  // A full set holds one of each item with the record's set id; the other kinds take the chest
  // rewards under the shop row's key.
  if (kind == QueuedOffer::FullSet) {
    for (const auto& item : spec.EquipmentNews())
      if (item.set_id == data->id) goods.push_back(Reward(R::EQUIP, item.id, 1));
  } else {
    for (const auto* reward : spec.GetChestRewards(row->reward_key))
      goods.push_back(Reward(reward->reward_type, reward->reward_key,
                             reward->reward_count.convert_to<int64_t>()));
  }
  offer = OfferPop::ForRow(row->id, std::move(goods));
  // Without a matching collection the name from ForRow stays.
  if (kind == QueuedOffer::FullSet)
    for (const auto& set : Data().collections)
      if (set->metaData && set->metaData->set_id == data->id) offer.name = set->metaData->GetName();
  // The goods were moved into ForRow, so they are read back from the offer.
  offer.onBought = PayOnce(data, offer.goods,
                           kind == QueuedOffer::FullSet ? CurrencyLocation::LEGEND_PACK
                                                        : CurrencyLocation::REVENGE_PACK);
  return offer;
}

}  // namespace

OfferPop* KeyPackagePop::ShowPop(OnPackageBought isBuy) {
  return SellByMail({P::gm_mimic_key_1, P::gm_mimic_key_2}, std::move(isBuy));
}
OfferPop* ScrollPackagePop::ShowPop(OnPackageBought isBuy) {
  return SellByMail({P::gm_lock_scroll_1, P::gm_lock_scroll_2}, std::move(isBuy));
}
OfferPop* SoulStonePackagePop::ShowPop(OnPackageBought onBuy) {
  return SellByMail({P::gm_heroes_stone_1, P::gm_heroes_stone_2}, std::move(onBuy));
}
OfferPop* HeroKeyPackagePop::ShowPop(OnPackageBought isBuy) {
  return SellByMail({P::gm_heroes_key_1, P::gm_heroes_key_2}, std::move(isBuy));
}
OfferPop* SweepTicketPackagePop::ShowPop(OnPackageBought isBuy) {
  // While the window from an earlier call is there, it is returned as it is, and the new isBuy is
  // dropped.
  static Ref<OfferPop> open;
  if (!open) open = SellByMail({P::gm_sweep_ticket_1, P::gm_sweep_ticket_2}, std::move(isBuy));
  return open.get();
}
OfferPop* TokenPackagePop::ShowPop() { return SellByMail({P::gm_package_token}, {}); }

OfferPop* TimePackagePop::ShowPop(const std::shared_ptr<TimePackage>& data, bool automaticShow) {
  const Offer offer = OfferOf(data);
  // Tested before any reporting, so an offer that can't be shown isn't counted as shown.
  if (offer.product.empty()) return nullptr;
  SingularManager::ReportLegendPackShow();
  const int stage = Data().user->currentStage;
  // Only openings that came by themselves are logged as events; one from the list passes false.
  if (auto* events = AppEventManager::Instance(); events && automaticShow) {
    if (data->seq == static_cast<int>(QueuedOffer::Revenge))
      events->LogShowRevengePackagePop(data->id, stage);
    if (data->seq == static_cast<int>(QueuedOffer::FullSet))
      events->LogShowLegendFullSetPackagePop(EventNameOf(data->id), stage);
  }
  const bool isSet = data->seq == static_cast<int>(QueuedOffer::FullSet);
  // The maker returns the same offer each time, even after its purchase. The window therefore has
  // to close once it is bought, which the fourth value asks for. The record's id is passed as the
  // set to wear only for a full set.
  return OfferPop::Open({LanguageManager::GetText(LanguageID::COMMON_SPECIAL_OFFER),
                         {},
                         data->end,
                         true,
                         isSet ? data->id : 0},
                        [offer] { return std::vector{offer}; });
}

// Builds the whole offer to get its name, so the name is empty where nothing can be offered.
std::string TimePackagePop::NameOf(const std::shared_ptr<TimePackage>& data) {
  return OfferOf(data).name;
}

// Only queues the membership offer; ShowPop isn't called here.
void RoyalClubPop::ReservePop(int type) { QueueOffer(QueuedOffer::RoyalClub, type); }

OfferPop* RoyalClubPop::ShowPop(bool openInShop) {
  // The royal grade is compared with product ids, so whoever holds the highest membership gets
  // null.
  if (Data().GetRoyalGrade() >= ToInt(P::gm_remove_ad_04)) return nullptr;
  auto make = [openInShop] {
    constexpr R kGrades[] = {R::RC_STANDARD, R::RC_GOLD, R::RC_PLATINUM, R::RC_DIA};
    std::vector<Offer> offers;
    // Runs from the highest membership down to the one above the grade held. The grade is read on
    // each call, so after a purchase only higher ones are left. A grade below 93000 counts as
    // 93000.
    for (int id = ToInt(P::gm_remove_ad_04); id > std::max(Data().GetRoyalGrade(), 93000); --id) {
      const auto* row = SpecDataManager::Instance()->GetShopData(id);
      if (!row) continue;
      // The distance from gm_remove_ad_01 picks the entry of kGrades, 0 to 3, so the four ids must
      // follow one another in the order of that table.
      Offer offer = OfferPop::ForRow(
          id, {Reward(kGrades[id - ToInt(P::gm_remove_ad_01)], id, 30),
               Reward(R::JEWEL, 0, row->jewel), Reward(R::MIMIC_KEY, 0, row->total_amount)});
      constexpr int kMoreCoins[] = {0, 20, 50, 100};
      // The first membership has 0 and gets no extra line; the second adds one with 20, the fourth
      // one with 100.
      if (const int more = kMoreCoins[id - ToInt(P::gm_remove_ad_01)])
        offer.desc +=
            "\n" + StringUtil::Format(
                       LanguageManager::GetText(LanguageID::COMMON_REWARD_AD_GOLD_PLUS), more);
      // The goods are copied, because the offer itself is moved into the list below.
      offer.onBought = [goods = offer.goods, openInShop](PurchaseData& record) {
        PayRewards(goods, CurrencyLocation::SHOP,
                   DataType::User | DataType::Time | DataType::Purchase);
        if (auto* events = AppEventManager::Instance())
          events->LogBuyAdFree(record.id, openInShop, Data().settingData->adVCnt);
      };
      offers.push_back(std::move(offer));
    }
    return offers;
  };
  // No end time, and the window doesn't close after one purchase, since a higher membership may
  // still be for sale.
  return OfferPop::Open({LanguageManager::GetText(LanguageID::COMMON_ROYAL_CLUB),
                         LanguageManager::GetText(LanguageID::MSG_DESC_REMOVE_AD_SHOP), 0, false},
                        make);
}

void RapidPackageEffectPop::ShowPop(int hours) {
  auto* pop = GetInstantiateComponent<RapidPackageEffectPop>();
  if (!pop) return;
  PlaySound(SoundFX::sfx_popup);
  LanguageManager::SetText(
      pop->messageText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_BOOSTER_GUIDE), hours));
  pop->Show(DEFAULT_TWEEN_DURATION, true);
}

UI_CLASS(RapidPackageEffectPop, UEPopup) { BIND_FIELDS(messageText) }
