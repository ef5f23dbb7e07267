#pragma once

#include <functional>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
class DpsItem;

// What one of the party did.
class TrainingResultPopItem : public Component {
 public:
  void SetData(const DpsItem& item);

  Ref<Image> iconImage;
  Ref<Slider> slider;
  Ref<Text> text;
};

// The damage that a run on the training ground came to. Closes by itself.
class TrainingResultPop : public UEPopup {
 public:
  // `onFinish` is called once, whichever way it closes. Rank 0: none.
  static TrainingResultPop* ShowPop(bool isNew, int ranking, std::function<void(bool)> onFinish);
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<GameObject> newIconObj;
  Ref<Text> rankText, dpsText;
  Ref<Image> medal;
  std::vector<Ref<TrainingResultPopItem>> itemList;

 private:
  std::function<void(bool)> onFinish;
};
