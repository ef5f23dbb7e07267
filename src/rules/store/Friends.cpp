/*
 * Handles what the player shares with others: friends, snapshots of their heroes, ranking entries,
 * the names of ranking boards and the rewards for a rank. Requests go out through NetworkManager,
 * and their callbacks store the reply in the DataManager before handing it on. The callbacks of
 * the friend requests hold a Ref and check it, since the store may be gone when a reply arrives.
 * Uploading a rank needs a loaded save game, because GetRankInfo reads the user and the hero
 * without checks.
 */
#include <algorithm>

#include "data/records/RemoteHeroData.h"
#include "data/records/RewardData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "foundation/text/StringUtil.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "network/records/MailRecords.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// Snapshots of friends are served again for 21600 seconds before they are requested anew.
constexpr double kSnapshotSeconds = 6 * 3600;
// The values are compared with mode_id in the ranking groups, so they have to agree with the
// tables.
enum Mode { kArena = 10001, kForest = 20001, kFrozen = 20002, kSpring = 20003 };

// The first number follows the board name directly and the others are set off by underscores:
// "Forest_S" with 3 and 12 gives "Forest_S3_12".
std::string Key(const char* board, std::initializer_list<int> parts) {
  std::string key = board;
  const char* separator = "";
  for (int part : parts) {
    key += separator + std::to_string(part);
    separator = "_";
  }
  return key;
}

// Works on its own copy, so the caller's list keeps its order.
std::vector<int> Sorted(std::vector<int> ids) {
  std::sort(ids.begin(), ids.end());
  return ids;
}

}  // namespace

// Gives an empty list until the first friend info has arrived. The list is a copy, but its entries
// are shared with the store.
DataManager::Records<MyFriendInfo> DataManager::FriendList() const {
  return friendInfoData ? friendInfoData->friends : Records<MyFriendInfo>();
}

DataManager::Records<FriendInfoBase> DataManager::requestFriendList() const {
  return friendInfoData ? friendInfoData->my_request : Records<FriendInfoBase>();
}

void DataManager::SetVipList(Records<VipServerData> list) {
  // The list is in place before the event goes out, so listeners that read vipList find the new
  // one.
  vipList = std::move(list);
  VipListChanged();
}

void DataManager::SetMyRank(std::shared_ptr<UserRankingData> entry) {
  myRanking = std::move(entry);
  myRankingUpdateTicker = 0;
}

void DataManager::UpdateFriendsList(
    std::function<void(const std::shared_ptr<FriendInfoData>&)> onResult) {
  NetworkManager::Instance()->GetFriendInfo(
      [store = Ref<DataManager>(this), onResult = std::move(onResult)](
          NetworkState, std::shared_ptr<FriendInfoData> info) {
        // The popup is closed first, whatever the outcome, so a failed request does not leave it
        // on the screen.
        LoadingPop::HidePop();
        // A failed request keeps the former friends in the store, while the caller is given null
        // and can tell the difference.
        if (info && store) store->friendInfoData = info;
        if (onResult) onResult(info);
      });
}

void DataManager::UpdateFriendRemoteDataList(
    const std::vector<int>& uidList, bool onlyFriend,
    std::function<void(const Records<RemoteHeroData>&)> onResult) {
  // Sorting makes the comparison independent of order: a request for 7, 3 matches a stored 3, 7.
  const std::vector<int> wanted = Sorted(uidList);
  // Stored snapshots serve only requests about friends, for exactly the same uids and within the
  // time limit. In that case onResult runs before this method returns, otherwise it runs later
  // from the reply.
  if (onlyFriend && wanted == friendRemoteIds &&
      NetworkManager::UtcNow() - lastFriendRemoteUpdateTime < kSnapshotSeconds) {
    if (onResult) onResult(friendRemoteData);
    return;
  }
  NetworkManager::Instance()->LoadRemoteHeroDataList(
      uidList, [store = Ref<DataManager>(this), wanted, onlyFriend, onResult = std::move(onResult)](
                   NetworkState, std::shared_ptr<RemoteHeroDataListResponse> reply) {
        Records<RemoteHeroData> snapshots;
        // Entries without data are left out, so the result can be shorter than uidList and must
        // not be matched to it by position.
        if (reply)
          for (const auto& entry : reply->data)
            if (entry && entry->data) snapshots.push_back(entry->data);
        // Only a reply about friends replaces the stored snapshots. Without a reply the old time
        // stays as well, so the next call may ask again.
        if (store && reply && onlyFriend) {
          store->lastFriendRemoteUpdateTime = NetworkManager::UtcNow();
          store->friendRemoteIds = wanted;
          store->friendRemoteData = snapshots;
        }
        if (onResult) onResult(snapshots);
      });
}

std::vector<int> DataManager::GetFriendUidList() const {
  std::vector<int> ids;
  for (const auto& info : FriendList()) ids.push_back(info->uid);
  return ids;
}

void DataManager::ToastFriendsErrorMsg(int errorCode, const std::string& playerName) const {
  using enum LanguageID;
  // The position is the error code minus 80000, so the order of the texts must follow the codes.
  // Code 80003 gives index 3, MSG_FRIEND_LIST_FULL, and 80010 lies past the end and gets the
  // general text.
  static constexpr LanguageID kTexts[] = {MSG_ALEADY_REQUESTED_FRIEND, MSG_ALEADY_REQUESTED_ME,
                                          MSG_REQUEST_LIST_FULL,       MSG_FRIEND_LIST_FULL,
                                          MSG_MY_FRIEND_LIST_FULL,     MSG_NOT_AVAILABLE_FRIEND,
                                          MSG_CANT_SEND_GIFT,          MSG_SEARCH_MYSELF_ERROR,
                                          MSG_REQUEST_FRIEND_AGAIN,    MSG_EXCEED_MAX_GIFT_COUNT};
  const int index = errorCode - 80000;
  const bool known = index >= 0 && index < static_cast<int>(std::size(kTexts));
  ToastPop::ShowPop(known ? StringUtil::Format(LanguageManager::GetText(kTexts[index]), playerName)
                          : LanguageManager::GetTryAgainText());
}

std::shared_ptr<RankInfo> DataManager::GetRankInfo() const {
  auto info = std::make_shared<RankInfo>();
  info->uid = user->uid;
  info->server = NetworkManager::Instance() ? NetworkManager::Instance()->Server() : 0;
  info->lv = user->level;
  info->attr = StatCalculator::GetAttr();

  // Turns the eId that the hero wears into the id of that equipment, or 0 if no owned item has it.
  // An eId tells one owned item from another, which means nothing to other players.
  auto row = [&](int eId) {
    for (const auto& item : equipments)
      if (item->eId == eId) return item->id;
    return 0;
  };
  info->w = row(hero->weapon);
  info->s = row(hero->sub);
  info->h = row(hero->head);
  info->b = row(hero->body);
  info->g = row(hero->gloves);
  info->ss = row(hero->shoes);
  info->a1 = row(hero->acc1);
  info->a2 = row(hero->acc2);

  // The positions count from 0 and the fields from 1, so h1 takes position 0 and h6 position 5.
  info->h1 = GetCurrentHeroes(0);
  info->h2 = GetCurrentHeroes(1);
  info->h3 = GetCurrentHeroes(2);
  info->h4 = GetCurrentHeroes(3);
  info->h5 = GetCurrentHeroes(4);
  info->h6 = GetCurrentHeroes(5);
  info->skinId = hero->skin;
  info->f_a = hero->forest_1;
  info->f_m = hero->forest_2;
  info->f_s = hero->forest_3;
  info->fz_a = hero->frozen_1;
  info->fz_s = hero->frozen_2;
  info->fz_d = hero->frozen_3;
  info->s_a = hero->spring_1;
  info->s_t = hero->spring_2;
  info->s_s = hero->spring_3;
  return info;
}

std::string DataManager::GetForestKey() const {
  const int week = user->forestWeekIndex, room = user->forestRoomIndex, last = user->forestLastRank;
  // The last part is added only when it is not 0: week 3, room 12 and last 5 give
  // "Forest_S3_12_5".
  return last == 0 ? Key("Forest_S", {week, room}) : Key("Forest_S", {week, room, last});
}

std::string DataManager::GetFrozenKey() const {
  return Key("FrozenValley_S", {user->frozenWeekIndex, user->frozenRoomIndex});
}

std::string DataManager::GetSpringKey() const {
  const int week = user->springWeekIndex, room = user->springRoomIndex, last = user->springLastRank;
  // From week 16 on, last is part of the key even when it is 0, unlike in the shorter form below.
  if (week >= 16) return Key("Spring_S", {week, last, room, week});  // boards were renamed then
  return last == 0 ? Key("Spring_S", {week, room}) : Key("Spring_S", {week, room, last});
}

void DataManager::UpdateStageRanking() {
  auto* network = NetworkManager::Instance();
  // LoadLocalData sets isDataLoaded at its end, so nothing is sent before the user, the hero and
  // their stats are ready.
  if (!isDataLoaded || !network) return;
  network->UpdateWeeklyRanking(
      std::string(StringConst::WEEKLY_STAGE_RANKING) + "_S" + std::to_string(network->Server()),
      user->GetCheckBestStage(), true, GetRankInfo(),
      Guard(this, [this](NetworkState, std::shared_ptr<WeeklyRankingInfo> reply) {
        if (!reply || !reply->myInfo) return;
        // The info is built again, as the player may have changed equipment or heroes while the
        // request was under way. The stored entry thus shows the present state.
        reply->myInfo->data = GetRankInfo();
        SetMyRank(reply->myInfo);
      }));
}

std::shared_ptr<RewardData> DataManager::GetChallengeRewardData(int modeID, int rank) const {
  const auto& spec = *SpecDataManager::Instance();
  for (const auto& group : spec.RankingGroups()) {
    // The lower bound belongs to the group and the upper one does not: bounds 1 and 4 cover the
    // ranks 1, 2 and 3.
    if (group.mode_id != modeID || rank < group.ranking_min || rank >= group.ranking_max) continue;
    const auto* row = spec.GetGroupRewardData(group.ranking_group, modeID);
    // The first group that fits decides. If it has no reward row the search ends with null, and
    // later groups are not tried.
    if (!row) break;
    return std::make_shared<RewardData>(row->reward_type, row->reward_key, row->reward_amount);
  }
  return nullptr;
}

std::shared_ptr<RewardData> DataManager::GetPVPRewardData(int rank) const {
  return GetChallengeRewardData(kArena, rank);
}
std::shared_ptr<RewardData> DataManager::GetForestRewardData(int rank) const {
  return GetChallengeRewardData(kForest, rank);
}
std::shared_ptr<RewardData> DataManager::GetFrozenRewardData(int rank) const {
  return GetChallengeRewardData(kFrozen, rank);
}
std::shared_ptr<RewardData> DataManager::GetSpringRewardData(int rank) const {
  return GetChallengeRewardData(kSpring, rank);
}

// Returns the event to start, or null if none is current, if the stored one already has its id, or
// if the days away do not qualify. SetComebackData takes the row and starts the event.
const ComebackEventMetaData* DataManager::ValidateComebackUser() const {
  const auto* row = SpecDataManager::Instance()->GetCurrentComebackEventData();
  if (!row || (comebackEvent && comebackEvent->id == row->id)) return nullptr;
  return NetworkManager::ValidateComebackDay(row->comeback_day) ? row : nullptr;
}
