/*
 * Runs the hero's skill bar and its hit point and mana bars. Once hero and data exist, UpdateData
 * hands the current preset to the four items, which draw themselves. Tick then redraws the bars
 * and tells the game which slots may cast alone. That takes both the bar's isAuto and the item's
 * own flag, so code that changes the first usually calls SetAllAuto as well. Hits, spent mana and
 * casts arrive as Battle events, subscribed to in Awake.
 */
#include "hud/SkillUI.h"

#include <algorithm>
#include <cmath>

#include "battle/hero/Hero.h"
#include "data/records/SkillData.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "hud/SkillUIItem.h"
#include "ingame/InGameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kBarSpeed = 1e6f;  // bars follow at once; their copies trail
constexpr float kTrailTime = 0.25f;

void Follow(const Ref<Slider>& bar, float target, float& velocity) {
  if (bar) bar->value = SmoothDamp(bar->value, target, velocity, kBarSpeed, Clock::delta);
}

// The lighter copy behind a bar shows for a moment what was lost.
void Trail(const Ref<Slider>& bar, float target) {
  if (!bar) return;
  const float gap = target - bar->value;
  // Each frame covers delta / 0.25 of the gap that is left: at 0.05 s a gap of 0.5 shrinks by 0.1.
  // The cap of 1 keeps a long frame from passing the target, and below 0.01 the bar snaps, since
  // such steps would never quite arrive.
  bar->value =
      std::abs(gap) < 0.01f ? target : bar->value + gap * std::min(Clock::delta / kTrailTime, 1.0f);
}

}  // namespace

// The order is the slot number, which GetCurrentSkill and the game's autoSkills are indexed by
// too.
std::array<SkillUIItem*, 4> SkillUI::Items() const {
  return {item1.get(), item2.get(), item3.get(), item4.get()};
}

void SkillUI::Awake() {
  GameObjectSingleton::Awake();
  Battle::HeroHurt.Add(this, [this] { ShowHpFx(); });
  Battle::ManaSpent.Add(this, [this] { ShowMpFx(); });
  Battle::SkillCast.Add(this, [this](int id) {
    for (auto* item : Items())
      if (item->Data() && item->Data()->id == id) item->ShowCast();
  });
}

void SkillUI::Start() { StartRoutine(FirstSkills()); }

Routine SkillUI::FirstSkills() {
  const auto ready = [] {
    const auto* game = InGameManager::Instance();
    return game && game->hero && DataManager::Instance() && Data().IsDataLoaded();
  };
  co_await WaitUntil(ready);
  UpdateData();
}

// A duel forces isAuto on without saving it. The first refresh after the duel still finds inDuel
// set, and so brings the saved choice back to the bar and the items.
void SkillUI::Refresh() {
  const auto* game = InGameManager::Instance();
  const bool isDuel = game && game->mode.isDuel;
  if (isDuel || inDuel) {  // which is fought without a hand on the bar
    isAuto = isDuel || Preference::LoadPreference(Pref::AUTO_SKILL, false);
    SetAllAuto();
  }
  // Must come before UpdateData, which reads the preference only outside duels and would otherwise
  // undo the forced isAuto.
  inDuel = isDuel;
  UpdateData();
}

void SkillUI::UpdateData() {
  const bool open = MissionManager::CanUseContents(GuideMissionType::USE_AUTO_SKILL);
  SetShown(autoButton, open);
  if (open) {
    if (!inDuel) isAuto = Preference::LoadPreference(Pref::AUTO_SKILL, isAuto);
    SetShown(onAutoSkill, isAuto);
    SetShown(offAutoSkill, !isAuto);
  }
  for (int i = 0; i < 4; ++i) {
    const int id = Data().GetCurrentSkill(i);
    const auto found = std::find_if(Data().skills.begin(), Data().skills.end(),
                                    [id](const auto& skill) { return skill->id == id; });
    // An id that is not among the skills gives null, which the item draws as an empty slot.
    Items()[size_t(i)]->SetData(found == Data().skills.end() ? nullptr : *found);
  }
}

void SkillUI::SetAllAuto() {
  for (auto* item : Items()) item->SetAuto(isAuto);
}

void SkillUI::OnClickAuto() {
  const auto* game = InGameManager::Instance();
  if (game && game->mode.isDuel) return;
  PlayClick();
  SetShown(autoGuideObj, false);
  MissionManager::ReportMission(GuideMissionType::USE_AUTO_SKILL, 1);
  isAuto = !isAuto;
  // Saved before UpdateData, which loads isAuto again: the other way round the old value would
  // come back and the press would do nothing.
  Preference::SavePreference(Pref::AUTO_SKILL, isAuto);
  UpdateData();
  SetAllAuto();
}

// Nothing is saved and the items keep their flags, but with isAuto false Tick clears all four
// autoSkills.
void SkillUI::ActiveAutoButton(bool isOn) {
  isAuto = false;
  SetShown(autoButton, isOn);
}

void SkillUI::ResetCoolDownBySkillID(int skillID) { Hero::ResetCoolDown(skillID); }

void SkillUI::ShowHpFx() {
  if (hpFx) hpFx->Play();
}
void SkillUI::ShowMpFx() {
  if (manaFx) manaFx->Play();
}
void SkillUI::ShowUseSkillGuide() { SetShown(skillGuideObj, true); }
void SkillUI::HideUsekillGuide() { SetShown(skillGuideObj, false); }
void SkillUI::ShowAutoGuide() { SetShown(autoGuideObj, IsShown(autoButton)); }

void SkillUI::Tick() {
  auto* game = InGameManager::Instance();
  const auto* data = DataManager::Instance();
  if (!game || !game->mapManager || !data || !data->IsDataLoaded()) return;
  // Written anew each frame. With the bar on and the second item off, slots 0, 2 and 3 may cast by
  // themselves if their items are on.
  for (size_t i = 0; i < 4; ++i) game->autoSkills[i] = isAuto && Items()[i]->IsAuto();
  const Hero* hero = game->hero.get();
  const float hp = hero ? hero->HpRate() : 1, mana = hero ? hero->ManaRate() : 1;
  Follow(hpSlider, hp, hpVelocity);
  Follow(manaSlider, mana, manaVelocity);
  Trail(hpFxSlider, hp);
  Trail(manaFxSlider, mana);
  // Without a hero the value is -1, which leaves the text empty. The text is formatted only when
  // the number differs from the one last shown.
  const BigInteger hpNow = hero ? hero->GetCurHP() : BigInteger(-1);
  if (hpNow != shownHp) {
    shownHp = hpNow;
    hpText->text = hero ? StringUtil::BigIntToShortString(std::max<BigInteger>(hpNow, 0)) : "";
  }
  const int manaNow = hero ? hero->Mana() : -1;
  if (manaNow != shownMana) {
    shownMana = manaNow;
    manaText->text = hero ? StringUtil::BigIntToShortString(manaNow) : "";
  }
}

UI_CLASS(SkillUI, Component) {
  BIND_FIELDS(item1, item2, item3, item4, hpSlider, manaSlider, hpFxSlider, manaFxSlider, hpText,
              manaText, autoButton, onAutoSkill, offAutoSkill, skillGuideObj, autoGuideObj, hpFx,
              manaFx)
  BIND_HANDLERS(OnClickAuto)
}
