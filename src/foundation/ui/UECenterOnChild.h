#pragma once

#include <functional>
#include <vector>

#include "engine/anim/AnimationCurve.h"
#include "engine/engine.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/template/Prefab.h"

namespace engine {
class ScrollRect;
}
class STweenAlpha;
class UEIndicator;

// A scroll view that comes to rest on whole pages.
class UECenterOnChild : public Component, public DragHandler {
 public:
  Ref<ScrollRect> scrollRect;
  Ref<GameObject> itemContainer;  // its children are the pages
  Ref<UEIndicator> indicator;
  bool vertical = false;
  float speed = 2;  // of the whole length, in a second
  AnimationCurve curve = AnimationCurve::Linear(0, 0, 1, 1);
  std::function<void(int current, int last)> onChange;

  void Init();
  int GetItemCount() const;
  int CurrentTarget() const { return currentTarget; }
  void MoveNext();
  void MovePrevious();

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

 private:
  void SnapTo(int target);
  void SnapToNearest();
  Routine Snap(float end);
  int currentTarget = 0;
  float dragStartPoint = 0;
  RoutineHandle snapping;
};

class UEIndicatorItem : public Component {
 public:
  Ref<STweenAlpha> onImage;
  void OnOff(bool on);
};

// A dot for each page.
class UEIndicator : public Component {
 public:
  Prefab indicatorItemPrefab;
  void Init(UECenterOnChild* pager);
  void OnChange(int current, int last);

 private:
  std::vector<Ref<UEIndicatorItem>> items;
};
