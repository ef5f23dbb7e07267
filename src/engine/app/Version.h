#pragma once

namespace engine {

// Always of three parts: records tell their layout by its number.
inline constexpr const char* kAppVersion = "1.0.0";

}  // namespace engine
