#pragma once

#include <string>

#include "engine/audio/Audio.h"
#include "foundation/core/GameObjectSingleton.h"
#include "foundation/core/Sounds.h"

// The game's one front to sound: music and effects by name, with the player's volumes.
class SoundManager : public GameObjectSingleton<SoundManager> {
 public:
  void Awake() override;
  void Start() override;

  // Both give nothing while the sounds aren't loaded or are switched off.
  AudioObjectPtr PlayBGM(SoundBGM bgm);
  AudioObjectPtr PlayBGM(const std::string& audioID);
  void StopBGM();
  void StopBGM(float fadeOut);  // seconds; `currentBgm` is kept
  void PauseBGM();              // turns the music down, nearly to silence
  void UnPauseBGM();
  void SetBGMVolume(float v);
  // Whether battle code may change the music: a dialog's own music is left alone.
  bool CheckSoundOnPopUp() const;
  // The road's music again, unless a mode that began meanwhile plays its own.
  void EndPopUpBGM();
  void SetPopupMixer();
  void SetOriginalMixer();

  AudioObjectPtr PlaySFX(SoundFX sfx, bool forceInSilence = false);
  AudioObjectPtr PlaySFX(const std::string& audioID);
  AudioObjectPtr PlaySFXWithoutSilence(const std::string& audioID);
  bool StopSFX(SoundFX sfx);
  bool StopSFX(const std::string& audioID);
  void SetSFXVolume(float v);
  void Silence(bool silence) { isSilence = silence; }
  void PauseSFX() { onSFX = false; }
  void UnPauseSFX();
  void PlayButtonClick() { PlaySFX(SoundFX::sfx_click); }
  void PlayCancel() {}

  void UpdateOption();
  bool IsReady() const { return isReady; }

  SoundBGM currentBgm = SoundBGM::NONE;

 private:
  Routine LoadSounds();
  void OnLoaded(bool success);

  bool isSilence = false;
  bool onBGM = true;
  bool onSFX = true;
  bool isReady = false;
};

// For callers that may outlive the sounds: silent without a sound manager.
void PlaySound(SoundFX sound);
void PlayClick();
