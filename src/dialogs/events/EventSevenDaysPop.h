#pragma once

#include "dialogs/growth/GoalListPop.h"
#include "dialogs/shop/PassPop.h"

struct PassEventData;

// A week of quests, some of which open later. Each claimed one brings points for the event's pass.
class EventSevenDaysPop : public GoalListPop {
 public:
  static EventSevenDaysPop* ShowPop();
  static EventSevenDaysPop* Instance() { return instance.get(); }
  static std::shared_ptr<PassEventData> Pass();  // null: none runs
  static bool IsListed();                        // it runs, or one is to come
  static bool HasReward();
  static std::string Term();

  void OnClickPass();
  void RefreshPass();
  void Tick() override;

  Ref<Text> remainTimeText, pointText;
  Ref<Slider> pointSlider;
  Ref<GameObject> passRedDot;

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override { return false; }
  bool IsTold() const override { return true; }
  bool KeepsOrder() const override { return true; }
  static inline Ref<EventSevenDaysPop> instance;
  std::shared_ptr<PassEventData> shownPass;
};

class EventSevenDaysPassPop : public PassPop {
 public:
  static EventSevenDaysPassPop* ShowPop(OnRefresh onRefresh);
  void Tick() override;

 private:
  int64_t Progress() const override;
  std::string QuestionOf(PassTrack track) const override;
  std::shared_ptr<PassEventData> eventData;
};
