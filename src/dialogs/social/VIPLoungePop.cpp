/*
 * Runs the VIP lounge, a popup with a chat tab and a shop tab, and the gift popup that opens from
 * it. Init sets the tab, the hero's look and the manager's status, then JoinChat registers for
 * messages and status changes and enters the channel. From then on the chat manager drives the
 * view through UpdateChatView and OnUserStateChange. Leaving takes the manager off the friend list
 * and ends the lounge's music.
 */
#include "dialogs/social/VIPLoungePop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/StringConst.h"
#include "dialogs/shop/MembershipShopPop.h"
#include "dialogs/social/SendChat.h"
#include "engine/app/App.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/ChatUIItem.h"
#include "hud/company/HeroUI.h"
#include "integrations/ChatService.h"
#include "integrations/PhotonChatManager.h"
#include "network/NetworkManager.h"
#include "network/records/ChatRecords.h"
#include "network/records/MailRecords.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kOwnLook = 10001;  // the skin that is no skin

}  // namespace

void VipChatUIItem::SetData(const PhotonChatData& data) {
  // A message of another type leaves the item's text as it was.
  if (data.message->type != PhotonChatDataType::VIP) return;
  // The sender is a uid in text form, so the player's own is converted before comparing. His name
  // is drawn in green, others in white.
  const bool isOwn = data.sender == std::to_string(NetworkManager::Instance()->uid);
  messageText->text = std::string("[<color=") + (isOwn ? "#00FF00" : "#FFFFFF") + ">" +
                      Typed(data.message->nick) + "</color>]: " + Typed(data.message->msg);
}

VIPLoungePop* VIPLoungePop::ShowPop(const VipServerData& vipData) {
  auto* pop = GetInstantiateComponent<VIPLoungePop>();
  if (!pop) return nullptr;
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(SoundBGM::bgm_vip);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->Init(vipData);
  return pop;
}

void VIPLoungePop::Init(const VipServerData& vipData) {
  // A copy, since OnClickSpecialGift reads it long after the caller's reference may have gone.
  myVipData = std::make_shared<VipServerData>(vipData);
  // Counts the manager as offline until the chat reports otherwise. It has to come before
  // JoinChat, or it could overwrite a real status.
  OnUserStateChange(std::to_string(NumberConst::VIPManagerUID), ChatService::kOffline);
  OnChangeValueTab(0);
  const int skin = Data().GetCurrentSkin();
  // Both 0 and kOwnLook mean that no skin is worn; then heroUI shows the equipment, otherwise
  // skinUI shows the skin. One of the two is active at a time.
  const bool isSkinned = skin != 0 && skin != kOwnLook;
  heroUI->object->SetActive(!isSkinned);
  skinUI->object->SetActive(isSkinned);
  if (isSkinned) {
    skinUI->InitWithId(skin, AnimState::IDLE);
  } else {
    const auto& hero = *Data().hero;
    heroUI->InitWithData(hero.head, hero.weapon, hero.sub, hero.body, hero.gloves, hero.shoes);
  }
  giftBtnObj->SetActive(Data().GetIntGameConfig(ConfigType::vip_gift_on, 1) == 1);
  JoinChat();
}

void VIPLoungePop::JoinChat() {
  auto* chat = PhotonChatManager::Instance();
  // Without a chat manager the lounge still opens, with an empty chat and the manager shown as
  // offline.
  if (!chat) return;
  chat->reader = this;
  // Both handlers are added before joining, so that nothing that arrives during the join is
  // missed.
  chat->OnGetVIPMessage.Add(this, [this](PhotonChannel channel, const auto& lines) {
    if (channel == PhotonChannel::VIP) UpdateChatView(lines);
  });
  chat->OnUserStateChange.Add(this,
                              [this](const std::string& user, int status, const std::string&) {
                                OnUserStateChange(user, status);
                              });
  LoadingPop::ShowPop(false);
  chat->JoinVIPChannel(Guard(this, [this](bool joined, const std::string& channel) {
    LoadingPop::HidePop();
    // Asked for again, because the join is answered later and the manager may be gone by then.
    auto* chat = PhotonChatManager::Instance();
    if (!joined || !chat) return;
    // Friends have their status reported, and that report is what reaches OnUserStateChange.
    chat->AddFriend(NumberConst::VIPManagerUID);
    UpdateChatView(chat->GetChannelChat(channel));
    // Waits a frame so that the new lines can be laid out before the view is scrolled.
    Run::NextFrame(Guard(this, [this] { chatScrollView->SetVerticalNormalizedPosition(0); }));
  }));
}

// The status is told to new friends; the next visit asks anew.
void VIPLoungePop::OnDestroy() {
  if (auto* chat = PhotonChatManager::Instance()) chat->RemoveFriend(NumberConst::VIPManagerUID);
  // Ends the music that ShowPop started.
  if (auto* sounds = SoundManager::Instance()) sounds->EndPopUpBGM();
  UEPopup::OnDestroy();
}

void VIPLoungePop::OnUserStateChange(const std::string& userId, int status) {
  // Reports about other users come through the same event and are passed over.
  if (userId != std::to_string(NumberConst::VIPManagerUID)) return;
  const bool isIn = status == ChatService::kOnline;
  managerOffline->SetActive(!isIn);
  LanguageManager::SetText(stateText.get(),
                           isIn ? LanguageID::MSG_MANAGER_ONLINE : LanguageID::MSG_MANAGER_OFFLINE);
}

// Items are created when there are too few and otherwise reused, not destroyed. With 5 items and 3
// lines, the first three are filled and the last two hidden until they are needed again.
void VIPLoungePop::UpdateChatView(const std::vector<PhotonChatData>& lines) {
  while (chatItems.size() < lines.size())
    chatItems.push_back(itemPrefab.Instantiate<VipChatUIItem>(chatParent.get()));
  for (size_t i = 0; i < chatItems.size(); ++i) {
    chatItems[i]->object->SetActive(i < lines.size());
    if (i < lines.size()) chatItems[i]->SetData(lines[i]);
  }
}

void VIPLoungePop::OnClickSendMessage() { SendChat(chatInput, &PhotonChatManager::SendVIPMessage); }

// Tab 0 is the chat; any other number shows the shop.
void VIPLoungePop::OnChangeValueTab(int tab) {
  for (auto& button : tabBtns) button->SetSelected(button->Index() == tab);
  chatObj->SetActive(tab == 0);
  shopObj->SetActive(tab != 0);
}

void VIPLoungePop::OnClickSpecialGift() { VipLoungeSpecialGiftPop::ShowPop(*myVipData); }
void VIPLoungePop::OnClickShop() { MembershipShopPop::ShowPop(); }

VipLoungeSpecialGiftPop* VipLoungeSpecialGiftPop::ShowPop(const VipServerData& vipData) {
  auto* pop = GetInstantiateComponent<VipLoungeSpecialGiftPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->secretKey = vipData.secret_key;
  // State 0 still waits for an address and offers that button; other states offer the confirm
  // button.
  pop->addressBtn->SetActive(vipData.state == 0);
  pop->confirmBtn->SetActive(vipData.state != 0);
  constexpr LanguageID kStates[] = {LanguageID::MSG_VIP_GIFT_ADDRESS,
                                    LanguageID::MSG_VIP_GIFT_READY, LanguageID::MSG_VIP_GIFT_SENDED,
                                    LanguageID::MSG_VIP_GIFT_ARRIVED};
  // States 0 to 3 index the table. With one outside it, such as 4, the text stays as the prefab
  // has it.
  if (vipData.state >= 0 && vipData.state < int(std::size(kStates)))
    LanguageManager::SetText(pop->stateText.get(), kStates[vipData.state]);
  return pop;
}

void VipLoungeSpecialGiftPop::OnClickAddress() {
  const bool isKorean = std::string(Data().GetUserData()->country) == "KR";
  GameManager::OpenPage(
      std::string(isKorean ? StringConst::VIP_GIFT_URL_KR : StringConst::VIP_GIFT_URL) +
      "?uid=" + std::to_string(NetworkManager::Instance()->baseUid) + "&key=" + secretKey);
  // The address is entered on a web page outside the app, and the state shown here isn't read
  // again, so the popup closes when the player comes back.
  App::onReturn.Add(this, [this] { Hide(); });
}

UI_CLASS(VipChatUIItem, UEListComponent) { BIND_FIELDS(messageText) }
UI_CLASS(VIPLoungePop, UEPopup) {
  BIND_FIELDS(heroUI, skinUI, stateText, managerOffline, chatObj, shopObj, giftBtnObj, chatParent,
              tabBtns, chatScrollView, chatInput, itemPrefab)
  BIND_HANDLERS(OnClickSendMessage, OnClickSpecialGift, OnChangeValueTab, OnClickShop)
}
UI_CLASS(VipLoungeSpecialGiftPop, UEPopup) {
  BIND_FIELDS(stateText, addressBtn, confirmBtn)
  BIND_HANDLERS(OnClickAddress)
}
