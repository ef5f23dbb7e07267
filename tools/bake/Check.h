#pragma once

#include <map>
#include <string>
#include <vector>

#include "Tables.h"
#include "Texts.h"

// The rules whose breach would hang or crash the game, or leave a player without something that it
// promised. Answers one line a fault: table, row, rule.
std::vector<std::string> CheckContent(const Tables& tables, const Texts& texts);
