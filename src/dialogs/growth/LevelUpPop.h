#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The player's new level and what it brought. The fight goes on, and it closes by itself. Levels
// that come quickly one after another are told together.
class LevelUpPop : public UEPopup {
 public:
  static LevelUpPop* ShowPop(int beforeLv, int afterLv, int bonusJewel, int skillBook, int mP);

  void OnCompleteHide() override;
  void OnEnable() override {}  // doesn't count as open
  void OnDisable() override {}

  Ref<Text> levelText, jewelText, masteryText, skillBookCountText, beforeLvText, afterLvText,
      skillNameText;
  Ref<GameObject> skillRewardObj;  // a skill that opened
  Ref<Image> iconImage;

 private:
  int beforeLv = 0, afterLv = 0, jewels = 0, books = 0, masteryPoints = 0;
  static inline Ref<LevelUpPop> instance;
};
