#pragma once

#include "engine/engine.h"

// Squeezes a widget ever harder before something happens to it. In unscaled time.
Routine Shake(Ref<GameObject> object, float seconds, float strength);
