#pragma once

#include "engine/json/Enum.h"

// The trigger of each is its name.
ENUM(AnimState, int, IDLE, MOVE, ATK1, ATK2, ATK3, ATK4, SPECIAL_ATK, SKILL, DEAD, RUN, HIT,
     UI_IDLE, WIN, LOSE, TAKE_DAMAGE, REBIRTH, HIDE, SUMMON)
