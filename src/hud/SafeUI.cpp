/*
 * Runs the power-saving screen: it counts how long the player is idle, covers the game, and sums
 * up what is earned meanwhile. While closed, Tick feeds the idle time and opens the screen when it
 * is long enough. ShowUI then slows the pictures, silences sound, effects and chat, and starts
 * listening to the data; HideUI undoes this from the saved preferences. While open, Tick redraws
 * clock, battery and stage at the slow pace. The two static settings for chat and picture interval
 * reach beyond this object, so they are also reset when it is destroyed.
 */
#include "hud/SafeUI.h"

#include <SDL_power.h>

#include <algorithm>

#include "battle/hero/HeroFollower.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/app/App.h"
#include "engine/input/Input.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEPopup.h"
#include "hud/GameUI.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "integrations/PhotonChatManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

constexpr int kAboveScreens = 900;  // and below the dialogs
// The slider starts at the middle; towards 0 the picture is darkened, and from kEnd on the screen
// closes.
constexpr float kMiddle = 0.5f, kEnd = 0.98f, kDarkest = 0.8f;
constexpr float kStageSpeed = 0.4f;
// Serves both as the time between pictures and as the time between two calls of DrawState, so the
// state is not worked out more often than it can be seen.
constexpr double kPictureSeconds = 2;

std::string Plus(const BigInteger& amount) { return "+" + StringUtil::BigIntToShortString(amount); }

}  // namespace

SafeUI* SafeUI::Make() {
  return Template::Instantiate<SafeUI>("SafeUI",
                                       Canvas::Create("SafeCanvas", kAboveScreens)->object);
}

// Starts a fresh count each time. The sums and their labels are set to zero before Listen, so that
// gains arriving afterwards are added to clean totals.
void SafeUI::ShowUI() {
  SetShown(canvasObj, true);
  PhotonChatManager::isResting = true;
  App::pictureInterval = kPictureSeconds;
  HeroFollower::OnOff(false);  // nobody sees the fight under it
  if (auto* screen = GameUI::Instance()) screen->OnOffCams(false);
  if (auto* state = GameManager::Instance()) {
    state->SetShowEffect(false);
    state->ShowDamage = false;
  }
  if (auto* sounds = SoundManager::Instance()) {
    // Only the running volume is set; the saved preference stays as it was, and HideUI reads it
    // back from there.
    sounds->SetBGMVolume(0);
    sounds->SetSFXVolume(0);
  }
  if (auto* chat = PhotonChatManager::Instance()) chat->Disconnect();
  slider->value = kMiddle;
  blindImage->color.a = 0;
  // With accTime at 0, the first tick draws the state and begins the regular interval.
  accTime = runningTime = 0;
  accCoin = 0;
  accExp = accStone = accObtainStone = accJewel = accEquip = accEssence = 0;
  DrawState();
  ShowExp();
  userNameText->text = std::string(Data().user->nickName);
  coinText->text = StringUtil::BigIntToShortString(Data().Coin());
  stoneText->text = StringUtil::Grouped(Data().Stone());
  jewelText->text = StringUtil::Grouped(Data().Jewel());
  for (auto* text :
       {&accCoinText, &accExpText, &accStoneText, &accJewelText, &accEquipText, &accEssenceText})
    (*text)->text = "0";
  SetShown(fullCoinObj, !Data().HasCoinSpace());
  SetShown(fullEquipObj, !Data().HasInvenSpace());
  Listen();
}

// The counterpart of ShowUI: what is switched off there is switched on here. Effects, damage
// numbers and volumes come from the preferences, so a setting must be saved there to outlast a
// rest.
void SafeUI::HideUI() {
  SetShown(canvasObj, false);
  PhotonChatManager::isResting = false;
  App::pictureInterval = 0;
  HeroFollower::OnOff(true);
  if (auto* screen = GameUI::Instance()) screen->OnOffCams(true);
  runningTime = 0;
  if (auto* state = GameManager::Instance()) {
    state->SetShowEffect(Preference::LoadPreference(Pref::SHOW_FX, true));
    state->ShowDamage = Preference::LoadPreference(Pref::SHOW_DAMAGE, true);
  }
  if (auto* sounds = SoundManager::Instance()) {
    sounds->SetBGMVolume(Preference::LoadPreference(Pref::BGM_V, 0.8f));
    sounds->SetSFXVolume(Preference::LoadPreference(Pref::SFX_V, 1.0f));
  }
  if (auto* chat = PhotonChatManager::Instance()) chat->ReConnect();
  StopListening();
}

// The static values would outlive the object and keep the game slow and the chat resting. The
// callbacks hold a pointer to it, so they have to be removed before it goes.
void SafeUI::OnDestroy() {
  PhotonChatManager::isResting = false;
  App::pictureInterval = 0;
  StopListening();
  GameObjectSingleton::OnDestroy();
}

void SafeUI::OnValueChanged(float value) {
  blindImage->color.a = std::clamp((kMiddle - value) * 2, 0.0f, kDarkest);
  if (value >= kEnd) HideUI();
}

// Old callbacks are removed first; otherwise a second call would count each gain twice.
void SafeUI::Listen() {
  StopListening();
  Data().CoinValueChanged.Add(this, [this](const BigInteger& value, const BigInteger& gain) {
    const bool full = !Data().HasCoinSpace();
    SetShown(fullCoinObj, full);
    // A change that leaves no space for coins only shows the full mark: neither the sum nor the
    // balance on the screen moves.
    if (full) return;
    accCoin += gain;
    coinText->text = StringUtil::BigIntToShortString(value);
    accCoinText->text = Plus(accCoin);
  });
  // Both stone events write to one label, as in "+50(20)". The function is copied into each
  // callback because this local one is gone when Listen returns.
  const auto showStone = [this] {
    accStoneText->text = StringUtil::Format("+{0}({1})", accStone, accObtainStone);
  };
  Data().StoneValueChanged.Add(this, [this, showStone](int64_t value, int64_t gain) {
    accStone += gain;
    stoneText->text = StringUtil::Grouped(value);
    showStone();
  });
  Data().ObtainStoneValueChanged.Add(this, [this, showStone](int64_t gain) {
    accObtainStone += gain;
    showStone();
  });
  Data().ExpValueChanged.Add(this, [this](int64_t gain) {
    accExp += gain;
    accExpText->text = Plus(accExp);
    ShowExp();
  });
  Data().JewelValueChanged.Add(this, [this](int64_t value, int64_t gain) {
    accJewel += gain;
    jewelText->text = StringUtil::Grouped(value);
    accJewelText->text = "+" + std::to_string(accJewel);
  });
  Data().EssenceValueChanged.Add(this, [this](int64_t gain) {
    accEssence += gain;
    accEssenceText->text = "+" + std::to_string(accEssence);
  });
  Data().EquipValueChanged.Add(this, [this](int64_t gain) {
    // Handled like the coins: when the inventory is full after the change, the gain is not added
    // to the sum.
    const bool full = !Data().HasInvenSpace();
    SetShown(fullEquipObj, full);
    if (full) return;
    accEquip += gain;
    accEquipText->text = "+" + std::to_string(accEquip);
  });
}

// Asks for the manager by pointer, since at shutdown it may be gone before this screen; then there
// is nothing left to remove from.
void SafeUI::StopListening() {
  auto* data = DataManager::Instance();
  if (!data) return;
  data->CoinValueChanged.RemoveAll(this);
  data->StoneValueChanged.RemoveAll(this);
  data->ObtainStoneValueChanged.RemoveAll(this);
  data->ExpValueChanged.RemoveAll(this);
  data->JewelValueChanged.RemoveAll(this);
  data->EssenceValueChanged.RemoveAll(this);
  data->EquipValueChanged.RemoveAll(this);
}

// The bar shows the share of the current level only: with last at 100 and exp at 300, a user at
// 150 stands at 0.25. No row, or one without a span, gives a full bar and avoids dividing by zero.
void SafeUI::ShowExp() {
  const auto& user = *Data().user;
  lvText->text = LanguageManager::GetLevelText(user.level);
  const auto* row = SpecDataManager::Instance()->GetLevelExpMetaData(user.level);
  expSlider->value =
      row && row->exp > row->last ? float(user.exp - row->last) / float(row->exp - row->last) : 1;
}

void SafeUI::DrawState() {
  accTimeText->text = LanguageManager::GetTime(int64_t(runningTime));
  curTimeText->text = LocalTime(ServerTime::UtcNow(), false);
  // SDL writes -1 here when it can't tell the charge, so the battery is hidden for a negative
  // value as well as for an unknown or absent one.
  int percent = 0;
  const SDL_PowerState power = SDL_GetPowerInfo(nullptr, &percent);
  SetShown(batteryObj,
           percent >= 0 && power != SDL_POWERSTATE_UNKNOWN && power != SDL_POWERSTATE_NO_BATTERY);
  // Only active charging counts; a full battery on the mains is a different state in SDL.
  SetShown(chargingBatteryObj, power == SDL_POWERSTATE_CHARGING);
  batterySlider->value = float(percent) / 100;
  batteryText->text = StringUtil::Percent(percent);
  if (const auto* screen = GameUI::Instance()) stageText->text = screen->GetStageName();
  const auto* game = InGameManager::Instance();
  // Sets just the goal for the stage bar; Tick moves the bar towards it.
  targetRate = game && game->mapManager ? game->mapManager->GetStageProgressRate() : 0;
}

// Opens by itself once nobody has touched anything for the time that the player chose.
void SafeUI::Rest() {
  const auto* game = GameManager::Instance();
  const auto* fight = InGameManager::Instance();
  // Any one of these starts the wait anew, so the idle time has to pass without a break, on the
  // road, with no popup open and no finger down.
  if (!opensByItself || !game || !game->UseSafeMode() || !fight || fight->isPause ||
      !fight->mode.isHome || UEPopup::HasPopup() || !Input::Touches().empty()) {
    idleTime = 0;
    return;
  }
  // Real time is counted, so the speed of the game doesn't shorten or stretch the wait.
  idleTime += Clock::unscaledDelta;
  if (idleTime >= Preference::LoadPreference(Pref::SAFE_MODE_T, NumberConst::DEFAULT_SAFE_TIME))
    ShowUI();
}

// Does one of two jobs: closed, it hands over to Rest; open, it keeps the picture up to date. An
// open shop stops both and clears the idle time.
void SafeUI::Tick() {
  // Nobody rests who looks at the shop.
  if (const auto* tabs = TabUI::Instance(); tabs && tabs->IsShowShopContents()) {
    idleTime = 0;
    return;
  }
  if (!Showing()) return Rest();
  // Clearing it while the screen is open makes the full wait start again once it has closed.
  idleTime = 0;
  accTime -= Clock::unscaledDelta;
  if (accTime <= 0) {
    DrawState();
    accTime = float(kPictureSeconds);
  }
  runningTime += Clock::unscaledDelta;
  // A goal of 0 is taken at once, so the bar doesn't slide back for a new stage; other goals are
  // approached smoothly, with velocity carried from tick to tick.
  stageRateSlider->value = targetRate == 0 ? 0
                                           : SmoothDamp(stageRateSlider->value, targetRate,
                                                        velocity, kStageSpeed, Clock::delta);
}

UI_CLASS(SafeUI, Component) {
  BIND_FIELDS(batteryObj, chargingBatteryObj, batteryText, batterySlider, canvasObj, fullCoinObj,
              fullEquipObj, stageText, userNameText, lvText, coinText, stoneText, jewelText,
              curTimeText, accCoinText, accExpText, accStoneText, accJewelText, accEquipText,
              accEssenceText, accTimeText, expSlider, stageRateSlider, slider, blindImage)
  BIND_HANDLERS(OnValueChanged)
}
