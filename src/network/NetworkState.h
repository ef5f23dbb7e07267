#pragma once

#include "engine/json/Enum.h"

// How an exchange with the game server ended.
ENUM(NetworkState, int, NORMAL, ERROR, NEED_LOGIN, DUPLICATED)

// Reply codes that callers act on.
enum NetworkCode { Duplicated_Device_ID = 70000 };
