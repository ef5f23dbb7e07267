#pragma once

#include <string>

// A secret that only this device knows; a guest's account hangs on it. It outlives a reset of the
// settings.
const std::string& DeviceId();
