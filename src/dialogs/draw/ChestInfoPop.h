#pragma once

#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// One thing that the mimic may give.
class ChestInfoPopItem : public Component {
 public:
  Ref<Image> bgImage, iconImage;
  Ref<Text> nameText, chanceText;
};

// What the mimic gives at each of its levels, and how often.
class ChestInfoPop : public UEPopup {
 public:
  static ChestInfoPop* ShowPop(int curLv);
  static ChestInfoPop* ShowCompanions();  // they don't depend on its level
  void OnClickLeft() { Turn(-1); }
  void OnClickRight() { Turn(1); }

  Ref<Text> levelText, countText;
  Ref<GameObject> leftBtn, rightBtn, currentLvObj, listParent, countObj;
  Prefab itemPrefab;

 private:
  void Turn(int by);
  void UpdateData();
  void ListCompanions();
  void AddLine(int grade, const std::string& icon, const std::string& name, float chance);

  int myMimicLv = 0, curLv = 0;  // -1: of companions
};
