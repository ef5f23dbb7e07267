#pragma once

#include "data/records/DataType.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
struct AttendanceData;

class EventAttendanceBase;

class EventAttendancePopItem : public Component {
 public:
  void SetData(EventAttendanceBase* dialog, const AttendanceData& row);
  void Refresh();
  void OnClickGetReward();

  Ref<RewardUI> rewardUI;
  Ref<Text> dayText;
  Ref<GameObject> getBtnObj, activeObj, doneObj;

 private:
  Ref<EventAttendanceBase> parent;
  const AttendanceData* data = nullptr;
};

// Rewards day by day for as long as an event runs; days missed don't matter. Base of the two.
class EventAttendanceBase : public UEPopup {
 public:
  // Where the player's record has the day reached, and whether today's was taken.
  struct Record {
    int* day;
    bool* taken;
    DataType saved;
  };
  virtual Record GetRecord() const = 0;
  virtual int64_t SecondsLeft() const = 0;
  virtual void OnClaimed(int) {}

  static int LastDay(int set);
  void Refresh();
  void Tick() override;

  Ref<GameObject> listObj;
  Prefab itemPrefab;
  Ref<Text> remainTimeText;

 protected:
  void Open(int set);

 private:
  bool wasTaken = false;
};

class EventAttendancePop : public EventAttendanceBase {
 public:
  static constexpr int kSet = 1001;
  static EventAttendancePop* ShowPop();
  static bool IsListed();
  static bool HasReward();

  Record GetRecord() const override;
  int64_t SecondsLeft() const override;
};

// The same for a returning player.
class EventComebackAttendancePop : public EventAttendanceBase {
 public:
  static constexpr int kSet = 1002;
  static EventComebackAttendancePop* ShowPop();
  static void ReservePopup();  // queues it on the main screen
  static bool IsListed();
  static bool HasReward();

  Record GetRecord() const override;
  int64_t SecondsLeft() const override;
  void OnClaimed(int day) override;
};
