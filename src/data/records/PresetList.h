#pragma once

#include "data/spec/NumberConst.h"
#include "engine/json/Nullable.h"

// Brings a list with one value for each mastery preset up to the current layout; true when it
// changed. Records of the old layout (version 0) hold a single value, which becomes that of the
// first preset. In newer ones a list of the wrong length keeps the values it has.
inline bool ConvertPresetList(engine::NullableList<int>& list, int& version, int singleValue) {
  constexpr size_t kCount = NumberConst::MASTERY_PRESET_MAX;
  if (version != 0 && list.size() == kCount) return false;
  if (version == 0 || list.empty()) list = {singleValue};
  list.resize(kCount);
  version = version == 0 ? 1 : version;
  return true;
}
