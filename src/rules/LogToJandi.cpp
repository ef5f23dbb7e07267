#include "rules/LogToJandi.h"

#include "data/spec/LanguageManager.h"
#include "engine/net/Webhook.h"
#include "foundation/text/StringUtil.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

void LogToJandi::SendMessage(const std::string& msg) {
  auto* data = DataManager::Instance();
  if (!data || !data->GetUserData()) return;
  const auto& user = *data->GetUserData();
  if (auto* network = NetworkManager::Instance()) network->Report(msg);
  PostNote("JANDI_URL", StringUtil::Format("[{0}]{1}({2}){3}", user.uid, std::string(user.nickName),
                                           data->Purchases().size(), msg));
}

void LogToJandi::SendVIPMessage(const std::string& msg) {
  auto* data = DataManager::Instance();
  auto* network = NetworkManager::Instance();
  if (!data || !data->GetUserData() || !network) return;
  const auto& user = *data->GetUserData();
  PostNote("JANDI_URL_VIP",
           StringUtil::Format("[{0}/{1}/{2}/{3}/{4}] {5}", network->BaseUID(), user.uid,
                              network->Server(), EnumName(LanguageManager::CurrentLanguage()),
                              std::string(user.nickName), msg));
}
