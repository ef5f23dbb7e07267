#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The first companion joins, when the party is first looked at.
class PartyCutScenePop : public UEPopup {
 public:
  static PartyCutScenePop* ShowPop();

  Ref<Image> heroImage;
  Ref<Text> nameText, descText;
};
