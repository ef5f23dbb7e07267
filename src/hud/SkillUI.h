#pragma once

#include <array>

#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class EffectView;
class Slider;
class Text;
}  // namespace engine
class SkillUIItem;

// The hero's skills, hit points and mana, and which skills he casts by himself.
class SkillUI : public GameObjectSingleton<SkillUI> {
 public:
  void Init() { Refresh(); }
  void Refresh();
  void UpdateData();  // the skills of the current preset
  void OnClickAuto();
  void ActiveAutoButton(bool isOn);
  void ResetCoolDownBySkillID(int skillID);  // nearly ready
  void ShowHpFx();
  void ShowMpFx();
  void ShowUseSkillGuide();
  void HideUsekillGuide();
  void ShowAutoGuide();
  bool IsAuto() const { return isAuto; }

  void Awake() override;
  void Start() override;
  void Tick() override;

  Ref<SkillUIItem> item1, item2, item3, item4;
  Ref<Slider> hpSlider, manaSlider, hpFxSlider, manaFxSlider;
  Ref<Text> hpText, manaText;
  Ref<GameObject> autoButton, onAutoSkill, offAutoSkill, skillGuideObj, autoGuideObj;
  Ref<EffectView> hpFx, manaFx;

 private:
  std::array<SkillUIItem*, 4> Items() const;
  Routine FirstSkills();
  void SetAllAuto();

  bool isAuto = false;
  bool inDuel = false;
  float hpVelocity = 0, manaVelocity = 0;
  BigInteger shownHp = -1;
  int shownMana = -1;
};
