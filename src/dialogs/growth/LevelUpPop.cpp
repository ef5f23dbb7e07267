/*
 * Tells a level gain with its rewards and at most one newly opened skill, and queues a level offer
 * once it has closed. A gain that arrives while the last window still shows takes over that
 * window's starting level and totals, then replaces it. It only displays amounts passed in and
 * pays nothing itself.
 */
#include "dialogs/growth/LevelUpPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/SkillData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"

LevelUpPop* LevelUpPop::ShowPop(int beforeLv, int afterLv, int bonusJewel, int skillBook, int mP) {
  auto* pop = GetInstantiateComponent<LevelUpPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  // The old window must be read before instance is overwritten. If 4 to 5 with 10 jewels is
  // showing and 5 to 6 brings 20, the new one tells 4 to 6 with 30.
  if (instance && instance->showing) {
    beforeLv = instance->beforeLv;
    bonusJewel += instance->jewels;
    skillBook += instance->books;
    mP += instance->masteryPoints;
    instance->Hide(0);
  }
  instance = pop;
  pop->object->MakeFirst();  // below what asks for an answer
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->beforeLv = beforeLv;
  pop->afterLv = afterLv;
  pop->jewels = bonusJewel;
  pop->books = skillBook;
  pop->masteryPoints = mP;
  pop->beforeLvText->text = LanguageManager::GetLevelText(beforeLv);
  pop->afterLvText->text = LanguageManager::GetLevelText(afterLv);
  pop->levelText->text = std::to_string(afterLv);
  pop->masteryText->text = "x" + std::to_string(mP);
  pop->jewelText->text = "x" + StringUtil::Grouped(bonusJewel);
  pop->skillBookCountText->text = "x" + std::to_string(skillBook);

  const auto& skills = Data().skills;
  // The lower bound is excluded, the upper included: from 4 to 6, skills unlocking at 5 or 6
  // match. The first match in list order is shown.
  const auto opened = std::find_if(skills.begin(), skills.end(), [&](const auto& skill) {
    return skill->metaData && skill->metaData->unlock_lv > beforeLv &&
           skill->metaData->unlock_lv <= afterLv;
  });
  pop->skillRewardObj->SetActive(opened != skills.end());
  if (opened == skills.end()) {
    pop->popBody->sizeDelta.y -= 40;
  } else {
    if (const auto* images = ImageManager::Instance())
      pop->iconImage->sprite = images->GetSkillIcon((*opened)->id);
    LanguageManager::SetText(pop->skillNameText.get(), (*opened)->GetName());
  }
  return pop;
}

void LevelUpPop::OnCompleteHide() {
  const auto& levels = NumberConst::LEVEL_PACK_1_REWARDS;
  // Looks at the final level alone. The result is kept in a local, so nothing after the base call
  // touches this object.
  const bool offers = afterLv == NumberConst::LEVEL_PACK_1_LEVEL ||
                      (std::find(levels.begin(), levels.end(), afterLv) != levels.end() &&
                       Data().HasPurchaseRecord(PurchaseProductID::gm_package_char_level_1));
  UEPopup::OnCompleteHide();
  if (offers) QueueOffer(QueuedOffer::Level);
}

UI_CLASS(LevelUpPop, UEPopup) {
  BIND_FIELDS(levelText, jewelText, masteryText, skillBookCountText, beforeLvText, afterLvText,
              skillNameText, skillRewardObj, iconImage)
}
