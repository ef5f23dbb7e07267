#pragma once

#include "foundation/core/GameObjectSingleton.h"

struct AchievementData;
struct GuideMissionData;
struct PostBoxData;
struct QuestData;

// Short notices, one after the other: something was completed, mail came.
class NotiUI : public GameObjectSingleton<NotiUI> {
 public:
  void Show(const QuestData& quest);
  void Show(const AchievementData& achievement);
  void Show(const GuideMissionData& mission);
  void Show(const PostBoxData& mail);
};
