#pragma once

#include <functional>
#include <memory>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
struct HeroesData;

// A companion as a cell, wherever one is shown. A template may leave any part out.
class HeroesItem : public UEListComponent {
 public:
  using OnSelect = std::function<void(const std::shared_ptr<HeroesData>&)>;

  void SetData(const std::shared_ptr<HeroesData>& companion);  // null: an empty place
  void SetSelected(bool isSelected);
  void SetLimit(const std::string& stage);  // that opens this place; empty: it is open
  void SetCool(float part);                 // of the time until the skill is ready again
  void SetOnSelect(OnSelect callback) { onSelect = std::move(callback); }
  void OnClickItem();
  const std::shared_ptr<HeroesData>& Data() const { return data; }

  Ref<GameObject> onObj, usingObj, selectedObj, lockedObj, getObj, limitObj, starObj;
  Ref<Image> bgImage, iconImage, atkIconImg, coolImage;
  Ref<Text> gageText, starText, limitText;
  Ref<Slider> expGage;

 private:
  std::shared_ptr<HeroesData> data;
  OnSelect onSelect;
};
