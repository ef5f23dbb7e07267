/*
 * Declares a friends popup and the row that its lists share. The popup keeps the fetched record
 * and chooses the view; a row holds one person, sends the requests about them and asks for a
 * reload through onRefresh. People are held by shared pointer, so a flag that a row changes is
 * also changed in the popup's list.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/json/Enum.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"
#include "network/NetworkState.h"

namespace engine {
class InputField;
class ScrollRect;
class Text;
}  // namespace engine
class UETabButton;
enum class LanguageID : int;
struct FriendInfoBase;
struct FriendInfoData;
struct MyFriendInfo;
struct ResponseBase;

// Decides both which buttons a row shows and which parts of the popup are visible.
ENUM(FriendItemType, int, NONE = -1, CURRENT, REQUEST, REQUEST_REJECT, RECOMMEND)

// A player in one of the lists of friends.
class FriendsPopItem : public UEListComponent {
 public:
  // `onChanged` is called when the list it stands in is no longer right.
  void SetData(const std::shared_ptr<FriendInfoBase>& person, FriendItemType type,
               std::function<void()> onChanged);
  // For the list of friends only: it calls the overload above and then adds the state for gifts
  // and removal.
  void SetData(const std::shared_ptr<MyFriendInfo>& person, bool isDelete,
               std::function<void()> onChanged);

  void OnClickRequestFriend();
  void OnClickAccept();
  void OnClickRefuse();
  void OnClickRequestCancel();
  void OnClickGift();
  void OnClickRemove();
  void OnClickOpenUserData();

  Ref<Text> lvText, nameText, descText;
  Ref<GameObject> friendsBtn, recommendObj, requestObj, requestRejectObj, friendsDeleteBtn,
      friendsGiftBtn, friendsSendedState, requestBtn, requestDimmedBtn;

 private:
  using Answer = std::function<void(NetworkState, std::shared_ptr<ResponseBase>)>;
  // Tells the player how a request ended. `onDone` gets its success.
  Answer Answered(LanguageID success, std::function<void(bool)> onDone);
  // Answered with a reload of the list as its follow-up, done only on success.
  Answer Changing(LanguageID success);
  void Remove();

  int playerUid = 0;
  std::string playerName;
  // Points to the same person as info whenever info is set. Answers compare these pointers to see
  // whether the cell has moved on.
  std::shared_ptr<FriendInfoBase> player;
  std::shared_ptr<MyFriendInfo> info;  // of a friend
  // Empty for found players, so it is tested before it is called.
  std::function<void()> onRefresh;
};

// Friends, requests both ways, and who might become one.
class FriendsPop : public UEPopup {
 public:
  static FriendsPop* ShowPop();
  void OnClickCurrentList();
  void OnClickRequestList();
  void OnClickTab(int tab);
  void OnClickRecommendList();
  void OnInputNickName();
  void OnClickDeleteBtn();
  // Loads the friends again, which also leaves delete mode.
  void OnClickGiftBtn() { OnClickCurrentList(); }
  void OnClickGiftAll();

  Ref<UEListContainer> listContainer;
  Ref<ScrollRect> friendsRect;
  Prefab itemPrefab;
  Ref<Text> friendCount, getGiftCount, blankText;
  Ref<InputField> nameTxet;
  Ref<UETabButton> sendTabBtn, receiveTabBtn;
  Ref<GameObject> currentObj, returnBtn, RequestTabObj, SearchField, giftBtn, giftAllBtn, deleteBtn,
      requestRedDot;

 private:
  using People = std::vector<std::shared_ptr<FriendInfoBase>>;
  void RefreshFriendInfoList();
  void RefreshRequestFriendInfoList();
  void UpdateCounts();
  void UpdateFriendsList(bool isDelete);
  void FitList(size_t count);
  void TabInit();
  void ButtonSetting(FriendItemType mode);
  void ListPeople(People people, FriendItemType type, LanguageID ifEmpty,
                  std::function<void()> onChanged);
  Routine DeleteOtherServerFriends();
  Routine SendGiftAll();

  FriendItemType type = FriendItemType::CURRENT;
  // Either 0 or 1. It outlasts a change of view, so the requests open again on the tab last used.
  int curTab = 0;
  // Null until a fetch has succeeded, then replaced as a whole by each later one.
  std::shared_ptr<FriendInfoData> friendsInfoData;
  // What the cells look up by index in lists other than the friends.
  People shown;
};
