// The requests on friends, raids and the jackpot.
#include "network/Replies.h"
#include "network/records/FriendRecords.h"
#include "network/records/RaidRecords.h"
#include "network/records/RankingRecords.h"

namespace {

// Keeps `data` as raw JSON, so that LoadRemoteHeroDataList can read it one element at a time. With
// a typed list here, reading would take in all the heroes in one go, and one that can't be read
// could no longer be told apart from the rest.
struct Snapshots : ResponseBase {
  JsonValue data;
  FIELDS_OF(Snapshots, ResponseBase, data)
};

}  // namespace

// Shared by the six requests that act on one other player; they differ just in the address. `uid`
// is who acts and `target_uid` whom it concerns, so swapping them would turn the request around.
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
// There is no target to pass in, so `target_uid` goes out as a constant 0.
void NetworkManager::GetRecommendFriend(Result<FriendRecommendData> onResult) {
  Post("friends/recommend", Request(uid).Set("target_uid", 0), true,
       Payload(std::move(onResult), true));
}
void NetworkManager::GetSearchFriend(const std::string& nickname,
                                     Reply<FriendSearchData> onResult) {
  Post("friends/find", Request(uid).Set("nickname", nickname), true, Whole(std::move(onResult)));
}
// `battle_point` is a constant 0 here; what describes the hero travels in `data`.
void NetworkManager::SaveRemoteHeroData(std::shared_ptr<RemoteHeroData> data, Answer onResult) {
  Post("users/battle/save", Request(uid).Set("battle_point", 0).Set("data", Record(data)), true,
       YesOrNo(std::move(onResult), false));
}
// `id` takes the place that the player's own uid has in the other requests here: the request is
// built for the player being looked up, while the token is still that of the session.
void NetworkManager::LoadRemoteHeroData(int id, Reply<RemoteHeroResponseData> onResult) {
  Post("users/battle/info", Request(id), true, WholeOrNone(std::move(onResult)));
}
// Asks for several players at once. ToJson and Parse turn the vector into a JSON array, so {7, 9}
// goes out as [7,9]. As entries may be left out, the answer can be shorter than `idList`: don't
// match the two by position.
void NetworkManager::LoadRemoteHeroDataList(const std::vector<int>& idList,
                                            Result<RemoteHeroDataListResponse> onResult) {
  // One that can't be read is left out, and the others stay.
  Post("users/battle/infos", Request(uid).Set("uids", JsonValue::Parse(ToJson(idList))), true,
       WholeOrNone<Snapshots>([onResult = std::move(onResult)](NetworkState state, auto snapshots) {
         // Stays null when no reply could be read, which the caller can tell from an empty list:
         // that one means a reply came but held no readable hero.
         std::shared_ptr<RemoteHeroDataListResponse> reply;
         if (snapshots) reply = std::make_shared<RemoteHeroDataListResponse>();
         // Testing `snapshots` in the condition keeps the loop from touching a null reply. Each
         // element is written back to text because Read takes text; the order of the reply is
         // kept.
         for (size_t i = 0; snapshots && i < snapshots->data.Size(); ++i)
           if (auto hero = Read<RemoteHeroResponseData>(snapshots->data[i].Write()))
             reply->data.push_back(std::move(hero));
         onResult(state, reply);
       }));
}

void NetworkManager::GetRaidList(Result<RaidListData> onResult) {
  Post("raid/list", Request(uid), true, Payload(std::move(onResult), true));
}
// The unnamed parameters, a uid and a level in the header, aren't sent: the raid is created for
// the session's `uid`. `permit` goes out as 0 or 1, and `data` as an empty object.
void NetworkManager::CreateRaid(int, int index, int, bool permit, Result<ResponseBase> onResult) {
  Post("raid/create",
       Request(uid)
           .Set("raid_index", index)
           .Set("raid_permit", int(permit))
           .Set("data", JsonValue::Object()),
       true, Whole(std::move(onResult)));
}
// The first parameter is ignored here too; `target_uid` tells the server whose raid ends.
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
// Goes through PostClaim and not Post, since the reply hands something out: `onResult` then runs
// inside `onClaim`, together with the receipt.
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
// The amount is sent as it comes, with no check on zero or negative values here. Being a plain
// Post, it brings no receipt to `onClaim`.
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
