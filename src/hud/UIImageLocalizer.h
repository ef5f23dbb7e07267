#pragma once

#include "engine/engine.h"

// Gives an image the picture of the player's language. One that holds words needs it.
class UIImageLocalizer : public Component {
 public:
  void Start() override;

  std::string krSprite, enSprite, jpSprite, scSprite, tcSprite, frSprite, deSprite, ruSprite,
      esSprite, itSprite, ptSprite;

 private:
  const std::string& Choose() const;
  void Show();
};
