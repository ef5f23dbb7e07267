#pragma once

#include <functional>
#include <memory>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
struct RuneData;

// A rune as a cell, wherever one is shown. A template may leave any part out.
class RuneItem : public UEListComponent {
 public:
  using OnSelect = std::function<void(const std::shared_ptr<RuneData>&)>;

  void SetData(const std::shared_ptr<RuneData>& rune);  // null: an empty place
  void SetSelected(bool isSelected);
  void ShowArrow(bool isOn);  // points at it
  void SetPrice(int jewels);  // of a place that isn't open yet; 0: it is
  void SetOnSelect(OnSelect callback) { onSelect = std::move(callback); }
  void OnClickItem();
  const std::shared_ptr<RuneData>& Data() const { return data; }

  bool hasGradeFrame = false;  // else the frame has its type's colour
  Ref<GameObject> onObj, usingObj, selectedObj, lockedObj, lockedIcon, priceObj, equipBtnObj, arrow;
  Ref<Image> iconImage, subImage, frameImage;
  Ref<Text> nameText, descText, lvText, expText, lockedText, priceText;
  Ref<Slider> expGage;

 private:
  std::shared_ptr<RuneData> data;
  OnSelect onSelect;
};
