#pragma once

#include "engine/engine.h"
#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

// The damage meter.
class DpsUI : public Component {
 public:
  void Reset();
  void AccHeroDamage(const BigInteger& damage);
  void AccHeroesDamage(int id, const BigInteger& damage);
  void AccSpiritSpringDamage(const BigInteger& damage);

  bool isRunning = false;
};

// The bar of skills.
class SkillUI : public GameObjectSingleton<SkillUI> {
 public:
  void ShowHpFx();
  void ShowMpFx();
  void ResetCoolDownBySkillID(int skillID);  // nearly ready
  void ShowUseSkillGuide();
  void ShowAutoGuide();
};

// The main screen.
class GameUI : public GameObjectSingleton<GameUI> {
 public:
  void ActionPartyUIParticle(int id);
  void ActiveBossAutoBtn(bool on);
  void UpdateInvenStat();
  void OnOffPinchZoomGuide(bool on);

  Ref<DpsUI> dpsUI;
};
