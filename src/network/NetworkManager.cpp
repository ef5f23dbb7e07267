#include "network/NetworkManager.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>

#include "data/spec/LanguageManager.h"
#include "engine/json/Json.h"
#include "foundation/text/NumberUtil.h"
#include "network/Device.h"
#include "network/RESTfulApi.h"
#include "network/records/ChatRecords.h"
#include "network/records/FriendRecords.h"
#include "network/records/LoginRecords.h"
#include "network/records/MailRecords.h"
#include "network/records/RaidRecords.h"
#include "network/records/RankingRecords.h"

namespace {

std::string Country() { return std::string(EnumName(LanguageManager::CurrentLanguage())); }

template <class T>
using Result = NetworkManager::Result<T>;

constexpr int kDamagedSave = 70010;

JsonValue Request(int uid) { return JsonValue::Parse(ToJson(RequestBase(uid))); }

template <class T>
JsonValue Record(const std::shared_ptr<T>& record) {
  return JsonValue::Parse(ToJson(record));
}

// The answer as a record, or null when it can't be read: then it counts as none.
template <class T>
std::shared_ptr<T> Read(const std::string& text) {
  auto reply = std::make_shared<T>();
  if (const JsonError error = FromJson(text, *reply)) {
    LogError("reply of the server: " + error.Text());
    return nullptr;
  }
  return reply;
}

// On the maker's service, or on the game server while none is named.
std::string PromotionUrl(const std::string& api) {
  const char* service = std::getenv("PROMOTION_URL");
  return service ? service + api : NetworkManager::GetApiURL(api);
}

// What callers get. They differ in what a code other than 200 means to them.
// The payload, null unless all went well. With `alsoRefused` a refusal's goes along as well.
template <class T>
RESTfulApi::Callback Payload(Result<T> onResult, bool alsoRefused = false) {
  return [onResult = std::move(onResult), alsoRefused](bool sent, const std::string& text) {
    const auto reply = sent ? Read<DataResponse<T>>(text) : nullptr;
    if (!onResult) return;
    if (reply && reply->code == 200 && reply->data) {
      onResult(NetworkState::NORMAL, reply->data);
    } else {
      onResult(NetworkState::ERROR, reply && alsoRefused ? reply->data : nullptr);
    }
  };
}

// The whole reply, also with the server's refusal in its code; null when there was none.
template <class T>
RESTfulApi::Callback Whole(Result<T> onResult) {
  return [onResult = std::move(onResult)](bool sent, const std::string& text) {
    const auto reply = sent ? Read<T>(text) : nullptr;
    const bool good = reply && reply->code == 200;
    if (onResult) onResult(good ? NetworkState::NORMAL : NetworkState::ERROR, reply);
  };
}

template <class T>
RESTfulApi::Callback WholeOrNone(Result<T> onResult) {
  return Whole<T>([onResult = std::move(onResult)](NetworkState state, std::shared_ptr<T> reply) {
    if (onResult) onResult(state, state == NetworkState::NORMAL ? reply : nullptr);
  });
}

// Yes or no. With `refusalIsAnswer` a refusal is told apart from a failed exchange.
RESTfulApi::Callback YesOrNo(NetworkManager::Answer onResult, bool refusalIsAnswer) {
  return [onResult = std::move(onResult), refusalIsAnswer](bool sent, const std::string& text) {
    const auto reply = sent ? Read<ResponseBase>(text) : nullptr;
    const bool yes = reply && reply->code == 200;
    const bool answered = yes || (reply && refusalIsAnswer);
    if (onResult) onResult(answered ? NetworkState::NORMAL : NetworkState::ERROR, yes);
  };
}

RESTfulApi::Callback Raw(NetworkManager::Text onResult) {
  return [onResult = std::move(onResult)](bool sent, const std::string& text) {
    if (onResult) onResult(sent ? NetworkState::NORMAL : NetworkState::ERROR, sent ? text : "");
  };
}

// Saves are written as records: their text has to come out the same each time.
struct SaveDataListRequest : RequestBase {
  using RequestBase::RequestBase;
  SaveList data_list;
  std::vector<std::int64_t> receipts;

  const ClassInfo& ActualFields() const override { return Fields(); }
  FIELDS_OF(SaveDataListRequest, RequestBase, data_list, receipts)
};

// Of a reply that hands something out.
struct Claimed {
  std::int64_t receipt = 0;
  FIELDS(Claimed, receipt)
};

std::string Host() {
  std::string host = NetworkManager::host;
  while (host.ends_with('/')) host.pop_back();
  return host;
}

}  // namespace

RequestBase::RequestBase(int uid)
    : InfoBase(uid), v(NumberUtil::GetVersionAsNumber()), p("android"), d(DeviceId()) {}

// Addresses

std::string NetworkManager::GetApiURL(const std::string& api) {
  return Host() + "/gravenmire/" + api;
}
std::string NetworkManager::GetSpecDataUrl(int version) {
  return Host() + "/gravenmire/prod/gravenmire-spec-" + std::to_string(version) + ".json";
}
std::string NetworkManager::GetAssetBundleUrl() { return Host() + "/assetbundle/prod/gravenmire/"; }

// Login and lobby

void NetworkManager::Post(const std::string& api, const JsonValue& request, bool withToken,
                          RESTfulApi::Callback callback) {
  StartRoutine(RESTfulApi::Post(GetApiURL(api), withToken ? RESTfulApi::Token(token) : std::nullopt,
                                request.Write(), std::move(callback)));
}

void NetworkManager::CheckVersion(Result<VersionInfo> onResult) {
  Post("version", Request(0), false, Payload(std::move(onResult)));
}
void NetworkManager::RefreshTime(Answer onResult) {
  Post("users/refresh", Request(uid), true, YesOrNo(std::move(onResult), false));
}
void NetworkManager::GetConfig(Result<ServerConfig> onResult) {
  Post("config", Request(0), false, Payload(std::move(onResult)));
}
void NetworkManager::GetSpecData(int version, Text onResult) {
  StartRoutine(RESTfulApi::Get(GetSpecDataUrl(version), std::nullopt, Raw(std::move(onResult))));
}
void NetworkManager::GetLanguageData(int version, Text onResult) {
  StartRoutine(
      RESTfulApi::Get(GetLanguageDataUrl(version), std::nullopt, Raw(std::move(onResult))));
}

void NetworkManager::AuthLogin(const std::string& authID, const std::string& authPlatform,
                               Result<AuthLoginInfo> onResult) {
  Post("auth/login/v2", Request(0).Set("auth_id", authID).Set("auth_platform", authPlatform), false,
       Payload<AuthLoginInfo>([this, onResult](NetworkState state, auto info) {
         if (info) {
           baseUid = info->uid;
           token = info->token;  // proves to the server selection whose account it is
         }
         if (onResult) onResult(state, info);
       }));
}

void NetworkManager::SelectServer(int account, int number, Result<AuthLoginInfo> onResult) {
  Post("auth/server", Request(account).Set("server", number), true,
       Payload<AuthLoginInfo>([this, number, onResult](NetworkState state, auto info) {
         if (info) {
           token = info->token;
           uid = info->uid;
           server = number;
         }
         if (onResult) onResult(state, info);
       }));
}

void NetworkManager::LobbyInfo(Result<::LobbyInfo> onResult) {
  // The server has earlier copies of what can't be read.
  static std::vector<std::string> unreadable;
  Post("users/lobby", Request(uid).Set("unreadable", JsonValue::Parse(ToJson(unreadable))), true,
       [this, onResult = std::move(onResult)](bool sent, const std::string& text) {
         constexpr std::string_view kCategories = "data.UserData.";
         DataResponse<::LobbyInfo> reply;
         const JsonError error = sent ? FromJson(text, reply) : JsonError();
         const bool isDamaged = error.path.starts_with(kCategories);
         if (error) LogError("lobby: %s", error.Text().c_str());
         if (isDamaged) {
           std::string category = error.path.substr(kCategories.size());
           category.resize(std::min(category.size(), category.find_first_of(".[")));
           if (!std::count(unreadable.begin(), unreadable.end(), category)) {
             unreadable.push_back(std::move(category));
             return LobbyInfo(onResult);
           }
         }
         unreadable.clear();
         if (isDamaged || reply.code == kDamagedSave) {
           auto info = std::make_shared<::LobbyInfo>();
           info->isDamaged = true;
           return onResult(NetworkState::ERROR, info);
         }
         const bool good = sent && !error && reply.code == 200 && reply.data;
         onResult(good ? NetworkState::NORMAL : NetworkState::ERROR, good ? reply.data : nullptr);
       });
}

void NetworkManager::ChangeNickName(const std::string& nickname, Answer onResult) {
  Post("users/nickname/save", Request(uid).Set("nickname", nickname), true,
       YesOrNo(std::move(onResult), true));
}
void NetworkManager::UseCoupon(const std::string& code, Answer onResult) {
  Post("coupon", Request(uid).Set("code", code), true, YesOrNo(std::move(onResult), true));
}
void NetworkManager::AccountDelete(Answer onResult) {
  Post("users/delete", Request(uid), true, YesOrNo(std::move(onResult), true));
}

// Saves

void NetworkManager::SaveDataAll(const SaveList& dataList, Saved onResult,
                                 const std::vector<std::int64_t>& receipts) {
  SaveDataListRequest request(uid);
  request.data_list = dataList;
  request.receipts = receipts;
  std::string body = ToJson(request);
  if (body == lastSave) {
    if (saves.empty()) {
      if (onResult) onResult(NetworkState::DUPLICATED, 0);
    } else {
      saves.back().callbacks.push_back(std::move(onResult));  // saved once that one is
    }
    return;
  }
  lastSave = body;
  saves.push_back({std::move(body), {std::move(onResult)}});
  if (saves.size() == 1) SendNextSave();
}

void NetworkManager::SendNextSave() {
  // The number lets the server drop a request that a later one has overtaken. It isn't part of
  // what is compared.
  std::string body = saves.front().body;
  body.insert(body.size() - 1, ",\"seq\":" + std::to_string(++saveNumber));
  StartRoutine(RESTfulApi::Post(GetApiURL("users/data/save"), token, std::move(body),
                                [this](bool sent, const std::string& text) {
                                  const auto reply = sent ? Read<ResponseBase>(text) : nullptr;
                                  const PendingSave done = std::move(saves.front());
                                  saves.pop_front();
                                  int code = reply ? reply->code : 0;
                                  if (!sent)
                                    std::from_chars(text.data(), text.data() + text.size(), code);
                                  // What wasn't saved must be sent again when it comes again.
                                  if (code != 200 && lastSave == done.body) lastSave.clear();
                                  if (!saves.empty()) SendNextSave();
                                  for (const Saved& callback : done.callbacks) {
                                    if (callback)
                                      callback(reply ? NetworkState::NORMAL : NetworkState::ERROR,
                                               code);
                                  }
                                }));
}

void NetworkManager::PostClaim(const std::string& api, const JsonValue& request,
                               std::function<void(bool, const std::string&)> callback) {
  Post(api, request, true, [callback = std::move(callback)](bool sent, const std::string& text) {
    Claimed claimed;
    if (!sent || FromJson(text, claimed)) claimed.receipt = 0;
    onClaim(claimed.receipt, [&] { callback(sent, text); });
  });
}

// Rankings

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
void NetworkManager::UpdateWeeklyRanking(const std::string& key, int score, bool update,
                                         Profile info, Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, 0, info, std::move(onResult));
}
void NetworkManager::UpdateWeeklyRanking(const std::string& key, int week, int score, bool update,
                                         Profile info, Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, week, info, std::move(onResult));
}
void NetworkManager::UpdateWeeklyRankingBigInt(const std::string& key, const BigInteger& score,
                                               bool update, Profile info,
                                               Result<WeeklyRankingInfo> onResult) {
  PostRanking(key, score, update, 0, info, std::move(onResult));
}
void NetworkManager::GetLastWeeklyRanking(const std::string& key,
                                          Result<WeeklyRankingInfo> onResult) {
  Post("rankings/weekly/search", Request(uid).Set("key", key), true, Payload(std::move(onResult)));
}
void NetworkManager::GetRankingNumbers(Result<RankingNumber> onResult) {
  Post("rankings/weekly/number", Request(0), true, Payload(std::move(onResult)));
}
void NetworkManager::GetRankingNumbersEx(int dayOfWeek, Result<RankingNumber> onResult) {
  Post("rankings/weekly/custom/number", Request(uid).Set("day", dayOfWeek == 0 ? 6 : dayOfWeek - 1),
       true, Payload(std::move(onResult)));
}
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
void NetworkManager::GetDailyRanking(const std::string& key, Result<DailyRankingInfo> onResult) {
  Post("rankings/daily/search", Request(uid).Set("key", key), true, Payload(std::move(onResult)));
}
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
void NetworkManager::GetPvpMatch(const std::string& key, Result<PvpMatchData> onResult) {
  Post("rankings/pvp/match", Request(uid).Set("key", key + "_S" + std::to_string(server)), true,
       Payload(std::move(onResult)));
}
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

// Friends and snapshots

void NetworkManager::PostFriend(const char* api, int targetId, Result<ResponseBase> onResult) {
  Post(api, Request(uid).Set("target_uid", targetId), true, Whole(std::move(onResult)));
}
void NetworkManager::GetFriendInfo(Result<FriendInfoData> onResult) {
  Post("friends/list", Request(uid), true, Payload(std::move(onResult)));
}
void NetworkManager::InviteFriend(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/invite", targetId, std::move(onResult));
}
void NetworkManager::AcceptFriend(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/accept", targetId, std::move(onResult));
}
void NetworkManager::RefuseFriend(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/refuse", targetId, std::move(onResult));
}
void NetworkManager::SendFriendsGift(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/gift", targetId, std::move(onResult));
}
void NetworkManager::SendFriendsCancel(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/cancel", targetId, std::move(onResult));
}
void NetworkManager::RemoveFriends(int targetId, Result<ResponseBase> onResult) {
  PostFriend("friends/remove", targetId, std::move(onResult));
}
void NetworkManager::GetRecommendFriend(Result<FriendRecommendData> onResult) {
  Post("friends/recommend", Request(uid).Set("target_uid", 0), true,
       Payload(std::move(onResult), true));
}
void NetworkManager::GetSearchFriend(const std::string& nickname,
                                     Reply<FriendSearchData> onResult) {
  Post("friends/find", Request(uid).Set("nickname", nickname), true, Whole(std::move(onResult)));
}
void NetworkManager::SaveRemoteHeroData(std::shared_ptr<RemoteHeroData> data, Answer onResult) {
  Post("users/battle/save", Request(uid).Set("battle_point", 0).Set("data", Record(data)), true,
       YesOrNo(std::move(onResult), false));
}
void NetworkManager::LoadRemoteHeroData(int id, Reply<RemoteHeroResponseData> onResult) {
  Post("users/battle/info", Request(id), true, WholeOrNone(std::move(onResult)));
}
void NetworkManager::LoadRemoteHeroDataList(const std::vector<int>& idList,
                                            Result<RemoteHeroDataListResponse> onResult) {
  Post("users/battle/infos", Request(uid).Set("uids", JsonValue::Parse(ToJson(idList))), true,
       WholeOrNone(std::move(onResult)));
}

// Raids and the jackpot

void NetworkManager::GetRaidList(Result<RaidListData> onResult) {
  Post("raid/list", Request(uid), true, Payload(std::move(onResult), true));
}
void NetworkManager::CreateRaid(int, int index, int, bool permit, Result<ResponseBase> onResult) {
  Post("raid/create",
       Request(uid)
           .Set("raid_index", index)
           .Set("raid_permit", int(permit))
           .Set("data", JsonValue::Object()),
       true, Whole(std::move(onResult)));
}
void NetworkManager::EndRaid(int, int target_uid, float damageRate, int end_type,
                             Reply<RaidEndData> onResult) {
  Post("raid/end",
       Request(uid)
           .Set("target_uid", target_uid)
           .Set("damage", damageRate)
           .Set("end_type", end_type),
       true, Whole(std::move(onResult)));
}
void NetworkManager::JoinRaid(int, int target_uid, Result<ResponseBase> onResult) {
  Post("raid/join", Request(uid).Set("target_uid", target_uid), true, Whole(std::move(onResult)));
}
void NetworkManager::GetRewardrRaid(int, int rid, Result<ResponseBase> onResult) {
  PostClaim("raid/reward", Request(uid).Set("rid", rid), Whole(std::move(onResult)));
}
void NetworkManager::GetModifyRaid(int, int raid_permit, Result<ResponseBase> onResult) {
  Post("raid/modify", Request(uid).Set("raid_permit", raid_permit), true,
       Whole(std::move(onResult)));
}
void NetworkManager::GetGiveupRaid(int, Reply<RaidGiveupData> onResult) {
  Post("raid/giveup", Request(uid).Set("raid_giveup", 1), true, Whole(std::move(onResult)));
}
void NetworkManager::GetJackpotState(const std::string& jackpotKey,
                                     Reply<JackpotInfoData> onResult) {
  Post("jackpot/state", Request(uid).Set("key", jackpotKey), true, Whole(std::move(onResult)));
}
void NetworkManager::AddJackpotAcc(const std::string& jackpotKey, int accAmount,
                                   Reply<JackpotInfoData> onResult) {
  Post("jackpot/devote", Request(uid).Set("key", jackpotKey).Set("amount", accAmount), true,
       Whole(std::move(onResult)));
}
void NetworkManager::GetJackpotResult(const std::string& jackpotKey, int myCode, Profile rankInfo,
                                      Reply<JackpotResultData> onResult) {
  Post("jackpot/result",
       Request(uid).Set("key", jackpotKey).Set("code", myCode).Set("data", Record(rankInfo)), true,
       Whole(std::move(onResult)));
}

// Mail, promotions and the rest

void NetworkManager::GetPostBox(Result<PostBoxInfo> onResult) {
  Post("postbox/list", Request(uid).Set("country", Country()), true, Payload(std::move(onResult)));
}
void NetworkManager::GetPostBoxReward(int id, Result<PostBoxReward> onResult) {
  PostClaim("postbox/reward", Request(uid).Set("post_id", id), Payload(std::move(onResult)));
}
void NetworkManager::GetPostBoxRewardAll(const std::vector<int>& idList,
                                         Result<PostBoxInfo> onResult) {
  PostClaim(
      "postbox/rewards",
      Request(uid).Set("post_ids", JsonValue::Parse(ToJson(idList))).Set("country", Country()),
      Payload(std::move(onResult)));
}
void NetworkManager::GetVipList(Reply<VipListResponseData> onResult) {
  Post("users/vip", Request(uid), true, Whole(std::move(onResult)));
}
void NetworkManager::GetCrossPromotionCode(const std::string& key,
                                           Reply<CrossPromotionCodeData> onResult) {
  StartRoutine(RESTfulApi::Post(PromotionUrl("promotion/get"), token,
                                Request(uid).Set("target", key).Write(),
                                Whole(std::move(onResult))));
}
void NetworkManager::CreateCrossPromotionCode(const std::string& key,
                                              Reply<CrossPromotionCodeData> onResult) {
  StartRoutine(RESTfulApi::Post(PromotionUrl("promotion/gen"), token,
                                Request(uid).Set("target", key).Write(),
                                Whole(std::move(onResult))));
}
void NetworkManager::UseCrossPromotionCode(const std::string& code, Answer onResult) {
  Post("promotion", Request(uid).Set("code", code), true, YesOrNo(std::move(onResult), true));
}
void NetworkManager::OpenPackLog(std::shared_ptr<::OpenPackLog> log) {
  Post("logs/custom", Request(uid).Set("category", "PACK").Set("logs", Record(log)), true,
       [](bool, const std::string&) {});
}
void NetworkManager::GetAudioClip(const std::string& url,
                                  std::function<void(const std::string&)> onComplete) {
  StartRoutine(RESTfulApi::Get(url, std::nullopt, [onComplete](bool sent, const std::string& wav) {
    onComplete(sent ? wav : "");
  }));
}
void NetworkManager::PublishChat(const std::string& channel, const std::string& message,
                                 Answer onResult) {
  Post("chat/publish", Request(uid).Set("channel", channel).Set("message", message), true,
       YesOrNo(std::move(onResult), true));
}
void NetworkManager::PollChat(const std::map<std::string, std::int64_t>& known,
                              Reply<ChatNews> onResult) {
  JsonValue channels = JsonValue::Array();
  for (const auto& [name, last] : known)
    channels.Add(JsonValue::Object().Set("name", name).Set("last", last));
  Post("chat/poll", Request(uid).Set("channels", channels), true, Whole(std::move(onResult)));
}
void NetworkManager::BuyProduct(const std::string& productId, bool byMail, Answer onResult) {
  PostClaim("store/buy", Request(uid).Set("product_id", productId).Set("by_mail", int(byMail)),
            YesOrNo(std::move(onResult), true));
}
