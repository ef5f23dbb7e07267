#pragma once

#include <string>

namespace engine {

// Sends a short note to the address in a variable of the environment, where there is one. Nobody
// waits for an answer, and the same note isn't sent twice in a row.
void PostNote(const char* variable, const std::string& text);

}  // namespace engine
