#pragma once

#include <vector>

#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
}  // namespace engine
class BoneEditPop;
class STweenScale;

// A place of the board. A bone over it makes it light up, or be refused.
class BoneSlotItem : public Component {
 public:
  void Init(bool isPartOfBoard);
  void SetBones(int count);  // that lie over it
  bool IsOn() const { return isOn; }
  bool IsFilled() const { return isOn && bones == 1; }
  bool IsBlocked() const { return bones > 0 && !IsFilled(); }
  glm::vec2 Center() const { return RectTransform::Of(object)->WorldRect().Center(); }

  Ref<GameObject> enableObj, fxObj, failObj;

 private:
  bool isOn = false;
  int bones = 0;
};

// A bone to be dragged and turned.
class BoneMoveItem : public Component, public DragHandler, public PointerHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

  void Move(glm::vec2 way);  // in screen units
  void DoRotate();           // by a quarter
  void GoHome() { RectTransform::Of(object)->anchoredPosition = home; }
  bool Covers(const BoneSlotItem& slot) const;
  bool IsHome() const;

  Ref<GameObject> boneCenterObj;  // over the first of its places
  int length = 1;                 // in places
  Ref<BoneEditPop> parent;
  glm::vec2 home{0};

 private:
  int quarters = 0;
};

// A bone in the list: pressed, it is chosen on the board.
class BoneItem : public UEListComponent {
 public:
  void SetData(BoneEditPop* board, BoneMoveItem* shown);
  void OnClick();

  Ref<Image> bg, icon;
  Ref<Text> text;  // its length

 private:
  Ref<BoneEditPop> parent;
  Ref<BoneMoveItem> bone;
};

// A puzzle: every place of the board is to lie under a bone.
class BoneEditPop : public UEPopup {
 public:
  static BoneEditPop* ShowPop();
  void OnClickLeftBoard() { ShowBoard(boardOrder - 1); }
  void OnClickRightBoard() { ShowBoard(boardOrder + 1); }
  void OnRotateBody();
  void SetSelectedItem(BoneMoveItem* bone);
  const BoneMoveItem* Selected() const { return selectedBoneItem.get(); }
  void Follow();                  // what the bones lie over now
  void Drop(BoneMoveItem& bone);  // onto the places below it, or back where it came from
  void Tick() override;

  const std::vector<Ref<BoneSlotItem>>& Slots() const { return boneSlotList; }

  std::vector<Ref<BoneMoveItem>> boneMoveItemList;
  Ref<GameObject> slotRoot, boneDropPlace, dropFxObj, rotateBtn, CompleteObj;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab slotPrefab, itemPrefab;
  Ref<Text> pageText;
  float rotatePosDiff = 90;  // how far below its bone the button is

 private:
  void ShowBoard(int order);

  std::vector<Ref<BoneSlotItem>> boneSlotList;
  Ref<BoneMoveItem> selectedBoneItem;
  int boardOrder = 0;  // from 1
};
