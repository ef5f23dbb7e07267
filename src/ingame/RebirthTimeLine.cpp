#include "ingame/RebirthTimeLine.h"

#include "data/store/DataManager.h"
#include "engine/ui/Template.h"
#include "engine/ui/Text.h"
#include "ingame/InGameManager.h"

RebirthTimeLine* RebirthTimeLine::Create() {
  auto* made = GameObject::Create("Rebirth");
  return made->Add<RebirthTimeLine>();
}

void RebirthTimeLine::PlayTimeLine(Hero*, int start, int jump, std::function<void(bool)> skip) {
  onSkip = std::move(skip);
  if (startStageText) startStageText->text = DataManager::Instance()->GetStageText(start, true);
  if (skipBtnObj) skipBtnObj->SetActive(DataManager::Instance()->GetUserData()->rebirth > 0);
  StartRoutine(CountStages(start, jump));
}

Routine RebirthTimeLine::CountStages(int start, int jump) {
  co_await WaitSeconds{7.5};
  const float step = 5.5f / static_cast<float>(jump);
  for (int i = 0; i < jump; ++i) {
    if (targetStageText)
      targetStageText->text = DataManager::Instance()->GetStageText(start + i, true);
    co_await WaitSeconds{step};
  }
}

void RebirthTimeLine::OnClickSkip() {
  const auto skip = std::exchange(onSkip, {});
  if (skip) skip(true);
}
