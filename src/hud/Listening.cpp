// What the main screen hears of the game below it, and what it does then.
#include "battle/Battle.h"
#include "battle/hero/HeroFollower.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/events/EventPop.h"
#include "dialogs/events/ReturnJourneyPop.h"
#include "dialogs/growth/LevelUpPop.h"
#include "dialogs/road/StageClearResultPop.h"
#include "dialogs/shop/LevelPackage2Pop.h"
#include "dialogs/shop/LevelPackagePop.h"
#include "dialogs/shop/MembershipIAPPop.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "hud/BeginerUI.h"
#include "hud/GameUI.h"
#include "hud/NotiUI.h"
#include "hud/SafeUI.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "modes/rebirth/RebirthRewardPop.h"
#include "modes/road/StageOpenPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/OfferQueue.h"
#include "rules/PurchaseManager.h"
#include "rules/QuestManager.h"
#include "rules/SeasonMode.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

// The type of the record picks the overload of NotiUI::Show. Without a NotiUI the notice is
// dropped and not kept for later.
template <class Record>
void Notice(const Record& done) {
  if (auto* notices = NotiUI::Instance()) notices->Show(done);
}

// One hand at a time: a mission shows its way.
bool IsGuided() {
  // True from the moment ShowMissionGuide has stored a type. Without a MissionManager nobody is
  // guided.
  const auto* missions = MissionManager::Instance();
  return missions && missions->CurGuideMission != GuideMissionType::NONE;
}

// A defeat on the road: what makes the hero stronger, and no boss that calls itself.
void HelpAfterDefeat() {
  // Runs at each death of the hero that Battle reports.
  const auto& user = *Data().user;
  auto* screen = GameUI::Instance();
  // Only at the furthest stage, not on a visit to an earlier one. Both settings count as on until
  // the player changes them, and one that is off is enough to pass false.
  if (screen && user.currentStage >= user.bestStage)
    screen->ActiveBossAutoBtn(Preference::LoadPreference(Pref::AUTO_BOSS, true) &&
                              Preference::LoadPreference(Pref::AUTO_BOSS_RETRY, true));
  // From stage 100 on there is no more advice.
  if (user.currentStage > 99) return;
  const bool isBeginner = !MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION);
  // Half a second later the screen may have changed, so the singletons are fetched inside the
  // callback. Only isBeginner is taken along, as it was at the defeat.
  Run::After(0.5f, [isBeginner] {
    auto* guide = BeginerUI::Instance();
    auto* tabs = TabUI::Instance();
    // Those past the beginning get the full guide. The hint on the tab is for beginners, and also
    // for the others when there is no BeginerUI.
    if (!isBeginner && guide)
      guide->Show();
    else if (tabs && BeginerUI::CanGrow(1) && !IsGuided())  // a hint is enough for now
      tabs->ShowTabBtnGuide(GameTab::UPGRADE);
  });
}

void ShowWhatOpens(int bestStage) {
  // Tests for equality, so content is announced at its own stage and not at each later one: with a
  // value of 149, a best stage of 149 queues the mine and 150 doesn't. Whole numbers of this size
  // are exact in a float.
  const auto opens = [bestStage](ConfigType key, float stage) {
    return Data().GetFloatGameConfig(key, stage) == static_cast<float>(bestStage);
  };
  if (opens(ConfigType::content_release_mine, 149))
    QueueOffer(QueuedOffer::Event, ToInt(GameEventType::DWARF_MINE));
  if (opens(ConfigType::content_release_backstreet, 249))
    QueueOffer(QueuedOffer::Event, ToInt(GameEventType::BACKSTREET));
}

}  // namespace

// Joins the events of the battle and the rules to what the screen does. Each Add names this as the
// owner, even where the listener is a free function that doesn't use the screen.
void GameUI::Listen() {
  GameManager::Refreshed.Add(this, [this] { Refresh(); });
  StatCalculator::Changed.Add(this, [this] { UpdateInvenStat(); });
  HeroFollower::Zoomed.Add(this, [this] { OnOffPinchZoomGuide(false); });

  Battle::CompanionCast.Add(this, [this](int id) { ActionPartyUIParticle(id); });
  Battle::HeroDied.Add(this, HelpAfterDefeat);

  InGameManager::BlackOut.Add(this, [this](bool atOnce) { ShowBlackOut(atOnce); });
  // The menu belongs to home alone, while the tabs also stay in modes that have a season.
  InGameManager::Entered.Add(this, [this](const ModeInfo& mode) {
    SetButtonUIActive(mode.isHome);
    if (tabUI) tabUI->object->SetActive(mode.isHome || mode.season);
  });
  InGameManager::BossReady.Add(this, [this](bool isReady) { ActiveBossBtn(isReady); });
  InGameManager::Gained.Add(this, [this](const Gain& gain) { ShowGain(gain); });
  // Hides the whole screen while a cut scene runs and shows it again when the event brings false.
  InGameManager::CutScene.Add(this, [this](bool runs) { object->SetActive(!runs); });
  InGameManager::Reborn.Add(
      this, [](std::shared_ptr<RebirthReward> pay) { RebirthRewardPop::ShowPop(pay, {}); });
  InGameManager::DifficultyCleared.Add(this, [] { StageClearResultPop::ShowPop(); });
  InGameManager::BestStageRaised.Add(this, ShowWhatOpens);
  InGameManager::StageAnnounced.Add(this, [this](int stage, bool isJump) {
    // An open tab, the right menu or a dark screen holds back both the stage's name and the look
    // around.
    if (TabContent::HasTabContent() || (userUI && userUI->IsRightMenuShowing())) return;
    if (SafeUI::IsDark()) return;
    StageOpenPop::ShowPop(Data().GetStageText(stage, true, true), 4, isJump);
    // Stage 20 or 30 starts a new world, stage 21 only when it was reached by a jump. The camera
    // looks around only if no popup is open and the stage is not below GetCheckBestStage.
    const bool isNewWorld = isJump || stage % 10 == 0;
    if (isNewWorld && !UEPopup::HasPopup() && stage >= Data().user->GetCheckBestStage())
      LookAround();
  });

  QuestManager::QuestDone.Add(this, Notice<QuestData>);
  QuestManager::AchievementDone.Add(this, Notice<AchievementData>);
  QuestManager::JourneyStepDone.Add(this, ReturnJourneyPop::ReservePop);
  // The mission must have its row, since metaData is read without a check. Finishing
  // CHECK_COLLECTION also reserves the membership popup.
  MissionManager::MissionDone.Add(this, [](const GuideMissionData& mission) {
    Notice(mission);
    if (mission.metaData->type == GuideMissionType::CHECK_COLLECTION)
      MembershipIAPPop::ReservePopup();
  });
  DataManager::LeveledUp.Add(this, [](const LevelUp& up) {
    LevelUpPop::ShowPop(up.before, up.after, up.jewels, up.skillBooks, up.masteryPoints);
  });
  DataManager::KeysChanged.Add(this, [] {
    if (auto* chest = ChestPop::Instance()) chest->Refresh();
  });
  // The first level package has its own popup, and every other product lands in the second one.
  PurchaseManager::LevelPackageBought.Add(this, [](PurchaseProductID product) {
    if (product == PurchaseProductID::gm_package_char_level_1)
      LevelPackagePop::ShowPop();
    else
      LevelPackage2Pop::ShowPop();
  });
}

// Turns a gain of the battle into icons that fly to a counter.
void GameUI::ShowGain(const Gain& gain) {
  // A gain may name its own counter, which then goes before the usual one.
  const auto to = [&gain](const glm::vec3& usual) { return gain.counter.value_or(usual); };
  const auto* game = InGameManager::Instance();
  switch (gain.kind) {
    case Gain::Coin:
      return ShowCoinAddFx(gain.place, to(CoinPosition()), gain.count, true);
    case Gain::Stone:
      return ShowStoneAddFx(gain.place, to(StonePosition()), gain.count, true);
    case Gain::Equipment:
      return ShowEquipmentGetFx(gain.grade, gain.place, to(EquipPosition()));
    case Gain::Spirit:
      // Spirits need a mode with a season, which decides what flies. Outside one nothing is shown.
      // They have no usual counter, so without one of their own the target is the place where they
      // started.
      if (const auto* season = game ? game->mode.season : nullptr)
        FlyGain(season->flight, gain.grade, gain.place, to(gain.place));
  }
}
