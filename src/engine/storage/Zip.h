#pragma once

#include <map>
#include <string>

namespace engine {

// A zip archive of these files by name. The same files always give the same bytes.
std::string ZipOf(const std::map<std::string, std::string>& files);

}  // namespace engine
