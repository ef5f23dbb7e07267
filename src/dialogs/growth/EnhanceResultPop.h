#pragma once

#include "foundation/ui/UEPopup.h"

class EquipmentItem;
struct EquipmentData;

// How an enhancement ended. Goes by itself.
class EnhanceResultPop : public UEPopup {
 public:
  static EnhanceResultPop* ShowPop(const std::shared_ptr<EquipmentData>& data, bool isSuccess);

  Ref<EquipmentItem> item;
  Ref<GameObject> successObj, failureObj;
};
