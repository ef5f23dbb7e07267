/*
 * Runs the window of a pass: a list of steps, each with a free gift and up to two paid ones, and
 * above it what each paid row holds. Open keeps the kind of pass and calls Init, which points the
 * window at a record, and InitPass fills totals, texts and list in that order. Claiming and buying
 * change the flags in the record itself and then call Refresh, which draws everything from them
 * again. Derived classes supply the progress and may change what counts as reached.
 */
#include "dialogs/shop/PassPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/BuyProduct.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kTotalsInLine = 5;

}  // namespace

void PassSlot::Awake() {
  // The button's former handlers are cleared, so a press does just one thing: claim a ready gift,
  // else offer the row if onBuy is set and the gift isn't taken, else tell what the gift is.
  auto& press = rewardUI->Get<Button>()->onClick;
  press.Clear();
  press.Add(this, [this] {
    if (onObj->ActiveSelf())
      onClaim();
    else if (onBuy && !doneObj->ActiveSelf())
      onBuy();
    else
      rewardUI->OnClickInfo();
  });
}

void PassSlot::SetData(std::shared_ptr<RewardData> reward, State state) {
  rewardUI->SetData(std::move(reward));
  onObj->SetActive(state == Ready);
  offObj->SetActive(state == Locked);
  doneObj->SetActive(state == Taken);
}

void PassPop::Begin() {
  PlaySound(SoundFX::sfx_popup);
  Show(DEFAULT_TWEEN_DURATION, true);
}

void PassPop::InitPass() {
  // Later code reads metaData without a test, so steps lacking it go first. The list is the
  // window's own copy; the record keeps its steps.
  std::erase_if(steps, [](const auto& step) { return !step->metaData; });
  FillTotals();
  Refresh();
  // Has to follow FillTotals, which hides rows that aren't sold, and come before the list is set
  // up in the space they leave.
  LayoutGroup::Rebuild(listScrollRect->object->Parent());  // the list fits the room that is left
  listContainer->InitListData(itemPrefab, static_cast<int>(steps.size()), 1, 12,
                              listScrollRect.get(), [this](int index, UEListComponent* cell) {
                                FillStep(*static_cast<PassPopItem*>(cell),
                                         steps[StepAt(static_cast<size_t>(index))]);
                              });
  ShowReached();
}

void PassPop::OnDestroy() {
  UEPopup::OnDestroy();
  if (onRefresh) onRefresh(true);
}

bool PassPop::HasTrack(PassTrack track) const {
  return track == PassTrack::Free ||
         (track == PassTrack::Vip ? kind.vipProduct : kind.vvipProduct) != PurchaseProductID::none;
}
bool PassPop::IsBought(PassTrack track) const {
  // The free row is answered first, since it has no flag and its index would be -1.
  return track == PassTrack::Free || *bought[static_cast<int>(track) - 1];
}
bool PassPop::IsReached(const PassRewardData& step) const {
  return Progress() >= step.metaData->value;
}
std::string PassPop::NameOf(const PassRewardData& step) const {
  return StringUtil::Grouped(step.metaData->value);
}
std::string PassPop::TrackName(PassTrack track) {
  return LanguageManager::GetText(track == PassTrack::Vip ? LanguageID::SHOP_NAME_PASS_VIP
                                                          : LanguageID::SHOP_NAME_PASS_VVIP);
}
bool PassPop::CanClaim(PassRewardData& step, PassTrack track) const {
  return HasTrack(track) && IsBought(track) && !IsTaken(step, track) && IsReached(step);
}

// Everything that a paid row holds, reached or not.
void PassPop::FillTotals() {
  for (PassTrack track : {PassTrack::Vip, PassTrack::VVip}) {
    auto& ui = trackUIs[static_cast<size_t>(track) - 1];
    ui->object->SetActive(HasTrack(track));
    if (!HasTrack(track)) continue;
    RewardList totals;
    for (const auto& step : steps) AddAlike(totals, {GiftOf(*step, track)});
    // Places beyond the number of totals get null.
    for (size_t i = 0; i < ui->totals.size(); ++i)
      ui->totals[i]->SetData(i < totals.size() ? totals[i] : nullptr);
    // There is room for five; more stand smaller.
    const float scale = kTotalsInLine / std::max(kTotalsInLine, static_cast<float>(totals.size()));
    // Up to five totals keep full size; eight give 5 / 8 = 0.625.
    ui->totals.front()->object->Parent()->SetLocalScale(glm::vec3(scale));
    ui->priceText->text = PurchaseManager::GetProductPrice(
        track == PassTrack::Vip ? kind.vipProduct : kind.vvipProduct);
    ui->onBuy = [this, track] { Buy(track); };
  }
}

void PassPop::FillStep(PassPopItem& item, const std::shared_ptr<PassRewardData>& step) {
  const bool isReached = IsReached(*step);
  LanguageManager::SetText(item.valueText.get(), NameOf(*step));
  item.dimmedLineObj->SetActive(!isReached);
  const auto& row = *step->metaData;
  // A value above the last one also keeps the division below from dividing by zero.
  const bool hasPoints = kind.saved == DataType::PassEvent && row.value > row.last;
  item.progressSlider->object->SetActive(hasPoints);
  // From last 100 to value 300, a progress of 150 fills (150 - 100) / (300 - 100) = 0.25; steps
  // far behind or ahead are held at 0 or 1.
  if (hasPoints)
    item.progressSlider->value =
        std::clamp(float(Progress() - row.last) / float(row.value - row.last), 0.0f, 1.0f);
  for (PassTrack track : kPassTracks) {
    auto& slot = item.slots[static_cast<size_t>(track)];
    slot->object->SetActive(HasTrack(track));
    // Taken is tested first. A reached gift of a row that isn't bought counts as Locked, and only
    // onBuy tells it from one out of reach.
    slot->SetData(GiftOf(*step, track), IsTaken(*step, track)          ? PassSlot::Taken
                                        : isReached && IsBought(track) ? PassSlot::Ready
                                                                       : PassSlot::Locked);
    slot->onClaim = [this, step, track] { Claim(step, track); };
    // Cells are filled again and again, so a question left from an earlier filling must go.
    slot->onBuy = nullptr;
    if (!isReached || !HasTrack(track) || IsBought(track)) continue;
    if (const std::string question = QuestionOf(track); !question.empty())
      slot->onBuy = [this, track, question] {
        PlayClick();
        MessagePop::Ask(question, Guard(this, [this, track] { Buy(track); }));
      };
  }
}

void PassPop::Refresh() {
  progressText->text = StringUtil::Grouped(Progress());
  for (PassTrack track : {PassTrack::Vip, PassTrack::VVip}) {
    auto& ui = trackUIs[static_cast<size_t>(track) - 1];
    ui->buyBtnObj->SetActive(!IsBought(track));
    ui->doneObj->SetActive(IsBought(track));
    std::string name = TrackName(track);
    if (const std::string note = NoteOf(track); !note.empty()) name += " · " + note;
    LanguageManager::SetText(ui->nameText.get(), name);
  }
  // Shown only while at least one gift can be claimed.
  receiveAllBtn->SetActive(std::any_of(steps.begin(), steps.end(), [this](const auto& step) {
    return std::any_of(std::begin(kPassTracks), std::end(kPassTracks),
                       [&](PassTrack track) { return CanClaim(*step, track); });
  }));
  listContainer->RefreshAll();
  if (onRefresh) onRefresh(false);
}

void PassPop::Claim(const std::shared_ptr<PassRewardData>& step, PassTrack track) {
  PlayClick();
  // Tested again at the press, so a second press on the same gift pays nothing.
  if (!CanClaim(*step, track)) return;
  // IsTaken gives a reference into the step. It is set before PayRewards, which is told to save
  // kind.saved, so that the mark is there by then.
  IsTaken(*step, track) = true;
  PayRewards(RewardManager::GetReward(GiftOf(*step, track)), kind.claim, kind.saved);
  OnClaimed(*step);
  Refresh();
}

void PassPop::OnClickReceiveAll() {
  PlayClick();
  RewardList all;
  for (const auto& step : steps) {
    // Steps not reached are left out here, before TakeGifts, which is told only which rows are
    // bought. All gifts are then paid in one call.
    if (!IsReached(*step)) continue;
    Append(all, TakeGifts(*step, *bought[0], *bought[1]));
    OnClaimed(*step);
  }
  PayRewards(all, kind.claimAll, kind.saved);
  Refresh();
}

void PassPop::Buy(PassTrack track) {
  const bool isVip = track == PassTrack::Vip;
  const auto product = isVip ? kind.vipProduct : kind.vvipProduct;
  // The purchase may end after the window has closed. So the callback doesn't capture this: it
  // holds the record, which keeps the flag's address valid, a copy of the kind, and a Ref that is
  // tested before the refresh.
  BuyProduct(product, [open = Ref<PassPop>(this), record = holder,
                       flag = bought[static_cast<int>(track) - 1], sold = kind, product,
                       track](PurchaseData&) {
    *flag = true;
    // Runs before SaveData, so what it changes in the saved types is stored along with the flag.
    if (sold.onBought) sold.onBought(product);
    Data().SaveData(sold.saved | DataType::Purchase);
    GameManager::RefreshUI();
    if (open) open->Refresh();
    ToastPop::ShowPop(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_BUY_SUCCESS),
                                         TrackName(track)));
  });
}

size_t PassPop::StepAt(size_t line) const {
  return kind.isFirstOnTop ? line : steps.size() - 1 - line;
}

// The step reached last in the middle.
void PassPop::ShowReached() {
  // The count serves as a position, which needs the reached steps to come first. Three reached
  // give step 2; none reached gives step 0 through the max, not -1.
  const auto reached = std::count_if(steps.begin(), steps.end(),
                                     [this](const auto& step) { return IsReached(*step); });
  if (!steps.empty())
    listContainer->CenterItem(
        static_cast<int>(StepAt(static_cast<size_t>(std::max<ptrdiff_t>(1, reached)) - 1)));
}

UI_CLASS(PassSlot, Component) { BIND_FIELDS(rewardUI, onObj, offObj, doneObj) }
UI_CLASS(PassPopItem, UEListComponent) {
  BIND_FIELDS(slots, valueText, dimmedLineObj, progressSlider)
}
UI_CLASS(PassTrackUI, Component) {
  BIND_FIELDS(totals, nameText, priceText, buyBtnObj, doneObj)
  BIND_HANDLERS(OnClickBuy)
}
UI_CLASS(PassPop, UEPopup) {
  BIND_FIELDS(trackUIs, listScrollRect, listContainer, itemPrefab, progressText, noteText,
              receiveAllBtn)
  BIND_HANDLERS(OnClickReceiveAll)
}
