/*
 * Declares a queue of notices in which Show only adds a line, and Tick later puts it on the
 * screen.
 */
#pragma once

#include <deque>
#include <string>

#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Text;
}
class STweenScaleY;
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

  void Tick() override;

  Ref<STweenScaleY> enScaleY;
  Ref<Text> notiText;

 private:
  // Oldest first and already formatted. The line on the screen is no longer in here.
  std::deque<std::string> notiList;
};
