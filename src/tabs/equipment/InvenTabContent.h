#pragma once

#include <array>
#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class GridLayout;
class RectTransform;
class Text;
}  // namespace engine
class EquipmentItem;
class HeroUI;
class InvenEquipmentInfo;
class StatRow;
class UETabButton;
struct EquipmentData;

// The id of what the hero wears at that place, as a field to read and write.
int& WornAt(InvenSlotType slot);
// The item worn there, or null.
std::shared_ptr<EquipmentData> ItemWornAt(InvenSlotType slot);

// The guide, or the journey of who has come back, asks for it.
bool AsksToLevelEquipment();

// The hero's equipment and numbers.
class InvenTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void OnHide() override;
  void UpdateData();
  void ShowEquipments(InvenSlotType slot);  // everything that fits there
  void AutoEquip();                         // the best of each kind
  void UpdateHeroUI();
  void OnClickAuto();
  void OnClickSell();
  void OnClickChangeTab(int index);  // 0: the hero's figure, 1: his numbers
  void OnClickTopTab(int index);     // 0: equipment, 1: skins
  void OnClickSuperCrit();
  void OnClickUltraCrit();
  void OnClickHyperCrit();

  Ref<InvenEquipmentInfo> equipmentInfo;
  Ref<Text> ivenCountText, attrText;
  std::vector<Ref<EquipmentItem>> slots;  // by InvenSlotType
  std::vector<Ref<StatRow>> stats;
  Ref<GridLayout> statGrid;
  Ref<RectTransform> heroStatObj;  // makes room for the list of items
  Ref<GameObject> heroUIObj, superCritBtn, ultraCritBtn, hyperCritBtn, inventoryRoot, skinRoot,
      autoEquipGuideObj, selectWeaponGuideObj;
  Ref<HeroUI> heroUI;
  Ref<UETabButton> heroStatBtn, heroUIBtn, inventoryTab, skinTab;

 private:
  int GetEquipSum() const;
  void UpdateStats();
  void ArrangeFigure(bool isBeside);

  BigInteger attr;
  int priorEquipValueSum = 0;
  float statHeight = 0;          // where the numbers stand without the list
  std::array<int, 6> dressed{};  // what the figure wears
};

// One of the hero's numbers. While another item is looked at: what it would become, too.
class StatRow : public Component {
 public:
  void SetText(const std::string& name, const std::string& value, double change,
               const std::string& changeText);
  Ref<Text> nameText, valueText, changeText;
};
