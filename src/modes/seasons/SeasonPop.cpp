/*
 * Drives the season dialog through the states of a week. ShowPop binds the one instance to a
 * season and Init picks the state: last week's reward to claim, no season running, a player to
 * register, or the ranking to show. Claims, expired weeks and season starts lead back to Init, so
 * the choice is made in one place. Entering runs through OnClickEnter, Join and Play, with dialogs
 * and loading in between. Server replies and dialogs hold a Ref and check it, as the dialog may be
 * gone by then. SeasonMode's pointers to members select the season's fields.
 */
#include "modes/seasons/SeasonPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/progress/PassEventData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/ui/PopupLayer.h"
#include "foundation/ui/UEListContainer.h"
#include "hud/RewardUI.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/WithBundle.h"
#include "modes/seasons/ForestPassPop.h"
#include "modes/seasons/SeasonRankingItem.h"
#include "modes/seasons/SeasonRecharge.h"
#include "modes/seasons/SeasonStoryPop.h"
#include "modes/seasons/SelectFriendHeroPop.h"
#include "modes/seasons/SpringPassPop.h"
#include "modes/seasons/SpringRulePop.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/PassGifts.h"
#include "rules/RewardManager.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kWorstRank = 50;  // of those that are told apart

UserData& User() { return *Data().user; }
// The forest is the default: a type other than Frozen or Spring opens its pass.
void ShowPass(const SeasonMode& season, std::shared_ptr<PassEventData> pass,
              PassPop::OnRefresh onRefresh) {
  switch (season.type) {
    case GameType::Frozen:
      FrozenForestPassPop::ShowPop(std::move(pass), std::move(onRefresh));
      break;
    case GameType::Spring:
      SpringPassPop::ShowPop(std::move(pass), std::move(onRefresh));
      break;
    default:
      ForestPassPop::ShowPop(std::move(pass), std::move(onRefresh));
  }
}

}  // namespace

SeasonPop* SeasonPop::ShowPop(GameType type) {
  // One instance serves the three seasons, so what an earlier season left in it has to be set anew
  // below.
  if (!instance) instance = GetInstantiateComponent<SeasonPop>();
  if (!instance) return nullptr;
  auto& pop = *instance;
  pop.mode = &SeasonMode::Of(type);
  LanguageManager::SetText(pop.titleText.get(), pop.mode->title);
  PlaySound(SoundFX::sfx_popup);
  // These two parts keep a mode pointer of their own and read it when drawing, so they need the
  // new one before the counts and the ranking are filled in.
  pop.recharge->SetMode(*pop.mode);
  pop.myRankingItem->SetMode(*pop.mode);
  pop.Show(DEFAULT_TWEEN_DURATION, false);
  pop.UpdateAutoCount();
  pop.Init();
  return &pop;
}

void SeasonPop::Hide(float tweenDuration, bool usingScaleAnim) {
  // A dialog already hidden returns here, so the pass data is saved once for a closing.
  if (!showing) return;
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  Data().SaveData(DataType::PassEvent);
}

// Callers must stop when this returns false, as the dialog has been hidden by then.
bool SeasonPop::CheckWeek() {
  if (mode->IsOpen()) return true;
  ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  Hide();
  return false;
}

// Safe to call again at a change of state, since it sets the visibility of the sections anew. An
// unclaimed week comes before everything else: it returns before SettingSeason could reset what
// the claim still needs.
void SeasonPop::Init() {
  if (!CheckWeek()) return;
  needReward = mode->IsWeekOver();
  rewardObj->SetActive(needReward);
  passObj->SetActive(!needReward);
  enterObj->SetActive(!needReward);
  leftTimeObj->SetActive(!needReward);
  if (needReward) {
    rankingObj->SetActive(false);
    nextTimeObj->SetActive(false);
    LoadLastWeek();
    return;
  }
  SettingSeason();
  // With a pass running the ranking has its place; without one the dates of the next season take
  // it.
  const bool runs = (Data().*mode->runningPass)() != nullptr;
  rankingObj->SetActive(runs);
  nextTimeObj->SetActive(!runs);
  // Three cases: no running pass shows the coming dates or an empty text, a week other than 0
  // means the player is registered and loads the ranking, and week 0 registers him first.
  if (!runs)
    nextTimeText->text = nextSeason ? nextSeason->start.Text().substr(0, 10) + " ~ " +
                                          nextSeason->end.Text().substr(0, 10)
                                    : "";
  else if (User().*mode->week != 0)
    UpdateRanking();
  else
    Register();
}

void SeasonPop::LoadLastWeek() {
  // Clears the reward of an earlier showing, so that it isn't on view while the request is out.
  priorRankingRewardUI->SetData(nullptr);
  LoadingPop::ShowPop();
  NetworkManager::Instance()->GetLastWeeklyRanking(
      (Data().*mode->key)(),
      [self = Ref<SeasonPop>(this)](NetworkState state, std::shared_ptr<WeeklyRankingInfo> info) {
        LoadingPop::HidePop();
        if (!self) return;
        // A reply with an error or without info closes the dialog instead, for without the old
        // rank there is no way on from this state.
        if (state == NetworkState::NORMAL && info) return self->ShowLastWeek(info);
        ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        self->Hide();
      });
}

void SeasonPop::ShowLastWeek(const std::shared_ptr<WeeklyRankingInfo>& info) {
  // No rank means no ranking reward to claim. Week 0 marks the player as unregistered, and Init
  // then starts over from that.
  if (!info->myInfo || info->myInfo->rank < 1) {
    User().*mode->week = 0;
    User().*mode->lastRank = kWorstRank;
    Data().SaveData(DataType::User);
    return Init();
  }
  // Kept with the claim: until then the room is found by the rank before.
  lastWeekRank = info->myInfo->rank;
  priorRankingText->text = LanguageManager::GetRankingText(lastWeekRank);
  priorRankingRewardUI->SetData((Data().*mode->rankReward)(lastWeekRank));
  // This is the pass that belongs to the player's week, which need not be the one running now.
  const auto pass = mode->WeeksPass();
  rewardEventBtnObj->SetActive(pass && mode->HasPassReward(*pass));
}

void SeasonPop::OnClickRankingReward() {
  PlayClick();
  // A lastWeekRank of 0 means that the ranking hasn't arrived or that the reward has been taken,
  // so an early or a second click does nothing.
  if (!showing || !needReward || lastWeekRank == 0 || !CheckWeek()) return;
  const auto reward = priorRankingRewardUI->Data();
  RewardList list;
  // The week ends with its reward or not at all.
  Data().SaveTogether([&] {
    // Ranks beyond 50 are stored alike: 7 stays 7, while 320 becomes 50. Register sends this value
    // when the season has sections.
    User().*mode->lastRank = std::min(lastWeekRank, kWorstRank);
    // Locks out a second claim. The pass gifts just below are collected before the resets, because
    // the resets clear the progress they are measured by.
    lastWeekRank = 0;
    // What the week has reached in its pass goes with it.
    if (const auto pass = mode->WeeksPass()) list = TakeReached(*pass, (Data().*mode->gained)());
    ((*Data().hero).*mode->reset)();
    (Data().*mode->resetPass)();
    if (reward) Append(list, RewardManager::GetReward(reward));
    // SaveRewards tells which data the rewards touched; the other flags add what this block
    // changed itself.
    Data().SaveData(RewardManager::SaveRewards(list, mode->ranking) | DataType::User |
                    DataType::Hero | DataType::Time);
  });
  GameManager::RefreshUI();
  // The claim is complete and saved, so the dialog can move on to the new week before the rewards
  // are shown on top.
  Init();
  RewardList shown;
  AddAlike(shown, list);
  if (!shown.empty()) RewardsPop::ShowPop(std::move(shown), nullptr);
}

void SeasonPop::SettingSeason() {
  const auto running = (Data().*mode->runningPass)();
  // The two can differ: after a season has ended, held may still be its pass while running is the
  // next one or null. A registered player keeps the held one; for an unregistered player the
  // difference leads to a reset.
  const auto held = mode->WeeksPass();
  // Who is registered takes the gifts of a season that has ended with its week's reward, also while
  // the new week isn't counted yet. Who isn't has nothing left to take.
  if (!held || (User().*mode->week == 0 && held != running)) {
    ((*Data().hero).*mode->reset)();
    (Data().*mode->resetPass)();
  }
  // Finds the nearest season still to come: of starts in 10 and in 3 days, the one in 3 days
  // stays. It remains null when none is ahead.
  nextSeason = nullptr;
  const DateTime now = NetworkManager::UtcNow();
  for (const auto& row : SpecDataManager::Instance()->PassEvents())
    if (row.type == mode->pass && row.start > now && (!nextSeason || row.start < nextSeason->start))
      nextSeason = &row;
}

void SeasonPop::Register() {
  LoadingPop::ShowPop();
  const int week = (*Data().time).*mode->currentWeek;
  // The week's number is appended to the board's name, so each week has a key of its own.
  const std::string key = mode->board + std::to_string(week);
  // Mode and week are captured as they are now. The reply is then booked to the season and week it
  // was asked for, even if the dialog has been closed or shows another season.
  auto onResult = [self = Ref<SeasonPop>(this), mode = mode, week](
                      NetworkState state, const std::shared_ptr<SectionInfoResponse>& reply) {
    LoadingPop::HidePop();
    if (state != NetworkState::NORMAL || !reply || !reply->data)
      return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    const auto& counts = reply->data->countList;
    // Takes the first room with space: with counts 100, 100, 40 and a maximum of 100 that is room
    // 2. When every room is full, room 0 is used.
    const auto free = std::find_if(counts.begin(), counts.end(),
                                   [&reply](int count) { return count < reply->data->max; });
    User().*mode->week = week;
    User().*mode->room = free == counts.end() ? 0 : int(free - counts.begin());
    Data().SaveData(DataType::User);
    // The registration is already saved; only the display needs the dialog.
    if (self) self->UpdateRanking();
  };
  auto* network = NetworkManager::Instance();
  // A season with sections also sends the last rank with its request.
  if (mode->hasSections)
    network->GetSectionInfo(User().uid, key, week, User().*mode->lastRank, std::move(onResult));
  else
    network->GetSectionInfo(User().uid, key, week, std::move(onResult));
}

void SeasonPop::UpdateRanking() {
  LoadingPop::ShowPop();
  // Posting the stored score is also how the ranking is fetched, as the reply carries the player's
  // own entry and the list.
  mode->PostScore(User().*mode->score, [self = Ref<SeasonPop>(this)](
                                           const std::shared_ptr<WeeklyRankingInfo>& info) {
    LoadingPop::HidePop();
    if (!info) return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    if (!self) return;
    // The player's own entry gets the local record, because a row without data stays unfilled.
    if (info->myInfo) info->myInfo->data = Data().GetRankInfo();
    self->myRankingData = info->myInfo;
    self->rankings = info->rankings;
    self->myRankingItem->SetData(info->myInfo);
    // The cells are filled through a callback that reads rankings by index, so the list must be
    // stored before this call.
    self->listContainer->InitListData(self->itemPrefab, int(self->rankings.size()), 1, 20,
                                      self->listScrollRect.get(),
                                      [pop = self.get()](int index, UEListComponent* cell) {
                                        auto* row = static_cast<SeasonRankingItem*>(cell);
                                        // Cells have to know their season first, as SetData looks
                                        // up the rank's reward through it.
                                        row->SetMode(*pop->mode);
                                        row->SetData(pop->rankings[size_t(index)]);
                                      });
  });
}

void SeasonPop::Tick() {
  // The back key closes the panel on top first.
  if (recharge->object->ActiveSelf() && IsTopmost() && PopupLayer::TakeBack())
    recharge->OnClickClose();
  UEPopup::Tick();
  if (!showing || needReward) return;
  // Unscaled time keeps the countdown going while the game's own time is slowed or stopped. As
  // accTime starts at 1, the first tick that gets here updates at once.
  accTime += Clock::unscaledDelta;
  if (accTime < 1) return;
  accTime = 0;
  UpdatePass();
}

// Once a second, looks for what time alone can change: the season closing, the week running out,
// or the next season starting.
void SeasonPop::UpdatePass() {
  if (!CheckWeek()) return;
  if (mode->IsWeekOver()) return Init();
  const auto pass = (Data().*mode->runningPass)();
  const DateTime now = NetworkManager::UtcNow();
  if (pass) {
    redDot->SetActive(mode->HasPassReward(*pass));
    LanguageManager::SetText(
        leftTimeText.get(),
        LanguageManager::GetLeftTimeString(static_cast<int64_t>(pass->metaData->end - now)));
  } else {
    LanguageManager::SetText(leftTimeText.get(), LanguageID::COMMON_CHECKING_DATE);
  }
  // Init looks for starts later than now, so the season that has just begun is replaced and
  // doesn't set this off every second.
  if (nextSeason && nextSeason->start <= now) Init();
}

void SeasonPop::UpdateAutoCount() {
  autoCountText->text = std::to_string((*Data().time).*mode->autoLeft);
}

void SeasonPop::ShowEnterGuide() { enterGuide->SetActive(true); }

void SeasonPop::OnClickPass() {
  PlayClick();
  ShowPass(*mode, (Data().*mode->runningPass)(), {});
}

// Opens the pass of the week held, not the running one. When the pass reports that it has gone,
// the state behind the dialog is out of date and is worked out again.
void SeasonPop::OnClickPassEnd() {
  PlayClick();
  ShowPass(*mode, mode->WeeksPass(), Guard(this, [this](bool hasGone) {
    if (hasGone) Init();
  }));
}

void SeasonPop::OnClickRecharge() {
  PlayClick();
  recharge->Show();
}

void SeasonPop::OnClickStory() { SeasonStoryPop::ShowPop(mode->type); }

void SeasonPop::OnClickEnter() {
  PlayClick();
  if (!showing || needReward) return;
  // Tells the player to wait but leaves the dialog open, unlike CheckWeek.
  if (!mode->IsOpen()) return ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  enterGuide->SetActive(false);
  // The week may end while the player chooses.
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(mode->title), mode->loadout,
                              [self = Ref<SeasonPop>(this)] {
                                if (self && self->showing) self->Join();
                              });
}

void SeasonPop::Join() {
  if (mode->type == GameType::Spring &&
      Preference::LoadPreference(Pref::SPRING_FIRST_ENTER, true)) {
    SpringRulePop::ShowPop([self = Ref<SeasonPop>(this), presets = BorrowedPresets::Current()] {
      if (!self) return;
      // Must be stored before Join runs again, or the rules would come up a second time instead of
      // the game.
      Preference::SavePreference(Pref::SPRING_FIRST_ENTER, false);
      self->Join();
    });
    return;
  }
  // The season's assets are needed before the map is built, so the way in goes on from this
  // callback.
  WithBundle(mode->bundle, [self = Ref<SeasonPop>(this)] {
    if (!self) return;
    // Only the frozen valley asks for a friend's hero; the other seasons start right away.
    if (self->mode->type != GameType::Frozen) return self->Play();
    SelectFriendHeroPop::ShowPop(PassEventType::FROZEN,
                                 [self, presets = BorrowedPresets::Current()](
                                     bool chosen, std::shared_ptr<HeroesData> lent) {
                                   // Backing out of the choice ends the entry here and leaves the
                                   // season dialog as it was.
                                   if (!chosen || !self) return;
                                   // Handed over before Play, since the run starts inside it.
                                   InGameManager::Instance()->FrozenFriendHero = std::move(lent);
                                   self->Play();
                                 });
  });
}

void SeasonPop::Play() {
  if (mode->IsWeekOver()) return;  // since he began to choose
  const auto pass = (Data().*mode->runningPass)();
  const HeroInfoData& hero = *Data().hero;
  // Whole hours, rounded down: 5400 seconds left are logged as 1. Without a running pass it is 0.
  const int hours = pass ? int((pass->metaData->end - NetworkManager::UtcNow()) / 3600) : 0;
  if (auto* events = AppEventManager::Instance())
    events->LogRankingDungeonStartData(
        mode->word, User().*mode->room, myRankingData ? myRankingData->rank : 0,
        User().*mode->score / 10000, static_cast<int>((Data().*mode->balance)()), hours,
        hero.*mode->levels[0], hero.*mode->levels[1], hero.*mode->levels[2], pass && pass->vip,
        pass && pass->vvip);
  PlayClick();
  // A run begins at wave 1, whatever the best score.
  InGameManager::Instance()->PlaySeason(mode->type, 1);
  Hide();
}

UI_CLASS(SeasonPop, UEPopup) {
  BIND_FIELDS(recharge, listScrollRect, listContainer, itemPrefab, myRankingItem, leftTimeObj,
              leftTimeText, priorRankingText, nextTimeText, autoCountText, priorRankingRewardUI,
              redDot, nextTimeObj, rewardObj, rewardEventBtnObj, enterGuide, rankingObj, passObj,
              enterObj)
  BIND_HANDLERS(OnClickEnter, OnClickRankingReward, OnClickPass, OnClickPassEnd, OnClickRecharge,
                OnClickStory)
}
