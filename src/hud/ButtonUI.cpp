/*
 * Runs the buttons around the fight: which ones are shown, which are locked, and what each opens.
 * Refresh sets their state from the best stage, the missions and the preferences, while Tick hides
 * them behind an open tab and keeps the offer countdown going. Most click handlers pass through
 * Press, which plays the sound, removes the guide mark and closes the menus, then check their
 * conditions, open a popup and log it. The guide methods do the reverse: they put a mark on a
 * button and, where it sits in a menu, lead the player to that menu.
 */
#include "hud/ButtonUI.h"

#include <algorithm>
#include <utility>

#include "data/records/TimeData.h"
#include "data/records/TimePackage.h"
#include "data/records/UserData.h"
#include "data/records/UserServerData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/StringConst.h"
#include "dialogs/account/SettingPop.h"
#include "dialogs/collection/CollectionPop.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/events/EventPop.h"
#include "dialogs/growth/AchievementPop.h"
#include "dialogs/growth/AttendancePop.h"
#include "dialogs/growth/MasteryPop.h"
#include "dialogs/growth/QuestPop.h"
#include "dialogs/road/SelectStagePop.h"
#include "dialogs/shop/CrossPromotionPop.h"
#include "dialogs/shop/MembershipPop.h"
#include "dialogs/shop/PackageListPop.h"
#include "dialogs/shop/StagePassPop.h"
#include "dialogs/shop/VideoPop.h"
#include "dialogs/social/FriendsPop.h"
#include "dialogs/social/MailBoxPop.h"
#include "dialogs/social/StageRankingPop.h"
#include "dialogs/social/VIPLoungePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/SafeUI.h"
#include "hud/Shown.h"
#include "hud/UserUI.h"
#include "hud/company/NpcManager.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/OfferwallManager.h"
#include "integrations/PhotonChatManager.h"
#include "modes/arena/PvpRankingPop.h"
#include "modes/challenge/ChallengePop.h"
#include "modes/dungeon/DungeonPop.h"
#include "modes/maze/MazePop.h"
#include "modes/raid/RaidPop.h"
#include "modes/rebirth/RebirthPop.h"
#include "modes/rebirth/RebirthShopPop.h"
#include "modes/seasons/SeasonPop.h"
#include "modes/training/TrainingPop.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "network/records/MailRecords.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"
#include "tabs/TabContent.h"

namespace {

using M = GuideMissionType;

// The best stages, counted from 0, with which the side modes come.
constexpr int kModesShown = 99, kSeasons = 199, kArena = 299, kRaid = 399;
// Weekdays on which the ranking weeks of the modes begin, handed to WeekIsOpen.
constexpr int kMonday = 1, kThursday = 4, kSaturday = 6;

int BestStage() { return Data().user->GetCheckBestStage(); }

// What every button does first. The menu it came from doesn't stay in the way.
void Press(const Ref<GameObject>& guide = {}) {
  // Hides the guide mark and closes the menus, so a handler that depends on either being visible
  // must look before it calls this.
  PlayClick();
  SetShown(guide, false);
  if (auto* buttons = ButtonUI::Instance()) buttons->CloseMenus();
}

void Log(CommonEvent event) {
  if (auto* events = AppEventManager::Instance()) events->LogCommonEvent(event);
}

// Says from which stage on a mode can be played.
bool ReachedStage(int stage) {
  // Reaching the stage itself is enough: with kArena at 299, a best stage of 299 passes and 298
  // gets the message.
  if (BestStage() >= stage) return true;
  ToastPop::ShowPop(
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
                         Data().GetStageText(stage, true)));
  return false;
}

// Rankings are worked out around the change of their week.
bool WeekIsOpen(int firstDay) {
  // Like ReachedStage, this tells the player why by itself, so callers just return on false.
  if (GameManager::CanPlayWeeklyRankingContents(firstDay)) return true;
  ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  return false;
}

void OpenSeason(GameType type, int firstDay, const Ref<GameObject>& guide) {
  // Has to be read before Press, which hides the mark.
  const bool isGuided = IsShown(guide);
  Press(guide);
  // The stage is checked first, so a player who is too early sees only that message and not the
  // one about the week as well.
  if (!ReachedStage(kSeasons) || !WeekIsOpen(firstDay)) return;
  // Captures by value, because the copy given to LoadAsset may run after this function has
  // returned.
  const auto open = [type, isGuided] {
    auto* pop = SeasonPop::ShowPop(type);
    if (pop && isGuided) pop->ShowEnterGuide();
  };
  // Forest opens without loading a bundle. The other seasons go through LoadAsset first.
  if (type == GameType::Forest) {
    open();
    return Log(CommonEvent::SHOW_FOREST_POP);
  }
  LoadingPop::ShowPop();
  AssetBundleManager::Instance()->LoadAsset(SeasonMode::Of(type).bundle, [open](bool isLoaded) {
    // Closed before the result is looked at, so that a failed load doesn't leave the loading popup
    // standing.
    LoadingPop::HidePop();
    if (!isLoaded) return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    open();
  });
}

}  // namespace

void ButtonUI::Start() {
  // Subscribes before the list is asked for, so that the answer finds its listener.
  if (auto* data = DataManager::Instance())
    data->VipListChanged.Add(this, [this] { OnChangedVipList(); });
  if (NetworkManager::Instance()) GameManager::GetVipList();
}

void ButtonUI::Refresh() {
  UpdateButtons();
  UpdateRedDot();
}

void ButtonUI::UpdateButtons() {
  const int best = BestStage();
  if (bossSpawnAutoToggle) {
    // Counts as on until the player has chosen otherwise.
    bossSpawnAutoToggle->isOn = Preference::LoadPreference(Pref::AUTO_BOSS, true);
    // The toggle and the manual boss button take turns: one is hidden while the other shows.
    // ActiveBossBtn keeps the same rule.
    bossSpawnAutoToggle->object->SetActive(!IsShown(bossSpawnBtn));
  }
  SetShown(bossSpawnBtnDis, false);

  // Each button appears once its mission allows it. Several buttons may hang on one mission, as
  // quests and achievements do on GET_QUEST_REWARD.
  const std::pair<M, const Ref<GameObject>*> gates[] = {
      {M::UPGRADE_MASTERY, &masteryBtnObj},
      {M::CLEAR_COIN_DUNGEON, &dungeonBtnObj},
      {M::TRY_CHALLENGE_TREASURE, &challengeBtnObj},
      {M::GET_QUEST_REWARD, &questBtnObj},
      {M::GET_QUEST_REWARD, &achievementBtnObj},
      {M::OPEN_CHEST, &chestBtnObj},
      {M::CHECK_COLLECTION, &collectionBtnObj},
      {M::CHECK_COLLECTION, &eventBtnObj},
      {M::KILL_MINIONS, &vipBtnObj},
      {M::KILL_MINIONS, &videoBtnObj},
      {M::KILL_MINIONS, &stageRankingBtnObj},
  };
  for (const auto& [mission, button] : gates)
    SetShown(*button, MissionManager::CanUseContents(mission));
  // Needs both the mission and a config value of 1; a missing value counts as 0 and keeps it
  // hidden.
  SetShown(crossPromo2Obj, MissionManager::CanUseContents(M::CHECK_COLLECTION) &&
                               Data().GetIntGameConfig(ConfigType::cross_promotion, 0) == 1);
  SetShown(npcDungeonObj, NpcManager::IsDungeonAuto());
  SetShown(rebirthBtnObj, best >= NumberConst::CAN_REBIRTH_STAGE);
  SetShown(tapjoyBtnObj,
           OfferwallManager::IsConnected() && MissionManager::CanUseContents(M::GET_QUEST_REWARD));
  // Players see one community button: the cafe in Korean, Facebook in any other language.
  const bool isKorean = LanguageManager::CurrentLanguage() == Language::KR;
  SetShown(cafeBtnObj, isKorean);
  SetShown(fbBtnObj, !isKorean);

  // The mode buttons all come at the same stage, but the locks below fall later. At a best stage
  // of 250 every one of these buttons shows, the three seasons are open, and the arena and the
  // raid still carry their locks.
  for (const auto* button : {&modesBtnObj, &arenaBtnObj, &raidBtnObj, &forestBtnObj, &frozenBtnObj,
                             &mazeBtnObj, &springBtnObj})
    SetShown(*button, best >= kModesShown);
  SetShown(trainingLockedObj, best < kModesShown);
  for (const auto* lock : {&forestLockedObj, &frozenLockedObj, &springLockedObj})
    SetShown(*lock, best < kSeasons);
  SetShown(pvpLockedObj, best < kArena);
  SetShown(raidLockedObj, best < kRaid);

  // At the best stage the boss controls show; on an earlier stage the stage selection takes their
  // place.
  const bool atFront = Data().user->currentStage == Data().user->bestStage;
  SetShown(bossSpawnUIRoot, atFront);
  SetShown(selectStageUIRoot, !atFront);
  // The lounge button depends on a mission too, so it is worked out again with the rest.
  OnChangedVipList();
}

void ButtonUI::ActiveBossBtn(bool isOn) {
  // With automatic bosses on, the manual button isn't needed, so a request to show it is dropped.
  // Requests to hide it always go through.
  if (isOn && bossSpawnAutoToggle && bossSpawnAutoToggle->isOn) return;
  SetShown(bossSpawnBtn, isOn);
  if (bossSpawnAutoToggle) bossSpawnAutoToggle->object->SetActive(!isOn);
}

void ButtonUI::ActiveBossAutoBtn(bool isOn) {
  // Saved even when the toggle is absent, since UpdateButtons reads the state back from the
  // preference.
  Preference::SavePreference(Pref::AUTO_BOSS, isOn);
  if (bossSpawnAutoToggle) bossSpawnAutoToggle->isOn = isOn;
}

void ButtonUI::OnClickBossSpawn() {
  PlayClick();
  if (auto* game = InGameManager::Instance()) game->StartBossStage();
  // Also brings the automatic toggle back in place of the button.
  ActiveBossBtn(false);
}

void ButtonUI::OnSwitchBossAuto(bool isOn) {
  PlayClick();
  Preference::SavePreference(Pref::AUTO_BOSS, isOn);
  const auto* game = InGameManager::Instance();
  const bool bossFight = game && game->mapManager && game->mapManager->run.isBoss;
  const auto* state = GameManager::Instance();
  // Switching to manual outside a boss fight offers the boss button at once if the stage is
  // cleared. ActiveBossBtn turns down the request while the toggle reads on, so this relies on the
  // toggle holding its new value before the handler runs.
  if (!isOn && !bossFight) ActiveBossBtn(state && state->IsClearStage);
}

void ButtonUI::OnClickCollection() {
  Press(collectionGuideObj);
  CollectionPop::ShowPop();
  Log(CommonEvent::SHOW_COLLECTION_POP);
}
void ButtonUI::OnClickAchievementPop() {
  Press(achievementGuideObj);
  AchievementPop::ShowPop();
  Log(CommonEvent::SHOW_ACHIEVEMENT_POP);
}
void ButtonUI::OnClickChestPop() {
  Press(chestGuideObj);
  // Reading the flag also clears it, so the hero guide is tied to this one opening and later ones
  // start without it.
  const bool isGuided = std::exchange(IsReturnGuide, false);
  auto* chest = ChestPop::ShowPop(false);
  const auto& event = Data().comebackEvent;
  // The guide needs all of it: the popup, the flag, a comeback event and that event's own
  // agreement for OPEN_HEROES.
  if (chest && isGuided && event && event->IsReturnJourneyGuide(ToInt(QuestID::OPEN_HEROES)))
    chest->ShowheroGuide();
  Log(CommonEvent::SHOW_MIMIC_POP);
}
void ButtonUI::OnClickSetting() {
  Press(settingGuideObj);
  SettingPop::ShowPop();
  Log(CommonEvent::SHOW_SETTING_POP);
}
void ButtonUI::OnClickAttendance() {
  Press(attendanceGuideObj);
  AttendancePop::ShowPop();
  Log(CommonEvent::SHOW_ATTENDANCE_POP);
}
void ButtonUI::OnClickQuest() {
  Press(questGuideObj);
  QuestPop::ShowPop();
  Log(CommonEvent::SHOW_QUEST_POP);
}
void ButtonUI::OnClickMailbox() {
  Press();
  MailBoxPop::ShowPop();
  Log(CommonEvent::SHOW_MAILBOX_POP);
}
void ButtonUI::OnClickMastery() {
  Press(masteryGuideObj);
  // The flag is cleared along with the dot, so that the new point counts as seen.
  if (auto* state = GameManager::Instance()) state->ExistNewMasteryPoint = false;
  SetShown(masteryRedDot, false);
  MasteryPop::ShowPop();
  Log(CommonEvent::SHOW_MASTERY_POP);
}
void ButtonUI::OnClickDungeon() {
  Press(dungeonGuideObj);
  DungeonPop::ShowPop(DungeonType::NONE);
  Log(CommonEvent::SHOW_DUNGEON_POP);
}
void ButtonUI::OnClickSelectStage() {
  Press();
  SelectStagePop::ShowPop();
}
void ButtonUI::OnClickChallenge() {
  // Checked before Press, so a refused tap leaves the guide mark and the menus as they are.
  if (!WeekIsOpen(kMonday)) return;
  Press(challengeGuideObj);
  ChallengePop::ShowPop(ChallengeType::TREASURE);
  Log(CommonEvent::SHOW_CHALLENGE_POP);
}
void ButtonUI::OnClickPvp() {
  Press();
  // Comes after Press, so here the menus close even when the player is turned away.
  if (!ReachedStage(kArena) || !WeekIsOpen(kMonday)) return;
  PvpRankingPop::ShowPop();
  Log(CommonEvent::SHOW_ARENA_POP);
}
void ButtonUI::OnClickMembership() {
  Press();
  MembershipPop::ShowPop();
  Log(CommonEvent::SHOW_VIP_POP);
}
void ButtonUI::OnClickRanking() {
  Press();
  StageRankingPop::ShowPopOrCountry();
}
void ButtonUI::OnClickEvent() {
  Press();
  EventPop::ShowPop(GameEventType::NONE);
  Log(CommonEvent::SHOW_EVENT_POP);
}
void ButtonUI::OnClickVideo() {
  Press();
  VideoPop::ShowPop();
  Log(CommonEvent::SHOW_VIDEO_POP);
}
void ButtonUI::OnClickRebirth() {
  Press(rebirthGuideObj);
  RebirthPop::ShowPop();
}
void ButtonUI::OnClickRebirthShop() {
  Press(rebirthGuideObj);
  RebirthShopPop::ShowPop();
  Log(CommonEvent::SHOW_REBIRTHSHOP_POP);
}
void ButtonUI::OnClickStagePass() {
  Press();
  StagePassPop::ShowPop();
  Log(CommonEvent::SHOW_STAGE_PASS_POP);
}
void ButtonUI::OnClickFriend() {
  Press();
  FriendsPop::ShowPop();
  Log(CommonEvent::SHOW_FRIENDS_POP);
}
void ButtonUI::OnClickDragonRaid() {
  // As with the challenge, the check stands before Press and a refusal closes nothing.
  if (!ReachedStage(kRaid)) return;
  Press();
  RaidPop::ShowPop();
  Log(CommonEvent::SHOW_RAID_POP);
}
void ButtonUI::OnClickLegendPack() {
  Press();
  PackageListPop::ShowPop();
  Log(CommonEvent::SHOW_LEGEND_PACK_POP);
}
void ButtonUI::OnClickMaze() {
  Press(mazeGuideObj);
  // The mark on the maze button is gone by now, even if the stage isn't reached.
  if (!ReachedStage(kModesShown)) return;
  MazePop::ShowPop();
  Log(CommonEvent::SHOW_MAZE_POP);
}
void ButtonUI::OnClickForest() { OpenSeason(GameType::Forest, kMonday, forestGuideObj); }
void ButtonUI::OnClickFrozen() { OpenSeason(GameType::Frozen, kThursday, frozenGuideObj); }
void ButtonUI::OnClickSpring() { OpenSeason(GameType::Spring, kSaturday, {}); }
void ButtonUI::OnClickTraining() {
  Press();
  if (ReachedStage(kModesShown)) TrainingPop::Open();
}
void ButtonUI::OnClickModes() {
  // Press closes the modes menu too, so its state is taken first. Asked afterwards, the menu would
  // look closed each time and a second tap could never close it.
  const bool opens = !IsShown(modesBody);
  Press();
  SetShown(modesBody, opens);
}
void ButtonUI::OnClickFreeRewardOfferwall() {
  Press();
  OfferwallManager::Open();
}
void ButtonUI::OnClickCafe() {
  Press();
  GameManager::OpenPage(StringConst::OFFICIAL_CAFE_URL);
}
void ButtonUI::OnClickFacebook() {
  Press();
  GameManager::OpenPage(StringConst::OFFICIAL_FB_URL);
}
void ButtonUI::OnClickDiscord() {
  Press();
  GameManager::OpenPage(StringConst::OFFICIAL_DISCORD_URL);
}
void ButtonUI::OnClickSafeUI() {
  Press();
  if (auto* screen = SafeUI::Instance()) screen->ShowUI();
}
void ButtonUI::OnClickCrossPromotion() {
  Press();
  CrossPromotionPop::ShopPop();
}
// The lounge is for those on the operators' list.
void ButtonUI::OnChangedVipList() {
  const auto* network = NetworkManager::Instance();
  // An empty list or a locked mission settles it without looking for the player.
  if (Data().vipList.empty() || !MissionManager::CanUseContents(M::CHECK_COLLECTION))
    return SetShown(vipLoungeBtnObj, false);
  for (const auto& entry : Data().vipList)
    if (network && entry->base_uid == network->baseUid) SetShown(vipLoungeBtnObj, true);
}

void ButtonUI::OnClickVip() {
  Press();
  // The lounge needs a live chat connection, so without one the player is asked to come back later
  // and the button stays.
  const auto* chat = PhotonChatManager::Instance();
  if (!chat || !chat->IsConnected()) return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
  const auto& vips = Data().vipList;
  // The list is searched again at the tap, as it may have changed since the button was shown. If
  // the player is no longer on it, the button goes away instead of opening the lounge.
  const auto own = std::find_if(vips.begin(), vips.end(), [](const auto& entry) {
    return entry->base_uid == NetworkManager::Instance()->baseUid;
  });
  if (own == vips.end()) return SetShown(vipLoungeBtnObj, false);
  VIPLoungePop::ShowPop(**own);
}

void ButtonUI::AskForCompany() {
  // Used without a check, so a NetworkManager must exist before this is called.
  auto* network = NetworkManager::Instance();
  network->GetFriendInfo(Guard(this, [this](NetworkState, const auto& friends) {
    // An answer without data leaves the company as it was.
    if (friends) UpdateCompany(*friends);
  }));
  // Below the raid stage only the friends are asked for, which saves a request whose mode is still
  // locked.
  if (BestStage() < kRaid) return;
  network->GetRaidList(Guard(this, [this](NetworkState, const auto& raids) {
    if (raids) UpdateCompany(*raids);
  }));
}

void ButtonUI::ShowHideRightButtons(bool show) {
  SetShown(modesBody, false);  // it would lie under the other menu
  Slide(rightMenuBody, float(rightButtonHidePosX), float(rightButtonShowPosX), show);
}
bool ButtonUI::IsMenuOpen() const {
  // The right menu counts as open until it has slid out completely, because Slide switches it off
  // only at the end.
  return (rightMenuBody && rightMenuBody->object->ActiveSelf()) || IsShown(modesBody);
}
void ButtonUI::CloseMenus() {
  // The right menu is closed through UserUI rather than by sliding it here. The left menu is not
  // touched.
  if (auto* bar = UserUI::Instance()) bar->CloseRightMenu();
  SetShown(modesBody, false);
}
void ButtonUI::ShowHideLeftButtons(bool show) {
  Slide(leftMenuBody, float(leftButtonHidePosX), float(leftButtonShowPosX), show);
}

void ButtonUI::Slide(const Ref<STweenPositionX>& menu, float hidden, float shown, bool show) {
  if (!menu) return;
  // Switched on before the movement so that sliding in can be seen. For sliding out the object
  // stays on until the movement has ended.
  if (show) menu->object->SetActive(true);
  // Set anew for each run, so that the ending fits the direction: after a showing run it does
  // nothing, after a hiding run it switches the menu off.
  menu->SetOnComplete([menu, show] {
    if (menu && !show) menu->object->SetActive(false);
  });
  if (show)
    menu->Begin(hidden, shown);
  else
    menu->Begin(shown, hidden);
}

// These stand in the right menu: while it is closed, its own button is pointed at as well.
void ButtonUI::ShowInRightMenu(const Ref<GameObject>& guide) {
  SetShown(guide, true);
  auto* bar = UserUI::Instance();
  if (bar && !bar->IsRightMenuShowing()) bar->ShowGuide();
}
void ButtonUI::ShowAttendanceGuide() { ShowInRightMenu(attendanceGuideObj); }
void ButtonUI::ShowQuestGuide() { ShowInRightMenu(questGuideObj); }
void ButtonUI::ShowAchievementGuide() { ShowInRightMenu(achievementGuideObj); }
void ButtonUI::ShowCollectionGuide() { ShowInRightMenu(collectionGuideObj); }
void ButtonUI::ShowSettingGuide() { ShowInRightMenu(settingGuideObj); }
// From here to the challenge guide only the mark is set; no menu is opened for these buttons.
void ButtonUI::ShowMasteryGuide() { SetShown(masteryGuideObj, true); }
void ButtonUI::ShowDungeonGuide() { SetShown(dungeonGuideObj, true); }
void ButtonUI::ShowRebirthGuide() { SetShown(rebirthGuideObj, true); }
void ButtonUI::ShowChestGuide() { SetShown(chestGuideObj, true); }
void ButtonUI::ShowChallengeGuide() { SetShown(challengeGuideObj, true); }
void ButtonUI::ShowMazeGuide() { ShowAmongModes(mazeGuideObj, kModesShown); }
// Forest and Frozen wait for kSeasons, not for the earlier stage at which their buttons appear, so
// the mark never points at a locked season.
void ButtonUI::ShowForestGuide() { ShowAmongModes(forestGuideObj, kSeasons); }
void ButtonUI::ShowFrozenGuide() { ShowAmongModes(frozenGuideObj, kSeasons); }
void ButtonUI::ShowAmongModes(const Ref<GameObject>& guide, int stage) {
  // Too early, neither the mark nor the menu shows, and the player gets no message.
  if (BestStage() < stage) return;
  SetShown(guide, true);
  // The marked button lies inside the modes menu, so the menu is opened along with it.
  SetShown(modesBody, true);
}

void ButtonUI::Tick() {
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  // Done in every frame, ahead of the once-a-second part, so the buttons give way to an open tab
  // without delay.
  SetShown(sideRoot, !TabContent::HasTabContent());
  accTime += Clock::unscaledDelta;
  if (accTime < 1) return;
  // Starts again from 0 and drops the remainder, so the gap is a second or slightly more. That is
  // close enough, as the time left is worked out from the clock.
  accTime = 0;
  const int64_t now = int64_t(NetworkManager::NowSeconds());
  const auto& offers = data->time->tp;
  // Takes the first offer in the list that hasn't ended, not the one that ends soonest. At 1000
  // with ends at 900, 1600 and 1200 it picks 1600 and shows 600 seconds left.
  const auto running = std::find_if(offers.begin(), offers.end(),
                                    [now](const auto& offer) { return offer->end > now; });
  SetShown(legendPackbj, running != offers.end());
  // The search keeps only ends after now, so the time left is at least one second here.
  if (running != offers.end() && legendPackText)
    legendPackText->text = LanguageManager::GetLeftTimeString((*running)->end - now);
}

// IsReturnGuide and accTime stay out of the lists: they are state of the running game, not parts
// of the layout.
UI_CLASS(ButtonUI, Component) {
  BIND_FIELDS(sideRoot, rightMenuBody, leftMenuBody, rightButtonShowPosX, rightButtonHidePosX,
              leftButtonShowPosX, leftButtonHidePosX, bossSpawnBtn, bossSpawnBtnDis,
              bossSpawnUIRoot, selectStageUIRoot, bossSpawnAutoToggle, masteryBtnObj, dungeonBtnObj,
              rebirthBtnObj, challengeBtnObj, questBtnObj, achievementBtnObj, chestBtnObj,
              collectionBtnObj, eventBtnObj, stagePassObj, crossPromo2Obj, vipBtnObj,
              stageRankingBtnObj, arenaBtnObj, videoBtnObj, raidBtnObj, mazeBtnObj, forestBtnObj,
              frozenBtnObj, springBtnObj, trainingBtnObj, vipLoungeBtnObj, trainingLockedObj,
              forestLockedObj, frozenLockedObj, springLockedObj, pvpLockedObj, raidLockedObj,
              masteryGuideObj, dungeonGuideObj, rebirthGuideObj, challengeGuideObj,
              attendanceGuideObj, questGuideObj, achievementGuideObj, chestGuideObj,
              collectionGuideObj, settingGuideObj, mazeGuideObj, forestGuideObj, frozenGuideObj,
              npcDungeonObj, legendPackbj, legendPackText, chestRedDot, masteryRedDot,
              mailboxRedDot, attendanceRedDot, questRedDot, acheivementRedDot, forestRedDot,
              frozenRedDot, dungeonRedDot, vipRedDot, challengeRedDot, videoRedDot, eventRedDot,
              eventNewObj, collectionRedDot, rebirthRedDot, modesBtnObj, modesBody, modesRedDot,
              friendsRedDot, raidRedDot, cafeBtnObj, fbBtnObj, tapjoyBtnObj)
  BIND_HANDLERS(OnClickBossSpawn, OnSwitchBossAuto, OnClickCollection, OnClickAchievementPop,
                OnClickChestPop, OnClickSetting, OnClickAttendance, OnClickQuest, OnClickMailbox,
                OnClickMastery, OnClickDungeon, OnClickSelectStage, OnClickChallenge, OnClickPvp,
                OnClickMembership, OnClickRanking, OnClickEvent, OnClickVideo, OnClickRebirth,
                OnClickRebirthShop, OnClickStagePass, OnClickFriend, OnClickDragonRaid,
                OnClickLegendPack, OnClickMaze, OnClickForest, OnClickFrozen, OnClickSpring,
                OnClickTraining, OnClickVip, OnClickSafeUI, OnClickCrossPromotion, OnClickModes,
                OnClickFreeRewardOfferwall, OnClickCafe, OnClickFacebook, OnClickDiscord)
}
