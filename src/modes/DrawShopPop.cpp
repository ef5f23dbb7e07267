/*
 * Sells draws for a currency and then reveals what was won. Open fills the price rows and starts
 * the merchant's talk; a click leads to Draw, which takes the price, gets the rewards, stores
 * them, saves, and passes them to DrawShopRewardsPop. That popup holds its buttons back until
 * Reveal has opened the last bag, and may then call Draw on the same shop again. Derived shops
 * supply the balance, the payment and the rewards. The reward popup refers to its shop by a Ref
 * and checks it before use, as the shop may be gone by then.
 */
#include "modes/DrawShopPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/RewardUI.h"
#include "hud/SafeUI.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// Both the price and the number of draws, one unit each. The buttons index it, so openBtns may
// hold three at most.
constexpr int kLargeDraws[] = {50, 100, 500};

template <class... Args>
std::string Said(LanguageID id, const Args&... args) {
  return StringUtil::Format(LanguageManager::GetText(id), args...);
}

}  // namespace

void DrawShopRewardUI::SetData(std::shared_ptr<RewardData> reward, bool isLucky) {
  rewardUI->SetData(std::move(reward));
  luckyObj->SetActive(isLucky);
}

// The table gives lucky as a number, and only 1 sets the mark.
void DrawShopPop::Offer(RewardType type, int key, int64_t count, int lucky) {
  rewardPrefab.Instantiate<DrawShopRewardUI>(rewardList.get())
      ->SetData(std::make_shared<RewardData>(type, key, count), lucky == 1);
}

void DrawShopPop::Open(DialogueType speech, SoundBGM music) {
  PlaySound(SoundFX::sfx_popup);
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(music);
  Show(DEFAULT_TWEEN_DURATION, true);
  // The four lists run side by side: counts and both lists of texts need at least as many entries
  // as prices.
  for (size_t i = 0; i < prices.size(); ++i) {
    priceTexts[i]->text = "x" + std::to_string(prices[i]);
    LanguageManager::SetText(countTexts[i].get(),
                             Said(LanguageID::COMMON_EXCHANGE_SOULSTONE, counts[i]));
  }
  std::vector<std::string> lines;
  for (const auto* row : SpecDataManager::Instance()->GetDialogueList(speech))
    lines.push_back(LanguageManager::GetText(row->dialogue_key));
  // Talk takes a remainder by the number of lines, so it must not start with none.
  if (!lines.empty()) StartRoutine(Talk(std::move(lines)));
  Refresh();
}

// Takes the lines by value, because the routine goes on long after Open has returned.
Routine DrawShopPop::Talk(std::vector<std::string> lines) {
  // Goes round without end and shuffles at each start: with three lines, next runs 0, 1, 2, 0. The
  // last line of one round can also be the first of the next.
  for (size_t next = 0;; next = (next + 1) % lines.size()) {
    if (next == 0) ListUtil::Shuffle(lines);
    LanguageManager::SetText(dialogueText.get(), lines[next]);
    // Each line stands for 12 seconds, and the tween starts anew halfway.
    for (int half = 0; half < 2; ++half) {
      textBodyTweenAlpha->Begin();
      co_await WaitRealSeconds{6};
    }
  }
}

void DrawShopPop::Refresh() { amountText->text = StringUtil::Grouped(Balance()); }

void DrawShopPop::OnClickBtn(int index) {
  PlayClick();
  if (showing) Draw(prices[size_t(index)], counts[size_t(index)]);
}

bool DrawShopPop::Draw(int price, int count) {
  // Checked before anything is taken, so false means that nothing has changed.
  if (Balance() < price) {
    SayTooLittle();
    return false;
  }
  Use(price);
  auto rewards = Rewards(count);
  // Needs the rewards before they are moved into the callback below, and tells which data has to
  // be saved.
  const DataType changed = RewardManager::SaveRewards(rewards, Location());
  LoadingPop::ShowPop();
  // Paid and won already, whatever becomes of the save.
  Data().SaveData(changed | DataType::User,
                  [shop = Ref<DrawShopPop>(this), rewards = std::move(rewards)](bool) mutable {
                    LoadingPop::HidePop();
                    // The shop may have been destroyed during the save. The loading popup is
                    // hidden before this check, or it would stay on the screen.
                    if (!shop) return;
                    DrawShopRewardsPop::ShowPop(shop.get(), std::move(rewards));
                    shop->Refresh();
                  });
  return true;
}

// Ignores what the caller passes and uses fixed values. The check keeps a second call from ending
// the popup's music twice.
void DrawShopPop::Hide(float, bool) {
  if (!showing) return;
  if (auto* sounds = SoundManager::Instance()) sounds->EndPopUpBGM();
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
}

// Relies on the order of RewardType: everything from HEROES_4 on counts. For a single hero the key
// tells: 40012 / 10000 is 4 and special, 39999 / 10000 is 3 and not.
bool DrawShopPop::IsSpecial(const RewardData& reward) const {
  const RewardType type = reward.reward_type;
  return (reward.isLucky && IsLuckySpecial()) || type >= RewardType::HEROES_4 ||
         type == RewardType::EQUIP_4 || type == RewardType::EQUIP_5 ||
         (type == RewardType::HEROES && reward.reward_key / 10000 >= 4);
}

void DrawShopRewardsPop::ShowPop(DrawShopPop* shop,
                                 std::vector<std::shared_ptr<RewardData>> rewards) {
  auto* pop = GetInstantiateComponent<DrawShopRewardsPop>();
  // Without the popup only the show is lost, as Draw has stored the rewards already.
  if (!pop) return;
  pop->shop = shop;
  ListUtil::Shuffle(rewards);
  pop->rewards = std::move(rewards);
  // This and the two objects below shut the ways out until Reveal turns them on again.
  pop->canBackgroundClose = false;
  pop->closeBtnObj->SetActive(false);
  pop->btnsRoot->SetActive(false);
  pop->Show(0.05f, false);
}

void DrawShopRewardsPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Reveal());
}

// Lays out closed bags first, one per frame so that a draw of 500 doesn't fall into a single
// frame, then opens the plain ones and after them the special ones. Ten plain and two special bags
// take 12 * 0.1 + 2 * 0.2 = 1.6 seconds to open, besides the frames.
Routine DrawShopRewardsPop::Reveal() {
  std::vector<Ref<DrawShopRewardsPopItem>> plain, special;
  for (const auto& reward : rewards) {
    auto* item = itemPrefab.Instantiate<DrawShopRewardsPopItem>(itemTransform.get());
    item->SetData(reward);
    item->ShowHidden();
    // Without a shop nothing is special, and the bags open in their shuffled order.
    const bool isSpecial = shop && shop->IsSpecial(*reward);
    item->luckyObj->SetActive(isSpecial && reward->isLucky);
    if (isSpecial && reward->isLucky) PlaySound(SoundFX::sfx_jackpot);
    (isSpecial ? special : plain).push_back(item);
    co_await WaitEndOfFrame();
  }
  for (const auto* group : {&plain, &special}) {
    for (const auto& item : *group) {
      co_await WaitRealSeconds{0.1f};
      item->Show(true);
      PlaySound(SoundFX::sfx_jackpot_bag);
    }
    co_await WaitRealSeconds{0.2f};
  }
  PlaySound(SoundFX::sfx_reward);  // all are open
  if (auto* sounds = SoundManager::Instance(); sounds && !SafeUI::IsDark()) sounds->UnPauseBGM();
  closeBtnObj->SetActive(true);
  btnsRoot->SetActive(true);
  canBackgroundClose = true;
  UpdateButtons();
}

void DrawShopRewardsPop::UpdateButtons() {
  // A shop that is gone counts as an empty purse, which hides all the buttons. With 120 the
  // buttons for 50 and 100 show and the one for 500 doesn't.
  const int64_t balance = shop ? shop->Balance() : 0;
  for (size_t i = 0; i < openBtns.size(); ++i) {
    openBtns[i]->SetActive(balance >= kLargeDraws[i]);
    LanguageManager::SetText(openMsgTexts[i].get(),
                             Said(LanguageID::COMMON_OPEN_CHEST, kLargeDraws[i]));
    openCountTexts[i]->text = std::to_string(kLargeDraws[i]);
  }
  for (auto& image : openImages) image->sprite = shop ? shop->currency : "";
  currentObj->SetActive(balance >= kLargeDraws[0]);
  currentText->text = StringUtil::Grouped(balance);
}

void DrawShopRewardsPop::OnClickOpen(int index) {
  PlayClick();
  const int draws = kLargeDraws[index];
  // Closes only after a paid draw; the callback of the save brings up the next rewards.
  if (showing && shop && shop->Draw(draws, draws)) Hide();
}

void DrawShopRewardsPop::Hide(float, bool) {
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  GameManager::RefreshUI();
  if (shop) shop->Refresh();
}

UI_CLASS(DrawShopRewardUI, Component) { BIND_FIELDS(rewardUI, luckyObj) }
UI_CLASS(DrawShopRewardsPopItem, RewardsPopItem) { BIND_FIELDS(luckyObj) }
// shop and rewards are not bound, since ShowPop sets them in code.
UI_CLASS(DrawShopRewardsPop, RewardListPop) {
  BIND_FIELDS(closeBtnObj, btnsRoot, currentObj, openBtns, openMsgTexts, openCountTexts,
              currentText, openImages)
  BIND_HANDLERS(OnClickOpen)
}
UI_CLASS(DrawShopPop, UEPopup) {
  BIND_FIELDS(currency, prices, counts, priceTexts, countTexts, amountText, dialogueText,
              textBodyTweenAlpha, rewardList, rewardPrefab)
  BIND_HANDLERS(OnClickBtn)
}
