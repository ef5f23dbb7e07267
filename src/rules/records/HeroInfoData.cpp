/*
 * Keeps two copies of the hero's levels in step, the plain fields and their Seq twins, and resets
 * the season levels. Hero levels go from plain to Seq in SetSeqData() and back in SaveData().
 * Season levels go from plain to Seq in both.
 */
#include "data/records/HeroInfoData.h"

#include "rules/store/DataManager.h"

void HeroInfoData::CopySeasonsToSeq() {
  forest_1Seq = forest_1, forest_2Seq = forest_2, forest_3Seq = forest_3;
  frozen_1Seq = frozen_1, frozen_2Seq = frozen_2, frozen_3Seq = frozen_3;
  spring_1Seq = spring_1, spring_2Seq = spring_2, spring_3Seq = spring_3;
}

void HeroInfoData::SetSeqData() {
  atkLvSeq = atkLv, hpLvSeq = hpLv, healLvSeq = healLv, criLvSeq = criLv, defLvSeq = defLv;
  atkLv2Seq = atkLv2, hpLv2Seq = hpLv2, healLv2Seq = healLv2, criLv2Seq = criLv2;
  defLv2Seq = defLv2;
  CopySeasonsToSeq();
}

// Nothing is written to storage here. A change made to a season's Seq field alone is lost, since
// the plain field overwrites it.
void HeroInfoData::SaveData() {
  atkLv = atkLvSeq, hpLv = hpLvSeq, healLv = healLvSeq, criLv = criLvSeq, defLv = defLvSeq;
  atkLv2 = atkLv2Seq, hpLv2 = hpLv2Seq, healLv2 = healLv2Seq, criLv2 = criLv2Seq;
  defLv2 = defLv2Seq;
  CopySeasonsToSeq();
}

// Levels restart at 1, not 0, and the Seq twins follow at once so that both copies agree.
void HeroInfoData::ResetForestData() {
  forest_1 = forest_2 = forest_3 = 1;
  CopySeasonsToSeq();
  UserData& user = *Data().GetUserData();
  user.forestWeekIndex = user.forestRoomIndex = user.forestScore = 0;
  Data().ResetSpirit();
  Data().SaveData(DataType::User);
}

void HeroInfoData::ResetFrozenData() {
  frozen_1 = frozen_2 = frozen_3 = 1;
  CopySeasonsToSeq();
  UserData& user = *Data().GetUserData();
  user.frozenWeekIndex = user.frozenRoomIndex = user.frozenScore = 0;
  Data().ResetFrozenSpirit();
  Data().SaveData(DataType::User);
}

void HeroInfoData::ResetSpringData() {
  spring_1 = spring_2 = spring_3 = 1;
  CopySeasonsToSeq();
  UserData& user = *Data().GetUserData();
  user.springWeekIndex = user.springRoomIndex = user.springScore = 0;
  Data().ResetSpringSpirit();
  Data().SaveData(DataType::User);
}
