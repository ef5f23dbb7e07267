#include "localserver/GameServer.h"

namespace localserver {
void AddRaids(GameServer&) {}
}  // namespace localserver
