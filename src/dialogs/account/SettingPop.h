/*
 * Declares a popup that is opened through the static ShowPop and then driven by its widgets'
 * events. The handlers are public and work on the widget references below them, while the private
 * helpers bring those widgets in line with a value.
 */
#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Slider;
class Text;
class Toggle;
}  // namespace engine

// What the player sets on this device, and what is done with the account.
class SettingPop : public UEPopup {
 public:
  static SettingPop* ShowPop();

  void OnBGMChanged(float v);
  void OnSFXChanged(float v);
  void OnSafeChanged(float v);
  void OnClickSafeModeOff(bool on);
  void OnClickPushNotification(bool on);
  void OnClickAutoBossBattle(bool on);
  // `number` is 1 or 2, as stored under CAM_NUM.
  void OnClickCam(int number, bool on);
  void OnClickEffect(bool on);
  void OnClickDamage(bool on);
  void OnClickVibrateDungeon(bool on);
  void OnClickVibrateChallenge(bool on);
  void OnClickVibratePvp(bool on);
  void OnClickVibrateCoinBonus(bool on);
  // `framesPerSecond` is the rate itself; the toggles stand for 60, 45 and 30.
  void OnClickFPS(int framesPerSecond, bool on);

  void OnClickLangauge();
  void OnClickCoupon();
  void OnClickInfo();
  void OnClickPatchNote();
  void OnClickTermsOfService();
  void OnClickOfficialFacebook();
  void OnClickLogoutSocial();
  void OnClickLogoutFacebook();
  void OnClickReStart();
  void OnClickDeleteAccount();
  void OnClickDeleteAccountMail();

  Ref<Slider> bgmSlider, sfxSlider, safeSlider;
  Ref<Text> bgmText, sfxText, safeText, langaugeText, versionText;
  // A name here has to match its entry in BIND_FIELDS letter for letter, odd spellings included.
  Ref<Toggle> safeModeToggle, pushToggle, autoBossBattleToggle, cam1Toggle, cam2Toggle,
      effectToggle, damgeToggle, vibrateDungeonToggle, vibrateChallengeToggle, vibratePvpToggle,
      vibrateCoinBonusToggle, fps60Toggle, fps45Toggle, fps30Toggle;
  // Held as whole objects because they are shown and hidden, not written to.
  Ref<GameObject> safeModeSliderObj, logoutBtn, facebookLogoutBtn;

 private:
  void Fill();
  void ShowSafeTime(float seconds);
  void UpdateFPS();
};
