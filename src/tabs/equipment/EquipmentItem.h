#pragma once

#include <functional>
#include <memory>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
struct EquipmentData;

// A piece of equipment as a cell, wherever one is shown. A template may leave any part out.
class EquipmentItem : public UEListComponent {
 public:
  using OnSelect = std::function<void(const std::shared_ptr<EquipmentData>&)>;

  void SetData(const std::shared_ptr<EquipmentData>& item);  // null: an empty place
  void SetCount(int count);                                  // "x3"; 0: none
  void ShowWhetherNew();
  void SetSelected(bool isSelected);
  void SetOnSelect(OnSelect callback) { onSelect = std::move(callback); }
  void OnClickItem();
  const std::shared_ptr<EquipmentData>& Data() const { return data; }

  Ref<GameObject> onObj, newObj, usingObj, selectedObj, lockedObj;
  Ref<Image> bgImage, iconImage, emptyImage;
  Ref<Text> lvText, enhancementText, countText;

 private:
  std::shared_ptr<EquipmentData> data;
  OnSelect onSelect;
};
