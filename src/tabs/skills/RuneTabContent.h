#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class ScrollRect;
}  // namespace engine
class RuneChanger;
class RuneItem;
class UEListContainer;
class UETabButton;
struct RuneData;

// The hero's runes: which five are worn, in five presets. They rise by copies found. One is picked
// first, then the place that it takes.
class RuneTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void OnShow() override;
  void SetSelectedItem(const std::shared_ptr<RuneData>& rune);  // null: none is picked
  void OnClickTab(int type);                                    // a RuneType
  void OnClickSlot(int preset);                                 // from 1
  void OnClickRuneChanger();

  Ref<RuneItem> runeItemInfo;  // one that is worn, told in full
  std::vector<Ref<UETabButton>> slotBtns, typeBtns;
  std::vector<Ref<RuneItem>> slotSelectItems;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<RuneChanger> runeChanger;
  Ref<GameObject> runeChangerBtn, dimmedUniqueRuneBtn;

 private:
  void InitList();
  void UpdateData();
  void OnSelectPlace(int place);
  void Equip(int place);
  void AskToOpen(int place);

  std::vector<std::shared_ptr<RuneData>> runes;  // of the chosen type
  std::shared_ptr<RuneData> selectedData;
  RuneType curType = RuneType::ALL;
};
