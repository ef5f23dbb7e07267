/*
 * Looks up a markup colour by grade, from 1 to 7.
 */
#include "foundation/core/ColorUtil.h"

const char* ColorUtil::GetAdditionalColorString(float weight) {
  static constexpr const char* kColors[] = {"#FFFFFF", "#FFD90A", "#FF6033", "#FF0000",
                                            "#9b4be0", "#77FFFF", "#F9FF4A"};
  // Only an exact whole grade matches: 3 gives "#FF6033", while 3.5 ends in the empty text.
  for (int grade = 1; grade <= 7; ++grade)
    if (weight == static_cast<float>(grade)) return kColors[grade - 1];
  return "";
}
