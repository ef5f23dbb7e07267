#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "tabs/TabContent.h"

namespace engine {
class Dropdown;
class Image;
class Text;
class Toggle;
}  // namespace engine
class EquipmentItem;
class UETabButton;
struct NpcData;

// The camp's helpers: the smith feeds equipment, the guide plays dungeons, a ticket each time.
class CampTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void ShowHide(bool isOn) override;
  void OnClickTab(int tab);  // an NpcType
  void OnClickOnOff(bool isOn);
  void OnClickBuyJewel();
  void OnGrade(int grade, bool isOn);
  void OnLevel(int dungeon, int level);  // 0: not this one

  std::vector<Ref<UETabButton>> tabBtns;
  Ref<Image> npcImage;
  Ref<Text> npcNameText, npcText, ticketText, jewelValueText, jewelPriceText, lockedText;
  Ref<Toggle> activateBtn;
  Ref<GameObject> lockedObj, workObj, equipObj, dungeonObj;
  std::vector<Ref<Toggle>> gradeToggles;  // 1, 2, 3, essences
  std::vector<Ref<EquipmentItem>> slots;  // by InvenSlotType
  std::vector<Ref<Dropdown>> levels;      // by DungeonType

 private:
  void UpdateData();
  void GiveFirstTickets();
  void Talk();

  NpcType curTab = NpcType::EQUIPMENT;
  std::shared_ptr<NpcData> data;
};
