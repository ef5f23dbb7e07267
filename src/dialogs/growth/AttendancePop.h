#pragma once

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
struct AttendanceData;

class AttendancePopItem : public Component {
 public:
  void SetData(const AttendanceData& row);
  void OnClickGetReward();
  void Awake() override;

  Ref<RewardUI> rewardUI;
  Ref<Text> dayText, vipText;
  Ref<GameObject> doneObj, activeObj, specialFlag;

 private:
  const AttendanceData* data = nullptr;
};

// A reward for each day that the player looks in; days missed don't matter.
class AttendancePop : public UEPopup {
 public:
  static AttendancePop* ShowPop();
  void Tick() override;

  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;
  Ref<Text> remainTimeText;
};
