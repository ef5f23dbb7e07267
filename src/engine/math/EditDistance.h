#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

// How many letters have to be changed, added or left out to make one name of the other, whatever
// their case. For telling what somebody may have meant.
size_t EditDistance(std::string_view a, std::string_view b);

}  // namespace engine
