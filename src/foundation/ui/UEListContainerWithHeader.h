#pragma once

#include "foundation/ui/UEListContainer.h"

// A vertical list in groups, each below a header of its own. Cells are recycled, headers aren't.
// Groups fill whole lines: the callback gets the cells left over too, with an index past the
// group's rows, and hides them.
class UEListContainerWithHeader : public Component {
 public:
  using OnUpdateItem = std::function<void(int group, int index, GameObject* cell)>;
  using OnUpdateGroup = std::function<void(int group, GameObject* header)>;

  Ref<ScrollRect> parentScrollRect;
  Prefab itemPrefab, groupPrefab;
  int countPerLine = 1;
  float bottomMargin = 0;

  void InitListData(const std::vector<int>& groups, OnUpdateItem onItem, OnUpdateGroup onGroup);
  void RefreshAll();
  void ClearList();
  void MoveToTop() { StartRoutine(ScrollToTop(parentScrollRect)); }

  int Count() const;  // with the cells that fill up lines
  int GetGroupIndex(int itemIndex) const;
  int GetGroupItemIndex(int group, int itemIndex) const;

  void Awake() override;

 private:
  void Reposition();

  std::vector<int> groupCounts;
  std::vector<float> groupsPosList;  // of the headers, from the top
  std::vector<Ref<UEListComponent>> items;
  OnUpdateItem onUpdateItem;
};
