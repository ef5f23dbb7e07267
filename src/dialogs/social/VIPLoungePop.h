#pragma once

#include <string>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
class ScrollRect;
class Text;
}  // namespace engine
class HeroUI;
class SkinUI;
class UETabButton;
struct PhotonChatData;
struct VipServerData;

// One line of the lounge's chat.
class VipChatUIItem : public UEListComponent {
 public:
  void SetData(const PhotonChatData& data);

  Ref<Text> messageText;
};

// The patron's own room: a chat with the steward, and a shop.
class VIPLoungePop : public UEPopup {
 public:
  static VIPLoungePop* ShowPop(const VipServerData& vipData);
  void OnClickSendMessage();
  void OnClickSpecialGift();
  void OnChangeValueTab(int tab);
  void OnClickShop();
  void OnDestroy() override;

  Ref<HeroUI> heroUI;
  Ref<SkinUI> skinUI;
  Ref<Text> stateText;
  Ref<GameObject> managerOffline, chatObj, shopObj, giftBtnObj, chatParent;
  std::vector<Ref<UETabButton>> tabBtns;
  Ref<ScrollRect> chatScrollView;
  Ref<InputField> chatInput;
  Prefab itemPrefab;

 private:
  void Init(const VipServerData& vipData);
  void JoinChat();
  void OnUserStateChange(const std::string& userId, int status);
  void UpdateChatView(const std::vector<PhotonChatData>& lines);

  std::shared_ptr<VipServerData> myVipData;
  std::vector<Ref<VipChatUIItem>> chatItems;
};

// A real present, sent to an address that is given outside the game.
class VipLoungeSpecialGiftPop : public UEPopup {
 public:
  static VipLoungeSpecialGiftPop* ShowPop(const VipServerData& vipData);
  void OnClickAddress();

  Ref<Text> stateText;
  Ref<GameObject> addressBtn, confirmBtn;

 private:
  std::string secretKey;
};
