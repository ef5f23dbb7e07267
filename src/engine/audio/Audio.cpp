/*
 * Keeps items by id, decodes one when it first has to be heard, and plays it through SDL_mixer. A
 * playing copy is an AudioObject shared with the caller; its time and fade are counted in Tick and
 * not asked of the mixer, so a sound runs the same course with no device open. Whatever ends a
 * sound goes through End, and its level comes from Apply, which Tick calls again for those still
 * going. Open has to come before anything can be heard.
 */
#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

// One line of a sound bundle's index.
struct SoundEntry {
  std::string id, category, file;
  float volume = 1, length = 0;
  int voices = 4;
  FIELDS(SoundEntry, id, category, file, volume, length, voices)
};

constexpr int kChannels = 32;
/// A copy that starts within this time of the last one can't be told from it, only be louder.
constexpr float kSameMoment = 0.03f;

/// While a dialog has music of its own, the fight behind it steps back.
float DialogFactor(const std::string& category) { return category == "SFX" ? 0.25f : 1.0f; }

/// What is heard several times a second sounds dead when it is always the same.
constexpr float kTakes[] = {1.07f, 0.95f, 1.03f, 0.91f};
constexpr float kShort = 0.4f;  ///< seconds

/// The same sound played faster or slower.
Mix_Chunk* AtSpeed(const Mix_Chunk& from, float speed) {
  struct Frame {
    int16_t left, right;
  };
  const auto* samples = reinterpret_cast<const Frame*>(from.abuf);
  // The index of the last frame, not their number. There must be at least two frames, or the last
  // - 1 below would wrap around; Play sees to it by asking for more than 64 bytes, at 4 a frame.
  const size_t last = from.alen / sizeof(Frame) - 1;
  // 1001 frames at speed 1.07 give 1000 / 1.07 = 934 frames, at 0.91 they give 1098.
  const auto count = static_cast<size_t>(static_cast<float>(last) / speed);
  const auto size = static_cast<uint32_t>(count * sizeof(Frame));
  // Mix_FreeChunk gives owned samples back with SDL_free, so they have to come from SDL_malloc.
  auto* made = static_cast<Frame*>(SDL_malloc(size));
  const auto mix = [](int16_t a, int16_t b, float part) {
    return static_cast<int16_t>(std::lerp(static_cast<float>(a), static_cast<float>(b), part));
  };
  for (size_t i = 0; i < count; ++i) {
    const float at = static_cast<float>(i) * speed;
    const auto first = std::min(static_cast<size_t>(at), last - 1);
    const Frame &a = samples[first], &b = samples[first + 1];
    const float part = at - static_cast<float>(first);
    made[i] = {mix(a.left, b.left, part), mix(a.right, b.right, part)};
  }
  Mix_Chunk* chunk = Mix_QuickLoad_RAW(reinterpret_cast<uint8_t*>(made), size);
  chunk->allocated = 1;  // it goes with the chunk
  return chunk;
}

void Free(std::vector<Mix_Chunk*>& takes) {
  for (auto* take : takes) Mix_FreeChunk(take);
  takes.clear();
}

// Reads the resource once: the path is cleared even when it is missing, so the error is logged a
// single time and the item stays silent. SDL reads straight from the string given back, which must
// not change while music made from it lives.
const std::string& Bytes(AudioItem& item) {
  if (!item.file.empty()) {
    auto bytes = Files::ReadResource(item.file);
    if (!bytes) LogError("the sound %s is missing", item.file.c_str());
    item.bytes = std::move(bytes).value_or("");
    item.file.clear();
  }
  return item.bytes;
}

}  // namespace

void AudioObject::Stop(float fadeOut) {
  // The next tick ends it, so that a handle needs no way back to the mixer.
  fadeSpeed = fadeOut > 0 ? 1 / fadeOut : INFINITY;
}

Audio& Audio::Get() {
  static Audio audio;
  return audio;
}

bool Audio::Open() {
  if (open) return true;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  // Only the size of the buffer may differ from what is asked, so decoded chunks have the 16-bit
  // stereo frames that AtSpeed counts on.
  if (Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_SAMPLES_CHANGE) !=
      0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_AllocateChannels(kChannels);
  return open = true;
}

// Sounds are halted before their chunks and music are freed, and those are freed before the mixer
// closes.
void Audio::Close() {
  StopAll();
  StopMusic();
  for (auto& [id, loaded] : items) {
    Free(loaded.takes);
    if (loaded.music) Mix_FreeMusic(loaded.music);
  }
  items.clear();
  if (!open) return;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  open = false;
}

bool Audio::Load(const std::string& folder) {
  const auto index = Files::ReadResource(folder + "/sounds.json");
  std::vector<SoundEntry> entries;
  if (!index || FromJson(*index, entries)) {
    LogError("no list of sounds in %s", folder.c_str());
    return false;
  }
  for (SoundEntry& entry : entries)
    Add({.id = entry.id,
         .category = entry.category,
         .volume = entry.volume,
         .length = entry.length,
         .voices = entry.voices,
         .file = folder + "/" + entry.file});
  return true;
}

// Takes the place of an item with the same id. If that one was decoded, its copies are stopped and
// its samples freed first, while the bytes its music reads from are still there.
void Audio::Add(AudioItem item) {
  Loaded& loaded = items[item.id];
  if (!loaded.takes.empty() || loaded.music) {
    Stop(item.id);
    if (Music() == item.id) StopMusic();
    Free(loaded.takes);
    if (loaded.music) Mix_FreeMusic(loaded.music);
    loaded.music = nullptr;
  }
  loaded.item = std::move(item);
}

AudioObjectPtr Audio::Play(const std::string& id, float volume) {
  const auto found = items.find(id);
  if (found == items.end()) return nullptr;
  Loaded& loaded = found->second;

  AudioObjectPtr oldest;
  int sounding = 0;
  for (const auto& object : effects) {
    if (!object->playing || object->id != id) continue;
    // Asked for at 0.5 and 0.02 s later at 0.8, it is one sound at 0.8, and both callers hold the
    // same object. One that fades out isn't shared, or the new call would fade with it.
    if (object->time < kSameMoment && object->fadeSpeed == 0) {
      object->volume = std::max(object->volume, volume);
      Apply(*object);
      return object;
    }
    if (!oldest || object->time > oldest->time) oldest = object;
    ++sounding;
  }
  // With 4 voices and 4 sounding, the one furthest on makes room. Paused copies count too.
  if (sounding >= loaded.item.voices) End(*oldest);

  auto object = std::make_shared<AudioObject>();
  object->id = id;
  object->volume = volume;
  object->length = loaded.item.length;
  if (open) {
    const std::string& bytes = Bytes(loaded.item);
    auto& takes = loaded.takes;
    if (takes.empty() && !bytes.empty())
      if (auto* chunk =
              Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)) {
        takes.push_back(chunk);
        // The chunk itself comes first, then the altered ones: repeated calls go through speeds 1,
        // 1.07, 0.95, 1.03, 0.91 and round again. Long sounds and other categories have the one
        // take.
        if (loaded.item.category == "SFX" && loaded.item.length < kShort && chunk->alen > 64)
          for (const float speed : kTakes) takes.push_back(AtSpeed(*chunk, speed));
      }
    if (!takes.empty())
      object->channel = Mix_PlayChannel(-1, takes[loaded.nextTake++ % takes.size()], 0);
    // The mixer may give out a channel a moment before its last sound counts as ended here.
    for (const auto& other : effects)
      if (other->channel == object->channel) other->channel = -1;
    // A channel keeps the volume of whatever played on it before.
    Apply(*object);
  }
  effects.push_back(object);
  return object;
}

bool Audio::Stop(const std::string& id) {
  bool stopped = false;
  for (const auto& object : effects) {
    if (!object->playing || object->id != id) continue;
    End(*object);
    stopped = true;
  }
  return stopped;
}

void Audio::Pause(const std::string& id, bool paused) {
  for (const auto& object : effects) {
    if (!object->playing || object->id != id || object->paused == paused) continue;
    object->paused = paused;
    if (open && object->channel >= 0)
      paused ? Mix_Pause(object->channel) : Mix_Resume(object->channel);
  }
}

void Audio::StopAll() {
  for (const auto& object : effects) End(*object);
  effects.clear();
}

AudioObjectPtr Audio::PlayMusic(const std::string& id, float volume, bool goesOn) {
  // Taken back, the piece is at full fade again at once and keeps its old volume, not the one
  // given here.
  if (MusicFades() && current->id == id) {
    current->fade = 1;
    current->fadeSpeed = 0;
    return current;
  }
  // Has to come before brokenOff is read below, as End writes it: asking with goesOn for the piece
  // that plays continues from its present place. The old music ends for an unknown id too.
  StopMusic();
  const auto found = items.find(id);
  if (found == items.end()) return nullptr;
  Loaded& loaded = found->second;
  current = std::make_shared<AudioObject>();
  current->id = id;
  current->volume = volume;
  current->music = true;
  if (goesOn) current->time = loaded.brokenOff;
  if (open) {
    const std::string& bytes = Bytes(loaded.item);
    if (!loaded.music && !bytes.empty())
      loaded.music =
          Mix_LoadMUS_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
    Apply(*current);
    const float from = current->time;
    if (loaded.music) Mix_FadeInMusicPos(loaded.music, -1, from > 0 ? 400 : 0, from);
  }
  return current;
}

bool Audio::StopMusic(float fadeOut) {
  if (!current || !current->playing) return false;
  if (fadeOut > 0)
    current->Stop(fadeOut);
  else
    End(*current);
  return true;
}

std::string Audio::Music() const { return current && current->playing ? current->id : ""; }

void Audio::SetCategoryVolume(const std::string& category, float volume) {
  volumes[category] = std::clamp(volume, 0.0f, 1.0f);
}

float Audio::CategoryVolume(const std::string& category) const {
  const auto found = volumes.find(category);
  return found == volumes.end() ? 1 : found->second;
}

void Audio::SetState(MixerState next, float seconds) {
  state = next;
  const float target = state == MixerState::Dialog ? 1.0f : 0.0f;
  if (seconds > 0)
    blendSpeed = 1 / seconds;
  else
    blend = target;
}

// An SFX volume of 0.8 halfway into a dialog gives 0.8 * 0.625 = 0.5.
float Audio::Gain(const std::string& category) const {
  if (mute) return 0;
  return CategoryVolume(category) * std::lerp(1.0f, DialogFactor(category), blend);
}

void Audio::Tick(float seconds) {
  const float target = state == MixerState::Dialog ? 1.0f : 0.0f;
  const float step = blendSpeed * seconds;
  blend = blend < target ? std::min(target, blend + step) : std::max(target, blend - step);

  // An effect ends by the length in its item, whether or not the mixer has played it out, so a
  // length of 0 ends it at the first Tick. Music repeats, and only a fade or a stop ends it.
  const auto advance = [&](AudioObject& object) {
    if (!object.playing || object.paused) return;
    object.time += seconds;
    if (object.fadeSpeed > 0)
      object.fade = std::isinf(object.fadeSpeed) ? 0 : object.fade - object.fadeSpeed * seconds;
    if (object.fade <= 0 || (!object.music && object.time >= object.length))
      End(object);
    else
      Apply(object);
  };
  if (current) advance(*current);
  for (const auto& object : effects) advance(*object);
  std::erase_if(effects, [](const AudioObjectPtr& object) { return !object->playing; });
}

// A second call must do nothing: Mix_HaltMusic knows no object and would silence the piece that
// plays by then.
void Audio::End(AudioObject& object) {
  if (!object.playing) return;
  object.playing = false;
  if (const auto found = items.find(object.id); object.music && found != items.end()) {
    Loaded& loaded = found->second;
    // After 130 s of a 60 s piece this is 10 s, the place in its third round. Without a length it
    // will start anew.
    loaded.brokenOff = loaded.item.length > 0 ? std::fmod(object.time, loaded.item.length) : 0;
  }
  if (open && object.music) Mix_HaltMusic();
  if (open && object.channel >= 0) Mix_HaltChannel(object.channel);
  object.channel = -1;
}

void Audio::Apply(const AudioObject& object) const {
  if (!open) return;
  const auto found = items.find(object.id);
  if (found == items.end()) return;
  const AudioItem& item = found->second.item;
  // An item at 0.5 in a category at 0.8, the rest at 1, makes 0.4, which is level 51 of 128. Music
  // goes by the BGM volume, whatever its item's category is.
  const float gain = std::clamp(
      item.volume * object.volume * object.fade * Gain(object.music ? "BGM" : item.category), 0.0f,
      1.0f);
  // A volume set very low is still not silence.
  const int level =
      gain > 0 ? std::max(1, static_cast<int>(std::lround(gain * MIX_MAX_VOLUME))) : 0;
  if (object.music)
    Mix_VolumeMusic(level);
  else if (object.channel >= 0)
    Mix_Volume(object.channel, level);
}

}  // namespace engine
