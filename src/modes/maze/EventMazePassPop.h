#pragma once

#include "dialogs/shop/PassPop.h"

struct PassEventData;

// The pass of the maze. Every clear adds to it; its paid rows add keys a day.
class EventMazePassPop : public PassPop {
 public:
  static std::shared_ptr<PassEventData> Pass();  // null: none runs
  static void Renew();                           // when its season has ended
  static bool HasReward();                       // to be taken now
  static EventMazePassPop* ShowPop(OnRefresh onRefresh = {});
  static int DailyKeys(PassTrack track);  // that a paid row adds

  void Tick() override;

 private:
  int64_t Progress() const override;
  std::string NoteOf(PassTrack track) const override;
};

// That of the last season, by the levels cleared then. What is left on it can still be taken.
class EventMazePassOldPop : public PassPop {
 public:
  static bool HasReward();
  static EventMazePassOldPop* ShowPop(OnRefresh onRefresh = {});

 private:
  int64_t Progress() const override;
};
