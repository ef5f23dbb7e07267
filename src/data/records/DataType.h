#pragma once

#include "engine/json/Enum.h"

// What a change touched; the categories to save are combined as bits.
ENUM(DataType, int, ESSENTIAL = 1, User = 2, Hero = 4, Time = 8, Purchase = 16, Equipment = 32,
     Quest = 64, Skill = 128, Mastery = 256, Rune = 512, Challenge = 1024, Collection = 2048,
     RebirthShop = 4096, Npc = 8192, PassEvent = 16384, Heroes = 32768, HeroesFriendship = 65536,
     Skins = 131072, Setting = 262144, Comeback = 524288, RaidShop = 1048576, ALL = 2147483647)
ENUM_FLAGS(DataType)
