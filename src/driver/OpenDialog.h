#pragma once

#include "engine/app/Driver.h"

// open QuestPop: any dialog, with something in it, whatever the player has reached. Without a name
// it lists them.
std::string OpenDialog(const engine::Driver::Words& words);
