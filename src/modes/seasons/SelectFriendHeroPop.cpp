/*
 * Lets the player borrow a companion for a run, from friends or from strangers drawn out of a
 * ranking. Opening starts a chain of requests: the friend list, the friends' data, the ranking if
 * a draw is needed, and the strangers' data. Each step begins in the callback of the one before,
 * and the last builds the list. The outcome goes to onChosen once: true with a companion, true
 * with null for playing alone, or false when the popup is hidden without a choice. Friends count
 * against limits, while strangers cost a video and then a wait.
 */
#include "modes/seasons/SelectFriendHeroPop.h"

#include <algorithm>
#include <utility>

#include "data/records/HeroesData.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "integrations/MaxMediationManager.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"
#include "tabs/party/HeroesItem.h"

namespace {

int Config(ConfigType type, int standard) { return Data().GetIntGameConfig(type, standard); }
int Rankers() { return Config(ConfigType::frozen_ranker_cnt, 3); }
// Clamped, since the configured limit may drop below what is already used: 12 used of 10 gives 0,
// not -2.
int LeftToday() {
  return std::max(0, Config(ConfigType::frozen_mercenary_cnt, 10) - Data().time->fzMcnCnt);
}

// Adds an unused entry when none is found, so even asking can lengthen the list. Don't hold the
// reference across another call, because appending may move the entries.
FriendLocalHistoryData& HistoryOf(PassEventType type, int uid) {
  auto& all = Data().friendLocalHistory;
  const auto found = std::find_if(all.begin(), all.end(), [type, uid](const auto& entry) {
    return entry.eventType == type && entry.uid == uid;
  });
  return found != all.end() ? *found : all.emplace_back(FriendLocalHistoryData{type, uid, 0, true});
}

}  // namespace

void SelectFriendHeroPopItem::SetData(std::shared_ptr<RemoteHeroData> player,
                                      std::shared_ptr<HeroesData> lent, int stranger,
                                      OnSelect callback) {
  data = std::move(player);
  heroData = std::move(lent);
  // A stranger's slot from 0 up, or -1 for a friend. It decides between the lock with its video
  // button and the plain select button.
  place = stranger;
  onSelect = std::move(callback);
  heroUI->SetData(heroData);
  heroUI->expGage->object->SetActive(false);
  lvText->text = LanguageManager::GetLevelText(data->lv);
  nameText->text = data->nick;
  attrText->text = StringUtil::BigIntToShortString(data->attr);
  // Cleared first, so that an unknown server leaves it blank instead of keeping an earlier name.
  serverText->text = "";
  for (const auto& row : SpecDataManager::Instance()->Servers())
    if (row.index == data->server) serverText->text = row.GetName();
  specialBg->SetActive(place >= 0);
  lockObj->SetActive(place >= 0);
  selectObj->SetActive(place < 0);
  UpdateVideo();
}

// For each stranger's slot fzATS holds the second from which a video may be watched again. Watched
// at 1000 with a wait of 60, it holds 1060; at 1045 the button is off and 15 seconds are shown.
// Friends have no slot and return early.
void SelectFriendHeroPopItem::UpdateVideo() {
  const auto& waits = Data().time->fzATS;
  if (place < 0 || place >= int(waits.size())) return;
  const int64_t left = waits[size_t(place)] - int64_t(NetworkManager::NowSeconds());
  adBtnObj->SetActive(left <= 0);
  adDisBtnObj->SetActive(left > 0);
  if (left > 0) adRemainTime->text = LanguageManager::GetLeftTimeString(left);
}

void SelectFriendHeroPopItem::Tick() {
  if (place >= 0) UpdateVideo();
}

void SelectFriendHeroPopItem::OnClick() {
  PlayClick();
  // A tap chooses friends only; strangers reach onSelect through the video's callback.
  if (place < 0 && onSelect) onSelect(*data, heroData);
}

void SelectFriendHeroPopItem::OnClickWatchAD() {
  // The callback may outlive the cell, so `place` is copied and the wait is booked and saved in
  // any case. Only the choice itself needs the cell.
  WatchRewardVideo(
      RewardVideoType::FRIEND_HERO, [self = Ref<SelectFriendHeroPopItem>(this), place = place] {
        auto& waits = Data().time->fzATS;
        if (place < int(waits.size()))
          waits[size_t(place)] =
              int64_t(NetworkManager::NowSeconds()) + Config(ConfigType::frozen_ad_time_sec, 60);
        Data().SaveData(DataType::Time | DataType::Quest);
        if (self && self->onSelect) self->onSelect(*self->data, self->heroData);
      });
}

SelectFriendHeroPop* SelectFriendHeroPop::ShowPop(PassEventType eventType, OnChosen onChosen) {
  auto* pop = GetInstantiateComponent<SelectFriendHeroPop>();
  // Without a popup the run isn't called off: the answer is to go on without a companion.
  if (!pop) return onChosen(true, nullptr), nullptr;
  pop->passEventType = eventType;
  pop->onChosen = std::move(onChosen);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->mercernaryCnt->text = std::to_string(LeftToday());
  auto& waits = Data().time->fzATS;
  // When the configured number of strangers changes, the slots are laid out anew. A zero lies in
  // the past, so nobody has to wait.
  if (int(waits.size()) != Rankers()) waits.assign(size_t(Rankers()), 0);
  LoadingPop::ShowPop();
  Data().UpdateFriendsList([self = Ref<SelectFriendHeroPop>(pop)](const auto& info) {
    if (!self) return;
    if (info) return self->Load();
    ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    // Hide also answers onChosen with false, so the caller isn't left waiting after a failure.
    self->Hide();
  });
  return pop;
}

void SelectFriendHeroPop::Load() {
  // The draw is static and outlives the popup, so it is dropped when another user is signed in.
  // The exchange notes the current uid in the same step.
  if (std::exchange(drawnFor, Data().user->uid) != Data().user->uid) specialRankers.clear();
  auto friends = Data().GetFriendUidList();
  // Friends get the rows that strangers leave: by default 10 - 3 = 7.
  const int most = Config(ConfigType::frozen_expose_cnt, 10) - Rankers();
  if (most > 0 && int(friends.size()) > most) friends.resize(size_t(most));
  LoadingPop::ShowPop();
  Data().UpdateFriendRemoteDataList(
      friends, true, [self = Ref<SelectFriendHeroPop>(this)](const auto&) {
        if (!self) return LoadingPop::HidePop();
        // A complete draw is kept, so closing and opening again doesn't bring other strangers. A
        // shorter one is drawn anew.
        if (int(specialRankers.size()) == Rankers()) return self->LoadRankers();
        // Whoever stands in the stages' ranking may lend a companion.
        NetworkManager::Instance()->UpdateWeeklyRanking(
            StringConst::WEEKLY_STAGE_RANKING, Data().user->GetCheckBestStage(), true,
            Data().GetRankInfo(),
            [self](NetworkState, const std::shared_ptr<WeeklyRankingInfo>& info) {
              if (!self) return LoadingPop::HidePop();
              // If the ranking doesn't answer, the chain still goes on, so that friends can be
              // offered.
              if (info) self->DrawRankers(info->rankings);
              self->LoadRankers();
            });
      });
}

void SelectFriendHeroPop::DrawRankers(
    const std::vector<std::shared_ptr<UserRankingData>>& ranking) {
  // Friends are left out of the draw, or the same player could be offered both as a friend and
  // behind a video.
  const auto friends = Data().GetFriendUidList();
  std::vector<int> strangers;
  for (const auto& entry : ranking)
    if (entry && entry->data && entry->data->h1 != 0 && entry->uid != Data().user->uid &&
        std::find(friends.begin(), friends.end(), entry->uid) == friends.end())
      strangers.push_back(entry->uid);
  specialRankers.clear();
  // Few candidates aren't all taken: somebody is left for the next time.
  for (int i = 0; i < Rankers() && i < int(strangers.size()); ++i) {
    // The list shrinks while `i` grows: with three wanted, 3 candidates give 2 strangers, and 5
    // give all 3. Erasing by value also keeps a uid from being drawn twice.
    const int drawn = Quarnel::Utils::RandomPick(strangers);
    std::erase(strangers, drawn);
    specialRankers.push_back(drawn);
  }
}

void SelectFriendHeroPop::LoadRankers() {
  Data().UpdateFriendRemoteDataList(specialRankers, false,
                                    [self = Ref<SelectFriendHeroPop>(this)](const auto& players) {
                                      // Hidden before `self` is tested, or the loading popup would
                                      // stay when this one is gone.
                                      LoadingPop::HidePop();
                                      if (self) self->Init(players);
                                    });
}

// Makes at most one offer per player. Spec data is updated before metaData is tested, and
// companions without it are dropped; a player left with none isn't offered. The pick is made here,
// so scrolling doesn't change it.
void SelectFriendHeroPop::Add(const std::shared_ptr<RemoteHeroData>& player, int stranger) {
  std::vector<std::shared_ptr<HeroesData>> companions;
  for (const auto& companion : player->heroesList) {
    if (!companion) continue;
    companion->UpdateSpecData();
    if (companion->metaData) companions.push_back(companion);
  }
  if (!companions.empty())
    offers.push_back({player, Quarnel::Utils::RandomPick(companions), stranger});
}

void SelectFriendHeroPop::Init(const Players& rankers) {
  offers.clear();
  // Strangers come first, and their index becomes the slot of their wait in fzATS.
  for (size_t i = 0; i < rankers.size(); ++i) Add(rankers[i], int(i));
  Players friends;
  // With today's loans used up no friends are listed, but strangers stay. Otherwise a friend is
  // listed while below the limit per friend, 1 by default.
  if (LeftToday() > 0)
    for (const auto& player : Data().friendRemoteData)
      if (HistoryOf(passEventType, player->uid).useCnt <
          Config(ConfigType::frozen_friend_select_cnt, 1))
        friends.push_back(player);
  Quarnel::Utils::Shuffle(friends);
  for (const auto& player : friends) Add(player, -1);
  // Cells look up `offers` by index when they are filled, so it must stay unchanged until the list
  // is built again.
  listContainer->InitListData(
      itemPrefab, int(offers.size()), 1, 20, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        const Offer& offer = offers[size_t(index)];
        static_cast<SelectFriendHeroPopItem*>(cell)->SetData(
            offer.player, offer.companion, offer.stranger,
            Guard(this, [this](const RemoteHeroData& player,
                               const std::shared_ptr<HeroesData>& companion) {
              Select(player, companion);
            }));
      });
}

void SelectFriendHeroPop::Select(const RemoteHeroData& player,
                                 const std::shared_ptr<HeroesData>& companion) {
  // An empty onChosen means the answer is already given; a second tap must not count another loan.
  if (!onChosen) return;
  // Must be settled before the draw is cleared, or a stranger would be counted as a friend.
  // Clearing it makes the next opening draw new strangers.
  const bool isStranger =
      std::find(specialRankers.begin(), specialRankers.end(), player.uid) != specialRankers.end();
  specialRankers.clear();
  // A stranger was paid for with a video, so only a friend's loan uses up the two counts.
  if (!isStranger) {
    ++HistoryOf(passEventType, player.uid).useCnt;
    ++Data().time->fzMcnCnt;
    Preference::SavePreference(Pref::FRIEND_HISTORY_DATA, Data().friendLocalHistory,
                               NetworkManager::Instance()->Server());
    Data().SaveData(DataType::Time);
  }
  Answer(true, companion);
}

// onChosen is emptied before it is called, so hiding afterwards finds nothing left to answer and
// can't add a false.
void SelectFriendHeroPop::Answer(bool chosen, std::shared_ptr<HeroesData> companion) {
  if (auto answer = std::exchange(onChosen, {})) answer(chosen, std::move(companion));
  UEPopup::Hide();
}

void SelectFriendHeroPop::OnClickSinglePlay() {
  PlayClick();
  // True with null means that the run goes on without a companion, unlike the false that Hide
  // gives.
  Answer(true, nullptr);
}

// Closing without a choice ends here and is answered with false. After Answer the callback is
// already empty, so this only hides.
void SelectFriendHeroPop::Hide(float tweenDuration, bool usingScaleAnim) {
  if (auto answer = std::exchange(onChosen, {})) answer(false, nullptr);
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

UI_CLASS(SelectFriendHeroPopItem, UEListComponent) {
  BIND_FIELDS(heroUI, lvText, nameText, serverText, attrText, adRemainTime, specialBg, lockObj,
              selectObj, adBtnObj, adDisBtnObj)
  BIND_HANDLERS(OnClick, OnClickWatchAD)
}
UI_CLASS(SelectFriendHeroPop, UEPopup) {
  BIND_FIELDS(mercernaryCnt, listScrollRect, listContainer, itemPrefab)
  BIND_HANDLERS(OnClickSinglePlay)
}
