/*
 * Turns named values into GET, PUT and POST requests. Each method writes the parameters in its own
 * form, logs the request and hands it to Send, which reports the outcome through one of two
 * callbacks; either may be empty.
 */
#include "sdk/ServerNetwork.h"

#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "sdk/CrossPromotionConfig.h"

namespace Orvelle::CrossPromotion {
namespace {

using namespace engine;

// The pairs a=1 and b=2 give "a=1&b=2", and no pairs give an empty text. Values are escaped but
// keys go in as they are, so a key must already be fit for a URL.
std::string Form(const ServerNetwork::Parameters& parameters) {
  std::string text;
  for (const auto& [key, value] : parameters)
    text += (text.empty() ? "" : "&") + key + "=" + Http::UrlEncode(value);
  return text;
}

void Send(HttpRequest request, ServerNetwork::Success success, ServerNetwork::Failure error) {
  Http::Send(std::move(request), [success, error](const HttpReply& reply) {
    if (reply.Ok()) {
      if (success) success(reply.body);
    } else if (error) {
      // A failure without an error text is named by its status, so a 404 arrives as "404".
      error(reply.error.empty() ? std::to_string(reply.status) : reply.error, reply.body);
    }
  });
}

}  // namespace

void ServerNetwork::GetRequest(std::string url, const Parameters& parameters, double timeOut,
                               Success success, Failure error) {
  // No parameters, no bare "?" at the end. The URL must not have a query of its own yet.
  if (!parameters.empty()) url += "?" + Form(parameters);
  DebugInfo("[OrvelleCrossPromotion.GetRequest] Get URl: " + url);
  Send({.url = url, .timeoutSeconds = timeOut}, std::move(success), std::move(error));
}

void ServerNetwork::PutRequest(const std::string& url, const Parameters& parameters, double timeOut,
                               Success success, Failure error) {
  JsonValue body = JsonValue::Object();
  // Values are texts, so a number such as 5 goes out as the JSON string "5".
  for (const auto& [key, value] : parameters) body.Set(key, value);
  DebugInfo("[OrvelleCrossPromotion.PutRequest] Put URl: " + url + " / Data: " + body.Write());
  Send({.method = "PUT",
        .url = url,
        .headers = {{"Content-Type", "application/json"}},
        .body = body.Write(),
        .timeoutSeconds = timeOut},
       std::move(success), std::move(error));
}

void ServerNetwork::PostRequest(const std::string& url, const Parameters& parameters,
                                double timeOut, Success success, Failure error) {
  const std::string body = Form(parameters);
  DebugInfo("[OrvelleCrossPromotion.PostRequest] Post URl: " + url + " / Data: " + body);
  Send({.method = "POST",
        .url = url,
        .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
        .body = body,
        .timeoutSeconds = timeOut},
       std::move(success), std::move(error));
}

}  // namespace Orvelle::CrossPromotion
