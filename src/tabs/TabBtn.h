#pragma once

#include "tabs/TabContent.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A button of the bar of tabs, with the marks that it can carry.
class TabBtn : public Component {
 public:
  bool IsLocked() const;
  void SetLocked(bool isLocked);
  void SetSelected(bool isSelected);
  void ShowGuide(bool isOn);
  void ShowWorking(bool isOn);  // somebody works there by himself
  void ShowAlarm(bool isOn, const std::string& count = "");

  void Awake() override;

  GameTab tab = GameTab::NONE;
  std::string icon;
  Event<int> onTab;
  void OnClick() { onTab(ToInt(tab)); }

  Ref<GameObject> selectedObj, lockedObj, guideObj, alarmObj, workingObj;
  Ref<Image> iconImage;
  Ref<Text> nameText, alarmText;

 private:
  void UpdateLook();
  bool selected = false;
};
