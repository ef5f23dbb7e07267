#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Text;
}  // namespace engine
class HeroesUI;
class PlaceUI;
struct HeroesData;

// Shows a companion who is new, or who has one star more.
class GetHeroPop : public UEPopup {
 public:
  // `onComplete` is told once the dialog has gone.
  static GetHeroPop* ShowPop(int heroesID, std::function<void(bool)> onComplete,
                             bool playGetEffect);
  // Gives the star for the pieces, with the friendships that it completes, and then shows it.
  static void RaiseStar(const std::shared_ptr<HeroesData>& companion,
                        std::function<void(bool)> onComplete, bool playGetEffect);

  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteHide() override;

  Ref<Text> heroesNameText, heroesDescText, starMultiText;
  std::vector<Ref<GameObject>> Gradeobj;  // from grade 1
  Ref<HeroesUI> heroesUI;
  Ref<PlaceUI> place;  // where one meets
  Ref<EffectView> getFx, upFx;

 private:
  void InitData();

  int heroesID = 0;
  std::function<void(bool)> onComplete;
};
