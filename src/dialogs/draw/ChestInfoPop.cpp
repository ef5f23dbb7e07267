/*
 * Lists chances as lines of icon, name and percentage, either for one mimic level or for
 * companions. A single number, curLv, picks the content: -1 stands for companions, and any other
 * value is looked up in the mimic table. The arrows change it through Turn, and UpdateData then
 * builds the list anew.
 */
#include "dialogs/draw/ChestInfoPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/CollectionData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/collection/CollectionParts.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/MimicOdds.h"

ChestInfoPop* ChestInfoPop::ShowPop(int curLv) {
  auto* pop = GetInstantiateComponent<ChestInfoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  // myMimicLv stays at the level passed in while curLv moves with the arrows, so UpdateData can
  // mark the player's own level.
  pop->myMimicLv = pop->curLv = curLv;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->UpdateData();
  return pop;
}

ChestInfoPop* ChestInfoPop::ShowCompanions() { return ShowPop(-1); }

void ChestInfoPop::Turn(int by) {
  PlayClick();
  // The level stops at 0 and at the last row's level, so a further step just draws the same page
  // again.
  curLv = std::clamp(curLv + by, 0, SpecDataManager::Instance()->Mimics().back().lv);
  UpdateData();
}

void ChestInfoPop::AddLine(int grade, const std::string& icon, const std::string& name,
                           float chance) {
  auto* line = itemPrefab.Instantiate<ChestInfoPopItem>(listParent.get());
  line->bgImage->sprite = ImageManager::Instance()->GetGradeBackground(grade);
  line->iconImage->sprite = icon;
  LanguageManager::SetText(line->nameText.get(), name);
  // The chance is a fraction: 0.05 is passed on as 5.
  line->chanceText->text = StringUtil::Percent(chance * 100);
}

void ChestInfoPop::ListCompanions() {
  LanguageManager::SetText(levelText.get(), LanguageID::COMMON_MIMIC_OPEN_HEROES);
  for (auto& part : {currentLvObj, leftBtn, rightBtn, countObj}) part->SetActive(false);
  // This is a relative change, so it may run just once per dialog. It does, because the arrows
  // that could lead back here through Turn are hidden above.
  popBody->sizeDelta.y -= 260;
  for (const auto& [grade, chance] : CompanionOdds())
    AddLine(grade, "reward_HEROES", LanguageManager::GetGradeString(grade), chance);
}

void ChestInfoPop::UpdateData() {
  if (curLv < 0) return ListCompanions();
  const auto& spec = *SpecDataManager::Instance();
  const auto row = std::ranges::find(spec.Mimics(), curLv, &MimicMetaData::lv);
  if (row == spec.Mimics().end()) return;
  LanguageManager::SetText(
      levelText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_MIMIC_LEVEL), curLv));
  countText->text = "x" + std::to_string(row->equip_count);
  currentLvObj->SetActive(curLv == myMimicLv);
  leftBtn->SetActive(curLv > 0);
  rightBtn->SetActive(curLv < spec.Mimics().back().lv);

  // The loop walks a copy of the child list, so that destroying a child can't disturb the
  // iteration.
  for (auto* old : std::vector(listParent->Children())) Destroy(old);
  const MimicOdds odds(*row);
  for (int grade = 1; grade <= 3; ++grade)
    AddLine(grade, "reward_EQUIP", LanguageManager::GetGradeString(grade),
            odds.grades[static_cast<size_t>(grade - 1)]);
  for (const auto& [set, chance] : odds.sets) {
    // A set gets a line only if it has both a record and pieces; its first piece lends the line
    // its grade and icon.
    const auto record = CollectionOf(set);
    const auto pieces = PiecesOfSet(set);
    if (record && !pieces.empty())
      AddLine(pieces[0]->grade, ImageManager::Instance()->GetEquipmentIcon(pieces[0]->asset_id),
              record->metaData->GetName(), chance);
  }
}

UI_CLASS(ChestInfoPopItem, Component) { BIND_FIELDS(bgImage, iconImage, nameText, chanceText) }
UI_CLASS(ChestInfoPop, UEPopup) {
  BIND_FIELDS(levelText, countText, leftBtn, rightBtn, currentLvObj, listParent, countObj,
              itemPrefab)
  BIND_HANDLERS(OnClickLeft, OnClickRight)
}
