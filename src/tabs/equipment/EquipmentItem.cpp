/*
 * Fills a cell with one piece of equipment and passes clicks on. SetData must come first, as it
 * clears the count and the new mark, which SetCount and ShowWhetherNew can then put back. It
 * doesn't touch the selection mark, so a list that reuses cells has to set that itself.
 */
#include "tabs/equipment/EquipmentItem.h"

#include "data/ImageManager.h"
#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

void EquipmentItem::SetData(const std::shared_ptr<EquipmentData>& item) {
  data = item;
  SetShown(onObj, item != nullptr);
  SetShown(newObj, false);
  SetCount(0);
  // Without an item, the icons, texts and other marks below keep what they had.
  if (!item) return;
  const bool isEssence = item->extractGrade != ExtractGrade::None;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetEquipmentIcon(item->metaData->asset_id);
    bgImage->sprite = images->GetGradeBackground(item->metaData->grade);
  }
  lvText->text = isEssence ? "" : LanguageManager::GetLevelText(item->lv);
  if (enhancementText) enhancementText->text = item->e ? "+" + std::to_string(item->e) : "";
  SetShown(usingObj, !isEssence && DataManager::Instance()->IsEquipped(item->eId));
  SetShown(lockedObj, item->l);
}

void EquipmentItem::SetCount(int count) {
  if (countText) countText->text = count > 0 ? "x" + std::to_string(count) : "";
}
void EquipmentItem::ShowWhetherNew() { SetShown(newObj, data && data->isNew); }
void EquipmentItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

void EquipmentItem::OnClickItem() {
  // Without a callback a click does nothing, not even a sound. The callback gets null from an
  // empty place.
  if (!onSelect) return;
  PlayClick();
  onSelect(data);
}

UI_CLASS(EquipmentItem, UEListComponent) {
  BIND_FIELDS(onObj, newObj, usingObj, selectedObj, lockedObj, bgImage, iconImage, emptyImage,
              lvText, enhancementText, countText)
  BIND_HANDLERS(OnClickItem)
}
