/*
 * Moves the single old mastery balance into the list of presets.
 */
#include "data/records/UserData.h"

#include "data/records/PresetList.h"

bool UserData::TryMasteryPointNewVertion() {
  return ConvertPresetList(masteryPt, version, ToInt32(BigInteger(masteryPoint)));
}
