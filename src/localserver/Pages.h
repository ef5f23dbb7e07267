#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace localserver {

class Content;

// The pages that the game's buttons open in a browser, by the name at the end of their address, in
// the first of `languages` that the game speaks. Those stand as in the header Accept-Language, or
// by their short names. The terms come from the folder that the bake left.
std::optional<std::string> Page(std::string_view name, std::string_view languages,
                                const Content& content, const std::string& bakedFolder);

}  // namespace localserver
