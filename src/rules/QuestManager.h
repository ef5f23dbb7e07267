#pragma once

#include <cstdint>

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"

struct AchievementData;
struct QuestData;

// Where the game reports what the player did; quests and achievements advance by it.
class QuestManager : public GameObjectSingleton<QuestManager> {
 public:
  static inline Event<const QuestData&> QuestDone;
  static inline Event<const AchievementData&> AchievementDone;
  static inline Event<> JourneyStepDone;  // the first one of a returning player

  // `isAcc`: `count` is added, otherwise it is a best value. `needSave` saves the quests in any
  // case, not only when something completes that must not be lost.
  static void ReportQuest(QuestID qid, int64_t count, bool needSave, bool isAcc);

  // The caller saves.
  static void ResetQuests(QuestTerm term);
  static void ResetEventQuests(int setId);
};
