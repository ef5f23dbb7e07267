/*
 * Shows the challenges as tabs of one dialog and handles their tickets, ranking, daily reward and
 * sweeps. Init loads the record of the open tab and redraws all of it; a change of tab, a new day
 * and a claimed reward go through it again. A record from an earlier day blocks play until
 * CheckPriorData has settled it, by a reward to claim or, without one, by starting the new day at
 * once. Server answers come late, so their handlers keep the record they asked for and compare it
 * with the one now open.
 */
#include "modes/challenge/ChallengePop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/QuestData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/Packages.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/GameUI.h"
#include "hud/RewardUI.h"
#include "integrations/MaxMediationManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/challenge/Challenge.h"
#include "modes/challenge/ChallengeMapManager.h"
#include "modes/challenge/ChallengeQuestPop.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "modes/minigames/MineJackpotResultPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

constexpr float kListTop = 318, kPotHeight = 76;
constexpr int kBestRun = 9420, kChests = 9421;       // texts
// A tower score holds its floor in the millions, a boss score its chests in the ten thousands, as
// ChallengeBossMapManager::ResultRecord packs them.
constexpr int64_t kFloor = 1000000, kChest = 10000;  // in a score

// Depends on the player's current VIP grade. The same number is the day's allowance, the size of a
// bought pack and the limit for videos.
int TriesADay() {
  const auto& vip = Data().GetCurVipData();
  return vip.challenge_try;
}
bool HasClaimableQuest(ChallengeType type) {
  const auto& quests = Data().quests;
  return std::any_of(quests.begin(), quests.end(), [type](const auto& quest) {
    return quest->metaData->set_id == ToInt(type) && quest->IsDone() && !quest->rewarded;
  });
}
// Those who are still led through the game may play while the scores are counted.
bool DayIsOpen() {
  if (GameManager::CanPlayDailyRankingContents() ||
      !MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION))
    return true;
  ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  return false;
}
}  // namespace

std::string ReachedText(ChallengeType type, int64_t score) {
  const auto say = [](const std::string& text, int64_t count) {
    return StringUtil::Format(text, StringUtil::Grouped(count));
  };
  // The division drops what lies below a full floor or chest: a tower score of 7250000 is floor 7,
  // a boss score of 34250 is 3 chests. A treasure score is itself the number of monsters.
  if (type == ChallengeType::TOWER)
    return say(LanguageManager::GetText(LanguageID::COMMON_FLOOR_NUM), score / kFloor);
  if (type == ChallengeType::BOSS) {
    StringUtil::Arg chests(score / kChest);  // a number, for its plural
    chests.text = StringUtil::Grouped(score / kChest);
    return StringUtil::Format(LanguageManager::GetText(kChests), chests);
  }
  return say(LanguageManager::GetText(LanguageID::COMMON_MONSTER_COUNT), score);
}

// What is missing to a chest in one run isn't made up by another.
std::string ReachedToday() {
  int64_t whole = 0;
  // Each run is cut to full chests before adding: 34250 and 25900 make 30000 + 20000, so 5 chests,
  // where their plain sum of 60150 would show 6.
  for (const int64_t run : Data().GetChallengeDataByType(ChallengeType::BOSS)->cRecords)
    whole += run - run % kChest;
  return ReachedText(ChallengeType::BOSS, whole);
}

void ChallengeRankingPopItem::SetData(const std::shared_ptr<UserRankingData>& entry) {
  RankingRow::SetData(entry);
  if (!entry || !entry->data) return;
  const bool isMine = entry->uid == Data().user->uid;
  // The single runs are known here only for the player; for others there is just the posted score,
  // whose parts can't be told apart.
  reachedText->text =
      type == ChallengeType::BOSS && isMine ? ReachedToday() : ReachedText(type, entry->score);
  scoreText->object->SetActive(type != ChallengeType::TREASURE);  // where it says more
  scoreText->text = StringUtil::Format(LanguageManager::GetText(LanguageID::CHALLENGE_TOWER_TEXT),
                                       StringUtil::Grouped(entry->score));
  rewardUI->SetData(Data().GetChallengeRewardData(ToInt(type), entry->rank));
}

ChallengePop* ChallengePop::ShowPop(ChallengeType type) {
  // One dialog is kept and used again. The tab has to be set before Init, which reads the record
  // through it.
  if (!Instance) Instance = GetInstantiateComponent<ChallengePop>();
  if (!Instance) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  if (!Instance->showing) Instance->Show(DEFAULT_TWEEN_DURATION, false);
  for (int tab = 0; tab < int(std::size(kChallenges)); ++tab)
    if (kChallenges[tab].type == type) Instance->curTab = tab;
  Instance->Init();
  return Instance.get();
}

void ChallengePop::Awake() {
  // The day that ends while it is open is to be paid as well.
  if (auto* game = GameManager::Instance())
    game->DayTransitionDelegate.Add(this, [this] {
      // A closed dialog needs nothing here, as ShowPop runs Init anyway.
      if (showing) Init();
    });
}

bool ChallengePop::IsOfToday() const { return data->dateNumber == Data().time->latLogin; }
// A dateNumber of 0 means no try yet, so there is no day to pay for.
bool ChallengePop::IsOver() const { return data->dateNumber != 0 && !IsOfToday(); }

void ChallengePop::Init() {
  const Challenge& mode = kChallenges[curTab];
  data = Data().GetChallengeDataByType(mode.type);
  if (!data) return;
  // Until the first try nothing but the patron's grade counts.
  if (data->dateNumber == 0 && data->adC + data->jewelC == 0) data->ticket = TriesADay();
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  chestItem->SetData(std::make_shared<RewardData>(RewardType::CHEST, mode.chest, 1));
  chestItem->valueText->text.clear();
  LanguageManager::SetText(titleText.get(), data->ChallengeName());
  // These stay hidden until ShowRanking has an answer, so the ranking of the tab before isn't left
  // standing.
  myRankingItem->object->SetActive(false);
  jackpotInfo->object->SetActive(false);
  waveRankingRect->object->SetActive(false);
  rankingTitle->object->SetActive(false);
  // There is no ranking before the day's first try, nor while the scores are counted.
  introObj->SetActive(data->dateNumber == 0 ||
                      (IsOfToday() && !GameManager::CanPlayDailyRankingContents()));
  introImage->sprite = mode.icon;
  std::string intro = data->metaData->GetDesc();
  if (mode.type == ChallengeType::TOWER)
    intro += "\n" + LanguageManager::GetText(LanguageID::CHALLENGE_TOWER_DESC_TEXT);
  LanguageManager::SetText(introText.get(), intro);
  // Comes before UpdateData, which takes from priorRankingObj whether the play buttons may show.
  CheckPriorData();
  if (IsOfToday()) LoadRankingInfo();
  UpdateData();
}

// Nothing can be pressed until the answer is there.
void ChallengePop::Post(int64_t score, int day, bool withList,
                        std::function<void(NetworkState, const Ranking&)> onAnswer) {
  LoadingPop::ShowPop();
  // The board is picked by the tab open at this moment. The tab may differ when the answer comes,
  // which is why callers hold on to their record.
  NetworkManager::Instance()->UpdateDailyRanking(
      ChallengeMapManager::RankingKey(kChallenges[curTab].type), score, day, withList,
      Data().GetRankInfo(),
      [answer = Guard(this, std::move(onAnswer))](NetworkState state, const Ranking& info) mutable {
        LoadingPop::HidePop();
        answer(state, info);
      });
}

// The reward of a day that ended has to be taken before a new one begins.
void ChallengePop::CheckPriorData() {
  const bool isOver = IsOver();
  priorRankingObj->SetActive(isOver);
  priorRankingRewardUI->SetData(nullptr);
  priorRankText->text.clear();
  if (!isOver) return;
  // Posted under the day the record belongs to, not under today, and without the list, as only the
  // own rank is needed.
  Post(data->GetRecord(), data->dateNumber, false,
       [this, record = data](NetworkState state, const Ranking& info) {
         // Nothing changes on a failure: the old day stays open and the play buttons hidden until
         // a later Init asks again.
         if (state != NetworkState::NORMAL || !info) return;
         const int rank = info->myInfo ? info->myInfo->rank : 0;
         const auto reward = rank > 0 ? Data().GetChallengeRewardData(record->id, rank) : nullptr;
         // No rank or no reward for it leaves nothing to claim, so the day is closed here. That
         // holds for the record asked about even if another tab is open.
         if (!reward) StartNewDay(record);
         if (record != data) return;  // another tab is open by now
         // dateNumber is today's now, so this second pass finds nothing to pay and goes on to the
         // ranking.
         if (!reward) return Init();
         LanguageManager::SetText(
             priorRankText.get(),
             StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_RANKING_NUM), rank));
         priorRankingRewardUI->SetData(reward);
       });
}

void ChallengePop::OnClickRankingReward() {
  PlayClick();
  const auto reward = priorRankingRewardUI->Data();
  // There is no reward until the answer has come, and none after a claim, because Init clears it;
  // a second press ends here.
  if (!showing || !reward) return;
  // The reward and the start of the new day go into one block, since the old dateNumber is what
  // allows the claim.
  Data().SaveTogether([&] {
    const auto rewards = RewardManager::GetReward(reward);
    const DataType changed = RewardManager::SaveRewards(rewards, CurrencyLocation::Achievement);
    Data().SaveData(changed | DataType::Quest);
    StartNewDay(data);
  });
  GameManager::RefreshUI();
  if (auto* ui = GameUI::Instance())
    ui->ShowJewelAddFx(5, priorRankingRewardUI->object->Position(), true);
  Init();
}

// Works on the record it is given, not on the open tab's. The bests stay; tickets, videos,
// purchases and the day's runs begin anew.
void ChallengePop::StartNewDay(const std::shared_ptr<ChallengeData>& record) {
  record->dateNumber = Data().time->latLogin;
  record->adC = record->jewelC = 0;
  record->cRecords = {};
  record->ticket = TriesADay();
  Data().SaveData(DataType::Challenge);
}

void ChallengePop::LoadRankingInfo() {
  if (!GameManager::CanPlayDailyRankingContents()) return;
  // The post also fetches the list, so it is sent even when the score is unchanged.
  Post(data->GetRecord(), Data().time->latLogin, true,
       [this, record = data](NetworkState state, const Ranking& info) {
         if (record == data && state == NetworkState::NORMAL && info) ShowRanking(info);
       });
}

void ChallengePop::ShowRanking(const Ranking& info) {
  // Kept in a member because the list asks for its rows later, while it is scrolled, when info is
  // gone.
  ranking = info;
  const ChallengeType type = kChallenges[curTab].type;
  const bool isBoss = type == ChallengeType::BOSS;
  if (ranking->myInfo) {
    // The own row shows the player's data as it is here, not as the server last had it.
    ranking->myInfo->data = Data().GetRankInfo();
    myRankingItem->type = type;
    myRankingItem->SetData(ranking->myInfo);
  }
  waveRankingRect->object->SetActive(true);
  rankingTitle->object->SetActive(true);
  // The pot stands above the list.
  auto* place = RectTransform::Of(waveRankingRect->object);
  // Only the top edge moves: -318 as a rule, -318 - 76 = -394 for the boss.
  place->SetOffsetMax({place->OffsetMax().x, isBoss ? -kListTop - kPotHeight : -kListTop});
  wavelistContainer->InitListData(itemPrefab, static_cast<int>(ranking->rankings.size()), 1, 20,
                                  waveRankingRect.get(),
                                  [this, type](int index, UEListComponent* cell) {
                                    auto* row = static_cast<ChallengeRankingPopItem*>(cell);
                                    row->type = type;
                                    row->SetData(ranking->rankings[size_t(index)]);
                                  });
  jackpotInfo->object->SetActive(isBoss);
  if (!isBoss) return;
  NetworkManager::Instance()->GetJackpotState(
      "MINE", Guard(this, [this](NetworkState state, const auto& answer) {
        if (state == NetworkState::NORMAL && answer && answer->data)
          jackpotInfo->SetData(*answer->data);
      }));
}

void ChallengePop::UpdateData() {
  const int tries = TriesADay(), left = data->ticket;
  // While an earlier day waits for its reward, none of the four ways to play or get tickets is
  // offered.
  const bool isOpen = !priorRankingObj->ActiveSelf();
  LanguageManager::SetText(
      ticketText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::CHALLENGE_PLAY_TEXT), left, tries));
  sweepText->text = StringUtil::Grouped(Data().Sweep());
  const ChallengeType type = kChallenges[curTab].type;
  bestRunText->text =
      StringUtil::Format(LanguageManager::GetText(kBestRun), ReachedText(type, data->bestRecord));
  bestRecordText->text =
      StringUtil::Format(LanguageManager::GetText(LanguageID::CHALLENGE_TOWER_TEXT),
                         StringUtil::Grouped(data->bestRecord));
  bestRewardText->text = StringUtil::Grouped(data->bestReward);
  challengePlayButton->SetActive(isOpen && left >= 1);
  challengeSweepButton->SetActive(isOpen && left >= 1 && data->bestReward > 0);
  // Video and jewels come up only when the tickets are used up. With 3 tries a day there are up to
  // 3 videos; purchases have no such limit, only a price.
  challengeADButton->SetActive(isOpen && left < 1 && data->adC < tries);
  challengeJewelButton->SetActive(isOpen && left < 1);
  jewelCountText->text = "+" + std::to_string(tries);
  jewelPriceText->text = StringUtil::Grouped(data->JewelPrice());
  const auto* missions = MissionManager::Instance();
  const auto guide = missions ? missions->CurGuideMission : GuideMissionType::NONE;
  // The lists of tab objects have to follow the order of kChallenges, with an entry for each row.
  // The guide marks a tab only while it is closed; once it is open, startGuideObj takes over.
  for (size_t tab = 0; tab < std::size(kChallenges); ++tab) {
    const Challenge& mode = kChallenges[tab];
    tabObjs[tab]->SetActive(MissionManager::CanUseContents(mode.mission));
    tabGuideObjs[tab]->SetActive(guide == mode.mission && int(tab) != curTab);
    redDots[tab]->SetActive(HasClaimableQuest(mode.type));
  }
  startGuideObj->SetActive(guide == kChallenges[curTab].mission);
  questRedDot->SetActive(HasClaimableQuest(kChallenges[curTab].type));
}

void ChallengePop::OnClickTab(int tab) {
  PlayClick();
  if (!showing || tab == curTab) return;
  curTab = tab;
  Init();
}

void ChallengePop::OnClickChallengeQuest() {
  PlayClick();
  if (showing) ChallengeQuestPop::ShowPop(this, data);
}

void ChallengePop::OnClickStartChallenge() {
  PlayClick();
  if (!showing || data->ticket < 1 || !DayIsOpen()) return;
  const Challenge& mode = kChallenges[curTab];
  // Asked before the loadout is chosen, so a full inventory doesn't waste that step or a ticket.
  if (mode.type == ChallengeType::TOWER && !Data().HasInvenSpace()) {
    NeedMoreInvenPop::ShowPop();
    return;
  }
  // Runs only after the choice in SkillRuneSelectPop, so the type is copied now and the day
  // checked again then. The ticket itself is taken in GameManager::StartChallenge.
  auto start = Guard(this, [this, type = mode.type] {
    if (IsOver()) return;  // since he began to choose; that day is to be paid first
    GameManager::PlayChallenge(ToInt(type));
    Hide();
  });
  const auto* tabs = TabUI::Instance();
  // Without the rune tab there is no loadout to choose for the treasure, so it starts directly.
  if (mode.type == ChallengeType::TREASURE && tabs && !tabs->CanShowRune()) return start();
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(mode.title), mode.loadout, start);
}

void ChallengePop::OnClickBuyTicket() {
  PlayClick();
  if (!DayIsOpen()) return;
  if (Data().Jewel() < data->JewelPrice()) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::AskToSpend(data->JewelPrice(), Guard(this, [this] {
                           // The balance and the day may have changed while the question was open,
                           // so both are checked again. The price is held before jewelC goes up,
                           // so one number is checked, charged and logged.
                           const int price = data->JewelPrice();
                           if (!showing || IsOver() || Data().Jewel() < price) return;
                           data->ticket += TriesADay();
                           ++data->jewelC;
                           Data().UseJewel(price, CurrencyLocation::CHALLENGE);
                           Data().SaveData(DataType::User | DataType::Challenge);
                           if (auto* events = AppEventManager::Instance())
                             events->LogJewelInChallengeEvent(price);
                           GameManager::RefreshUI();
                           UpdateData();
                         }));
}

void ChallengePop::OnClickADChallenge() {
  if (!showing || data->adC >= TriesADay() || !DayIsOpen()) return;
  // The ticket goes to the record the video was started for, even if the tab changed or the dialog
  // closed meanwhile. The dialog is needed only to redraw.
  WatchRewardVideo(RewardVideoType::CHALLENGE, [pop = Ref<ChallengePop>(this), record = data] {
    ++record->ticket;
    ++record->adC;
    Data().SaveData(DataType::Quest | DataType::Challenge);
    if (pop) pop->UpdateData();
  });
}

void ChallengePop::OnClickQuickChallenge() {
  PlayClick();
  if (!showing || data->ticket < 1 || !DayIsOpen()) return;
  if (Data().Sweep() < 1) {
    SweepTicketPackagePop::ShowPop(Guard(this, [this](bool) { UpdateData(); }));
    return;
  }
  MessagePop::Ask(LanguageID::MSG_ASK_USE_SWEEP_TICKET, Guard(this, [this] {
                    if (!showing || IsOver()) return;
                    // A sweep repeats the best result, so there has to be one.
                    if (data->bestReward == 0)
                      ToastPop::ShowPop(LanguageID::MSG_NEED_RECORD_FOR_SWEEP);
                    else
                      Sweep();
                  }));
}

void ChallengePop::Sweep() {
  // Checked once more, as time has passed since the question was asked.
  if (data->ticket < 1 || Data().Sweep() < 1) return;
  // The boss's best takes its place among the day's three, once the server has it.
  const bool isBoss = kChallenges[curTab].type == ChallengeType::BOSS;
  // The run is added to a copy, and the real record takes over the list only after the server has
  // accepted the score. A failed post leaves runs and tickets as they were.
  ChallengeData next = *data;
  if (isBoss) next.AddRecord(data->bestRecord);
  // The boss posts what the day's runs make together, with the sweep among them; the others post
  // their best run.
  const int64_t score = isBoss ? next.GetRecord() : data->bestRecord;
  Post(score, Data().time->latLogin, true,
       [this, score, record = data, records = next.cRecords](NetworkState state,
                                                             const Ranking& info) {
         if (state != NetworkState::NORMAL) return ToastPop::ShowPop(LanguageID::MSG_CHECK_NETWORK);
         if (record != data) return;
         data->cRecords = records;
         PaySwept(score, info && info->myInfo ? info->myInfo->rank : 0);
       });
}

void ChallengePop::PaySwept(int64_t score, int rank) {
  const int count = std::max(1, data->bestReward);
  using enum QuestID;
  struct Report {
    QuestID quest;
    int64_t value;
  };
  // Indexed by curTab, so the rows follow kChallenges: treasure, boss, tower. They stand in for
  // the reports a played run would make.
  const std::vector<Report> reports[] = {
      {{SUDDENDEATH_SERVIVE_TIME, data->bQuest},
       {SUDDENDEATH_KILL_MINIONS, score},
       {SUDDENDEATH_TRYCOUNT, 1}},
      {{BOSS_DEAL_HEAVY, score}, {BOSS_ATTACK_FREQUENCY, count}, {BOSS_TRYCOUNT, 1}},
      {{TOWER_TRYCOUNT, 1}, {TOWER_KILL_MINIONS, data->bQuest}, {TOWER_CLIMB_UPTO, count}}};
  QuestManager::ReportQuest(TRY_CHALLENGE, 1, false, true);
  for (const Report& report : reports[curTab])
    QuestManager::ReportQuest(report.quest, report.value, false, true);
  MissionManager::ReportMission(kChallenges[curTab].mission, 1);
  // Ticket and sweep are paid only here, after the server's answer.
  --data->ticket;
  Data().UseSweep(1, CurrencyLocation::CHALLENGE);
  switch (kChallenges[curTab].type) {
    case ChallengeType::TREASURE:
      ChallengeTreasureResultPop::ShowPop(score, count, false, rank, {});
      break;
    case ChallengeType::TOWER:
      ChallengeTowerResultPop::ShowPop(score, count, false, rank, {});
      break;
    case ChallengeType::BOSS:
      // A swept boss run feeds the pot as a played one does. The result dialog gets no callback,
      // since there is no map to leave.
      NetworkManager::Instance()->AddJackpotAcc("MINE", MineJackpotResultPop::ShareOf(count));
      MineJackpotResultPop::ShowPop(rank, count, {});
      break;
  }
  UpdateData();
  // Asks again so that the list shows the place the swept score has won.
  LoadRankingInfo();
}

void ChallengePop::Tick() {
  UEPopup::Tick();
  // The countdown gives way to a notice while the scores are counted.
  if (!GameManager::CanPlayDailyRankingContents())
    return LanguageManager::SetText(remainTimeText.get(), LanguageID::COMMON_CHECKING_DATE);
  const auto left = static_cast<int64_t>(NetworkManager::Tommorrow() - NetworkManager::UtcNow());
  LanguageManager::SetText(remainTimeText.get(), LanguageManager::GetLeftTimeString(left));
}

UI_CLASS(ChallengeRankingPopItem, RankingRow) { BIND_FIELDS(rewardUI, reachedText) }
UI_CLASS(ChallengePop, UEPopup) {
  BIND_FIELDS(tabBtns, tabObjs, redDots, tabGuideObjs, chestItem, priorRankingRewardUI,
              challengePlayButton, challengeSweepButton, challengeADButton, challengeJewelButton,
              questRedDot, priorRankingObj, startGuideObj, ticketText, sweepText, bestRunText,
              bestRecordText, bestRewardText, jewelCountText, jewelPriceText, priorRankText,
              remainTimeText, introObj, introText, rankingTitle, introImage, myRankingItem,
              jackpotInfo, waveRankingRect, wavelistContainer, itemPrefab)
  BIND_HANDLERS(OnClickTab, OnClickChallengeQuest, OnClickStartChallenge, OnClickBuyTicket,
                OnClickADChallenge, OnClickQuickChallenge, OnClickRankingReward)
}
