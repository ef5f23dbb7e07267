#pragma once

#include <memory>

enum class Pref : int;

// Defined in src/ingame/Loadout.cpp: the fight remembers the stage's presets.

// The hero fights with a side mode's presets. The stage's come back when nobody holds this any
// more: whoever leads into the mode does, and then the mode itself, for as long as it runs.
class BorrowedPresets {
 public:
  ~BorrowedPresets();
  static std::shared_ptr<BorrowedPresets> Begin();  // or the one that runs
  static std::shared_ptr<BorrowedPresets> Current() { return current.lock(); }  // null: the stage's

 private:
  static inline std::weak_ptr<BorrowedPresets> current;
};

// Where a mode remembers the presets with which the hero last went into it, on each game server.
struct Loadout {
  Pref skills, runes, heroes;

  [[nodiscard]] std::shared_ptr<BorrowedPresets> PutOn() const;
  void Remember() const;
};
