#pragma once

enum class Pref : int;

// Where a mode remembers the presets with which the hero last went into it, on each game server.
struct Loadout {
  Pref skills, runes, heroes;

  // The hero has these presets until a stage begins again; InGameManager keeps the stage's.
  void PutOn() const;
  void Remember() const;
};
