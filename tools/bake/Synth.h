#pragma once

#include <map>
#include <string>
#include <vector>

// A small synthesiser. A voice is a list of layers, each an oscillator or noise with an envelope
// and filters; effects are layers played once, music plays voices from a score.

constexpr int SampleRate = 44100;

// A value that glides from one to another; both the same when only one is told.
struct Glide {
  float from = 0, to = 0;
  float At(float part) const;
};

struct Layer {
  std::string wave;       // sine, tri, saw, square, noise, or the name of a voice
  Glide f{1, 1};          // from 20 on Hz, below that a multiple of the note's pitch
  Glide fm;               // depth of the modulation, in radians
  float fmRatio = 1;      // its pitch, as a multiple of the layer's own
  float a = 0.002f;       // seconds to rise
  float d = 0.1f;         // seconds to fall
  float s = 0;            // where it stays while the note is held
  float r = 0;            // seconds to fade when the note ends; 0 lets it ring
  float g = 1;            // loudness
  float pan = 0;          // -1 left, 1 right
  float t = 0;            // seconds that the glides take; 0: as long as it sounds
  float at = 0;           // when it starts
  Glide low, high, band;  // corner frequencies of the filters; 0: no filter
  float q = 0.7f;
  float vibRate = 5, vib = 0;  // vibrato in semitones
  float uni = 0;               // cents by which a second one is out of tune, for width
  float drive = 0;             // how hard it is pressed against its limits
  std::vector<float> notes;    // played one after the other, in Hz
  float step = 0.1f;           // seconds between them
  float len = 0;               // seconds that each is held; 0: until it has rung out
};
using Voice = std::vector<Layer>;
using Voices = std::map<std::string, Voice>;

struct Sound {
  std::vector<float> left, right, room;  // `room` is what goes into the reverb
  bool loop = false;                     // what rings past the end goes on at the start

  explicit Sound(double seconds, bool loop = false);
  size_t Size() const { return left.size(); }
};

float NoteHz(const std::string& name);  // "C#5"; 0 when it isn't one

// "sine f=900>300 d=.1": throws on what it doesn't know.
Layer ParseLayer(const std::string& line);

struct Note {
  double start = 0;
  float hz = 0, hold = 0, gain = 1, pan = 0, room = 0;
};
void Play(Sound& sound, const Voices& voices, const Layer& layer, const Note& note);

// Adds the reverb and forgets what went into it.
void AddRoom(Sound& sound, float size);
// Takes weight off the bass and opens the top, for small speakers.
void Brighten(Sound& sound);
// Brings the loudest part (an effect) or the whole (music) to a level in dB, without clipping.
void Level(Sound& sound, float decibels);
// Cuts silence off the end.
void Trim(Sound& sound);
