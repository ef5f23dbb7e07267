/*
 * Fills a companion cell from its record and reports clicks through a callback. SetData sets the
 * whole face, including marks and shade, so SetPlace, SetLocked and HideMarks have to come after
 * it or their effect is overwritten. Many parts are checked before use, which lets templates leave
 * them out.
 */
#include "tabs/party/HeroesItem.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/HeroesData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/draw/GetHeroPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/Shown.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

// A null companion hides the content and the shade and leaves the rest as it was, out of sight
// under onObj.
void HeroesItem::SetData(const std::shared_ptr<HeroesData>& companion) {
  data = companion;
  SetShown(onObj, companion != nullptr);
  SetShown(limitObj, false);
  if (!companion) return;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetHeroesIcon(companion->id);
    // The grade is the id without its last four digits: 30012 gives 3.
    if (bgImage) bgImage->sprite = images->GetGradeBackground(companion->id / 10000);
    if (atkIconImg) atkIconImg->sprite = images->GetAtkIcon(companion->metaData->isMelee);
  }
  const int need = companion->GetNeedExp();
  const bool isOwned = companion->enhance > 0;
  if (gageText) gageText->text = std::to_string(companion->exp) + "/" + std::to_string(need);
  // A need of zero shows a full bar instead of dividing by zero, and surplus pieces stop at 1.
  if (expGage) expGage->value = need > 0 ? std::min(1.0f, float(companion->exp) / float(need)) : 1;
  SetShown(usingObj, DataManager::Instance()->IsUsingHeroes(companion->id));
  SetShown(lockedObj, !isOwned);
  // Enough pieces mean a possible star for an owned companion, but a first unlock for one with no
  // stars yet, hence two different marks.
  SetShown(getObj, isOwned && companion->exp >= need);
  SetShown(getBtn, !isOwned && companion->exp >= need);
  SetShown(starObj, isOwned);
  if (starText) starText->text = std::to_string(companion->enhance);
}

void HeroesItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

// The global Data() needs its :: here, since the class has a Data() of its own. Ordinary places
// open in order, so one index covers them; the mastery place has its own flag.
bool HeroesItem::IsOpen(int place) {
  return place == kMasteryPlace ? ::Data().heroesMasteryStatus.extSlot > 0
                                : place < ::Data().GetOpenHereosIndex();
}

void HeroesItem::SetPlace(int place, bool isForSale) {
  if (IsOpen(place)) return SetShown(limitObj, false);
  // Only the first closed place can be for sale, never a later one or the mastery place.
  const bool isNext = isForSale && place != kMasteryPlace && place == ::Data().GetOpenHereosIndex();
  SetLocked(place == kMasteryPlace ? LanguageManager::GetText(LanguageID::COMMON_MASTERY)
                                   : ::Data().GetStageText(place * 100, false, false, !isNext));
  // Has to follow SetLocked, which puts the padlock on the same icon.
  if (isNext) limitIcon->sprite = "glyph_skeleton-key";
}

void HeroesItem::SetLocked(const std::string& why) {
  SetShown(limitObj, true);
  limitIcon->sprite = "glyph_padlock";
  LanguageManager::SetText(limitText.get(), why);
}

void HeroesItem::HideMarks() {
  for (auto* mark : {&usingObj, &getObj, &getBtn}) SetShown(*mark, false);
}

void HeroesItem::SetCool(float part) {
  if (coolImage) coolImage->fillAmount = part;
}

void HeroesItem::OnClickItem() {
  if (!onSelect) return;
  PlayClick();
  onSelect(data);
}

void HeroesItem::OnClickGetHeroes() {
  PlayClick();
  if (onSelect) onSelect(data);
  GetHeroPop::RaiseStar(data, {}, false);
  GameManager::RefreshUI();
}

UI_CLASS(HeroesItem, UEListComponent) {
  BIND_FIELDS(onObj, usingObj, selectedObj, lockedObj, getObj, getBtn, limitObj, limitIcon, starObj,
              bgImage, iconImage, atkIconImg, coolImage, gageText, starText, limitText, expGage)
  BIND_HANDLERS(OnClickItem, OnClickGetHeroes)
}
