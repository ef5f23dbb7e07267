#pragma once

#include <string>

// A secret that only this device knows; a guest's account hangs on it. It outlives a reset of the
// settings. Throws std::runtime_error when it is there but can't be read.
const std::string& DeviceId();
