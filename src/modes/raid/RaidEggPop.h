#pragma once

#include <functional>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine

// A level at which an egg can be hatched.
class RaidLvItem : public UEListComponent {
 public:
  void SetData(RaidType type, int lv, std::function<void(int)> onMake);
  void OnClickMake();

  Ref<Text> lvText, monsterHpText, atkRecomend, lockedText;
  Ref<GameObject> lockedObj, btnObj;

 private:
  std::function<void(int)> onMake;
  int lv = 0;
};

// Hatches an egg: the dragon's level, and whether friends may join.
class RaidEggPop : public UEPopup {
 public:
  static RaidEggPop* ShowPop(RaidType type, std::function<void(bool)> onRefresh);
  static int EggsOf(RaidType type);
  void OnClickVisible();
  void OnClickRaidShop();

  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<Image> eggImage, bgImage;
  Ref<GameObject> visibleBtn, invisibleBtn;

 private:
  void Create(int lv);
  void OnCreated(int lv);

  RaidType type = RaidType::NONE;
  bool isVisible = false;
  bool isCheck = false;  // a request is under way
  std::function<void(bool)> onRefresh;
};
