/*
 * Paints one companion into a cell and passes taps on. SetData fills the cell from the record,
 * while selection, limit and cooldown are set apart from it and stay until their own setters are
 * called again.
 */
#include "tabs/HeroesItem.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/HeroesData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

void HeroesItem::SetData(const std::shared_ptr<HeroesData>& companion) {
  data = companion;
  SetShown(onObj, companion != nullptr);
  // An empty place keeps the old pictures and texts; only onObj is hidden.
  if (!companion) return;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetHeroesIcon(companion->id);
    // The grade is the part of the id above the last four digits: 30012 gives 3.
    if (bgImage) bgImage->sprite = images->GetGradeBackground(companion->id / 10000);
    if (atkIconImg) atkIconImg->sprite = images->GetAtkIcon(companion->metaData->isMelee);
  }
  const int need = companion->GetNeedExp();
  const bool isOwned = companion->enhance > 0;
  if (gageText) gageText->text = std::to_string(companion->exp) + "/" + std::to_string(need);
  // A need of 0 shows a full gauge and avoids the division. Surplus is capped, so 30 of 20 fills
  // it exactly.
  if (expGage) expGage->value = need > 0 ? std::min(1.0f, float(companion->exp) / float(need)) : 1;
  SetShown(usingObj, DataManager::Instance()->IsUsingHeroes(companion->id));
  SetShown(lockedObj, !isOwned);
  SetShown(getObj, companion->exp >= need);
  SetShown(starObj, isOwned);
  if (starText) starText->text = std::to_string(companion->enhance);
}

void HeroesItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

void HeroesItem::SetLimit(const std::string& stage) {
  SetShown(limitObj, !stage.empty());
  if (limitText) LanguageManager::SetText(limitText.get(), stage);
}

void HeroesItem::SetCool(float part) {
  if (coolImage) coolImage->fillAmount = part;
}

void HeroesItem::OnClickItem() {
  if (!onSelect) return;
  PlayClick();
  // For an empty place this passes null, so the callback has to expect it.
  onSelect(data);
}

UI_CLASS(HeroesItem, UEListComponent) {
  BIND_FIELDS(onObj, usingObj, selectedObj, lockedObj, getObj, limitObj, starObj, bgImage,
              iconImage, atkIconImg, coolImage, gageText, starText, limitText, expGage)
  BIND_HANDLERS(OnClickItem)
}
