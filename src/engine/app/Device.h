#pragma once

#include <string>

#include "engine/math/Rect.h"

namespace engine {

// The language that the system is set to, such as "ko" or "zh_TW"; "en" when it tells none.
std::string SystemLocale();

// For letters to the support: "ThinkPad X1, Linux 6.1".
std::string DeviceModel();
std::string DeviceSystem();

// What no cut-out or round corner covers, in parts of the screen from its lower left corner.
// Desktop systems can't tell, so whoever starts the game on such a device does.
const Rect& SafeArea();
void SetSafeArea(const Rect& area);

}  // namespace engine
