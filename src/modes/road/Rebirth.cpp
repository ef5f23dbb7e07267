// A rebirth: the run starts again at another difficulty, paid for the stages that it skips.
#include <algorithm>

#include "battle/hero/Hero.h"
#include "data/records/progress/RebirthReward.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/SoundManager.h"
#include "foundation/ui/UEPopup.h"
#include "ingame/InGameManager.h"
#include "modes/road/RebirthTimeLine.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// Difficulty 1 gives 0 and difficulty 3 gives 200, one less than the first stage written on the
// button for it.
int FirstStageOf(int difficulty) { return difficulty * 100 - 100; }

// Where the new run starts, the last of the skipped stages.
int LandingAfter(int first, int jumpStage) {
  const auto& stages = SpecDataManager::Instance()->Stages();
  // Keeps the landing three stages short of the end of the last row; without any rows the run
  // starts at first.
  const int last = stages.empty() ? first : stages.back().stage_max - 3;
  // Never past what was reached: nobody there would be his match.
  const int most = std::max(first, Data().user->GetCheckBestStage());
  // From 200, a jump of 30 lands on 229, but only on 215 if that is the best stage reached. A jump
  // of 0 or 1 stays at 200.
  return std::clamp(first + std::max(0, jumpStage - 1), 0, std::max(0, std::min(last, most)));
}

}  // namespace

float InGameManager::RebirthFeverTimeRate() const {
  return rebirthFeverTimeMax > 0 ? rebirthFeverTime / rebirthFeverTimeMax : 0;
}

void InGameManager::ActionRebirth(int targetDiff, bool isRebirthShop) {
  // A call during another rebirth or before the map is ready is dropped, so callers must check or
  // wait first.
  if (!mapManager || !mapManager->isMapSettingComplete || rebirthRun) return;
  StopRun();
  StopRoutine(playRoutine);
  UEPopup::HideAll();
  mapManager->StopAllRoutines();
  // Stays false through the cut-scene, so the helper and the rebirth popup hold back as well.
  mapManager->isMapSettingComplete = false;
  mapManager->ForceDieMonsters();
  if (hero) {
    hero->ForceDisable();
    hero->SetInvincible(14);
  }
  // Worked out before any stage changes; the cut-scene needs its jump now, and Rebirth pays it
  // later.
  rebirthReward =
      std::make_shared<RebirthReward>(Data().GetRebirthReward(FirstStageOf(targetDiff)));
  // Set before the routine starts, because PlayRebirth stores its director in it.
  rebirthRun = RebirthRun{targetDiff, isRebirthShop, {}};
  playRoutine = StartRoutine(PlayRebirth(targetDiff, isRebirthShop));
}

Routine InGameManager::PlayRebirth(int targetDiff, bool isRebirthShop) {
  auto* sounds = SoundManager::Instance();
  if (sounds) {
    sounds->PlayBGM(SoundBGM::bgm_rebirth);
    sounds->PlaySFX(SoundFX::sfx_rebirth_01);
  }
  CutScene(true);
  const Ref<RebirthTimeLine> director = RebirthTimeLine::Create();
  if (director) rebirthRun->director = director->object;
  const int first = FirstStageOf(targetDiff);
  // Counts both ends: from 200 to 229 is 30 stages. If the landing was held at 215, the cut-scene
  // shows 16 instead of the full jump.
  const int skipped = LandingAfter(first, rebirthReward->jumpStage) - first + 1;
  if (director)
    director->PlayTimeLine(hero.get(), first, std::min(rebirthReward->jumpStage, skipped),
                           Guard(this, [this, director, targetDiff, isRebirthShop](bool) {
                             EndRebirthTimeLine(director.get(), targetDiff, isRebirthShop);
                           }));
  co_await WaitSeconds{RebirthTimeLine::kRising};
  if (sounds) sounds->PlaySFX(SoundFX::sfx_rebirth_02);
  co_await WaitSeconds{RebirthTimeLine::kLength - RebirthTimeLine::kRising};
  // Also ends the rebirth when no director could be made and so no callback comes.
  EndRebirthTimeLine(director.get(), targetDiff, isRebirthShop);
}

// Skipping and the cut-scene's own end both lead here; only the first of them counts.
void InGameManager::EndRebirthTimeLine(RebirthTimeLine* director, int targetDiff,
                                       bool isRebirthShop) {
  if (director) Destroy(director->object);
  // Kept here because Rebirth clears the member, and Reborn still needs the reward afterwards.
  const auto reward = rebirthReward;
  if (!rebirthRun) return;
  ApplyRebirth(targetDiff, isRebirthShop);
  MoveToLastStage();
  Reborn(reward);
}

void InGameManager::ApplyRebirth(int targetDiff, bool isRebirthShop) {
  // Clearing this first is what turns away a second call of EndRebirthTimeLine.
  rebirthRun.reset();
  if (auto* sounds = SoundManager::Instance())  // it may have been skipped
    for (auto sound : {SoundFX::sfx_rebirth_01, SoundFX::sfx_rebirth_02}) sounds->StopSFX(sound);
  CutScene(false);
  // The jump is handed over as a plain number, since Rebirth drops the reward before it uses the
  // jump.
  Rebirth(FirstStageOf(targetDiff), rebirthReward->jumpStage);
  if (isRebirthShop && Data().GetRebirthShopData())
    Data().RefreshRebirthShop(DataManager::GetDifficultyNumber(Data().user->GetCheckBestStage()));
  Data().SaveData(DataType::ALL);
  GameManager::RefreshUI();
}

void InGameManager::Rebirth(int targetStage, int jumpStage) {
  auto& user = *Data().GetUserData();
  if (rebirthReward) {
    Data().AddExp(rebirthReward->exp, false);
    Data().AddCoin(rebirthReward->coin, CurrencyLocation::REBIRTH, true);
    RewardManager::SaveRewards(rebirthReward->equipList, CurrencyLocation::REBIRTH);
    // Dropped once paid, so the same reward cannot be paid again.
    rebirthReward = nullptr;
  }
  user.currentStage = LandingAfter(targetStage, jumpStage);
  // The record outlives the run: with a best of 340 and a landing on 229, bstStage becomes 340
  // while bestStage falls to 229. The landing above reads the old best, so it has to be set first.
  user.bstStage = std::max(user.GetCheckBestStage(), user.currentStage);
  user.bestStage = user.currentStage;  // the frontier of the new run, with its bosses
  // The player must walk the required stages again before the next manual rebirth.
  user.curAccStage = 0;
  ++user.rebirth;
  if (auto* flags = GameManager::Instance()) flags->IsClearStage = false;
  QuestManager::ReportQuest(QuestID::REBIRTH, 1, false, true);
  QuestManager::ReportQuest(QuestID::REBIRTH_RECORD, 1, false, true);
  MissionManager::ReportMission(GuideMissionType::REBIRTH, 1);
}
