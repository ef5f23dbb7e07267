#include "hud/StageUI.h"

#include <algorithm>

#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "data/ImageManager.h"
#include "data/records/MonsterData.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/MetaData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/TooltipPop.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "modes/arena/PvpMapManager.h"
#include "modes/challenge/ChallengeBossMapManager.h"
#include "modes/challenge/ChallengeTowerMapManager.h"
#include "modes/challenge/ChallengeTreasureMapManager.h"
#include "modes/dungeon/DungeonMapManager.h"
#include "modes/maze/HeroesMapManager.h"
#include "modes/training/TrainingMapManager.h"
#include "notices/MessagePop.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kStageSpeed = 0.4f, kBossSpeed = 6, kDuelSpeed = 2, kMineSpeed = 2.5f;

template <class... Args>
std::string Said(LanguageID id, const Args&... args) {
  return StringUtil::Format(LanguageManager::GetText(id), args...);
}

RewardType DungeonReward(DungeonType type) {
  switch (type) {
    case DungeonType::EQUIP:
      return RewardType::EQUIP;
    case DungeonType::EXP:
      return RewardType::EXP;
    default:
      return RewardType::COIN;
  }
}

}  // namespace

void StageUI::Start() { normalProgressSlider->value = 0; }

void StageUI::Show(std::initializer_list<const Ref<GameObject>*> shown) {
  for (const auto* part :
       {&stageObj, &feverProgressObj, &normalProgressObj, &bossProgressObj,
        &bossChallengeProgressObj, &TimeProgressObj, &TextProgressObj, &chestItemObj,
        &dungeonItemObj, &dungeonExitObj, &PvpProgressObj, &mazeProgressObj, &seasonProgressObj,
        &trainingProgressObj, &raidProgressObj})
    SetShown(*part, std::find(shown.begin(), shown.end(), part) != shown.end());
}

void StageUI::Glide(const Ref<Slider>& bar, float target, float maxSpeed, bool jumpsToZero) {
  targetRate = target;
  if (!bar) return;
  bar->value = target == 0 && jumpsToZero
                   ? 0
                   : SmoothDamp(bar->value, target, velocity, maxSpeed, Clock::delta);
}

void StageUI::Tick() {
  const auto* game = InGameManager::Instance();
  const auto* data = DataManager::Instance();
  if (!game || !game->mapManager || !game->hero || !data || !data->IsDataLoaded()) return;
  const MapManager& map = *game->mapManager;
  switch (game->gameType) {
    case GameType::Stage:
      return FillStage(map);
    case GameType::Dungeon:
      Show({&stageObj, &normalProgressObj, &dungeonItemObj, &dungeonExitObj});
      return FillWaves(map);
    case GameType::PVP:
      Show({&PvpProgressObj});
      if (const auto* duel = dynamic_cast<const PvpMapManager*>(&map)) FillPvp(*duel);
      return;
    case GameType::Raid:
      // Until the dragon stands there is nothing to tell; what it had left stays when it falls.
      if (!map.bossMonster && !IsShown(bossProgressObj)) return Show({&stageObj, &raidProgressObj});
      Show({&stageObj, &raidProgressObj, &bossProgressObj});
      if (map.bossMonster) FillBoss(map);
      return;
    case GameType::Training:
      Show({&trainingProgressObj});
      if (const auto* ground = dynamic_cast<const TrainingMapManager*>(&map)) FillTraining(*ground);
      return;
    case GameType::Challenge:
      if (const auto* treasure = dynamic_cast<const ChallengeTreasureMapManager*>(&map))
        return FillTreasure(*treasure);
      if (const auto* tower = dynamic_cast<const ChallengeTowerMapManager*>(&map))
        return FillTower(*tower);
      if (const auto* mine = dynamic_cast<const ChallengeBossMapManager*>(&map))
        return FillMine(*mine);
      return;
    case GameType::Maze:
      if (const auto* maze = dynamic_cast<const HeroesMapManager*>(&map)) FillMaze(*maze);
      return;
    case GameType::Forest:
    case GameType::Frozen:
    case GameType::Spring:
      return Show({&seasonProgressObj});
    default:
      // The side modes bring their own gauges with their maps.
      Show({});
  }
}

void StageUI::FillWaves(const MapManager& map) {
  Glide(normalProgressSlider, map.GetStageProgressRate(), kStageSpeed);
  // The name is put together anew only when it can have changed.
  const auto& user = *Data().user;
  const auto* dungeon = dynamic_cast<const DungeonMapManager*>(&map);
  const int shown = dungeon ? -1 - dungeon->stageLv : user.currentStage;
  if (shown != shownStage) {
    shownStage = shown;
    curStageText->text = GetStageNameText(false);
  }
  if (const int percent = int(targetRate * 100); percent != shownPercent) {
    shownPercent = percent;
    normalText->text = std::to_string(percent) + "%";
  }
}

void StageUI::FillStage(const MapManager& map) {
  const auto* game = InGameManager::Instance();
  if (game->IsFeverTime()) {
    Show({&stageObj, &feverProgressObj});
    shownStage = kNoStage;
    curStageText->text = GetStageNameText(false);
    feverText->text = LanguageManager::GetLeftTimeString(int64_t(game->rebirthFeverTime));
    return Glide(feverProgressSlider, game->RebirthFeverTimeRate(), kStageSpeed);
  }
  if (!map.bossMonster) {
    Show({&stageObj, &normalProgressObj});
    return FillWaves(map);
  }
  Show({&stageObj, &bossProgressObj});
  FillBoss(map);
}

void StageUI::FillBoss(const MapManager& map) {
  Monster& boss = *map.bossMonster;
  if (shownBoss != map.bossMonster) {
    shownBoss = map.bossMonster;
    shownStage = kNoStage;
    shownHp = -1;
    const auto record = boss.GetMonsterData();
    curStageText->text = record ? LanguageManager::GetText(record->name_key) : "";
    if (InGameManager::Instance()->gameType == GameType::Stage)
      curStageText->text += "  " + Data().GetStageText(Data().user->currentStage, true);
  }
  const BigInteger most = boss.GetMaxHP(), left = std::max<BigInteger>(boss.GetCurHP(), 0);
  Glide(bossProgressSlider, most > 0 ? NumberUtil::BigIntDivideByFloat(left, most) : 0, kBossSpeed,
        false);
  if (left != shownHp) {
    shownHp = left;
    bossText->text =
        StringUtil::BigIntToShortString(left) + "/" + StringUtil::BigIntToShortString(most);
  }
  bossTimeText->text = map.GetLeftBossTimeText();
  const float time = map.GetStageTimeProgressRate();
  bossTimeProgressSlider->value = time == 0 ? 0
                                            : SmoothDamp(bossTimeProgressSlider->value, time,
                                                         timeVelocity, kBossSpeed, Clock::delta);
}

void StageUI::FillPvp(const PvpMapManager& map) {
  const float share = map.OwnShare();
  Glide(hpRateSlider, share, kDuelSpeed, false);
  timeText->text = map.LeftTimeSpan();
  ownNameText->text = Data().user->nickName;
  otherNameText->text = map.remoteHeroData->nick;
  const auto dealt = [](const BigInteger& damage, float percent) {
    return StringUtil::BigIntToShortString(damage) + " (" +
           StringUtil::Number(double(percent), "0.#") + "%)";
  };
  const float percent = Quarnel::Utils::RoundFloat(share, 3) * 100;
  ownDamageText->text = dealt(map.ownDamage, percent);
  otherDamageText->text = dealt(map.otherDamage, 100 - percent);
}

void StageUI::FillTraining(const TrainingMapManager& map) {
  trainingStageProgressSlider->value = map.TimeRate();
  trainingTimeText->text = StringUtil::Format(
      LanguageManager::GetText(LanguageID::COMMON_REMAIN_TIME), map.LeftTimeSpan());
}

void StageUI::FillTreasure(const ChallengeTreasureMapManager& map) {
  Show({&chestItemObj, &normalProgressObj, &TextProgressObj});
  Glide(normalProgressSlider, map.GetStageProgressRate(), kStageSpeed);
  normalText->text = Said(LanguageID::COMMON_REMAIN_TIME, map.LeftTimeSpan());
  textProgressText->text = Said(LanguageID::CHALLENGE_TOWER_TEXT, map.killCount);
  shownPercent = -1;
}

void StageUI::FillTower(const ChallengeTowerMapManager& map) {
  textProgressText->text = Said(LanguageID::COMMON_FLOOR_NUM, map.stage) + "  <size=22>" +
                           Said(LanguageID::CHALLENGE_TOWER_TEXT, StringUtil::Grouped(map.score)) +
                           "</size>";
  if (map.bossMonster) {
    Show({&chestItemObj, &TextProgressObj, &bossProgressObj});
    return FillBoss(map);
  }
  Show({&chestItemObj, &TextProgressObj, &normalProgressObj});
  Glide(normalProgressSlider, map.GetStageProgressRate(), kStageSpeed);
  normalText->text = StringUtil::Number(map.GetStageProgressRate(), "P0");
  shownPercent = -1;
}

void StageUI::FillMine(const ChallengeBossMapManager& map) {
  Show({&chestItemObj, &bossChallengeProgressObj, &TimeProgressObj});
  Glide(bossChallengeProgressSlider, map.GetDamageProgressRate(), kMineSpeed);
  bossChallengeText->text = Said(LanguageID::CHALLENGE_ALL_DAMAGE_TEXT,
                                 StringUtil::BigIntToShortString(map.DamageAmount()));
  const float time = map.GetStageProgressRate();
  TimeProgressSlider->value = time == 0 ? 0
                                        : SmoothDamp(TimeProgressSlider->value, time, timeVelocity,
                                                     kMineSpeed, Clock::delta);
}

void StageUI::FillMaze(const HeroesMapManager& map) {
  Show({&mazeProgressObj});
  if (map.GetStageProgressRate() == 0)
    mazeStageProgressSlider->value = 1;
  else
    Glide(mazeStageProgressSlider, 1 - map.GetStageProgressRate(), kStageSpeed);
  mazeLevelText->text = Said(LanguageID::COMMON_FLOOR_NUM, map.mapLv);
  mazeTimeText->text = Said(LanguageID::COMMON_REMAIN_TIME, map.LeftTimeSpan());
  mazeTimeProgressSlider->value = std::min(1.0f, map.lefttime / NumberConst::MAZE_TIME);
}

std::string StageUI::GetStageNameText(bool isSafeUI) const {
  const auto* game = InGameManager::Instance();
  const auto* data = DataManager::Instance();
  if (!game || !data || !data->IsDataLoaded()) return {};
  if (game->gameType == GameType::Dungeon) {
    const auto* dungeon = dynamic_cast<const DungeonMapManager*>(game->mapManager.get());
    return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_DUNGEON_LV),
                              dungeon ? dungeon->stageLv : 1);
  }
  if (game->gameType != GameType::Stage) return {};
  return data->GetStageText(data->user->currentStage, true, false, false, isSafeUI);
}

glm::vec3 StageUI::DungeonItemPosition() const {
  return dungeonItemObj ? dungeonItemObj->Position() : object->Position();
}

glm::vec3 StageUI::GetTimeStageUIPosition() const {
  const auto* rect = RectTransform::Of(normalProgressSlider->object);
  const float width = rect->Size().x;
  return normalProgressSlider->object->Position() +
         glm::vec3((normalProgressSlider->value - rect->pivot.x) * width, 0, 0);
}

void StageUI::ChangeChallengeFillColor(int n) {
  bossChallengeProgressSlider->value = 0;
  const float strength = float(n % 30) * 0.1f + 0.2f;
  const float v = std::min(strength, 1.0f), third = std::min(strength / 3, 1.0f);
  const Color colors[] = {
      {0, v, v, 1}, {v, v, 0, 1}, {v, third, 0, 1}, {v, 0, 0, 1}, {third, 0, v, 1}};
  if (n >= 0 && n < 150) bossChallengeFillImage->color = colors[n / 30];
}

void StageUI::SetChestUI(int id) {
  chestId = id;
  chestImage->sprite = RewardKind::Icon({RewardType::CHEST, id, 1});
}
void StageUI::OnClickChest() {
  PlayClick();
  for (const auto& row : SpecDataManager::Instance()->Chests())
    if (row.id == chestId)
      TooltipPop::ShowPopup(row.GetName(), row.GetDesc(), chestItemObj->Position());
}
void StageUI::PlayChestFx(int) { Punch(chestItemObj); }
void StageUI::ChangeChestCount(int count) { chestText->text = "x" + std::to_string(count); }
void StageUI::SetDungeonUI(int type) {
  dungeonImage->sprite = RewardKind::Icon({DungeonReward(static_cast<DungeonType>(type)), 0, 1});
}
void StageUI::PlayDungeonGetFx() { Punch(dungeonItemObj); }
void StageUI::ChangeDungeonCount(const BigInteger& count) {
  dungeonText->text = "x" + StringUtil::Grouped(count);
}

void StageUI::Punch(const Ref<GameObject>& cell) {
  auto* tween = cell ? cell->Get<STweenScale>() : nullptr;
  if (tween) tween->Begin();
}

void StageUI::ChangeCountDownText(int index) {
  for (size_t i = 0; i < countDownObjList.size(); ++i)
    SetShown(countDownObjList[i], int(i) == index);
}

void StageUI::AskExit(LanguageID message) {
  MessagePop::Ask(LanguageManager::GetText(message), [] {
    const auto* game = InGameManager::Instance();
    if (game && game->mapManager) game->mapManager->FinishGamePrograss(true);
  });
}

void StageUI::OnClickExitRaid() { AskExit(LanguageID::MSG_ASK_EXIT_RAID); }
void StageUI::OnClickExitTraining() { AskExit(LanguageID::MSG_ASK_EXIT_TRAINING); }
void StageUI::OnClickExitChallenge() { AskExit(LanguageID::MSG_ASK_EXIT_CHALLENGE); }

UI_CLASS(StageUI, Component) {
  BIND_FIELDS(stageObj, feverProgressObj, normalProgressObj, bossProgressObj,
              bossChallengeProgressObj, TimeProgressObj, TextProgressObj, chestItemObj,
              dungeonItemObj, dungeonExitObj, PvpProgressObj, mazeProgressObj, seasonProgressObj,
              trainingProgressObj, raidProgressObj, feverProgressSlider, normalProgressSlider,
              bossProgressSlider, bossTimeProgressSlider, bossChallengeProgressSlider,
              TimeProgressSlider, hpRateSlider, mazeTimeProgressSlider, mazeStageProgressSlider,
              curStageText, feverText, normalText, bossText, bossTimeText, bossChallengeText,
              textProgressText, chestText, dungeonText, timeText, ownNameText, otherNameText,
              ownDamageText, otherDamageText, bossChallengeFillImage, chestImage, dungeonImage,
              countDownObjList, trainingStageProgressSlider, trainingTimeText, mazeLevelText,
              mazeTimeText)
  BIND_HANDLERS(OnClickChest, OnClickExitRaid, OnClickExitTraining, OnClickExitChallenge)
}
