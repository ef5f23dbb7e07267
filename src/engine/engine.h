#pragma once

// What nearly every file of the game uses of the engine.
#include "engine/app/Log.h"
#include "engine/math/Color.h"
#include "engine/math/Random.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Event.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"

using namespace engine;
