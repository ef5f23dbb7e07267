#pragma once

#include "foundation/core/GameObjectSingleton.h"
#include "sdk/GameEventBus.h"

// The game's own events, told by their type.
class GameEventManager : public GameObjectSingleton<GameEventManager>,
                         public Orvelle::GameEvent::GameEventManager {};
