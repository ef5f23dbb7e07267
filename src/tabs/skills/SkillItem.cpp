/*
 * Draws one skill into a cell and answers presses on it. SetData fills the parts that the template
 * has; a press goes to onSelect if one was set and otherwise opens the tooltip.
 */
#include "tabs/skills/SkillItem.h"

#include "data/ImageManager.h"
#include "data/records/SkillData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/TooltipPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

void SkillItem::SetData(const std::shared_ptr<SkillData>& skill) {
  data = skill;
  SetShown(onObj, skill != nullptr);
  // With null only onObj is hidden, and data stays null, which OnClickInfo checks.
  if (!skill) return;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = skill->isCollectionSkill ? images->GetCollectionSkillIcon(skill->id)
                                                 : images->GetSkillIcon(skill->id);
    if (skillPropertyImage) skillPropertyImage->sprite = images->GetSkillPropertyIcon(skill->id);
  }
  const bool isLocked = skill->lv == 0;
  if (lvText) lvText->text = isLocked ? "" : LanguageManager::GetLevelText(skill->lv);
  SetShown(lockedObj, isLocked);
  if (lockLvText) lockLvText->text = LanguageManager::GetLevelText(skill->metaData->unlock_lv);
  SetShown(usingObj, DataManager::Instance()->IsUsingSkill(skill->id));
  const int need = skill->NeedExp();
  const bool isMax = skill->lv >= NumberConst::MAX_SKILL_LV;
  if (expText)
    expText->text = isMax ? LanguageManager::GetText(LanguageID::COMMON_MAX)
                          : std::to_string(skill->exp) + "/" + std::to_string(need);
  // Whatever is added below this line is skipped in templates without a gauge.
  if (!expGage) return;
  expGage->object->SetActive(!isLocked);
  // Exp 5 of 20 gives 0.25; the highest level gives a full gauge, and a need of 0 gives an empty
  // one instead of a division by zero.
  expGage->value = isMax      ? 1
                   : need > 0 ? static_cast<float>(skill->exp) / static_cast<float>(need)
                              : 0;
}

void SkillItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

void SkillItem::OnClickInfo() {
  if (data) TooltipPop::ShowPopup(data->GetName(), data->GetSkillDesc(), object->Position());
}

void SkillItem::OnClickItem() {
  // This way skips PlayClick, and an empty cell shows nothing.
  if (!onSelect) return OnClickInfo();
  PlayClick();
  onSelect(data);
}

UI_CLASS(SkillItem, UEListComponent) {
  BIND_FIELDS(onObj, usingObj, selectedObj, lockedObj, iconImage, skillPropertyImage, lvText,
              lockLvText, expText, expGage)
  BIND_HANDLERS(OnClickItem, OnClickInfo)
}
