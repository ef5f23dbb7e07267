/*
 * Builds the object that carries a mode's map and puts the matching manager on it. MakeMap creates
 * the object, picks the manager from the two kinds, adds the model if there is a template, and
 * hands both to SetUp. The challenge kind counts only when the mode is a challenge.
 */
#include "modes/MapMaker.h"

#include "engine/render/Model.h"
#include "foundation/services/AssetBundleManager.h"
#include "modes/arena/PvpMapManager.h"
#include "modes/challenge/ChallengeBossMapManager.h"
#include "modes/challenge/ChallengeTowerMapManager.h"
#include "modes/challenge/ChallengeTreasureMapManager.h"
#include "modes/dungeon/DungeonMapManager.h"
#include "modes/maze/HeroesMapManager.h"
#include "modes/raid/RaidMapManager.h"
#include "modes/seasons/ForestMapManager.h"
#include "modes/seasons/FrozenMapManager.h"
#include "modes/seasons/SpringMapManager.h"
#include "modes/training/TrainingMapManager.h"

namespace {

MapManager* AddChallenge(GameObject* object, ChallengeType type) {
  switch (type) {
    case ChallengeType::TOWER:
      return object->Add<ChallengeTowerMapManager>();
    case ChallengeType::BOSS:
      return object->Add<ChallengeBossMapManager>();
    // Every kind besides the tower and the boss gets the treasure map.
    default:
      return object->Add<ChallengeTreasureMapManager>();
  }
}

MapManager* AddManager(GameObject* object, GameType type, ChallengeType challenge) {
  switch (type) {
    case GameType::Challenge:
      return AddChallenge(object, challenge);
    case GameType::Maze:
      return object->Add<HeroesMapManager>();
    case GameType::Dungeon:
      return object->Add<DungeonMapManager>();
    case GameType::PVP:
      return object->Add<PvpMapManager>();
    case GameType::Raid:
      return object->Add<RaidMapManager>();
    case GameType::Training:
      return object->Add<TrainingMapManager>();
    case GameType::Forest:
      return object->Add<ForestMapManager>();
    case GameType::Frozen:
      return object->Add<FrozenMapManager>();
    case GameType::Spring:
      return object->Add<SpringMapManager>();
    // A mode without a manager of its own runs on the plain base class.
    default:
      return object->Add<MapManager>();
  }
}

}  // namespace

MapManager* MakeMap(GameType type, ChallengeType challenge, const AssetTemplate& map,
                    GameObject* parent) {
  auto* object = GameObject::Create("Map", parent);
  MapManager* manager = AddManager(object, type, challenge);
  // The model hangs under the same object as the manager.
  GameObject* model = map ? map.Create(object) : nullptr;
  const auto source = model ? Model::Load(map.path) : nullptr;
  // SetUp runs in every case: without a template it gets a null model, and without a loaded source
  // it gets an empty JsonValue as the facts.
  manager->SetUp(model, source ? source->facts : JsonValue());
  return manager;
}
