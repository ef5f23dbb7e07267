#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct Mix_Chunk;
struct _Mix_Music;

namespace engine {

/// What can be played: one entry of a sound bundle's index.
struct AudioItem {
  std::string id;
  std::string category = "SFX";
  float volume = 1;
  float length = 0;   ///< seconds
  int voices = 4;     ///< how many of it may sound at once
  std::string bytes;  ///< the encoded file
  std::string file;   ///< a resource to take the bytes from when it first sounds
};

/// One sounding item. It stays valid after its end, and then does nothing.
class AudioObject {
 public:
  const std::string& Id() const { return id; }
  bool IsPlaying() const { return playing; }
  float Volume() const { return volume; }
  /// Seconds since its beginning; music counts on through its repeats.
  float Time() const { return time; }
  void Stop(float fadeOut = 0);

 private:
  friend class Audio;
  std::string id;
  float volume = 1, time = 0, length = 0, fade = 1, fadeSpeed = 0;
  int channel = -1;
  bool music = false, playing = true, paused = false;
};
using AudioObjectPtr = std::shared_ptr<AudioObject>;

enum class MixerState { Normal, Dialog };

/// Plays items by id in the categories "BGM", "SFX" and "SFX_UI". Without a sound device, or when
/// it was never opened, it goes through the same states and merely stays silent.
class Audio {
 public:
  static Audio& Get();

  /// Opens the sound device; false when there is none, which is no fault.
  bool Open();
  /// Stops everything, forgets all items and gives the device back.
  void Close();
  bool IsOpen() const { return open; }

  /// Takes all items of a bundle's folder (its `sounds.json` and the files named there).
  bool Load(const std::string& folder);
  void Add(AudioItem item);
  bool Has(const std::string& id) const { return items.contains(id); }

  /// Plays an effect; null for an unknown id.
  AudioObjectPtr Play(const std::string& id, float volume = 1);
  /// Stops every sounding copy of an item; false when none sounded.
  bool Stop(const std::string& id);
  void StopAll();
  /// Holds every sounding copy of an item where it is, or lets it go on.
  void Pause(const std::string& id, bool paused);

  /// Plays an item as the one piece of music, for ever: from its start, or from where it was last
  /// broken off. One that fades out just now is taken back.
  AudioObjectPtr PlayMusic(const std::string& id, float volume = 1, bool goesOn = false);
  bool StopMusic(float fadeOut = 0);
  /// The id of the music that plays; empty when none does.
  std::string Music() const;
  bool MusicFades() const { return current && current->playing && current->fadeSpeed > 0; }

  void SetCategoryVolume(const std::string& category, float volume);
  float CategoryVolume(const std::string& category) const;
  void SetState(MixerState state, float seconds = 1);
  MixerState State() const { return state; }
  /// Everything goes on unheard, for as long as the game can't be seen.
  void Mute(bool isMute) { mute = isMute; }
  /// What a category's sounds are multiplied with just now: its volume in the current blend.
  float Gain(const std::string& category) const;

  /// Once a frame, with the real time that passed.
  void Tick(float seconds);

 private:
  struct Loaded {
    AudioItem item;
    std::vector<Mix_Chunk*> takes;  ///< of an effect: as it is, and a little higher and lower
    size_t nextTake = 0;
    _Mix_Music* music = nullptr;
    float brokenOff = 0;  ///< seconds into the music
  };
  void End(AudioObject& object);
  void Apply(const AudioObject& object) const;

  std::unordered_map<std::string, Loaded> items;
  std::unordered_map<std::string, float> volumes;
  std::vector<AudioObjectPtr> effects;
  AudioObjectPtr current;
  MixerState state = MixerState::Normal;
  float blend = 0, blendSpeed = 0;  ///< 0 is the normal mix, 1 the dialog's
  bool open = false, mute = false;
};

}  // namespace engine
