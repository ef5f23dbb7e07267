#pragma once

#include <string>
#include <string_view>

#include "localserver/GameServer.h"

namespace localserver {

// A profile or snapshot that a client sent, with who it is about put right.
std::string SignedBy(Call& call, const Json& profile, const char* nameField = "");

// Nobody starts alone: a new player knows a few rivals.
void GiveFriends(Call& call, int uid, int server);

bool HasMail(Call& call);
// `reward` is the name of a reward kind; a product's mail names the product in its place.
void SendMail(Call& call, int uid, std::string_view title, std::string_view text,
              std::string_view reward, int key, std::int64_t count, std::string_view product = "");

}  // namespace localserver
