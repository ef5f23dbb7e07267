/*
 * Shows a long grouped list with a small pool of cells. InitListData places the headers, sizes the
 * content and fills the pool, then Reposition hands the pool the indexes in view, there and on
 * each scroll. Indexes run on through the groups, filler cells included, and the two lookups turn
 * them back into a group and a place within it.
 */
#include "foundation/ui/UEListContainerWithHeader.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/ui/ui.h"

namespace {

RectTransform* PlaceCell(GameObject* cell, glm::vec2 size) {
  auto* rect = RectTransform::Of(cell);
  // Anchor and pivot are both the top left corner, so a cell's position goes down the list as y
  // becomes more negative.
  rect->SetAnchors({0, 1}, {0, 1});
  rect->pivot = {0, 1};
  rect->sizeDelta = size;
  return rect;
}

}  // namespace

void UEListContainerWithHeader::Awake() {
  if (!parentScrollRect) parentScrollRect = object->GetInParents<ScrollRect>();
  if (parentScrollRect)
    parentScrollRect->onValueChanged.Add(this, [this](glm::vec2) { Reposition(); });
}

int UEListContainerWithHeader::Count() const {
  return std::accumulate(groupCounts.begin(), groupCounts.end(), 0);
}

int UEListContainerWithHeader::GetGroupIndex(int itemIndex) const {
  int end = 0;
  // With groupCounts {4, 6}, index 3 gives group 0 and index 4 group 1. A group without rows is
  // passed over; an index past the end gives 0.
  for (int group = 0; group < int(groupCounts.size()); ++group)
    if (itemIndex < (end += groupCounts[size_t(group)])) return group;
  return 0;
}

int UEListContainerWithHeader::GetGroupItemIndex(int group, int itemIndex) const {
  return itemIndex -
         std::accumulate(groupCounts.begin(), groupCounts.begin() + std::max(group, 0), 0);
}

void UEListContainerWithHeader::ClearList() {
  // Reposition does nothing once the pool is empty. groupCounts stays as it was, so Count() keeps
  // its old value until the next InitListData.
  items.clear();
  // Walks a copy, because SetParent takes the child out of the list.
  for (auto* child : std::vector(object->Children())) {
    child->SetActive(false);
    child->SetParent(nullptr, false);
    Destroy(child);
  }
}

void UEListContainerWithHeader::InitListData(const std::vector<int>& groups, OnUpdateItem onItem,
                                             OnUpdateGroup onGroup) {
  ClearList();
  onUpdateItem = std::move(onItem);
  glm::vec2 cell = itemPrefab.Size(), header = groupPrefab.Size();
  float view = parentScrollRect->Viewport()->Size().y, top = 0;
  groupCounts.clear();
  groupsPosList.clear();
  for (int rows : groups) {
    // Rounds up to whole lines: 3 rows at 2 a line make 2 lines, so the group counts 4 cells.
    // countPerLine must not be 0.
    int lines = (rows + countPerLine - 1) / countPerLine;
    auto* made = groupPrefab.Instantiate(object);
    PlaceCell(made, header)->anchoredPosition = {0, -top};
    onGroup(int(groupCounts.size()), made);
    groupCounts.push_back(lines * countPerLine);
    groupsPosList.push_back(top);
    top += header.y + cell.y * float(lines);
  }
  auto* content = RectTransform::Of(object);
  float width = content->Size().x;
  content->SetAnchors({0.5f, 1}, {0.5f, 1});
  content->pivot = {0.5f, 1};
  content->sizeDelta = {width, bottomMargin + std::max(view, top)};
  content->anchoredPosition = {0, 0};
  // One line more than fills the view, as scrolling can cut a line at both ends: a view of 450
  // with cells of 100 gets 5 + 1 lines.
  for (int i = 0; i < countPerLine * (int(std::ceil(view / cell.y)) + 1); ++i) {
    auto* made = itemPrefab.Instantiate(object);
    PlaceCell(made, cell);
    made->SetActive(false);
    items.push_back(made->GetOrAdd<UEListComponent>());
  }
  Reposition();
}

void UEListContainerWithHeader::RefreshAll() {
  for (auto& item : std::vector(items))
    if (item && item->index >= 0)
      onUpdateItem(item->group, GetGroupItemIndex(item->group, item->index), item->object);
}

void UEListContainerWithHeader::Reposition() {
  if (items.empty()) return;
  glm::vec2 cell = itemPrefab.Size();
  float header = groupPrefab.Size().y;
  auto* content = RectTransform::Of(object);
  float room = content->Size().y - parentScrollRect->Viewport()->Size().y;
  float y = std::clamp(content->anchoredPosition.y, 0.0f, std::max(0.0f, room));
  auto passed = std::count_if(groupsPosList.begin(), groupsPosList.end(),
                              [&](float at) { return y > at + header; });
  int firstLine = std::max(0, int((y - header * float(passed)) / cell.y));
  // A copy, so that the loop stays valid if a callback rebuilds the list.
  auto now = items;
  for (int i = 0; i < int(now.size()); ++i) {
    auto* item = now[size_t(i)].get();
    if (!item) continue;
    int index = firstLine * countPerLine + i;
    if (index >= Count()) {
      item->object->SetActive(false);
      continue;
    }
    int group = GetGroupIndex(index);
    item->Rect()->anchoredPosition = {
        cell.x * float(i % countPerLine),
        -(header * float(group + 1) + cell.y * float(firstLine + i / countPerLine))};
    bool wasActive = item->object->ActiveSelf();
    item->object->SetActive(true);
    // New cells start inactive, so their first showing reaches the callback whatever index they
    // hold.
    if (wasActive && item->index == index) continue;
    item->group = group;
    item->index = index;
    onUpdateItem(group, GetGroupItemIndex(group, index), item->object);
  }
}

UI_WIDGET(UEListContainerWithHeader, Component) {
  BIND_FIELDS(parentScrollRect, itemPrefab, groupPrefab, countPerLine, bottomMargin)
}
