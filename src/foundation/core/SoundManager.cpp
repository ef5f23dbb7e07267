/*
 * Plays music and effects through the engine's Audio. Two things gate each playback: isReady, set
 * once the sound bundle has loaded, and the onBGM and onSFX switches, which follow the stored
 * volumes. Start waits for the asset bundles, then OnLoaded opens the gate and applies the
 * volumes. currentBgm holds the music last asked for by member, even if it could not be played,
 * and the rules for dialogs and options work from it.
 */
#include "foundation/core/SoundManager.h"

#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"

namespace {

// The fallback counts while the player has stored nothing. UpdateOption only asks whether the
// volume is above 0, so its 1 and the default of 0.8 lead to the same answer there.
float StoredMusicVolume(float fallback) {
  return Preference::LoadPreference(Pref::BGM_V, fallback);
}
float StoredEffectVolume() { return Preference::LoadPreference(Pref::SFX_V, 1.0f); }

constexpr float kDefaultMusicVolume = 0.8f;
constexpr float kQuiet = 0.2f;

}  // namespace

void SoundManager::Awake() {
  // The base class registers the instance, so it goes first.
  GameObjectSingleton::Awake();
  UpdateOption();
}

void SoundManager::Start() { StartRoutine(LoadSounds()); }

Routine SoundManager::LoadSounds() {
  co_await WaitUntil{[] {
    return AssetBundleManager::Loaded() && AssetBundleManager::Instance()->ReadyToStart();
  }};
  AssetBundleManager::Instance()->LoadAsset(
      AssetBundleType::SOUND, Guard(this, [this](bool success) { OnLoaded(success); }));
}

void SoundManager::OnLoaded(bool success) {
  // After a failure isReady stays false, and every request to play gives null from then on.
  if (!success || !Audio::Get().Load("sounds")) return;
  // Must precede the two calls below, which do nothing while isReady is false.
  isReady = true;
  SetBGMVolume(StoredMusicVolume(kDefaultMusicVolume));
  SetSFXVolume(StoredEffectVolume());
}

void SoundManager::UpdateOption() {
  onBGM = StoredMusicVolume(1) > 0;
  onSFX = StoredEffectVolume() > 0;
  // Whoever turns the music up again hears what belongs to the place, not what played before.
  if (onBGM && currentBgm != SoundBGM::NONE && Audio::Get().Music() != EnumName(currentBgm))
    PlayBGM(std::string(EnumName(currentBgm)));
}

AudioObjectPtr SoundManager::PlayBGM(SoundBGM bgm) {
  // Kept even when the music is switched off, so that UpdateOption can start the right piece
  // later.
  currentBgm = bgm;
  if (bgm == SoundBGM::bgm_collection || bgm == SoundBGM::bgm_blackmarket ||
      bgm == SoundBGM::bgm_vip)
    SetPopupMixer();
  else
    SetOriginalMixer();
  return PlayBGM(std::string(EnumName(bgm)));
}

AudioObjectPtr SoundManager::PlayBGM(const std::string& audioID) {
  auto& audio = Audio::Get();
  // A piece that is already playing isn't started again, unless it is fading out; then the request
  // brings it back.
  if (!isReady || !onBGM || (audio.Music() == audioID && !audio.MusicFades())) return nullptr;
  // The road's own piece is long: it goes on where a boss or another place broke it off.
  return audio.PlayMusic(audioID, 1, audioID == EnumName(SoundBGM::bgm_01));
}

void SoundManager::StopBGM() {
  // Forgetting the piece keeps UpdateOption from starting it again. The variant with a fade leaves
  // it remembered.
  currentBgm = SoundBGM::NONE;
  Audio::Get().StopMusic();
}

void SoundManager::StopBGM(float fadeOut) { Audio::Get().StopMusic(fadeOut); }

void SoundManager::PauseBGM() {
  // With a stored volume of 0 the 0.01 would make silent music audible, hence the check.
  if (StoredMusicVolume(kDefaultMusicVolume) > 0) Audio::Get().SetCategoryVolume("BGM", 0.01f);
}

void SoundManager::UnPauseBGM() { SetBGMVolume(StoredMusicVolume(kDefaultMusicVolume)); }

void SoundManager::SetBGMVolume(float v) {
  // A volume set before loading is dropped; OnLoaded applies the stored one instead.
  if (isReady) Audio::Get().SetCategoryVolume("BGM", v);
}

bool SoundManager::CheckSoundOnPopUp() const {
  return currentBgm != SoundBGM::bgm_blackmarket && currentBgm != SoundBGM::bgm_collection &&
         currentBgm != SoundBGM::bgm_raid_event && currentBgm != SoundBGM::bgm_vip &&
         currentBgm != SoundBGM::bgm_pvp_end;
}

void SoundManager::EndPopUpBGM() {
  // Returns to bgm_01 only if one of the five pieces listed in CheckSoundOnPopUp is current. If
  // bgm_boss was started meanwhile, it plays on.
  if (!CheckSoundOnPopUp()) PlayBGM(SoundBGM::bgm_01);
}

void SoundManager::SetPopupMixer() { Audio::Get().SetState(MixerState::Dialog, 1); }
void SoundManager::SetOriginalMixer() { Audio::Get().SetState(MixerState::Normal, 1); }

AudioObjectPtr SoundManager::PlaySFX(SoundFX sfx, bool forceInSilence) {
  const std::string id(EnumName(sfx));
  // Forcing only avoids the lowered volume of Silence. Effects that are switched off or not loaded
  // stay unheard.
  return forceInSilence ? PlaySFXWithoutSilence(id) : PlaySFX(id);
}

AudioObjectPtr SoundManager::PlaySFX(const std::string& audioID) {
  if (!isReady || !onSFX) return nullptr;
  return Audio::Get().Play(audioID, isSilence ? kQuiet : 1);
}

AudioObjectPtr SoundManager::PlaySFXWithoutSilence(const std::string& audioID) {
  return isReady && onSFX ? Audio::Get().Play(audioID) : nullptr;
}

bool SoundManager::StopSFX(SoundFX sfx) { return StopSFX(std::string(EnumName(sfx))); }
bool SoundManager::StopSFX(const std::string& audioID) {
  return isReady && Audio::Get().Stop(audioID);
}

void SoundManager::SetSFXVolume(float v) {
  if (!isReady) return;
  // Effects lie in two categories, and both must follow the one volume.
  Audio::Get().SetCategoryVolume("SFX", v);
  Audio::Get().SetCategoryVolume("SFX_UI", v);
}

// Reads the stored volume again instead of setting true, so effects that the player turned off
// stay off after a pause.
void SoundManager::UnPauseSFX() { onSFX = StoredEffectVolume() > 0; }

void PlaySound(SoundFX sound) {
  if (auto* sounds = SoundManager::Instance()) sounds->PlaySFX(sound);
}

void PlayClick() { PlaySound(SoundFX::sfx_click); }
