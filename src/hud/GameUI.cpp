/*
 * Runs the main screen: a routine waits for the data, the game and a player name, then Init fills
 * the panels, and Refresh renews them later. Tick keeps separate clocks in unscaled time for
 * unsaved data, the daily check, offers and mail. The other methods pass calls on to panels that
 * may be absent, cover a change of place with a still picture, or give the positions of markers on
 * the screen.
 */
#include "hud/GameUI.h"

#include <algorithm>
#include <array>

#include "battle/Character.h"
#include "battle/hero/HeroFollower.h"
#include "data/records/CharacterData.h"
#include "data/records/SettingData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/SaveAndThen.h"
#include "dialogs/account/ExitPop.h"
#include "dialogs/account/NameChangePop.h"
#include "engine/app/Version.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Renderer.h"
#include "engine/ui/ui.h"
#include "foundation/scheduling/Run.h"
#include "foundation/tween/STweens.h"
#include "foundation/ui/FadeCover.h"
#include "foundation/ui/PopupLayer.h"
#include "hud/BeginerUI.h"
#include "hud/ButtonUI.h"
#include "hud/ElementUI.h"
#include "hud/EventBadges.h"
#include "hud/GuideMissionUI.h"
#include "hud/MainScreen.h"
#include "hud/SafeUI.h"
#include "hud/Shown.h"
#include "hud/StageUI.h"
#include "hud/UserUI.h"
#include "hud/company/PartyUI.h"
#include "ingame/InGameManager.h"
#include "integrations/MaxMediationManager.h"
#include "integrations/VeskEvent.h"
#include "network/NetworkManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

constexpr float kMailSeconds = 120, kSleepingSeconds = 1800, kUnsavedSeconds = 20,
                kLongestVideo = 300;
constexpr int kOverRest = 950;  // also seen by who comes back to a resting game

// "PLAYER" counts as no name, so StartUp asks such a player for one.
bool HasName(const UserData& user) {
  const std::string name = user.nickName;
  return !name.empty() && name != "PLAYER";
}

template <class Panel>
void RefreshPanel(const Ref<Panel>& panel) {
  if (panel) panel->Refresh();
}
template <class Panel>
void InitPanel(const Ref<Panel>& panel) {
  if (panel) panel->Init();
}

// Does nothing if the group is missing or carries no alpha tween.
void Fade(const Ref<CanvasGroup>& group, float from, float to) {
  if (auto* tween = group ? group->Get<STweenAlpha>() : nullptr) tween->Begin(from, to);
}

glm::vec3 PlaceOf(const Ref<GameObject>& marker) {
  return marker ? marker->Position() : glm::vec3(0);
}

}  // namespace

GameUI* BuildMainScreen() {
  return Template::Instantiate<GameUI>("GameUI", Canvas::Create("GameCanvas", 0)->object);
}

void GameUI::Awake() {
  GameObjectSingleton::Awake();
  Listen();
  // Black and without panels until the player is there.
  if (bodyCanvasGroup) bodyCanvasGroup->alpha = 0;
  if (blackOutCanvasGroup) blackOutCanvasGroup->alpha = 1;
  if (tabRoot && Template::Exists("TabUI"))
    tabUI = Template::Instantiate<TabUI>("TabUI", tabRoot.get());
}

void GameUI::Start() {
  if (!SafeUI::Instance()) SafeUI::Make();
  unsavedNotice =
      Template::Instantiate("UnsavedNotice", Canvas::Create("NoticeCanvas", kOverRest)->object);
  MakeFlyPools();
  MaxMediationManager::CompleteRewarded.Add(this, [this] { CompleteRewardedAD(); });
  StartRoutine(StartUp());
}

Routine GameUI::StartUp() {
  const auto ready = [] {
    return DataManager::Instance() && Data().IsDataLoaded() && InGameManager::Instance();
  };
  co_await WaitUntil(ready);
  const auto named = [] { return HasName(*Data().user); };
  if (!named()) {
    // Stays paused until Init lifts it, so no fight runs behind the name dialog.
    InGameManager::Instance()->isPause = true;
    NameChangePop::ShowPop([] { InGameManager::Instance()->SaveMyInfo(); }, false);
    // Waits for the name in the user data itself, not for the dialog to close.
    co_await WaitUntil(named);
  }
  co_await NextFrame();
  Init();
}

void GameUI::Init() {
  VeskEvent::ReportProgress(2);
  if (auto* game = InGameManager::Instance()) game->isPause = false;
  InitPanel(userUI);
  InitPanel(stageUI);
  InitPanel(buttonUI);
  InitPanel(tabUI);
  InitPanel(skillUI);
  InitPanel(partyUI);
  InitPanel(guideMissionUI);
  InitPanel(dpsUI);
  if (serverEventUI) serverEventUI->SetData(NetworkManager::Instance()->server);
  if (comebackEventUI) comebackEventUI->Refresh();
  // No buttons on the dark, nor before the first look at a new world.
  Run::Wait([] { return !InGameManager::Instance() || InGameManager::Instance()->hero; },
            Guard(this, [this] {
              // LookAround may already have raised the alpha to 0.06. The test for 0 then keeps
              // this fade from showing the panels during the flight.
              if (bodyCanvasGroup && bodyCanvasGroup->alpha == 0) Fade(bodyCanvasGroup, 0, 1);
            }));
  Data().UpdateFriendsList();
  if (buttonUI) buttonUI->AskForCompany();
  Refresh();
}

void GameUI::Refresh() {
  // Others ask for it before the player is there.
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  RefreshPanel(userUI);
  RefreshPanel(stageUI);
  RefreshPanel(buttonUI);
  RefreshPanel(tabUI);
  RefreshPanel(skillUI);
  RefreshPanel(partyUI);
  RefreshPanel(guideMissionUI);
  RefreshPanel(dpsUI);
  UpdateVersionInfo();
}

void GameUI::UpdateVersionInfo() {
  if (versionText) versionText->text = GameManager::VersionLine();
}

void GameUI::Tick() {
  const auto* data = DataManager::Instance();
  const auto* network = NetworkManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  // One saved moment sets it back to 0, so the notice appears after more than 20 seconds without a
  // break in which data stayed unsaved.
  unsavedTime = data->IsSaved() ? 0 : unsavedTime + Clock::unscaledDelta;
  SetShown(unsavedNotice, unsavedTime > kUnsavedSeconds);
  if (unsavedNotice && unsavedTime > kUnsavedSeconds)
    LanguageManager::SetText(unsavedNotice->GetInChildren<Text>(true), WhyNotSaved());
  if (network && network->isTimeRefreshing) return;
  // What a video pays belongs to the day on which it began. One that never ends holds up no day.
  const bool isWatching = MaxMediationManager::IsPlaying() && accTime < kLongestVideo;
  // While a video holds up the check, accTime keeps growing in the other branch. Once it reaches
  // 300 seconds the video no longer counts, and the check runs after all.
  if (accTime >= nextCheckTime && !isWatching) {
    GameManager::CheckDaily(false);
    accTime = 0;
    nextCheckTime = Random::Range(40.0f, 50.0f);
  } else {
    accTime += Clock::unscaledDelta;
  }
  // Offers are looked at about once a second, and accPT grows by one each time, so it roughly
  // counts the seconds played.
  if (packAccTime >= 1) {
    packAccTime = 0;
    ++data->time->accPT;
    CheckOffers();
  } else {
    packAccTime += Clock::unscaledDelta;
  }
  // TakeBack stands last so that it is not called while a popup or a tab is open, which leaves the
  // press to them. An open menu is closed before the exit dialog is offered.
  if (!UEPopup::HasPopup() && !TabContent::HasTabContent() && PopupLayer::TakeBack()) {
    if (buttonUI && buttonUI->IsMenuOpen())
      buttonUI->CloseMenus();
    else if (data->GetIntGameConfig(ConfigType::cross_promotion, 0) != 0)
      ExitPop::ShowPopupWithCrossPromotion();
    else
      ExitPop::ShowPopup();
  }
  const auto* safe = SafeUI::Instance();
  // After half an hour in the rest screen mail, the VIP list and company are no longer asked for.
  // The daily check above goes on, and the mail clock continues from where it stopped.
  if (safe && safe->RunningTime() > kSleepingSeconds) return;
  if (mailAccTime < kMailSeconds) {
    mailAccTime += Clock::unscaledDelta;
  } else {
    GameManager::CheckMail();
    GameManager::GetVipList();
    if (buttonUI) buttonUI->AskForCompany();
    mailAccTime = 0;
  }
}

// The forwarders.

void GameUI::SetButtonUIActive(bool isOn) {
  if (buttonUI) buttonUI->object->SetActive(isOn);
  if (guideMissionUI) guideMissionUI->object->SetActive(isOn);
  // The banner decides by the mode whether it stays.
  if (isOn && guideMissionUI) guideMissionUI->Refresh();
}

void GameUI::OnOffCams(bool on) {
  if (auto* canvas = object->GetInParents<Canvas>()) canvas->SetEnabled(on);
}

void GameUI::OnOffPinchZoomGuide(bool on) { SetShown(pinchZoomGuideObj, on); }

// The last place stays in the picture until the next one stands.
void GameUI::ShowBlackOut(bool skipBlackOn) {
  if (!blackOutCanvasGroup) return;
  // Without a camera no picture is taken and the cover is plain black: when skipBlackOn is set, or
  // when nothing is drawn to a screen.
  Camera* camera = skipBlackOn || Gpu::Headless() ? nullptr : Camera::Main();
  if (lastPlace) {
    // Lets go of the old picture before a new one is drawn, also when none follows.
    lastPlace->texture = nullptr;
    if (camera) {
      camera->target =
          std::make_shared<RenderTarget>(Gpu::Size().x, Gpu::Size().y, Gpu::Smooth() ? 4 : 0);
      Renderer::Draw(camera);
      // Giving the camera back a null target matters as much as keeping the texture; otherwise its
      // later frames would go on being drawn into the picture.
      lastPlace->texture = std::exchange(camera->target, nullptr)->GetTexture();
    }
  }
  // Clear over a picture of the last place, opaque when there is none.
  if (auto* dark = blackOutCanvasGroup->Get<FadeCover>()) dark->color.a = camera ? 0 : 1;
  Fade(blackOutCanvasGroup, 1, 1);
  const auto reveal = Guard(this, [this] { Fade(blackOutCanvasGroup, 1, 0); });
  // The skipping case waits for the new map, or for the game to be gone, and the other for a fixed
  // second. The reveal is guarded, as the screen may have closed by then.
  if (skipBlackOn)  // nothing goes that would need time
    Run::Wait([] { return !InGameManager::Instance() || InGameManager::Instance()->mapManager; },
              reveal);
  else
    Run::After(1, reveal);
}

// Of a world seen for the first time: the camera flies over it, and nothing else is in the way.
void GameUI::LookAround() {
  HeroFollower::FlyIn();
  // Starts from at least 0.06, so the panels are never at exactly 0, which Init would take as its
  // cue to fade them in.
  if (bodyCanvasGroup) Fade(bodyCanvasGroup, std::max(bodyCanvasGroup->alpha, 0.06f), 0.06f);
  Run::After(2.4f, Guard(this, [this] { Fade(bodyCanvasGroup, 0.06f, 1); }));
}

void GameUI::ActiveBossBtn(bool isOn) {
  if (buttonUI) buttonUI->ActiveBossBtn(isOn);
}
void GameUI::ActiveBossAutoBtn(bool isOn) {
  if (buttonUI) buttonUI->ActiveBossAutoBtn(isOn);
}
std::string GameUI::GetStageName() const { return stageUI ? stageUI->GetStageNameText(true) : ""; }
void GameUI::ActionPartyUIParticle(int id) {
  if (partyUI) partyUI->ActionParticle(id);
}
void GameUI::UpdateInvenStat() {
  if (tabUI) tabUI->UpdateInvenStat();
}
void GameUI::CloseAllTab() {
  if (tabUI) tabUI->ResetTab();
}

void GameUI::UpdateSpringCharacter(const std::vector<Ref<Character>>& spirits) {
  constexpr int kFirst = 70101;
  std::array<int, 5> tiers{};
  for (const auto& spirit : spirits) {
    const auto record = spirit ? spirit->GetCharacterData() : nullptr;
    // Tiers are told by consecutive ids: 70101 is the first and 70103 raises the third count.
    // Missing spirits or records give -1 and, like ids from 70106 on, are left out.
    const int tier = record ? record->id - kFirst : -1;
    if (tier >= 0 && tier < 5) ++tiers[size_t(tier)];
  }
  if (elementUI) elementUI->UpdateSpringCharacter(tiers[0], tiers[1], tiers[2], tiers[3], tiers[4]);
}

glm::vec3 GameUI::CoinPosition() const { return PlaceOf(coinGetTransfrom); }
glm::vec3 GameUI::JewelPosition() const { return PlaceOf(jewelGetTransfrom); }
glm::vec3 GameUI::StonePosition() const { return PlaceOf(stoneGetTransfrom); }
glm::vec3 GameUI::EquipPosition() const { return PlaceOf(equipGetTransfrom); }
glm::vec3 GameUI::ForestPosition() const { return PlaceOf(forestGetTransfrom); }
glm::vec3 GameUI::FrozenPosition() const { return PlaceOf(frozenGetTransfrom); }
glm::vec3 GameUI::SpringPosition() const { return PlaceOf(springGetTransfrom); }
// Taken from the stage panel now shown, so it has to be asked for anew after a change of mode;
// without a panel it is the origin.
glm::vec3 GameUI::TimePosition() const {
  const auto* panel = StagePanel::Shown();
  return panel ? panel->GaugeEnd() : glm::vec3(0);
}
glm::vec3 GameUI::DungeonItemPosition() const {
  const auto* panel = StagePanel::Shown();
  return panel ? panel->CounterPlace() : glm::vec3(0);
}

UI_CLASS(GameUI, Component) {
  BIND_FIELDS(blackOutCanvasGroup, lastPlace, bodyCanvasGroup, coinGetTransfrom, jewelGetTransfrom,
              stoneGetTransfrom, equipGetTransfrom, forestGetTransfrom, frozenGetTransfrom,
              springGetTransfrom, userUI, stageUI, buttonUI, skillUI, partyUI, elementUI, dpsUI,
              serverEventUI, comebackEventUI, guideMissionUI, versionText, pinchZoomGuideObj,
              tabRoot, flyLayer)
}
