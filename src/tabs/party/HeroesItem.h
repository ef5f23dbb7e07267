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
  static constexpr int kMasteryPlace = 5;  // the last one, from a mastery
  using OnSelect = std::function<void(const std::shared_ptr<HeroesData>&)>;

  void SetData(const std::shared_ptr<HeroesData>& companion);  // null: an empty place
  void SetSelected(bool isSelected);
  // Whether that place of the company is open yet, and what opens it. One that is for sale can be
  // opened before.
  void SetPlace(int place, bool isForSale = false);
  static bool IsOpen(int place);
  void SetLocked(const std::string& why);  // shaded, with a padlock
  void HideMarks();                        // where the face matters more
  void SetCool(float part);                // of the time until the skill is ready again
  void SetOnSelect(OnSelect callback) { onSelect = std::move(callback); }
  void OnClickItem();
  void OnClickGetHeroes();
  const std::shared_ptr<HeroesData>& Data() const { return data; }

  Ref<GameObject> onObj, usingObj, selectedObj, lockedObj, getObj, getBtn, limitObj, starObj;
  Ref<Image> bgImage, iconImage, atkIconImg, coolImage, limitIcon;
  Ref<Text> gageText, starText, limitText;
  Ref<Slider> expGage;

 private:
  std::shared_ptr<HeroesData> data;
  OnSelect onSelect;
};
