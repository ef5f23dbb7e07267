// Plays every recipe of content/sounds/ and keeps what it hears.
//
// Output: sounds/<id>.ogg and sounds/sounds.json, a list of {id, category, file, volume, length,
// voices}, as the engine's Audio loads it; resources/logo/, the same for the first sound alone.
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <exception>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Bake.h"
#include "Score.h"
#include "Synth.h"

namespace fs = std::filesystem;

namespace {

// Turns text recipes and scores into Ogg Vorbis files, with an index and a report of measurements.
// ReadRecipes and the music folder fill one list, whose entries threads take one by one; for each,
// PlayRecipe makes the sound, Encode compresses it and Measure decodes the result for a check. A
// recipe that fails is noted while the others go on, and the main index and the stamp are written
// only when none failed. The three levels are those PlayRecipe gives to music, effects and the
// other sounds.
constexpr float MusicLevel = -21, EffectLevel = -15, InterfaceLevel = -18;  // dB

// With a score set, PlayRecipe uses neither the layers nor length, room and send.
struct Recipe {
  std::string id, category;
  // In the text, the word room sets send and hall sets room. With send at 0 no room is added.
  float volume = 1, length = 3, room = 0.7f, send = 0;
  int voices = 4;
  std::vector<Layer> layers;
  fs::path score;
};

struct Result {
  std::string file;
  double seconds = 0;
  float peak = 0, level = 0, seam = 0;
};

// "name category key=value..." starts a recipe, indented lines are its layers.
std::vector<Recipe> ReadRecipes(const fs::path& file) {
  std::vector<Recipe> recipes;
  std::istringstream lines(ReadText(file));
  for (std::string line; std::getline(lines, line);) {
    std::istringstream in(line);
    std::string word;
    if (!(in >> word) || word[0] == '#') continue;
    // A layer belongs to the recipe above it, so one must have been started before the first
    // indented line. Blank lines and comments were skipped already.
    if (line[0] == ' ') {
      recipes.back().layers.push_back(ParseLayer(line));
      continue;
    }
    Recipe recipe;
    recipe.id = word;
    in >> recipe.category;
    while (in >> word) {
      const size_t equals = word.find('=');
      const std::string key = word.substr(0, equals);
      const float value = std::stof(word.substr(equals + 1));
      if (key == "volume")
        recipe.volume = value;
      else if (key == "length")
        recipe.length = value;
      else if (key == "room")
        recipe.send = value;
      else if (key == "hall")
        recipe.room = value;
      else if (key == "voices")
        recipe.voices = static_cast<int>(value);
      else
        throw std::runtime_error(recipe.id + ": unknown word " + word);
    }
    recipes.push_back(std::move(recipe));
  }
  return recipes;
}

// Voices share the format of the effects, but only their layers are kept. Of two with the same id
// the later wins.
Voices ReadVoices(const fs::path& file) {
  Voices voices;
  for (Recipe& recipe : ReadRecipes(file)) voices[recipe.id] = std::move(recipe.layers);
  return voices;
}

Sound PlayRecipe(const Recipe& recipe, const Voices& voices) {
  if (!recipe.score.empty()) {
    Sound sound = PlayScore(recipe.score, voices);
    Brighten(sound);
    Level(sound, MusicLevel);
    return sound;
  }
  Sound sound(recipe.length);
  Note note;
  note.hz = 440;
  note.room = recipe.send;
  for (const Layer& layer : recipe.layers) Play(sound, voices, layer, note);
  // The room comes before levelling, so that what it adds counts in the loudness.
  if (recipe.send > 0) AddRoom(sound, recipe.room);
  Level(sound, recipe.category == "SFX" ? EffectLevel : InterfaceLevel);
  Trim(sound);
  return sound;
}

// Loops stay stereo and are encoded at a lower quality; other sounds become mono, the mean of both
// sides.
std::string Encode(const Sound& sound, int serial) {
  const bool mono = !sound.loop;
  const int channels = mono ? 1 : 2;
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, channels, SampleRate, sound.loop ? 0.12f : 0.3f) != 0)
    throw std::runtime_error("the encoder doesn't start");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, serial);

  std::string out;
  ogg_page page;
  const auto take = [&](bool flush) {
    while (flush ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
      out.append(reinterpret_cast<char*>(page.header), page.header_len);
      out.append(reinterpret_cast<char*>(page.body), page.body_len);
    }
  };
  ogg_packet packets[3];
  vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
  for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
  // The headers are flushed so that audio starts on a new page, as Ogg Vorbis demands.
  take(true);

  // Runs once more with a count of 0, which tells the encoder that the sound has ended. 5000
  // samples go in as 4096, 904 and 0; the step of at least 1 then leaves the loop.
  for (size_t at = 0; at <= sound.Size();) {
    const size_t count = std::min<size_t>(4096, sound.Size() - at);
    if (count > 0) {
      float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
      for (size_t i = 0; i < count; ++i) {
        const float left = sound.left[at + i], right = sound.right[at + i];
        buffer[0][i] = mono ? (left + right) / 2 : left;
        if (!mono) buffer[1][i] = right;
      }
    }
    vorbis_analysis_wrote(&state, static_cast<int>(count));
    at += std::max<size_t>(count, 1);
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        take(false);
      }
    }
  }
  take(true);
  // The block and the state are cleared before info, which they were set up from and which has to
  // go last.
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return out;
}

// Hears the finished file as a player would.
Result Measure(const std::string& ogg) {
  struct Source {
    const std::string& bytes;
    size_t at = 0;
  } source{ogg};
  // With no seek function given, the decoder reads the bytes once, from front to back.
  ov_callbacks callbacks{};
  callbacks.read_func = [](void* into, size_t size, size_t count, void* from) {
    auto* in = static_cast<Source*>(from);
    const size_t bytes = std::min(size * count, in->bytes.size() - in->at);
    std::copy_n(in->bytes.data() + in->at, bytes, static_cast<char*>(into));
    in->at += bytes;
    return bytes / size;
  };
  OggVorbis_File file;
  if (ov_open_callbacks(&source, &file, nullptr, 0, callbacks) != 0)
    throw std::runtime_error("what was written can't be played");
  std::vector<float> heard;
  float** samples;
  int section;
  Result result;
  // The peak takes in every channel, while length, level and seam come from the first alone.
  for (long count; (count = ov_read_float(&file, &samples, 4096, &section)) > 0;) {
    for (int side = 0; side < ov_info(&file, -1)->channels; ++side)
      for (long i = 0; i < count; ++i)
        result.peak = std::max(result.peak, std::fabs(samples[side][i]));
    heard.insert(heard.end(), samples[0], samples[0] + count);
  }
  ov_clear(&file);

  result.seconds = static_cast<double>(heard.size()) / SampleRate;
  double sum = 0;
  // The largest leap between neighbours is the yardstick for the seam: if it's 0.2, a leap of 0.1
  // from the last sample to the first gives 0.5. Music above 1 is refused.
  float step = 0;
  for (size_t i = 0; i < heard.size(); ++i) {
    sum += heard[i] * heard[i];
    if (i > 0) step = std::max(step, std::fabs(heard[i] - heard[i - 1]));
  }
  // The mean square in dB; the tiny addend keeps silence at -90 instead of minus infinity.
  result.level =
      static_cast<float>(10 * std::log10(sum / static_cast<double>(heard.size()) + 1e-9));
  // A seam is heard when the last sample leaps to the first as no two neighbours do.
  if (step > 0) result.seam = std::fabs(heard.front() - heard.back()) / step;
  return result;
}

}  // namespace

int BakeSounds(const BakeOptions& options) {
  const Stamp stamp(options, "sounds",
                    {options.content / "sounds", "tools/bake/BakeSounds.cpp",
                     "tools/bake/Synth.cpp", "tools/bake/Score.cpp"});
  if (stamp.Fresh()) return 0;

  const Voices voices = ReadVoices(options.content / "sounds/voices.txt");
  std::vector<Recipe> recipes = ReadRecipes(options.content / "sounds/effects.txt");
  std::vector<fs::path> scores;
  for (const auto& entry : fs::directory_iterator(options.content / "sounds/music"))
    scores.push_back(entry.path());
  // Directories list their files in no fixed order. Sorting keeps the serials and the index the
  // same from run to run.
  std::sort(scores.begin(), scores.end());
  for (const fs::path& score : scores) {
    Recipe recipe;
    // BakePromotions finds its music by this name, as bgm_vip.ogg.
    recipe.id = score.stem();
    recipe.category = "BGM";
    recipe.score = score;
    recipes.push_back(recipe);
  }

  const fs::path folder = options.out / "sounds";
  // Clears out the sounds of recipes that are gone.
  fs::remove_all(folder);
  std::vector<Result> results(recipes.size());
  std::atomic<size_t> next = 0;
  std::mutex mutex;
  std::string fault;
  const auto work = [&] {
    // Each index goes to one thread alone, so results needs no lock, while fault is shared and has
    // one.
    for (size_t i; (i = next++) < recipes.size();) {
      // An exception that left the thread would end the whole program, so each is caught and kept
      // as text.
      try {
        const std::string ogg = Encode(PlayRecipe(recipes[i], voices), static_cast<int>(i) + 1);
        results[i] = Measure(ogg);
        results[i].file = recipes[i].id + ".ogg";
        if (results[i].peak > 1 || results[i].level < -50 ||
            (recipes[i].category == "BGM" && results[i].seam > 1))
          throw std::runtime_error("clips, is silent or doesn't close its loop");
        WriteText(folder / results[i].file, ogg);
      } catch (const std::exception& error) {
        std::lock_guard lock(mutex);
        fault += recipes[i].id + ": " + error.what() + "\n";
      }
    }
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < options.jobs; ++i) threads.emplace_back(work);
  for (std::thread& thread : threads) thread.join();

  std::string index = "[", report;
  for (size_t i = 0; i < recipes.size(); ++i) {
    char line[400];
    std::snprintf(line, sizeof line,
                  "%s\n{\"id\":\"%s\",\"category\":\"%s\",\"file\":\"%s\",\"volume\":%.3f,"
                  "\"length\":%.3f,\"voices\":%d}",
                  i ? "," : "", recipes[i].id.c_str(), recipes[i].category.c_str(),
                  results[i].file.c_str(), recipes[i].volume, results[i].seconds,
                  recipes[i].voices);
    index += line;
    // The first sound plays before there are bundles.
    if (recipes[i].id == "sfx_logo") {
      const fs::path logo = options.out / "resources/logo";
      // From the second recipe on, line begins with the comma of the main index, which is skipped
      // here.
      WriteText(logo / "sounds.json", "[" + std::string(line + (i ? 1 : 0)) + "\n]\n");
      WriteText(logo / results[i].file, ReadText(folder / results[i].file));
    }
    std::snprintf(line, sizeof line, "%-32s %6.2f s  peak %.2f  level %6.1f dB  seam %.2f\n",
                  recipes[i].id.c_str(), results[i].seconds, results[i].peak, results[i].level,
                  results[i].seam);
    report += line;
  }
  // Written before the faults are thrown, so that the measurements can be read after a failed run.
  WriteText(options.out / "sheets/sounds.txt", report);
  if (!fault.empty()) throw std::runtime_error(fault);
  WriteText(folder / "sounds.json", index + "\n]\n");
  std::printf("sounds: %zu\n", recipes.size());
  stamp.Done();
  return 0;
}
