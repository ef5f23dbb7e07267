#pragma once

#include <functional>
#include <memory>

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"
#include "modes/challenge/Challenge.h"

struct ChallengeData;

// What the three challenges share: the way in, the day's ranking, the way home.
class ChallengeMapManager : public MapManager {
 public:
  ChallengeMapManager(ChallengeType type, int level);
  void SetUp(GameObject* model, const JsonValue& facts) override;

  Gauges GetGauges() const override;

  // The board of a challenge on this game server.
  static std::string RankingKey(ChallengeType type);

  Ref<GameObject> firstPositionCenter;  // where the hero walks to before the run
  Ref<GameObject> endPositionCenter;    // the way out
  const Challenge& kind;
  ChallengeWaveData challengeWaveData;
  std::shared_ptr<ChallengeData> challengeData;
  bool isFinish = false;

 protected:
  virtual int Chests() const = 0;  // won so far
  Routine MoveFirstAction();       // the fight runs from its end on
  // Ends the fight and posts the score. `onRanked` comes once, with 0 while there is no rank.
  void PostResult(int64_t score, std::function<void(int rank)> onRanked);
  static void GoHome();
};
