/*
 * Writes five counts into their labels, hiding the parent object of a label whose count is not
 * above zero, and moves the whole panel between its own place and a borrowed height.
 */
#include "hud/ElementUI.h"

#include "engine/ui/ui.h"

void ElementUI::UpdateSpringCharacter(int tear1, int tear2, int tear3, int tear4, int tear5) {
  const std::pair<const Ref<Text>*, int> tiers[] = {{&tear1Text, tear1},
                                                    {&tear2Text, tear2},
                                                    {&tear3Text, tear3},
                                                    {&tear4Text, tear4},
                                                    {&tear5Text, tear5}};
  for (const auto& [text, count] : tiers) {
    if (!*text) continue;
    (*text)->object->Parent()->SetActive(count > 0);
    if (count > 0) (*text)->text = std::to_string(count);
  }
}

void ElementUI::ChangeUIPosition(const glm::vec3& changePosition, bool isOn) {
  const glm::vec3 now = object->Position();
  // Taken once, at the first call, so a second call with isOn set cannot mistake the raised height
  // for the panel's own.
  if (!basePos) basePos = now;
  object->SetPosition(isOn ? glm::vec3(now.x, changePosition.y, now.z) : *basePos);
}

UI_CLASS(ElementUI, Component) {
  BIND_FIELDS(tear1Text, tear2Text, tear3Text, tear4Text, tear5Text)
}
