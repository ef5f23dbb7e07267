// Which buttons of the menus wear a red dot: something waits there.
#include <algorithm>
#include <climits>

#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/AchievementData.h"
#include "data/records/progress/PassEventData.h"
#include "data/records/progress/QuestData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/EventPop.h"
#include "foundation/core/ServerTime.h"
#include "foundation/settings/Preference.h"
#include "hud/ButtonUI.h"
#include "hud/Shown.h"
#include "network/records/FriendRecords.h"
#include "network/records/RaidRecords.h"
#include "rules/GameManager.h"
#include "rules/PassGifts.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"

namespace {

// Tells whether some quest is done, not yet rewarded and accepted by the test. A quest without
// metaData is passed over first, because the test is given that row by reference. The search stops
// at the first match.
template <class Test>
bool AnyQuestWaits(Test test) {
  const auto& quests = Data().quests;
  return std::any_of(quests.begin(), quests.end(), [&](const auto& quest) {
    return quest->metaData && quest->IsDone() && !quest->rewarded && test(*quest->metaData);
  });
}
// Both ends belong to the range, so (0, 0) asks for set 0 alone and (1001, 1003) for three sets.
bool AnyQuestOfSet(int first, int last) {
  return AnyQuestWaits([&](const auto& row) { return row.set_id >= first && row.set_id <= last; });
}

}  // namespace

// Works out the dots from the player's data each time it is called. Those for friends and raids
// are not set here: they follow the server's lists through UpdateCompany.
void ButtonUI::UpdateRedDot() {
  const auto& time = *Data().time;
  const auto* state = GameManager::Instance();
  const double now = ServerTime::NowSeconds();

  // Two things are needed: the waiting time must be over and the count must still be below its
  // maximum.
  SetShown(chestRedDot, now > double(time.nFCT) && time.fCC < NumberConst::MIMIC_AD_MAX_COUNT);
  SetShown(masteryRedDot, state && state->ExistNewMasteryPoint);
  SetShown(mailboxRedDot, state && state->ExistsPost);
  SetShown(attendanceRedDot, !time.bAttR);
  SetShown(questRedDot, AnyQuestOfSet(0, 0));
  SetShown(acheivementRedDot,
           std::any_of(Data().achievements.begin(), Data().achievements.end(),
                       [](const auto& a) { return a->metaData && a->IsDone(); }));
  // Without pass data the dot is left in the state it already had; the same goes for the frozen
  // one.
  if (const auto pass = Data().ForestPassData())
    SetShown(forestRedDot, HasGifts(*pass, Data().AccSprit()));
  if (const auto pass = Data().FrozenPassData())
    SetShown(frozenRedDot, HasGifts(*pass, Data().AccFrozenSpirit()));
  // Reads the dots themselves, so it has to come after the forest and frozen ones are set. The
  // raid dot counts as the last UpdateCompany left it.
  SetShown(modesRedDot, IsShown(forestRedDot) || IsShown(frozenRedDot) || IsShown(raidRedDot));
  // The earliest of the three times decides: with 100, 200 and 300, the dot is on from just after
  // 100.
  SetShown(dungeonRedDot,
           now > double(std::min({time.nextCoinDGT, time.nextEquipDGT, time.nextExpDGT})));
  SetShown(vipRedDot, time.dVip == -1);
  SetShown(challengeRedDot, AnyQuestOfSet(1001, 1003));
  // One video whose id is not in the history is enough to light the dot.
  const auto videos = SpecDataManager::Instance()->GetMyLangaugeVideoList();
  SetShown(videoRedDot, std::any_of(videos.begin(), videos.end(), [&](const auto* video) {
             return std::find(time.vHistory.begin(), time.vHistory.end(), video->id) ==
                    time.vHistory.end();
           }));

  // Takes the first pass of this type; a pass without metaData can't be judged and is skipped.
  const auto weekPass =
      std::find_if(Data().passEvents.begin(), Data().passEvents.end(), [](const auto& pass) {
        return pass->metaData && pass->metaData->type == PassEventType::EVENT_7;
      });
  // Must be tested before weekPass is followed, since the end of the list can't be dereferenced.
  // The mark stays until the stored preference equals the id of this pass.
  const bool hasPass = weekPass != Data().passEvents.end();
  SetShown(eventNewObj,
           hasPass && Preference::LoadPreference(Pref::PASS_EVENT_NEW, 0) != (*weekPass)->id);
  SetShown(eventRedDot, EventPop::HasReward());
  SetShown(collectionRedDot, Data().HasCollectionBonus());
}

void ButtonUI::UpdateCompany(const FriendInfoData& friends) {
  SwitchRedDot(friendsRedDot, !friends.friends_request.empty());
}

// A waiting result lights the dot whatever else holds. Otherwise the user must have joins left for
// the day, and some raid must belong to another user, have a JoinCount of 0 and still have time on
// it.
void ButtonUI::UpdateCompany(const RaidListData& raids) {
  const UserData& user = *Data().user;
  const auto isOpen = [&user](const auto& raid) {
    return raid->uid != user.uid && !RaidRules::JoinCount(*raid) &&
           RaidRules::SecondsLeft(*raid) > 0;
  };
  SwitchRedDot(raidRedDot,
               !raids.result_list.empty() || (user.drc < RaidRules::FriendsADay() &&
                                              std::ranges::any_of(raids.raid_list, isOpen)));
}

// An unchanged dot returns at once, so the refresh of the whole interface runs only when there is
// something new to show.
void ButtonUI::SwitchRedDot(const Ref<GameObject>& dot, bool shown) {
  if (IsShown(dot) == shown) return;
  SetShown(dot, shown);
  GameManager::RefreshUI();  // the menus that hold it have one too
}

// Asks what the dots show, not the data behind them, so the answer is as fresh as their last
// update. The event dot counts on this side and on the left one.
bool ButtonUI::IsShowRightRedDot() const {
  return IsShown(mailboxRedDot) || IsShown(vipRedDot) || IsShown(attendanceRedDot) ||
         IsShown(questRedDot) || IsShown(acheivementRedDot) || IsShown(collectionRedDot) ||
         IsShown(eventRedDot) || IsShown(videoRedDot) || IsShown(friendsRedDot);
}

// Has to name each dot of its side; a new dot left out here would light its own button but not
// this answer.
bool ButtonUI::IsShowLeftRedDot() const {
  return IsShown(forestRedDot) || IsShown(frozenRedDot) || IsShown(eventRedDot) ||
         IsShown(rebirthRedDot) || IsShown(dungeonRedDot) || IsShown(masteryRedDot) ||
         IsShown(chestRedDot) || IsShown(challengeRedDot) || IsShown(raidRedDot);
}
