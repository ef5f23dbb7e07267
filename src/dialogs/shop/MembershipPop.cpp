/*
 * Shows one patron grade at a time and lets the player claim its free chest and buy or preview its
 * special chest. Init points curData at the player's own grade and fills the gauge, Turn moves
 * curData to a neighbouring row, and both end in UpdateData, which redraws the page from curData
 * and the stored records. A claim or a purchase changes the records first and then calls
 * UpdateData again, so the buttons follow from the records. The answer to a purchase comes through
 * a callback that may find the popup gone.
 */
#include "dialogs/shop/MembershipPop.h"

#include <algorithm>

#include "data/records/PurchaseData.h"
#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/MembershipGoods.h"
#include "dialogs/shop/MembershipShopPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "notices/ToastPop.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

using M = MembershipMetaData;

const std::vector<M>& Rows() { return SpecDataManager::Instance()->Memberships(); }
// Searches by the grade's number, not by its place in the table. Null means that there is no such
// grade, which is how the arrows and Turn find both ends of the list.
const M* RowOf(int lv) {
  for (const auto& row : Rows())
    if (row.lv == lv) return &row;
  return nullptr;
}

// The first grade whose special chest wasn't bought, or null.
const M* FirstUnbought() {
  // Rows are taken in table order, so the chests are sold from the lowest grade up only while the
  // table lists its grades that way.
  for (const auto& row : Rows())
    if (!MembershipPop::HasBought(row)) return &row;
  return nullptr;
}

// The benefits in the order they are told: the whole number, what is added, or that in percent.
enum Measure { Total, Added, Share };
// One line of the benefit list: its text, how the number is written and how it is read from a row.
// The reader is a plain function pointer so that the same entry can be applied to two grades and
// compared.
struct Benefit {
  LanguageID text;
  Measure measure;
  double (*value)(const M&);
};
// The lambda captures nothing, which lets it turn into the function pointer of Benefit.
#define BENEFIT(id, measure, expression)                                       \
  {                                                                            \
    LanguageID::id, measure, [](const M& row) -> double { return expression; } \
  }
// The order here is the order on screen. Share entries are multiplied by 100, so a stored rate of
// 0.25 becomes 25 before it is formatted.
const Benefit kBenefits[] = {
    BENEFIT(VIP_CHALLENGE_TRY, Total, row.challenge_try),
    BENEFIT(VIP_ARENA_TICKET, Total, row.arena_ticket),
    BENEFIT(VIP_MAZE_TORCH, Added, row.maze_try),
    BENEFIT(VIP_FEVER_TIME, Share, double(row.item_drop_rate) * 100),
    BENEFIT(VIP_GOLD_RATE, Share, double(row.gold_rate) * 100),
    BENEFIT(VIP_EXP_RATE, Share, double(row.exp_rate) * 100),
    BENEFIT(VIP_INVEN_CAP, Added, row.inven_cap),
    BENEFIT(VIP_GOLD_CAP, Added, row.gold_cap.convert_to<double>()),
    BENEFIT(VIP_REBIRTH_STONE, Share, double(row.rebirth_stone) * 100),
    BENEFIT(VIP_BOSS_EQUIP_DROP, Added, row.boss_equip_drop),
    BENEFIT(VIP_STAGE_JUMP_RATE, Share, double(row.boss_damage_rate) * 100),
    BENEFIT(VIP_REST_BONUS_RATE, Share, double(row.rest_bonus_rate) * 100),
    BENEFIT(VIP_ATTACK_RATE, Share, double(row.attack_rate) * 100),
    BENEFIT(VIP_HP_RATE, Share, double(row.hp_rate) * 100)};
#undef BENEFIT

}  // namespace

// The jewels come first, whatever their amount, and the reward slots that aren't NONE follow in
// order. The list therefore holds one to four entries.
RewardList MembershipGoods(const M& row) {
  RewardList goods{std::make_shared<RewardData>(RewardType::JEWEL, 0, row.jewel, true)};
  const std::tuple<RewardType, int, int> rewards[] = {
      {row.reward_type1, row.reward_key1, row.reward_count1},
      {row.reward_type2, row.reward_key2, row.reward_count2},
      {row.reward_type3, row.reward_key3, row.reward_count3}};
  for (const auto& [type, key, count] : rewards)
    if (type != RewardType::NONE)
      goods.push_back(std::make_shared<RewardData>(type, key, count, true));
  return goods;
}

// One slot of the drawn kind is enough; a chest without it has no preview button.
bool HasPreview(const M& row) {
  constexpr auto kDrawn = RewardType::HERO_LEGEND_RANDOM_COMPLETE;
  return row.reward_type1 == kDrawn || row.reward_type2 == kDrawn || row.reward_type3 == kDrawn;
}

void PreviewMembership(const M& row) {
  RewardList drawn;
  // Each reward goes through GetReward as an example of a draw. The result is only shown, and the
  // message says that the real one may differ.
  for (const auto& reward : MembershipGoods(row)) Append(drawn, RewardManager::GetReward(reward));
  RewardsPop::ShowPop(std::move(drawn),
                      LanguageManager::GetText(LanguageID::MSG_PREVIEW_DIFFERENT_RANDOM));
}

// Runs once the purchase has gone through. It takes the row as an argument because the popup may
// be closed or show another grade by then.
void OnMembershipBought(const M& row) {
  TellSentToMail();
  if (auto* events = AppEventManager::Instance())
    events->LogBuyMemebershipIAP(row.pid, Data().GetCurVipData().lv);
}

bool MembershipPop::HasBought(const M& row) {
  return Data().HasPurchaseRecord(row.pid, PurchaseManager::MembershipVersion);
}

void MembershipPopItem::SetData(const std::string& status, bool isNew) {
  LanguageManager::SetText(content.get(), status);
  newObj->SetActive(isNew);
}

MembershipPop* MembershipPop::ShowPop() {
  auto* pop = GetInstantiateComponent<MembershipPop>();
  if (!pop) return nullptr;
  // Kept so that the membership shop can find this popup and call Init after a sale there.
  instance = pop;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->Init();
  return pop;
}

void MembershipPop::Init() {
  curData = &Data().GetCurVipData();
  // Both numbers count from where the grade begins. With vp_last 100, vpoint 300 and 150 points
  // the gauge shows 50 / 200 and stands at 0.25; points above 300 count as 300. If the grade spans
  // no points, the gauge is full and nothing is divided by zero.
  const int64_t done = std::min<int64_t>(Data().VPoint(), curData->vpoint) - curData->vp_last;
  const int64_t need = curData->vpoint - curData->vp_last;
  gage->value = need > 0 ? float(double(done) / double(need)) : 1;
  gageText->text = StringUtil::Grouped(done) + " / " + StringUtil::Grouped(need);
  myVipText->text = std::to_string(curData->lv);
  UpdateData();
}

void MembershipPop::Turn(int by) {
  PlayClick();
  // Past either end RowOf gives null and the page stays where it is.
  if (const auto* row = RowOf(curData->lv + by)) curData = row;
  UpdateData();
}

void MembershipPop::OnClickMyVip() {
  PlayClick();
  Init();
}

void MembershipPop::UpdateData() {
  const M& shown = *curData;
  const int own = Data().GetCurVipData().lv;
  const bool isReached = shown.lv <= own;
  vipTitleText->text =
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_VIP_GRADE), shown.lv);
  leftBtnObj->SetActive(RowOf(shown.lv - 1) != nullptr);
  rightBtnObj->SetActive(RowOf(shown.lv + 1) != nullptr);

  LanguageManager::SetText(
      freeChestText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_VIP_FREE_NAME), shown.lv));
  // What is behind is paid as the own grade is.
  sbCountText->text = "x" + std::to_string(isReached ? Data().GetCurVipData().f_sb : shown.f_sb);
  // vipFR lists the grades whose chest was taken, while dVip holds the grade claimed as the own
  // one. After a claim at grade 3 and a rise to 4, dVip is still 3, so the chest of grade 4 can be
  // taken at once and that of grade 3 counts as taken.
  const auto& time = *Data().time;
  const bool wasTaken =
      std::find(time.vipFR.begin(), time.vipFR.end(), shown.lv) != time.vipFR.end();
  // The own grade's once a day, each lower one once.
  const bool isTaken = shown.lv == own ? time.dVip == own : wasTaken;
  // Exactly one of these three is on. OnClickFree reads the middle one back as its test, so they
  // have to be set before a click can count.
  freeLockedBtnObj->SetActive(!isReached);
  freeBuyBtnObj->SetActive(isReached && !isTaken);
  freeDoneBtnObj->SetActive(isReached && isTaken);

  const auto& shops = SpecDataManager::Instance()->Shops();
  const auto shop = std::find_if(shops.begin(), shops.end(),
                                 [&](const auto& row) { return row.pid == shown.pid; });
  LanguageManager::SetText(specialChestText.get(),
                           shop != shops.end() ? shop->GetName() : std::string());
  specialPriceText->text = PurchaseManager::GetProductPrice(shown.pid);
  const bool hasBought = HasBought(shown);
  specialLockedBtnObj->SetActive(!isReached && !hasBought);
  // If grades 1 and 2 are bought and 3 is not, an own grade of 5 gets the buy button on page 3 and
  // the locked one on page 4. With everything bought there is no first one, and hasBought decides
  // alone.
  const auto* first = FirstUnbought();
  const bool isInTurn = !first || first->lv >= shown.lv;
  specialBuyBtnObj->SetActive(isReached && !hasBought && isInTurn);
  buyLockedBtnObj->SetActive(isReached && !hasBought && !isInTurn);
  specialDoneBtnObj->SetActive(hasBought);
  const auto goods = MembershipGoods(shown);
  // Slots beyond the goods are given null, so that nothing stays in them from the page before.
  for (size_t i = 0; i < rewardUIList.size(); ++i)
    rewardUIList[i]->SetData(i < goods.size() ? goods[i] : nullptr);
  previewSpecialBtnObj->SetActive(!hasBought && HasPreview(shown));
  UpdateStatus();
}

void MembershipPop::UpdateStatus() {
  GameObject* content = statusScroll->content->object;
  // The children are copied first, so that destroying them can't disturb the walk.
  for (auto* old : std::vector(content->Children())) Destroy(old);
  // Null for the lowest grade, whose benefits are then not marked as new.
  const auto* before = RowOf(curData->lv - 1);
  for (const Benefit& benefit : kBenefits) {
    const double value = benefit.value(*curData);
    // A benefit that the grade doesn't have gets no line.
    if (value == 0) continue;
    const std::string text = benefit.measure == Share ? StringUtil::Percent(value, "#,##0.##")
                                                      : StringUtil::Number(value, "#,##0.##");
    itemPrefab.Instantiate<MembershipPopItem>(content)->SetData(
        LanguageManager::GetText(benefit.text) + "  <color=#33963F>" +
            (benefit.measure == Total ? "" : "+") + text + "</color>",
        before && benefit.value(*before) < value);
  }
  FitBody(*statusScroll);
  statusScroll->SetVerticalNormalizedPosition(1);
}

void MembershipPop::OnClickFree() {
  PlayClick();
  auto& time = *Data().time;
  const M& own = Data().GetCurVipData();
  // The button's state stands for "not taken yet", as UpdateData worked it out.
  if (curData->lv > own.lv || !freeBuyBtnObj->ActiveSelf()) return;
  // A claim of the own grade is entered in both places. Without the entry in vipFR its chest could
  // be taken again as a lower one after the next rise.
  if (curData->lv == own.lv) time.dVip = own.lv;
  if (std::find(time.vipFR.begin(), time.vipFR.end(), curData->lv) == time.vipFR.end())
    time.vipFR.push_back(curData->lv);
  // The amount is that of the own grade even for a lower chest, the same number that UpdateData
  // shows. Time is passed along with User because the marks set above belong to the time record.
  PayRewards({std::make_shared<RewardData>(RewardType::SKILLBOOK, 0, own.f_sb)},
             CurrencyLocation::VIP_FREE, DataType::User | DataType::Time);
  UpdateData();
}

void MembershipPop::OnClickSpecial() {
  PlayClick();
  if (curData->lv > Data().GetCurVipData().lv || HasBought(*curData)) return;
  // The locked button leads here too: the player is told which grade has to be bought first.
  if (const auto* first = FirstUnbought(); first && first->lv < curData->lv)
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_MEMBERSHIP_NEED_PREV), first->lv));
  // The row is captured now, since curData may have moved on when the answer comes. The reference
  // tells whether the popup still exists; the purchase is reported either way.
  BuyProduct(curData->pid, [open = Ref<MembershipPop>(this), row = curData](PurchaseData&) {
    OnMembershipBought(*row);
    if (open) open->UpdateData();
  });
}

void MembershipPop::OnClickPreviewSpecial() {
  PlayClick();
  PreviewMembership(*curData);
  if (auto* events = AppEventManager::Instance())
    events->LogPreviewMemebeshipIAP(curData->lv, Data().GetCurVipData().lv);
}

void MembershipPop::OnClickVipShop() {
  PlayClick();
  MembershipShopPop::ShowPop();
}

UI_CLASS(MembershipPopItem, Component) { BIND_FIELDS(content, newObj) }
UI_CLASS(MembershipPop, UEPopup) {
  BIND_FIELDS(gage, gageText, myVipText, vipTitleText, freeChestText, sbCountText, specialChestText,
              specialPriceText, leftBtnObj, rightBtnObj, freeBuyBtnObj, freeDoneBtnObj,
              freeLockedBtnObj, specialBuyBtnObj, specialDoneBtnObj, specialLockedBtnObj,
              buyLockedBtnObj, previewSpecialBtnObj, rewardUIList, statusScroll, itemPrefab)
  BIND_HANDLERS(OnClickLeft, OnClickRight, OnClickMyVip, OnClickFree, OnClickSpecial,
                OnClickPreviewSpecial, OnClickVipShop)
}
