/*
 * Lets the player pick a server and logs in there. ShowPop keeps the dialog inactive until the
 * server time is updated, then Open resets the choice and Init fills the rows for the current tab.
 * A tap on a row goes through the static instance to OnSelectServer, which remembers the server
 * and shows the enter button; OnClickEnter sends the request. The onCompleted callback is taken
 * out of its field when called, so later steps can't call it again.
 */
#include "dialogs/account/SelectServerPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/account/ExitPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/EventBadges.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"

namespace {

// OnClicTab stores its number as it comes, so these values have to match what the tab buttons
// pass. The initial 0 is kMine.
enum Tab { kMine, kRecommended, kAll };

// Gives nullptr when nothing fits. The conditions dereference the entries, so the list must hold
// no null ones.
template <class Condition>
std::shared_ptr<UidInfo> Find(const SelectServerPop::Players& uids, Condition condition) {
  const auto found = std::find_if(uids.begin(), uids.end(), condition);
  return found == uids.end() ? nullptr : *found;
}

}  // namespace

// Rows

bool SelectServerPopItem::IsRecommand() const { return data && data->recommend; }
bool SelectServerPopItem::IsNew() const { return data && data->is_new; }
bool SelectServerPopItem::IsOpenServer() const { return data && data->show; }
int SelectServerPopItem::Index() const { return data ? data->index : -1; }

void SelectServerPopItem::SetData(const ServerMetaData& row, const SelectServerPop::Players& uids) {
  // Only the address is kept, so the row has to outlive its use by this item.
  data = &row;
  // An entry without profile_info doesn't count as a hero on this server, so IsMyServer stays
  // false for it.
  const auto mine = Find(
      uids, [&](const auto& entry) { return entry->server == row.index && entry->profile_info; });
  myInfo = mine ? mine->profile_info : nullptr;
  nameText->text = myInfo ? myInfo->nickname : "";
  lvObject->SetActive(myInfo && myInfo->data);
  if (myInfo && myInfo->data) lvText->text = LanguageManager::GetLevelText(myInfo->data->lv);
  lowObject->SetActive(row.traffic == Traffic::LOW);
  mediumLowObject->SetActive(row.traffic == Traffic::MEDIUM);
  highObject->SetActive(row.traffic == Traffic::HIGH);
  newObj->SetActive(row.is_new);
  serverText->text = row.GetName();
  serverEventUI->SetData(row.index);
}

void SelectServerPopItem::SetSelectCheck(bool selected) { selectObj->SetActive(selected); }

void SelectServerPopItem::OnSelectServer() {
  SoundManager::Instance()->PlayButtonClick();
  // A closed server leaves the earlier choice and its check mark as they were.
  if (!data->open) {
    ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    return;
  }
  // SelectedItem is shared by all rows, which is how the old mark is found and removed.
  if (SelectedItem) SelectedItem->SetSelectCheck(false);
  SelectedItem = this;
  SetSelectCheck(true);
  if (auto* pop = SelectServerPop::Instance()) pop->OnSelectServer(data->index);
}

// The dialog

SelectServerPop* SelectServerPop::ShowPop(Players uids, std::function<void(int)> onChangeSelect,
                                          std::function<void(bool)> onCompleted) {
  auto* pop = GetInstantiateComponent<SelectServerPop>();
  if (!pop) {
    // The caller gets its answer even when the dialog can't be created.
    if (onCompleted) onCompleted(false);
    return nullptr;
  }
  instance = pop;
  pop->uids = std::move(uids);
  pop->onChangeSelect = std::move(onChangeSelect);
  pop->onCompleted = std::move(onCompleted);
  // Needed by the searches in the list, which read each entry without a null test.
  std::erase(pop->uids, nullptr);
  pop->object->SetActive(false);  // until the clock is right
  NetworkManager::Instance()->UpdateServerTime(
      Guard(pop, [pop] { Run::After(0.1f, Guard(pop, [pop] { pop->Open(); })); }));
  return pop;
}

void SelectServerPop::Open() {
  object->SetActive(true);
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  // Entries with server 0 don't count: a player who has only those starts on the recommended tab
  // instead of an empty one of their own.
  if (!Find(uids, [](const auto& entry) { return entry->server != 0; })) selectedTab = kRecommended;
  selectedServer = -1;
  enterBtnObj->SetActive(false);
  selectedServerName->object->SetActive(false);
  Init();
  Show(DEFAULT_TWEEN_DURATION, true);
}

void SelectServerPop::Init() {
  myTabButton->SetSelected(selectedTab == kMine);
  recommandTabButton->SetSelected(selectedTab == kRecommended);
  allTabButton->SetSelected(selectedTab == kAll);

  const auto& servers = SpecDataManager::Instance()->Servers();
  // Rows are created once and refilled on each change of tab; item i belongs to servers[i]
  // whatever order is shown.
  while (serverItems.size() < servers.size())
    serverItems.push_back(
        serverPrefab.Instantiate(serverListRoot.get())->Get<SelectServerPopItem>());
  std::vector<SelectServerPopItem*> shown;
  for (size_t i = 0; i < servers.size(); ++i) {
    auto* item = serverItems[i].get();
    item->SetData(servers[i], uids);
    item->object->name = "server" + std::to_string(servers[i].index);
    const bool visible = selectedTab == kMine          ? item->IsMyServer()
                         : selectedTab == kRecommended ? item->IsRecommand() || item->IsNew()
                                                       : item->IsOpenServer();
    item->object->SetActive(visible);
    if (visible) shown.push_back(item);
  }
  emptyTextObj->SetActive(shown.empty());
  // The newest are recommended first.
  std::stable_sort(shown.begin(), shown.end(), [&](auto* a, auto* b) {
    return selectedTab == kRecommended ? a->Index() > b->Index() : a->Index() < b->Index();
  });
  // Moving each visible row to the end in sorted order leaves them in that order: servers 1, 3 and
  // 2 become 3, 2, 1 on the recommended tab and 1, 2, 3 on the others.
  for (auto* item : shown) item->object->MakeLast();
  // Delayed a little, so the list is scrolled after its rows have been switched and reordered.
  Run::After(0.05f, Guard(this, [this] { serverListScroll->SetVerticalNormalizedPosition(1); }));
}

void SelectServerPop::OnClicTab(int tab) {
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_tap);
  selectedTab = tab;
  Init();
}

void SelectServerPop::OnSelectServer(int server) {
  selectedServer = server;
  // -1 stands for no server and hides the button again.
  enterBtnObj->SetActive(server != -1);
  const auto& servers = SpecDataManager::Instance()->Servers();
  const auto row = std::find_if(servers.begin(), servers.end(),
                                [&](const auto& entry) { return entry.index == server; });
  selectedServerName->object->SetActive(row != servers.end());
  if (row != servers.end()) selectedServerName->text = row->GetName();
  if (onChangeSelect) onChangeSelect(server);
}

void SelectServerPop::OnClickEnter() {
  SoundManager::Instance()->PlayButtonClick();
  if (selectedServer == -1) return;
  auto* network = NetworkManager::Instance();
  const auto mine = Find(uids, [&](const auto& entry) { return entry->server == selectedServer; });
  // A server the player already has an entry for is entered with that entry's uid, another one
  // with the base uid.
  const int account = mine ? mine->uid : network->BaseUID();
  LoadingPop::ShowPop(false);
  network->SelectServer(
      account, selectedServer,
      Guard(this, [this](NetworkState, std::shared_ptr<AuthLoginInfo> info) {
        LoadingPop::HidePop();
        if (!info) {  // nothing is lost: the player may press again, or take another one
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          return;
        }
        AppEventManager::Instance()->LogEnterGame(selectedServer, std::to_string(info->uid));
        // The field is emptied before the call, so OnCompleteHide finds nothing and doesn't report
        // false after this true.
        if (auto done = std::exchange(onCompleted, {})) done(true);
        Hide(DEFAULT_TWEEN_DURATION, true);
      }));
}

// Closing doesn't hide this dialog but asks whether to leave the game.
void SelectServerPop::OnClickClose() { ExitPop::ShowPopup(); }

void SelectServerPop::OnCompleteHide() {
  // Still filled only if no server was entered, so the caller learns that the dialog went away.
  if (auto done = std::exchange(onCompleted, {})) done(false);
  UEPopup::OnCompleteHide();
}

UI_CLASS(SelectServerPopItem, Component) {
  BIND_FIELDS(nameText, lvText, serverText, lvObject, newObj, lowObject, mediumLowObject,
              highObject, selectObj, serverEventUI)
  BIND_HANDLERS(OnSelectServer)
}

UI_CLASS(SelectServerPop, UEPopup) {
  BIND_FIELDS(myTabButton, recommandTabButton, allTabButton, emptyTextObj, enterBtnObj,
              serverListRoot, selectedServerName, serverListScroll, serverPrefab)
  BIND_HANDLERS(OnClicTab, OnClickEnter)
}
