#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Camera;
}
class Character;
struct TimePackage;

// The damage meter.
class DpsUI : public Component {
 public:
  void Reset();
  void PlayDpsCheck(bool isOn);  // from nothing
  BigInteger TotalDps() const;   // over the whole seconds counted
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

// The main screen. The battle drives it through these calls without knowing its panels.
class GameUI : public GameObjectSingleton<GameUI> {
 public:
  void Refresh();
  void SetButtonUIActive(bool isOn);  // the menu and the guide mission
  void ShowBlackOut(bool skipBlackOn);
  void OnOffCams(bool on);
  void OnOffPinchZoomGuide(bool on);

  void ActiveBossBtn(bool isOn);
  void ActiveBossAutoBtn(bool isOn);
  void ChangeFillColor(int resetCount);
  void SetChestUI(int id);
  void PlayChestFx(int id);
  void ChangeChestCount(int count);
  void SetDungeonItemUI(int type);
  void PlayDungeonGetFx();
  void ChangeDungeonCount(const BigInteger& count);
  void ChangeCountDownText(int index);
  std::string GetStageName() const;
  void ActionPartyUIParticle(int id);
  void UpdateInvenStat();
  void UpdateSpringCharacter(const std::vector<Ref<Character>>& spirits);
  void CloseAllTab();

  // Where gains fly to.
  glm::vec3 CoinPosition() const;
  glm::vec3 JewelPosition() const;
  glm::vec3 StonePosition() const;
  glm::vec3 EquipPosition() const;
  glm::vec3 ForestPosition() const;
  glm::vec3 FrozenPosition() const;
  glm::vec3 SpringPosition() const;
  glm::vec3 TimePosition() const;
  glm::vec3 DungeonItemPosition() const;

  // Icons that fly from a place of the battle (UI: of the screen) to a counter.
  void ShowCoinAddFx(const glm::vec3& pos, const glm::vec3& target, int count, bool isFx);
  void ShowUICoinAddFx(const glm::vec3& pos, const glm::vec3& target, int count);
  void ShowStoneAddFx(const glm::vec3& pos, const glm::vec3& target, int count, bool isFx);
  void ShowUIStoneAddFx(const glm::vec3& pos, const glm::vec3& target, int count);
  void ShowJewelAddFx(int amount, const glm::vec3& pos, bool isPop);
  void ShowEquipmentGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos);
  void ShowSpiritGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos);
  void ShowFrozenSpiritGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos);
  void ShowSpringSpiritGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos);
  void ShowKillCountAddFx(const glm::vec3& pos, int count);

  Ref<Camera> uiCamera;
  Ref<DpsUI> dpsUI;
  std::vector<std::shared_ptr<TimePackage>> timePack;  // offers to come; never saved
};
