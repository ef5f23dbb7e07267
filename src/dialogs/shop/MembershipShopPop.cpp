/*
 * Sells goods for jewels, with a price that falls as the player's grade rises and a limit of one
 * purchase a day for each item. The popup makes one item per row of the table, and each item works
 * out its state anew from the player's grade and the day's list vipS. A click checks the item and
 * asks for consent, then Buy checks again, takes the jewels, marks the item, pays the reward and
 * refreshes both this popup and an open membership popup.
 */
#include "dialogs/shop/MembershipShopPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/MembershipPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "notices/MessagePop.h"
#include "rules/store/DataManager.h"

namespace {

int Grade() { return Data().GetCurVipData().lv; }
// vipS holds the ids of the rows bought, so an id must stay unique among the rows.
bool WasBoughtToday(int id) {
  const auto& bought = Data().time->vipS;
  return std::find(bought.begin(), bought.end(), id) != bought.end();
}

// From which grade on what share of the price is paid.
struct Discount {
  int grade;
  float rate;
};
// Has to rise by grade: PriceOf keeps the last step that fits, and Refresh takes the first entry
// as the start of any discount.
constexpr Discount kDiscounts[] = {{5, 0.9f}, {10, 0.85f}, {15, 0.8f}};

std::string GradeName(int grade) {
  return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_VIP_GRADE), grade);
}

}  // namespace

// The steps replace each other and don't add up. At grade 12 a price of 500 passes the steps 5 and
// 10, keeps the rate 0.85 and comes to 425; below grade 5 it stays 500.
int MembershipShopPopItem::PriceOf(const MembershipShopMetaData& row, int grade) {
  float rate = 1;
  for (const Discount& discount : kDiscounts)
    if (grade >= discount.grade) rate = discount.rate;
  return RoundToInt(row.price * rate);
}

void MembershipShopPopItem::SetData(const MembershipShopMetaData& row) {
  // Only the address is kept, so the row has to outlive the item.
  data = &row;
  rewardUI->SetData(
      std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_amount));
  LanguageManager::SetText(title.get(), row.GetName());
  dimedText->text = GradeName(row.unlock_lv);
  Refresh();
}

void MembershipShopPopItem::Refresh() {
  const int grade = Grade();
  const bool isLocked = grade < data->unlock_lv, isDone = WasBoughtToday(data->id);
  // Exactly one of the three is on, and the lock wins over a purchase made today.
  lockedObj->SetActive(isLocked);
  buyObj->SetActive(!isLocked && !isDone);
  doneObj->SetActive(!isLocked && isDone);
  // The first text is what is really paid, the second the full price, and the mark appears once
  // the two can differ.
  price->text = StringUtil::Grouped(PriceOf(*data, grade));
  salePrice->text = StringUtil::Grouped(RoundToInt(data->price));
  saleObj->SetActive(grade >= kDiscounts[0].grade);
}

void MembershipShopPopItem::OnClickBuy() {
  if (Grade() < data->unlock_lv || WasBoughtToday(data->id)) return;
  PlayClick();
  if (Data().Jewel() < PriceOf(*data, Grade())) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::AskToSpend(PriceOf(*data, Grade()), Guard(this, [this] { Buy(); }));
}

void MembershipShopPopItem::Buy() {
  // Everything is checked again because jewels, grade or the day's list may have changed while the
  // question was open. The cost is worked out once here, so the test and the payment use the same
  // sum.
  const int cost = PriceOf(*data, Grade());
  if (Data().Jewel() < cost || WasBoughtToday(data->id)) return;
  Data().UseJewel(cost, CurrencyLocation::VIP_SHOP);
  // Marked before the reward is paid and the items are refreshed, so that the refresh already
  // finds the item done.
  Data().time->vipS.push_back(data->id);
  if (auto* events = AppEventManager::Instance()) events->LogVipShopEvent(data->id);
  PayRewards(RewardManager::GetReward(rewardUI->Data()), CurrencyLocation::VIP_SHOP, DataType::ALL);
  // Init also sends that popup back to the player's own grade.
  if (auto* membership = MembershipPop::Instance()) membership->Init();
  if (auto* shop = object->GetInParents<MembershipShopPop>()) shop->Refresh();
}

MembershipShopPop* MembershipShopPop::ShowPop() {
  // A second call gives back the open popup and adds no second set of items.
  if (instance) return instance.get();
  auto* pop = GetInstantiateComponent<MembershipShopPop>();
  if (!pop) return nullptr;
  instance = pop;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  for (const auto& row : SpecDataManager::Instance()->MembershipShops())
    pop->itemPrefab.Instantiate<MembershipShopPopItem>(pop->listScrollRect->content->object)
        ->SetData(row);
  pop->Refresh();
  return pop;
}

void MembershipShopPop::Refresh() {
  lvText->text = GradeName(Grade());
  // The first step is the longest one on the gauge.
  const auto grade = static_cast<float>(std::min(Grade(), 15));
  // Grade 5 stands at 0.356 and each further grade adds 0.0644, so grade 10 is at 0.678 and grade
  // 15 at 1. Higher grades are cut to 15 above and leave the gauge full.
  gage->value = grade <= 5 ? grade * 0.356f / 5 : 0.356f + (grade - 5) * 0.0644f;
  // The texts are matched to the discounts by index, so there may be no more of them than there
  // are steps. A rate of 0.85 is written as 15 percent off.
  for (size_t i = 0; i < TopVipTexts.size(); ++i) {
    const Discount& discount = kDiscounts[i];
    TopVipTexts[i]->text =
        GradeName(discount.grade) + "\n-" + StringUtil::Percent((1 - discount.rate) * 100, "0");
    TopVipTexts[i]->color = Color::Hex(Grade() >= discount.grade ? 0x33963F : 0x8D7F9C);
  }
  // Each item has to follow as well, since a new grade can change its lock and its price.
  for (auto* child : listScrollRect->content->object->Children())
    if (auto* item = child->Get<MembershipShopPopItem>()) item->Refresh();
}

UI_CLASS(MembershipShopPopItem, Component) {
  BIND_FIELDS(rewardUI, title, price, salePrice, dimedText, lockedObj, buyObj, doneObj, saleObj)
  BIND_HANDLERS(OnClickBuy)
}
UI_CLASS(MembershipShopPop, UEPopup) {
  BIND_FIELDS(lvText, gage, TopVipTexts, listScrollRect, itemPrefab)
}
