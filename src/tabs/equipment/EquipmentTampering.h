#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class Text;
}  // namespace engine
class EquipmentItem;
struct EquipmentData;

// One of an item's options.
class OptionRow : public Component {
 public:
  void OnClickLock() { onLock(slot); }
  int slot = 0;  // from 1
  Event<int> onLock;
  Ref<Text> optionText;
  Ref<GameObject> lockedObj, unLockedObj, maxGradeObj, specialObj;  // of grade 6, and above
};

// Draws an item's options anew, but for the locked ones; each lock makes it dearer.
class EquipmentTampering : public TabContent {
 public:
  void Show(const std::shared_ptr<EquipmentData>& item);
  void Refresh() override;
  void OnHide() override;
  void OnClickClose() override;
  void OnClickTampering();
  void OnClickContinueTampering();  // until a wanted option comes, or the stones are gone
  void OnClickStopContinueTampering();
  void OnClickBuyItem();

  void Awake() override;

  static int PriceOf(const EquipmentData& item);
  static bool HasUnlockSlot(const EquipmentData& item);
  // False: no option exists for it, and nothing has changed.
  static bool Draw(EquipmentData& item);

  std::vector<Ref<OptionRow>> rows;
  Ref<EquipmentItem> item;
  Ref<Text> havingText, priceText, goalText;
  Ref<EffectView> fx;
  Ref<GameObject> tamperingGuideBtn, btnRoot, stopBtnRoot;

 private:
  void UpdateData();
  void ChangeScrolls();
  void ToggleLock(int slot);
  void AskBeforeLoss(std::function<void()> reroll);
  bool Reroll();
  void Tampering();
  Routine ContinueTampering(std::vector<int> goals);
  void Finish();

  std::shared_ptr<EquipmentData> data;
  BigInteger attr;
  RoutineHandle running;
  bool isRunning = false;
};
