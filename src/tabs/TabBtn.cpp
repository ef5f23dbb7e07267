/*
 * Draws the state of one tab button: selection, lock and the marks on it. The lock has no field of
 * its own but is read back from lockedObj, and both setters end in UpdateLook, where selection
 * wins over the lock when the colour is chosen.
 */
#include "tabs/TabBtn.h"

#include <algorithm>

#include "engine/ui/ui.h"

void TabBtn::Awake() { iconImage->sprite = icon; }

bool TabBtn::IsLocked() const { return lockedObj && lockedObj->ActiveSelf(); }

void TabBtn::SetLocked(bool isLocked) {
  lockedObj->SetActive(isLocked);
  UpdateLook();
}

void TabBtn::SetSelected(bool isSelected) {
  selected = isSelected;
  selectedObj->SetActive(isSelected);
  UpdateLook();
}

void TabBtn::UpdateLook() {
  const Color color = selected     ? Color::Hex(0x2B2140)
                      : IsLocked() ? Color(0.5f, 0.5f, 0.5f, 1)
                                   : Color(1, 1, 1, 1);
  iconImage->color = nameText->color = color;
}

void TabBtn::ShowGuide(bool isOn) { guideObj->SetActive(isOn); }
void TabBtn::ShowWorking(bool isOn) { workingObj->SetActive(isOn); }

void TabBtn::ShowAlarm(bool isOn, const std::string& count) {
  alarmObj->SetActive(isOn);
  alarmText->text = count;
  // One character gives 12 + 8 = 20, raised to 34; three give 36; seven give 68, cut to 66.
  RectTransform::Of(alarmObj.get())->sizeDelta =
      count.empty() ? glm::vec2(26)  // a plain dot
                    : glm::vec2(std::clamp(12.0f + 8 * float(count.size()), 34.0f, 66.0f), 32);
}

UI_CLASS(TabBtn, Component) {
  BIND_FIELDS(tab, icon, selectedObj, lockedObj, guideObj, alarmObj, workingObj, iconImage,
              nameText, alarmText)
  BIND_HANDLERS(OnClick)
}
