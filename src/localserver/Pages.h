#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace localserver {

// The pages that the game's buttons open in a browser, by the name at the end of their address.
// The terms come from the folder that the bake left.
std::optional<std::string> Page(std::string_view name, const std::string& bakedFolder);

}  // namespace localserver
