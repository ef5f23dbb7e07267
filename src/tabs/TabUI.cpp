/*
 * Runs the bar of tabs and decides which screen is open. Clicks on buttons and the close events of
 * the screens both arrive in OnClickTab, which refuses a tab, opens it, or closes it if it is the
 * current one. Opening and closing go through ShowTab, which stores curTab and calls Refresh, and
 * that brings screens, locks and marks into line with curTab and the saved data. Init must run
 * before a screen can close through the bar. UpdateTabs and UpdateAlarms do nothing until the data
 * is loaded.
 */
#include "tabs/TabUI.h"

#include <algorithm>
#include <utility>

#include "battle/hero/HeroFollower.h"
#include "data/records/EquipmentData.h"
#include "data/records/NpcData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/road/PartyCutScenePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/NpcManager.h"
#include "integrations/AppEventManager.h"
#include "notices/ToastPop.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabBtn.h"

namespace {

// Screens are made ready and redrawn in this order.
constexpr GameTab kTabs[] = {GameTab::UPGRADE, GameTab::PARTY, GameTab::INVEN, GameTab::SKILL,
                             GameTab::SHOP,    GameTab::RUNE,  GameTab::CAMP,  GameTab::FOREST,
                             GameTab::FROZEN,  GameTab::SPRING};

constexpr std::pair<GameTab, LanguageID> kTexts[] = {
    {GameTab::UPGRADE, LanguageID::TAB_UPGRADE}, {GameTab::INVEN, LanguageID::TAB_CHARACTER},
    {GameTab::SKILL, LanguageID::TAB_SKILL},     {GameTab::SHOP, LanguageID::TAB_SHOP},
    {GameTab::RUNE, LanguageID::TAB_RUNE},       {GameTab::CAMP, LanguageID::TAB_CAMP},
    {GameTab::PARTY, LanguageID::TAB_HEROES},    {GameTab::FOREST, LanguageID::TAB_UPGRADE},
    {GameTab::FROZEN, LanguageID::TAB_UPGRADE},  {GameTab::SPRING, LanguageID::TAB_UPGRADE}};

// Season tabs have no row here, so opening one logs nothing.
constexpr std::pair<GameTab, CommonEvent> kEvents[] = {
    {GameTab::SHOP, CommonEvent::SHOW_SHOP_TAB},
    {GameTab::UPGRADE, CommonEvent::SHOW_UPGRADE_TAB},
    {GameTab::INVEN, CommonEvent::SHOW_INVENTORY_TAB},
    {GameTab::SKILL, CommonEvent::SHOW_SKILL_TAB},
    {GameTab::RUNE, CommonEvent::SHOW_RUNE_TAB},
    {GameTab::CAMP, CommonEvent::SHOW_CAMP_TAB},
    {GameTab::PARTY, CommonEvent::SHOW_PARTY_TAB}};

// Relies on the season tabs standing last in GameTab: FOREST is 7, FROZEN 8 and SPRING 9. A
// regular tab added after them would count as a season.
bool IsSeason(GameTab tab) { return tab >= GameTab::FOREST; }

// Takes the first NPC of the equipment type that has metadata. Without one the result is 0, which
// any user of level 0 or more passes in IsOpen.
int CampLevel() {
  for (const auto& npc : Data().npc)
    if (npc->metaData && npc->metaData->type == NpcType::EQUIPMENT)
      return npc->metaData->unlock_level;
  return 0;
}

// Works out the answer from the data and the config; UpdateTabs then carries it over to the
// buttons. UPGRADE and the season tabs have no case and so are open from the start.
bool IsOpen(GameTab tab) {
  switch (tab) {
    case GameTab::SHOP:
      // The config value 1 opens the shop whatever the guide missions say.
      return Data().GetIntGameConfig(ConfigType::always_open_shop, 0) == 1 ||
             MissionManager::CanUseContents(GuideMissionType::CHECK_SHOP_TICKET);
    case GameTab::INVEN:
      return MissionManager::CanUseContents(GuideMissionType::AUTO_EQUIP);
    case GameTab::SKILL:
      return MissionManager::CanUseContents(GuideMissionType::UPGRADE_SKILL);
    case GameTab::RUNE:
      return MissionManager::CanUseContents(GuideMissionType::EQUIP_RUNE);
    case GameTab::CAMP:
      return Data().user->level >= CampLevel();
    case GameTab::PARTY:
      return Data().user->GetCheckBestStage() >= NumberConst::PARTY_CONTENT_UNLOCK_STAGE;
    default:
      return true;
  }
}

}  // namespace

TabContent* TabUI::Content(GameTab tab) const {
  // NONE is -1, which turns into the largest size_t and so fails the range test, as does a tab
  // past the end of the list.
  const auto at = static_cast<size_t>(ToInt(tab));
  return at < contents.size() ? contents[at].get() : nullptr;
}
TabBtn* TabUI::Button(GameTab tab) const {
  const auto at = static_cast<size_t>(ToInt(tab));
  return at < buttons.size() ? buttons[at].get() : nullptr;
}
// Gives what the last UpdateTabs put on the button, not a fresh answer from IsOpen. A tab without
// a button counts as unlocked.
bool TabUI::IsLocked(GameTab tab) const {
  const auto* button = Button(tab);
  return button && button->IsLocked();
}
bool TabUI::IsShowing(GameTab tab) const {
  const auto* content = Content(tab);
  return content && content->object->ActiveSelf();
}

void TabUI::Start() {
  for (auto& button : buttons)
    if (button) button->onTab.Add(this, [this](int index) { OnClickTab(index); });
  StartRoutine(SetTexts());
}

// Start may come before the data is loaded, so the names wait for it.
Routine TabUI::SetTexts() {
  co_await WaitUntil([] { return DataManager::Instance() && Data().isDataLoaded; });
  for (auto [tab, text] : kTexts)
    if (auto* button = Button(tab)) LanguageManager::SetText(button->nameText.get(), text);
}

void TabUI::Init() {
  UpdateAlarms();
  UpdateTabs();
  // A screen that closes reports its own tab. As that is curTab, OnClickTab takes it for a second
  // click and resets the bar. Without this listener the back key would make the screen hide
  // itself, and curTab would still name it.
  for (GameTab tab : kTabs)
    if (auto* content = Content(tab))
      content->closeDelegate.Add(this, [this](int index) { OnClickTab(index); });
  for (GameTab tab : kTabs)
    if (auto* content = Content(tab)) content->Init();
}

void TabUI::Refresh() {
  UpdateAlarms();
  UpdateTabs();
  for (GameTab tab : kTabs)
    if (auto* content = Content(tab)) content->Refresh();
}

void TabUI::UpdateTabs() {
  const auto* data = DataManager::Instance();
  if (!data || !data->isDataLoaded) return;
  // What closes goes first, so that it can't take the camera or the stack from what opens.
  for (bool isOn : {false, true})
    for (GameTab tab : kTabs)
      if (auto* content = Content(tab); content && (curTab == tab) == isOn) content->ShowHide(isOn);
  for (GameTab tab : kTabs)
    if (auto* button = Button(tab)) {
      button->SetSelected(curTab == tab);
      button->SetLocked(!IsOpen(tab));
    }
  if (auto* camp = Button(GameTab::CAMP)) camp->ShowWorking(NpcManager::IsEquipAuto());
  // Moves the hand to the party tab at every update until bHCut is set, so a guide to another tab
  // gives way to it.
  if (Content(GameTab::PARTY) && IsOpen(GameTab::PARTY) && !data->time->bHCut)
    guidedTab = GameTab::PARTY;
  UpdateGuide();
}

void TabUI::UpdateAlarms() {
  const auto* data = DataManager::Instance();
  if (!data || !data->isDataLoaded) return;
  // A count of 0 becomes an empty text, which the button draws as a plain dot.
  auto alarm = [this](GameTab tab, bool isOn, int64_t count) {
    if (auto* button = Button(tab))
      button->ShowAlarm(isOn, count > 0 ? StringUtil::BigIntToShortString(count) : std::string());
  };
  const auto fresh = std::count_if(data->equipments.begin(), data->equipments.end(),
                                   [](const auto& item) { return item->isNew; });
  alarm(GameTab::INVEN, fresh > 0 && !IsLocked(GameTab::INVEN), fresh);
  // Comes after the count so that it can replace it: with 5 new items and no space left, the mark
  // reads "!" and not "5".
  if (auto* hero = Button(GameTab::INVEN); hero && !data->HasInvenSpace() && !hero->IsLocked())
    hero->ShowAlarm(true, "!");  // nothing more is found
  // The dot stays until both dailyJ and packJ are set; one of them isn't enough.
  alarm(GameTab::SHOP, !(data->time->dailyJ && data->time->packJ) && !IsLocked(GameTab::SHOP), 0);
  alarm(GameTab::FOREST, data->Spirit() > 0, data->Spirit());
  alarm(GameTab::FROZEN, data->FrozenSpirit() > 0, data->FrozenSpirit());
  alarm(GameTab::SPRING, data->SpringSpirit() > 0, data->SpringSpirit());
}

// Returns false only for a tab that is unlocked and has a screen. An unlocked tab without a screen
// gets the coming-soon message, and OnClickTab stops there too.
bool TabUI::SayWhyLocked(GameTab tab) const {
  if (!IsLocked(tab) && Content(tab)) return false;
  if (IsLocked(tab) && tab == GameTab::CAMP)
    ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE), CampLevel()));
  else if (IsLocked(tab) && tab == GameTab::PARTY)
    ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
                           Data().GetStageText(NumberConst::PARTY_CONTENT_UNLOCK_STAGE, true)));
  else
    ToastPop::ShowPop(IsLocked(tab) ? LanguageID::MSG_CANNOT_USE_CONTENT
                                    : LanguageID::MSG_COMING_SOON);
  return true;
}

void TabUI::OnClickTab(int index) {
  PlaySound(SoundFX::sfx_tap);
  const auto tab = static_cast<GameTab>(index);
  // The current tab skips this test, since ShowTab can open a locked one and a click must still
  // close it. Returning here also leaves the hand on a tab that couldn't be opened.
  if (tab != curTab && SayWhyLocked(tab)) return;
  if (tab == guidedTab) guidedTab = GameTab::NONE;
  if (tab == curTab) return ResetTab();
  if (auto* events = AppEventManager::Instance())
    for (auto [opened, event] : kEvents)
      if (opened == tab) events->LogCommonEvent(event);
  // bHCut is set before ShowTab, because the Refresh inside reads it and would point the hand at
  // the party tab again. If ShowPop returns false, it stays unset and the next opening click tries
  // once more.
  if (tab == GameTab::PARTY && !Data().time->bHCut && PartyCutScenePop::ShowPop()) {
    Data().time->bHCut = true;
    Data().SaveData(DataType::Time);
  }
  ShowTab(tab);
}

// curTab must change before Refresh, which opens and closes screens by comparing them with it.
void TabUI::ShowTab(GameTab tab) {
  curTab = tab;
  HeroFollower::SetPositionAll(tab == GameTab::NONE ? FollowPosition::CENTER : FollowPosition::TOP);
  Refresh();
}
void TabUI::ResetTab() { ShowTab(GameTab::NONE); }
void TabUI::CloseAllTab() { ResetTab(); }

// Redraws the inventory screen alone, without the alarms, the locks or the other screens.
void TabUI::UpdateInvenStat() {
  if (auto* content = Content(GameTab::INVEN)) content->Refresh();
}

// The hand doesn't point at season tabs; asking for one takes it away.
void TabUI::ShowTabBtnGuide(GameTab tab) {
  guidedTab = IsSeason(tab) ? GameTab::NONE : tab;
  UpdateGuide();
}

// The hand would lie on an open screen.
void TabUI::UpdateGuide() {
  for (auto& button : buttons)
    if (button) button->ShowGuide(button->tab == guidedTab && curTab == GameTab::NONE);
}

// Leaves the buttons of the other seasons as they are. Turning any season off brings the regular
// tabs back, so when one season follows another, the old one must go off before the new one comes
// on.
void TabUI::ShowSeason(GameTab season, bool isOn) {
  for (auto& button : buttons) {
    if (!button) continue;
    if (button->tab == season)
      button->object->SetActive(isOn);
    else if (!IsSeason(button->tab))
      button->object->SetActive(!isOn);
  }
}
void TabUI::ShowForestTabBtn(bool isOn) { ShowSeason(GameTab::FOREST, isOn); }
void TabUI::ShowFrozenTabBtn(bool isOn) { ShowSeason(GameTab::FROZEN, isOn); }
void TabUI::ShowSpringTabBtn(bool isOn) { ShowSeason(GameTab::SPRING, isOn); }

UI_CLASS(TabUI, Component) {
  BIND_FIELDS(contents, buttons)
  BIND_HANDLERS(OnClickTab)
}
