#include "integrations/PhotonChatManager.h"

#include "foundation/core/NotBuilt.h"

void PhotonChatManager::SendSystemMessage(const std::shared_ptr<EquipmentData>&) {
  NotBuilt("announces a rare find in the chat");
}
void PhotonChatManager::SendSystemMineJackpotMessage(const std::shared_ptr<RewardData>&) {
  NotBuilt("announces a jackpot in the chat");
}
