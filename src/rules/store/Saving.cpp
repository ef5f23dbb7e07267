/*
 * Sends the player's data to the server and keeps trying until it is stored or given up. SaveData
 * merges what is waiting and passes it to TrySave, which builds the requests, sends them and calls
 * itself again after a failure. SaveTogether gathers the saves of a piece of work into one, which
 * Awake uses to keep paid goods and their receipt together. What couldn't be sent stays in unsaved
 * until the next save or until Tick finds the server again.
 */
#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "engine/net/Http.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/NumberUtil.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "network/records/ProtocolRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "rules/store/DataManager.h"

namespace {

// A reply that no trying again mends: the account was deleted, or has many newer logins.
constexpr int kUnknownLogin = 401;
// The waits between the tries grow from 0.5 to 5 seconds, 27.5 in all, not counting the requests
// themselves.
constexpr int kAttempts = 11;
constexpr float kRankingSeconds = 300, kRetrySeconds = 30;

SaveList Categories(DataManager& data, DataType mask) {
  using Builder = std::shared_ptr<InfoBase> (NetworkManager::*)();
  static constexpr struct {
    DataType category;
    Builder build;
  } kCategories[] = {{DataType::User, &NetworkManager::GetUserRequest},
                     {DataType::Time, &NetworkManager::GetTimeRequest},
                     {DataType::Hero, &NetworkManager::GetHeroRequest},
                     {DataType::Purchase, &NetworkManager::GetPurchaseRequest},
                     {DataType::Equipment, &NetworkManager::GetEquipmentRequest},
                     {DataType::Quest, &NetworkManager::GetQuestRequest},
                     {DataType::Quest, &NetworkManager::GetAchievementRequest},
                     {DataType::Skill, &NetworkManager::GetSkillRequest},
                     {DataType::Rune, &NetworkManager::GetRuneRequest},
                     {DataType::Mastery, &NetworkManager::GetMasteryRequest},
                     {DataType::Challenge, &NetworkManager::GetChallengeRequest},
                     {DataType::Collection, &NetworkManager::GetCollectionRequest},
                     {DataType::RebirthShop, &NetworkManager::GetRebithShopRequest},
                     {DataType::Npc, &NetworkManager::GetNpcRequest},
                     {DataType::PassEvent, &NetworkManager::GetPassEventRequest},
                     {DataType::Heroes, &NetworkManager::GetHeroesRequest},
                     {DataType::HeroesFriendship, &NetworkManager::GetHeroesFriendshipRequest},
                     {DataType::Skins, &NetworkManager::GetSkinRequest},
                     {DataType::Setting, &NetworkManager::GetSettingRequest},
                     {DataType::Comeback, &NetworkManager::GetComebackRequest}};
  // Version and hero data are brought up to date before any request is built below.
  if (HasFlag(mask, DataType::User)) data.user->ver = NumberUtil::GetVersionAsNumber();
  if (HasFlag(mask, DataType::Hero)) data.hero->SaveData();
  SaveList list;
  // Rolled back categories are left out, so the lowered values don't replace the real ones on the
  // server. Quest has two rows and yields two requests.
  for (const auto& entry : kCategories)
    if (HasFlag(mask, entry.category) && !data.IsRolledBack(entry.category))
      list.push_back((NetworkManager::Instance()->*entry.build)());
  return list;
}

}  // namespace

void DataManager::SaveData(DataType mask, std::function<void(bool)> onComplete, bool) {
  // While SaveTogether runs, nothing is sent: the masks are merged and the callbacks wait for the
  // one save at its end.
  if (gathersSaves) {
    gathered |= mask;
    if (onComplete) gatheredCallbacks.push_back(std::move(onComplete));
    return;
  }
  if (!onComplete) onComplete = [](bool) {};
  // While receipts are unanswered, whatever is saved may be the goods they paid for, so it is
  // remembered and sent again with each try.
  if (!receipts.empty()) claimed |= mask;
  if (!NetworkManager::Instance()) {
    onComplete(false);
    return;
  }
  if (!Http::IsReachable(NetworkManager::host)) {
    // Who plays goes on: a restart would lose what isn't saved yet.
    unsaved |= mask;
    isServerAway = true;
    onComplete(false);
    return;
  }
  // What an earlier save had to give up travels along.
  mask |= std::exchange(unsaved, DataType{});
  // Counts a save until its final answer, retries included; Tick waits for 0 before it starts one
  // of its own.
  ++openSaves;
  TrySave(
      mask,
      [store = Ref<DataManager>(this), onComplete = std::move(onComplete)](bool saved) {
        // The store may be gone by the time of the answer, but the caller is told all the same.
        if (store) --store->openSaves;
        onComplete(saved);
      },
      1);
}

void DataManager::SaveTogether(const std::function<void()>& work) {
  // A nested call just runs its work, and the outermost one does the saving.
  if (gathersSaves) return work();
  gathersSaves = true;
  try {
    work();
  } catch (const std::exception& error) {
    LogError("what was to be saved together: %s", error.what());  // what it changed still counts
  }
  // Must be lowered before SaveData is called, or that call would be gathered too and never sent.
  gathersSaves = false;
  const auto mask = std::exchange(gathered, DataType{});
  // Nothing was asked for, so nothing is sent. A callback with an empty mask still gets its
  // answer.
  if (mask == DataType{} && gatheredCallbacks.empty()) return;
  SaveData(mask, [callbacks = std::exchange(gatheredCallbacks, {})](bool saved) {
    for (const auto& callback : callbacks) callback(saved);
  });
}

void DataManager::TrySave(DataType mask, std::function<void(bool)> onComplete, int attempt) {
  // Goods and receipts go with each save until one is answered. Were they left to a save that waits
  // for its next try, another could store the goods alone, and the server would hand them out
  // again.
  mask |= claimed;
  // The receipts as sent with this try. One that arrives while the request is under way isn't in
  // this copy and so stays in the store after the answer.
  const std::vector<std::int64_t> paid = receipts;
  SaveList list = Categories(*this, mask);
  // Having nothing to send counts as saved.
  if (list.empty() && paid.empty()) return onComplete(true);
  NetworkManager::Instance()->SaveDataAll(
      list,
      [store = Ref<DataManager>(this), mask, paid, onComplete = std::move(onComplete), attempt](
          NetworkState state, int code) {
        // An error without any code means that no answer came; every other outcome clears the
        // flag.
        if (store) store->isServerAway = state == NetworkState::ERROR && code == 0;
        if (state == NetworkState::DUPLICATED || (state == NetworkState::NORMAL && code == 200)) {
          if (store) {
            std::erase_if(store->receipts, [&](auto id) { return std::ranges::count(paid, id); });
            // As long as a later receipt is open, its goods must go on travelling with it.
            if (store->receipts.empty()) store->claimed = {};
          }
          onComplete(true);
        } else if (code == Duplicated_Device_ID || code == kUnknownLogin) {
          // Another try wouldn't help here, so the player gets a message whose button restarts the
          // game, and the mask isn't kept for later.
          LoadingPop::HidePop();
          MessagePop::Interrupt(code == kUnknownLogin ? LanguageManager::GetNeedLoginText()
                                                      : LanguageManager::GetDuplicatedDeviceText(),
                                LanguageManager::GetConfirmText(),
                                [] { GameSceneManager::Restart(); });
          onComplete(false);
        } else if (attempt < kAttempts) {
          // Built anew then: a resend never carries an older state than the store holds.
          Run::AfterRealtime(0.5f * static_cast<float>(attempt),
                             [store, mask, onComplete, attempt] {
                               if (store) store->TrySave(mask, onComplete, attempt + 1);
                             });
        } else {
          // Out of tries: the next SaveData takes the mask along, at the latest the one started by
          // Tick.
          if (store) store->unsaved |= mask;
          onComplete(false);
        }
      },
      paid);
}

void DataManager::Awake() {
  GameObjectSingleton::Awake();
  // The receipt and the goods fall into the same save. A receipt of 0 means there is none to
  // confirm, and without a store the goods are paid out directly.
  NetworkManager::onClaim = [](std::int64_t receipt, const std::function<void()>& payOut) {
    auto* player = Instance();
    if (!player) return payOut();
    player->SaveTogether([&] {
      if (receipt) player->AddReceipt(receipt);
      payOut();
    });
  };
}

void DataManager::Tick() {
  // Adds up unscaled time, so a paused game counts too. The call that finds the time exceeded
  // resets the timer and returns true. For unsaved data the timer stands still while a save is
  // open, and an unreachable server means another full wait. The retry passes an empty mask
  // because SaveData fetches unsaved itself.
  auto due = [](float& timer, float seconds) {
    if (timer > seconds) {
      timer = 0;
      return true;
    }
    timer += Clock::unscaledDelta;
    return false;
  };
  // A connection that comes back late finds what had to be given up.
  if (unsaved == DataType{})
    unsavedTime = 0;
  else if (openSaves == 0 && due(unsavedTime, kRetrySeconds) &&
           Http::IsReachable(NetworkManager::host))
    SaveData({});
  if (due(myRankingUpdateTicker, kRankingSeconds)) UpdateStageRanking();
}
