/*
 * Decides whether the tracking question is to be put, asks the game's server about it, and fills
 * the dialog that leads to the system's settings. ReqCheckGameServer leaves its reply in resIdfa,
 * which ShowIDFA reads later; a callback that ShowIDFA keeps is answered through SendCallBack. The
 * texts come from a table that is shared by all instances and loaded by the first dialog that
 * finds it empty. The request struct at the end stands apart and shares only the form helper and
 * its time limit.
 */
#include "integrations/ManagerIDFA.h"

#include "data/spec/LanguageManager.h"
#include "engine/json/Json.h"
#include "engine/ui/ui.h"
#include "network/NetworkManager.h"
#include "rules/GameManager.h"
#include "sdk/AssetManager.h"
#include "sdk/ServerNetwork.h"

namespace {

constexpr double kTimeOut = 10;
using Form = Orvelle::CrossPromotion::ServerNetwork;

struct LocalizedList {
  std::vector<ManagerIDFA::Localized> localizedTemp;
  FIELDS(LocalizedList, localizedTemp)
};

}  // namespace

void ManagerIDFA::ShowIDFA(std::function<void(bool)> callback) {
  // The callback is kept only if all three conditions hold; otherwise it gets true at once, so
  // whoever waits for the question can go on. A missing reply from the server counts as no
  // question.
  if (isIos14 && resIdfa && resIdfa->status != 0)
    OnCallBackResult = std::move(callback);
  else if (callback)
    callback(true);
}

void ManagerIDFA::SendCallBack(bool result) {
  if (OnCallBackResult) OnCallBackResult(result);
}

void ManagerIDFA::ShowPopup() {
  if (auto* pop = GetInstantiateComponent<ManagerIDFA>()) pop->Show();
}

void ManagerIDFA::ReqCheckGameServer() {
  // Dropped before asking, so that a failed request leaves no reply instead of an outdated one.
  resIdfa.reset();
  const auto read = [](const std::string& body) {
    ResIDFA reply;
    if (!body.empty() && !FromJson(body, reply)) resIdfa = reply;
  };
  // Failures go through the same reader, since an error may still come with a usable body. An
  // empty or unreadable body leaves resIdfa unset.
  Form::PostRequest(NetworkManager::host + "/common/ios_idfa_status",
                    {{"studio_id", "gv"}, {"app_key", "gravenmire"}}, kTimeOut, read,
                    [read](const std::string&, const std::string& body) { read(body); });
}

void ManagerIDFA::ImportLocalizedJson() {
  Orvelle::AssetManagement::ResourcesAssetManager().LoadAsset<LocalizedList>(
      "IDFA_Localized", {}, [](const auto& list) {
        if (!list) return;
        // With two rows of the same name the first one stays, as emplace doesn't overwrite.
        for (const Localized& row : list->localizedTemp) localizedDic.emplace(row.IndexName, row);
      });
}

// Falls back in two steps: a key without a row is returned as it is, and a row whose column for
// the language is empty gives its US text. With Japanese set and JP empty, the player reads the US
// column.
std::string ManagerIDFA::GetIdfaLocalText(const std::string& key) {
  const auto found = localizedDic.find(key);
  if (found == localizedDic.end()) return key;
  const Localized& row = found->second;
  const auto text = [&row]() -> const std::string& {
    switch (LanguageManager::CurrentLanguage()) {
      case Language::KR:
        return row.KR;
      case Language::SC:
        return row.CN_S;
      case Language::TC:
        return row.CN_T;
      case Language::JP:
        return row.JP;
      case Language::DE:
        return row.DE;
      default:
        return row.US;
    }
  }();
  return text.empty() ? row.US : text;
}

void ManagerIDFA::Awake() {
  if (localizedDic.empty()) ImportLocalizedJson();
  LanguageManager::SetText(txtTitle.get(), GetIdfaLocalText("title"));
  LanguageManager::SetText(txtDesc.get(), GetIdfaLocalText("desc"));
  LanguageManager::SetText(txtGoSetting.get(), GetIdfaLocalText("setting"));
  LanguageManager::SetText(txtCancel.get(), GetIdfaLocalText("cancel"));
}

void ManagerIDFA::MoveSetting() { GameManager::OpenPage("app-settings:root=NOTIFICATIONS_ID"); }

void AppTrackingTransparencyServerRequest::Send(const std::string& id,
                                                const std::string& applicationVersion,
                                                std::function<void(bool)> callback) {
  // Both outcomes below answer through this, so a caller may pass an empty callback.
  const auto answer = [callback = std::move(callback)](bool enabled) {
    if (callback) callback(enabled);
  };
  const JsonValue packet =
      JsonValue::Object().Set("game_index", id).Set("game_version", applicationVersion);
  Form::PostRequest(
      NetworkManager::host + "/integration-backend/Api/CommonConfig.php",
      {{"packet_param", packet.Write()}}, kTimeOut,
      [answer](const std::string& body) {
        // Only the number 1 switches it on; with 0 the answer is false.
        answer(JsonValue::Parse(body)["return_data"]["ATT_ENABLE"].Int() == 1);
      },
      [answer](const std::string& error, const std::string&) {
        LogError(error);
        // A failed request is answered as switched off, so the caller isn't left waiting.
        answer(false);
      });
}

UI_CLASS(ManagerIDFA, UEPopup) {
  BIND_FIELDS(txtTitle, txtDesc, txtGoSetting, txtCancel)
  BIND_HANDLERS(MoveSetting, ClosePopup)
}
