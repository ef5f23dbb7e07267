/*
 * Runs a popup that shows friends, friend requests and found players, and sends what the player
 * does with them to the server. friendsInfoData holds the last fetched record; two refresh methods
 * replace it and redraw, and rows call back into them through onChanged once a change has gone
 * through. Friends are drawn straight from that record, the other lists from the copy in shown.
 * Switching a list starts with ButtonSetting, which empties the container and picks the visible
 * parts. Answers come later, so they must allow for a closed popup or a cell that shows someone
 * else.
 */
#include "dialogs/social/FriendsPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/social/UserInfoPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/ButtonUI.h"
#include "hud/Shown.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"

namespace {

// kTooManyGifts and kMyself are reply codes. The first closes a friend's gift although the request
// failed, the second picks the toast about searching for oneself.
constexpr int kOnlineSeconds = 10, kTooManyGifts = 80009, kMyself = 80007;
constexpr size_t kMostFound = 10, kShortestName = 2;
constexpr float kLeastList = 340;  // room to say why it is empty

NetworkManager& Network() { return *NetworkManager::Instance(); }
template <class... Args>
std::string Said(LanguageID id, const Args&... args) {
  return StringUtil::Format(LanguageManager::GetText(id), args...);
}
// Compared with a record's date_key: a gift count kept under another key belongs to another day
// and no longer holds.
int Today() { return Data().UserTimeData()->latLogin; }

// Friends stay on the server on which they were made.
bool IsElsewhere(const std::shared_ptr<MyFriendInfo>& person) {
  // A server below 1 counts as here, so a friend without one is kept. For a player on server 3, a
  // friend on 5 is elsewhere, while one on 3 or 0 is not.
  return person->server >= 1 && person->server != Network().Server();
}

// Called once for each gift that went through, by the single gift and by the gift to all, so both
// count alike for the quest.
void CountGift() {
  QuestManager::ReportQuest(QuestID::SEND_GIFT, 1, true, true);
  AppEventManager::Instance()->LogCommonEvent(CommonEvent::SEND_GIFT);
}

}  // namespace

void FriendsPopItem::SetData(const std::shared_ptr<FriendInfoBase>& person, FriendItemType type,
                             std::function<void()> onChanged) {
  playerUid = person->uid;
  playerName = person->nickname;
  player = person;
  // Cells are used again for other people, so an earlier friend must not linger here. The overload
  // for friends sets it after this call; for anyone else OnClickGift finds null and does nothing.
  info = nullptr;
  onRefresh = std::move(onChanged);
  lvText->text = LanguageManager::GetLevelText(person->level);
  nameText->text = playerName;
  // Both times are in seconds. A person updated 10 seconds ago still reads as online, one updated
  // 11 seconds ago gets the last connection text.
  const auto ago = NetworkManager::ServerNowSeconds() - person->updated;
  LanguageManager::SetText(descText.get(), ago <= kOnlineSeconds
                                               ? LanguageManager::GetText(LanguageID::COMMON_ONLINE)
                                               : Said(LanguageID::MSG_LAST_CONNECT_TIME,
                                                      LanguageManager::GetLeftTimeString(ago)));
  SetShown(friendsBtn, type == FriendItemType::CURRENT);
  SetShown(recommendObj, type == FriendItemType::RECOMMEND);
  SetShown(requestObj, type == FriendItemType::REQUEST);
  SetShown(requestRejectObj, type == FriendItemType::REQUEST_REJECT);
  // Exactly one of these two shows: the live button until the person is asked, the dimmed one from
  // then on.
  SetShown(requestBtn, !person->isAsked);
  SetShown(requestDimmedBtn, person->isAsked);
}

void FriendsPopItem::SetData(const std::shared_ptr<MyFriendInfo>& person, bool isDelete,
                             std::function<void()> onChanged) {
  // This has to run first, because it clears info and sets the general parts of the row.
  SetData(std::static_pointer_cast<FriendInfoBase>(person), FriendItemType::CURRENT,
          std::move(onChanged));
  info = person;
  // A gift is open while gift_send is 1 and today's count is below the limit. A count at the limit
  // from another day doesn't block it, since date_key differs; the same count from today does.
  const bool canGive = person->gift_send == 1 && (person->date_key != Today() ||
                                                  person->send_count < NumberConst::GET_GIFT_MAX);
  // Exactly one of the three shows: the delete button in delete mode, otherwise either the gift
  // button or the sent state.
  SetShown(friendsDeleteBtn, isDelete);
  SetShown(friendsGiftBtn, !isDelete && canGive);
  SetShown(friendsSendedState, !isDelete && !canGive);
}

// Builds the callback for a request of this row. It toasts the success text, the server's error by
// its code, or a general text if no reply came, and then calls onDone in each case, so onDone must
// not be empty. The name is copied, so the toast names the right person even if the cell shows
// another by then.
FriendsPopItem::Answer FriendsPopItem::Answered(LanguageID success,
                                                std::function<void(bool)> onDone) {
  return [name = playerName, success, onDone = std::move(onDone)](NetworkState state,
                                                                  const auto& reply) {
    LoadingPop::HidePop();
    const bool isDone = state == NetworkState::NORMAL;
    if (isDone)
      ToastPop::ShowPop(Said(success, name));
    else if (reply)
      Data().ToastFriendsErrorMsg(reply->code, name);
    else
      ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    onDone(isDone);
  };
}

// Takes a copy of onRefresh and not the row itself, because the cell may be filled anew before the
// answer. Only a success reloads; after a failure the list stands as it was.
FriendsPopItem::Answer FriendsPopItem::Changing(LanguageID success) {
  return Answered(success, [refresh = onRefresh](bool isDone) {
    if (isDone && refresh) refresh();
  });
}

void FriendsPopItem::OnClickRequestFriend() {
  PlayClick();
  SetShown(requestBtn, false);  // one request each
  SetShown(requestDimmedBtn, true);
  // Kept on the shared record and not just in the buttons, so the dimmed state is still there when
  // the cell is filled with this person again.
  player->isAsked = true;
  Network().InviteFriend(playerUid,
                         Answered(LanguageID::MSG_SEND_FRIEND_REQUEST,
                                  [item = Ref<FriendsPopItem>(this), asked = player](bool isDone) {
                                    // The record is corrected even if the row is gone. A failure
                                    // sets it back to false, so the person can be asked again.
                                    asked->isAsked = isDone;
                                    if (!item || item->player != asked)
                                      return;  // the cell shows another by now
                                    SetShown(item->requestBtn, !isDone);
                                    SetShown(item->requestDimmedBtn, isDone);
                                  }));
}
void FriendsPopItem::OnClickAccept() {
  PlayClick();
  // Nothing changes in the row yet; it stays until a success reloads the lists through onRefresh.
  Network().AcceptFriend(playerUid, Changing(LanguageID::MSG_ACCEPT_FRIEND_REQUEST));
}
void FriendsPopItem::OnClickRefuse() {
  PlayClick();
  Network().RefuseFriend(playerUid, Changing(LanguageID::MSG_REJECT_FRIEND_REQUEST));
}
void FriendsPopItem::OnClickRequestCancel() {
  PlayClick();
  Network().SendFriendsCancel(playerUid, Changing(LanguageID::MSG_CANCEL_REQUESTED_FRIEND));
}

void FriendsPopItem::OnClickGift() {
  if (!info) return;
  PlayClick();
  // Hidden before the request goes out, so a second tap can't send the same gift again. The answer
  // decides what shows next.
  SetShown(friendsGiftBtn, false);
  const auto told = Answered(LanguageID::MSG_SEND_GIFT,
                             [item = Ref<FriendsPopItem>(this), person = info](bool isDone) {
                               if (isDone) CountGift();
                               if (!item || item->info != person) return;
                               // gift_send is settled by now: 0 shows the sent state, while a 1
                               // left by a failure brings the button back for another try.
                               SetShown(item->friendsGiftBtn, person->gift_send == 1);
                               SetShown(item->friendsSendedState, person->gift_send != 1);
                             });
  // The record is changed before told runs, because told reads gift_send to choose between button
  // and sent state. A refusal with kTooManyGifts closes the gift like a success, but is still told
  // as a failure and not counted for the quest.
  Network().SendFriendsGift(
      playerUid, [told, person = info](NetworkState state, const auto& reply) {
        if (state == NetworkState::NORMAL || (reply && reply->code == kTooManyGifts))
          person->gift_send = 0;
        told(state, reply);
      });
}

void FriendsPopItem::OnClickRemove() {
  PlayClick();
  const int limit = Data().GetIntGameConfig(ConfigType::rm_cnt_firend_daily, 10);
  // Tested before the question is asked. With a limit of 10, a count of 9 still leads to the
  // question and a count of 10 ends here.
  if (Data().UserTimeData()->dailyRmFirendCnt >= limit) {
    MessagePop::ShowPop(Said(LanguageID::MSG_LIMIT_REMOVE_FRIEND_COUNT, limit),
                        LanguageManager::GetText(LanguageID::COMMON_CONFIRM), {});
    return;
  }
  MessagePop::Ask(Said(LanguageID::MSG_ASK_REMOVE_FRIEND, playerName),
                  Guard(this, [this] { Remove(); }));
}

void FriendsPopItem::Remove() {
  Network().RemoveFriends(
      playerUid, Answered(LanguageID::MSG_REMOVED_FRIEND, [refresh = onRefresh](bool isDone) {
        if (!isDone) return;
        // Counted only after the server has confirmed, so a failed removal doesn't use up the
        // daily limit. The count is saved before the list is loaded again.
        ++Data().UserTimeData()->dailyRmFirendCnt;
        Data().SaveData(DataType::Time);
        if (refresh) refresh();
      }));
}

void FriendsPopItem::OnClickOpenUserData() {
  PlayClick();
  UserInfoPop::ShowPopOf(playerUid);
}

FriendsPop* FriendsPop::ShowPop() {
  auto* pop = GetInstantiateComponent<FriendsPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Sets up the friends view while it is still empty, so the popup has its right parts during the
  // fetch.
  pop->ButtonSetting(FriendItemType::CURRENT);
  pop->RefreshFriendInfoList();
  return pop;
}

// Fetches the record and shows the friends view. If that fails, the popup closes only when it has
// never had data; otherwise the earlier list stays. Friends from elsewhere are removed first, and
// since that routine draws the list itself at its end, this path returns without drawing.
void FriendsPop::RefreshFriendInfoList() {
  LoadingPop::ShowPop();
  Data().UpdateFriendsList(Guard(this, [this](const std::shared_ptr<FriendInfoData>& info) {
    if (!info) {
      ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
      if (!friendsInfoData) Hide();
      return;
    }
    friendsInfoData = info;
    if (std::any_of(info->friends.begin(), info->friends.end(), IsElsewhere)) {
      StartRoutine(DeleteOtherServerFriends());
      return;
    }
    UpdateCounts();
    UpdateFriendsList(false);
  }));
}

// Reads friendsInfoData without a test, so call it only after a fetch has succeeded.
void FriendsPop::UpdateCounts() {
  const FriendInfoData& info = *friendsInfoData;
  friendCount->text =
      std::to_string(info.friends.size()) + " / " + std::to_string(NumberConst::FRIEND_MAX);
  // The count holds only for its own day: 5 kept from yesterday shows as 0 of the maximum today.
  getGiftCount->text = std::to_string(info.date_key == Today() ? info.send_count : 0) + " / " +
                       std::to_string(NumberConst::GET_GIFT_MAX);
  SetShown(requestRedDot, !info.friends_request.empty());
  if (auto* buttons = ButtonUI::Instance()) buttons->UpdateCompany(info);
}

// Removes friends of other servers one by one, sending the next request only after the last was
// answered. The answer merely ends the wait. Each round takes one such friend out of the list, so
// the search finally finds none and the view is drawn.
Routine FriendsPop::DeleteOtherServerFriends() {
  LoadingPop::ShowPop(false);
  auto& friends = friendsInfoData->friends;
  for (;;) {
    const auto found = std::find_if(friends.begin(), friends.end(), IsElsewhere);
    if (found == friends.end()) break;
    // Shared between the callback and the wait, so the flag still exists if the answer comes after
    // the routine has ended.
    auto answered = std::make_shared<bool>(false);
    Network().RemoveFriends((*found)->uid, [answered](auto, const auto&) { *answered = true; });
    // The iterator is invalid from here on, which is why each round searches from the start.
    friends.erase(found);
    const auto isAnswered = [answered] { return *answered; };
    co_await WaitUntil(isAnswered);
  }
  LoadingPop::HidePop();
  UpdateCounts();
  UpdateFriendsList(false);
}

// Switches to a mode and leaves the list empty, so the caller has to fill it afterwards. The typed
// name is cleared only when the mode changes: going from one search result to the next keeps it in
// the field.
void FriendsPop::ButtonSetting(FriendItemType mode) {
  if (type != mode) nameTxet->text.clear();
  type = mode;
  listContainer->ClearList();
  blankText->text.clear();
  const bool isCurrent = mode == FriendItemType::CURRENT;
  currentObj->SetActive(isCurrent);
  returnBtn->SetActive(!isCurrent);
  RequestTabObj->SetActive(mode == FriendItemType::REQUEST ||
                           mode == FriendItemType::REQUEST_REJECT);
  SearchField->SetActive(mode == FriendItemType::RECOMMEND);
}

// Draws the friends from the record already held, without a fetch. That is why delete mode can
// open at once.
void FriendsPop::UpdateFriendsList(bool isDelete) {
  ButtonSetting(FriendItemType::CURRENT);
  // In delete mode this button replaces the other two. OnClickGiftBtn ends the mode by loading the
  // friends again.
  giftBtn->SetActive(isDelete);
  giftAllBtn->SetActive(!isDelete);
  deleteBtn->SetActive(!isDelete);
  FitBody(*friendsRect, kLeastList);
  if (!friendsInfoData || friendsInfoData->friends.empty())
    return LanguageManager::SetText(blankText.get(), LanguageID::MSG_NO_FRIENDS);
  auto& friends = friendsInfoData->friends;
  // The latest active come first, and equal times keep their order. The record itself is sorted,
  // because the cells look people up in it by index.
  std::stable_sort(friends.begin(), friends.end(),
                   [](const auto& a, const auto& b) { return a->updated > b->updated; });
  // Cells are filled by index from whatever friendsInfoData holds at that moment, so after the
  // record is replaced the list has to be set up again with the new size.
  listContainer->InitListData(itemPrefab, static_cast<int>(friends.size()), 1, 20,
                              friendsRect.get(),
                              [this, isDelete](int index, UEListComponent* cell) {
                                static_cast<FriendsPopItem*>(cell)->SetData(
                                    friendsInfoData->friends[size_t(index)], isDelete,
                                    Guard(this, [this] { RefreshFriendInfoList(); }));
                              });
  FitList(friends.size());
}

// The cells are made for the room that the list has.
void FriendsPop::FitList(size_t count) {
  FitBody(*friendsRect, kLeastList);
  listContainer->RefreshAll(static_cast<int>(count));
}

// Shows a list other than the friends. An empty list gives the ifEmpty text and sets up no cells.
// The handler onChanged is passed on to each row and may be empty.
void FriendsPop::ListPeople(People people, FriendItemType mode, LanguageID ifEmpty,
                            std::function<void()> onChanged) {
  ButtonSetting(mode);
  // Kept as a member because cells are filled later, by index, when the caller's list may be gone.
  shown = std::move(people);
  FitBody(*friendsRect, kLeastList);
  if (shown.empty()) return LanguageManager::SetText(blankText.get(), ifEmpty);
  listContainer->InitListData(itemPrefab, static_cast<int>(shown.size()), 1, 20, friendsRect.get(),
                              [this, mode, onChanged](int index, UEListComponent* cell) {
                                static_cast<FriendsPopItem*>(cell)->SetData(shown[size_t(index)],
                                                                            mode, onChanged);
                              });
  FitList(shown.size());
}

// Draws the open tab from the held record without fetching. Tab 0 shows friends_request, the list
// that also decides the red dot, and tab 1 shows my_request.
void FriendsPop::TabInit() {
  sendTabBtn->SetSelected(curTab == 0);
  receiveTabBtn->SetSelected(curTab == 1);
  const auto refresh = Guard(this, [this] { RefreshRequestFriendInfoList(); });
  const FriendInfoData none;
  // Without a fetched record an empty one stands in, so the tab shows its text for an empty list.
  const FriendInfoData& held = friendsInfoData ? *friendsInfoData : none;
  if (curTab == 0)
    ListPeople(held.friends_request, FriendItemType::REQUEST, LanguageID::MSG_NO_FRIENDS_REQUESTED,
               refresh);
  else
    ListPeople(held.my_request, FriendItemType::REQUEST_REJECT, LanguageID::MSG_NO_REQUEST_FRIEND,
               refresh);
}

// The reload for the request rows. Unlike RefreshFriendInfoList it stays on the open tab, and
// after a failure it keeps the list that is shown.
void FriendsPop::RefreshRequestFriendInfoList() {
  Data().UpdateFriendsList(Guard(this, [this](const std::shared_ptr<FriendInfoData>& info) {
    if (!info) return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    friendsInfoData = info;
    UpdateCounts();
    TabInit();
  }));
}

void FriendsPop::OnClickCurrentList() {
  PlayClick();
  RefreshFriendInfoList();
}
void FriendsPop::OnClickRequestList() {
  PlayClick();
  TabInit();
}
void FriendsPop::OnClickTab(int tab) {
  PlaySound(SoundFX::sfx_tap);
  if (curTab == tab) return;
  curTab = tab;
  TabInit();
}
void FriendsPop::OnClickDeleteBtn() {
  PlayClick();
  UpdateFriendsList(true);
}

void FriendsPop::OnClickRecommendList() {
  PlayClick();
  LoadingPop::ShowPop();
  Network().GetRecommendFriend(
      [pop = Ref<FriendsPop>(this)](NetworkState state, const auto& found) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !found)
          return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        // These rows get no onChanged, because sending a request only changes isAsked, which the
        // row shows by itself.
        if (pop)
          pop->ListPeople(found->recommend_friends, FriendItemType::RECOMMEND,
                          LanguageID::MSG_NOT_ID_FOUND, {});
      });
}

void FriendsPop::OnInputNickName() {
  PlayClick();
  // Trimmed first, so a name of spaces counts as empty and ends without a word, while a single
  // letter gets the toast about the shortest length.
  const std::string name = StringUtil::Trim(nameTxet->text);
  if (name.empty()) return;
  if (StringUtil::Letters(name) < kShortestName)
    return ToastPop::ShowPop(LanguageID::MSG_NAME_MIN_LENGTH);
  LoadingPop::ShowPop();
  Network().GetSearchFriend(name, [pop = Ref<FriendsPop>(this)](NetworkState state,
                                                                const auto& reply) {
    LoadingPop::HidePop();
    if (state != NetworkState::NORMAL || !reply || !reply->data)
      return ToastPop::ShowPop(reply && reply->code == kMyself ? LanguageID::MSG_SEARCH_MYSELF_ERROR
                                                               : LanguageID::MSG_TRY_AGAIN_LATER);
    People found = reply->data->find_list;
    // The player's own entry goes before the list is cut, so it takes no place: of 11 found with
    // the player among them, the other 10 are all shown.
    const auto own =
        std::erase_if(found, [](const auto& p) { return p->nickname == Data().user->nickName; });
    // Only the player was found. A toast says so, and the list on screen stays as it was.
    if (own > 0 && found.empty()) return ToastPop::ShowPop(LanguageID::MSG_SEARCH_MYSELF_ERROR);
    if (found.size() > kMostFound) found.resize(kMostFound);
    if (pop)
      pop->ListPeople(std::move(found), FriendItemType::RECOMMEND, LanguageID::MSG_NOT_ID_FOUND,
                      {});
  });
}

void FriendsPop::OnClickGiftAll() {
  PlayClick();
  StartRoutine(SendGiftAll());
}

// Sends the open gifts one after the other and waits for each answer. A failure doesn't stop the
// rest; only gifts that were sent count for the quest.
Routine FriendsPop::SendGiftAll() {
  if (!friendsInfoData) co_return;
  // Holds its own pointers, so the loop isn't disturbed if friendsInfoData is replaced during a
  // wait.
  std::vector<std::shared_ptr<MyFriendInfo>> waiting;
  for (const auto& person : friendsInfoData->friends)
    if (person->gift_send == 1) waiting.push_back(person);
  if (waiting.empty()) co_return;
  LoadingPop::ShowPop(false);
  for (const auto& person : waiting) {
    auto answered = std::make_shared<bool>(false);
    Network().SendFriendsGift(person->uid,
                              [answered, person](NetworkState state, const auto& reply) {
                                *answered = true;
                                const bool isSent = state == NetworkState::NORMAL && reply;
                                if (isSent || (reply && reply->code == kTooManyGifts))
                                  person->gift_send = 0;
                                if (isSent) CountGift();
                              });
    const auto isAnswered = [answered] { return *answered; };
    co_await WaitUntil(isAnswered);
  }
  LoadingPop::HidePop();
  ToastPop::ShowPop(LanguageID::COMMON_COMPLETE);
  // Loads the record anew, so rows and counts show what the server holds, also for gifts that
  // failed.
  RefreshFriendInfoList();
}

UI_CLASS(FriendsPopItem, UEListComponent) {
  BIND_FIELDS(lvText, nameText, descText, friendsBtn, recommendObj, requestObj, requestRejectObj,
              friendsDeleteBtn, friendsGiftBtn, friendsSendedState, requestBtn, requestDimmedBtn)
  BIND_HANDLERS(OnClickRequestFriend, OnClickAccept, OnClickRefuse, OnClickRequestCancel,
                OnClickGift, OnClickRemove, OnClickOpenUserData)
}
// These are the names of the members themselves, so renaming one in the header means changing it
// here too.
UI_CLASS(FriendsPop, UEPopup) {
  BIND_FIELDS(listContainer, friendsRect, itemPrefab, friendCount, getGiftCount, blankText,
              nameTxet, sendTabBtn, receiveTabBtn, currentObj, returnBtn, RequestTabObj,
              SearchField, giftBtn, giftAllBtn, deleteBtn, requestRedDot)
  BIND_HANDLERS(OnClickCurrentList, OnClickRequestList, OnClickTab, OnClickRecommendList,
                OnInputNickName, OnClickDeleteBtn, OnClickGiftBtn, OnClickGiftAll)
}
