/*
 * Opens the shared level pass dialog for the second package; LevelPassPop does the rest.
 */
#include "dialogs/shop/LevelPackage2Pop.h"

#include "engine/ui/ui.h"

LevelPackage2Pop* LevelPackage2Pop::ShowPop() {
  auto* pop = GetInstantiateComponent<LevelPackage2Pop>();
  if (pop) pop->Open(PurchaseProductID::gm_package_char_level_2);
  return pop;
}

UI_CLASS(LevelPackage2Pop, LevelPassPop) {}
