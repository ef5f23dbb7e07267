#pragma once

#include "data/spec/Kinds.h"

namespace engine {
class GameObject;
}
class MapManager;
struct AssetTemplate;

// The map of a mode under its manager. Without a template there is open ground.
MapManager* MakeMap(GameType type, ChallengeType challenge, const AssetTemplate& map,
                    engine::GameObject* parent);
