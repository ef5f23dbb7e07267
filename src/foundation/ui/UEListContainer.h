#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/ui/template/Prefab.h"

namespace engine {
class RectTransform;
class ScrollRect;
}  // namespace engine

// Base of every cell of a list.
class UEListComponent : public Component {
 public:
  int group = -1;
  int index = -1;  // of the row it shows
  RectTransform* Rect() const;
};

// Glides to the first row.
Routine ScrollToTop(Ref<ScrollRect> scroll);

// A cell that only shows a name.
class UESampleListItem : public UEListComponent {
 public:
  const std::string& ItemName() const { return itemName; }
  void SetItemName(const std::string& name);

 private:
  std::string itemName;
};

// Shows any number of rows with as many cells as fit in view and a line more. Stands on the content
// of a scroll view; the owner keeps the rows and fills each cell when it gets another one:
//
//   list->InitListData(cellPrefab, count, 1, 20, scroll, [this](int index, UEListComponent* item) {
//     static_cast<FriendItem*>(item)->SetData(friends[index]);
//   });
class UEListContainer : public Component {
 public:
  using OnUpdateItem = std::function<void(int index, UEListComponent* item)>;

  Ref<ScrollRect> scrollRect;  // the nearest one above when it isn't given
  glm::vec2 spacing{0};        // between the cells

  // countPerLine 0: as many as fit.
  void InitListData(const Prefab& itemPrefab, int count, int countPerLine, float bottomMargin,
                    ScrollRect* scroll, OnUpdateItem onUpdateItem);
  void RefreshAll();           // fills all cells anew
  void RefreshAll(int count);  // with another number of rows, staying where it is
  // The same for lists that are renewed while the player looks: a cell that he presses just then
  // stays, unless there are more or fewer.
  void Update(int count);
  void ClearList();
  void MoveToTop() { StartRoutine(ScrollToTop(scrollRect)); }
  void CenterItem(int line);

  int Count() const { return dataCount; }
  int ItemCount() const { return static_cast<int>(items.size()); }
  int CountPerLine() const { return countPerLine; }
  float BottomMargin() const { return bottomMargin; }
  float ScrollLimitCount() const { return float(ItemCount() - countPerLine); }
  glm::vec2 CellSize() const { return cell; }
  // The cell that shows that row now, or null.
  UEListComponent* ItemOf(int index) const;

  void Awake() override;

 private:
  void Listen(ScrollRect* scroll);
  void Rebuild(bool keepPosition);
  void Reposition();
  bool Vertical() const;
  float Clamped(float offset) const;

  Prefab itemPrefab;
  glm::vec2 cell{0}, builtFor{0};  // builtFor: the view's size
  int dataCount = 0;
  int countPerLine = 1;
  bool fitParent = false;
  float bottomMargin = 0;
  OnUpdateItem onUpdateItem;
  std::vector<Ref<UEListComponent>> items;
};
