/*
 * Draws one rune cell, for a list or for a place: the owner hands over a rune, then sets price and
 * selection, and a click gives the rune back through onSelect.
 */
#include "tabs/RuneItem.h"

#include "data/ImageManager.h"
#include "data/records/RuneData.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

// Null stands for an empty place: onObj goes off and the method ends there, leaving the texts and
// pictures as they were.
void RuneItem::SetData(const std::shared_ptr<RuneData>& rune) {
  data = rune;
  SetShown(onObj, rune != nullptr);
  if (!rune) return;
  const RuneMetaData& row = *rune->metaData;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetRuneIcon(rune->id);
    if (subImage)
      subImage->sprite = row.iconType == IconType::SKILL ? images->GetSkillIcon(row.value)
                                                         : images->GetRuneSmallIcon(row.value);
  }
  const bool isLocked = rune->lv == 0;
  if (lvText) lvText->text = isLocked ? "" : "Lv." + std::to_string(rune->lv);
  SetShown(lockedObj, isLocked);
  if (lockedText) lockedText->text = "Lv." + std::to_string(row.unlock_lv);
  SetShown(usingObj, DataManager::Instance()->IsUsingRune(rune->id));
  if (!expGage) return;
  expGage->object->SetActive(!isLocked);
  const int need = rune->NeedExp();
  // The order guards the division: at the top level the gauge is full, a need of 0 gives 0, and 30
  // of 120 gives 0.25.
  expGage->value = rune->lv >= NumberConst::MAX_RUNE_LV ? 1
                   : need > 0 ? static_cast<float>(rune->exp) / static_cast<float>(need)
                              : 0;
}

void RuneItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

void RuneItem::SetPrice(int jewels) {
  SetShown(priceObj, jewels > 0);
  if (priceText) priceText->text = std::to_string(jewels);
}

// data is null when an empty place is clicked, so onSelect has to bear that.
void RuneItem::OnClickItem() {
  if (!onSelect) return;
  PlayClick();
  onSelect(data);
}

UI_CLASS(RuneItem, UEListComponent) {
  BIND_FIELDS(onObj, usingObj, selectedObj, lockedObj, priceObj, iconImage, subImage, lvText,
              lockedText, priceText, expGage)
  BIND_HANDLERS(OnClickItem)
}
