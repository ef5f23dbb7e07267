#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "localserver/GameServer.h"

namespace localserver {

// A profile or, with a field for the name, a snapshot that a client sent: who it is about is put
// right, and what isn't part of one is left out.
std::string SignedBy(Call& call, const Json& profile, const char* nameField = "");

int Today(Call& call);  // as 20261231
// How often the caller, or another player, has done this today, with this time.
int TimesToday(Call& call, std::string_view what, int uid = 0);

// The place of the caller, or of another player of his server, in the ranking of stages; 0 for who
// isn't in it.
struct StagePlace {
  std::int64_t stage = 0;
  int rank = 0;
};
StagePlace PlaceOnTheRoad(Call& call, int uid = 0);

// Nobody starts alone: a new player knows a few rivals.
void GiveFriends(Call& call, int uid, int server);

// What a request hands out is only lent until a save that holds it names the receipt. What was lent
// to a game that ended before is there to be claimed again; a jackpot, told by its amount, comes by
// mail. A parcel is in the mail already: its purchase is written into the save game.
enum class Goods { Mail, Raid, Purchase, Jackpot, Parcel };
void Lend(Call& call, Goods goods, const std::vector<std::int64_t>& ids);
void Settle(Call& call);
void TakeBack(Call& call);

bool HasMail(Call& call);
// `reward` is the name of a reward kind; a product's mail names the product in its place.
void SendMail(Call& call, int uid, std::string_view title, std::string_view text,
              std::string_view reward, int key, std::int64_t count, std::string_view product = "");

}  // namespace localserver
