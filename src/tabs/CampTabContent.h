#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "tabs/TabContent.h"

namespace engine {
class Dropdown;
class Text;
class Toggle;
}  // namespace engine
class EquipmentItem;
class NpcUI;
class STweenAlpha;
class UETabButton;
struct NpcData;

// The camp's helpers: the smith feeds equipment, the guide plays dungeons, the sister rebirths, a
// ticket each time.
class CampTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void OnShow() override;
  void Tick() override;
  void OnClickTab(int tab);  // an NpcType
  void OnClickOnOff(bool isOn);
  void OnClickBuyJewel();
  void OnClickMulti(int by);  // how many batches of tickets
  void OnClickToken();
  void OnClickRebirthShop();
  void OnGrade(int grade, bool isOn);
  void OnLevel(int dungeon, int level);       // 0: not this one
  void OnTargetDiffChanged(int difficulty);   // 0: off
  void OnTargetStageChanged(int);             // of world or stage
  void OnRebirthDiffChanged(int difficulty);  // from 0
  // The stage to rebirth at, after another difficulty or another world or stage was chosen. The
  // first two worlds are too early: they are refused. All counted from 1.
  static int TargetStage(int difficulty, int world, int stage);
  static bool IsTooEarly(int difficulty, int world) { return difficulty == 1 && world < 3; }

  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<GameObject>> workingObjs, noTicketObjs;  // on the tabs, by NpcType
  Ref<NpcUI> npcUI;
  Ref<Text> tokenEquipCountText, tokenDungeonCountText, tokenRebirthCountText;
  Ref<STweenAlpha> textBodyTweenAlpha;
  Ref<Text> npcNameText, workText, npcText, ticketText, jewelValueText, jewelPriceText, lockedText;
  Ref<Toggle> activateBtn;
  Ref<GameObject> lockedObj, workObj, equipObj, dungeonObj, rebirthObj;
  std::vector<Ref<Toggle>> gradeToggles;  // 1, 2, 3, essences
  std::vector<Ref<EquipmentItem>> slots;  // by InvenSlotType
  std::vector<Ref<Dropdown>> levels;      // by DungeonType
  Ref<Dropdown> targetDiffDropdown, targetWorldDropdown, targetStageDropdown, rebirthDiffDropdown;

 private:
  void UpdateData();
  void UpdateTickets();
  void GiveFirstTickets();
  void Talk();
  void UpdateRebirth();
  void SaveTarget(int stage);

  NpcType curTab = NpcType::EQUIPMENT;
  std::shared_ptr<NpcData> data;
  int ticketMulti = 1;
  float sinceTalk = 0;
  std::vector<int> lines;  // still to be said
};
