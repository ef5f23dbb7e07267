#pragma once

#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Text;
class Toggle;
}  // namespace engine
class STweenPositionX;
struct FriendInfoData;
struct RaidListData;

// The buttons around the battle: the boss, and two menus with everything that can be opened. A
// button is there once the player has come to its content.
class ButtonUI : public GameObjectSingleton<ButtonUI> {
 public:
  void Init() { Refresh(); }
  void Refresh();
  void UpdateButtons();
  void UpdateRedDot();
  // Only the server knows who waits for the player: asked every now and then, and told by the
  // dialogs that have just heard.
  void AskForCompany();
  void UpdateCompany(const FriendInfoData& friends);
  void UpdateCompany(const RaidListData& raids);
  bool IsShowRightRedDot() const;
  bool IsShowLeftRedDot() const;
  bool IsQuestUI() const { return questBtnObj && questBtnObj->ActiveSelf(); }
  bool IsAchieveUI() const { return achievementBtnObj && achievementBtnObj->ActiveSelf(); }
  bool IsMenuOpen() const;  // at the right, or the other modes
  void CloseMenus();
  bool IsRebirthButton() const { return rebirthBtnObj && rebirthBtnObj->ActiveSelf(); }
  GameObject* RebirthPosition() const { return rebirthBtnObj.get(); }
  bool IsReturnGuide = false;  // the chest's dialog shows the returning player where to go on

  void ActiveBossBtn(bool isOn);
  void ActiveBossAutoBtn(bool isOn);
  void ShowHideRightButtons(bool show);
  void ShowHideLeftButtons(bool show);
  void OnChangedVipList();

  // Point at one of them.
  void ShowAttendanceGuide();
  void ShowMasteryGuide();
  void ShowDungeonGuide();
  void ShowRebirthGuide();
  void ShowQuestGuide();
  void ShowAchievementGuide();
  void ShowChestGuide();
  void ShowSettingGuide();
  void ShowChallengeGuide();
  void ShowCollectionGuide();
  void ShowMazeGuide();
  void ShowForestGuide();
  void ShowFrozenGuide();

  void OnClickBossSpawn();
  void OnSwitchBossAuto(bool isOn);
  void OnClickCollection();
  void OnClickAchievementPop();
  void OnClickChestPop();
  void OnClickSetting();
  void OnClickAttendance();
  void OnClickQuest();
  void OnClickMailbox();
  void OnClickMastery();
  void OnClickDungeon();
  void OnClickSelectStage();
  void OnClickChallenge();
  void OnClickPvp();
  void OnClickMembership();
  void OnClickRanking();
  void OnClickEvent();
  void OnClickVideo();
  void OnClickRebirth();
  void OnClickRebirthShop();
  void OnClickStagePass();
  void OnClickFriend();
  void OnClickDragonRaid();
  void OnClickLegendPack();
  void OnClickMaze();
  void OnClickForest();
  void OnClickFrozen();
  void OnClickSpring();
  void OnClickTraining();
  void OnClickVip();
  void OnClickSafeUI();
  void OnClickCrossPromotion();
  void OnClickModes();  // opens their list
  void OnClickFreeRewardOfferwall();
  void OnClickCafe();
  void OnClickFacebook();
  void OnClickDiscord();

  void Start() override;
  void Tick() override;

  Ref<GameObject> sideRoot;  // all but the boss; gives way to an open tab
  Ref<STweenPositionX> rightMenuBody, leftMenuBody;
  int rightButtonShowPosX = 0, rightButtonHidePosX = 250, leftButtonShowPosX = 0,
      leftButtonHidePosX = -250;

  Ref<GameObject> bossSpawnBtn, bossSpawnBtnDis, bossSpawnUIRoot, selectStageUIRoot;
  Ref<Toggle> bossSpawnAutoToggle;

  Ref<GameObject> masteryBtnObj, dungeonBtnObj, rebirthBtnObj, challengeBtnObj, questBtnObj,
      achievementBtnObj, chestBtnObj, collectionBtnObj, eventBtnObj, stagePassObj, crossPromo2Obj,
      vipBtnObj, stageRankingBtnObj, arenaBtnObj, videoBtnObj, raidBtnObj, mazeBtnObj, forestBtnObj,
      frozenBtnObj, springBtnObj, trainingBtnObj, vipLoungeBtnObj;
  Ref<GameObject> trainingLockedObj, forestLockedObj, frozenLockedObj, springLockedObj,
      pvpLockedObj, raidLockedObj;
  Ref<GameObject> masteryGuideObj, dungeonGuideObj, rebirthGuideObj, challengeGuideObj,
      attendanceGuideObj, questGuideObj, achievementGuideObj, chestGuideObj, collectionGuideObj,
      settingGuideObj, mazeGuideObj, forestGuideObj, frozenGuideObj;
  Ref<GameObject> modesBtnObj, modesBody;  // the list of the other modes
  Ref<GameObject> cafeBtnObj, fbBtnObj, tapjoyBtnObj;
  Ref<GameObject> npcDungeonObj, legendPackbj;
  Ref<Text> legendPackText;
  Ref<GameObject> chestRedDot, masteryRedDot, mailboxRedDot, attendanceRedDot, questRedDot,
      acheivementRedDot, forestRedDot, frozenRedDot, dungeonRedDot, vipRedDot, challengeRedDot,
      videoRedDot, eventRedDot, eventNewObj, collectionRedDot, rebirthRedDot, modesRedDot,
      friendsRedDot, raidRedDot;

 private:
  void SwitchRedDot(const Ref<GameObject>& dot, bool shown);
  static void Slide(const Ref<STweenPositionX>& menu, float hidden, float shown, bool show);
  static void ShowInRightMenu(const Ref<GameObject>& guide);
  void ShowAmongModes(const Ref<GameObject>& guide, int stage);

  float accTime = 0;
};
