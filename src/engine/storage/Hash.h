#pragma once

#include <string>
#include <string_view>

namespace engine {

// SHA-256 as 64 hexadecimal digits.
std::string Sha256(std::string_view bytes);
std::string Sha256OfFile(const std::string& path);  // without holding it; of nothing if unreadable

}  // namespace engine
