#pragma once

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
}  // namespace engine

// Why the forest sulks, why winter wants the tower, what buds forget.
class SeasonStoryPop : public UEPopup {
 public:
  static SeasonStoryPop* ShowPop(GameType type);

  Ref<Text> storyText, taskText;
  Ref<Image> pictureImage;
  Ref<ScrollRect> scrollView;
};
