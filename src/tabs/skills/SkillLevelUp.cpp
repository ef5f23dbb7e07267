/*
 * Sets a skill beside its next level and trades skill books for the experience that raises it.
 * Init picks the pictures and hands over to Refresh, which keeps the record and fills in texts,
 * price and buttons. OnClickUpgrade works on that kept record, so one of the two has to run before
 * it. The static checks hold the rule of what may be levelled, and the skill tab asks them as
 * well.
 */
#include "tabs/skills/SkillLevelUp.h"

#include "data/ImageManager.h"
#include "data/records/SkillData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

// Below CAP_SKILL_LV the user's level does not matter. From there on it has to reach ten times the
// skill's level: if 12 lies in that range, a skill at 12 is held back at user level 119 and let
// through at 120.
bool SkillLevelUp::IsCapped(const SkillData& skill) {
  return skill.lv >= NumberConst::CAP_SKILL_LV && Data().user->level < skill.lv * 10;
}

// Level 0 is a skill that is not open yet, so it fails here however many books there are.
bool SkillLevelUp::CanLevelUp(const SkillData& skill) {
  return skill.lv > 0 && skill.lv < NumberConst::MAX_SKILL_LV &&
         Data().SkillBook() >= skill.NeedExp() && !IsCapped(skill);
}

void SkillLevelUp::Init(const std::shared_ptr<SkillData>& skill) {
  ShowHide(true);
  if (const auto* images = ImageManager::Instance()) {
    curImage->sprite = nextImage->sprite = skill->isCollectionSkill
                                               ? images->GetCollectionSkillIcon(skill->id)
                                               : images->GetSkillIcon(skill->id);
    curIconImage->sprite = nextIconImage->sprite = images->GetSkillPropertyIcon(skill->id);
  }
  Refresh(skill);
}

void SkillLevelUp::Refresh(const std::shared_ptr<SkillData>& skill) {
  skillData = skill;
  curLvText->text = LanguageManager::GetLevelText(skill->lv);
  LanguageManager::SetText(curDescText.get(), skill->GetSkillDesc());
  requiredSB->text = StringUtil::Grouped(skill->NeedExp());
  ownSB->text = StringUtil::Grouped(Data().SkillBook());
  if (skill->lv < NumberConst::MAX_SKILL_LV) {
    // The preview raises a record of its own, so the player's skill keeps its level while the next
    // texts are made.
    SkillData next(skill);
    next.isCollectionSkill = skill->isCollectionSkill;
    ++next.lv;
    nextLvText->text = LanguageManager::GetLevelText(next.lv);
    LanguageManager::SetText(nextDescText.get(), next.GetSkillDesc());
  } else {
    nextLvText->text = LanguageManager::GetText(LanguageID::COMMON_MAX);
    LanguageManager::SetText(nextDescText.get(), LanguageID::MSG_MAX_LEVEL);
  }
  const bool can = CanLevelUp(*skill);
  lvUpBtn->SetActive(can);
  lvUpDimmedBtn->SetActive(!can);
  const auto* missions = MissionManager::Instance();
  lvUpGuideObj->SetActive(missions && missions->CurGuideMission == GuideMissionType::UPGRADE_SKILL);
}

void SkillLevelUp::OnClickUpgrade() {
  const SkillData& skill = *skillData;
  if (skill.lv >= NumberConst::MAX_SKILL_LV)
    return ToastPop::ShowPop(LanguageID::MSG_SKILL_LEVEL_MAX);
  if (IsCapped(skill))
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_SKILL_LEVEL_CAP), skill.lv * 10));
  // Read once, before the exp is added, so that the books taken and the exp given are the same
  // amount.
  const int price = skill.NeedExp();
  if (Data().SkillBook() < price) {
    NeedMoreSkillBookPop::ShowPop();
    return;
  }
  Data().UseSkillBook(price, CurrencyLocation::SKILL_LV_UP);
  Data().AddSkillExp(skill.id, price);
  MissionManager::ReportMission(GuideMissionType::UPGRADE_SKILL, 1);
  Data().SaveData(DataType::User | DataType::Quest | DataType::Skill);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  levelUpFx->Play();
  PlaySound(SoundFX::sfx_skill_levelup);
  GameManager::RefreshUI();
  // Drawn again after the exp is in, so level, price and buttons match what the next press will
  // find.
  Refresh(skillData);
}

void SkillLevelUp::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

UI_CLASS(SkillLevelUp, TabContent) {
  BIND_FIELDS(curImage, nextImage, curIconImage, nextIconImage, curLvText, nextLvText, curDescText,
              nextDescText, requiredSB, ownSB, lvUpBtn, lvUpDimmedBtn, lvUpGuideObj, levelUpFx)
  BIND_HANDLERS(OnClickUpgrade)
}
