/*
 * Draws one slot of the skill bar and answers its press. SetData and Refresh change what depends
 * on the skill, such as icon and mana cost, while UpdateState follows cooldown, mana and the auto
 * mark in each frame. What a press does depends on SkillUI: with its auto switch on it flips this
 * slot's flag, otherwise it casts.
 */
#include "hud/SkillUIItem.h"

#include <algorithm>
#include <cmath>

#include "battle/hero/Hero.h"
#include "data/ImageManager.h"
#include "data/records/SkillData.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "hud/Shown.h"
#include "hud/SkillUI.h"
#include "ingame/InGameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

namespace {

Hero* Player() {
  const auto* game = InGameManager::Instance();
  return game ? game->hero.get() : nullptr;
}

}  // namespace

void SkillUIItem::Start() { SetAuto(Preference::LoadPreference(Pref::AUTO_SKILL, false)); }

void SkillUIItem::SetData(std::shared_ptr<SkillData> skill) {
  data = std::move(skill);
  Refresh();
}

void SkillUIItem::SetAuto(bool isOn) {
  isAuto = isOn;
  UpdateState();
}

void SkillUIItem::Refresh() {
  SetShown(onObj, data != nullptr);
  SetShown(btmObj, data != nullptr);
  SetShown(emptyObj, data == nullptr);
  if (!data) {
    // UpdateState returns early without a skill, so the mark of the previous one has to be taken
    // away here.
    SetShown(disabledObj, false);
  } else {
    const auto* images = ImageManager::Instance();
    if (images) {
      iconImage->sprite = data->isCollectionSkill ? images->GetCollectionSkillIcon(data->id)
                                                  : images->GetSkillIcon(data->id);
      if (skillPropertyImage) skillPropertyImage->sprite = images->GetSkillPropertyIcon(data->id);
    }
    manaText->text = std::to_string(data->metaData->mana);
  }
  UpdateState();
}

void SkillUIItem::UpdateState() {
  SetShown(autoOnFxObj, data && isAuto);
  const Hero* hero = Player();
  if (!data || !hero) return;
  // Marks a skill that has cooled down but costs more mana than there is; while it cools, the
  // gauge tells enough.
  SetShown(disabledObj, data->Cool == 0 && hero->Mana() < data->metaData->mana);
  // The full cooldown is only worked out while one runs.
  const float full = data->Cool > 0 ? GetCoolTime() : 0;
  // With 3 seconds left of 12 the gauge is a quarter full. The full time is worked out afresh, so
  // the rest can exceed it when a buff shortens it; hence the cap.
  gageImage->fillAmount = full > 0 ? std::min(data->Cool / full, 1.0f) : 0;
  // Rounded up, so 2.1 reads as 3 and the number goes only when nothing is left.
  const int seconds = int(std::ceil(data->Cool));
  if (seconds == shownSeconds) return;
  shownSeconds = seconds;
  gageText->text = seconds > 0 ? std::to_string(seconds) : "";
  SetShown(gageTextBg, seconds > 0);
}

float SkillUIItem::GetCoolTime() const {
  const auto* store = DataManager::Instance();
  return data && store ? data->metaData->cool * store->GetCooldownBuffBySkillID(data) : 0;
}

bool SkillUIItem::IsReady() const {
  const Hero* hero = Player();
  return data && hero && hero->IsReady(*data);
}

void SkillUIItem::Tick() { UpdateState(); }

void SkillUIItem::OnClickUse() {
  const auto* game = InGameManager::Instance();
  auto* bar = SkillUI::Instance();
  Hero* hero = Player();
  // A hero is only found through the game, so once hero is tested, game can be used without a test
  // of its own.
  if (!data || !hero || !bar || game->mode.isDuel || !game->CanUseSkillBtn()) return;
  if (bar->IsAuto()) return SetAuto(!isAuto);
  // CastSkill stands last because it acts: it is tried only when the hero is free, and sound and
  // mission report follow only if it succeeds.
  if (hero->IsPlayingSkill || hero->IsStun() || !hero->CastSkill(data)) return;
  PlaySound(SoundFX::sfx_skill_use);
  MissionManager::ReportMission(GuideMissionType::USE_SKILL, 1);
  bar->HideUsekillGuide();
}

void SkillUIItem::ShowCast() {
  if (actionParticle) actionParticle->Play();
  if (activeFx) activeFx->Play();
}

UI_CLASS(SkillUIItem, Component) {
  BIND_FIELDS(onObj, btmObj, emptyObj, disabledObj, gageTextBg, autoOnFxObj, iconImage,
              skillPropertyImage, gageImage, manaText, gageText, activeFx, actionParticle)
  BIND_HANDLERS(OnClickUse)
}
