#pragma once

#include <string>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
class STweenAlpha;

// A speech bubble beside whoever runs the place: another line every few seconds.
class DialoguePop : public UEPopup {
 public:
  static DialoguePop* ShowPopup(DialogueType type, const glm::vec3& position);

  // It is no dialog to be closed.
  void OnEnable() override {}
  void OnDisable() override {}

  Ref<Text> descText;
  Ref<STweenAlpha> textBodyTweenAlpha;

 private:
  Routine ShowTaking();
  std::vector<std::string> dialogueList;
};
