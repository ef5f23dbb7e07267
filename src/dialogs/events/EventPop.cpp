/*
 * Builds the hub popup from one constant table, in which each row says when an event is listed,
 * when it has a reward, what opens it and from which stage. ShowPop makes one item for each row,
 * in table order, and Refresh later pairs items and rows by index, so neither may be reordered or
 * thinned out alone. Tick repeats Refresh about once a second while the popup is showing.
 * HasReward asks the same rows without needing a popup.
 */
#include "dialogs/events/EventPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/EventComebackAttendancePop.h"
#include "dialogs/events/EventSevenDaysPop.h"
#include "dialogs/events/ReturnJourneyPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "modes/maze/EventMazePassPop.h"
#include "modes/minigames/MiniGameBackStreetPop.h"
#include "modes/minigames/MiniGameMinePop.h"
#include "modes/rebirth/EventRebirthPop.h"
#include "notices/ToastPop.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

namespace {

using L = LanguageID;

int BestStage() { return Data().user->GetCheckBestStage(); }
bool Always() { return true; }

// An entry of the hub. Those with a stage are seen before they open.
struct Entry {
  // Serves as both the item's object name and its sprite.
  const char* icon;
  L name, desc;
  // Asked before the other callbacks: Refresh and HasReward go no further with a row that is not
  // listed.
  bool (*isListed)();
  bool (*hasReward)();
  void (*open)();
  std::string (*term)() = nullptr;
  // May rely on isListed having just returned true. The journey row does, and reads through
  // comebackEvent with no null test.
  std::shared_ptr<QuestData> (*quest)() = nullptr;
  ConfigType unlock{};
  int unlockStage = 0;
  // Rows that leave this at NONE can't get the "new" mark.
  GameEventType type = GameEventType::NONE;

  // An unlockStage of 0 means no stage is needed, and the config is not asked. Otherwise the
  // config is read with unlockStage as its second argument.
  int Stage() const { return unlockStage ? Data().GetIntGameConfig(unlock, unlockStage) : 0; }
};

// Plain function pointers, so the lambdas here can't capture and must fetch their data on each
// call.
const Entry kEntries[] = {
    {"glyph_calendar", L::COMMON_ATTENDANCE_EVENT, L::MSG_ATTENDANCE_DESC,
     EventAttendancePop::IsListed, EventAttendancePop::HasReward,
     [] { EventAttendancePop::ShowPop(); }},
    {"glyph_sunrise", L::COMMON_EVENT_COMEBACK, L::MSG_COMEBACK_BENEFITS,
     EventComebackAttendancePop::IsListed, EventComebackAttendancePop::HasReward,
     [] { EventComebackAttendancePop::ShowPop(); }},
    // Between two such events; the next one is told of.
    {"glyph_sunrise", L::COMMON_EVENT_COMEBACK, L::MSG_COMEBACK_BENEFITS,
     [] {
       // Listed when no comeback event is current but some row starts later than now. The row
       // above has its own test, and this one offers no reward and opens a toast.
       const auto& spec = *SpecDataManager::Instance();
       const auto& all = spec.ComebackEvent();
       return !spec.GetCurrentComebackEventData() &&
              std::any_of(all.begin(), all.end(),
                          [](const auto& row) { return row.start > ServerTime::UtcNow(); });
     },
     [] { return false; }, [] { ToastPop::ShowPop(L::MSG_COMING_SOON); }},
    {"glyph_journey", L::COMMON_COMEBACK_QUEST, L::MSG_EVENT_COMEBACK_PASS,
     [] {
       const auto& event = Data().comebackEvent;
       return event && event->IsComebackEvent() &&
              MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION);
     },
     ReturnJourneyPop::HasReward, [] { ReturnJourneyPop::ShowPop(false); }, nullptr,
     [] { return Data().comebackEvent->curQuestData; }},
    {"glyph_butterfly", L::COMMON_EVENT_REBIRTH, L::MSG_EVENT_REBIRTH, EventRebirthPop::IsListed,
     EventRebirthPop::HasReward, [] { EventRebirthPop::ShowPop(); }},
    {"glyph_round-star", L::COMMON_EVENT_7DAYS, L::MSG_EVENT_7DAYS, EventSevenDaysPop::IsListed,
     EventSevenDaysPop::HasReward, [] { EventSevenDaysPop::ShowPop(); }, EventSevenDaysPop::Term},
    {"glyph_maze", L::COMMON_EVENT_MAZE_TITLE, L::MSG_MAZE_POPUP, Always,
     EventMazePassPop::HasReward, [] { EventMazePassPop::ShowPop(); }, nullptr, nullptr,
     ConfigType::content_release_maze, 99, GameEventType::MAZE},
    {"glyph_mining", L::COMMON_DWARF_MINE, L::MSG_DWARF_MINE, Always,
     [] { return Data().Pick() > 0; }, [] { MiniGameMinePop::ShowPop(); }, nullptr, nullptr,
     ConfigType::content_release_mine, 149, GameEventType::DWARF_MINE},
    {"glyph_swap-bag", L::COMMON_BACK_STREET, L::MSG_BACK_STREET, Always,
     [] { return Data().SoulStone() > 0; }, [] { MiniGameBackStreetPop::ShowPop(); }, nullptr,
     nullptr, ConfigType::content_release_backstreet, 249, GameEventType::BACKSTREET}};

}  // namespace

EventPop* EventPop::ShowPop(GameEventType type) {
  auto* pop = GetInstantiateComponent<EventPop>();
  if (!pop) return nullptr;
  pop->newEventType = type;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  for (const Entry& entry : kEntries) {
    // Unlisted rows get an item too, which Refresh hides. This keeps items[i] on kEntries[i].
    auto* item = pop->itemPrefab.Instantiate<EventPopItem>(pop->listScrollRect->content->object);
    item->object->name = entry.icon;
    item->iconImage->sprite = entry.icon;
    LanguageManager::SetText(item->nameText.get(), entry.name);
    LanguageManager::SetText(item->descText.get(), entry.desc);
    // Capturing by reference is sound because kEntries has static storage and outlives the popup.
    // The stage is read again on the tap, so one reached since the last Refresh counts at once.
    item->onOpen = [&entry] {
      if (BestStage() < entry.Stage()) return ToastPop::ShowPop(L::MSG_CANNOT_USE_CONTENT);
      PlayClick();
      entry.open();
    };
    pop->items.push_back(item);
  }
  // Fills in locks, dots and progress now, without waiting for the first timed refresh.
  pop->Refresh();
  return pop;
}

bool EventPop::HasReward() {
  return std::any_of(std::begin(kEntries), std::end(kEntries), [](const Entry& entry) {
    // The order matters: hasReward is asked last, so a locked event doesn't count. If the maze's
    // stage is 99, a best stage of 98 leaves its reward out and 99 lets it in.
    return entry.isListed() && BestStage() >= entry.Stage() && entry.hasReward();
  });
}

void EventPop::Refresh() {
  for (size_t i = 0; i < items.size(); ++i) {
    const Entry& entry = kEntries[i];
    auto& item = items[i];
    const bool isListed = entry.isListed();
    item->object->SetActive(isListed);
    if (!isListed) continue;
    const int stage = entry.Stage();
    // Reaching the very stage is enough: a best stage equal to it is not locked.
    const bool isLocked = BestStage() < stage;
    item->lockedObj->SetActive(isLocked);
    item->descText->object->SetActive(!isLocked);
    if (isLocked)
      LanguageManager::SetText(
          item->lockedText.get(),
          StringUtil::Format(LanguageManager::GetText(L::MSG_AVAILABLE_DIFFICULTY_10),
                             Data().GetPlainStageText(stage)));
    item->redDot->SetActive(!isLocked && entry.hasReward());
    // Without the NONE test, opening the hub with no new event would mark each row that has no
    // type of its own.
    item->newObj->SetActive(newEventType != GameEventType::NONE && entry.type == newEventType);
    // Rows without a term get an empty text.
    LanguageManager::SetText(item->termText.get(), entry.term ? entry.term() : std::string());
    const auto quest = entry.quest ? entry.quest() : nullptr;
    const bool hasQuest = quest && quest->metaData;
    item->progressSlider->object->SetActive(hasQuest);
    if (!hasQuest) continue;
    // Takes the place of the row's general description that ShowPop set.
    LanguageManager::SetText(
        item->descText.get(),
        StringUtil::Format(quest->metaData->GetName(), StringUtil::Grouped(quest->Max())));
    // Both the bar and the count are capped, so 12 done of 10 shows a full bar and "10 / 10".
    item->progressSlider->value = std::min(1.0f, quest->Rate());
    item->progressText->text = StringUtil::Grouped(std::min(quest->cur, quest->Max())) + " / " +
                               StringUtil::Grouped(quest->Max());
  }
  // Comes last, when it is settled which items are active and what they say.
  FitBody(*listScrollRect);
}

void EventPop::Tick() {
  UEPopup::Tick();
  // Time adds up even while the popup isn't showing, so the first tick after that may refresh
  // straight away. Resetting to 0 drops the remainder: at 1.02 the extra 0.02 is lost, and
  // refreshes are never less than a second apart.
  accTime += Clock::unscaledDelta;
  if (!showing || accTime < 1) return;
  accTime = 0;
  Refresh();
}

// The item's onOpen is not bound here. ShowPop sets it in code, and must do so before a tap, since
// OnClickOpen calls it unchecked.
UI_CLASS(EventPopItem, Component) {
  BIND_FIELDS(iconImage, nameText, descText, termText, lockedText, progressText, progressSlider,
              redDot, newObj, lockedObj)
  BIND_HANDLERS(OnClickOpen)
}
UI_CLASS(EventPop, UEPopup) { BIND_FIELDS(listScrollRect, itemPrefab) }
