#pragma once

#include <functional>
#include <memory>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
struct SkillData;

// A skill as a cell, wherever one is shown. A template may leave any part out.
class SkillItem : public UEListComponent {
 public:
  using OnSelect = std::function<void(const std::shared_ptr<SkillData>&)>;

  void SetData(const std::shared_ptr<SkillData>& skill);  // null: an empty place
  void SetSelected(bool isSelected);
  void SetOnSelect(OnSelect callback) { onSelect = std::move(callback); }
  void OnClickItem();  // where nothing is to be selected, it tells what the skill does
  void OnClickInfo();
  const std::shared_ptr<SkillData>& Data() const { return data; }

  Ref<GameObject> onObj, usingObj, selectedObj, lockedObj;
  Ref<Image> iconImage, skillPropertyImage;
  Ref<Text> lvText, lockLvText, expText;
  Ref<Slider> expGage;

 private:
  std::shared_ptr<SkillData> data;
  OnSelect onSelect;
};
