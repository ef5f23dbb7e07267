/*
 * Rebuild sizes the scroll view's content for all rows but makes cells just for the lines in view
 * and one more. Each scroll event leads to Reposition, which works out the first visible line,
 * moves the cells there and calls onUpdateItem for those that got another row or were hidden.
 * InitListData must come first, as it sets the prefab, the cell size and the callback. RefreshAll
 * refills the cells, while a new row count builds them again.
 */
#include "foundation/ui/UEListContainer.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/ui.h"

RectTransform* UEListComponent::Rect() const { return RectTransform::Of(object); }

void UESampleListItem::SetItemName(const std::string& name) {
  itemName = name;
  if (auto* text = object->GetInChildren<Text>()) text->text = name;
}

void UEListContainer::Awake() {
  Listen(scrollRect ? scrollRect.get() : object->GetInParents<ScrollRect>());
}

void UEListContainer::Listen(ScrollRect* scroll) {
  // Taken off the old scroll view first, or its events would go on moving this list.
  if (scrollRect) scrollRect->onValueChanged.RemoveAll(this);
  scrollRect = scroll;
  if (scroll) scroll->onValueChanged.Add(this, [this](glm::vec2) { Reposition(); });
}

// Needs a scroll view; callers check for it before.
bool UEListContainer::Vertical() const { return !scrollRect->horizontal; }

void UEListContainer::InitListData(const Prefab& prefab, int count, int perLine, float margin,
                                   ScrollRect* scroll, OnUpdateItem callback) {
  if (scroll && scrollRect != scroll) Listen(scroll);
  itemPrefab = prefab;
  // A cell here includes the spacing after it; Rebuild takes that off again for the visible size.
  cell = prefab.Size() + spacing;
  dataCount = count;
  countPerLine = perLine;
  fitParent = perLine == 0;
  bottomMargin = margin;
  onUpdateItem = std::move(callback);
  Rebuild(false);
}

void UEListContainer::RefreshAll() {
  // Runs over a copy, as a callback may rebuild the list.
  for (auto& item : std::vector(items))
    if (item && item->index >= 0 && item->index < dataCount) onUpdateItem(item->index, item.get());
}

void UEListContainer::RefreshAll(int count) {
  dataCount = count;
  Rebuild(true);
}

void UEListContainer::Update(int count) {
  // The number of cells depends on the view's size, so a resized view needs a rebuild even when
  // the count is the same.
  const bool fits = !items.empty() && scrollRect && scrollRect->Viewport()->Size() == builtFor;
  if (count == dataCount && fits)
    RefreshAll();
  else
    RefreshAll(count);
}

void UEListContainer::ClearList() {
  items.clear();
  // Detaching changes the list of children, hence the copy. All children go, including those that
  // the list didn't make.
  for (auto* child : std::vector(object->Children())) {
    child->SetActive(false);
    child->SetParent(nullptr, false);
    Destroy(child);
  }
  auto* content = RectTransform::Of(object);
  if (!content) return;
  content->anchoredPosition = {0, 0};
  if (scrollRect) (Vertical() ? content->sizeDelta.y : content->sizeDelta.x) = 0;
}

void UEListContainer::Rebuild(bool keepPosition) {
  auto* content = RectTransform::Of(object);
  if (!content || !scrollRect || !itemPrefab || cell.x <= 0 || cell.y <= 0) {
    LogError("a list lacks its scroll view or the size of its cells: " + object->Path());
    return;
  }
  // Both are read before ClearList, which resets them.
  glm::vec2 position = content->anchoredPosition;
  const glm::vec2 old = content->Size();
  ClearList();
  const glm::vec2 view = builtFor = scrollRect->Viewport()->Size();
  // A view 500 wide with cells of 160 takes 3. At least 1, because the next line divides by it.
  if (fitParent) countPerLine = std::max(1, int((Vertical() ? view.x / cell.x : view.y / cell.y)));
  // Rounded up: 10 rows at 3 per line make 4 lines.
  int lines = (dataCount + countPerLine - 1) / countPerLine;
  int shownLines;
  glm::vec2 size = old;
  if (Vertical()) {
    if (fitParent) size.x = cell.x * float(countPerLine);
    size.y = bottomMargin + std::max(view.y, cell.y * float(lines));
    content->SetAnchors({0.5f, 1}, {0.5f, 1});
    content->pivot = {0.5f, 1};
    shownLines = int(std::ceil(view.y / cell.y)) + 1;
    // Scrolls only when the rows and the margin don't fit. In a view of 800 with a margin of 20
    // and cells of 100, 7 lines stay still and 8 scroll.
    scrollRect->vertical = view.y - bottomMargin < cell.y * float(lines);
  } else {
    size.x = std::max(view.x, cell.x * float(lines));
    content->SetAnchors({0, 0.5f}, {0, 0.5f});
    content->pivot = {0, 0.5f};
    shownLines = int(std::ceil(view.x / cell.x)) + 1;
  }
  content->sizeDelta = size;
  content->anchoredPosition = keepPosition ? position : glm::vec2(0);
  // The margin can make the content longer than the view even when scrolling is off, so a kept
  // offset would be stuck.
  if (Vertical() && !scrollRect->vertical) content->anchoredPosition = {0, 0};

  for (int i = 0; i < countPerLine * shownLines; ++i) {
    GameObject* made = itemPrefab.Instantiate(object);
    auto* rect = RectTransform::Of(made);
    // Hung from the top left corner, from where Reposition counts.
    rect->SetAnchors({0, 1}, {0, 1});
    rect->pivot = {0, 1};
    rect->sizeDelta = cell - spacing;
    // Hidden at first, so that Reposition takes each one as new and has it filled.
    made->SetActive(false);
    items.push_back(made->GetOrAdd<UEListComponent>());
  }
  Reposition();
}

// An offset that the content can have without leaving its view.
float UEListContainer::Clamped(float offset) const {
  glm::vec2 room = RectTransform::Of(object)->Size() - scrollRect->Viewport()->Size();
  // Content smaller than the view gives 0. An overshoot at either end is cut off too, so
  // Reposition never starts from a negative line.
  return std::clamp(offset, 0.0f, std::max(0.0f, Vertical() ? room.y : room.x));
}

void UEListContainer::Reposition() {
  if (items.empty() || !scrollRect) return;
  bool vertical = Vertical();
  glm::vec2 at = RectTransform::Of(object)->anchoredPosition;
  float length = vertical ? cell.y : cell.x;
  // The content moves left as the player goes on to the right, hence the minus.
  int firstLine = int(Clamped(vertical ? at.y : -at.x) / length);
  // A callback may build the list anew.
  auto now = items;
  for (int i = 0; i < int(now.size()); ++i) {
    auto* item = now[size_t(i)].get();
    if (!item) continue;
    // With 3 per line, cells 100 high and an offset of 250, the first line is 2. Cell 4 then shows
    // row 10, at 300 down in the second column.
    int index = firstLine * countPerLine + i;
    if (index >= dataCount) {
      item->object->SetActive(false);
      continue;
    }
    float along = length * float(firstLine + i / countPerLine);
    int across = i % countPerLine;
    item->Rect()->anchoredPosition = vertical ? glm::vec2(cell.x * float(across), -along)
                                              : glm::vec2(along, -cell.y * float(across));
    bool wasActive = item->object->ActiveSelf();
    item->object->SetActive(true);
    // A visible cell that keeps its row isn't filled again, so small scrolls cost no callbacks.
    if (wasActive && item->index == index) continue;
    // Set before the callback, so that ItemOf already finds the cell from inside it.
    item->index = index;
    onUpdateItem(index, item);
  }
}

Routine ScrollToTop(Ref<ScrollRect> scroll) {
  // 1 is the top. A missing scroll view counts as there, and the loop checks again after each
  // frame in case it has gone.
  float part = scroll ? scroll->VerticalNormalizedPosition() : 1;
  while (part < 1 && scroll) {
    // A fixed step per frame: from the bottom it takes about 20 frames, whatever their length.
    part = std::min(part + 0.05f, 1.0f);
    scroll->SetVerticalNormalizedPosition(part);
    co_await NextFrame();
  }
}

void UEListContainer::CenterItem(int line) {
  if (!scrollRect) return;
  glm::vec2 view = scrollRect->Viewport()->Size();
  float length = Vertical() ? cell.y : cell.x;
  float offset = Clamped(length * (float(line) + 0.5f) - (Vertical() ? view.y : view.x) * 0.5f);
  RectTransform::Of(object)->anchoredPosition =
      Vertical() ? glm::vec2(0, offset) : glm::vec2(-offset, 0);
  Reposition();
}

UEListComponent* UEListContainer::ItemOf(int index) const {
  for (auto& item : items)
    if (item && item->index == index && item->object->ActiveSelf()) return item.get();
  return nullptr;
}

UI_WIDGET(UEListContainer, Component) { BIND_FIELDS(scrollRect, spacing) }
UI_CLASS(UEListComponent, Component) {}
UI_CLASS(UESampleListItem, UEListComponent) {}
