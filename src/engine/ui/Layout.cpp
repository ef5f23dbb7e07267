/*
 * Computes sizes and places of interface objects from the root canvases down. Settle handles one
 * object at a time: its fitter sets its size, Place fixes its rectangle, its layout arranges the
 * children, and then each active child goes through the same steps. PreferredSizeOf is the
 * question layouts and fitters ask about an object, and it asks nested layouts in turn, so wishes
 * travel up before places travel down. Both layouts implement that pair as PreferredSize and
 * Arrange, and must agree in their arithmetic.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/draw/Graphic.h"
#include "engine/ui/template/UiClass.h"
#include "engine/ui/text/Text.h"

namespace engine {

UI_WIDGET(LayoutElement, Component) { BIND_FIELDS(preferred, least, flex, ignoreLayout) }
UI_WIDGET(LayoutGroup, Component) { BIND_FIELDS(padding) }
UI_WIDGET(StackLayout, LayoutGroup) { BIND_FIELDS(vertical, spacing, align, stretch, reverse) }
UI_WIDGET(VerticalLayout, StackLayout) {}
UI_WIDGET(HorizontalLayout, StackLayout) {}
UI_WIDGET(GridLayout, LayoutGroup) { BIND_FIELDS(cellSize, spacing, columns, align) }
UI_WIDGET(ContentSizeFitter, Component) { BIND_FIELDS(fitWidth, fitHeight) }

namespace {

// Width comes first because the height of wrapped content depends on it. What is stored is the
// size beyond the anchors' span: in a parent 400 wide, with anchors from 0 to 1 and a preferred
// width of 300, that is -100.
void Fit(RectTransform* rect, const ContentSizeFitter* fitter, glm::vec2 parentSize) {
  glm::vec2 span = (rect->anchorMax - rect->anchorMin) * parentSize;
  glm::vec2 size = span + rect->sizeDelta;
  if (fitter->fitWidth) size.x = LayoutGroup::PreferredSizeOf(rect).x;
  if (fitter->fitHeight) size.y = LayoutGroup::PreferredSizeOf(rect, size.x).y;
  rect->SetLaidSize(size - span);
}

void Settle(RectTransform* rect, const RectTransform* parent, glm::vec2 parentSize) {
  auto& parts = rect->GetParts();
  if (parts.fitter && parts.fitter->Running()) Fit(rect, parts.fitter, parentSize);
  // Needs the fitter's result, and gives the size that the layout and the children below rely on.
  glm::vec2 size = rect->Place(parent, parentSize);
  if (parts.layout && parts.layout->Running()) parts.layout->Arrange(size);
  for (auto* child : rect->object->Children())
    if (child->ActiveSelf())
      if (auto* below = RectTransform::Of(child)) Settle(below, rect, size);
}

}  // namespace

void LayoutGroup::Pass() {
  for (auto* selectable : Selectable::All()) selectable->UpdateLook();
  // Only roots start a walk; canvases nested in them are met on the way down.
  for (auto* canvas : Canvas::Sorted())
    if (canvas->IsRoot())
      if (auto* rect = canvas->Rect()) Settle(rect, nullptr, Screen::Size());
}

void LayoutGroup::Rebuild(GameObject* object) {
  auto* rect = RectTransform::Of(object);
  if (!rect) return;
  auto* parent = rect->Parent();
  // Takes the parent's size as it stands and doesn't lay the parent out again; siblings move only
  // when something settles the parent.
  Settle(rect, parent, parent ? parent->Size() : Screen::Size());
}

// Answers by rank, for each axis apart: the element's preferred size, the object's own wanted
// size, then its layout or, without one, its graphic. Below 0 means not told yet. With a preferred
// size of {120, -1}, the content is asked only for the height it needs at width 120.
glm::vec2 LayoutGroup::PreferredSizeOf(const RectTransform* constRect, float width) {
  auto* rect = const_cast<RectTransform*>(constRect);
  auto& parts = rect->GetParts();
  glm::vec2 size(-1);
  // A fitter writes the object's size itself, so reading it back here would freeze its last
  // result.
  if (!parts.fitter) size = rect->WantedSize();
  if (parts.element)
    for (int axis = 0; axis < 2; ++axis)
      if (parts.element->preferred[axis] >= 0) size[axis] = parts.element->preferred[axis];
  if (size.x < 0 || size.y < 0) {
    glm::vec2 own(0);
    float given = size.x >= 0 ? size.x : width;
    if (parts.layout) {
      own = parts.layout->PreferredSize(given);
    } else if (parts.graphic) {
      own = parts.graphic->PreferredSize();
      // Content wider than the given room is taken to wrap: it gets that width, and the height it
      // then needs.
      if (given >= 0 && own.x > given) own = {given, parts.graphic->PreferredHeight(given)};
    }
    if (size.x < 0) size.x = own.x;
    if (size.y < 0) size.y = own.y;
  }
  // The least size has the last word, even over a preferred one.
  return parts.element ? glm::max(size, parts.element->least) : size;
}

// Refills and returns one list per layout, so a caller must not ask the same layout again while it
// walks the list. Nested layouts have lists of their own.
std::vector<RectTransform*>& LayoutGroup::Children() {
  children_.clear();
  for (auto* child : object->Children()) {
    if (!child->ActiveSelf() || child->Dying()) continue;
    auto* rect = RectTransform::Of(child);
    if (!rect) continue;
    auto* element = rect->GetParts().element;
    if (!element || !element->ignoreLayout) children_.push_back(rect);
  }
  return children_;
}

void LayoutGroup::PlaceChild(RectTransform* child, glm::vec2 at, glm::vec2 childSize) {
  child->WantedSize();  // notes what others set since, before it is written over
  child->anchorMin = child->anchorMax = {0, 1};
  // Turns a corner measured downwards into a pivot position measured upwards: at {10, 20}, with
  // size {100, 40} and the pivot in the middle, it is {60, -40}.
  child->anchoredPosition = {at.x + child->pivot.x * childSize.x,
                             -at.y - (1 - child->pivot.y) * childSize.y};
  child->SetLaidSize(childSize);
}

// Adds sizes along the main axis and takes the largest across it. Only a column passes its inner
// width on; in a row each child is asked with free width.
glm::vec2 StackLayout::PreferredSize(float width) {
  glm::vec2 total(0);
  int main = vertical ? 1 : 0;
  float inner = width < 0 ? -1 : width - padding.x - padding.z;
  auto& children = Children();
  for (auto* child : children) {
    glm::vec2 size = PreferredSizeOf(child, vertical ? inner : -1);
    total[main] += size[main];
    total[1 - main] = std::max(total[1 - main], size[1 - main]);
  }
  if (!children.empty()) total[main] += spacing * float(children.size() - 1);
  return total + glm::vec2(padding.x + padding.z, padding.y + padding.w);
}

void StackLayout::Arrange(glm::vec2 size) {
  int main = vertical ? 1 : 0, cross = 1 - main;
  glm::vec2 inner = size - glm::vec2(padding.x + padding.z, padding.y + padding.w);
  auto& children = Children();
  if (children.empty()) return;
  // Turns round the list, not the objects; the next call of Children fills it in their order
  // again.
  if (reverse) std::reverse(children.begin(), children.end());

  // Texts give way when a row is too short.
  auto givesWay = [&](RectTransform* child) {
    return !vertical && child->WantedSize().x < 0 && dynamic_cast<Text*>(child->GetParts().graphic);
  };
  float used = spacing * float(children.size() - 1), flex = 0, soft = 0;
  for (auto* child : children) {
    float size = PreferredSizeOf(child, vertical ? inner.x : -1)[main];
    used += size;
    if (givesWay(child)) soft += size;
    if (auto* element = child->GetParts().element) flex += element->flex;
  }
  float room = inner[main] - used, shrink = 1;
  if (room < 0 && flex == 0 && soft > 0) {
    // With 60 missing and texts 200 wide together, each text shrinks to 0.7 and room becomes 0.
    // With only 40 of text, they shrink to nothing and 20 still stick out.
    shrink = std::max(0.0f, 1 + room / soft);
    room = std::min(0.0f, room + soft);
  }
  // Room of 90 with flex 1 and 2 gives a share of 30, so 30 and 60 are added. A negative room
  // takes away in the same proportion, down to a size of 0.
  float share = flex > 0 ? room / flex : 0;
  glm::vec2 part = AlignPart(align);
  part.y = 1 - part.y;  // from above
  // Flexible children use up the room, so alignment shifts the start only without them.
  float at = (vertical ? padding.y : padding.x) + (flex > 0 ? 0 : room * part[main]);
  for (auto* child : children) {
    auto* element = child->GetParts().element;
    glm::vec2 childSize = PreferredSizeOf(child, vertical ? inner.x : -1);
    if (element) childSize[main] = std::max(0.0f, childSize[main] + element->flex * share);
    if (shrink < 1 && givesWay(child)) childSize.x *= shrink;
    // A text that got less room than it likes becomes higher.
    if (!vertical) childSize.y = PreferredSizeOf(child, childSize.x).y;
    if (stretch) childSize[cross] = inner[cross];
    glm::vec2 place;
    place[main] = at;
    place[cross] =
        (vertical ? padding.x : padding.y) + (inner[cross] - childSize[cross]) * part[cross];
    PlaceChild(child, place, childSize);
    at += childSize[main] + spacing;
  }
}

namespace {

int ColumnsFor(const GridLayout& grid, float width) {
  if (grid.columns > 0) return grid.columns;
  // Stands for no bound; the callers cut it to the number of children, which gives a single line.
  if (width < 0) return 1 << 20;
  // The last cell needs no spacing behind it, so one is added to the width: 320 with cells of 100
  // and spacing 10 gives 330 / 110 = 3 columns. The small extra keeps rounding from losing the
  // last one.
  float inner = width - grid.padding.x - grid.padding.z + grid.spacing.x + 0.01f;
  return std::max(1, int(inner / (grid.cellSize.x + grid.spacing.x)));
}

}  // namespace

glm::vec2 GridLayout::PreferredSize(float width) {
  int count = int(Children().size());
  // At least 1 even without children, as the next line divides by it; an empty grid still asks for
  // one cell's width.
  int across = std::min(ColumnsFor(*this, width), std::max(count, 1));
  // Rounds up: 7 cells, 3 across, need 3 lines.
  int lines = (count + across - 1) / across;
  glm::vec2 cells(across, lines);
  return cells * cellSize + glm::max(cells - 1.0f, 0.0f) * spacing +
         glm::vec2(padding.x + padding.z, padding.y + padding.w);
}

void GridLayout::Arrange(glm::vec2 size) {
  auto& children = Children();
  int count = int(children.size());
  int across = std::min(ColumnsFor(*this, size.x), std::max(count, 1));
  glm::vec2 part = AlignPart(align);
  glm::vec2 inner = size - glm::vec2(padding.x + padding.z, padding.y + padding.w);
  int lines = (count + across - 1) / across;
  glm::vec2 used = glm::vec2(across, lines) * (cellSize + spacing) - spacing;
  // The block of cells is aligned as a whole, so a last line that isn't full begins at the same
  // left edge as the others.
  glm::vec2 start = glm::vec2(padding) + (inner - used) * glm::vec2(part.x, 1 - part.y);
  for (int i = 0; i < count; ++i)
    PlaceChild(children[size_t(i)],
               start + glm::vec2(i % across, i / across) * (cellSize + spacing), cellSize);
}

}  // namespace engine
