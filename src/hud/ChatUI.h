#pragma once

#include <vector>

#include "engine/engine.h"

class ChatUIItem;
class UETabButton;
struct PhotonChatData;

// The newest lines of the chat, beside the battle. A tap opens all of it.
class ChatUI : public Component {
 public:
  void Start() override;
  void Tick() override;
  void OnClickChat();
  void OnClickOnOff(int index);

  Ref<ChatUIItem> systemChatItem;
  std::vector<Ref<ChatUIItem>> publicItems;  // the newest first
  Ref<UETabButton> chatOnBtn;
  Ref<GameObject> bodyObj;

 private:
  Routine StartUp();
  void Refresh();
  void Show(const std::vector<PhotonChatData>& lines, bool isPublic);

  double shownAt = 0;  // the newest line
};
