/*
 * Plays the opening of a chest and then reveals its rewards one by one. ShowPop only stores the
 * rewards and hides the button; the routine starts once the pop has finished showing.
 */
#include "dialogs/growth/BoxOpenPop.h"

#include <cmath>

#include "data/records/RewardData.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "rules/RewardKinds.h"

BoxOpenPop* BoxOpenPop::ShowPop(int chestID, std::vector<std::shared_ptr<RewardData>> rewards) {
  auto* pop = GetInstantiateComponent<BoxOpenPop>();
  if (!pop) return nullptr;
  pop->rewards = std::move(rewards);
  pop->boxImage->sprite = RewardKind::Icon({RewardType::CHEST, chestID, 1});
  pop->btnObj->SetActive(false);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void BoxOpenPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  StartRoutine(Open());
}

Routine BoxOpenPop::Open() {
  for (const auto& reward : rewards) {
    auto* item = itemPrefab.Instantiate<RewardsPopItem>(itemTransform.get());
    item->SetData(reward);
    rewardItems.push_back(item);
  }
  // Shakes for 3.3 seconds of unscaled time. The swing grows with it, from nothing to about a
  // tenth of the size, and the box gets narrower as it gets taller.
  for (float at = 0; at < 3.3f; at += Clock::unscaledDelta) {
    const float shake = 0.03f * at * std::sin(at * 40);
    boxImage->object->SetLocalScale({1 + shake, 1 - shake, 1});
    co_await NextFrame();
  }
  boxImage->object->SetLocalScale(glm::vec3(1));
  for (auto& item : rewardItems) {
    co_await WaitRealSeconds{0.1f};
    PlaySound(SoundFX::sfx_reward);
    item->Show(true);
  }
  // The button comes back only after the last reward is out.
  btnObj->SetActive(true);
}

UI_CLASS(BoxOpenPop, RewardListPop) { BIND_FIELDS(boxImage, btnObj) }
