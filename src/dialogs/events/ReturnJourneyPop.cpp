/*
 * Shows a returning player's quests as a row of steps, with a guide panel for one of them. Steps()
 * picks the journey's quests from the player's data, and Init builds an item from each and gives
 * the guide the current quest. Tapping an item may move the guide to that quest. The guide's
 * button closes the popups and points at the place where the current quest is done.
 */
#include "dialogs/events/ReturnJourneyPop.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/events/ReturnJourneyPassPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/ButtonUI.h"
#include "integrations/AppEventManager.h"
#include "notices/ToastPop.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

// Where a quest is done, and the best stage that it needs.
struct Way {
  // Matched against the quest's qid, not its id.
  QuestID quest;
  int stage;
  void (*show)();
};
template <GameTab tab>
void PointAtTab() {
  // Does nothing if the tabs don't exist at that moment.
  if (auto* tabs = TabUI::Instance()) tabs->ShowTabBtnGuide(tab);
}
// Takes the method as a template argument, so each use is a plain function that fits in Way::show.
template <void (ButtonUI::*guide)()>
void PointAt() {
  if (auto* buttons = ButtonUI::Instance()) (buttons->*guide)();
}
void PointAtCompanions() {
  // Set before the guide is shown, so that ShowChestGuide runs with the flag already on.
  if (auto* buttons = ButtonUI::Instance()) buttons->IsReturnGuide = true;
  PointAt<&ButtonUI::ShowChestGuide>();
}
// A quest missing from this table still appears in the list but gets no guide button.
constexpr Way kWays[] = {
    {QuestID::UPGRADE_STATS, 0, PointAtTab<GameTab::UPGRADE>},
    {QuestID::UPGRADE_STATS_STONE, 0, PointAtTab<GameTab::UPGRADE>},
    {QuestID::LEVELUP_EQUIPMENT, 0, PointAtTab<GameTab::INVEN>},
    {QuestID::OPEN_CHEST, 0, PointAt<&ButtonUI::ShowChestGuide>},
    {QuestID::TRY_DUNGEON, 0, PointAt<&ButtonUI::ShowDungeonGuide>},
    {QuestID::TRY_MAZE, 99, PointAt<&ButtonUI::ShowMazeGuide>},
    {QuestID::OPEN_HEROES, 99, PointAtCompanions},
    {QuestID::COLLECT_SPIRITS, 199, PointAt<&ButtonUI::ShowForestGuide>},
    {QuestID::COLLECT_FROZEN_SPIRITS, 199, PointAt<&ButtonUI::ShowFrozenGuide>}};

std::string NameOf(const QuestData& quest) {
  return StringUtil::Format(quest.metaData->GetName(), StringUtil::Grouped(quest.Max()));
}

void ShowProgress(const QuestData& quest, const Ref<Slider>& slider, const Ref<Text>& text) {
  // Bar and count stop at the target even if more was done.
  slider->value = std::min(1.0f, quest.Rate());
  text->text = StringUtil::Grouped(std::min(quest.cur, quest.Max())) + " / " +
               StringUtil::Grouped(quest.Max());
}

const Way* WayOf(const QuestData& quest) {
  for (const Way& way : kWays)
    if (way.quest == quest.metaData->qid) return &way;
  return nullptr;
}

}  // namespace

// Keeps the order of the player's quest list; nothing is sorted here. Each quest returned has
// metaData, which callers rely on. Without an event the list is empty.
std::vector<std::shared_ptr<QuestData>> ReturnJourneyPop::Steps() {
  std::vector<std::shared_ptr<QuestData>> steps;
  const auto& event = Data().comebackEvent;
  if (!event || !event->metaData) return steps;
  for (const auto& quest : Data().quests)
    if (quest->metaData && quest->metaData->set_id == event->metaData->quest_set_id &&
        quest->metaData->term == QuestTerm::EVENT && quest->metaData->type == QuestType::QUEST)
      steps.push_back(quest);
  return steps;
}

bool ReturnJourneyPop::IsCurrent(const QuestData& quest) {
  const auto& event = Data().comebackEvent;
  // Compares ids, so a different object for the same quest still matches.
  return event && event->curQuestData && event->curQuestData->id == quest.id;
}

// Joins finished quests to pass steps by key. A step counts if its free gift is untaken, or if the
// vvip pass is owned and that gift is untaken. With the free one taken and no vvip, it doesn't
// count.
bool ReturnJourneyPop::HasReward() {
  const auto& event = Data().comebackEvent;
  if (!event || !event->IsComebackEvent()) return false;
  for (const auto& quest : Steps())
    for (const auto& step : event->passRewards)
      if (quest->IsDone() && step->metaData && step->metaData->value == quest->metaData->step_key &&
          (!step->nR || (event->vvip && !step->vvR)))
        return true;
  return false;
}

void ReturnJourneyPopItem::SetData(const std::shared_ptr<QuestData>& quest) {
  data = quest;
  // The current quest may already be done, and then it shows as done instead.
  const bool isCurrent = ReturnJourneyPop::IsCurrent(*quest) && !quest->IsDone();
  LanguageManager::SetText(titleText.get(), NameOf(*quest));
  ShowProgress(*quest, progressSlider, progressText);
  onObj->SetActive(isCurrent);
  doneObj->SetActive(quest->IsDone());
}

void ReturnJourneyGuide::SetData(const std::shared_ptr<QuestData>& quest) {
  data = quest;
  // A null quest is allowed and hides the panel. The next line leaves on that result, which keeps
  // the code below from reading a null quest.
  object->SetActive(quest && quest->metaData);
  if (!object->ActiveSelf()) return;
  LanguageManager::SetText(titleText.get(), NameOf(*quest));
  LanguageManager::SetText(descText.get(),
                           StringUtil::Format(quest->metaData->GetDesc(), quest->Max()));
  ShowProgress(*quest, progressSlider, progressText);
  const bool isOn = ReturnJourneyPop::IsCurrent(*quest) && !quest->IsDone();
  // The button needs both the current, unfinished quest and a known way to it. The off state
  // ignores the way, so a current quest without one shows neither.
  guideBtnObj->SetActive(isOn && WayOf(*quest));
  offObj->SetActive(!isOn);
}

void ReturnJourneyPopItem::OnClickGuide() {
  PlayClick();
  const auto& current = Data().comebackEvent->curQuestData;
  auto* pop = object->GetInParents<ReturnJourneyPop>();
  // Steps before the current one don't move the guide. With the current step at 3, tapping 2
  // leaves the panel as it is, while tapping 5 shows that quest switched off. With no current
  // quest, any tap moves it.
  if (pop && (!current || data->metaData->step_key >= current->metaData->step_key))
    pop->guide->SetData(data);
  // Tested before the check for the current quest, so a finished one isn't told to wait.
  if (data->IsDone())
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_DONE_MISSION), titleText->text));
  if (!ReturnJourneyPop::IsCurrent(*data))
    return ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_CLEAR_CURRENT_QUEST_FIRST),
                           current ? NameOf(*current) : std::string()));
}

void ReturnJourneyGuide::OnClickGuide() {
  PlayClick();
  // For a quest that isn't current the way is null, and the tap does nothing but click.
  const Way* way = ReturnJourneyPop::IsCurrent(*data) ? WayOf(*data) : nullptr;
  if (!way) return;
  // A way with stage 99 is refused at a best stage of 98 and allowed at 99. Ways with 0 are open
  // from the start.
  if (Data().user->GetCheckBestStage() < way->stage)
    return ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
                           Data().GetStageText(way->stage, true)));
  // The popups go first, so they don't cover what the guide points at. way stays valid, as it
  // points into the constant table.
  UEPopup::HideAll();
  way->show();
}

// An open popup is rebuilt in place; otherwise the journey waits in the offer queue.
void ReturnJourneyPop::ReservePop() {
  if (myInstance)
    myInstance->Init();
  else
    QueueOffer(QueuedOffer::ReturnJourney);
}

ReturnJourneyPop* ReturnJourneyPop::ShowPop(bool autoShow) {
  auto* pop = GetInstantiateComponent<ReturnJourneyPop>();
  if (!pop) return nullptr;
  myInstance = pop;
  // Kept so the pass popup can log how the player got here.
  pop->openFromAuto = autoShow;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->Init();
  if (auto* events = AppEventManager::Instance()) events->LogOpenReturnJourneyPop(autoShow);
  return pop;
}

void ReturnJourneyPop::Init() {
  GameObject* content = listScrollRect->content->object;
  // Goes through a copy of the child list, since destroying children may change the list itself.
  // Clearing them first is what lets Init run again on an open popup.
  for (auto* old : std::vector(content->Children())) Destroy(old);
  for (const auto& quest : Steps())
    itemPrefab.Instantiate<ReturnJourneyPopItem>(content)->SetData(quest);
  // No event gives null, which hides the guide.
  guide->SetData(Data().comebackEvent ? Data().comebackEvent->curQuestData : nullptr);
  passRedDot->SetActive(HasReward());
  FitBody(*listScrollRect);
}

void ReturnJourneyPop::Tick() {
  UEPopup::Tick();
  if (const auto& event = Data().comebackEvent)
    LanguageManager::SetText(
        remainTimeText.get(),
        LanguageManager::GetLeftTimeString(std::max<int64_t>(0, event->GetLeftEventTime())));
}

void ReturnJourneyPop::OnClickReturnJourneyPassPop() {
  PlayClick();
  // Claims in the pass popup can use up the last gift, so the callback works out the red dot
  // afresh.
  ReturnJourneyPassPop::ShowPop(openFromAuto,
                                Guard(this, [this](bool) { passRedDot->SetActive(HasReward()); }));
}

// The item's quest is not bound; SetData must supply it before a tap, as OnClickGuide reads it
// unchecked.
UI_CLASS(ReturnJourneyPopItem, Component) {
  BIND_FIELDS(titleText, progressText, progressSlider, onObj, doneObj)
  BIND_HANDLERS(OnClickGuide)
}
UI_CLASS(ReturnJourneyGuide, Component) {
  BIND_FIELDS(titleText, descText, progressText, progressSlider, guideBtnObj, offObj)
  BIND_HANDLERS(OnClickGuide)
}
UI_CLASS(ReturnJourneyPop, UEPopup) {
  BIND_FIELDS(listScrollRect, itemPrefab, remainTimeText, passRedDot, guide)
  BIND_HANDLERS(OnClickReturnJourneyPassPop)
}
