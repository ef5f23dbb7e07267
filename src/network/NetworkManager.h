/*
 * Holds the session with the game server and offers the requests that can be made in it. A request
 * returns at once, and its answer comes later through a callback with a NetworkState and a value.
 * Order matters at the start: AuthLogin brings the account and a token, SelectServer the player's
 * `uid`, and most other requests send both `uid` and token. Saves share a queue, so they can't
 * overtake each other, while requests that pay out pass through `onClaim`, which ties their goods
 * to a receipt.
 */
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/json/JsonValue.h"
#include "engine/math/BigInteger.h"
#include "engine/math/DateTime.h"
#include "foundation/core/GameObjectSingleton.h"
#include "foundation/core/ServerTime.h"
#include "network/NetworkState.h"

// Declared by name alone, which is enough for the shared_ptr parameters below. Code that looks
// into a reply includes the header of its record.
struct AuthLoginInfo;
struct ChatNews;
struct CrossPromotionCodeData;
struct DailyRankingInfo;
struct FriendInfoData;
struct FriendRecommendData;
struct FriendSearchData;
struct InfoBase;
struct JackpotInfoData;
struct JackpotResultData;
struct LobbyInfo;
struct OpenPackLog;
struct PostBoxInfo;
struct PostBoxReward;
struct PvpMatchData;
struct PvpSetScoreData;
struct RaidEndData;
struct RaidGiveupData;
struct RaidListData;
struct RankInfo;
struct RankingNumber;
struct RemoteHeroData;
struct RemoteHeroDataListResponse;
struct RemoteHeroResponseData;
struct ResponseBase;
struct SectionInfoData;
struct ServerConfig;
struct VersionInfo;
struct VipListResponseData;
struct WeeklyRankingInfo;
template <class T>
struct DataResponse;

// The client of the game server: who is logged in, and every request. Requests end silently when a
// restart destroys it.
class NetworkManager : public GameObjectSingleton<NetworkManager>, public ServerTime {
 public:
  // Shared by the requests that give a value. The pointer can be null, so test it before use.
  template <class T>
  using Result = std::function<void(NetworkState, std::shared_ptr<T>)>;  // null: no value
  using Answer = std::function<void(NetworkState, bool)>;
  using Text = std::function<void(NetworkState, const std::string&)>;
  using Saved = std::function<void(NetworkState, int code)>;
  // Hands over the reply itself with its code and data, where a plain Result of the same record
  // has the data alone. Callers of a Reply can thus tell one refusal from another by the code.
  template <class T>
  using Reply = Result<DataResponse<T>>;

  // Where the servers are, without a slash at the end: "http://127.0.0.1:8080".
  static inline std::string host;
  // `api` comes without a slash in front, as in "users/lobby".
  static std::string GetApiURL(const std::string& api);
  static const char* GetServerName() { return "REAL"; }
  static std::string GetSpecDataUrl(int version);
  static std::string GetLanguageDataUrl(int version);  // in the current language
  static std::string GetAssetBundleUrl();              // ends with a slash

  static bool ValidateComebackDay(int days);

  // Runs what a request pays out; the game saves it together with the receipt, where there is one.
  static inline std::function<void(std::int64_t receipt, const std::function<void()>& payOut)>
      onClaim = [](std::int64_t, const std::function<void()>& payOut) { payOut(); };

  static inline bool IsLoadingLock = false;  // a locked loading dialog is open

  // Set by AuthLogin and passed on to SelectServer; the requests after that go by `uid`.
  int baseUid = 0;  // the account
  // 0 until SelectServer succeeds, so requests sent earlier would name no player.
  int uid = 0;      // the player on the chosen server
  // Also part of the arena keys: on server 3 they end in "_S3".
  int server = 0;
  bool isTimeRefreshing = false;
  int BaseUID() const { return baseUid; }
  int UID() const { return uid; }
  int Server() const { return server; }
  bool IsTimeRefreshing() const { return isTimeRefreshing; }

  void CheckVersion(Result<VersionInfo> onResult);
  void UpdateServerTime(std::function<void()> onComplete = {}, int tryCount = 0);
  // Needs a login, as it sends `uid` and token.
  void RefreshTime(Answer onResult = {});
  void UpdateNetwork();
  void CheckServerVersion();
  void CheckServer() { CheckServerVersion(); }
  void Save();

  // Like CheckVersion, works without a login.
  void GetConfig(Result<ServerConfig> onResult);
  void GetSpecData(int version, Text onResult);
  void GetLanguageData(int version, Text onResult);
  void AuthLogin(const std::string& authID, const std::string& authPlatform,
                 Result<AuthLoginInfo> onResult);
  // The first argument is the account, `baseUid`, and not the player's `uid`: that one is what the
  // answer brings. A failure leaves the former server, player and token in place.
  void SelectServer(int uid, int server, Result<AuthLoginInfo> onResult);
  // May take several round trips before `onResult` is called. On ERROR the info can still be
  // there, marked `isDamaged`. The type needs `::` because the method has the same name.
  void LobbyInfo(Result<::LobbyInfo> onResult);

  // Saves go out one after another, in the order of the calls. `onResult` gets DUPLICATED when the
  // server already has exactly this.
  void SaveDataAll(const std::vector<std::shared_ptr<InfoBase>>& dataList, Saved onResult = {},
                   const std::vector<std::int64_t>& receipts = {});
  // True from the call of SaveDataAll until the queue is empty. A save leaves the queue before its
  // callbacks run, so in those of the last one this is already false.
  bool IsSaving() const { return !saves.empty(); }
  // This and the getters below return the element type of SaveDataAll's list, so their results can
  // be passed to it together.
  std::shared_ptr<InfoBase> GetUserRequest();
  std::shared_ptr<InfoBase> GetHeroRequest();
  std::shared_ptr<InfoBase> GetTimeRequest();
  std::shared_ptr<InfoBase> GetPurchaseRequest();
  std::shared_ptr<InfoBase> GetEquipmentRequest();
  std::shared_ptr<InfoBase> GetQuestRequest();
  std::shared_ptr<InfoBase> GetSkillRequest();
  std::shared_ptr<InfoBase> GetMasteryRequest();
  std::shared_ptr<InfoBase> GetRuneRequest();
  std::shared_ptr<InfoBase> GetChallengeRequest();
  std::shared_ptr<InfoBase> GetAchievementRequest();
  std::shared_ptr<InfoBase> GetCollectionRequest();
  std::shared_ptr<InfoBase> GetRebithShopRequest();
  std::shared_ptr<InfoBase> GetNpcRequest();
  std::shared_ptr<InfoBase> GetPassEventRequest();
  std::shared_ptr<InfoBase> GetHeroesRequest();
  std::shared_ptr<InfoBase> GetHeroesFriendshipRequest();
  std::shared_ptr<InfoBase> GetSkinRequest();
  std::shared_ptr<InfoBase> GetSettingRequest();
  std::shared_ptr<InfoBase> GetComebackRequest();

  void ChangeNickName(const std::string& nickname, Answer onResult = {});
  void UseCoupon(const std::string& code, Answer onResult = {});
  void AccountDelete(Answer onResult = {});

  using Profile = std::shared_ptr<RankInfo>;
  // With `update` false the score isn't used and 0 is sent in its place. This form sends week 0;
  // the next one takes the week.
  void UpdateWeeklyRanking(const std::string& key, int score, bool update, Profile info,
                           Result<WeeklyRankingInfo> onResult = {});
  void UpdateWeeklyRanking(const std::string& key, int week, int score, bool update, Profile info,
                           Result<WeeklyRankingInfo> onResult = {});
  void UpdateWeeklyRankingBigInt(const std::string& key, const BigInteger& score, bool update,
                                 Profile info, Result<WeeklyRankingInfo> onResult = {});
  void GetLastWeeklyRanking(const std::string& key, Result<WeeklyRankingInfo> onResult);
  void GetRankingNumbers(Result<RankingNumber> onResult);
  void GetRankingNumbersEx(int dayOfWeek, Result<RankingNumber> onResult);  // Sunday is 0
  // Unlike the weekly requests, sends `score` as it is even when `update` is false.
  void UpdateSeasonRanking(const std::string& key, std::int64_t score, bool update, bool list,
                           Profile info, Result<DailyRankingInfo> onResult = {});
  // There is no `update` here: passing an `info` makes it an update, and null makes it a query.
  void UpdateDailyRanking(const std::string& key, const BigInteger& score, int dateNumber,
                          bool needList, Profile info, Result<DailyRankingInfo> onResult = {});
  void GetDailyRanking(const std::string& key, Result<DailyRankingInfo> onResult);
  // `uid` isn't used by either form; the session's player is sent.
  void GetSectionInfo(int uid, const std::string& key, int week, int lastRank,
                      Reply<SectionInfoData> onResult);
  void GetSectionInfo(int uid, const std::string& key, int week, Reply<SectionInfoData> onResult);
  void GetPvpMatch(const std::string& key, Result<PvpMatchData> onResult);
  // Takes the same bare `key` as GetPvpMatch; both add the server to it themselves.
  void SetPvpScore(const std::string& key, bool win, int score, int target_uid, Profile data,
                   Result<PvpSetScoreData> onResult = {});

  void GetFriendInfo(Result<FriendInfoData> onResult);
  void InviteFriend(int targetId, Result<ResponseBase> onResult = {});
  void AcceptFriend(int targetId, Result<ResponseBase> onResult = {});
  void RefuseFriend(int targetId, Result<ResponseBase> onResult = {});
  void SendFriendsGift(int targetId, Result<ResponseBase> onResult = {});
  void SendFriendsCancel(int targetId, Result<ResponseBase> onResult = {});
  void RemoveFriends(int targetId, Result<ResponseBase> onResult = {});
  void GetRecommendFriend(Result<FriendRecommendData> onResult);
  void GetSearchFriend(const std::string& nickname, Reply<FriendSearchData> onResult);
  void SaveRemoteHeroData(std::shared_ptr<RemoteHeroData> data, Answer onResult = {});
  void LoadRemoteHeroData(int id, Reply<RemoteHeroResponseData> onResult);
  // Heroes that can't be read are missing from the list, so find them by what they hold and not by
  // their place in `idList`.
  void LoadRemoteHeroDataList(const std::vector<int>& idList,
                              Result<RemoteHeroDataListResponse> onResult);

  void GetRaidList(Result<RaidListData> onResult);
  // In the raid requests from here to GetGiveupRaid the first `uid` is ignored, and the session's
  // own is sent. `lv` isn't sent either.
  void CreateRaid(int uid, int index, int lv, bool permit, Result<ResponseBase> onResult = {});
  void EndRaid(int uid, int target_uid, float damageRate, int end_type,
               Reply<RaidEndData> onResult = {});
  void JoinRaid(int uid, int target_uid, Result<ResponseBase> onResult = {});
  // Pays out, so `onResult` runs inside `onClaim`; hand out the goods there and not later, or they
  // miss the save with the receipt.
  void GetRewardrRaid(int uid, int rid, Result<ResponseBase> onResult = {});
  void GetModifyRaid(int uid, int raid_permit, Result<ResponseBase> onResult = {});
  void GetGiveupRaid(int uid, Reply<RaidGiveupData> onResult = {});
  void GetJackpotState(const std::string& jackpotKey, Reply<JackpotInfoData> onResult);
  void AddJackpotAcc(const std::string& jackpotKey, int accAmount,
                     Reply<JackpotInfoData> onResult = {});
  void GetJackpotResult(const std::string& jackpotKey, int myCode, Profile rankInfo,
                        Reply<JackpotResultData> onResult);

  void GetPostBox(Result<PostBoxInfo> onResult);
  // Pays out by way of `onClaim`, as does GetPostBoxRewardAll with a single receipt for all its
  // mails.
  void GetPostBoxReward(int id, Result<PostBoxReward> onResult);
  void GetPostBoxRewardAll(const std::vector<int>& idList, Result<PostBoxInfo> onResult);
  void GetVipList(Reply<VipListResponseData> onResult);
  void GetCrossPromotionCode(const std::string& key, Reply<CrossPromotionCodeData> onResult);
  void CreateCrossPromotionCode(const std::string& key, Reply<CrossPromotionCodeData> onResult);
  void UseCrossPromotionCode(const std::string& code, Answer onResult = {});
  void Report(const std::string& text);  // about another player, for who keeps the server
  void OpenPackLog(std::shared_ptr<::OpenPackLog> log);
  // A WAV file, or an empty text.
  void GetAudioClip(const std::string& url, std::function<void(const std::string&)> onComplete);
  // A line for a channel, and what is new since the last line known of each.
  void PublishChat(const std::string& channel, const std::string& message, Answer onResult = {});
  // `known` maps a channel's name to the number of the last line the caller has. The caller keeps
  // these numbers; nothing of them is stored here.
  void PollChat(const std::map<std::string, std::int64_t>& known, Reply<ChatNews> onResult);
  // Records a trial purchase; with `byMail` its goods arrive in the mail box. Asked again after an
  // answer that was lost, it is still the same purchase.
  void BuyProduct(const std::string& productId, int version, bool byMail, Answer onResult);

  void Tick() override;
  void OnPause(bool paused) override;

 private:
  // One body can have several callbacks: saving the same again while it waits adds a callback and
  // no second request. The body is kept without its "seq", as it's compared with `lastSave` later.
  struct PendingSave {
    std::string body;
    std::vector<Saved> callbacks;
  };
  // Sends the front of `saves`, which mustn't be empty, and while no other save is on its way.
  void SendNextSave();
  void RestartWhenSaved();
  // Requests that pay: what the callback hands out is saved at once, together with the receipt.
  void PostClaim(const std::string& api, const JsonValue& request,
                 std::function<void(bool, const std::string&)> callback);
  // Passes `callback` whether the request was sent, and the text of the reply. The token is the
  // one held at the time of the call.
  void Post(const std::string& api, const JsonValue& request, bool withToken,
            std::function<void(bool, const std::string&)> callback);
  // Behind the three weekly updates; a week of 0 stands in where the caller gave none.
  void PostRanking(const std::string& key, const BigInteger& score, bool update, int week,
                   const Profile& info, Result<WeeklyRankingInfo> onResult);
  void PostFriend(const char* api, int targetId, Result<ResponseBase> onResult);

  float accTime = 0;
  bool needCheckVersion = false;
  // AuthLogin sets it for the account, and SelectServer replaces it with one for the player.
  std::string token;
  // Without the "seq" number. Cleared when that save fails, since otherwise trying the same data
  // again would be answered with DUPLICATED and never sent.
  std::string lastSave;  // the last body that was saved or is on its way
  // The front is on its way and stays here until its answer is in; the others wait in the order of
  // the calls.
  std::deque<PendingSave> saves;
  // Raised before each sending, so the first save has 1. A body sent again after a failure gets a
  // new number.
  std::int64_t saveNumber = 0;
  // Maps a product to its order number. An entry goes once BuyProduct has an answer with NORMAL,
  // and until then a new try reuses the number.
  std::map<std::string, int> orders;  // of products, while there is no answer
  int orderNumber = 0;
};
