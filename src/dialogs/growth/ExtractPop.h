#pragma once

#include <memory>

#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
class EquipmentItem;
struct EquipmentData;

// Turns an item's levels into essence. How much of it is drawn anew with each analysis.
class ExtractPop : public UEPopup {
 public:
  static ExtractPop* ShowPop(const std::shared_ptr<EquipmentData>& data);
  static int GetExtractItemCount(const EquipmentData& item);
  void OnClickAnalize();
  void OnClickExtract();

  Ref<EquipmentItem> item;
  Ref<Text> itemName, extractBtnText, extractItemNameText, extractCountText;
  Ref<Image> ExtractItemImg;
  Ref<GameObject> analizeBtn, analizeDimmedBtn, extractBtn, extractDimmedBtn;
  Ref<EffectView> analizeFx, extractFx;

 private:
  void UpdateData();
  void Analize();
  void Extract();
  Routine Dissolve(int count);

  std::shared_ptr<EquipmentData> data;
  bool isExtracting = false;
};
