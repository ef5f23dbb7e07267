/*
 * Builds the addresses, sends the requests through Post, and carries a session from login to
 * saving. AuthLogin stores the account and a first token, SelectServer trades these for the
 * player's `uid` and a new token, and LobbyInfo then loads that player. Saves wait in a queue with
 * one on its way at a time, and the end of each starts the next. PostClaim wraps requests that pay
 * out, so that `onClaim` sees the receipt before the caller's callback runs.
 */
#include "network/NetworkManager.h"

#include <algorithm>
#include <charconv>

#include "foundation/text/NumberUtil.h"
#include "network/Device.h"
#include "network/Replies.h"
#include "network/records/LoginRecords.h"

namespace {

// The reply code on which LobbyInfo reports a damaged save, the same as when a category stays
// unreadable.
constexpr int kDamagedSave = 70010;

// Saves are written as records: their text has to come out the same each time.
struct SaveDataListRequest : RequestBase {
  using RequestBase::RequestBase;
  // Both lists count when SaveDataAll compares bodies: equal data with a new receipt is a new
  // save.
  SaveList data_list;
  std::vector<std::int64_t> receipts;

  // Returns the fields of this type in place of the base's, the two lists among them.
  const ClassInfo& ActualFields() const override { return Fields(); }
  FIELDS_OF(SaveDataListRequest, RequestBase, data_list, receipts)
};

// Of a reply that hands something out.
struct Claimed {
  // Stays 0 for a reply without a receipt.
  std::int64_t receipt = 0;
  FIELDS(Claimed, receipt)
};

// Works on a copy and cuts all slashes at the end, as the addresses below add their own. Read on
// each call, so a changed `host` counts from the next request on.
std::string Host() {
  std::string host = NetworkManager::host;
  while (host.ends_with('/')) host.pop_back();
  return host;
}

}  // namespace

// What goes along with each request record: the player or account, the app's version as a number,
// the platform and the device.
RequestBase::RequestBase(int uid)
    : InfoBase(uid), v(NumberUtil::GetVersionAsNumber()), p("android"), d(DeviceId()) {}

// Addresses

std::string NetworkManager::GetApiURL(const std::string& api) {
  return Host() + "/gravenmire/" + api;
}
// Each version has its own file: 12 gives a name that ends in "-spec-12.json".
std::string NetworkManager::GetSpecDataUrl(int version) {
  return Host() + "/gravenmire/prod/gravenmire-spec-" + std::to_string(version) + ".json";
}
std::string NetworkManager::GetAssetBundleUrl() { return Host() + "/assetbundle/prod/gravenmire/"; }

// Login and lobby

void NetworkManager::Post(const std::string& api, const JsonValue& request, bool withToken,
                          RESTfulApi::Callback callback) {
  // Naming the type RESTfulApi::Token lets the conditional pair it with nullopt; a bare string
  // there wouldn't compile.
  StartRoutine(RESTfulApi::Post(GetApiURL(api), withToken ? RESTfulApi::Token(token) : std::nullopt,
                                request.Write(), std::move(callback)));
}

// Can be asked before login, hence uid 0 and no token.
void NetworkManager::CheckVersion(Result<VersionInfo> onResult) {
  Post("version", Request(0), false, AnyPayload(std::move(onResult)));
}
void NetworkManager::RefreshTime(Answer onResult) {
  Post("users/refresh", Request(uid), true, YesOrNo(std::move(onResult), false));
}
void NetworkManager::GetConfig(Result<ServerConfig> onResult) {
  Post("config", Request(0), false, AnyPayload(std::move(onResult)));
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
       AnyPayload<AuthLoginInfo>([this, onResult](NetworkState state, auto info) {
         // A failed login leaves the earlier account and token as they were. Both are stored
         // before `onResult` runs, so it can call SelectServer right away.
         if (info) {
           baseUid = info->uid;
           token = info->token;  // proves to the server selection whose account it is
         }
         if (onResult) onResult(state, info);
       }));
}

// Needs the token from AuthLogin. The account is passed in because `uid` isn't that of the chosen
// server until this reply is in; from then on the requests built with `uid` speak for the player.
void NetworkManager::SelectServer(int account, int number, Result<AuthLoginInfo> onResult) {
  Post("auth/server", Request(account).Set("server", number), true,
       AnyPayload<AuthLoginInfo>([this, number, onResult](NetworkState state, auto info) {
         if (info) {
           token = info->token;
           uid = info->uid;
           server = number;
         }
         if (onResult) onResult(state, info);
       }));
}

// Loads the player's data, and asks again when a category can't be read, naming it so that the
// server can send an earlier copy. A category is asked for once: if it fails again, the result is
// ERROR with an info marked `isDamaged`. Other failures give ERROR with null, so callers have to
// look at the info even on ERROR.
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
           // Cuts the category out of the path: "data.UserData.runes[3].id" gives "runes". The
           // `min` covers a path that ends with the category, where find_first_of returns npos and
           // resize would throw.
           std::string category = error.path.substr(kCategories.size());
           category.resize(std::min(category.size(), category.find_first_of(".[")));
           if (!std::count(unreadable.begin(), unreadable.end(), category)) {
             unreadable.push_back(std::move(category));
             return LobbyInfo(onResult);
           }
         }
         // The list is static and outlives this call, so it's emptied before any final answer;
         // otherwise the next lobby request would still ask for old copies.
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
  // The body is compared as text. While saves are waiting, a match is the one at the back, since
  // `lastSave` is set along with each push.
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
  // With others ahead, the callback in SendNextSave gets to this one; sending here as well would
  // put two on their way.
  if (saves.size() == 1) SendNextSave();
}

void NetworkManager::SendNextSave() {
  // The number lets the server drop a request that a later one has overtaken. It isn't part of
  // what is compared.
  std::string body = saves.front().body;
  // Goes in just before the closing brace: {"uid":5} becomes {"uid":5,"seq":1}. The comma relies
  // on the object having a field already. `body` is a copy, so the queued text stays without the
  // number.
  body.insert(body.size() - 1, ",\"seq\":" + std::to_string(++saveNumber));
  StartRoutine(RESTfulApi::Post(GetApiURL("users/data/save"), token, std::move(body),
                                [this](bool sent, const std::string& text) {
                                  const auto reply = sent ? Read<ResponseBase>(text) : nullptr;
                                  // Taken out before anything else runs, so that the front is
                                  // again the next save to send.
                                  const PendingSave done = std::move(saves.front());
                                  saves.pop_front();
                                  int code = reply ? reply->code : 0;
                                  // On failure the text may hold a number: "503" gives 503, and
                                  // text that doesn't start with digits leaves 0.
                                  if (!sent)
                                    std::from_chars(text.data(), text.data() + text.size(), code);
                                  // What wasn't saved must be sent again when it comes again.
                                  if (code != 200 && lastSave == done.body) lastSave.clear();
                                  // Has to come before the callbacks. If one of them saved into an
                                  // empty queue, SaveDataAll would send at once, and a
                                  // SendNextSave after it would send the same save twice. NORMAL
                                  // below just means a readable reply, so callers still check the
                                  // code.
                                  if (!saves.empty()) SendNextSave();
                                  for (const Saved& callback : done.callbacks) {
                                    if (callback)
                                      callback(reply ? NetworkState::NORMAL : NetworkState::ERROR,
                                               code);
                                  }
                                }));
}

// Reads the receipt out of the reply, then lets `onClaim` run the callback. A failed request takes
// the same way with receipt 0, so the caller still hears of it.
void NetworkManager::PostClaim(const std::string& api, const JsonValue& request,
                               std::function<void(bool, const std::string&)> callback) {
  Post(api, request, true, [callback = std::move(callback)](bool sent, const std::string& text) {
    Claimed claimed;
    if (!sent || FromJson(text, claimed)) claimed.receipt = 0;
    // The inner function holds references to this call's `sent` and `text`, so `onClaim` has to
    // run it before returning and mustn't keep it.
    onClaim(claimed.receipt, [&] { callback(sent, text); });
  });
}
