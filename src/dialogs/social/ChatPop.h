#pragma once

#include <string>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
class ScrollRect;
class Toggle;
}  // namespace engine
class ChatUIItem;
struct PhotonChatData;

// The whole chat: what players say, what they found, and a line for who hit the jackpot.
class ChatPop : public UEPopup {
 public:
  static constexpr int PUBLIC_CHAT_MAX = 80, SYSTEM_CHAT_MAX = 40;
  static ChatPop* ShowPop();
  void OnClickSendMessage();
  void OnSendMessage(const std::string& msg);

  Ref<InputField> inputField;
  Ref<ScrollRect> scrollRect, systemScrollRect;
  Ref<GameObject> listTransform, systemListTransform;
  Ref<ChatUIItem> systemTopMessage;
  Prefab itemPrefab;

 private:
  using Lines = std::vector<PhotonChatData>;
  using Cells = std::vector<Ref<ChatUIItem>>;
  void Fill(Cells& cells, GameObject* parent, const Lines& lines, size_t most);
  void UpdatePublicList(const Lines& lines);
  void UpdateSystemChat(const Lines& lines);
  Routine HideTopLater();
  Routine ScrollDown();

  Cells publicChatItems, systemChatItems;
  RoutineHandle showingSystemTopMsg;
};

// The rules of the chat, until they were read often enough.
class ChatConfirmPop : public UEPopup {
 public:
  static ChatConfirmPop* ShowPop();
  void OnClickClose() override;
  void OnCompleteHide() override;

  Ref<Toggle> stopShowToggle;
};
