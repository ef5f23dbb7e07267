#pragma once

#include <string>

#include "data/records/DataType.h"
#include "foundation/core/Sounds.h"

struct SeasonMode;
enum class AssetBundleType : int;

// What a mode brings, and what it answers to fighters, screens and statistics. They ask for what
// they need to know, never for the name: scripts and reports do.
struct ModeInfo {
  std::string name;
  std::string map;                   // of its bundle
  const char* panel = "StagePanel";  // the template above the fight; this one shows its gauges
  AssetBundleType bundle{};
  SoundBGM music = SoundBGM::NONE;                                    // none: what plays goes on
  DataType saved = DataType::User | DataType::Hero | DataType::Time;  // on the way in
  float clearDelay = 1;                // seconds from the last kill to what it brings
  const SeasonMode* season = nullptr;  // whose levels count

  bool isHome = false;      // nothing is lost by leaving: offers, guides and errands may come
  bool isDuel = false;      // two companies in line, fought without a hand; damage decides
  bool isMarch = false;     // ever on, past all bounds, to the foremost monster; overkill counts
  bool isNarrow = false;    // companions begin where the hero stands
  bool isMeasured = false;  // the damage meter keeps the score
  bool hasSpirits = false;  // fight beside the hero
};
