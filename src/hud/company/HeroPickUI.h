#pragma once

#include <vector>

#include "engine/engine.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
struct HeroesMetaData;

// The legendary companion whose chance is raised when companions are drawn for keys; or none.
class HeroPickUI : public Component {
 public:
  static inline int SelectedHero = -1;  // -1: none

  void OnEnable() override;
  void UpateUI();
  void OnClickIcon();  // the next one

  Ref<Image> iconImage, frameImage;
  Ref<Text> heroName;
  Ref<GameObject> randomIcon;

 private:
  std::vector<const HeroesMetaData*> heroList;
  int index = -1;
};
