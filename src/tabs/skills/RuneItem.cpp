/*
 * Draws one rune into a cell whose template may lack most parts, and passes presses on to the
 * callback that its owner set. SetData fills what follows from the rune and the player's state;
 * selection, arrow and price are set apart by the owner. Owners that want other texts or buttons
 * must change them after SetData, which overwrites them.
 */
#include "tabs/skills/RuneItem.h"

#include "data/ImageManager.h"
#include "data/records/RuneData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/ColorUtil.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "rules/store/DataManager.h"

void RuneItem::SetData(const std::shared_ptr<RuneData>& rune) {
  data = rune;
  SetShown(onObj, rune != nullptr);
  // A null rune only hides onObj; the other parts keep what they last showed.
  if (!rune) return;
  const RuneMetaData& row = *rune->metaData;
  if (const auto* images = ImageManager::Instance()) {
    iconImage->sprite = images->GetRuneIcon(rune->id);
    // By iconType, row.value is the key of a skill icon or of a small rune icon.
    if (subImage)
      subImage->sprite = row.iconType == IconType::SKILL ? images->GetSkillIcon(row.value)
                                                         : images->GetRuneSmallIcon(row.value);
  }
  if (frameImage)
    frameImage->color =
        hasGradeFrame ? ColorUtil::GetGradeColor(row.grade) : ColorUtil::GetTypeColor(row.type);
  const bool isLocked = rune->lv == 0, isMax = rune->lv >= NumberConst::MAX_RUNE_LV;
  const bool isUsed = ::Data().IsUsingRune(rune->id);
  std::string level = isLocked ? "" : LanguageManager::GetLevelText(rune->lv);
  // A template with nameText must have descText too, since only the first is checked.
  if (nameText) {  // only where all of it is told
    if (isMax) level += " (" + LanguageManager::GetText(LanguageID::COMMON_MAX_LEVEL) + ")";
    LanguageManager::SetText(nameText.get(), row.GetName());
    LanguageManager::SetText(descText.get(), rune->GetRuneDesc());
  }
  if (lvText) LanguageManager::SetText(lvText.get(), level);
  const bool isAcquirable = ::Data().user->level >= row.unlock_lv;
  SetShown(lockedObj, isLocked);
  SetShown(lockedIcon, !isAcquirable);
  if (lockedText)
    LanguageManager::SetText(lockedText.get(),
                             isAcquirable ? LanguageManager::GetText(LanguageID::COMMON_ACQUIRABLE)
                                          : LanguageManager::GetLevelText(row.unlock_lv));
  SetShown(usingObj, isUsed);
  SetShown(equipBtnObj, !isLocked && !isUsed);
  if (expText) expText->text = std::to_string(rune->exp) + "/" + std::to_string(rune->NeedExp());
  if (!expGage) return;
  expGage->object->SetActive(!isLocked);
  const int need = rune->NeedExp();
  // At the highest level the gauge is full whatever exp says. Below it, 3 of 12 gives 0.25, and a
  // need of 0 gives 0 instead of a division by zero.
  expGage->value = isMax      ? 1
                   : need > 0 ? static_cast<float>(rune->exp) / static_cast<float>(need)
                              : 0;
}

void RuneItem::SetSelected(bool isSelected) { SetShown(selectedObj, isSelected); }

void RuneItem::ShowArrow(bool isOn) { SetShown(arrow, isOn); }

void RuneItem::SetPrice(int jewels) {
  SetShown(priceObj, jewels > 0);
  if (priceText) priceText->text = StringUtil::Grouped(jewels);
}

void RuneItem::OnClickItem() {
  if (!onSelect) return;
  PlayClick();
  // data is null for an empty place, so the callback of a cell that can be empty must allow for
  // it.
  onSelect(data);
}

UI_CLASS(RuneItem, UEListComponent) {
  BIND_FIELDS(hasGradeFrame, onObj, usingObj, selectedObj, lockedObj, lockedIcon, priceObj,
              equipBtnObj, arrow, iconImage, subImage, frameImage, nameText, descText, lvText,
              expText, lockedText, priceText, expGage)
  BIND_HANDLERS(OnClickItem)
}
