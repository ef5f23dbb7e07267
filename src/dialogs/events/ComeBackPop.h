#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
enum class BoostType : int;

// Welcomes a player who was away.
class ComeBackPop : public UEPopup {
 public:
  static ComeBackPop* ShowPop();
};

// Which gains are raised just now, by how much and for how long. Base of the two.
class BoostPop : public UEPopup {
 public:
  struct Boost {
    float share = 0;
    int64_t left = 0;
  };
  static std::string BoostEffectName(BoostType type);  // empty for a boost that isn't shown

  std::vector<Ref<GameObject>> rows;  // experience, coins, stones
  std::vector<Ref<Text>> valueTexts, timeTexts;

 protected:
  void Open(const Boost (&boosts)[3]);
};

// The boost of a returning player.
class ComebackEventUIPop : public BoostPop {
 public:
  static ComebackEventUIPop* ShowPop();
};

// The boosts of the whole server.
class ServerEventPop : public BoostPop {
 public:
  static ServerEventPop* ShowPop();
};
