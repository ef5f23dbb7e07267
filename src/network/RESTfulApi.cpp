/*
 * Runs one HTTP request as a routine and hands its outcome to one callback. The four verbs only
 * fill in a request; Exchange adds timeout and headers, sends it, waits until the reply is there
 * and then calls back.
 */
#include "network/RESTfulApi.h"

#include "engine/engine.h"
#include "engine/net/Http.h"

namespace {

Routine Exchange(HttpRequest request, RESTfulApi::Token token, RESTfulApi::Callback callback) {
  // Ends before anything is sent. The empty text tells this case from a failed exchange, which
  // passes its status number.
  if (!Http::IsReachable(request.url)) {
    callback(false, "");
    co_return;
  }
  const std::string method = request.method;
  // Get sets no method itself, so its 300 seconds depend on "GET" being the default of
  // HttpRequest. The other verbs wait 15.
  request.timeoutSeconds = method == "GET" ? 300 : 15;  // whole tables come by GET
  request.headers.emplace_back("Content-Type", "application/json");
  if (token) request.headers.emplace_back("Authorization", "Bearer " + *token);
  // Copied, like the method above, because the request is moved away below and the error log still
  // needs both.
  const std::string url = request.url;
  // The exchange may outlive this routine: a save that is on its way still arrives.
  auto reply = std::make_shared<std::optional<HttpReply>>();
  // The lambda owns a share of the slot, so a reply that comes after this routine is gone still
  // writes to live memory.
  Http::Send(std::move(request), [reply](const HttpReply& r) { *reply = r; });
  const auto answered = [reply] { return reply->has_value(); };
  co_await WaitUntil(answered);

  const HttpReply& r = **reply;
  if (r.Ok()) {
    callback(true, r.body);
  } else {
    const std::string status = std::to_string(r.status);
    if (method == "GET")
      LogError("Error url : " + url + " error : " + r.error + " code : " + status);
    else
      LogError("Error: " + r.error + " " + status + (method == "POST" ? " " + url : ""));
    callback(false, std::to_string(r.status));
  }
}

}  // namespace

Routine RESTfulApi::Get(std::string url, Token token, Callback callback) {
  return Exchange({.url = std::move(url)}, std::move(token), std::move(callback));
}
Routine RESTfulApi::Post(std::string url, Token token, std::string json, Callback callback) {
  return Exchange({.method = "POST", .url = std::move(url), .body = std::move(json)},
                  std::move(token), std::move(callback));
}
Routine RESTfulApi::Put(std::string url, Token token, std::string json, Callback callback) {
  return Exchange({.method = "PUT", .url = std::move(url), .body = std::move(json)},
                  std::move(token), std::move(callback));
}
Routine RESTfulApi::Delete(std::string url, Token token, std::string json, Callback callback) {
  return Exchange({.method = "DELETE", .url = std::move(url), .body = std::move(json)},
                  std::move(token), std::move(callback));
}
