#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Text;
}
struct PhotonChatData;
struct PhotonChatMessage;

std::string Typed(std::string text);  // what a player typed is never markup

// One line of chat.
class ChatUIItem : public UEListComponent {
 public:
  void SetData(const PhotonChatData* data, bool isShort);  // null: nothing is said
  void OnClickChat();                                      // who said it

  Ref<Text> messageText;
  std::vector<Ref<GameObject>> rankingSymbol;  // medals of the first three

 private:
  // The medal, or the rank in words before the name.
  std::string ShowRank(int rank);
  void SetSystemMessage(const PhotonChatMessage& message, bool isShort);

  int sender = 0;
};
