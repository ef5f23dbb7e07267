// What the client of the game server does by itself: the builders of the save categories, the
// clock, the periodic refresh and the pause.
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "integrations/SingularManager.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "network/RESTfulApi.h"
#include "network/records/LoginRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kClockTries = 5;

struct TimeInfo {
  std::int64_t serverTime = 0;
  FIELDS(TimeInfo, serverTime)
};

}  // namespace

std::string NetworkManager::GetLanguageDataUrl(int version) {
  const auto language = EnumName(LanguageManager::CurrentLanguage());
  return GetApiURL("prod/gravenmire-") + std::string(language) + "-" + std::to_string(version) +
         ".json";
}

// Each wraps the store's own record.
#define CATEGORY(Builder, key, member)                                         \
  std::shared_ptr<InfoBase> NetworkManager::Builder() {                        \
    using Record = decltype(DataManager::member);                              \
    return std::make_shared<SaveDataRequest<Record>>(uid, key, Data().member); \
  }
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

bool NetworkManager::ValidateComebackDay(int days) {
  const auto* data = DataManager::Instance();
  const int last = data && data->time ? data->time->latLogin : 0;
  if (last == 0) return false;
  const DateTime date = DateTime::Of(last / 10000, last / 100 % 100, last % 100);
  return UtcNow() - date >= days * 86400.0;
}

void NetworkManager::UpdateServerTime(std::function<void()> onComplete, int tryCount) {
  LoadingPop::ShowPop(false);
  isTimeRefreshing = true;
  StartRoutine(RESTfulApi::Post(
      GetApiURL("time"), std::nullopt, "{}",
      [this, onComplete = std::move(onComplete), tryCount](bool sent, const std::string& text) {
        DataResponse<TimeInfo> reply;
        if (sent && !FromJson(text, reply) && reply.data) {
          LoadingPop::HidePop();
          isTimeRefreshing = false;
          SetServerTime(reply.data->serverTime);
          if (onComplete) onComplete();
        } else if (tryCount < kClockTries) {
          Run::AfterRealtime(float(tryCount) * 0.5f, Guard(this, [this, onComplete, tryCount] {
                               UpdateServerTime(onComplete, tryCount + 1);
                             }));
        } else {
          LoadingPop::HidePop();
          isTimeRefreshing = false;
          // Who plays goes on with the old clock: a restart would lose what isn't saved yet.
          GameManager::HandleInternetNotReachable();
        }
      }));
}

void NetworkManager::Tick() {
  if (!DataManager::Instance()) return;
  if (accTime < NumberConst::SERVER_CHECK_TIME_SEC) {
    accTime += Clock::unscaledDelta;
    return;
  }
  accTime = 0;
  needCheckVersion = true;
  UpdateNetwork();
}

void NetworkManager::UpdateNetwork() {
  isTimeRefreshing = false;  // the day goes on without an answer too
  if (!Http::IsReachable(host)) return GameManager::HandleInternetNotReachable();
  if (IsLoadingLock) return;
  RefreshTime([](NetworkState, bool) { SingularManager::SessionEvent(); });
  UpdateServerTime([this] {
    if (needCheckVersion) CheckServerVersion();
  });
}

void NetworkManager::CheckServerVersion() {
  CheckVersion([this](NetworkState, std::shared_ptr<VersionInfo> info) {
    if (!info) return;
    needCheckVersion = false;
    if (!GameManager::HandleVersionData(*info)) return;
    const int held = Preference::LoadPreference(Pref::SPEC_VERSION, 0);
    if (held == info->spec_version) return;
    Save();
    MessagePop::Interrupt(LanguageManager::GetNeedNewVersionText() + "\n" + std::to_string(held) +
                              "/" + std::to_string(info->spec_version),
                          LanguageManager::GetConfirmText(), [this] { RestartWhenSaved(); });
  });
}

void NetworkManager::RestartWhenSaved() {
  Run::Wait([this, self = Ref<NetworkManager>(this)] { return !self || saves.empty(); },
            [] { GameSceneManager::Restart(); });
}

void NetworkManager::Save() {
  auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  data->SaveData(DataType::ALL);
}

void NetworkManager::OnPause(bool paused) {
  if (paused) {
    needCheckVersion = true;
    isTimeRefreshing = true;
    Save();
    GameManager::RefreshUI();
  } else if (isTimeRefreshing) {
    UpdateNetwork();
  }
}
