#pragma once

#include <memory>

#include "foundation/core/GameObjectSingleton.h"

struct EquipmentData;
struct RewardData;

// The chat of the game server's players.
class PhotonChatManager : public GameObjectSingleton<PhotonChatManager> {
 public:
  void SendSystemMessage(const std::shared_ptr<EquipmentData>& data);  // announces a find
  void SendSystemMineJackpotMessage(const std::shared_ptr<RewardData>& prize);
};
