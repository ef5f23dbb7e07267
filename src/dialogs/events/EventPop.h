#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Slider;
class ScrollRect;
class Text;
}  // namespace engine

class EventPopItem : public Component {
 public:
  void OnClickOpen() { onOpen(); }

  std::function<void()> onOpen;
  Ref<Image> iconImage;
  Ref<Text> nameText, descText, termText, lockedText, progressText;
  Ref<Slider> progressSlider;  // of the quest that is next
  Ref<GameObject> redDot, newObj, lockedObj;
};

// The hub of the running events and the small games.
class EventPop : public UEPopup {
 public:
  static EventPop* ShowPop(GameEventType newEventType);  // which one has just opened
  static bool HasReward();                               // anywhere in it

  void Tick() override;

  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;

 private:
  void Refresh();

  GameEventType newEventType{};
  std::vector<Ref<EventPopItem>> items;
  float accTime = 0;
};
