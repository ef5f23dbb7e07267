/*
 * Plays a score written as text into one sound. Read fills the Score, where each section keeps
 * bars of signs under the names of its parts, with the harmony under "chords". PlayScore follows
 * the play order for one track after another, turns signs into timed events, and lets Pitches find
 * their frequencies from the chord of the moment. Only when a track's events are complete are they
 * played, because a later sign can still lengthen an earlier note.
 */
#include "Score.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>
#include <stdexcept>

#include "Bake.h"

namespace fs = std::filesystem;

namespace {

using Bar = std::vector<std::string>;

// Pan, room and gain go to every note; echoBeats is the distance between echoes, and echoGain at
// zero means none.
struct Track {
  std::string name, voice;
  float gain = 1, pan = 0, room = 0, echoBeats = 0, echoGain = 0;
  int octave = 4;
};

struct Score {
  float tempo = 120, beats = 4, swing = 0, room = 0.8f;
  int key = 0;
  std::vector<Track> tracks;
  std::set<std::string> muted;
  // By section, then by part, then the bars in order.
  std::map<std::string, std::map<std::string, std::vector<Bar>>> sections;
  std::vector<std::string> order;
};

struct Chord {
  std::vector<int> tones;  // semitones above C, the root first
  int bass = 0;
};

// Moves at past the letter and its sign, so that the caller can read on from there.
int PitchClass(const std::string& text, size_t& at) {
  static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};
  if (at >= text.size() || text[at] < 'A' || text[at] > 'G')
    throw std::runtime_error("no chord: " + text);
  int note = semitones[text[at++] - 'A'];
  if (at < text.size() && text[at] == '#') ++note, ++at;
  if (at < text.size() && text[at] == 'b') --note, ++at;
  // Keeps the result in 0 to 11: Cb would be -1 and becomes 11, B# would be 12 and becomes 0.
  return (note + 12) % 12;
}

// "Am7/G" has root 9, kind "m7", the tones 9, 12, 16, 19 and bass 7. Tones aren't wrapped at the
// octave, so they rise from the root.
Chord ParseChord(const std::string& text) {
  static const std::map<std::string, std::vector<int>> kinds{
      {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
      {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},     {"sus4", {0, 5, 7}},  {"sus2", {0, 2, 7}},
      {"dim", {0, 3, 6}},      {"add9", {0, 4, 7, 14}}, {"m6", {0, 3, 7, 9}}, {"5", {0, 7, 12}}};
  size_t at = 0;
  Chord chord;
  const int root = PitchClass(text, at);
  const size_t slash = text.find('/');
  const auto kind = kinds.find(text.substr(at, slash == text.npos ? slash : slash - at));
  if (kind == kinds.end()) throw std::runtime_error("unknown chord: " + text);
  for (int tone : kind->second) chord.tones.push_back(root + tone);
  chord.bass = root;
  if (slash != text.npos) chord.bass = PitchClass(text, at = slash + 1);
  return chord;
}

// Can run several times on one score: "like" reads another file at that point, and the lines after
// it override what it set.
void Read(const fs::path& file, Score& score) {
  std::istringstream lines(ReadText(file));
  std::map<std::string, std::vector<Bar>>* section = nullptr;
  std::set<std::string> begun;  // parts that this file has started in the section
  for (std::string line; std::getline(lines, line);) {
    std::istringstream in(line);
    std::string word;
    if (!(in >> word) || word[0] == '#') continue;
    if (word == "like") {
      in >> word;
      Read(file.parent_path() / (word + ".txt"), score);
    } else if (word == "tempo") {
      in >> score.tempo;
    } else if (word == "beats") {
      in >> score.beats;
    } else if (word == "key") {
      in >> score.key;
    } else if (word == "swing") {
      in >> score.swing;
    } else if (word == "room") {
      in >> score.room;
    } else if (word == "mute") {
      while (in >> word) score.muted.insert(word);
    } else if (word == "play") {
      // A new order replaces the inherited one, while muted names only add up.
      score.order.clear();
      while (in >> word) score.order.push_back(word);
    } else if (word == "track") {
      Track track;
      in >> track.name >> track.voice;
      while (in >> word) {
        const size_t equals = word.find('=');
        const std::string key = word.substr(0, equals), value = word.substr(equals + 1);
        // Stops at the first character that isn't part of the number, so echo=0.75:0.4 gives 0.75
        // beats here and 0.4 as gain below. Without a colon the one number serves for both.
        const float number = std::stof(value);
        if (key == "g")
          track.gain = number;
        else if (key == "pan")
          track.pan = number;
        else if (key == "room")
          track.room = number;
        else if (key == "oct")
          track.octave = static_cast<int>(number);
        else if (key == "echo")
          track.echoBeats = number, track.echoGain = std::stof(value.substr(value.find(':') + 1));
        else
          throw std::runtime_error(file.string() + ": unknown word " + word);
      }
      // A track of the same name is replaced whole and not merged, so settings it doesn't repeat
      // fall back to the defaults.
      std::erase_if(score.tracks, [&](const Track& old) { return old.name == track.name; });
      score.tracks.push_back(track);
    } else if (word == "section") {
      in >> word;
      section = &score.sections[word];
      begun.clear();
    } else if (section) {
      std::vector<Bar>& bars = (*section)[word];
      // The first line of a part drops the bars inherited from another file; further lines in the
      // same section add to it.
      if (begun.insert(word).second) bars.clear();
      std::string sign;
      bool open = false;
      while (in >> sign) {
        if (sign == "|") {
          open = false;
          continue;
        }
        // A bar begins only with its first sign, so outer or doubled bar lines make no empty bars:
        // "| C G | Am |" gives two.
        if (!open) bars.emplace_back();
        open = true;
        bars.back().push_back(sign);
      }
    } else {
      // Reached only before the first section; after that an unknown word is taken as the name of
      // a part.
      throw std::runtime_error(file.string() + ": unknown line: " + line);
    }
  }
}

// 69 is the A at 440 Hz, and 12 more doubles it.
float Hz(int midi) { return 440 * std::exp2((midi - 69) / 12.0f); }

// The pitches that a sign stands for.
std::vector<float> Pitches(const std::string& sign, const Chord& chord, const Track& track,
                           int key) {
  // Octave 4 gives 60, middle C. The signs x and o lie at 69 then, so 440 Hz, whatever the chord
  // and key.
  const int base = 12 * (track.octave + 1);
  std::vector<float> pitches;
  if (sign[0] == 'x' || sign[0] == 'o') {
    pitches.push_back(Hz(base + 9));
  } else if (sign[0] == '*') {
    // Each tone where it is nearest to the octave's middle, so that chords move little.
    // A major seventh would rub against its root, which the bass has anyway.
    for (int tone : chord.tones)
      if (tone != chord.tones[0] || chord.tones.back() - tone != 11)
        pitches.push_back(Hz(base - 4 + ((tone + key) % 12 + 4) % 12));
  } else if (sign[0] >= '0' && sign[0] <= '9') {
    const int degree = std::stoi(sign);
    const int root = chord.tones[0];
    int midi = root > 7 ? base - 12 : base;  // roots from G# on lie below
    if (degree == 0) {
      // Degree 0 is the chord's bass, which differs from the root after a slash.
      midi = base + chord.bass - (chord.bass > 7 ? 12 : 0);
    } else {
      // Degrees 1, 3, 5, 7 are the chord's first to fourth tones, and 8 is the first an octave up.
      // An even degree falls to the odd one below it.
      const int index = (degree - 1) % 7 / 2, octave = (degree - 1) / 7;
      // A tone that the chord lacks, such as 7 in a triad, becomes the root an octave higher.
      const int tone =
          index < static_cast<int>(chord.tones.size()) ? chord.tones[index] : root + 12;
      midi += tone + 12 * octave;
    }
    pitches.push_back(Hz(midi + key));
  } else {
    const float hz = NoteHz(sign);
    if (hz == 0) throw std::runtime_error("no note: " + sign);
    pitches.push_back(hz * std::exp2(key / 12.0f));
  }
  return pitches;
}

}  // namespace

Sound PlayScore(const fs::path& file, const Voices& voices) {
  Score score;
  Read(file, score);
  // In seconds: tempo 120 and 4 beats make 0.5 and 2.
  const double beat = 60 / score.tempo, bar = beat * score.beats;
  size_t bars = 0;
  // The chords alone set the length; a section without them, or one never defined, throws here.
  for (const std::string& name : score.order) bars += score.sections.at(name).at("chords").size();
  Sound sound(bar * static_cast<double>(bars), true);

  for (const Track& track : score.tracks) {
    if (score.muted.contains(track.name)) continue;
    if (!voices.contains(track.voice)) throw std::runtime_error("no voice: " + track.voice);
    struct Event {
      double start, end;
      std::vector<float> pitches;
      float gain;
    };
    std::vector<Event> events;
    // Lives on across bars and sections, so a "-" at the start of a bar can prolong the note
    // before it.
    bool holding = false;
    double at = 0;
    for (const std::string& name : score.order) {
      const auto& section = score.sections.at(name);
      const auto& chords = section.at("chords");
      const auto part = section.find(track.name);
      for (size_t i = 0; i < chords.size(); ++i, at += bar) {
        // A track without bars in this section is silent, and its last note can't be held over the
        // gap. The time still moves on, as the loop itself adds the bar.
        if (part == section.end() || part->second.empty()) {
          holding = false;
          continue;
        }
        // A part shorter than the chords repeats: two bars fill eight.
        const Bar& signs = part->second[i % part->second.size()];
        const double step = bar / static_cast<double>(signs.size());
        for (size_t n = 0; n < signs.size(); ++n) {
          const std::string& sign = signs[n];
          double start = at + step * static_cast<double>(n);
          const double inBeat = std::fmod(step * static_cast<double>(n) / beat, 1.0);
          // Only signs halfway through a beat come late: swing 0.1 at tempo 120 delays them by
          // 0.05 seconds.
          if (std::fabs(inBeat - 0.5) < 0.01) start += score.swing * beat;
          if (sign == "-") {
            // After a rest there is nothing to prolong, and the sign counts as silence.
            if (holding) events.back().end = start + step;
            continue;
          }
          holding = sign != ".";
          if (!holding) continue;
          // The bar's chords share its signs evenly: with two chords and eight signs, sign 5 gets
          // 5 * 2 / 8 = 1, the second chord.
          const Chord chord = ParseChord(chords[i][n * chords[i].size() / signs.size()]);
          // The accent is tested first, so "o!" is loud too.
          float gain = sign.back() == '!' ? 1.3f : sign[0] == 'o' ? 0.5f : 1.0f;
          if (inBeat > 0.01) gain *= 0.9f;  // the beat itself is felt
          const std::string plain = sign.back() == '!' ? sign.substr(0, sign.size() - 1) : sign;
          events.push_back({start, start + step, Pitches(plain, chord, track, score.key), gain});
        }
      }
    }
    Layer voice;
    voice.wave = track.voice;
    for (const Event& event : events) {
      for (size_t i = 0; i < event.pitches.size(); ++i) {
        Note note;
        // A chord is struck from below, too fast to be heard as single notes.
        note.start = event.start + 0.008 * static_cast<double>(i);
        note.hz = event.pitches[i];
        // A little shorter than written, so that repeated notes stay apart.
        note.hold = static_cast<float>(event.end - event.start) * 0.94f;
        // Keeps a chord about as loud as a single note: four tones get half the gain each.
        note.gain = track.gain * event.gain / std::sqrt(static_cast<float>(event.pitches.size()));
        note.pan = track.pan;
        note.room = track.room;
        Play(sound, voices, voice, note);
        // Both changes build up: 0.75 beats and gain 0.4 put echoes at 0.75 and 1.5 beats with 0.4
        // and 0.16 of the gain, on the opposite side and then back.
        for (int echo = 1; echo <= 2 && track.echoGain > 0; ++echo) {
          note.start += track.echoBeats * beat;
          note.gain *= track.echoGain;
          note.pan = -note.pan;
          Play(sound, voices, voice, note);
        }
      }
    }
  }
  // Once, after all tracks are in the sound.
  AddRoom(sound, score.room);
  return sound;
}
