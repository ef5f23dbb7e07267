/*
 * Sells a stock of goods that can be bought once each, and replaces that stock in several ways.
 * The stock, its deadline and the used refreshes live in the player's data, so they outlast the
 * popup. ShowPop makes sure that a usable stock and a running period exist before anything is
 * drawn. Buying goes through the single item, which charges, pays out and redraws itself. Each
 * refresh first records its cost or its use and then draws new goods, and Renew saves and redraws
 * while the popup is open.
 */
#include "modes/rebirth/RebirthShopPop.h"

#include <algorithm>

#include "data/records/NpcData.h"
#include "data/records/RebirthShopData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

RebirthShopData& Shop() { return *Data().rebirthShop; }
int64_t Now() { return static_cast<int64_t>(ServerTime::NowSeconds()); }
// Goods follow the best stage, not the current one, which a rebirth sets back.
int Difficulty() { return DataManager::GetDifficultyNumber(Data().user->GetCheckBestStage()); }

std::shared_ptr<NpcData> Helper() {
  for (const auto& npc : Data().npc)
    if (npc->metaData && npc->metaData->type == NpcType::REBIRTH) return npc;
  return nullptr;
}

// Each paid refresh raises the next price by the base: with 5 it goes 5, 10, 15. A new period
// starts again at the base.
int TokenPrice() {
  return Data().GetIntGameConfig(ConfigType::rebirth_shop_ref_tkn, 5) *
         (Shop().tokenRefreshCount + 1);
}

// An empty stock, or one item without its spec row, spoils the whole: ShowPop then creates a new
// stock, and Tick stays away from it.
bool IsWhole() {
  const auto& shop = Data().rebirthShop;
  return shop && !shop->items.empty() &&
         std::all_of(shop->items.begin(), shop->items.end(),
                     [](const auto& item) { return item->metaData != nullptr; });
}

}  // namespace

// With a discount of 0.1, an item of 250 stones costs 225, while one of 250 jewels still costs
// 250.
int RebirthShopPopItem::PriceOf(const RebirthShopItem& item, float discount) {
  return item.metaData->price_type == PriceType::JEWEL
             ? item.price
             : RoundToInt((1 - discount) * static_cast<float>(item.price));
}

int RebirthShopPopItem::Price() const {
  // The two masteries are added before they are applied: 0.1 and 0.05 take 15% off the full price,
  // not one after the other.
  return PriceOf(*data, Data().GetMasteryStatByID(MasteryID::mastery_wizard_1_rebirthShopCost) +
                            Data().GetMasteryStatByID(MasteryID::mastery_wizard_2_rebirthShopCost));
}

void RebirthShopPopItem::SetData(const std::shared_ptr<RebirthShopItem>& item) {
  data = item;
  // A slot without goods is hidden, and everything below may rely on an item.
  object->SetActive(item != nullptr);
  if (!item) return;
  const RebirthShopMetaData& row = *item->metaData;
  rewardUI->SetData(std::make_shared<RewardData>(row.reward_type, row.reward_key, item->amount));
  LanguageManager::SetText(title.get(), row.GetName());
  const bool isFree = row.price_type == PriceType::FREE;
  LanguageManager::SetText(price.get(), isFree ? LanguageManager::GetText(LanguageID::COMMON_FREE)
                                               : StringUtil::Grouped(Price()));
  priceImage->object->SetActive(!isFree);
  priceImage->sprite = row.price_type == PriceType::JEWEL ? "currency_JEWEL" : "currency_STONE";
  buyObj->SetActive(!item->purchased);
  dimmedBtn->SetActive(item->purchased);
}

void RebirthShopPopItem::OnClickBuy() {
  if (data->purchased) return;
  PlayClick();
  const int cost = Price();
  switch (data->metaData->price_type) {
    case PriceType::JEWEL:
      if (Data().Jewel() < cost) {
        NeedMoreJewelPop::ShowPop();
        return;
      }
      // Jewels are taken only after a yes. The balance is tested again then, since it may have
      // dropped while the question stood open.
      MessagePop::AskToSpend(cost, Guard(this, [this, cost, asked = data] {
                               // New goods may stand here meanwhile.
                               if (asked != data || data->purchased || Data().Jewel() < cost)
                                 return;
                               Data().UseJewel(cost, CurrencyLocation::REBIRTH_SHOP);
                               GetReward();
                             }));
      return;
    case PriceType::STONE:
      if (Data().Stone() < cost) return ToastPop::ShowPop(LanguageID::MSG_NO_STONE);
      // Stones are spent without a question, so the charge and the payout follow at once.
      Data().UseStone(cost, CurrencyLocation::REBIRTH_SHOP);
      return GetReward();
    case PriceType::FREE:
      return GetReward();
    default:
      return;
  }
}

void RebirthShopPopItem::GetReward() {
  // Marked before the payout, so nothing that PayRewards sets off finds the item still for sale.
  data->purchased = true;
  PayRewards(RewardManager::GetReward(rewardUI->Data()), CurrencyLocation::REBIRTH_SHOP,
             DataType::ALL);
  // Draws the slot again, now with its sold look.
  SetData(data);
}

RebirthShopPop* RebirthShopPop::ShowPop(bool isCamp) {
  // Must come before CheckPeriod, which reads the shop through Shop() and needs it to exist.
  if (!IsWhole()) {
    Data().CreateRebirthShop(Difficulty());
    Data().SaveData(DataType::RebirthShop);
  }
  CheckPeriod();
  auto* pop = GetInstantiateComponent<RebirthShopPop>();
  if (!pop) return nullptr;
  pop->isCamp = isCamp;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->InitData();
  return pop;
}

void RebirthShopPop::CheckPeriod() {
  auto& shop = Shop();
  if (Now() <= shop.finishTime) return;
  // Counted from now and not from the old deadline, so a long absence leads to one full period:
  // with a deadline of 1000, a visit at 5000 and 600 s, the next is 5600. Only the refreshes come
  // back; the goods stay.
  shop.finishTime = Now() + Data().GetIntGameConfig(ConfigType::rebirth_shop_ref_time, 600);
  shop.refreshedFree = shop.refreshedAd = false;
  shop.tokenRefreshCount = 0;
  Data().SaveData(DataType::RebirthShop);
}

void RebirthShopPop::InitData() {
  const auto& shop = Shop();
  for (size_t i = 0; i < items.size(); ++i)
    items[i]->SetData(i < shop.items.size() ? shop.items[i] : nullptr);
  // In the camp the free refresh hides the other ways until it is used. Then the video is offered,
  // or its dimmed button once watched, next to the tickets. Outside the camp only the video can
  // appear.
  const bool hasFree = isCamp && !shop.refreshedFree;
  refreshFreeBtn->SetActive(hasFree);
  refreshAdBtn->SetActive(!hasFree && !shop.refreshedAd);
  refreshByAdBtnDimmObj->SetActive(isCamp && !hasFree && shop.refreshedAd);
  refreshTokenBtn->SetActive(isCamp && !hasFree);
  ticketObj->SetActive(isCamp);
  refresTokenText->text = "x" + std::to_string(TokenPrice());
  const auto helper = Helper();
  ticketText->text = StringUtil::Grouped(helper ? helper->ticket : 0);
}

void RebirthShopPop::Tick() {
  UEPopup::Tick();
  if (!showing || !IsWhole()) return;
  // When time runs out, the camp's shop rolls into a new period and stays open, while the other
  // one closes.
  if (Now() > Shop().finishTime) {
    if (!isCamp) return Hide();
    CheckPeriod();
    InitData();
  }
  LanguageManager::SetText(shopRemainTime.get(),
                           LanguageManager::GetLeftTimeString(Shop().finishTime - Now(), true));
}

void RebirthShopPop::Renew() {
  Data().RefreshRebirthShop(Difficulty());
  // Includes the helpers, because a refresh by tickets has just changed the count that one of them
  // holds.
  Data().SaveData(DataType::User | DataType::RebirthShop | DataType::Npc | DataType::Quest);
  InitData();
  GameManager::RefreshUI();
}

void RebirthShopPop::OnClickRefreshFree() {
  PlayClick();
  if (Shop().refreshedFree) return;
  Shop().refreshedFree = true;
  // Using the free refresh also makes the video available again.
  Shop().refreshedAd = false;
  Renew();
}

void RebirthShopPop::OnClickRefresh() {
  if (Shop().refreshedAd) return PlayClick();
  // The popup may be gone when the video ends. The refresh is still granted then: new goods are
  // drawn and saved, and only the redrawing is left out.
  WatchRewardVideo(RewardVideoType::REBIRTH_SHOP, [open = Ref<RebirthShopPop>(this)] {
    Shop().refreshedAd = true;
    if (open) return open->Renew();
    Data().RefreshRebirthShop(Difficulty());
    Data().SaveData(DataType::RebirthShop | DataType::Quest);
  });
}

void RebirthShopPop::OnClickRefreshByToken() {
  PlayClick();
  const auto helper = Helper();
  // Read before the count goes up, so the player pays the price shown on the button.
  const int cost = TokenPrice();
  if (!helper || helper->ticket < cost) return ToastPop::ShowPop(LanguageID::MSG_NO_TICKET);
  helper->ticket -= cost;
  ++Shop().tokenRefreshCount;
  if (auto* events = AppEventManager::Instance())
    events->LogCurrencyUseEvent(CurrencyType::RebirthToken, CurrencyLocation::CAMP, cost);
  Renew();
}

UI_CLASS(RebirthShopPopItem, Component) {
  BIND_FIELDS(rewardUI, title, price, priceImage, buyObj, dimmedBtn)
  BIND_HANDLERS(OnClickBuy)
}
UI_CLASS(RebirthShopPop, UEPopup) {
  BIND_FIELDS(items, shopRemainTime, refresTokenText, ticketText, refreshFreeBtn, refreshAdBtn,
              refreshByAdBtnDimmObj, refreshTokenBtn, ticketObj)
  BIND_HANDLERS(OnClickRefreshFree, OnClickRefresh, OnClickRefreshByToken)
}
