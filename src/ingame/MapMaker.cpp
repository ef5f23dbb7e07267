/*
 * Turns a game type and a map template into a MapManager that is set up: it picks the class,
 * creates the model below the map's object and passes on the model's facts.
 */
#include "ingame/MapMaker.h"

#include "engine/render/Model.h"
#include "ingame/DungeonMapManager.h"
#include "ingame/PvpMapManager.h"
#include "ingame/RaidMapManager.h"
#include "ingame/TrainingMapManager.h"
#include "server/AssetBundleManager.h"

namespace {

MapManager* AddManager(GameObject* object, GameType type) {
  switch (type) {
    case GameType::Dungeon:
      return object->Add<DungeonMapManager>();
    case GameType::PVP:
      return object->Add<PvpMapManager>();
    case GameType::Raid:
      return object->Add<RaidMapManager>();
    case GameType::Training:
      return object->Add<TrainingMapManager>();
    default:
      return object->Add<MapManager>();
  }
}

}  // namespace

// Stage has no case in AddManager and gets the plain MapManager by default.
bool HasMap(GameType type) {
  return type == GameType::Stage || type == GameType::Dungeon || type == GameType::PVP ||
         type == GameType::Raid || type == GameType::Training;
}

MapManager* MakeMap(GameType type, ChallengeType, const AssetTemplate& map, GameObject* parent) {
  auto* object = GameObject::Create("Map", parent);
  MapManager* manager = AddManager(object, type);
  // An empty template leads to a null model and empty facts, so every SetUp must cope with both.
  GameObject* model = map ? map.Create(object) : nullptr;
  const auto source = model ? Model::Load(map.path) : nullptr;
  manager->SetUp(model, source ? source->facts : JsonValue());
  return manager;
}
