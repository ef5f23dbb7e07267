/*
 * Turns lines that describe voices into samples and finishes the mix. ParseLayer reads a line into
 * a Layer; Play follows lists of notes and names of other voices down to plain waves, which
 * PlayOne adds to the sound. The buffers left, right and room are shared by all steps, and notes
 * only ever add to them. AddRoom turns what the notes sent to room into reverb, so it has to run
 * after them. Brighten, Level and Trim then rework left and right in place; whatever adds sound
 * after Level can pass the peaks it has set.
 */
#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <sstream>
#include <stdexcept>

namespace {

constexpr float Pi = 3.14159265f;

// Smooths the edge of a saw or square, which would alias as a bare step.
float Edge(float phase, float step) {
  // Just after the jump the correction runs from -1 to 0, just before it from 0 to 1. Taken off a
  // saw, both sides meet at 0. The two zones must not overlap, so step has to stay below 0.5.
  if (phase < step) {
    const float x = phase / step;
    return x + x - x * x - 1;
  }
  if (phase > 1 - step) {
    const float x = (phase - 1) / step;
    return x * x + x + x + 1;
  }
  return 0;
}

// Gives values between -1 and 1, the same row for the same state. A state of 0 would stay 0 for
// good.
struct Noise {
  std::uint32_t state = 0x9E3779B9;
  float Next() {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return static_cast<float>(static_cast<std::int32_t>(state)) / 2147483648.0f;
  }
};

// State-variable filter after the trapezoidal rule: stays stable while its corner moves.
struct Filter {
  // s1 and s2 carry the signal from one sample to the next; low and band are results of the last
  // Run.
  float a1 = 0, a2 = 0, a3 = 0, k = 1, s1 = 0, s2 = 0, low = 0, band = 0;

  // Changes the coefficients but not the memory, so the corner can move during a note without a
  // click. The clamp keeps the tangent away from half the sample rate, where it grows without
  // bound. q must not be 0.
  void Set(float hz, float q) {
    const float g = std::tan(Pi * std::clamp(hz, 20.0f, 19000.0f) / SampleRate);
    k = 1 / q;
    a1 = 1 / (1 + g * (g + k));
    a2 = g * a1;
    a3 = g * a2;
  }
  void Run(float in) {
    const float v3 = in - s2;
    band = a1 * s1 + a2 * v3;
    low = s2 + a2 * s1 + a3 * v3;
    s1 = 2 * band - s1;
    s2 = 2 * low - s2;
  }
  // Valid only right after Run with the same input, since it subtracts that run's results.
  float High(float in) const { return in - k * band - low; }
};

// "800>200" glides from 800 to 200; a lone "800" stays there. stof stops at the arrow by itself.
Glide ParseGlide(const std::string& text) {
  const size_t arrow = text.find('>');
  const float from = std::stof(text);
  return {from, arrow == text.npos ? from : std::stof(text.substr(arrow + 1))};
}

// Adds one plain wave to the sound. cents detunes it, and pan has to lie between -1 and 1.
void PlayOne(Sound& sound, const Layer& layer, const Note& note, float cents, float pan,
             float gain) {
  // From 20 up, f is a pitch in Hz and the note doesn't matter; below, it is a factor on the note.
  // For a note of 440, f=0.5 sounds at 220 and f=200 at 200.
  const float hz = (layer.f.from >= 20 ? 1 : note.hz) * std::exp2(cents / 1200);
  const float held = note.hold > 0 ? note.hold : layer.a + layer.d;
  // A layer that sustains lasts as long as it is held, plus its release. One that only decays can
  // be cut short by r: a=0.01, d=0.5, r=0.1 held for 0.2 s ends at 0.3 instead of 0.51. Without s
  // and r the hold doesn't matter.
  float length = layer.a + layer.d;
  if (layer.s > 0)
    length = held + std::max(layer.r, 0.01f);
  else if (layer.r > 0)
    length = std::min(length, held + layer.r);
  const float glide = layer.t > 0 ? layer.t : length;

  const auto count = static_cast<size_t>(length * SampleRate);
  const auto start = static_cast<size_t>(note.start * SampleRate);
  // The squares of both gains add up to the same at any pan. The root of 2 makes the centre
  // exactly as loud as gain on each side; hard left gives 1.41 and 0.
  const float leftGain = gain * std::cos((pan + 1) * Pi / 4) * 1.41421f;
  const float rightGain = gain * std::sin((pan + 1) * Pi / 4) * 1.41421f;
  const bool isNoise = layer.wave == "noise", isSaw = layer.wave == "saw",
             isSquare = layer.wave == "square", isTri = layer.wave == "tri";

  Noise noise;
  noise.state ^= static_cast<std::uint32_t>(start * 2654435761u + cents * 97);
  Filter low, high, band;
  float phase = isNoise ? 0 : 0.001f * std::fabs(cents), modulator = 0;
  for (size_t i = 0; i < count; ++i) {
    const float time = static_cast<float>(i) / SampleRate;
    const float part = std::min(1.0f, time / glide);
    // Tangents and powers are costly, so the corners move only every 16 samples.
    if (i % 16 == 0) {
      if (layer.low.from > 0) low.Set(layer.low.At(part), layer.q);
      if (layer.high.from > 0) high.Set(layer.high.At(part), layer.q);
      if (layer.band.from > 0) band.Set(layer.band.At(part), layer.q);
    }

    float value;
    if (isNoise) {
      value = noise.Next();
    } else {
      float pitch = hz * layer.f.At(part);
      // vib is the depth in semitones; the vibrato grows to it over the first quarter of a second.
      if (layer.vib > 0)
        pitch *= std::exp2(layer.vib / 12 * std::min(1.0f, time * 4) *
                           std::sin(2 * Pi * layer.vibRate * time));
      // The cap keeps the two zones of Edge apart, even for very high pitches.
      const float step = std::min(0.45f, pitch / SampleRate);
      phase += step;
      phase -= std::floor(phase);
      if (isSaw) {
        value = 2 * phase - 1 - Edge(phase, step);
      } else if (isSquare) {
        // A square jumps twice in a cycle, so the second jump is smoothed by a phase half a cycle
        // away.
        const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
        value = (phase < 0.5f ? 1.0f : -1.0f) + Edge(phase, step) - Edge(half, step);
      } else if (isTri) {
        // A triangle has corners but no jumps, so it needs no Edge.
        value = 1 - 4 * std::fabs(phase - 0.5f);
      } else {
        // Any other name of a wave ends up here as a sine, bent by a second one that runs fmRatio
        // times as fast. Without fm the depth is 0 and the sine stays pure.
        modulator += step * layer.fmRatio;
        modulator -= std::floor(modulator);
        const float depth = layer.fm.from > 0 ? layer.fm.At(part) : 0;
        value = std::sin(2 * Pi * phase + depth * std::sin(2 * Pi * modulator));
      }
    }
    if (layer.low.from > 0) low.Run(value), value = low.low;
    if (layer.high.from > 0) high.Run(value), value = high.High(value);
    // The factor k undoes the filter's gain at its corner, so a high q narrows the band without
    // making it louder.
    if (layer.band.from > 0) band.Run(value), value = band.band * band.k;
    // Dividing by the curve's value at 1 keeps a full wave at 1, while quieter parts are raised.
    if (layer.drive > 0) value = std::tanh(value * (1 + layer.drive)) / std::tanh(1 + layer.drive);

    // Rises in a straight line to 1, then falls towards s; after d seconds less than 1 percent of
    // the way is left.
    float envelope = time < layer.a
                         ? time / layer.a
                         : layer.s + (1 - layer.s) * std::exp(-5 * (time - layer.a) / layer.d);
    if (layer.s > 0 || (layer.r > 0 && length < layer.a + layer.d)) {
      if (time > held) {
        const float left = std::max(0.0f, 1 - (time - held) / (length - held));
        envelope *= left * left;
      }
    } else {
      // A layer that isn't released fades over its last quarter, so it ends at 0 rather than with
      // a click.
      envelope *= std::min(1.0f, 4 * (1 - time / length));
    }
    value *= envelope;

    size_t place = start + i;
    if (place >= sound.Size()) {
      // In a loop a tail that passes the end sounds on at the start; elsewhere it is cut off.
      if (!sound.loop) break;
      place %= sound.Size();
    }
    sound.left[place] += value * leftGain;
    sound.right[place] += value * rightGain;
    sound.room[place] += value * gain * note.room;
  }
}

}  // namespace

// From 200 to 800 the middle is 400, not 500. A glide that touches 0 has no ratio and goes in a
// straight line.
float Glide::At(float part) const {
  if (from == to) return from;
  // Pitch and brightness are heard in ratios.
  if (from > 0 && to > 0) return from * std::pow(to / from, part);
  return from + (to - from) * part;
}

Sound::Sound(double seconds, bool loop) : loop(loop) {
  // Rounds to whole samples. The three buffers start silent and equally long, as PlayOne uses one
  // index for all.
  const auto size = static_cast<size_t>(std::llround(seconds * SampleRate));
  left.resize(size);
  right.resize(size);
  room.resize(size);
}

// Returns 0 for what isn't a note, which Play takes as a rest. C#5 is semitone 1, one octave above
// the fourth: (1 - 9 + 12) / 12 of an octave over 440, about 554 Hz.
float NoteHz(const std::string& name) {
  // In the order A to G, counted from C, where the octave begins.
  static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};
  if (name.size() < 2 || name[0] < 'A' || name[0] > 'G') return 0;
  int note = semitones[name[0] - 'A'];
  size_t at = 1;
  if (name[at] == '#') ++note, ++at;
  if (name[at] == 'b') --note, ++at;
  if (at >= name.size() || name[at] < '0' || name[at] > '9') return 0;
  return 440 * std::exp2((note - 9 + 12 * (name[at] - '4')) / 12.0f);
}

Layer ParseLayer(const std::string& line) {
  std::istringstream in(line);
  Layer layer;
  in >> layer.wave;
  // The pointers lead into this call's layer, so the tables can't be shared between calls.
  const std::map<std::string, float*> numbers{
      {"a", &layer.a},    {"d", &layer.d},     {"s", &layer.s},         {"r", &layer.r},
      {"g", &layer.g},    {"pan", &layer.pan}, {"t", &layer.t},         {"at", &layer.at},
      {"q", &layer.q},    {"uni", &layer.uni}, {"drive", &layer.drive}, {"step", &layer.step},
      {"len", &layer.len}};
  const std::map<std::string, Glide*> glides{
      {"f", &layer.f}, {"low", &layer.low}, {"high", &layer.high}, {"band", &layer.band}};
  for (std::string word; in >> word;) {
    const size_t equals = word.find('=');
    const std::string key = word.substr(0, equals);
    if (equals == word.npos) throw std::runtime_error("no value: " + word + " in: " + line);
    const std::string value = word.substr(equals + 1);
    if (const auto number = numbers.find(key); number != numbers.end()) {
      *number->second = std::stof(value);
    } else if (const auto glide = glides.find(key); glide != glides.end()) {
      *glide->second = ParseGlide(value);
    } else if (key == "fm") {  // ratio:depth
      // stof stops at the colon: fm=2:3>0.5 means a ratio of 2 and a depth gliding from 3 to 0.5.
      layer.fmRatio = std::stof(value);
      layer.fm = ParseGlide(value.substr(value.find(':') + 1));
    } else if (key == "vib") {  // rate:depth
      layer.vibRate = std::stof(value);
      layer.vib = std::stof(value.substr(value.find(':') + 1));
    } else if (key == "notes") {
      std::istringstream names(value);
      for (std::string name; std::getline(names, name, ',');) layer.notes.push_back(NoteHz(name));
    } else {
      throw std::runtime_error("unknown word: " + word + " in: " + line);
    }
  }
  return layer;
}

// Calls itself until only plain waves are left. A voice must not lead back to itself, as nothing
// else ends the descent.
void Play(Sound& sound, const Voices& voices, const Layer& layer, const Note& note) {
  if (!layer.notes.empty()) {
    Layer single = layer;
    // Without this each note would play the whole list again.
    single.notes.clear();
    Note next = note;
    for (float hz : layer.notes) {
      if (hz > 0) {
        next.hz = hz;
        next.hold = layer.len;
        Play(sound, voices, single, next);
      }
      // A rest takes its step too, so the notes behind it stay in time.
      next.start += layer.step;
    }
    return;
  }
  Note own = note;
  own.start += layer.at;
  own.gain *= layer.g;
  // The layer names another voice: its gain, delay, pan and pitch factor pass on to each part of
  // it. Only the start of its f counts here.
  if (const auto voice = voices.find(layer.wave); voice != voices.end()) {
    own.pan += layer.pan;
    own.hz *= layer.f.from;
    for (const Layer& part : voice->second) Play(sound, voices, part, own);
    return;
  }
  const float pan = std::clamp(own.pan + layer.pan, -1.0f, 1.0f);
  // Two copies, uni cents below and above, are set half a side apart to the left and right. Each
  // gets 0.6 of the gain to make up for there being two.
  if (layer.uni > 0) {
    PlayOne(sound, layer, own, -layer.uni, std::max(-1.0f, pan - 0.5f), own.gain * 0.6f);
    PlayOne(sound, layer, own, layer.uni, std::min(1.0f, pan + 0.5f), own.gain * 0.6f);
  } else {
    PlayOne(sound, layer, own, 0, pan, own.gain);
  }
}

// size is how much of an echo returns on each round; it has to stay below 1, or the reverb grows
// instead of dying away.
void AddRoom(Sound& sound, float size) {
  struct Line {
    std::vector<float> buffer;
    size_t at = 0;
    float damped = 0;
  };
  constexpr int combs[] = {1557, 1617, 1491, 1422, 1277, 1356, 1188, 1116};
  constexpr int spreads[] = {225, 556, 441, 341};
  for (int side = 0; side < 2; ++side) {
    std::vector<Line> comb, spread;
    // The right side's lines are 23 samples longer, so the two sides ring differently and sound
    // wide.
    for (int length : combs) comb.push_back({std::vector<float>(length + side * 23)});
    for (int length : spreads) spread.push_back({std::vector<float>(length + side * 23)});
    std::vector<float>& out = side ? sound.right : sound.left;
    // A loop's reverb has to know already what rang at its end.
    for (int pass = sound.loop ? 0 : 1; pass < 2; ++pass) {
      for (size_t i = 0; i < sound.Size(); ++i) {
        float sum = 0;
        for (Line& line : comb) {
          float& cell = line.buffer[line.at];
          sum += cell;
          // Averages with the round before, so high tones die away sooner than deep ones.
          line.damped = cell * 0.65f + line.damped * 0.35f;
          cell = sound.room[i] * 0.045f + line.damped * size;
          line.at = (line.at + 1) % line.buffer.size();
        }
        // These lines run one after another and blur the echoes into a dense tail without
        // favouring any tone.
        for (Line& line : spread) {
          float& cell = line.buffer[line.at];
          const float old = cell;
          cell = sum + old * 0.5f;
          sum = old - sum;
          line.at = (line.at + 1) % line.buffer.size();
        }
        if (pass == 1) out[i] += sum;
      }
    }
  }
  // The sends are used up; a second call would otherwise add the same reverb again.
  std::fill(sound.room.begin(), sound.room.end(), 0.0f);
}

void Brighten(Sound& sound) {
  const auto follow = [](float hz) { return 1 - std::exp(-2 * Pi * hz / SampleRate); };
  // Parts the sound at 170 and 3000 Hz. Tones well above come out 1.7 times as strong, those well
  // below at 0.55.
  const float deep = follow(170), high = follow(3000);
  for (auto* side : {&sound.left, &sound.right}) {
    float low = 0, middle = 0;
    // A loop starts with what its end has left in the filters.
    const size_t lead = sound.loop ? std::min<size_t>(side->size(), SampleRate / 4) : 0;
    for (size_t i = side->size() - lead; i < side->size(); ++i) {
      low += ((*side)[i] - low) * deep;
      middle += ((*side)[i] - middle) * high;
    }
    for (float& value : *side) {
      low += (value - low) * deep;
      middle += (value - middle) * high;
      value += (value - middle) * 0.7f - low * 0.45f;
    }
  }
}

void Level(Sound& sound, float decibels) {
  // An effect is as loud as its loudest twentieth of a second, music as loud as all of it.
  const size_t window = sound.loop ? sound.Size() : std::min<size_t>(sound.Size(), SampleRate / 20);
  double loudest = 0;
  // Windows overlap by half, so a short hit isn't split unnoticed. The step of at least 1 ends the
  // loop even for an empty sound.
  for (size_t start = 0; start + window <= sound.Size(); start += std::max<size_t>(window / 2, 1)) {
    double sum = 0;
    float slow = 0;  // the deepest tones count less, as they do to the ear
    for (size_t i = start; i < start + window; ++i) {
      const float value = (sound.left[i] + sound.right[i]) / 2;
      slow += (value - slow) * 0.02f;
      sum += (value - slow) * (value - slow);
    }
    loudest = std::max(loudest, sum / static_cast<double>(window));
  }
  // Silence has no level to raise, and the gain would divide by 0.
  if (loudest <= 0) return;
  // For -20 dB the goal is 0.1; a measured level of 0.05 gives a gain of 2.
  const auto gain = static_cast<float>(std::pow(10, decibels / 20) / std::sqrt(loudest));
  // Peaks bend and pass the bend by no more than 0.22; the encoder adds to those of music.
  const float from = sound.loop ? 0.54f : 0.7f;
  const auto bend = [gain, from](float& value) {
    value *= gain;
    const float size = std::fabs(value);
    // The curve starts with slope 1, so it joins without a kink. In an effect 0.9 becomes about
    // 0.86, and nothing exceeds 0.92; in a loop the limit is 0.76.
    if (size > from) value = std::copysign(from + 0.22f * std::tanh((size - from) / 0.22f), value);
  };
  std::for_each(sound.left.begin(), sound.left.end(), bend);
  std::for_each(sound.right.begin(), sound.right.end(), bend);
}

// Meant for sounds that end: the fade runs even when nothing was cut, so a loop would dip at its
// seam. room keeps its old length.
void Trim(Sound& sound) {
  size_t end = sound.Size();
  // Stops at one sample, so a silent sound doesn't become empty.
  while (end > 1 && std::fabs(sound.left[end - 1]) + std::fabs(sound.right[end - 1]) < 0.002f)
    --end;
  sound.left.resize(end);
  sound.right.resize(end);
  // i counts back from the end: the last sample becomes 0, and a sound shorter than 220 samples
  // fades as a whole.
  const size_t fade = std::min<size_t>(end, 220);
  for (size_t i = 0; i < fade; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(fade);
    sound.left[end - 1 - i] *= part;
    sound.right[end - 1 - i] *= part;
  }
}
