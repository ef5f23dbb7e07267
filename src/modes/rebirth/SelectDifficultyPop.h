#pragma once

#include <functional>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Button;
}

// Where to wake up: the difficulties that lie at least twenty stages behind the hero.
class SelectDifficultyPop : public UEPopup {
 public:
  using Chosen = std::function<void(WorldDifficulty)>;
  static SelectDifficultyPop* ShowPop(Chosen onDifficulty);
  void OnClickDifficulty(int number);  // from 1

  std::vector<Ref<Button>> buttons;

 private:
  Chosen onDifficulty;
  int difficulty = 0;  // the highest to choose
};
