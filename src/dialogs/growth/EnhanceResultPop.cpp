/*
 * Shows the enhanced item with either the success or the failure object, so exactly one of the two
 * is active, whatever state the prefab had them in.
 */
#include "dialogs/growth/EnhanceResultPop.h"

#include "engine/ui/template/UiClass.h"
#include "tabs/equipment/EquipmentItem.h"

EnhanceResultPop* EnhanceResultPop::ShowPop(const std::shared_ptr<EquipmentData>& data,
                                            bool isSuccess) {
  auto* pop = GetInstantiateComponent<EnhanceResultPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->item->SetData(data);
  pop->successObj->SetActive(isSuccess);
  pop->failureObj->SetActive(!isSuccess);
  return pop;
}

UI_CLASS(EnhanceResultPop, UEPopup) { BIND_FIELDS(item, successObj, failureObj) }
