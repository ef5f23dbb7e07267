#pragma once

#include <cstdint>
#include <string>

#include "engine/storage/Database.h"

namespace localserver {

class Content;

// The invented players. They have uid 1 to kRivals, no account, and a whole hero each.
constexpr int kRivals = 200;

// Makes them on the first start, and dresses them anew when the content has changed or the
// strongest player has grown.
void MakeRivals(engine::Database& db, const Content& content, std::int64_t now);

// How far a rival has come, from 0 (has just begun) to 1 (the best); much the same for each uid.
double RivalStrength(int uid);
int RivalStage(int uid);
double RivalPower(const Content& content, int uid);  // by himself

// The best rivals keep up with a player who is `ahead` times as far as the best of them: this many
// times further than by himself is such a rival. The very best has `lead` times what the player
// has.
double RivalPace(int uid, double ahead, double lead);

}  // namespace localserver
