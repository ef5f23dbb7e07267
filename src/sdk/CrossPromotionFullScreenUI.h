#pragma once

#include <memory>

#include "foundation/ui/UEPopup.h"
#include "sdk/CrossPromotionUI.h"

namespace engine {
class Film;
class Image;
class RawImage;
class Texture;
}  // namespace engine

namespace Orvelle::CrossPromotion {

// A picture or a film over everything. It runs in the player's time, also while the game pauses,
// and can be closed at its end; an interstitial can be skipped before.
class CrossPromotionFullScreenUI : public UEPopup {
 public:
  static constexpr float TotalPlayTime = 30;  // of a picture; a longer film counts as seen by then

  static CrossPromotionFullScreenUI* ShowPop(const AdShowing& showing);
  AdType PlacementType() const { return showing_.ad.PlacementType; }
  void CloseAd();

  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void Tick() override;
  void OnDestroy() override;

  void OnScreenClicked();
  void OnSkipButtonClicked();
  void ToggleSound();

  Ref<RawImage> media;
  Ref<GameObject> closeObject, skipObject, soundObject, circlePlayTimeUI, bottomPlayTimeUI;
  Ref<Image> circleGauge, bottomGauge, soundIcon;

 private:
  void SetMute(bool mute);
  void OnFocus(bool hasFocus);
  void ShowPicture(float time);
  void End();
  void TellFinished(const char* what);

  AdShowing showing_;
  std::shared_ptr<Film> film_;
  float time_ = 0, total_ = TotalPlayTime;
  bool ended_ = false, finished_ = false, muted_ = false, paused_ = false;
};

}  // namespace Orvelle::CrossPromotion
