#pragma once

namespace ColorUtil {

// The colour of an equipment option of this grade, as markup takes it; empty for other grades.
const char* GetAdditionalColorString(float weight);

}  // namespace ColorUtil
