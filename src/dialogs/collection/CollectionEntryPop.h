#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
class CollectionSkillUI;
class EquipmentCollectItem;
class EquipmentItem;
struct CollectionData;
struct EquipmentData;

// Registers an owned item in the collection book, and offers to do the same with its twins.
class CollectionEntryPop : public UEPopup {
 public:
  // `onComplete` is told once, when the item is registered.
  static CollectionEntryPop* ShowPop(const std::shared_ptr<EquipmentData>& data,
                                     std::function<void(bool)> onComplete);
  void OnClickCollect();
  void OnClickMove();

  Ref<EquipmentItem> selectedItem;
  std::vector<Ref<EquipmentCollectItem>> items;
  Ref<Text> setTitleText, nameText, descText, warningText, statText;
  Ref<GameObject> dimmedImg, collectionBtn, moveBtn;
  Ref<CollectionSkillUI> skillUI;
  Ref<EffectView> collectFx;

 private:
  void UpdateItem();
  void Register(const std::vector<std::shared_ptr<EquipmentData>>& registered);
  void OfferTwins();

  std::shared_ptr<EquipmentData> data;
  std::function<void(bool)> onComplete;
};

// Asks whether the untouched twins of an item shall follow it.
class CollectionBatchRegPop : public UEPopup {
 public:
  // Answered once, when the dialog has gone.
  static CollectionBatchRegPop* ShowPop(const std::shared_ptr<EquipmentData>& data, int count,
                                        std::function<void(bool)> onComplete);
  void OnClickCollect();
  void OnCompleteHide() override;

  Ref<EquipmentItem> item;
  Ref<Text> nameText, descText, warningText;

 private:
  std::function<void(bool)> onComplete;
  bool result = false;
};

// Tells that a set has come to its next level.
class CollectionCompPop : public UEPopup {
 public:
  static CollectionCompPop* ShowPop(const std::shared_ptr<CollectionData>& data);
  void OnClickMove();

  std::vector<Ref<EquipmentCollectItem>> items;
  Ref<Text> setTitleText, statText;

 private:
  std::shared_ptr<CollectionData> collectionData;
};
