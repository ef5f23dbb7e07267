#include "localserver/GameServer.h"

namespace localserver {
void AddFriends(GameServer&) {}
}  // namespace localserver
