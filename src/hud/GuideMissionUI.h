#pragma once

#include "engine/engine.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class RewardUI;
class STweenPositionX;

// The banner of the guide mission: what to do next, and its reward.
class GuideMissionUI : public Component {
 public:
  void Init() { SetData(); }
  void Refresh() { SetData(); }
  void SetData();
  void Show();
  void Hide();
  void GetReward();  // and on to the next mission

  void OnClickBody();
  void OnClickGuide();
  void OnClickGet();

  void Start() override;
  void Tick() override;

  Ref<Text> titleText, descText;
  Ref<Image> foldImage;
  Ref<RewardUI> rewardUI;
  Ref<GameObject> guideBtnobj, getBtnobj, arrowGuideObj, onFxObj;
  Ref<STweenPositionX> tweenPosX;
  float hideDistance = -552;  // how far it slides out

 private:
  bool isShowing = true;
  bool isGuiding = false;  // pressed since the last reward
};
