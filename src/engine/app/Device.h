#pragma once

#include <string>

namespace engine {

// The language that the system is set to, such as "ko" or "zh_TW"; "en" when it tells none.
std::string SystemLocale();

}  // namespace engine
