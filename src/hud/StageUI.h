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
}  // namespace engine
class ChallengeBossMapManager;
class ChallengeTowerMapManager;
class ChallengeTreasureMapManager;
class HeroesMapManager;
class MapManager;
class Monster;
class PvpMapManager;
class TrainingMapManager;
enum class LanguageID : int;

// How the running fight goes: its stage, waves and boss, and what each side mode counts.
class StageUI : public Component {
 public:
  void Init() {}
  void Refresh() {}
  glm::vec3 DungeonItemPosition() const;     // where dungeon drops fly to
  glm::vec3 GetTimeStageUIPosition() const;  // where the bar's fill ends
  std::string GetStageNameText(bool isSafeUI) const;
  void ChangeChallengeFillColor(int CheckDamageResetCount);
  void SetChestUI(int id);
  void PlayChestFx(int id);
  void ChangeChestCount(int count);
  void OnClickChest();  // what it is
  void SetDungeonUI(int type);
  void PlayDungeonGetFx();
  void ChangeDungeonCount(const BigInteger& count);
  void ChangeCountDownText(int index);  // of a duel; an index past the last hides it

  void OnClickExitRaid();
  void OnClickExitTraining();
  void OnClickExitChallenge();

  void Start() override;
  void Tick() override;

  Ref<GameObject> stageObj, feverProgressObj, normalProgressObj, bossProgressObj,
      bossChallengeProgressObj, TimeProgressObj, TextProgressObj, chestItemObj, dungeonItemObj,
      dungeonExitObj, PvpProgressObj, mazeProgressObj, seasonProgressObj, trainingProgressObj,
      raidProgressObj;
  Ref<Slider> feverProgressSlider, normalProgressSlider, bossProgressSlider, bossTimeProgressSlider,
      bossChallengeProgressSlider, TimeProgressSlider, hpRateSlider, trainingStageProgressSlider,
      mazeTimeProgressSlider, mazeStageProgressSlider;
  Ref<Text> curStageText, feverText, normalText, bossText, bossTimeText, bossChallengeText,
      textProgressText, chestText, dungeonText, timeText, ownNameText, otherNameText, ownDamageText,
      otherDamageText, trainingTimeText, mazeLevelText, mazeTimeText;
  Ref<Image> bossChallengeFillImage, chestImage, dungeonImage;
  std::vector<Ref<GameObject>> countDownObjList;

 private:
  static constexpr int kNoStage = -1000000;

  void Show(std::initializer_list<const Ref<GameObject>*> shown);  // and hides all others
  void Glide(const Ref<Slider>& bar, float target, float maxSpeed, bool jumpsToZero = true);
  void FillStage(const MapManager& map);
  void FillWaves(const MapManager& map);
  void FillBoss(const MapManager& map);
  void FillPvp(const PvpMapManager& map);
  void FillTraining(const TrainingMapManager& map);
  void FillTreasure(const ChallengeTreasureMapManager& map);
  void FillTower(const ChallengeTowerMapManager& map);
  void FillMine(const ChallengeBossMapManager& map);
  void FillMaze(const HeroesMapManager& map);
  static void Punch(const Ref<GameObject>& cell);
  static void AskExit(LanguageID message);

  int chestId = 0;
  float targetRate = 0, velocity = 0, timeVelocity = 0;
  // What the texts say now.
  int shownStage = kNoStage, shownPercent = -1;
  Ref<Monster> shownBoss;
  BigInteger shownHp = -1;
};
