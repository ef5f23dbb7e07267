/*
 * Turns the end of a drag, or a call to MoveNext or MovePrevious, into a target page. SnapTo notes
 * the page, reports a change through onChange and starts the Snap routine, which moves the scroll
 * view's normalized position frame by frame. Init has to run first where the scroll view isn't
 * bound, and it also lets the indicator build its dots and listen to onChange.
 */
#include "foundation/ui/UECenterOnChild.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Rounding.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ui.h"
#include "foundation/tween/STweens.h"

void UECenterOnChild::Init() {
  if (!scrollRect) scrollRect = object->Get<ScrollRect>();
  if (indicator) indicator->Init(this);
}

int UECenterOnChild::GetItemCount() const {
  return itemContainer ? static_cast<int>(itemContainer->Children().size()) : 0;
}

void UECenterOnChild::MoveNext() {
  if (currentTarget < GetItemCount() - 1) SnapTo(currentTarget + 1);
}

void UECenterOnChild::MovePrevious() {
  if (currentTarget != 0) SnapTo(currentTarget - 1);
}

// Both stand on the same object, where a drag reaches each of them: the scroll view moves, this one
// only looks where it ends.
void UECenterOnChild::OnBeginDrag(const PointerEvent& event) {
  // A snap still under way would pull against the finger.
  StopRoutine(snapping);
  dragStartPoint = vertical ? event.pressPosition.y : event.pressPosition.x;
}

void UECenterOnChild::OnDrag(const PointerEvent&) {}

void UECenterOnChild::OnEndDrag(const PointerEvent& event) {
  float way = dragStartPoint - (vertical ? event.position.y : event.position.x);
  int pages = GetItemCount();
  // The limit is a quarter of the screen's width, for vertical pagers too. On a width of 1000, a
  // drag from 800 to 500 gives 300, which is over 250, and goes one page on; a shorter drag
  // settles on the nearest page.
  if (std::abs(way) >= Screen::Width() * 0.25f) {
    SnapTo(std::clamp(currentTarget + (way > 0 ? 1 : -1), 0, std::max(0, pages - 1)));
  } else {
    SnapToNearest();
  }
}

void UECenterOnChild::SnapToNearest() {
  const int last = GetItemCount() - 1;
  if (!scrollRect || last < 1) return SnapTo(0);
  const glm::vec2 position = scrollRect->NormalizedPosition();
  // The normalized position runs from 0 to 1 over the gaps between pages: with 4 pages, 0.4 gives
  // 1.2 and so page 1.
  const float page = (vertical ? position.y : position.x) * float(last);
  SnapTo(std::clamp(int(RoundEven(page)), 0, last));
}

void UECenterOnChild::SnapTo(int target) {
  int pages = GetItemCount();
  if (!scrollRect) return LogError("Scroll Rect can not be null");
  if (pages == 0) return LogError("Item count can not be zero");
  if (target != currentTarget) {
    // currentTarget is changed before the callback, which therefore reads the new page from
    // CurrentTarget(). Snapping back to the same page reports nothing but still moves the view.
    int last = std::exchange(currentTarget, target);
    if (onChange) onChange(target, last);
  }
  scrollRect->StopMovement();
  StopRoutine(snapping);
  // Page 2 of 5, counted from 0, lies at 0.5. A single page has no gap to divide by and lies at 0.
  snapping = StartRoutine(Snap(pages > 1 ? float(target) / float(pages - 1) : 0));
}

Routine UECenterOnChild::Snap(float end) {
  glm::vec2 position = scrollRect->NormalizedPosition();
  // A reference into position, so writing it back leaves the other axis where it was when the snap
  // began.
  float& along = vertical ? position.y : position.x;
  float start = along, seconds = std::abs(end - start) / speed;
  for (float part = 0; part < 1 && scrollRect;) {
    // At speed 2 a way of 0.5 takes 0.25 s. With no way to go, part becomes 1 at once and nothing
    // is divided by zero.
    part = seconds > 0 ? std::min(part + Clock::delta / seconds, 1.0f) : 1;
    along = start + (end - start) * std::clamp(curve.Evaluate(part), 0.0f, 1.0f);
    scrollRect->SetNormalizedPosition(position);
    co_await WaitEndOfFrame();
  }
}

void UEIndicator::Init(UECenterOnChild* pager) {
  // Takes the place of whatever callback the pager held.
  pager->onChange = Guard(this, [this](int current, int last) { OnChange(current, last); });
  for (auto& item : items)
    if (item) Destroy(item->object);
  items.clear();
  // Dots are made for the pages there are now; after pages are added, Init has to run again.
  for (int i = 0; i < pager->GetItemCount(); ++i) {
    items.push_back(indicatorItemPrefab.Instantiate<UEIndicatorItem>(object));
    if (items.back()) items.back()->OnOff(i == 0);
  }
}

void UEIndicator::OnChange(int current, int last) {
  auto set = [this](int index, bool on) {
    // The pager may report a page that has no dot.
    if (index >= 0 && index < int(items.size()) && items[size_t(index)])
      items[size_t(index)]->OnOff(on);
  };
  set(current, true);
  set(last, false);
}

void UEIndicatorItem::OnOff(bool on) {
  if (onImage) onImage->STweenBase::Begin(on ? 0.0f : 1.0f, on ? 1.0f : 0.0f);
}

UI_WIDGET(UECenterOnChild, Component) {
  BIND_FIELDS(scrollRect, itemContainer, indicator, vertical, speed)
}
UI_WIDGET(UEIndicator, Component) { BIND_FIELDS(indicatorItemPrefab) }
UI_CLASS(UEIndicatorItem, Component) { BIND_FIELDS(onImage) }
