#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
class Toggle;
}  // namespace engine
struct EquipmentData;

// Sells all spare equipment of the plain grades at once. Legend pieces that the hero has outgrown
// go into the collection book.
class EquipSellPop : public UEPopup {
 public:
  static EquipSellPop* ShowPop();  // the open one, if there is
  void OnToggleGrade(int grade, bool isOn);
  void SellItem();
  void OnClickRegister();

  std::vector<Ref<Toggle>> gradeToggles;  // grades 1 to 3
  Ref<Text> coinText, countText, legendText;
  Ref<GameObject> legendObj;

 private:
  void UpdateData();

  std::vector<std::shared_ptr<EquipmentData>> equipmentDatas;
  int64_t coin = 0;
  static inline Ref<EquipSellPop> instance;
};
