// The requests on mail, promotions, chat and purchases.
#include <cstdlib>

#include "data/spec/LanguageManager.h"
#include "network/Replies.h"
#include "network/records/ChatRecords.h"
#include "network/records/FriendRecords.h"
#include "network/records/LoginRecords.h"
#include "network/records/MailRecords.h"

namespace {

// Asked anew for each request, so mail follows a change of language at once. What is sent as the
// country is the name of the language.
std::string Country() { return std::string(EnumName(LanguageManager::CurrentLanguage())); }

// On the maker's service, or on the game server while none is named.
std::string PromotionUrl(const std::string& api) {
  // The two parts are joined as they are, so the variable has to end with a slash of its own;
  // GetApiURL takes care of that for the game server. It is read on each call.
  const char* service = std::getenv("PROMOTION_URL");
  return service ? service + api : NetworkManager::GetApiURL(api);
}

}  // namespace

void NetworkManager::GetPostBox(Result<PostBoxInfo> onResult) {
  Post("postbox/list", Request(uid).Set("country", Country()), true, Payload(std::move(onResult)));
}
// The reply pays out, hence PostClaim: what `onResult` hands to the player is saved together with
// the receipt of this reply.
void NetworkManager::GetPostBoxReward(int id, Result<PostBoxReward> onResult) {
  PostClaim("postbox/reward", Request(uid).Set("post_id", id), Payload(std::move(onResult)));
}
// One reply covers all the listed mails, so there is one receipt for the whole lot, and `onResult`
// runs once.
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
// Calls RESTfulApi directly because Post would put the game server's address in front. The request
// has to be written to text by hand for the same reason.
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
// Redeeming goes to the game server even while PROMOTION_URL sends the two requests above
// elsewhere.
void NetworkManager::UseCrossPromotionCode(const std::string& code, Answer onResult) {
  Post("promotion", Request(uid).Set("code", code), true, YesOrNo(std::move(onResult), true));
}
// The callback is empty, so a report that didn't arrive goes unnoticed by the caller.
void NetworkManager::Report(const std::string& text) {
  Post("reports", Request(uid).Set("text", text), true, [](bool, const std::string&) {});
}
// Inside the class the plain name means this method, so the record type needs the leading `::`.
void NetworkManager::OpenPackLog(std::shared_ptr<::OpenPackLog> log) {
  Post("logs/custom", Request(uid).Set("category", "PACK").Set("logs", Record(log)), true,
       [](bool, const std::string&) {});
}
// `url` is used whole and no token goes along. After a failure the text isn't sound, so it is
// swapped for an empty one. `onComplete` is called without a check and has to be set.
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
// Builds one object per channel: {"guild": 12} becomes [{"name":"guild","last":12}]. An empty map
// sends an empty array.
void NetworkManager::PollChat(const std::map<std::string, std::int64_t>& known,
                              Reply<ChatNews> onResult) {
  JsonValue channels = JsonValue::Array();
  for (const auto& [name, last] : known)
    channels.Add(JsonValue::Object().Set("name", name).Set("last", last));
  Post("chat/poll", Request(uid).Set("channels", channels), true, Whole(std::move(onResult)));
}
void NetworkManager::BuyProduct(const std::string& productId, int version, bool byMail,
                                Answer onResult) {
  // A product that still waits for an answer keeps its number. Starting from 0, buying A sends
  // order 1; if that answer is lost, A goes out as 1 again, while B gets 2. The counter moves on
  // just when a number was really taken.
  const auto [order, isNew] = orders.try_emplace(productId, orderNumber + 1);
  if (isNew) ++orderNumber;
  PostClaim("store/buy",
            Request(uid)
                .Set("product_id", productId)
                .Set("version", version)
                .Set("by_mail", int(byMail))
                .Set("order", order->second),
            YesOrNo(
                [this, productId, onResult = std::move(onResult)](NetworkState state, bool bought) {
                  // Any answer with NORMAL settles the order, bought or refused; after another
                  // state the number stays for the next try. Erasing comes before `onResult`, so
                  // buying the same product from there gets a fresh number.
                  if (state == NetworkState::NORMAL) orders.erase(productId);
                  onResult(state, bought);
                },
                true));
}
