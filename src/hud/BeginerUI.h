#pragma once

#include <vector>

#include "engine/json/Enum.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Button;
class ModelView;
class RectTransform;
class Text;
}  // namespace engine

ENUM(ArrowDirection, int, Left, Right, Top, Bottom)
ENUM(BeginerGuideType, int, None, Growth, Mastery, Mimic)

// Leads a beginner whose hero has died to what makes the hero stronger. The fight waits meanwhile,
// but not for long: the hint goes with the next tap, whatever that is for, or by itself.
class BeginerUI : public GameObjectSingleton<BeginerUI> {
 public:
  void Show();
  void Hide();
  bool IsShown() const { return canvasObj && canvasObj->ActiveSelf(); }
  void OnClickTargetMask();
  glm::vec2 GetHeroPositionInCanvas() const;  // from its middle

  void Tick() override;

  static bool CanGrow(int count);  // whether the player can pay so many

  Ref<GameObject> canvasObj;
  Ref<RectTransform> maskTargetRectTransfrom;  // the hole in the cover
  std::vector<Ref<RectTransform>> covers;      // above, below, left and right of the hole
  std::vector<Ref<GameObject>> arrows;         // by direction
  Ref<Text> heroDialogText;
  Ref<ModelView> myHeroUI;
  BeginerGuideType lastGuide = BeginerGuideType::None;
  int callCount = 0;

 private:
  void Guide(BeginerGuideType type);
  void SetTargetUI(Button* target, ArrowDirection direction);
  void PlayHeroAnim();

  Ref<Button> targetBtn;
  float shownTime = 0;
};
