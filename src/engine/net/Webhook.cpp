#include "engine/net/Webhook.h"

#include <cstdlib>

#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"

namespace engine {

void PostNote(const char* variable, const std::string& text) {
  static std::string last;
  // The address holds a secret: it comes from outside and never goes to the log.
  const char* address = std::getenv(variable);
  const std::string url = address ? address : "";
  std::string json =
      JsonValue::Object(
          {{"body", text}, {"connectColor", "#55b4d7"}, {"connectInfo", JsonValue::Array()}})
          .Write();
  if (url.empty() || json == last || !Http::IsReachable(url)) return;
  last = json;
  Http::Post(
      url, json, [](const HttpReply&) {},
      {{"Content-Type", "application/json"}, {"Accept", "application/vnd.tosslab.jandi-v2+json"}});
}

}  // namespace engine
