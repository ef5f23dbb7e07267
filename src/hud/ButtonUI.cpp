#include "hud/ButtonUI.h"

#include "foundation/core/NotBuilt.h"

void ButtonUI::ShowAttendanceGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowMasteryGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowDungeonGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowQuestGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowAchievementGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowChestGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowSettingGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowChallengeGuide() { NotBuilt("points at the button"); }
void ButtonUI::ShowCollectionGuide() { NotBuilt("points at the button"); }
