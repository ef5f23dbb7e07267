/*
 * Posts events as JSON to the game server's host. The named reports all go through Report, which
 * adds the token and user that Initialize stored, so Initialize has to come first. Nothing here
 * keeps or repeats an event that couldn't be sent.
 */
#include "integrations/VeskEvent.h"

#include "engine/app/App.h"
#include "engine/engine.h"
#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/storage/Hash.h"
#include "network/Device.h"
#include "network/NetworkManager.h"

namespace {

// Shared by all reports. An empty token means that Initialize hasn't run, and Report then only
// logs an error.
std::string token, uid;

}  // namespace

// Both values are set before the first report, which already reads them. A second call replaces
// them and reports the engagement again.
void VeskEvent::Initialize(const std::string& appKey, const std::string& customUserId) {
  token = appKey;
  uid = customUserId;
  Report("user_engagement", "");
}

void VeskEvent::Report(const std::string& eventName, JsonValue eventParams) {
  if (token.empty()) return LogError("the event service isn't initialized");
  // A driven game is nobody's progress.
  const std::string url = NetworkManager::host + "/index.php";
  if (App::Simulated() || !Http::IsReachable(url)) return;
  // The device id goes out only as a SHA-256 digest, taken with a fixed prefix.
  const JsonValue request = JsonValue::Object()
                                .Set("token", token)
                                .Set("device_id", Sha256("maker" + DeviceId()))
                                .Set("custom_user_id", uid)
                                .Set("event_name", eventName)
                                .Set("event_params", std::move(eventParams));
  Http::Post(url, request.Write(), [](const HttpReply&) {}, {{"Content-Type", "application/json"}});
}

void VeskEvent::ReportProgress(int step) {
  Report("progress", JsonValue::Object().Set("step", step));
}
void VeskEvent::ReportAdImpression(const std::string& type) {
  Report("ad_impression", JsonValue::Object().Set("type", type));
}
void VeskEvent::ReportInAppPurchase(const std::string& order_id, const std::string& product_id,
                                    const std::string& currency_code,
                                    const std::string& currency_price, const std::string& receipt) {
  Report("inapp_purchase", JsonValue::Object()
                               .Set("order_id", order_id)
                               .Set("product_id", product_id)
                               .Set("currency_code", currency_code)
                               .Set("currency_price", currency_price)
                               .Set("receipt", receipt));
}
// Here event_params is a plain text, where the other events with parameters send an object.
void VeskEvent::LogAction(const std::string& actionName, const std::string& actionParam) {
  Report(actionName, actionParam);
}
