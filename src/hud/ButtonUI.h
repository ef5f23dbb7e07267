#pragma once

#include "foundation/core/GameObjectSingleton.h"

// The buttons around the battle.
class ButtonUI : public GameObjectSingleton<ButtonUI> {
 public:
  // Point at one of them.
  void ShowAttendanceGuide();
  void ShowMasteryGuide();
  void ShowDungeonGuide();
  void ShowQuestGuide();
  void ShowAchievementGuide();
  void ShowChestGuide();
  void ShowSettingGuide();
  void ShowChallengeGuide();
  void ShowCollectionGuide();
};
