#pragma once

#include "foundation/core/ObjectPoolManager.h"

// The battle's part of the main scene: its controller, cameras, light and pools.
void BuildInGame();

// What the battle takes from pools.
std::vector<PoolInfo> BattlePools();
