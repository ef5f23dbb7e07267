#include "rules/LogToJandi.h"

#include <cstdlib>

#include "data/spec/LanguageManager.h"
#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "foundation/text/StringUtil.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

void LogToJandi::SendMessage(const std::string& msg) {
  auto* data = DataManager::Instance();
  if (!data || !data->GetUserData()) return;
  const auto& user = *data->GetUserData();
  if (auto* network = NetworkManager::Instance()) network->Report(msg);
  Post("JANDI_URL", StringUtil::Format("[{0}]{1}({2}){3}", user.uid, std::string(user.nickName),
                                       data->Purchases().size(), msg));
}

void LogToJandi::SendVIPMessage(const std::string& msg) {
  auto* data = DataManager::Instance();
  auto* network = NetworkManager::Instance();
  if (!data || !data->GetUserData() || !network) return;
  const auto& user = *data->GetUserData();
  Post("JANDI_URL_VIP",
       StringUtil::Format("[{0}/{1}/{2}/{3}/{4}] {5}", network->BaseUID(), user.uid,
                          network->Server(), EnumName(LanguageManager::CurrentLanguage()),
                          std::string(user.nickName), msg));
}

void LogToJandi::Post(const char* variable, const std::string& body) {
  // The address holds a secret: it comes from outside and never goes to the log.
  const char* address = std::getenv(variable);
  const std::string url = address ? address : "";
  std::string json =
      JsonValue::Object(
          {{"body", body}, {"connectColor", "#55b4d7"}, {"connectInfo", JsonValue::Array()}})
          .Write();
  if (url.empty() || json == lastSend || !Http::IsReachable(url)) return;
  lastSend = json;
  Http::Post(
      url, json, [](const HttpReply&) {},
      {{"Content-Type", "application/json"}, {"Accept", "application/vnd.tosslab.jandi-v2+json"}});
}
