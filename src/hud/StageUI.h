#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/math/BigInteger.h"

namespace engine {
class Image;
class Slider;
class Text;
class Toggle;
}  // namespace engine
class MapManager;

// How the running fight goes: its stage, waves and boss, and what each side mode counts.
class StageUI : public Component {
 public:
  void Init() {}
  void Refresh() {}
  glm::vec3 DungeonItemPosition() const;      // where dungeon drops fly to
  glm::vec3 GetTimeStageUIPosition() const;   // where the bar's fill ends
  std::string GetStageNameText(bool isSafeUI) const;
  void ChangeChallengeFillColor(int CheckDamageResetCount);
  void SetChestUI(int id);
  void PlayChestFx(int id);
  void ChangeChestCount(int count);
  void SetDungeonUI(int type);
  void PlayDungeonGetFx();
  void ChangeDungeonCount(const BigInteger& count);
  void ChangeCountDownText(int index);  // of a duel; an index past the last hides it

  void OnClickExitForest();
  void OnClickExitFrozen();
  void OnClickExitSpring();
  void OnClickExitRaid();
  void OnClickExitTraining();
  void OnClickExitChallenge();
  void OnClickGuideSpring();
  void OnClickAutoForest(bool isOn);
  void OnClickAutoFrozen(bool isOn);
  void OnClickAutoSpring(bool isOn);

  void Start() override;
  void Tick() override;

  Ref<GameObject> stageObj, feverProgressObj, normalProgressObj, bossProgressObj,
      bossChallengeProgressObj, TimeProgressObj, TextProgressObj, chestItemObj, dungeonItemObj,
      PvpProgressObj, mazeProgressObj, forestProgressObj, frozenProgressObj, springProgressObj,
      trainingProgressObj, raidProgressObj;
  Ref<Slider> feverProgressSlider, normalProgressSlider, bossProgressSlider, bossTimeProgressSlider,
      bossChallengeProgressSlider, TimeProgressSlider, hpRateSlider;
  Ref<Text> curStageText, feverText, normalText, bossText, bossTimeText, bossChallengeText,
      textProgressText, chestText, dungeonText, timeText, ownNameText, otherNameText, ownDamageText,
      otherDamageText;
  Ref<Image> bossChallengeFillImage, chestImage, dungeonImage;
  std::vector<Ref<GameObject>> countDownObjList;

 private:
  void Show(std::initializer_list<const Ref<GameObject>*> shown);
  void Glide(const Ref<Slider>& bar, float target, float maxSpeed, bool jumpsToZero = true);
  void FillStage(const MapManager& map);
  void FillBoss(const MapManager& map);
  void AskExit(int message);

  float targetRate = 0, velocity = 0;
};
