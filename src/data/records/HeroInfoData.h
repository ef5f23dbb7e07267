#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// The hero's build: levels, presets, what is worn.
struct HeroInfoData {
  // Levels bought with coins, then with stones.
  int atkLv = 1, hpLv = 1, healLv = 1, criLv = 1, defLv = 1;
  int atkLv2 = 0, hpLv2 = 0, healLv2 = 0, criLv2 = 0, defLv2 = 0;
  // Levels of the seasons.
  int forest_1 = 1, forest_2 = 1, forest_3 = 1;
  int frozen_1 = 1, frozen_2 = 1, frozen_3 = 1;
  int spring_1 = 1, spring_2 = 1, spring_3 = 1;

  // The active preset (1 to 5) and the ids in each, 0 for an empty place.
  int sSlot = 1;
  NullableList<int> sS1 = nullptr, sS2 = nullptr, sS3 = nullptr, sS4 = nullptr, sS5 = nullptr;
  int rSlot = 1;
  NullableList<int> rS1 = nullptr, rS2 = nullptr, rS3 = nullptr, rS4 = nullptr, rS5 = nullptr;
  int hSlot = 1;
  NullableList<int> hS1 = nullptr, hS2 = nullptr, hS3 = nullptr, hS4 = nullptr, hS5 = nullptr;
  // The road's three, while a side mode fights with others.
  std::vector<int> homeSlots;
  int dsSlot = 1, drSlot = 1, dhSlot = 1;  // presets of the defence in the arena

  // The eId of what is worn.
  int weapon = 0, sub = 0, head = 0, body = 0, gloves = 0, shoes = 0, acc1 = 0, acc2 = 0;
  int back = 0;
  int skin = 0;

  // Working copies, never written. The rules use the ten growth levels through these, the levels of
  // the seasons through the fields above.
  int atkLvSeq = 1, hpLvSeq = 1, healLvSeq = 1, criLvSeq = 1, defLvSeq = 1;
  int atkLv2Seq = 0, hpLv2Seq = 0, healLv2Seq = 0, criLv2Seq = 0, defLv2Seq = 0;
  int forest_1Seq = 1, forest_2Seq = 1, forest_3Seq = 1;
  int frozen_1Seq = 1, frozen_2Seq = 1, frozen_3Seq = 1;
  int spring_1Seq = 1, spring_2Seq = 1, spring_3Seq = 1;

  void SetSeqData();  // after reading
  void SaveData();    // before writing
  void ResetForestData();
  void ResetFrozenData();
  void ResetSpringData();

  FIELDS(HeroInfoData, atkLv, hpLv, healLv, criLv, defLv, atkLv2, hpLv2, healLv2, criLv2, defLv2,
         forest_1, forest_2, forest_3, frozen_1, frozen_2, frozen_3, spring_1, spring_2, spring_3,
         sSlot, sS1, sS2, sS3, sS4, sS5, rSlot, rS1, rS2, rS3, rS4, rS5, hSlot, hS1, hS2, hS3, hS4,
         hS5, dsSlot, drSlot, dhSlot, weapon, sub, head, body, gloves, shoes, acc1, acc2, back,
         skin, homeSlots)

 private:
  void CopySeasonsToSeq();
};
