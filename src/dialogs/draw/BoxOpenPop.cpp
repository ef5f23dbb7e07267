/*
 * Lays out the rewards unseen while the box shakes, then shows them one by one and brings up the
 * button last. ShowPop must store the rewards before it calls Show, because OnCompleteShow starts
 * the Open routine that reads them.
 */
#include "dialogs/draw/BoxOpenPop.h"

#include "data/records/RewardData.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/tween/Shake.h"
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
  // The items exist before the shake starts, so the second loop only has to show them, 0.1 seconds
  // apart, in the order of the rewards.
  for (const auto& reward : rewards) {
    auto* item = itemPrefab.Instantiate<RewardsPopItem>(itemTransform.get());
    item->SetData(reward);
    rewardItems.push_back(item);
  }
  co_await Shake(boxImage->object, 3.3f, 0.03f);
  for (auto& item : rewardItems) {
    co_await WaitRealSeconds{0.1f};
    PlaySound(SoundFX::sfx_reward);
    item->Show(true);
  }
  btnObj->SetActive(true);
}

UI_CLASS(BoxOpenPop, RewardListPop) { BIND_FIELDS(boxImage, btnObj) }
