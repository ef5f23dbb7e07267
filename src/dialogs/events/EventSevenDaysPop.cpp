/*
 * Runs the seven-day event: a list of quests that open day by day, and a pass whose steps are
 * reached with points. Pass() finds the week in progress, and nearly all else starts from it.
 * Claiming a goal updates the pass's points and then the open popup's bar. Both popups keep the
 * pass they were opened with and close once Pass() returns another or none.
 */
#include "dialogs/events/EventSevenDaysPop.h"

#include <algorithm>

#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/EventQuests.h"
#include "dialogs/growth/PayRewards.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "rules/GameManager.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

using P = PurchaseProductID;

// A product without a shop row, such as none, gives 0, and callers take 0 as nothing to show or
// pay.
int PatronPoints(P product) {
  const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(product));
  return row ? row->v_point : 0;
}

P Product(const std::string& pid) { return EnumParse<P>(pid).value_or(P::none); }

// The first day is 1.
int DayOf(const PassEventData& pass) {
  // Whole days are counted from the start of the event, not from midnight. After 86399 seconds it
  // is still day 1, after 86400 it is day 2, and 200000 seconds give 2 + 1 = 3.
  return static_cast<int>((ServerTime::UtcNow() - pass.metaData->start) / 86400) + 1;
}

// Picks the earliest start among the weeks still to come, whatever the order of the rows; null if
// there is none.
const PassEventMetaData* NextWeek() {
  const PassEventMetaData* next = nullptr;
  for (const auto& row : SpecDataManager::Instance()->PassEvents())
    if (row.type == PassEventType::EVENT_7 && row.start > ServerTime::UtcNow() &&
        (!next || row.start < next->start))
      next = &row;
  return next;
}

}  // namespace

// A week that has gone by gives way to the one that runs.
std::shared_ptr<PassEventData> EventSevenDaysPop::Pass() {
  // The start and end moments both belong to the week.
  const auto find = [] {
    const DateTime now = ServerTime::UtcNow();
    for (const auto& pass : Data().passEvents)
      if (pass->metaData && pass->metaData->type == PassEventType::EVENT_7 &&
          pass->metaData->start <= now && now <= pass->metaData->end)
        return pass;
    // Spelled out because the lambda's return type is deduced, and a bare nullptr would not match
    // the other return.
    return std::shared_ptr<PassEventData>();
  };
  if (auto pass = find()) return pass;
  const DateTime now = ServerTime::UtcNow();
  const auto& rows = SpecDataManager::Instance()->PassEvents();
  // Makes sure a week runs by the spec before anything is reset. Without this, each call between
  // weeks would reset the pass data, and Tick calls this often.
  if (std::none_of(rows.begin(), rows.end(), [&](const auto& row) {
        return row.type == PassEventType::EVENT_7 && row.start <= now && now <= row.end;
      }))
    return nullptr;
  // So even a plain query such as IsListed can change the player's data. The second search may
  // still find nothing, and callers must handle null.
  Data().Reset7DayPassEvent();
  return find();
}

bool EventSevenDaysPop::IsListed() { return Pass() || NextWeek(); }

bool EventSevenDaysPop::HasReward() {
  const auto pass = Pass();
  // Either a pass gift within reach of the points, or a finished quest whose day has come.
  return pass && (HasGifts(*pass, pass->point) ||
                  HasEventQuestReward(pass->metaData->set_id, DayOf(*pass)));
}

// Gives the dates of the running week, or else the time left until the next one starts. With
// neither, the text is empty.
std::string EventSevenDaysPop::Term() {
  const auto pass = Pass();
  const auto* next = pass ? nullptr : NextWeek();
  if (!pass && !next) return {};
  if (pass)
    return DateText(pass->metaData->start, false) + " ~ " + DateText(pass->metaData->end, false);
  return LanguageManager::GetLeftTimeString(
      static_cast<int64_t>(next->start - ServerTime::UtcNow()), true);
}

EventSevenDaysPop* EventSevenDaysPop::ShowPop() {
  const auto pass = Pass();
  auto* pop = pass ? GetInstantiateComponent<EventSevenDaysPop>() : nullptr;
  if (!pop) return nullptr;
  // GoalsOf's claims reach the popup through this pointer.
  instance = pop;
  // Tick compares against this; left null, it would close the popup during a running week.
  pop->shownPass = pass;
  pop->Open(true);
  pop->RefreshPass();
  // Saved ahead of RefreshUI, so a refresh that looks at it finds this pass already noted.
  Preference::SavePreference(Pref::PASS_EVENT_NEW, pass->id);
  GameManager::RefreshUI();
  return pop;
}

// The tab is ignored; there is one list for the whole week.
std::vector<Goal> EventSevenDaysPop::GoalsOf(int) const {
  std::vector<Goal> goals;
  const auto pass = Pass();
  if (!pass) return goals;
  const int today = DayOf(*pass);
  for (const auto& quest : EventQuests(pass->metaData->set_id)) {
    Goal goal = GoalOfEvent(quest, CurrencyLocation::EVENT_7);
    const int day = quest->metaData->target_key;
    if (day > today) {
      // Overrides whatever state the quest itself gave, so progress made early can't be claimed
      // before its day.
      goal.state = Goal::Locked;
      // Day 1 is the start date itself, hence the minus one: with a start on the 10th, a day 3
      // quest shows the 12th.
      goal.desc = StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_UNLOCK_AFTER_DAYS),
                                     DateText(pass->metaData->start.AddDays(day - 1)));
    } else {
      goal.desc = "+" + StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_POINT_COUNT),
                                           pass->metaData->quest_point);
    }
    // Wraps the quest's own claim, which is copied into the capture before goal.claim is replaced.
    // The quest is marked as rewarded first, then the points are updated. Holding pass keeps the
    // claim on the week the list was made for.
    goal.claim = [claim = goal.claim, pass](DataType& changed) {
      auto rewards = claim(changed);
      pass->UpdatePoint();
      changed |= DataType::PassEvent;
      // Goes through instance rather than this, as the popup may be gone by then.
      if (instance) instance->RefreshPass();
      return rewards;
    };
    goals.push_back(std::move(goal));
  }
  // Moves claimed quests to the end; within both groups the order by id stays.
  std::ranges::stable_partition(goals,
                                [](const Goal& goal) { return goal.state != Goal::Finished; });
  return goals;
}

void EventSevenDaysPop::RefreshPass() {
  const auto pass = Pass();
  if (!pass) return Hide();
  // Starting from 1 avoids a division by zero when no step has metaData.
  int top = 1;
  for (const auto& step : pass->passRewards)
    if (step->metaData) top = std::max(top, step->metaData->value);
  // With 130 points and a last step at 100, the bar is full and reads "100 / 100". The red dot
  // below uses the uncapped points.
  const int shown = std::min(pass->point, top);
  pointSlider->value = float(shown) / float(top);
  pointText->text = std::to_string(shown) + " / " + std::to_string(top);
  passRedDot->SetActive(HasGifts(*pass, pass->point));
}

void EventSevenDaysPop::Tick() {
  GoalListPop::Tick();
  if (!showing) return;
  LanguageManager::SetText(remainTimeText.get(), Term());
  // Compares pointers, so it also closes when the week ends and Pass() is null.
  if (Pass() != shownPass) Hide();  // a new week has new quests
}

void EventSevenDaysPop::OnClickPass() {
  PlayClick();
  // The callback brings this popup's bar and red dot up to date when the pass popup calls it.
  EventSevenDaysPassPop::ShowPop(Guard(this, [this](bool) { RefreshPass(); }));
}

EventSevenDaysPassPop* EventSevenDaysPassPop::ShowPop(OnRefresh onRefresh) {
  const auto pass = EventSevenDaysPop::Pass();
  auto* pop = pass ? GetInstantiateComponent<EventSevenDaysPassPop>() : nullptr;
  if (!pop) return nullptr;
  // Must be set before Open, since Progress and QuestionOf read it unchecked.
  pop->eventData = pass;
  PassKind kind{Product(pass->metaData->vip_pid), Product(pass->metaData->vvip_pid),
                CurrencyLocation::EVENT_7, CurrencyLocation::EVENT_7};
  kind.isFirstOnTop = true;
  // Its paid rows bring points of their own, and those of a patron.
  kind.onBought = [vip = kind.vipProduct](P product) {
    // The week may have turned while the store was asked.
    if (const auto now = EventSevenDaysPop::Pass()) {
      (product == vip ? now->vip : now->vvip) = true;
      // Follows the flag set above, so that the update sees the track as bought.
      now->UpdatePoint();
    }
    // Stands outside the check for a running week: the patron's points are paid even if the week
    // has ended meanwhile.
    if (const int points = PatronPoints(product); points > 0)
      PayRewards({std::make_shared<RewardData>(RewardType::VPOINT, 0, points)},
                 CurrencyLocation::EVENT_7, DataType::PassEvent | DataType::Purchase);
  };
  pop->Open(kind, pass, std::move(onRefresh));
  // The order must match trackUIs: vip at 0, vvip at 1.
  const P products[] = {kind.vipProduct, kind.vvipProduct};
  for (size_t track = 0; track < std::size(products); ++track) {
    const int points = PatronPoints(products[track]);
    const auto& totals = pop->trackUIs[track]->totals;
    // Takes the first total without data, leaving filled ones alone. If none is free, the patron's
    // points are not shown there.
    const auto free = std::ranges::find_if(totals, [](const auto& ui) { return !ui->Data(); });
    if (points > 0 && free != totals.end())
      (*free)->SetData(std::make_shared<RewardData>(RewardType::VPOINT, 0, points));
  }
  // Adds a line to the text already there, so running it twice on one popup would repeat the line.
  // Points of 100 and 300 read "+100 / +300".
  LanguageManager::SetText(
      pop->noteText.get(),
      pop->noteText->text + "\n" +
          StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_POINT_COUNT),
                             "+" + std::to_string(pass->metaData->vip_point) + " / +" +
                                 std::to_string(pass->metaData->vvip_point)));
  return pop;
}

void EventSevenDaysPassPop::Tick() {
  PassPop::Tick();
  // Progress here would otherwise go on showing a week that is over.
  if (EventSevenDaysPop::Pass() != eventData) Hide();
}

std::string EventSevenDaysPassPop::QuestionOf(PassTrack track) const {
  constexpr int kAskBuy = 9434;
  const auto& row = *eventData->metaData;
  // Any track other than Vip is treated as vvip, for product, price and points alike.
  const bool isVip = track == PassTrack::Vip;
  const P product = Product(isVip ? row.vip_pid : row.vvip_pid);
  return StringUtil::Format(LanguageManager::GetText(kAskBuy), TrackName(track),
                            PurchaseManager::GetProductPrice(product)) +
         "\n+" +
         StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_POINT_COUNT),
                            isVip ? row.vip_point : row.vvip_point) +
         "\n" + LanguageManager::GetText(LanguageID::COMMON_V_POINT) + " +" +
         std::to_string(PatronPoints(product));
}

int64_t EventSevenDaysPassPop::Progress() const { return eventData->point; }

UI_CLASS(EventSevenDaysPop, GoalListPop) {
  BIND_FIELDS(remainTimeText, pointText, pointSlider, passRedDot)
  BIND_HANDLERS(OnClickPass)
}
UI_CLASS(EventSevenDaysPassPop, PassPop) {}
