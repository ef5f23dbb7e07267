/*
 * Runs one full-screen advertisement from its popup's creation to its destruction. ShowPop fills
 * the popup from an AdShowing, then Tick counts the time, draws the film and moves the gauges. The
 * end comes when the time is up or by a skip, and both pass through End, which leaves only the
 * close button of the controls it switches. TellFinished reports the advertisement as seen at most
 * once, while onClosed waits for OnDestroy.
 */
#include "sdk/CrossPromotionFullScreenUI.h"

#include <algorithm>

#include "engine/app/App.h"
#include "engine/audio/Audio.h"
#include "engine/render/Film.h"
#include "engine/render/Gpu.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "sdk/CrossPromotionConfig.h"

namespace Orvelle::CrossPromotion {
namespace {

constexpr const char* kSound = "advertisement";  // its item and its category

}  // namespace

CrossPromotionFullScreenUI* CrossPromotionFullScreenUI::ShowPop(const AdShowing& showing) {
  std::shared_ptr<Film> film = Film::FromMemory(showing.resource.film);
  // Tested before the popup is made, so unreadable content leaves nothing on the screen and calls
  // none of the showing's callbacks.
  if (!film && !showing.resource.picture) return nullptr;
  auto* pop = GetInstantiateComponent<CrossPromotionFullScreenUI>("CrossPromotionFullScreenUI");
  if (!pop) return nullptr;
  pop->showing_ = showing;
  pop->film_ = film;
  pop->closeObject->SetActive(false);
  pop->skipObject->SetActive(false);
  pop->soundObject->SetActive(bool(film));
  pop->circlePlayTimeUI->SetActive(showing.ad.SkippableTime > 0);
  if (film) {
    // A film replaces the default of 30 seconds by its own length. The texture gets the film's
    // size because ShowPicture later writes whole pictures into it from its corner.
    pop->total_ = float(film->Length());
    pop->media->texture = std::make_shared<Texture>(film->Size().x, film->Size().y);
    auto& audio = Audio::Get();
    // Whoever plays without music wants none here either.
    pop->SetMute(showing.ad.StartAsMute || audio.CategoryVolume("BGM") == 0);
    // OnDestroy undoes this under the same condition, that there is a film.
    if (auto* sound = SoundManager::Instance()) sound->PauseBGM();
    audio.Add(
        {.id = kSound, .category = kSound, .length = pop->total_, .bytes = showing.resource.film});
    // SetMute has already set the category's volume, so a muted film is silent from its first
    // moment.
    audio.Play(kSound);
    // Only a film listens to these, so paused_ stays false for a picture.
    App::onLeave.Add(pop, [pop] { pop->OnFocus(false); });
    App::onReturn.Add(pop, [pop] { pop->OnFocus(true); });
  } else {
    pop->media->texture = std::make_shared<Texture>(*showing.resource.picture);
  }
  const AdInfo& ad = showing.ad;
  DebugInfo("[OrvelleCrossPromotionUI.ShowAd] " + std::to_string(ad.Id) + ", " +
            std::string(EnumName(ad.PlacementType)) + ", " + ad.ResourceUrl + ", " +
            ad.LadingDestination);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void CrossPromotionFullScreenUI::CloseAd() {
  DebugInfo("[OrvelleCrossPromotionUI.CloseAd] Id: " + std::to_string(showing_.ad.Id) +
            ", Type: " + std::string(EnumName(PlacementType())));
  // The call names UEPopup because this class's own Hide leads back to CloseAd and would never
  // end.
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, false);
}

// The back key does what the buttons would.
void CrossPromotionFullScreenUI::Hide(float, bool) {
  // Before the end the first back key only skips, and the next one closes. While neither the skip
  // button nor the end is there, it does nothing.
  if (ended_ || HidingAll())
    CloseAd();
  else if (skipObject->ActiveSelf())
    OnSkipButtonClicked();
}

void CrossPromotionFullScreenUI::Tick() {
  UEPopup::Tick();
  if (ended_ || paused_ || !Showing()) return;
  time_ += Clock::unscaledDelta;
  ShowPicture(time_);
  const float part = std::min(time_ / total_, 1.0f);
  bottomGauge->fillAmount = part;
  const bool skippable = PlacementType() == AdType::Interstitial;
  const auto skipTime = float(showing_.ad.SkippableTime);
  // For an interstitial the circle counts to the skip time, for the others to the end. With a skip
  // time of 5 and a film of 15 seconds, after 2.5 seconds the circle is half full and the bar a
  // sixth.
  circleGauge->fillAmount = skippable && skipTime > 0 ? std::min(time_ / skipTime, 1.0f) : part;
  if (skipTime > 0 && time_ >= skipTime) {
    circlePlayTimeUI->SetActive(false);
    skipObject->SetActive(skippable);
  }
  // A film of 60 seconds is told as finished just after 30 but ends at 60; one of 15 seconds does
  // both at 15. This line is reached again in each later tick until the end, and TellFinished lets
  // only the first through.
  if (time_ > TotalPlayTime || time_ >= total_) TellFinished("finish");
  if (time_ >= total_) End();
}

void CrossPromotionFullScreenUI::ShowPicture(float time) {
  const Picture* picture = film_ ? film_->At(time) : nullptr;
  // Without a new picture the texture keeps what it shows, which is also how a still picture
  // stays.
  if (picture) media->texture->Update(0, 0, *picture);
}

void CrossPromotionFullScreenUI::TellFinished(const char* what) {
  // The mark is set before the callbacks run, so a call from inside them tells nothing twice. An
  // interstitial skipped at 40 seconds, after its "finish" at 30, logs no "skip".
  if (std::exchange(finished_, true)) return;
  showing_.log(what);
  showing_.onFinished();
}

void CrossPromotionFullScreenUI::End() {
  ended_ = true;
  Audio::Get().Stop(kSound);
  for (const auto& hidden : {skipObject, soundObject, circlePlayTimeUI, bottomPlayTimeUI})
    hidden->SetActive(false);
  closeObject->SetActive(true);
}

void CrossPromotionFullScreenUI::OnSkipButtonClicked() {
  if (ended_) return;
  // Jumps to the film's last moment, so that this is what stays behind the close button.
  ShowPicture(total_);
  End();
  TellFinished("skip");
}

void CrossPromotionFullScreenUI::OnScreenClicked() {
  if (!Showing()) return;
  DebugInfo("[OrvelleCrossPromotionUI.OnScreenClicked] " + std::to_string(showing_.ad.Id) + ", " +
            showing_.ad.DestinationName + ", " + showing_.ad.LadingDestination);
  showing_.log("click");
  showing_.OpenLanding();
}

void CrossPromotionFullScreenUI::ToggleSound() { SetMute(!muted_); }

void CrossPromotionFullScreenUI::SetMute(bool mute) {
  muted_ = mute;
  soundIcon->sprite = mute ? "glyph_speaker-off" : "glyph_speaker";
  // The volume belongs to the advertisement's own category, so the game's other sounds keep
  // theirs.
  Audio::Get().SetCategoryVolume(kSound, mute ? 0 : 1);
}

// A film waits for who looks elsewhere.
void CrossPromotionFullScreenUI::OnFocus(bool hasFocus) {
  paused_ = !hasFocus;
  Audio::Get().Pause(kSound, paused_);
}

// Also when the scene ends under it.
void CrossPromotionFullScreenUI::OnDestroy() {
  if (film_) {
    Audio::Get().Add({.id = kSound});  // the film's bytes go
    if (auto* sound = SoundManager::Instance()) sound->UnPauseBGM();
  }
  // It is empty in a popup that was destroyed before ShowPop gave it a showing.
  if (showing_.onClosed) showing_.onClosed();
}

UI_CLASS(CrossPromotionFullScreenUI, UEPopup) {
  BIND_FIELDS(media, closeObject, skipObject, soundObject, circlePlayTimeUI, bottomPlayTimeUI,
              circleGauge, bottomGauge, soundIcon)
  BIND_HANDLERS(OnScreenClicked, OnSkipButtonClicked, ToggleSound)
}

}  // namespace Orvelle::CrossPromotion
