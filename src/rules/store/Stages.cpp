/*
 * Splits the running stage number, which starts at 0, into difficulty, world and stage within the
 * world, and makes the coloured texts that show it. The numbers for display start at 1. Cleared
 * difficulties are kept in the user's data as a list without duplicates.
 */
#include <algorithm>

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/text/ColorUtil.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kStages = NumberConst::REBIRTH_STAGE;  // of a world
constexpr int kWorlds = 10;                          // of a difficulty

std::string Coloured(const std::string& colour, const std::string& text) {
  return "<color=\"" + colour + "\">" + text + "</color>";
}

}  // namespace

int DataManager::GetObtainStonCount(int stage) { return stage / kStages + 1; }
// If a world had 100 stages, stage 1234 would be difficulty 2, world 3, stage 35, and
// GetObtainStonCount would give 13, as it doesn't start over with a new difficulty.
int DataManager::GetWorldNumber(int stage) { return stage / kStages % kWorlds + 1; }
int DataManager::GetDifficultyNumber(int stage) { return stage / (kStages * kWorlds) + 1; }
int DataManager::GetStageNumber(int stage) { return stage % kStages + 1; }

// True once in each difficulty, at the last stage of its last world.
bool DataManager::IsFinalBossStage() const {
  return GetWorldNumber(user->currentStage) == kWorlds &&
         GetStageNumber(user->currentStage) == kStages;
}

bool DataManager::IsFirstStage() const {
  return GetWorldNumber(user->currentStage) == 1 && GetStageNumber(user->currentStage) == 1;
}

bool DataManager::IsFirstClearedDifficulty(int worldDifficulty) const {
  const auto& cleared = user->diffHistory;
  return std::find(cleared.begin(), cleared.end(), worldDifficulty) != cleared.end();
}

void DataManager::SetClearDifficulty(int worldDifficulty) {
  if (!IsFirstClearedDifficulty(worldDifficulty)) user->diffHistory.push_back(worldDifficulty);
}

std::string DataManager::GetPlainStageText(int stage, const char* between) const {
  const auto* row = SpecDataManager::Instance()->GetStageMetaDataByStage(stage);
  // Shows the running number plus 1, not the number within the world. A stage without a row keeps
  // the separator and gets an empty name.
  return std::to_string(stage + 1) + between + (row ? row->GetName() : "");
}

std::string DataManager::GetStageText(int stage, bool includeName, bool isEnter, bool isDimmedColor,
                                      bool isSafeUIColor) const {
  const std::string text =
      includeName ? GetPlainStageText(stage, isEnter ? "\n" : " - ") : std::to_string(stage + 1);
  // The first flag that is set wins: the safe colour goes before the dimmed one, and that before
  // the difficulty's.
  if (isSafeUIColor) return Coloured("#7B7399", text);
  if (isDimmedColor) return Coloured("#AAAAAA", text);
  return Coloured(ColorUtil::GetDifficultyColorString(GetDifficultyNumber(stage)), text);
}

std::string DataManager::GetStageNumberText(int stage) const { return GetStageText(stage); }
