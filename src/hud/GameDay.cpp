// The game's day clock: the daily reset, the change of the ranking weeks, and what the hero earned
// while nobody played.
#include <algorithm>

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/ComeBackPop.h"
#include "dialogs/events/EventComebackAttendancePop.h"
#include "dialogs/road/RestRewardPop.h"
#include "engine/app/Calendar.h"
#include "engine/math/Rounding.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/ui/UEPopup.h"
#include "hud/NotiUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/SingularManager.h"
#include "network/NetworkManager.h"
#include "network/records/MailRecords.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "rules/Gains.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PromotionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kThursday = 4, kSaturday = 6;  // Sunday is 0
// The records that a new day or a new week changes, and so what their saves must include.
constexpr DataType kDayData = DataType::User | DataType::Time | DataType::Quest;

std::int64_t Now() { return static_cast<std::int64_t>(NetworkManager::NowSeconds()); }

// The week that each of the three rankings counts as now; the server counts alike.
int Week() { return RankingWeek(NetworkManager::ServerNowSeconds().value, 0); }
int ThursdayWeek() { return RankingWeek(NetworkManager::ServerNowSeconds().value, 3); }
// The added 1 has its partner in CheckWeeklySaturDay, which stores the server's number plus 1.
// Changing only one of them would make the weeks differ at each check and the server be asked
// again and again.
int SaturdayWeek() { return RankingWeek(NetworkManager::ServerNowSeconds().value, 5) + 1; }

// Also after days that only a wrong clock has seen. One day ahead may be the moment of midnight, at
// which the clock is set right.
bool IsNewDay(int lastDay) {
  // Yesterday's number is a new day, today's and tomorrow's are not, and the number of the day
  // after tomorrow is one again.
  return lastDay < NetworkManager::DateNumber() ||
         lastDay > NetworkManager::Tommorrow().DateNumber();
}

// Nobody waits longer than a wait is long, whatever the clock said when it began.
void CapWaits(TimeData& time) {
  // With a length of 3600, an end 5000 seconds ahead moves to 3600 ahead, while one 200 seconds
  // ahead or already past stays as it is.
  const std::int64_t now = Now();
  const auto cap = [now](std::int64_t& until, std::int64_t length) {
    until = std::min(until, now + length);
  };
  cap(time.nextCoinDGT, NumberConst::DUNGEON_COIN_TIME);
  cap(time.nextEquipDGT, NumberConst::DUNGEON_EQUIP_TIME);
  cap(time.nextExpDGT, NumberConst::DUNGEON_EXP_TIME);
  cap(time.nFCT, NumberConst::MIMIC_AD_TIME_SEC);
  cap(time.nFPCT, NumberConst::MIMIC_AD_TIME_SEC);
  cap(time.nPTT, NumberConst::PVP_REGEN_TIME);
  cap(time.mAT, NumberConst::PICK_AD_TIME_SEC);
  cap(time.nextCoinRTime, 86400);  // its length grows from bubble to bubble
  // A length of 0 pulls a time that lies in the future back to now and leaves a past one alone.
  cap(time.restRaidStaminaT, 0);
}

// Changes the record in memory; StartDay saves it afterwards together with the quests.
void ResetDailyFields(TimeData& time) {
  time.pvpT = Data().GetCurVipData().arena_ticket;
  time.nPTT = 0;
  time.pvpJBC = 0;
  time.dVip = -1;
  time.vipS = std::vector<int>();
  time.dailyJ = time.packJ = time.bDJ1 = time.bDJ2 = time.bDJ3 = false;
  time.bResetM1 = time.bResetM2 = time.bResetM3 = time.bResetM4 = time.bResetM5 = false;
  time.fCC = time.fPCC = 0;
  time.mineOpens = std::vector<int>();
  time.mAC = time.mRC = 0;
  time.mAT = 0;
  time.mbR = false;
  time.dailyRmFirendCnt = time.masteryResetCnt = time.fzMcnCnt = 0;
  // One zeroed time for each configured entry: 3 if the setting is missing, and never fewer than 0
  // or more than 100, whatever the setting says.
  time.fzATS = std::vector<std::int64_t>(
      size_t(std::clamp(Data().GetIntGameConfig(ConfigType::frozen_ranker_cnt, 3), 0, 100)), 0);
  // Added rather than set, so what was left over from earlier days is kept.
  time.forestAuto += 5, time.frozenAuto += 5, time.springAuto += 5;
  time.forestAd = time.frozenAd = time.springAd = false;

  time.bAttR = time.bAttER = false;
  int lastDay = 0;
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == 0) lastDay = std::max(lastDay, row.day);
  // Attendance starts over after the highest day of set 0: with 7 days, a player at 7 goes back to
  // 0 and one at 6 goes on.
  if (time.attDay >= lastDay) time.attDay = 0;
}

void ForgetFriendsOfYesterday() {
  auto& history = Data().FriendLocalHistory();
  std::erase_if(history, [](const auto& entry) { return entry.dailyReset; });
  Preference::SavePreference(Pref::FRIEND_HISTORY_DATA, history,
                             NetworkManager::Instance()->Server());
}

// The upper stage is exclusive: with rows 1 to 100 and 100 to 200, stage 100 belongs to the
// second. The first match wins, and null means that no row covers the stage.
const StageDropMetaData* DropRow(int stage) {
  for (const auto& row : SpecDataManager::Instance()->StageDrop())
    if (row.cType == CharacterType::NORMAL && row.stage_min <= stage && stage < row.stage_max)
      return &row;
  return nullptr;
}

struct Earned {
  BigInteger coins = 0;
  std::int64_t exp = 0, stones = 0;
  float essence = 0;
};

// Plays the missed fights by chance and reports their kills to quests and missions, so calling it
// twice counts them twice. The coin, experience and stone bonuses are added later, by
// WithCoinBonus, WithExpBonus and AddStones.
Earned FightOn(int stage, int minutes) {
  Earned earned;
  const auto* drop = DropRow(stage);
  if (!drop || !SpecDataManager::Instance()->GetStageMetaDataByStage(stage)) return earned;
  const auto depth = static_cast<float>(stage - drop->stage_min);
  const auto exp = static_cast<float>(drop->exp);
  const auto stone = static_cast<float>(drop->stone);
  // Grows linearly with the depth in the row: 100 coins with an increase of 0.1 make 150 at depth
  // 5.
  const BigInteger coinPerKill =
      drop->coin + NumberUtil::BigIntMultiply(drop->coin, drop->coin_inc * std::max(0.0f, depth));
  const std::int64_t expPerKill = drop->exp + RoundToLong(drop->exp_inc * (exp * depth));
  const std::int64_t stonesPerDrop = drop->stone + RoundToLong(drop->stone_inc * depth * stone);
  // The increase is a share of the base chance: 0.1 with an increase of 0.02 makes 0.11 at depth
  // 5.
  const float stoneChance = drop->stone_drop + drop->stone_drop_inc * (drop->stone_drop * depth);
  const float essenceChance =
      (drop->essence_drop + drop->essence_drop * depth * drop->essence_drop_inc) *
      (1 + Data().GetCurVipData().item_drop_rate) * Gains::DropRate();

  // Two kills a minute over 90 minutes make 180. The limit of 100 a minute also bounds the loop
  // below.
  const int kills =
      std::clamp(Data().GetIntGameConfig(ConfigType::rst_mon_per_min, 1), 0, 100) * minutes;
  for (int i = 0; i < kills; ++i) {
    // Stones and essence are rolled apart for each kill, so one kill may give both, and a chance
    // above 1 still gives a single drop.
    if (stoneChance >= Random::Value()) earned.stones += stonesPerDrop;
    // Summed as a fraction and rounded once by the caller: three drops make 5.4 and pay 5.
    if (essenceChance >= Random::Value()) earned.essence += 1.8f;
  }
  earned.coins = coinPerKill * std::max(0, kills);
  earned.exp = expPerKill * std::max(0, kills);
  QuestManager::ReportQuest(QuestID::KILL_MINIONS, kills, false, true);
  MissionManager::ReportMission(GuideMissionType::KILL_MINIONS, kills);
  return earned;
}

// The order matters, since the promotion also works on the doubled part: 100 coins at a rate of
// 1.5 become 150, doubled 300, and a promotion of 0.2 adds 60 to make 360.
BigInteger WithCoinBonus(const BigInteger& coins) {
  BigInteger paid = NumberUtil::BigIntMultiply(coins, Gains::CoinRate(/*isResting=*/true));
  if (Data().IsDoubleCoin()) paid *= 2;
  return paid + NumberUtil::BigIntMultiply(paid, PromotionManager::Instance()->CoinPromotion());
}

std::int64_t WithExpBonus(std::int64_t exp) {
  std::int64_t paid = RoundToLong(Gains::ExpRate() * static_cast<float>(exp));
  if (Data().IsDoubleExp()) paid *= 2;
  return paid +
         RoundToLong(PromotionManager::Instance()->ExpPromotion() * static_cast<float>(paid));
}

// Spread over the kinds of equipment by chance; the last takes what is left.
void AddEssences(RewardList& rewards, int amount) {
  const auto add = [&](int kind, int count) {
    rewards.push_back(std::make_shared<RewardData>(RewardType::EXTRACT_SMALL, kind, count));
  };
  int left = amount;
  for (int kind = ToInt(EquipmentType::WEAPON); kind < ToInt(EquipmentType::ACC) && left > 0;
       ++kind) {
    const int most = amount / 5;
    // Below an amount of 10, most is at most 1 and each kind takes one while any are left. From 10
    // on the share is drawn up to a fifth of the amount, so the first kinds cannot take
    // everything.
    const int count = std::min(left, most <= 1 ? 1 : Random::Range(1, most));
    add(kind, count);
    left -= count;
  }
  if (left > 0) add(ToInt(EquipmentType::ACC), left);
}

void AddStones(RewardList& rewards, std::int64_t stones) {
  if (stones < 1) return;
  rewards.push_back(std::make_shared<RewardData>(RewardType::STONE, 0, Gains::Stones(stones)));
}

}  // namespace

// Does nothing while a day is still being saved. On a new day the weeks are not checked here,
// because StartDay does it when its save has answered; the rest reward is looked at in both cases.
void GameManager::CheckDaily(bool forceChange) {
  auto* game = Instance();
  if (!game || game->isRefreshing || !Data().IsDataLoaded()) return;
  CapWaits(*Data().UserTimeData());
  if (forceChange || IsNewDay(Data().UserTimeData()->latLogin))
    game->StartDay(forceChange);
  else
    game->CheckWeeks();
  game->CheckRestReward();
}

void GameManager::CheckComebackUser() {
  const auto* row = Data().ValidateComebackUser();
  if (!row) return;
  const int last = Data().UserTimeData()->latLogin;
  // The last two digits are the day, the two before them the month, and the rest the year.
  const DateTime date = DateTime::Of(last / 10000, last / 100 % 100, last % 100);
  Data().LoginDayGap = RoundToInt((NetworkManager::UtcNow() - date) / kDay);
  ComeBackPop::ShowPop();
  Data().SetComebackData(row);
}

void GameManager::StartDay(bool forceChange) {
  // Has to run before latLogin is overwritten below, because the days of absence are counted from
  // it.
  CheckComebackUser();
  EventComebackAttendancePop::ReservePopup();
  // Holds off CheckDaily until the save answers; otherwise a check in between could start the day
  // a second time or look at the weeks too early.
  isRefreshing = true;
  TimeData& time = *Data().UserTimeData();
  // A forced change leaves the date alone but still counts a login and resets the daily fields.
  if (!forceChange) time.latLogin = NetworkManager::DateNumber();
  time.accLogin += 1;
  ResetDailyFields(time);
  QuestManager::ResetQuests(QuestTerm::DAILY);
  // Comes after the reset, so that the login counts for the new day.
  QuestManager::ReportQuest(QuestID::DAILY_LOGIN, 1, false, true);
  // A quest that counts from today on knows where the hero stands.
  QuestManager::ReportQuest(QuestID::REACH_STAGE, Data().GetUserData()->GetCheckBestStage(), false,
                            false);
  DataType changed = kDayData;
  if (const auto& comeback = Data().GetComebackEventData();
      comeback && comeback->IsComebackEvent()) {
    comeback->isAttRewarded = false;
    changed |= DataType::Comeback;
  }
  Data().GetUserData()->drc = 0;
  Data().GetUserData()->rUids = std::vector<int>();
  ForgetFriendsOfYesterday();

  LoadingPop::ShowPop();
  // The result is ignored: after a failed save the cover must go and the checks must run again
  // too.
  Data().SaveData(changed, Guard(this, [this](bool) {
                    LoadingPop::HidePop();
                    isRefreshing = false;
                    RefreshUI();
                    CheckWeeks();
                    const auto& user = *Data().GetUserData();
                    AppEventManager::Instance()->LogLevelEvent(
                        user.level / 10, user.mimicL, user.mazeS2, user.raidLv, user.dCoin,
                        user.dEquip, user.dExp, Data().GetCurVipData().lv);
                  }));
  // Counts started days, not calendar days: the second start sends the first event even if a week
  // lies between them.
  if (time.accLogin == 2) SingularManager::D1Event();
  if (time.accLogin == 8) SingularManager::D7Event();
  DayTransitionDelegate();
}

// Weeks: each flag is set while the server is being asked.

void GameManager::CheckWeeks() {
  // The locally computed weeks only decide whether to ask; what gets stored is the number the
  // server answers.
  const TimeData& time = *Data().UserTimeData();
  if (time.latWeekIndex != Week()) CheckWeekly();
  if (time.latWeekThursdayIndex != ThursdayWeek()) CheckWeeklyThursDay();
  if (time.latWeekSaturdayIndex != SaturdayWeek()) CheckWeeklySaturDay();
}

void GameManager::CheckWeekly() {
  // The exchange sets the flag and returns its old value, so a call during a pending request
  // leaves at once.
  if (std::exchange(changeWeekChecked, true)) return;
  NetworkManager::Instance()->GetRankingNumbers(
      Guard(this, [this](NetworkState, std::shared_ptr<RankingNumber> number) {
        // Cleared before the answer is looked at, so that after a failed request the next check
        // can ask again.
        changeWeekChecked = false;
        TimeData& time = *Data().UserTimeData();
        // Without this comparison an answer for the week already stored would wipe the weekly
        // quests in the middle of it.
        if (!number || number->weekNumber == time.latWeekIndex) return;
        QuestManager::ResetQuests(QuestTerm::WEEKLY);
        time.latWeekIndex = time.lastRWeek = number->weekNumber;
        Data().SaveData(kDayData);
      }));
}

void GameManager::CheckWeeklyThursDay() {
  if (std::exchange(changeWeekThursdayChecked, true)) return;
  NetworkManager::Instance()->GetRankingNumbersEx(
      kThursday, Guard(this, [this](NetworkState, std::shared_ptr<RankingNumber> number) {
        changeWeekThursdayChecked = false;
        TimeData& time = *Data().UserTimeData();
        if (!number || number->weekNumber == time.latWeekThursdayIndex) return;
        time.latWeekThursdayIndex = number->weekNumber;
        Data().SaveData(kDayData);
      }));
}

void GameManager::CheckWeeklySaturDay() {
  if (std::exchange(changeWeekSaturdayChecked, true)) return;
  NetworkManager::Instance()->GetRankingNumbersEx(
      kSaturday, Guard(this, [this](NetworkState, std::shared_ptr<RankingNumber> number) {
        changeWeekSaturdayChecked = false;
        TimeData& time = *Data().UserTimeData();
        // Compared and stored with the same shift as in SaturdayWeek: an answer of 41 is kept as
        // 42.
        if (!number || number->weekNumber + 1 == time.latWeekSaturdayIndex) return;
        time.latWeekSaturdayIndex = number->weekNumber + 1;
        Data().SaveData(kDayData);
      }));
}

void GameManager::CheckRestReward() {
  constexpr DataType kRestData = DataType::User | DataType::Time;
  // A negative count stands for picks not yet granted. The flag makes the early returns for a
  // battle away from home and for too short a rest save them.
  const bool picksGranted = Data().GetUserData()->pick < 0;
  if (picksGranted) Data().InitPick();

  TimeData& time = *Data().UserTimeData();
  auto* battle = InGameManager::Instance();
  // Zero means that no rest was ever begun: the first call sets the start and pays nothing.
  if (time.restRewardT == 0) {
    time.restRewardT = Now();
    Data().SaveData(kRestData);
    return;
  }
  if (!battle || !battle->mode.isHome) {  // the absence counts once home again
    if (picksGranted) Data().SaveData(kRestData);
    return;
  }
  const double gap = static_cast<double>(Now() - time.restRewardT) / 60;
  // Restarted even if the gap proves too short, so the short gaps between regular checks at home
  // never add up to a rest.
  time.restRewardT = Now();
  // Banked minutes are enough on their own: with a minimum of 10, a gap of 1 goes on to the
  // payment if 12 are waiting.
  if (gap < NumberConst::MIN_REST_TIME && time.restTotalMin < NumberConst::MIN_REST_TIME) {
    if (picksGranted) Data().SaveData(kRestData);
    return;
  }
  battle->RestFeverTime();
  // Drops the fraction and limits this one gap, not the bank: with a limit of 480, a gap of 500.7
  // adds 480 and one of 12.9 adds 12. A clock set back gives a negative gap and adds 0.
  const int counted =
      std::max(0, static_cast<int>(std::min<double>(DataManager::GetMaxRestMin(), gap)));
  // Another popup is open, so the minutes are only banked, and a later check pays them.
  if (UEPopup::HasPopup()) {
    time.restTotalMin += counted;
    Data().SaveData(DataType::Time);
    return;
  }
  // Banked until the dialog has paid them: whoever stops the game before finds them again.
  const int minutes = time.restTotalMin += counted;
  const int stage = Data().GetUserData()->GetCheckBestStage();
  const Earned earned = FightOn(stage, minutes);
  QuestManager::ReportQuest(
      QuestID::USE_SKILL, Data().GetIntGameConfig(ConfigType::rst_skill_per_min, 60), false, true);
  RewardList rewards;
  AddEssences(rewards, RoundToInt(earned.essence));
  AddStones(rewards, earned.stones);
  RestRewardPop::ShowPop(WithCoinBonus(earned.coins), WithExpBonus(earned.exp), rewards, stage,
                         minutes);
  Data().SaveData(kRestData);
}

void GameManager::CheckMail() {
  // The callback captures nothing and looks up the managers anew, since they may be gone when the
  // answer comes.
  NetworkManager::Instance()->GetPostBox([](NetworkState, std::shared_ptr<PostBoxInfo> box) {
    auto* data = DataManager::Instance();
    auto* game = Instance();
    if (!box || !data || !game) return;
    // Empty entries go first, because the comparison below reads post_id from each one.
    std::erase(box->list, nullptr);
    const auto& held = data->MailList();
    const auto isHeld = [&](const auto& mail) {
      return std::any_of(held.begin(), held.end(),
                         [&](const auto& old) { return old->post_id == mail->post_id; });
    };
    auto* notices = NotiUI::Instance();
    // Has to run before the list is replaced; afterwards each mail would count as held and no
    // notice would appear.
    for (const auto& mail : box->list)
      if (notices && !isHeld(mail)) notices->Show(*mail);
    data->MailList() = std::move(box->list);
    game->ExistsPost = !data->MailList().empty();
    RefreshUI();
  });
}
