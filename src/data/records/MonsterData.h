#pragma once

#include "data/records/CharacterData.h"

// Of a monster: what a wave makes of its row.
struct MonsterData : CharacterData {
  bool isMelee = true;
  int64_t exp = 0;  // of the kill
  int name_key = 0;
  int dropCount = 0;
  float dropRate = 0, stoneDropRate = 0;
  int seq = 0;
  float atkSpeed = 2;

  FIELDS_OF(MonsterData, CharacterData, isMelee, exp, name_key, dropCount, dropRate, stoneDropRate,
            seq, atkSpeed)
};
