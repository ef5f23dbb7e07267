#pragma once

#include <functional>

#include "data/records/DataType.h"

// Saves before something that ends the session, behind a loading overlay. Goes on when the save is
// answered, or after a few seconds at most.
void SaveAndThen(DataType mask, std::function<void()> next);
