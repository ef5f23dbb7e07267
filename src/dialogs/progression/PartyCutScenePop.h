#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}  // namespace engine

class HeroesUI;

// The first companion joins, when the party is first looked at.
class PartyCutScenePop : public UEPopup {
 public:
  static PartyCutScenePop* ShowPop();

  Ref<HeroesUI> heroesUI;
  Ref<Text> nameText, descText;
};
