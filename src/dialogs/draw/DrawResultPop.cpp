/*
 * Shows what a draw gave and lets the player draw again with the same currency. ShowPop sorts the
 * rewards and calls Open, which locks the dialog; once it is fully shown, Reveal lists the items,
 * unlocks it and has UpdateButtons offer what the balance allows. The close button's active state
 * doubles as the mark that all is revealed. A press on a draw button goes back to ChestPop, and
 * the dialog hides only if the draw was accepted there.
 */
#include "dialogs/draw/DrawResultPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/growth/PayRewards.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroPickUI.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

using N = NumberConst;
using Rewards = std::vector<std::shared_ptr<RewardData>>;

// How often each button draws, and what one draw costs and gives.
struct Again {
  ChestOpenCurrency currency;
  const char* icon;
  // A pointer to the getter, not a number, so that UpdateButtons reads the balance of the moment.
  int64_t (DataManager::*balance)() const;
  int times[3];
  int price, count;
};
const Again kAgain[] = {
    {ChestOpenCurrency::JEWEL,
     "currency_JEWEL",
     &DataManager::Jewel,
     {N::MIMIC_JEWEL_PICK_MANY_1, N::MIMIC_JEWEL_PICK_MANY_2, N::MIMIC_JEWEL_PICK_MANY_3},
     N::MIMIC_OPEN_JEWEL,
     N::MIMIC_ITEM_COUNT_BY_JEWEL},
    {ChestOpenCurrency::MIMIC_KEY,
     "currency_MIMIC_KEY",
     &DataManager::MimicKey,
     {N::MIMIC_KEY_PICK_MANY_1, N::MIMIC_KEY_PICK_MANY_2, N::MIMIC_KEY_PICK_MANY_3},
     N::MIMIC_OPEN_KEY,
     N::MIMIC_ITEM_COUNT_BY_KEY},
    {ChestOpenCurrency::SOUL_STONE,
     "currency_SOUL_STONE",
     &DataManager::SoulStone,
     {N::MIMIC_SOULSTONE_PICK_MANY_1, N::MIMIC_SOULSTONE_PICK_MANY_2,
      N::MIMIC_SOULSTONE_PICK_MANY_3},
     N::MIMIC_HERO_OPEN_SOULSTONE,
     N::MIMIC_HERO_COUNT_BY_SOULSTONE},
    {ChestOpenCurrency::HEROES_KEY,
     "currency_HEROES_KEY",
     &DataManager::HeroesKey,
     {N::MIMIC_HEROESKEY_PICK_MANY_1, N::MIMIC_HEROESKEY_PICK_MANY_2,
      N::MIMIC_HEROESKEY_PICK_MANY_3},
     N::MIMIC_HERO_OPEN_HEROESKEY,
     N::MIMIC_HERO_COUNT_BY_HEROESKEY}};

// AD has no row, so it gives nullptr, and the dialog then offers no further draws.
const Again* AgainOf(ChestOpenCurrency currency) {
  const auto found = std::ranges::find(kAgain, currency, &Again::currency);
  return found == std::end(kAgain) ? nullptr : found;
}

RewardType KindOf(const std::shared_ptr<RewardData>& reward) { return reward->reward_type; }

}  // namespace

void DrawResultPop::Open(Rewards list, ChestOpenCurrency currency) {
  openCurrency = currency;
  rewards = std::move(list);
  canBackgroundClose = false;
  // Goes before UpdateButtons, which reads this button's state and would otherwise take the list
  // as revealed already.
  closeBtnObj->SetActive(false);
  UpdateButtons();
  Show(DEFAULT_TWEEN_DURATION, false);
}

void DrawResultPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Reveal());
}

// The frame loop lets a derived dialog hold the list back through IsHeld, as HeroesRewardsPop does
// until ShowItem.
Routine DrawResultPop::Reveal() {
  while (IsHeld()) co_await NextFrame();
  co_await WaitRealSeconds{0.1f};
  co_await ShowItems(rewards);
  // Must be on before UpdateButtons, whose isDone depends on it.
  closeBtnObj->SetActive(true);
  canBackgroundClose = true;
  UpdateButtons();
}

// Only what can be paid is offered, once all is seen.
void DrawResultPop::UpdateButtons() {
  const Again* again = AgainOf(openCurrency);
  const bool isDone = again && closeBtnObj->ActiveSelf();
  const int64_t balance = again ? (Data().*again->balance)() : 0;
  // Who can't pay sees more of the list in their place.
  const bool canPay = again && balance >= int64_t{again->price} * again->times[0];
  // canPay goes by times[0], so the first entry must be the smallest for the room to agree with
  // the buttons. It doesn't wait for isDone, so the list has its final room before the reveal.
  listRoom->SetOffsetMin({0, canPay ? 224 : 124});
  listRoom->SetOffsetMax({0, canPay ? -112 : -58});
  for (size_t i = 0; i < openBtns.size(); ++i) {
    // Widened before the product so that it can't overflow an int. At a price of 30 and 10 draws,
    // 300 is needed, and a balance of exactly 300 is enough. openBtns may not have more entries
    // than times, which holds three.
    const int64_t price = isDone ? int64_t{again->price} * again->times[i] : 0;
    openBtns[i]->SetActive(isDone && balance >= price);
    if (!isDone) continue;
    LanguageManager::SetText(
        openMsgTexts[i].get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_OPEN_CHEST),
                           again->count * again->times[i]));
    openCountTexts[i]->text = StringUtil::Grouped(price);
    openImages[i]->sprite = again->icon;
  }
  currentObj->SetActive(openBtns.front()->ActiveSelf());
  if (!isDone) return;
  currentImage->sprite = again->icon;
  currentText->text = StringUtil::Grouped(balance);
}

void DrawResultPop::OnClickOpenAgain(int index) {
  PlayClick();
  const Again* again = AgainOf(openCurrency);
  auto* chest = ChestPop::Instance();
  // AD stops here for lack of a row, so the last branch below can only mean HEROES_KEY. The index
  // is used as it comes and must lie in 0..2.
  if (!again || !chest || !showing) return;
  const int times = again->times[index];
  const bool isOpened =
      openCurrency == ChestOpenCurrency::JEWEL       ? chest->OpenEquipmentByJewel(times)
      : openCurrency == ChestOpenCurrency::MIMIC_KEY ? chest->OpenEquipmentByMimicKey(times)
      : openCurrency == ChestOpenCurrency::SOUL_STONE
          ? chest->OpenHeroBySoulStone(times, -1)
          : chest->OpenHeroByHeroesKey(times, HeroPickUI::SelectedHero);
  if (isOpened) Hide();
}

void DrawResultPop::Hide(float, bool) {
  // Once showing is off, a further call does nothing. The caller's duration and animation are
  // ignored in favour of fixed ones.
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  GameManager::RefreshUI();
}

// Legendary pieces keep an entry each, while AddAlike gathers the other two groups. The groups are
// sorted apart and then appended: legends by falling id, others by rising type, common by falling
// type. Stable sorting keeps the earlier order between equals. A legend without equipment data is
// placed by its reward_key.
Rewards EquipmentRewardsPop::Sorted(const Rewards& drawn) {
  Rewards legends, others, common;
  for (const auto& reward : drawn) {
    if (reward->reward_type >= RewardType::EQUIP_4 && reward->reward_type <= RewardType::EQUIP_5)
      legends.push_back(reward);
    else
      AddAlike(
          reward->reward_type >= RewardType::EQUIP && reward->reward_type <= RewardType::EQUIP_3
              ? common
              : others,
          {reward});
  }
  std::ranges::stable_sort(legends, std::greater(), [](const auto& reward) {
    return reward->equipment ? reward->equipment->id : reward->reward_key;
  });
  std::ranges::stable_sort(others, std::less(), KindOf);
  std::ranges::stable_sort(common, std::greater(), KindOf);
  Append(legends, others);
  Append(legends, common);
  return legends;
}

EquipmentRewardsPop* EquipmentRewardsPop::ShowPop(const Rewards& rewards,
                                                  ChestOpenCurrency openCurrency) {
  auto* pop = GetInstantiateComponent<EquipmentRewardsPop>();
  if (!pop) return nullptr;
  // Any stored value but 1, and none at all, leaves the toggle off.
  pop->autoExtractionToggle->isOn = Preference::LoadPreference(Pref::MIMIC_AUTO_EXTRACTION, 0) == 1;
  pop->Open(Sorted(rewards), openCurrency);
  return pop;
}

void EquipmentRewardsPop::OnClickClose() {
  PlayClick();
  if (auto* chest = ChestPop::Instance()) chest->ShowCollectionCompPop();
  UEPopup::OnClickClose();
}

void EquipmentRewardsPop::OnToggleAutoExtraction(bool isOn) {
  Preference::SavePreference(Pref::MIMIC_AUTO_EXTRACTION, int(isOn));
}

Rewards HeroesRewardsPop::Sorted(const Rewards& drawn) {
  Rewards legends, common, jewels;
  for (const auto& reward : drawn) {
    // The key decides before the type: 40003 / 10000 is 4, so that reward stays single whatever
    // its type. A reward that fits none of the branches is left out of the list.
    if (reward->reward_key / 10000 >= 4)
      legends.push_back(reward);
    else if (reward->reward_type >= RewardType::HEROES &&
             reward->reward_type <= RewardType::HEROES_3)
      AddAlike(common, {reward});
    else if (reward->reward_type == RewardType::JEWEL)
      AddAlike(jewels, {reward});
  }
  // Type first, then key, so companions of one type stand together in key order.
  std::ranges::stable_sort(common, std::less(), [](const auto& reward) {
    return std::pair(reward->reward_type, reward->reward_key);
  });
  Append(common, legends);
  Append(common, jewels);
  return common;
}

HeroesRewardsPop* HeroesRewardsPop::ShowPop(const Rewards& rewards, ChestOpenCurrency openCurrency,
                                            bool waitShowItem) {
  auto* pop = GetInstantiateComponent<HeroesRewardsPop>();
  if (!pop) return nullptr;
  // Set before Open, since the reveal asks IsHeld once the dialog is shown.
  pop->waitShowItem = waitShowItem;
  pop->Open(Sorted(rewards), openCurrency);
  return pop;
}

// Goes by type, unlike Sorted, which tells the legends by their key.
bool HeroesRewardsPop::IsCovered(const RewardData& reward) const {
  return reward.reward_type == RewardType::HEROES_4 || reward.reward_type == RewardType::HEROES_5;
}

void HeroesRewardsPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  if (auto* chest = ChestPop::Instance()) chest->Refresh();
}

UI_CLASS(DrawResultPop, RewardListPop) {
  BIND_FIELDS(closeBtnObj, currentObj, listRoom, currentText, currentImage, openBtns, openMsgTexts,
              openCountTexts, openImages)
  BIND_HANDLERS(OnClickOpenAgain)
}
UI_CLASS(EquipmentRewardsPop, DrawResultPop) {
  BIND_FIELDS(autoExtractionToggle)
  BIND_HANDLERS(OnToggleAutoExtraction)
}
UI_CLASS(HeroesRewardsPop, DrawResultPop) {}
