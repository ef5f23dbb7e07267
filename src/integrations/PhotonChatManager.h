#pragma once

#include <memory>

#include "foundation/core/GameObjectSingleton.h"

struct EquipmentData;

// The chat of the game server's players.
class PhotonChatManager : public GameObjectSingleton<PhotonChatManager> {
 public:
  void SendSystemMessage(const std::shared_ptr<EquipmentData>& data);  // announces a find
};
