// The requests on rankings and arena matches.
#include "network/Replies.h"
#include "network/records/FriendRecords.h"
#include "network/records/RankingRecords.h"

// With `update` false the score goes out as 0, whatever the caller passed: 500 is sent as 500 with
// update 1, or as 0 with update 0. The profile is sent in both cases.
void NetworkManager::PostRanking(const std::string& key, const BigInteger& score, bool update,
                                 int week, const Profile& info,
                                 Result<WeeklyRankingInfo> onResult) {
  Post("rankings/weekly",
       Request(uid)
           .Set("key", key)
           .Set("score", update ? score : BigInteger(0))
           .Set("update", int(update))
           .Set("week", week)
           .Set("data", Record(info)),
       true, Payload(std::move(onResult)));
}
// The int becomes a BigInteger on the way, so all the weekly updates share one form. Week 0 goes
// out because the caller names none.
void NetworkManager::UpdateWeeklyRanking(const std::string& key, int score, bool update,
                                         Profile info, Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, 0, info, std::move(onResult));
}
// `week` comes before `score` here; both are ints, so the compiler won't notice when they are
// swapped.
void NetworkManager::UpdateWeeklyRanking(const std::string& key, int week, int score, bool update,
                                         Profile info, Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, week, info, std::move(onResult));
}
// For scores that don't fit an int; apart from that the same as the form without a week.
void NetworkManager::UpdateWeeklyRankingBigInt(const std::string& key, const BigInteger& score,
                                               bool update, Profile info,
                                               Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, 0, info, std::move(onResult));
}
void NetworkManager::GetLastWeeklyRanking(const std::string& key,
                                          Result<WeeklyRankingInfo> onResult) {
  Post("rankings/weekly/search", Request(uid).Set("key", key), true, Payload(std::move(onResult)));
}
// Sends uid 0 but still the token, so a login is needed all the same.
void NetworkManager::GetRankingNumbers(Result<RankingNumber> onResult) {
  Post("rankings/weekly/number", Request(0), true, Payload(std::move(onResult)));
}
// Turns a week that starts on Sunday into one that starts on Monday: Sunday 0 becomes 6, Monday 1
// becomes 0, Saturday 6 becomes 5. Values outside 0 to 6 aren't caught: 7 would go out as 6, the
// same as Sunday.
void NetworkManager::GetRankingNumbersEx(int dayOfWeek, Result<RankingNumber> onResult) {
  Post("rankings/weekly/custom/number", Request(uid).Set("day", dayOfWeek == 0 ? 6 : dayOfWeek - 1),
       true, Payload(std::move(onResult)));
}
// The score is sent whether or not `update` is set, so it's the flag that tells the server what to
// do with it. `list` travels as 0 or 1, and the week is a constant 0.
void NetworkManager::UpdateSeasonRanking(const std::string& key, std::int64_t score, bool update,
                                         bool list, Profile info,
                                         Result<DailyRankingInfo> onResult) {
  Post("rankings/season",
       Request(uid)
           .Set("key", key)
           .Set("score", score)
           .Set("update", int(update))
           .Set("listing", int(list))
           .Set("week", 0)
           .Set("data", Record(info)),
       true, Payload(std::move(onResult)));
}
// The update flag comes from `info`: a profile gives 1, null gives 0. A caller that just wants to
// look passes null, though the score is sent even then.
void NetworkManager::UpdateDailyRanking(const std::string& key, const BigInteger& score,
                                        int dateNumber, bool needList, Profile info,
                                        Result<DailyRankingInfo> onResult) {
  Post("rankings/daily",
       Request(uid)
           .Set("key", key)
           .Set("score", score)
           .Set("update", int(info != nullptr))
           .Set("day", dateNumber)
           .Set("listing", int(needList))
           .Set("data", Record(info)),
       true, Payload(std::move(onResult)));
}
// Takes neither a day nor a score, just the key.
void NetworkManager::GetDailyRanking(const std::string& key, Result<DailyRankingInfo> onResult) {
  Post("rankings/daily/search", Request(uid).Set("key", key), true, Payload(std::move(onResult)));
}
// Sends `multiple` as true with `lastRank` as the section; the form below sends false and section
// 0. The unnamed first parameter is ignored in both, and the session's `uid` is sent.
void NetworkManager::GetSectionInfo(int, const std::string& key, int week, int lastRank,
                                    Reply<SectionInfoData> onResult) {
  Post(
      "rankings/weekly/section_info",
      Request(uid).Set("key", key).Set("week", week).Set("multiple", true).Set("section", lastRank),
      true, Whole(std::move(onResult)));
}
void NetworkManager::GetSectionInfo(int, const std::string& key, int week,
                                    Reply<SectionInfoData> onResult) {
  Post("rankings/weekly/section_info",
       Request(uid).Set("key", key).Set("week", week).Set("multiple", false).Set("section", 0),
       true, Whole(std::move(onResult)));
}
// Each server has its own arena, so its number becomes part of the key: "arena" on server 3 is
// sent as "arena_S3". Before SelectServer the number is still 0, and the key would end in "_S0".
void NetworkManager::GetPvpMatch(const std::string& key, Result<PvpMatchData> onResult) {
  Post("rankings/pvp/match", Request(uid).Set("key", key + "_S" + std::to_string(server)), true,
       Payload(std::move(onResult)));
}
// Has to build the key exactly as GetPvpMatch does, or the result would count for another ranking
// than the one the match came from. `target_uid` is the opponent, and `win` goes out as 0 or 1.
void NetworkManager::SetPvpScore(const std::string& key, bool win, int score, int target_uid,
                                 Profile data, Result<PvpSetScoreData> onResult) {
  Post("rankings/pvp/result",
       Request(uid)
           .Set("key", key + "_S" + std::to_string(server))
           .Set("is_win", int(win))
           .Set("score", score)
           .Set("target_uid", target_uid)
           .Set("data", Record(data)),
       true, Payload(std::move(onResult)));
}
