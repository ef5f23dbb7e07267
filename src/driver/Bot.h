#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/engine.h"

// Plays as a sensible person does, for scripts: `player on`, `player off`. It only taps, and only
// what can be pressed: it follows the guide and its hand, spends what it has, does the day's
// errands, closes what is in the way, and tells what opened when. tests/week.play is a week of his.
class Bot : public Component {
 public:
  static std::string Command(const std::vector<std::string>& words);

  void Start() override;

 private:
  Routine Play();
  Routine Grow();
  Routine Renew(int slot);
  Routine GrowInSeason(std::string mode);
  Routine Run(std::string steps);
  Routine Leave();  // every dialog and tab
  Routine FollowGuide();

  bool Press(const std::string& path);
  GameObject* Pointed() const;  // what a hand is on
  void WriteDiary();
  void Note(const std::string& text);

  std::map<std::string, double> last;  // when an errand was run
  std::map<std::string, int> seen;     // what has been written down
  double begun = 0;
  int bestStage = -1, rebirths = 0;
  double raised = 0;  // when the best stage was
  double grownInSeason = 0;
};
