// What the client does by itself: the builders of the save categories, the periodic refresh and
// the pause.
#include "foundation/core/NotBuilt.h"
#include "server/NetworkManager.h"
#include "server/records/LoginRecords.h"

std::string NetworkManager::GetLanguageDataUrl(int) {
  NotBuilt("the text document of the current language");
  return "";
}
std::string NetworkManager::Country() {
  NotBuilt("the player's language code");
  return "";
}

#define NOT_BUILT(Builder)                              \
  std::shared_ptr<InfoBase> NetworkManager::Builder() { \
    NotBuilt("a category of the save");                 \
    return nullptr;                                     \
  }
NOT_BUILT(GetUserRequest)
NOT_BUILT(GetHeroRequest)
NOT_BUILT(GetTimeRequest)
NOT_BUILT(GetPurchaseRequest)
NOT_BUILT(GetEquipmentRequest)
NOT_BUILT(GetQuestRequest)
NOT_BUILT(GetSkillRequest)
NOT_BUILT(GetMasteryRequest)
NOT_BUILT(GetRuneRequest)
NOT_BUILT(GetChallengeRequest)
NOT_BUILT(GetAchievementRequest)
NOT_BUILT(GetCollectionRequest)
NOT_BUILT(GetRebithShopRequest)
NOT_BUILT(GetNpcRequest)
NOT_BUILT(GetPassEventRequest)
NOT_BUILT(GetHeroesRequest)
NOT_BUILT(GetHeroesFriendshipRequest)
NOT_BUILT(GetSkinRequest)
NOT_BUILT(GetSettingRequest)
NOT_BUILT(GetComebackRequest)

void NetworkManager::UpdateServerTime(std::function<void()>, int) {
  NotBuilt("the server's clock");
}
void NetworkManager::UpdateNetwork() { NotBuilt("the periodic refresh"); }
void NetworkManager::CheckServerVersion() { NotBuilt("the check for new content"); }
void NetworkManager::Save() { NotBuilt("saves everything"); }
bool NetworkManager::ValidateComebackDay(int) {
  NotBuilt("days since the last login");
  return false;
}
void NetworkManager::Tick() {}
void NetworkManager::OnPause(bool) {}
