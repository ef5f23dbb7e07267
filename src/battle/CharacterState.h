/*
 * The conditions a fighter can be in, one at a time.
 */
#pragma once

#include "engine/json/Enum.h"

ENUM(CharacterState, int, IDLE, MOVE, RUN, ATK, SKILL, ATK3, DEAD, KNOCKBACK, DONE)
