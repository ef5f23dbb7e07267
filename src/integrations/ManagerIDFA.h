#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "foundation/ui/UEPopup.h"

// The question whether the player may be followed across programs. This platform has none, and
// nothing follows him: it counts as answered at once. As a dialog it leads to the system's
// settings.
class ManagerIDFA : public UEPopup {
 public:
  struct ResIDFA {
    int id = 0;
    std::string app_name;
    int status = 0;  // not 0: the question is wanted
    FIELDS(ResIDFA, id, app_name, status)
  };
  struct Localized {
    std::string IndexName, US, KR, CN_T, CN_S, JP, DE;
    FIELDS(Localized, IndexName, US, KR, CN_T, CN_S, JP, DE)
  };

  static void ShowIDFA(std::function<void(bool)> callback);
  static void SendCallBack(bool result);
  static void ShowPopup();
  static bool IsIos14() { return isIos14; }
  static bool CheckVersionIOS14() { return false; }
  static void ReqCheckGameServer();
  static void ImportLocalizedJson();
  static std::string GetIdfaLocalText(const std::string& key);  // the key when there is no text

  void Awake() override;
  void MoveSetting();
  void ClosePopup() { Hide(); }

  Ref<Text> txtTitle, txtDesc, txtGoSetting, txtCancel;

 private:
  static inline bool isIos14 = false;
  static inline std::optional<ResIDFA> resIdfa;
  static inline std::function<void(bool)> OnCallBackResult;
  static inline std::map<std::string, Localized> localizedDic;
};

// Whether the question is switched on for a version of that game.
struct AppTrackingTransparencyServerRequest {
  static void Send(const std::string& id, const std::string& applicationVersion,
                   std::function<void(bool)> callback);
};
