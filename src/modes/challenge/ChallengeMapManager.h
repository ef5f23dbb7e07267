#pragma once

#include <functional>
#include <memory>

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"

struct ChallengeData;

// What the three challenges share: the way in, the day's ranking, the way home.
class ChallengeMapManager : public MapManager {
 public:
  using MapManager::Init;
  void SetUp(GameObject* model, const JsonValue& facts) override;
  void RewardMonsterKillCoin(Monster*) override {}

  // The board of a challenge on this game server.
  static std::string RankingKey(ChallengeType type);

  Ref<GameObject> firstPositionCenter;  // where the hero walks to before the run
  Ref<GameObject> endPositionCenter;    // the way out
  std::shared_ptr<ChallengeWaveData> challengeWaveData;
  std::shared_ptr<ChallengeData> challengeData;
  bool isFinish = false;

 protected:
  void Begin(ChallengeType type, int chest);
  Routine MoveFirstAction();  // the fight runs from its end on
  // Ends the fight and posts the score. `onRanked` comes once, with 0 while there is no rank.
  void PostResult(int64_t score, std::function<void(int rank)> onRanked);
  static void GoHome();
};
