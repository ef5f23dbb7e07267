#pragma once

#include <functional>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Dropdown;
}

// Asks which options a run of rerolls is to bring.
class RefineSelectPop : public UEPopup {
 public:
  // Started or not, and the chosen ids.
  using OnClosed = std::function<void(bool started, const std::vector<int>& goals)>;
  static RefineSelectPop* ShowPop(EquipmentType equipmentType, OnClosed closecallback);

  void OnSelectOption(int slot, int selected);
  void OnClickStart();
  void OnClickClose() override;

  std::vector<Ref<Dropdown>> dropDownOptions;

 private:
  OnClosed closecallback;
  std::vector<int> candidateOptions;  // by entry; the first is none
};
