/*
 * Declares the skill tab, whose public handlers are pressed from the template while the private
 * part keeps the selection and redraws from it.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class SkillItem;
class SkillLevelUp;
class UEListContainer;
class UETabButton;
struct SkillData;

// The hero's skills: which four are used, in five presets, and their levels.
class SkillTabContent : public TabContent {
 public:
  void Init() override;
  void Refresh() override;
  void OnShow() override;
  void SetSelectedItem(const std::shared_ptr<SkillData>& skill);
  void OnClickEquip();  // into the place that is pressed next
  void OnClickUnEquip();
  void OnClickUpgrade();
  void OnClickSlot(int preset);  // from 1

  Ref<SkillItem> selectedItem;
  Ref<Text> manaText, nameText, descText, typeText, coolText, skillBookText, requiredText,
      requiredDimmedText;
  Ref<GameObject> equipBtn, unEquipBtn, skillBtn, unSkillBtn, chooseObj, upgradeArrowGuideObj;
  std::vector<Ref<UETabButton>> slotBtns;
  // One cell for each place, in the order of the place numbers from 0.
  std::vector<Ref<SkillItem>> slotSelectItems;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<SkillLevelUp> skillLevelUp;

 private:
  void OnSelectPlace(int place);
  void Equip(int place);
  void UpdateData();

  // Shared with the skill list, so a change of level shows here at once. Null while there are no
  // skills.
  std::shared_ptr<SkillData> selectedData;
  // True between the press on equip and the choice of a place.
  bool isChoosingPlace = false;
};
