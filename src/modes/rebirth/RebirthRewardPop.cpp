/*
 * Shows what a rebirth paid while a wheel of lights slows down to a random pick. ShowPop turns the
 * reward into a list of items and starts two routines side by side, one for the items and one for
 * the wheel. When the wheel stops, its pick is named and autoClose is switched on. Hiding the
 * popup by any path through Hide reports back to the caller.
 */
#include "modes/rebirth/RebirthRewardPop.h"

#include "data/records/RewardData.h"
#include "data/records/progress/RebirthReward.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "rules/store/DataManager.h"

RebirthRewardPop* RebirthRewardPop::ShowPop(std::shared_ptr<RebirthReward> reward,
                                            std::function<void(bool)> onFinish) {
  auto* pop = GetInstantiateComponent<RebirthRewardPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->onFinish = std::move(onFinish);
  pop->stageText->text = Data().GetStageText(Data().user->currentStage, true, false, false, true);
  std::vector<std::shared_ptr<RewardData>> won;
  // A missing reward leaves the list empty, and amounts of zero get no entry; the wheel turns all
  // the same.
  if (reward) {
    if (reward->coin > 0)
      won.push_back(std::make_shared<RewardData>(RewardType::COIN, 0, reward->coin));
    if (reward->exp > 0)
      won.push_back(std::make_shared<RewardData>(RewardType::EXP, 0, reward->exp));
    won.insert(won.end(), reward->equipList.begin(), reward->equipList.end());
  }
  pop->FitRows(won.size(), 4, 134, 3);
  pop->StartRoutine(pop->ShowItems(std::move(won)));
  pop->Init();
  return pop;
}

void RebirthRewardPop::Init() { StartRoutine(Roulette()); }

Routine RebirthRewardPop::Roulette() {
  const int count = int(BuffOnList.size());
  float delay = 0.06f;
  // Each wait is 0.02 s longer than the one before, from 0.06 s to 0.32 s, about 2.7 s in all.
  for (int step = 0; step < 14; ++step, delay += 0.02f) {
    co_await WaitSeconds{delay};
    // Draws again until the light differs from the last, so that each step is seen to move. This
    // needs at least two lights, and no more than the four names below.
    int next = selectedBuffIndex;
    while (next == selectedBuffIndex) next = Random::Range(1, count + 1);
    selectedBuffIndex = next;
    for (int i = 0; i < count; ++i) BuffOnList[size_t(i)]->SetActive(i + 1 == next);
  }
  constexpr LanguageID kNames[] = {LanguageID::COMMON_PHYSICAL, LanguageID::COMMON_ELEMENTAL,
                                   LanguageID::COMMON_DARK, LanguageID::COMMON_DIVINE};
  LanguageManager::SetText(
      skillSelectText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_REBIRTH_REWARD_SKILL),
                         LanguageManager::GetText(kNames[selectedBuffIndex - 1])));
  autoClose->SetActive(true);
}

void RebirthRewardPop::Hide(float tweenDuration, bool usingScaleAnim) {
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  // The callback is moved out before it is called, so a second Hide finds it empty and the caller
  // hears of the end once.
  if (const auto finish = std::exchange(onFinish, {})) finish(true);
}

UI_CLASS(RebirthRewardPop, RewardListPop) {
  BIND_FIELDS(BuffOnList, skillSelectText, stageText, autoClose)
}
