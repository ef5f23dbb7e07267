/*
 * Shows another player's hero, equipment and companions, with buttons to befriend, report or mute
 * him in the chat. The popup works on one UserRankingData: a ranking entry is taken as it is, a
 * RemoteHeroData is converted into one, and a bare uid is looked up over the network first.
 * Reported and muted uids are kept in local preference lists. UpdateButtons derives the buttons
 * from these lists and the friend lists, so it has to run after each change to them.
 */
#include "dialogs/social/UserInfoPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/UserData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/TooltipPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "hud/company/HeroUI.h"
#include "hud/company/PartyUI.h"
#include "integrations/PhotonChatManager.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/LogToJandi.h"
#include "rules/store/DataManager.h"

namespace {

// Each game server has lists of its own, from the second on.
int ListServer() {
  const int server = NetworkManager::Instance()->Server();
  // Server 1 gives 0 and server 2 gives 2. Loading and saving must both use this number, or a list
  // is written to one place and read from another.
  return server >= 2 ? server : 0;
}
std::vector<int> Listed(Pref list) {
  return Preference::LoadPreference(list, std::vector<int>(), ListServer());
}
bool IsListed(Pref list, int uid) {
  const auto uids = Listed(list);
  return std::find(uids.begin(), uids.end(), uid) != uids.end();
}

template <class Records>
bool Holds(const Records& people, int uid) {
  return std::any_of(people.begin(), people.end(), [uid](const auto& p) { return p->uid == uid; });
}

void Tell(LanguageID text, const std::string& name) {
  MessagePop::ShowPop(StringUtil::Format(LanguageManager::GetText(text), name),
                      LanguageManager::GetText(LanguageID::COMMON_CONFIRM), {});
}

}  // namespace

void UserInfoPopItem::SetData(const EquipmentNewMetaData* item) {
  data = item;
  SetShown(onObj, item != nullptr);
  const auto* images = ImageManager::Instance();
  // onObj is set before this return, so an empty place is dealt with although its sprites keep
  // their old values.
  if (!item || !images) return;
  iconImage->sprite = images->GetEquipmentIcon(item->asset_id);
  bgImage->sprite = images->GetGradeBackground(item->grade);
}

void UserInfoPopItem::OnClickInfo() {
  // data is null for an empty place, which then has no tooltip.
  if (data) TooltipItemPop::ShowPopup(data->id, object->Position());
}

UserInfoPop* UserInfoPop::ShowPop(std::shared_ptr<UserRankingData> data) {
  // While a popup is open the new data is ignored and the open one is returned. With unusable data
  // and none open, the result is null.
  if (Instance || !data || !data->data) return Instance.get();
  auto* pop = GetInstantiateComponent<UserInfoPop>();
  if (!pop) return nullptr;
  Instance = pop;
  // Has to be set before Init, which dereferences both the entry and its record without a test.
  pop->data = std::move(data);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->Init();
  return pop;
}

// Repacks a hero record as a ranking entry, so that Init and the buttons deal with one kind of
// input.
UserInfoPop* UserInfoPop::ShowPop(const RemoteHeroData& hero) {
  auto entry = std::make_shared<UserRankingData>();
  entry->uid = hero.uid;
  entry->nickName = hero.nick;
  auto info = std::make_shared<RankInfo>();
  info->uid = hero.uid;
  info->lv = hero.lv;
  info->attr = hero.attr;
  info->server = hero.server;
  info->w = hero.w, info->s = hero.s, info->h = hero.h, info->b = hero.b;
  info->g = hero.g, info->ss = hero.ss, info->a1 = hero.a1, info->a2 = hero.a2;
  // Companions go to h1 to h6 by position. A null one leaves its field alone, so the ids 7, null,
  // 9 set h1 to 7 and h3 to 9; a seventh is dropped.
  int* places[] = {&info->h1, &info->h2, &info->h3, &info->h4, &info->h5, &info->h6};
  for (size_t i = 0; i < std::min(std::size(places), hero.heroesList.size()); ++i)
    if (hero.heroesList[i]) *places[i] = hero.heroesList[i]->id;
  info->skinId = hero.skinId;
  entry->data = std::move(info);
  return ShowPop(std::move(entry));
}

// Nothing is opened until the reply is there; a failed request ends in a toast instead of a popup.
void UserInfoPop::ShowPopOf(int uid) {
  LoadingPop::ShowPop();
  NetworkManager::Instance()->LoadRemoteHeroData(uid, [](NetworkState state, const auto& reply) {
    LoadingPop::HidePop();
    if (state != NetworkState::NORMAL || !reply || !reply->data)
      return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    if (reply->data->data) ShowPop(*reply->data->data);
  });
}

void UserInfoPop::Init() {
  const RankInfo& info = *data->data;
  nameText->text = data->nickName;
  lvText->text = LanguageManager::GetLevelText(info.lv);
  attrText->text = StringUtil::BigIntToShortString(info.attr);
  ShowPlayer(heroUI, skinUI, *data);
  // Pairs each widget with the field it shows. Mind the similar names: info.s belongs to subItem,
  // info.ss to shoesItem.
  const std::pair<const Ref<UserInfoPopItem>*, int> worn[] = {
      {&headItem, info.h},   {&bodyItem, info.b}, {&glovesItem, info.g}, {&shoesItem, info.ss},
      {&weaponItem, info.w}, {&subItem, info.s},  {&acc1Item, info.a1},  {&acc2Item, info.a2}};
  for (const auto& [item, id] : worn)
    (*item)->SetData(SpecDataManager::Instance()->GetEquipmentMetaData(id));
  const int companions[] = {info.h1, info.h2, info.h3, info.h4, info.h5, info.h6};
  for (size_t i = 0; i < std::min(std::size(companions), heroesItems.size()); ++i)
    heroesItems[i]->SetData(companions[i]);
  UpdateButtons();
}

// Takes as many levels as there are icons and drops the rest; icons beyond the given levels are
// left as they are. levelTexts must be at least as long as levelIcons, since just the icons are
// counted.
void UserInfoPop::ShowLevels(const std::vector<std::pair<const char*, int>>& levels) {
  for (size_t i = 0; i < std::min(levels.size(), levelIcons.size()); ++i) {
    levelIcons[i]->object->SetActive(true);
    levelIcons[i]->sprite = levels[i].first;
    levelTexts[i]->text = std::to_string(levels[i].second);
  }
}

void UserInfoPop::UpdateButtons() {
  const int uid = data->uid;
  const bool isMe = uid == Data().user->uid;
  // Kept in a member because OnClickRequestFriend tests it again. Ruled out are the player
  // himself, by uid or by name, a uid of 0, friends, and those who are in the request list
  // already.
  canFriend = uid != 0 && !isMe && !Holds(Data().FriendList(), uid) &&
              !Holds(Data().requestFriendList(), uid) && data->nickName != Data().user->nickName;
  const int server = data->data->server;
  // Friends have to be on the same server; an entry whose server is 0 is let through as well.
  addFriendBtn->SetActive(canFriend &&
                          (server == 0 || server == NetworkManager::Instance()->Server()));
  declarationBtn->SetActive(!isMe && !IsListed(Pref::DECLARATION, uid));
  banBtn->SetActive(!isMe);
  // The toggle means that chat is allowed, so it is the reverse of being in the ban list.
  banToggle->isOn = !isMe && !IsListed(Pref::CHAT_BAN, uid);
}

void UserInfoPop::OnClickRequestFriend() {
  PlayClick();
  if (!canFriend) return;
  canFriend = false;  // one request at a time
  // The popup may be closed before the reply, so the callback holds a Ref to it and a copy of the
  // name for the messages.
  NetworkManager::Instance()->InviteFriend(
      data->uid,
      [pop = Ref<UserInfoPop>(this), name = data->nickName](NetworkState state, const auto& reply) {
        LoadingPop::HidePop();
        if (state == NetworkState::NORMAL)
          ToastPop::ShowPop(StringUtil::Format(
              LanguageManager::GetText(LanguageID::MSG_SEND_FRIEND_REQUEST), name));
        else if (reply)
          Data().ToastFriendsErrorMsg(reply->code, name);
        else
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        if (state != NetworkState::NORMAL) {
          // Works out canFriend afresh, so that after a failure the player can try again.
          if (pop) pop->UpdateButtons();
          return;
        }
        // The lists are fetched first, because UpdateButtons looks the uid up in them to decide
        // whether the button may come back.
        Data().UpdateFriendsList([pop](const auto& info) {
          if (!info) ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          if (pop) pop->UpdateButtons();
        });
      });
}

void UserInfoPop::OnClickDeclaration() {
  PlayClick();
  // The uid is saved before UpdateButtons runs, which finds it in the list and hides the report
  // button.
  auto reported = Listed(Pref::DECLARATION);
  reported.push_back(data->uid);
  Preference::SavePreference(Pref::DECLARATION, reported, ListServer());
  SendDeclaration(0, "");
  UpdateButtons();
  Tell(LanguageID::MSG_REPORT, data->nickName);
}

void UserInfoPop::SendDeclaration(int reason, const std::string& custom) {
  // The operators read Korean.
  static constexpr const char* kReasons[] = {
      "",          "전설장비 획득", "전투력 수치",   "스테이지 순위",
      "도전 순위", "아레나 순위",   "불건전 닉네임", "불건전 채팅"};
  // With eight entries, 1 to 7 pick a text and 0 takes the custom one; 8 or -1 is out of range and
  // leaves the reason empty.
  const bool isKnown = reason > 0 && reason < int(std::size(kReasons));
  LogToJandi::SendMessage("핵의심 신고 uid: " + std::to_string(data->uid) +
                          " 서버: " + std::to_string(data->data->server) +
                          " 닉네임: " + data->nickName + " 사유: " +
                          (reason == 0 ? custom
                           : isKnown   ? kReasons[reason]
                                       : ""));
}

void UserInfoPop::OnClickChatBan() {
  PlayClick();
  auto banned = Listed(Pref::CHAT_BAN);
  // Works as a switch: erase returns how many entries it removed, so more than zero means that he
  // was banned and is now free. Otherwise he is added.
  const bool wasBanned = std::erase(banned, data->uid) > 0;
  if (!wasBanned) banned.push_back(data->uid);
  // Must be saved before UpdateButtons, which reads the list back from the preference and not from
  // this copy.
  Preference::SavePreference(Pref::CHAT_BAN, banned, ListServer());
  if (auto* chat = PhotonChatManager::Instance()) chat->UpdateBanList();
  UpdateButtons();
  Tell(wasBanned ? LanguageID::MSG_UNBLOCK_CHAT : LanguageID::MSG_BLOCK_CHAT, data->nickName);
}

UI_CLASS(UserInfoPopItem, Component) {
  BIND_FIELDS(onObj, iconImage, bgImage)
  BIND_HANDLERS(OnClickInfo)
}
UI_CLASS(UserInfoPop, UEPopup) {
  BIND_FIELDS(addFriendBtn, declarationBtn, banBtn, banToggle, nameText, lvText, attrText, skinUI,
              heroUI, headItem, bodyItem, glovesItem, shoesItem, weaponItem, subItem, acc1Item,
              acc2Item, heroesItems, levelIcons, levelTexts)
  BIND_HANDLERS(OnClickRequestFriend, OnClickDeclaration, OnClickChatBan)
}
