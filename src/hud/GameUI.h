#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"
#include "hud/SkillUI.h"
#include "hud/company/DpsUI.h"

namespace engine {
class CanvasGroup;
class RawImage;
class RectTransform;
class Text;
}  // namespace engine
class ButtonUI;
class Character;
class ComebackEventUI;
class ElementUI;
class GuideMissionUI;
class PartyUI;
class ServerEventUI;
class StageUI;
class TabUI;
class UserUI;
struct Gain;
enum class UIPoolObjectType : int;

// The main screen. It listens to the battle, which doesn't know it.
class GameUI : public GameObjectSingleton<GameUI> {
 public:
  void Refresh();
  void SetButtonUIActive(bool isOn);  // the menu and the guide mission
  void ShowBlackOut(bool skipBlackOn);
  void LookAround();
  void UpdateVersionInfo();
  void OnOffCams(bool on);  // whether the screen is drawn
  void OnOffPinchZoomGuide(bool on);

  void ActiveBossBtn(bool isOn);
  void ActiveBossAutoBtn(bool isOn);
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
  void ShowRewardFx(const std::string& sprite, const glm::vec3& pos);  // to the bag
  void ShowEquipmentGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos);
  void ShowKillCountAddFx(const glm::vec3& pos, int count);

  // A reward video was watched and paid.
  void CompleteRewardedAD();

  void Awake() override;
  void Start() override;
  void Tick() override;

  Ref<CanvasGroup> blackOutCanvasGroup, bodyCanvasGroup;  // both have an STweenAlpha
  Ref<RawImage> lastPlace;
  Ref<GameObject> coinGetTransfrom, jewelGetTransfrom, stoneGetTransfrom, equipGetTransfrom,
      forestGetTransfrom, frozenGetTransfrom, springGetTransfrom;
  Ref<UserUI> userUI;
  Ref<StageUI> stageUI;
  Ref<ButtonUI> buttonUI;
  Ref<TabUI> tabUI;
  Ref<SkillUI> skillUI;
  Ref<PartyUI> partyUI;
  Ref<ElementUI> elementUI;
  Ref<DpsUI> dpsUI;
  Ref<ServerEventUI> serverEventUI;
  Ref<ComebackEventUI> comebackEventUI;
  Ref<GuideMissionUI> guideMissionUI;
  Ref<GameObject> unsavedNotice;
  Ref<Text> versionText;
  Ref<GameObject> pinchZoomGuideObj;
  Ref<GameObject> tabRoot;   // where the bar of tabs stands
  Ref<GameObject> flyLayer;  // above the panels: gains on their way

 private:
  Routine StartUp();
  void Listen();
  void ShowGain(const Gain& gain);
  void Init();
  void CheckOffers(), DispatchOffer();
  void MakeFlyPools();
  // From a place of the battle to one of the screen; false without a camera.
  static bool Project(glm::vec3& place);
  static Routine Launch(UIPoolObjectType type, glm::vec3 from, glm::vec3 target, int count,
                        int grade, bool isFx, float spread);
  void Fly(UIPoolObjectType type, const glm::vec3& from, const glm::vec3& target, int count,
           int grade, bool isFx);
  void FlyGain(UIPoolObjectType type, int grade, const glm::vec3& pos, const glm::vec3& target);

  float accTime = 0, nextCheckTime = 0;  // of the daily check
  float unsavedTime = 0;
  float mailAccTime = 0, packAccTime = 0;
  int quietSeconds = 0;  // nothing but the road
};
