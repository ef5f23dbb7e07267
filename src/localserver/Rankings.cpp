#include "localserver/GameServer.h"

namespace localserver {
void AddRankings(GameServer&) {}
}  // namespace localserver
