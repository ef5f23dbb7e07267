#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class ServerEventUI;
class UETabButton;
struct ProfileInfo;
struct ServerMetaData;
struct UidInfo;

// One server, with the account's hero on it.
class SelectServerPopItem : public Component {
 public:
  static inline Ref<SelectServerPopItem> SelectedItem;

  void SetData(const ServerMetaData& row, const std::vector<std::shared_ptr<UidInfo>>& uids);
  void SetSelectCheck(bool selected);
  void OnSelectServer();

  bool IsMyServer() const { return myInfo != nullptr; }
  bool IsRecommand() const;
  bool IsNew() const;
  bool IsOpenServer() const;
  int Index() const;

  const ServerMetaData* data = nullptr;
  std::shared_ptr<ProfileInfo> myInfo;
  Ref<Text> nameText, lvText, serverText;
  Ref<GameObject> lvObject, newObj, lowObject, mediumLowObject, highObject, selectObj;
  Ref<ServerEventUI> serverEventUI;
};

// After the login: which server to play on. Each keeps a hero of its own.
class SelectServerPop : public UEPopup {
 public:
  using Players = std::vector<std::shared_ptr<UidInfo>>;
  static SelectServerPop* Instance() { return instance.get(); }

  // `onCompleted` comes once: true when a server was entered, false when the dialog went away.
  static SelectServerPop* ShowPop(Players uids, std::function<void(int)> onChangeSelect,
                                  std::function<void(bool)> onCompleted);

  void OnClicTab(int tab);
  void OnSelectServer(int server);
  void OnClickEnter();
  void OnClickClose() override;
  void OnCompleteHide() override;

  Ref<UETabButton> myTabButton, recommandTabButton, allTabButton;
  Ref<GameObject> emptyTextObj, enterBtnObj, serverListRoot;
  Ref<Text> selectedServerName;
  Ref<ScrollRect> serverListScroll;
  Prefab serverPrefab;

 private:
  using UEPopup::Show;
  void Open();
  void Init();

  Players uids;
  std::function<void(int)> onChangeSelect;
  std::function<void(bool)> onCompleted;
  int selectedTab = 0, selectedServer = -1;
  std::vector<Ref<SelectServerPopItem>> serverItems;
  static inline Ref<SelectServerPop> instance;
};
