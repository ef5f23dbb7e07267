#pragma once

#include <string>

namespace localserver {

// Notes to whoever keeps a server of its own, for the webhook in this variable of the environment.
// A game with its server built in sends them itself.
void TellOperators(const char* variable, std::string text);  // from any thread
void SendNotes();  // from the one that may use the network

}  // namespace localserver
