#include "hud/NotiUI.h"

#include "foundation/core/NotBuilt.h"

void NotiUI::Show(const QuestData&) { NotBuilt("tells that a quest is done"); }
void NotiUI::Show(const AchievementData&) { NotBuilt("tells that an achievement is done"); }
void NotiUI::Show(const GuideMissionData&) { NotBuilt("tells that the guide mission is done"); }
void NotiUI::Show(const PostBoxData&) { NotBuilt("tells that mail came"); }
