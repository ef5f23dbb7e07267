// What the client does by itself: the builders of the save categories, the periodic refresh and
// the pause.
#include "data/store/DataManager.h"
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

// Each wraps the store's own record, which is written when the save goes out.
#define CATEGORY(Builder, key, member)                                                           \
  std::shared_ptr<InfoBase> NetworkManager::Builder() {                                          \
    using Record = decltype(DataManager::member);                                                \
    return std::make_shared<SaveDataRequest<Record>>(uid, key, DataManager::Instance()->member); \
  }
// GetUserRequest wraps DataManager's `user` under the key "user", together with the current uid.
// Key and member are given separately because they don't always agree: "setting" holds settingData
// and "comeback" holds comebackEvent. DataManager must exist by the time a builder is called, as
// its instance is used without a check.
CATEGORY(GetUserRequest, "user", user)
CATEGORY(GetTimeRequest, "time", time)
CATEGORY(GetHeroRequest, "hero", hero)
CATEGORY(GetPurchaseRequest, "purchases", purchases)
CATEGORY(GetEquipmentRequest, "equipments", equipments)
CATEGORY(GetQuestRequest, "quests", quests)
CATEGORY(GetAchievementRequest, "achievements", achievements)
CATEGORY(GetSkillRequest, "skills", skills)
CATEGORY(GetRuneRequest, "runes", runes)
CATEGORY(GetMasteryRequest, "masteries", masteries)
CATEGORY(GetChallengeRequest, "challenges", challenges)
CATEGORY(GetCollectionRequest, "collections", collections)
CATEGORY(GetRebithShopRequest, "rebirthshop", rebirthShop)
CATEGORY(GetNpcRequest, "npc", npc)
CATEGORY(GetPassEventRequest, "passEvents", passEvents)
CATEGORY(GetHeroesRequest, "heroes", heroes)
CATEGORY(GetHeroesFriendshipRequest, "heroesFriendship", heroesFriendship)
CATEGORY(GetSkinRequest, "skins", skins)
CATEGORY(GetSettingRequest, "setting", settingData)
CATEGORY(GetComebackRequest, "comeback", comebackEvent)
#undef CATEGORY

void NetworkManager::UpdateServerTime(std::function<void()>, int) {
  NotBuilt("the server's clock");
}
void NetworkManager::UpdateNetwork() { NotBuilt("the periodic refresh"); }
void NetworkManager::CheckServerVersion() { NotBuilt("the check for new content"); }
void NetworkManager::Save() { NotBuilt("saves everything"); }
// True when at least `days` full days have passed since the start of the day of the last login.
// DataManager and its time record must be there already.
bool NetworkManager::ValidateComebackDay(int days) {
  const int last = DataManager::Instance()->time->latLogin;
  // 0 means that no login is recorded, so there is nothing to come back from.
  if (last == 0) return false;
  // The day is packed into one number as year, month and day, the last two with two digits each:
  // 10203 splits into 1, 2 and 3.
  const DateTime day = DateTime::Of(last / 10000, last / 100 % 100, last % 100);
  // 86400 seconds make a day. The count runs from midnight, not from the hour of the login: after
  // a login at 20:00, 3 days are reached 52 hours later.
  return (UtcNow() - day) / 86400 >= days;
}
void NetworkManager::Tick() {}
void NetworkManager::OnPause(bool) {}
