#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"

enum class LanguageID : int;
struct RaidEndInfoData;
struct RaidMemeber;
struct RaidMetaData;

// What the raid's map and dialogs work out of the server's records.
namespace RaidRules {

const RaidMetaData& Row(int raidIndex);  // an empty row for an index that the tables lack
const RaidMetaData* Row(RaidType type, int lv);
engine::BigInteger HpLeft(int raidIndex, float percent);
// Seconds until its end; below 0 afterwards.
std::int64_t SecondsLeft(const RaidEndInfoData& raid);
std::shared_ptr<RaidMemeber> OwnEntry(const RaidEndInfoData& raid);  // null before the first run
int JoinCount(const RaidEndInfoData& raid);                          // the player's runs
int FriendsADay();  // whose raids the player may enter

// For analytics; nothing is logged for a raid of no known colour.
void LogStart(const RaidEndInfoData& raid);
void LogChange(const std::string& state, const RaidEndInfoData& raid);
void LogEnd(const RaidEndInfoData& raid, const engine::BigInteger& damage);

LanguageID Name(RaidType type);
std::string Word(RaidType type);  // in English; empty for none of the four colours

}  // namespace RaidRules
