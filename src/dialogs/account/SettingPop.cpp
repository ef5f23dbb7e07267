/*
 * Builds the settings popup from the stored preferences and carries the player's changes back to
 * them. ShowPop creates it and has Fill set the widgets; after that the handlers for sliders and
 * switches save the new value first and then, where a running manager has to follow, tell that
 * manager. The preferences are the shared state: the popup holds no copy of a setting, and the
 * camera and frame rate handlers read the stored number back to see whether anything changed. The
 * remaining handlers open other popups or pages, or end the session through SaveAndThen.
 */
#include "dialogs/account/SettingPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/StringConst.h"
#include "dialogs/InfoPop.h"
#include "dialogs/SaveAndThen.h"
#include "dialogs/account/AccountDeletePop.h"
#include "dialogs/account/CouponPop.h"
#include "dialogs/account/LanguageSelectPop.h"
#include "dialogs/account/PatchNotePop.h"
#include "dialogs/account/TermsOfServicePop.h"
#include "engine/app/App.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "ingame/InGameManager.h"
#include "integrations/FirebaseManager.h"
#include "integrations/GameSocialManager.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kMenuHelp = 10083;

// Takes a part of one, as the volume sliders give it: 0.8 is scaled to 80 before it is formatted.
std::string Percent(float part) { return StringUtil::Percent(part * 100, "0"); }

// The second argument is the fallback, so a switch that was never stored counts as on.
bool IsOn(Pref pref) { return Preference::LoadPreference(pref, true); }

// Common first half of the on/off handlers. Callers apply the change afterwards, so whatever they
// call finds the new value already stored.
void Store(Pref pref, bool on) {
  PlayClick();
  Preference::SavePreference(pref, on);
}

}  // namespace

SettingPop* SettingPop::ShowPop() {
  auto* pop = GetInstantiateComponent<SettingPop>();
  // Without an instance there is nothing to fill, and the caller gets null.
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  // Filled before it is shown, so the popup doesn't appear with the widgets' former values.
  pop->Fill();
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // Opening the popup is what counts for this mission; OnClickCam reports nothing.
  MissionManager::ReportMission(GuideMissionType::CHANGE_CAMERA_OPTION, 1);
  return pop;
}

void SettingPop::Fill() {
  const float music = Preference::LoadPreference(Pref::BGM_V, 0.8f);
  const float effects = Preference::LoadPreference(Pref::SFX_V, 1.0f);
  const float safe = Preference::LoadPreference(Pref::SAFE_MODE_T, NumberConst::DEFAULT_SAFE_TIME);
  // The label is written here too, so it is right even if assigning the slider's value doesn't
  // call OnBGMChanged.
  bgmSlider->value = music, bgmText->text = Percent(music);
  sfxSlider->value = effects, sfxText->text = Percent(effects);
  safeSlider->value = safe;
  ShowSafeTime(safe);

  safeModeToggle->isOn = IsOn(Pref::USE_SAFE_MODE);
  // The time slider is of use only with safe mode on, so its visibility follows the toggle just
  // set; OnClickSafeModeOff keeps the two together later.
  safeModeSliderObj->SetActive(safeModeToggle->isOn);
  pushToggle->isOn = IsOn(Pref::USE_PUSH);
  autoBossBattleToggle->isOn = IsOn(Pref::AUTO_BOSS_RETRY);
  effectToggle->isOn = IsOn(Pref::SHOW_FX);
  damgeToggle->isOn = IsOn(Pref::SHOW_DAMAGE);
  vibrateDungeonToggle->isOn = IsOn(Pref::VIBRATE_DUNGEON);
  vibrateChallengeToggle->isOn = IsOn(Pref::VIBRATE_CHALLENGE);
  vibratePvpToggle->isOn = IsOn(Pref::VIBRATE_PVP);
  vibrateCoinBonusToggle->isOn = IsOn(Pref::VIBRATE_COIN_BOUNS);
  const int camera = Preference::LoadPreference(Pref::CAM_NUM, 1);
  // Camera 1 is the fallback. A stored number other than 1 or 2 would leave both toggles off.
  cam1Toggle->isOn = camera == 1, cam2Toggle->isOn = camera == 2;
  UpdateFPS();

  langaugeText->text = LanguageManager::GetLanguageNameText(LanguageManager::CurrentLanguage());
  versionText->text = GameManager::VersionLine();
  // At most one of the two log-out buttons shows, and the social login goes first: with both ids
  // stored, the Facebook button stays hidden.
  const bool social = !Preference::LoadPreference(Pref::SOCIAL_ID, "").empty();
  logoutBtn->SetActive(social);
  facebookLogoutBtn->SetActive(!social && !Preference::LoadPreference(Pref::FB_ID, "").empty());
}

// UpdateOption is given no value, so the volume is saved before it is called. SetBGMVolume then
// passes the new volume on directly.
void SettingPop::OnBGMChanged(float v) {
  Preference::SavePreference(Pref::BGM_V, v);
  SoundManager::Instance()->UpdateOption();
  SoundManager::Instance()->SetBGMVolume(v);
  bgmText->text = Percent(v);
}
void SettingPop::OnSFXChanged(float v) {
  Preference::SavePreference(Pref::SFX_V, v);
  SoundManager::Instance()->UpdateOption();
  SoundManager::Instance()->SetSFXVolume(v);
  sfxText->text = Percent(v);
}

// Zero stands for "off" and gets a word of its own. Other times are rounded for the label alone:
// 29.6 reads as 30, while OnSafeChanged has stored 29.6.
void SettingPop::ShowSafeTime(float seconds) {
  safeText->text = seconds == 0
                       ? LanguageManager::GetText(LanguageID::COMMON_OFF)
                       : StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_AFTER_OFF),
                                            RoundToInt(seconds));
}
void SettingPop::OnSafeChanged(float v) {
  Preference::SavePreference(Pref::SAFE_MODE_T, v);
  ShowSafeTime(v);
  // Takes no argument, hence the save at the top; the handler below keeps the same order.
  GameManager::Instance()->UpdateSafeMode();
}
// Goes by its argument, not by its name: true turns safe mode on and brings the time slider back.
void SettingPop::OnClickSafeModeOff(bool on) {
  Store(Pref::USE_SAFE_MODE, on);
  GameManager::Instance()->UpdateSafeMode();
  safeModeSliderObj->SetActive(on);
}

void SettingPop::OnClickPushNotification(bool on) {
  Store(Pref::USE_PUSH, on);
  // Without a Firebase manager the choice is still stored; just the news subscription is left as
  // it was.
  if (auto* push = FirebaseManager::Instance()) push->SubscribeNews(on);
}
// Stored and no more: unlike the effect and damage switches, this one tells no running object.
void SettingPop::OnClickAutoBossBattle(bool on) { Store(Pref::AUTO_BOSS_RETRY, on); }
void SettingPop::OnClickEffect(bool on) {
  Store(Pref::SHOW_FX, on);
  GameManager::Instance()->SetShowEffect(on);
}
void SettingPop::OnClickDamage(bool on) {
  Store(Pref::SHOW_DAMAGE, on);
  GameManager::Instance()->ShowDamage = on;
}
void SettingPop::OnClickVibrateDungeon(bool on) { Store(Pref::VIBRATE_DUNGEON, on); }
void SettingPop::OnClickVibrateChallenge(bool on) { Store(Pref::VIBRATE_CHALLENGE, on); }
void SettingPop::OnClickVibratePvp(bool on) { Store(Pref::VIBRATE_PVP, on); }
void SettingPop::OnClickVibrateCoinBonus(bool on) { Store(Pref::VIBRATE_COIN_BOUNS, on); }

void SettingPop::OnClickCam(int number, bool on) {
  // The toggle that goes off is ignored, so a change from camera 1 to 2 is handled once, by the
  // toggle that goes on.
  if (!on) return;
  PlayClick();
  // The number in force needs neither saving nor a camera update.
  if (Preference::LoadPreference(Pref::CAM_NUM, 1) == number) return;
  Preference::SavePreference(Pref::CAM_NUM, number);
  // With no game running the stored number is all that is left of the choice.
  if (auto* game = InGameManager::Instance()) game->UpdateCam();
}

// The toggle's state is ignored, because the rate alone matters. Tapping 60 while 60 is stored
// saves nothing, but the tap may have switched that toggle off, so UpdateFPS runs in either case
// and lights it again.
void SettingPop::OnClickFPS(int framesPerSecond, bool) {
  PlayClick();
  if (Preference::LoadPreference(Pref::FPS, 30) != framesPerSecond) {
    Preference::SavePreference(Pref::FPS, framesPerSecond);
    App::SetFrameRate(framesPerSecond);
  }
  UpdateFPS();
}
// Sets the three toggles from the stored rate, so at most one is lit. A rate that was never stored
// counts as 30; one that matches no toggle lights none.
void SettingPop::UpdateFPS() {
  const int rate = Preference::LoadPreference(Pref::FPS, 30);
  fps60Toggle->isOn = rate == 60, fps45Toggle->isOn = rate == 45, fps30Toggle->isOn = rate == 30;
}

void SettingPop::OnClickLangauge() { PlayClick(), LanguageSelectPop::ShowPop(); }
void SettingPop::OnClickCoupon() { PlayClick(), CouponPop::ShowPop(); }
void SettingPop::OnClickInfo() { PlayClick(), InfoPop::ShowPop(kMenuHelp); }
void SettingPop::OnClickPatchNote() { PlayClick(), PatchNotePop::ShowPop(); }
void SettingPop::OnClickTermsOfService() {
  PlayClick();
  GameManager::OpenPage(StringConst::SUPPORT_URL);
  // No callback is passed, so the terms are shown for reading and no agreement is asked.
  TermsOfServicePop::ShowPop();
}
void SettingPop::OnClickOfficialFacebook() {
  PlayClick();
  GameManager::OpenPage(StringConst::OFFICIAL_FB_URL);
}

// What the player did last is kept before the game starts anew.
void SettingPop::OnClickLogoutSocial() {
  PlayClick();
  // The id is emptied before the restart, since Fill takes a non-empty one as a sign of being
  // logged in.
  SaveAndThen([] {
    GameSocialManager::Instance()->LogOut();
    Preference::SavePreference(Pref::SOCIAL_ID, "");
    GameSceneManager::Restart();
  });
}
void SettingPop::OnClickLogoutFacebook() {
  PlayClick();
  // Same order as the social log-out, but for the Facebook id, which leaves a stored social id
  // untouched.
  SaveAndThen([] {
    FacebookManager::Instance()->LogOut();
    Preference::SavePreference(Pref::FB_ID, "");
    GameSceneManager::Restart();
  });
}
void SettingPop::OnClickReStart() {
  PlayClick();
  SaveAndThen([] { GameSceneManager::Restart(); });
}
void SettingPop::OnClickDeleteAccount() { PlayClick(), AccountDeletePop::ShowPop(); }
void SettingPop::OnClickDeleteAccountMail() {
  PlayClick();
  // The user id goes along so that the mail names the account it is about.
  GameManager::SendDeleteAccountMail(NetworkManager::Instance()->UID());
}

UI_CLASS(SettingPop, UEPopup) {
  BIND_FIELDS(bgmSlider, sfxSlider, safeSlider, bgmText, sfxText, safeText, langaugeText,
              versionText, safeModeToggle, pushToggle, autoBossBattleToggle, cam1Toggle, cam2Toggle,
              effectToggle, damgeToggle, vibrateDungeonToggle, vibrateChallengeToggle,
              vibratePvpToggle, vibrateCoinBonusToggle, fps60Toggle, fps45Toggle, fps30Toggle,
              safeModeSliderObj, logoutBtn, facebookLogoutBtn)
  BIND_HANDLERS(OnBGMChanged, OnSFXChanged, OnSafeChanged, OnClickSafeModeOff,
                OnClickPushNotification, OnClickAutoBossBattle, OnClickCam, OnClickEffect,
                OnClickDamage, OnClickVibrateDungeon, OnClickVibrateChallenge, OnClickVibratePvp,
                OnClickVibrateCoinBonus, OnClickFPS, OnClickLangauge, OnClickCoupon, OnClickInfo,
                OnClickPatchNote, OnClickTermsOfService, OnClickOfficialFacebook,
                OnClickLogoutSocial, OnClickLogoutFacebook, OnClickReStart, OnClickDeleteAccount,
                OnClickDeleteAccountMail)
}
