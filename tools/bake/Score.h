#pragma once

#include <filesystem>

#include "Synth.h"

// Plays a score of content/sounds/music/ as a loop.
//
//   like NAME              starts from another score; what follows changes it
//   tempo 120              beats a minute
//   beats 4                beats in a bar
//   key 5                  semitones up
//   swing 0.1              how late every second half beat comes, in beats
//   room 0.8               the reverb's length
//   track lead flute g=.5 pan=-.2 room=.3 oct=5 echo=.75:.3
//                          a part with its voice; oct: the octave of chord tones
//   mute lead              leaves a part out
//   section A              what follows belongs to it
//   chords | C | G/B |     one or more to a bar
//   lead | C5 - E5 . |     a bar's signs share it evenly:
//                            C#5     a note
//                            1 3 5 8 tones of the chord (8 and up: an octave higher), 0: its bass
//                            *       the whole chord
//                            x o     a beat of a drum, a soft one
//                            - .     hold, rest; a ! behind a sign makes it louder
//                          Too few bars are repeated.
//   play A B A             the order of the sections
Sound PlayScore(const std::filesystem::path& file, const Voices& voices);
