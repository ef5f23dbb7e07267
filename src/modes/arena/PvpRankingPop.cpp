/*
 * Shows the week's arena ranking, or last week's reward if it is still due, and sells and counts
 * the duel tickets. Init decides between the two by comparing the player's week, pvpW, with the
 * latest one, and requests the matching ranking; Answered screens the reply for both. Tick starts
 * Init again when the week turns and keeps the buttons up to date. Taking the reward moves pvpW
 * on, which leads back to the running week.
 */
#include "modes/arena/PvpRankingPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/StringConst.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/RewardUI.h"
#include "ingame/InGameManager.h"
#include "modes/RankingRow.h"
#include "modes/arena/DefenseDeckSelectPop.h"
#include "modes/arena/PvpPop.h"
#include "modes/training/TrainingPop.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kStartScore = 1000, kArenaChest = 80201;

TimeData& Time() { return *Data().UserTimeData(); }
int64_t Now() { return static_cast<int64_t>(NetworkManager::NowSeconds()); }
// The player's: its reward comes before the next duel.
bool IsWeekOver() { return Time().pvpW != 0 && Time().pvpW != Time().latWeekIndex; }
// Grows by the base price with each ticket bought: once the base for the first, three times for
// the third.
int TicketPrice() { return NumberConst::PVP_JEWEL_PRICE * (1 + Time().pvpJBC); }
// Each server has its own ranking: server 3 adds "_S3" to the name.
std::string RankingKey() {
  return std::string(StringConst::PVP_RANKING) + "_S" +
         std::to_string(NetworkManager::Instance()->Server());
}

}  // namespace

PvpRankingPop* PvpRankingPop::ShowPop() {
  auto* pop = GetInstantiateComponent<PvpRankingPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->chestItem->SetData(std::make_shared<RewardData>(RewardType::CHEST, kArenaChest, 1));
  InGameManager::Instance()->SaveMyInfo();  // opponents meet the hero as he is now
  pop->Init(Time().pvpW == 0);
  return pop;
}

// Runs on opening, when the week turns and after the reward. `isNewSeason` matters only if no
// reward is due.
void PvpRankingPop::Init(bool isNewSeason) {
  needReward = IsWeekOver();
  priorRankingObj->SetActive(needReward);
  // Empties the rows until the answer comes.
  for (auto* item : {&ranking1Item, &ranking2Item, &ranking3Item, &myRankingItem})
    (*item)->SetData(nullptr);
  const DateTime today = NetworkManager::UtcNow().Date();
  // Counting starts at 1, so on a day that is itself day 1 the week ends 7 days on and not today.
  int days = 1;
  while (today.AddDays(days).DayOfWeek() != 1) ++days;
  weekEndDay = today.AddDays(days);
  UpdateBtnState();

  LoadingPop::ShowPop();
  auto* network = NetworkManager::Instance();
  if (needReward)
    network->GetLastWeeklyRanking(RankingKey(), Answered(&PvpRankingPop::ShowLastWeek));
  else
    network->UpdateWeeklyRanking(RankingKey(), kStartScore, isNewSeason, Data().GetRankInfo(),
                                 Answered(&PvpRankingPop::ShowRanking));
}

std::function<void(NetworkState, std::shared_ptr<WeeklyRankingInfo>)> PvpRankingPop::Answered(
    void (PvpRankingPop::*show)(const WeeklyRankingInfo&)) {
  return [pop = Ref<PvpRankingPop>(this), show](NetworkState state, const auto& info) {
    // Comes before the checks, so that the loading notice goes even if the dialog has closed
    // meanwhile.
    LoadingPop::HidePop();
    if (!pop || !pop->showing) return;
    if (state != NetworkState::NORMAL || !info) {
      ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
      pop->Hide();
      return;
    }
    // The player's own row shows his hero as he is on this machine, whatever the answer holds.
    if (info->myInfo) info->myInfo->data = Data().GetRankInfo();
    (pop.get()->*show)(*info);
  };
}

void PvpRankingPop::ShowRanking(const WeeklyRankingInfo& info) {
  myRankingItem->SetData(info.myInfo);
  rankings = info.rankings;
  // The first three move to rows of their own. Of five players two remain for the list, and its
  // index 0 is the fourth place. With fewer than three, the other rows stay hidden from Init.
  for (auto* item : {&ranking1Item, &ranking2Item, &ranking3Item}) {
    if (rankings.empty()) break;
    (*item)->SetData(rankings.front());
    rankings.erase(rankings.begin());
  }
  listContainer->InitListData(
      itemPrefab, static_cast<int>(rankings.size()), 1, 20, rankingRect.get(),
      [this](int index, UEListComponent* cell) {
        // Reads the member whenever a cell is filled, so `rankings` must keep matching the count
        // given to the list.
        static_cast<PvpRankingPopItem*>(cell)->SetData(rankings[static_cast<size_t>(index)]);
      });
}

void PvpRankingPop::ShowLastWeek(const WeeklyRankingInfo& info) {
  if (!info.myInfo || info.myInfo->rank <= 0) {  // he wasn't there
    // A pvpW of 0 never counts as a finished week, so the Init below asks for the running week and
    // can't come back here.
    Time().pvpW = 0;
    Data().SaveData(DataType::Time);
    return Init(true);
  }
  LanguageManager::SetText(priorRankingText.get(),
                           LanguageManager::GetRankingText(info.myInfo->rank));
  priorRankingRewardUI->SetData(Data().GetPVPRewardData(info.myInfo->rank));
}

void PvpRankingPop::Tick() {
  UEPopup::Tick();
  if (!showing) return;
  if (!GameManager::CanPlayWeeklyRankingContents()) {
    ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
    Hide();
    return;
  }
  remainTimeText->text = LanguageManager::GetLeftTimeString(
      static_cast<int64_t>(weekEndDay - NetworkManager::UtcNow()), false);
  // While a reward is due, neither the week nor the tickets are looked at.
  if (needReward) return;
  // A day or a week may begin while this is open, or while the machine sleeps.
  if (IsWeekOver()) return Init(false);
  UpdateBtnState();
  if (Time().pvpT < 1)
    leftTimeText->text = LanguageManager::GetLeftTimeString(Time().nPTT - Now(), true);
}

void PvpRankingPop::UpdateBtnState() {
  TimeData& time = Time();
  // The free ticket comes only to a player who has none, and only one comes however long he was
  // away.
  if (!needReward && time.pvpT < 1 && Now() >= time.nPTT) time.pvpT = 1;
  // Of the three buttons exactly one is shown: reward, search or buy.
  const bool canFight = !needReward && time.pvpT > 0;
  rewardBtn->SetActive(needReward);
  searchBtn->SetActive(canFight);
  buyBtn->SetActive(!needReward && !canFight);
  leftTimeText->object->SetActive(!needReward && !canFight);
  // pvpT can drop below 0, as the start of a duel takes one off without a check.
  countText->text = std::to_string(std::max(0, time.pvpT));
  buyPriceText->text = std::to_string(TicketPrice());
}

void PvpRankingPop::OnClickBuyTicket() {
  PlayClick();
  const int price = TicketPrice();
  if (Data().Jewel() < price) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  // The price is captured as the player saw it. If it has changed by the time he agrees, nothing
  // is bought.
  MessagePop::AskToSpend(price, Guard(this, [this, price] {
                           TimeData& time = Time();
                           // The next free one may have come while the player was asked.
                           if (time.pvpT > 0 || Data().Jewel() < price || price != TicketPrice())
                             return;
                           time.pvpT = 1;
                           // No free ticket is on its way now; the next duel that uses up the last
                           // one sets a new time.
                           time.nPTT = 0;
                           // Makes the next ticket dearer.
                           ++time.pvpJBC;
                           Data().UseJewel(price, CurrencyLocation::PVP);
                           Data().SaveData(DataType::User | DataType::Time | DataType::Quest);
                           UpdateBtnState();
                           GameManager::RefreshUI();
                         }));
}

void PvpRankingPop::OnClickBattle() {
  if (!GameManager::CanPlayWeeklyRankingContents())
    return ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  PlayClick();
  // Marks the player as taking part this week. When the latest week moves past this number,
  // IsWeekOver turns true and the reward falls due.
  Time().pvpW = Time().latWeekIndex;
  if (Time().pvpT > 0) PvpPop::ShowPop(this);
}

void PvpRankingPop::OnClickRankingReward() {
  PlayClick();
  // A second press finds this false, since Init has cleared it.
  if (!needReward) return;
  const auto prize = priorRankingRewardUI->Data();
  RewardList rewards;
  if (prize) rewards = RewardManager::GetReward(prize);
  // A rank without a reward begins the new week all the same.
  DataType changed = DataType::Time | DataType::Quest;
  if (!rewards.empty())
    changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::Achievement);
  // Set before Init, which would otherwise find the old week still over and ask for its ranking
  // again. The save below covers the week together with the rewards.
  Time().pvpW = Time().latWeekIndex;
  Data().SaveData(changed);
  Init(true);
  GameManager::RefreshUI();
  if (!rewards.empty()) RewardsPop::ShowPop(rewards, nullptr);
}

void PvpRankingPop::OnClickDeckSelect() {
  PlayClick();
  DefenseDeckSelectPop::ShowPop();
}

void PvpRankingPop::OnClickTraining() {
  PlayClick();
  TrainingPop::Open([pop = Ref<PvpRankingPop>(this)](bool started) {
    // The ranking stays open if the player leaves the training dialog without starting.
    if (started && pop) pop->Hide();
  });
}

UI_CLASS(PvpRankingPop, UEPopup) {
  BIND_FIELDS(myRankingItem, ranking1Item, ranking2Item, ranking3Item, listContainer, rankingRect,
              itemPrefab, searchBtn, buyBtn, rewardBtn, countText, buyPriceText, leftTimeText,
              remainTimeText, priorRankingObj, priorRankingText, priorRankingRewardUI, chestItem)
  BIND_HANDLERS(OnClickBattle, OnClickBuyTicket, OnClickRankingReward, OnClickDeckSelect,
                OnClickTraining)
}
