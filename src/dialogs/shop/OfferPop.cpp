/*
 * Shows a list of products as cards under a common head and sells them. The caller gives a Head
 * and a function that makes the offers; Refresh calls that function each time, so a card's state
 * comes from the caller's current data. A purchase runs the offer's onBought first and then closes
 * the popup or builds the cards anew, as the head says. Sizes and positions are worked out by hand
 * from the parts that are shown.
 */
#include "dialogs/shop/OfferPop.h"

#include <algorithm>

#include "data/records/PurchaseData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "hud/company/HeroUI.h"
#include "rules/PurchaseManager.h"

namespace {

constexpr int kGoodsInLine = 6;
constexpr float kCardHead = 124, kDescHeight = 66, kGoodsHeight = 96, kMostHeight = 1160,
                kFoot = 46;
constexpr float kHeadText = 70, kTimeLine = 40, kHeroHeight = 300;

}  // namespace

void OfferCard::SetData(const Offer& offer) {
  LanguageManager::SetText(nameText.get(), offer.name);
  LanguageManager::SetText(descText.get(), offer.desc);
  priceText->text = lockedPriceText->text = PurchaseManager::GetProductPrice(offer.product);
  buyBtnObj->SetActive(offer.state == Offer::OnSale);
  buyDimBtnObj->SetActive(offer.state == Offer::Locked);
  doneObj->SetActive(offer.state == Offer::Bought);
  previewBtnObj->SetActive(offer.preview != nullptr);
  onPreview = offer.preview;
  // Adds to what is there and clears nothing, so a card may be filled only once. OfferPop makes
  // new cards at each refresh.
  for (const auto& reward : offer.goods)
    goodsPrefab.Instantiate<RewardUI>(goodsRoot.get())->SetData(reward);
  // Rounded up to whole lines: 6 goods take one, 7 take two. With a description of normal length,
  // 7 goods give a card height of 124 + 2 * 96 = 316.
  const auto lines = (offer.goods.size() + kGoodsInLine - 1) / kGoodsInLine;
  // A long description pushes the goods down.
  auto* desc = descText->Get<RectTransform>();
  const float more = std::max(0.0f, descText->PreferredHeight(desc->sizeDelta.x) - kDescHeight);
  desc->sizeDelta.y += more;
  goodsRoot->Get<RectTransform>()->sizeDelta.y -= more;
  // With the pivot in the middle, the loss of height and the shift by half of it lower the top
  // edge and leave the bottom one. If 20 more are needed, the top sinks by 20.
  goodsRoot->Get<RectTransform>()->anchoredPosition.y -= more / 2;
  Get<RectTransform>()->sizeDelta.y = kCardHead + more + kGoodsHeight * static_cast<float>(lines);
}

Offer OfferPop::ForRow(int product, RewardList goods) {
  Offer offer;
  const auto* row = SpecDataManager::Instance()->GetShopData(product);
  // An unknown product gives an empty offer, without name or goods.
  if (!row) return offer;
  offer.product = row->pid;
  offer.name = row->GetName();
  offer.desc = StringUtil::Format(row->GetDesc(), StringUtil::Grouped(row->total_amount),
                                  StringUtil::Grouped(row->jewel));
  if (row->value_multi > 0)
    offer.desc +=
        "\n" + StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_VALUE_MULTIPLE),
                                  row->value_multi);
  // The points are put ahead of the caller's goods, and left out if there are none.
  if (row->v_point > 0)
    offer.goods.push_back(std::make_shared<RewardData>(RewardType::VPOINT, 0, row->v_point));
  Append(offer.goods, goods);
  return offer;
}

OfferPop* OfferPop::Open(const Head& what, MakeOffers offers) {
  auto* pop = GetInstantiateComponent<OfferPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->head = what;
  pop->make = std::move(offers);
  LanguageManager::SetText(pop->titleText.get(), what.title);
  LanguageManager::SetText(pop->headText.get(), what.desc);
  pop->timeObj->SetActive(what.end > 0);
  pop->heroUI->object->SetActive(what.wornSet != 0);
  if (what.wornSet != 0) pop->heroUI->InitWithSetData(what.wornSet);
  // Comes after head and make are set, as it reads both. If there is nothing to offer it hides the
  // popup, which is still returned.
  pop->Refresh();
  return pop;
}

void OfferPop::Refresh() {
  const auto offers = make();
  if (offers.empty()) return Hide();
  GameObject* content = cardScroll->content->object;
  for (auto* old : std::vector(content->Children())) Destroy(old);
  // Counts the space taken from the top down. With a head text and a time line it is 50 + 70 + 40
  // = 160, and the time line lands at 40 - 4 - 160 = -124, just below the text.
  float top = 50;
  if (!head.desc.empty()) top += kHeadText;
  if (head.end > 0) top += kTimeLine;
  timeObj->Get<RectTransform>()->anchoredPosition.y = kTimeLine - 4 - top;
  if (head.wornSet != 0) {
    heroUI->Get<RectTransform>()->anchoredPosition.y = -top;
    top += kHeroHeight;
  }
  auto* room = cardScroll->Get<RectTransform>();
  // For a room stretched over its parent this leaves top free above and kFoot below. With 160 and
  // 46 the height changes by -206 and the middle moves by -57.
  room->sizeDelta.y = -top - kFoot;
  room->anchoredPosition.y = (kFoot - top) / 2;
  float height = top + kFoot + 18;
  for (const Offer& offer : offers) {
    auto* card = cardPrefab.Instantiate<OfferCard>(content);
    card->SetData(offer);
    // The offer is copied into the handler because the list it comes from ends with this call.
    card->onBuy = [this, offer] { Buy(offer); };
    height += card->Get<RectTransform>()->sizeDelta.y + 12;
  }
  // Beyond this height the body stops growing and the cards are scrolled.
  popBody->sizeDelta.y = std::min(height, kMostHeight);
}

void OfferPop::Buy(const Offer& offer) {
  BuyProduct(offer.product, [open = Ref<OfferPop>(this), offer](PurchaseData& record) {
    // Runs even if the popup is gone, as the product has been paid for. It comes before Refresh so
    // that the new cards already show the purchase.
    offer.onBought(record);
    if (!open) return;
    if (open->head.closesOnce)
      open->Hide();
    else
      open->Refresh();
  });
}

void OfferPop::Tick() {
  UEPopup::Tick();
  if (head.end == 0) return;
  const auto left = head.end - static_cast<int64_t>(ServerTime::NowSeconds());
  // Held at zero once the end has passed; the popup doesn't close by itself here.
  LanguageManager::SetText(remainTimeText.get(),
                           LanguageManager::GetLeftTimeString(std::max<int64_t>(0, left)));
}

UI_CLASS(OfferCard, Component) {
  BIND_FIELDS(nameText, descText, priceText, lockedPriceText, buyBtnObj, buyDimBtnObj, doneObj,
              goodsRoot, goodsPrefab, previewBtnObj)
  BIND_HANDLERS(OnClickBuy, OnClickPreview)
}
UI_CLASS(OfferPop, UEPopup) {
  BIND_FIELDS(headText, remainTimeText, timeObj, heroUI, cardScroll, cardPrefab)
}
