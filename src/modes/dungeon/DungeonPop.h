#pragma once

#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class DungeonPop;
class UETabButton;

// A level of a dungeon.
class DungeonLvItem : public UEListComponent {
 public:
  void SetData(DungeonPop* dungeons, DungeonType dungeon, int level);
  void OnClickJoinDungeon();
  void Tick() override;

  Ref<Image> iconImage;
  Ref<Text> lvText, monsterCountText, recommandAttrText, lockedText;
  Ref<GameObject> lockedObj, btnObj, waitBtnObj, guideObj, hardCover, challengeArrowObj;

 private:
  Ref<DungeonPop> parent;
  DungeonType type = DungeonType::NONE;
  int lv = 0;
  bool isOpen = false;
};

// The three dungeons, and how far the player came in each.
class DungeonPop : public UEPopup {
 public:
  static DungeonPop* ShowPop(DungeonType type);  // NONE: the first that may be entered
  void OnClickTab(int type);
  void Join(int lv);
  void Tick() override;

  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<GameObject>> tabObjs;
  std::vector<Ref<Text>> tabTimeTexts;  // until they open again
  Ref<Text> descText, hardDungeonText;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;

 private:
  DungeonType curType = DungeonType::NONE;
};
